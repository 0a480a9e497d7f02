/*
 * Builds the tables of devices that testers can pick, each entry pairing a device key with its
 * name in Vietnamese and English, and sometimes a tag and a tool assignment. The arrays are filled
 * once, when the class is initialised, while MakePacks wraps them into packs on the first read of
 * Packs and again after App.Stopped has cleared that cache. From there Choose picks a pack and an
 * entry by position, so the order of packs and entries is the order of play. The tool strings stay
 * plain text until ToolOverrides parses them for the running entry.
 */
namespace Velmora.Device;

// What is in the packs.
public static partial class TestPack
{
    /// <summary>
    /// These must stand above the arrays, because static fields are initialised from top to bottom.
    /// Placed below, they would still hold null words when Of and Both read them: the tags would
    /// vanish without an error, and Both would give just " + ".
    /// </summary>
    static readonly (string vi, string en)
        hidden = ("Có đồ giấu bên trong", "Something hidden inside"), module = ("Máy ghép", "Module"), boss = ("Màn trùm", "Boss level"),
        air = ("Bình khí nén", "Air duster"), wire = ("Bàn chải sắt", "Wire brush"), vacuum = ("Máy hút bụi mini", "Mini vacuum"),
        scraper = ("Thanh cạo nhựa", "Plastic scraper"), spray = ("Súng phun", "Spray gun");

    /// <summary>
    /// While this is empty, Packs drops its pack, so Y2K has index 0. A first entry here would
    /// bring the tab back and move each later pack up by one. Between finds an entry through its
    /// label, which Of leaves null, so it has to be set as well: "12.5" is read as following level
    /// 12.
    /// </summary>
    public static readonly Entry[] BetweenJobs = [];

    /// <summary>
    /// The place in the array is what Label shows: y2kcdplayer, at index 3 of 20, reads "Y2K 4/20".
    /// The jukebox's three parts come before the whole one for the same reason, as the "1/3" in a
    /// tag is text and orders nothing.
    /// </summary>
    public static readonly Entry[] Y2KJobs =
    [
        Of("y2kdigicam", "Máy ảnh số", "Digital camera"),
        Of("flipphone", "Điện thoại nắp gập", "Flip phone"),
        Of("y2kmp3", "Máy nghe nhạc MP3", "MP3 player"),
        Of("y2kcdplayer", "Máy nghe đĩa CD", "CD player", hidden),
        Of("petegg", "Trứng thú ảo", "Pet egg"),
        Of("y2kcrimper", "Máy dập tóc", "Hair crimper"),
        Of("arcadehandheld", "Máy chơi game cầm tay", "Handheld arcade"),
        Of("y2klavalamp", "Đèn dung nham", "Lava lamp"),
        Of("instantcamera", "Máy ảnh lấy liền", "Instant camera"),
        Of("y2kdualscreen", "Máy chơi game hai màn hình", "Two-screen handheld", boss),
        Of("y2kmonitor", "Màn hình máy tính", "Computer monitor", ("Máy tính 1/2", "Computer 1/2")),
        Of("y2kkeyboard", "Bàn phím trong suốt", "Clear keyboard", ("Máy tính 2/2", "Computer 2/2")),
        Of("pinkcassette", "Máy cassette hồng", "Pink cassette player"),
        Of("y2kpurikura", "Máy chụp ảnh dán", "Photo sticker booth"),
        Of("y2kclearphone", "Điện thoại trong suốt", "Clear telephone"),
        Of("y2kjukechanger", "Bộ đổi đĩa", "Record changer", ("Jukebox 1/3", "Jukebox 1/3")),
        Of("y2kjukecabinet", "Thùng máy", "Jukebox cabinet", ("Jukebox 2/3", "Jukebox 2/3")),
        Of("y2kjukeselector", "Bảng chọn bài", "Song selector", ("Jukebox 3/3", "Jukebox 3/3")),
        Of("pinkmic", "Micro hồng", "Pink microphone"),
        Of("y2kjukebox", "Máy jukebox hoàn chỉnh", "The whole jukebox", ("Ráp 3 phần lại", "The three parts joined")),
    ];

    /// <summary>
    /// No entry here gives tools, so ToolOverrides returns an empty dictionary for them, whatever
    /// damage the tag tells of. Keys such as microscope come again in ToolJobs, where the same
    /// device is played with overrides.
    /// </summary>
    public static readonly Entry[] NewJobs =
    [
        Of("astrohelmet", "Mũ phi hành gia", "Astronaut helmet", hidden),
        Of("shipcompass", "La bàn tàu", "Ship's compass", hidden),
        Of("stormlantern", "Đèn bão", "Storm lantern"),
        Of("microscope", "Kính hiển vi", "Microscope"),
        Of("windupbox", "Hộp dây cót", "Wind-up box", hidden),
        Of("leafblower", "Máy thổi lá", "Leaf blower", ("Hỏng: muội dầu", "Damage: engine soot")),
        Of("graingrinder", "Máy xay hạt", "Grain grinder", ("Hỏng: rơm & tổ chuột", "Damage: straw & a mouse nest")),
        Of("shavedice", "Máy đá bào", "Shaved ice machine", ("Hỏng: siro dính", "Damage: sticky syrup")),
        Of("reelrecorder", "Máy ghi âm băng cối", "Reel recorder", ("Hỏng: bột vân tay", "Damage: fingerprint powder")),
        Of("campstove", "Bếp dã ngoại", "Camp stove", module),
        Of("emfmeter", "Máy đo điện từ", "EMF meter", module),
        Of("marqueesign", "Biển hiệu bóng đèn", "Marquee sign", module),
        Of("miniboiler", "Nồi hơi mini", "Mini steam boiler", module),
        Of("tractorengine", "Động cơ máy kéo", "Tractor engine", module),
        Of("redrotary", "Điện thoại quay số", "Rotary telephone"),
        Of("deskfan", "Quạt bàn cổ", "Vintage desk fan"),
        Of("toyblaster", "Súng đồ chơi", "Toy blaster"),
        Of("twinbellclock", "Đồng hồ hai chuông", "Twin-bell clock"),
        Of("catpack", "Ba lô mèo", "Cat backpack", hidden),
        Of("tvbot", "Robot tivi", "Television robot", boss),
        Of("fieldcom", "Bộ đàm dã chiến", "Field radio"),
        Of("tapebot", "Robot cassette", "Cassette robot", hidden),
        Of("clearmonitor", "Màn hình trong suốt", "Clear monitor"),
        Of("mecharouter", "Bộ phát wifi chiến giáp", "Armoured router"),
        Of("sodavendor", "Máy bán nước ngọt", "Soda machine", boss),
        Of("podcar", "Xe viên nang", "Bubble car"),
        Of("racebug", "Xe đua bọ cánh cứng", "Racing beetle", boss),
        Of("gtracer", "Xe đua đường trường", "Touring racer", boss),
        Of("cyberhead", "Đầu robot", "Robot head"),
        Of("retrobike", "Xe máy hoài cổ", "Retro motorbike", boss),
        Of("hoverpod", "Xe bay", "Hover pod"),
        Of("toyracer", "Xe đua đồ chơi", "Toy racer"),
        Of("eggjet", "Máy bay trứng", "Egg jet"),
        Of("kidplane", "Máy bay trẻ em", "Ride-on plane"),
        Of("satellite", "Vệ tinh", "Satellite", boss),
        Of("propplane", "Máy bay cánh quạt", "Propeller plane", boss),
        Of("caferacer", "Mô tô cổ điển", "Classic motorcycle", boss),
        Of("tapeconsole", "Máy game băng", "Cartridge console", boss),
        Of("clockworkrobot", "Robot dây cót", "Clockwork robot", boss),
        Of("tractor", "Máy kéo cổ", "Vintage tractor", boss),
    ];

    /// <summary>
    /// ToolsIn splits each string at commas and colons, so "fan:air,skid:vacuum" gives fan air and
    /// skid vacuum. A pair without exactly one colon is skipped silently, and a part named twice
    /// keeps its last tool. The tractor may stand here twice because the current entry is found by
    /// position: its hood gets scraper in the first and refinish in the second.
    /// </summary>
    public static readonly Entry[] ToolJobs =
    [
        Of("microscope", "Kính hiển vi", "Microscope", air, "turret:air,rack:air"),
        Of("gpu", "Card đồ họa", "Graphics card", air, "fan0:air,fan1:air,fan2:air,heatsink:air"),
        Of("stormlantern", "Đèn bão", "Storm lantern", Both(wire, vacuum), "guard:wire,topcap:wire,base:vacuum"),
        Of("graingrinder", "Máy xay hạt", "Grain grinder", Both(vacuum, wire), "hopper:vacuum,chute:vacuum,auger:vacuum,burrRot:wire"),
        Of("tractorengine", "Động cơ máy kéo", "Tractor engine", Both(air, vacuum), "fan:air,skid:vacuum"),
        Of("shavedice", "Máy đá bào", "Shaved ice machine", scraper, "cap:scraper,drum:scraper,spout:scraper,cup:scraper,tray:scraper"),
        Of("caferacer", "Mô tô cổ điển", "Classic motorcycle", spray, "engine:spray,exhaustR:spray,exhaustL:spray"),
        Of("miniboiler", "Nồi hơi mini", "Mini steam boiler", Both(spray, wire), "drum:spray,chimney:spray,door:wire"),
        Of("tractor", "Máy kéo cổ", "Vintage tractor", ("Cả 5 dụng cụ", "All five tools"),
            "fan:air,radiator:air,seat:vacuum,grille:wire,hood:scraper,engine:spray"),
        Of("tractor", "Máy kéo cổ", "Vintage tractor", ("Tân trang: sơn nắp máy", "Refinish: paint the bonnet"), "hood:refinish"),
        Of("deskfan", "Quạt bàn cổ", "Vintage desk fan", ("Tân trang: sơn vỏ quạt", "Refinish: paint the housing"),
            "housing:refinish,rearcover:refinish"),
        Of("gramophone", "Máy hát", "Gramophone", ("Tân trang: vecni tủ gỗ", "Refinish: varnish the cabinet"), "cabinet:refinish"),
    ];

    /// <summary>
    /// LabJobs reads its list anew at each call and fills LabTools on the way, so LabTools is empty
    /// until Packs has been read. If that list can't be parsed, it logs a warning and returns no
    /// jobs, and the lab's tab is then left out.
    /// </summary>
    static Pack[] MakePacks() =>
    [
        new("Màn thử", "Test levels", "Màn thử chen giữa các màn", "Test levels between the levels", BetweenJobs),
        new("Y2K", "Y2K", "Tiệm sửa đồ Y2K", "Y2K Repair Shop", Y2KJobs),
        new("Bộ mới", "New set", "Bộ máy mới theo chủ đề", "The new themed set", NewJobs),
        new("Dụng cụ mới", "New tools", "Thử dụng cụ vệ sinh mới", "Try the new cleaning tools", ToolJobs),
        new("Thử dụng cụ", "Tool lab", "Thử dụng cụ, sơn, sticker", "Tool, paint and sticker lab", LabJobs(), lab: true),
    ];

    /// <summary>
    /// Without a tag both words stay null, and so does Entry.Tag. The slot stays at -1, so SlotOf
    /// works out the job index from the entry's place in its pack.
    /// </summary>
    static Entry Of(string key, string vi, string en, (string vi, string en)? tag = null, string? tools = null) =>
        new(key, vi, en) { tagVi = tag?.vi, tagEn = tag?.en, tools = tools };

    /// <summary>
    /// Joins the words language by language: wire and vacuum give "Wire brush + Mini vacuum" in
    /// English. It makes the tag alone, so the entry's tools string has to name the same tools
    /// itself.
    /// </summary>
    static (string, string) Both((string vi, string en) one, (string vi, string en) other) =>
        ($"{one.vi} + {other.vi}", $"{one.en} + {other.en}");
}
