/*
 * Keeps the shop room in step with street, hour and day: the view outside, the lights and tints,
 * the lamp, the clock and the calendar. Street, hour and day may be set before Build, which finds
 * the surfaces and then applies the stored values through the same methods. Two kinds of room
 * share this code, and newRoom, settled once in Build, picks the branch in most steps. Show,
 * SetStreet and Dim also write to look settings outside this class, even while there is no room.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Shop;

/// <summary>The shop behind the counter, at a time of day. Until it is built it only remembers what it is told.</summary>
public sealed class CounterRoom(Node root)
{
    /// <summary>The street is brighter than anything indoors.</summary>
    public const float BackGain = 2.5f;

    public const float RoomLampLift = 1;

    /// <summary>The modelled shop, unless the room's data forbids it; else a room with a flat street behind its window.</summary>
    public static bool NewRoom = true;

    internal static readonly Vector3 NightTint = new(0.9f, 0.89f, 0.96f);

    static readonly string[] TexProps = ["_BaseMap", "baseColorTexture", "_MainTex", "_BaseColorMap"];

    static readonly (string Name, string Sound)[] LooseThings =
    [
        ("bell", "bell"), ("telephone", "bell"), ("wall_lamp", "lampSwitch"), ("television", "click"), ("camera", "click"), ("radio", "tune"),
        ("alarm_clock", "bell"), ("toaster", "pop"),
    ];

    /// <summary>
    /// Intensities as the model came with them. Gains are applied to these and not to the current
    /// ones, so repeated tinting doesn't add up.
    /// </summary>
    readonly List<(Light Light, float Intensity)> roomLights = [];
    readonly List<Outside> outside = [];

    WallClock? clock;
    WallCalendar? calendar;
    DayStamp? dayStamp;
    WindowGlow? windowGlow;
    Light? roomLamp;
    Material? streetMat, wallMat, roomMat;
    Texture? roomTex0;
    Colour lampColor = Colour.White;
    string street = "morning", shownLang = "";
    float hour = 9, lampPower, dimmed;
    int day = 1, shownDay = -1, shownMinute = -1;
    /// <summary>
    /// Null until the first tinting, so that the first comparison with night differs and the view
    /// outside gets its tint.
    /// </summary>
    bool? backNight;
    bool newRoom;

    static CounterRoom() => App.Stopped += () => NewRoom = true;

    /// <summary>None until it is built.</summary>
    public Node? roomGo { get; private set; }

    public bool Shown { get; private set; }
    internal ShopDoor? Door { get; private set; }
    /// <summary>
    /// Before Build this is the wish; afterwards it is what was really built, which may be the old
    /// room if the model couldn't be copied.
    /// </summary>
    public bool UsesNewRoom => roomGo == null ? NewRoom : newRoom;

    public void Build()
    {
        if (roomGo != null)
            return;
        // Without data the object is empty: the modelled shop is still tried, and there is no
        // lamp.
        var data = UiKit.Json("Counter/room") ?? [];
        var room = NewRoom && (bool?)data["newRoom"] != false ? CounterArt.Copy(CounterArt.ShopPath, root) : null;
        newRoom = room != null;
        roomGo = room ??= CounterArt.Copy("Counter/room", root) ?? new Node("room", root);
        room.Name = "Counter Room";

        // Reads newRoom to know which names count, so it comes after that is set.
        FindSurfaces(room);
        if (newRoom)
        {
            roomLights.AddRange(room.AllUnder<Light>(inactiveToo: true).Select(light => (light, light.Intensity)));
            dayStamp = new DayStamp(room);
            Door = room.FindDeep("door_leaf") is { } leaf ? new ShopDoor(leaf) : null;
        }
        else
        {
            BuildOldRoom(room, data["street"] as JObject);
        }
        // From here on the stored state is applied. It needs roomGo, the surfaces and the room's
        // lights, or SetStreet would return early or tint nothing.
        SetStreet(street);
        if (data["lamp"] is JObject lamp)
            BuildLamp(lamp, newRoom ? room.Find("CounterLampPlace") : null);
        Show(false);
        SetTime(hour, day);
    }

    /// <summary>
    /// Shown has to be set before RedrawClock, which draws nothing in a hidden room. The lamp's
    /// brightness and colour are worked out anew at each call, and ReapplyLook relies on that.
    /// </summary>
    public void Show(bool on)
    {
        roomGo?.Active = on;
        Quality.CounterUp(on);
        LookPreset.AtCounter = on;
        DeviceLook.CounterLampLift = newRoom ? RoomLampLift : 1;
        DeviceLook.PropsAtCounter(on);
        Shown = on;
        if (!on)
            LookScene.Instance?.LampLit = true;
        RedrawClock();
        if (!roomLamp.Exists())
            return;
        roomLamp.Intensity = on ? lampPower * LookPreset.CounterLampK : 0;
        (roomLamp.Colour, roomLamp.Enabled) = (lampColor * LookPreset.CounterLampTint, on);
    }

    public void ReapplyLook()
    {
        // Only for a room that is already shown, since Show(true) would otherwise bring it up.
        if (roomLamp != null && Shown)
            Show(true);
        SetStreet(street);
    }

    /// <param name="t">"morning", "afternoon", "evening", "rain" or "night".</param>
    public void SetStreet(string? t)
    {
        // Stored before the check for a room, so that Build finds it.
        LookPreset.CounterStreet = street = string.IsNullOrEmpty(t) ? "morning" : t;
        if (roomGo == null)
            return;
        ShopLight.Shine(street, dimmed);
        if (newRoom)
            SetBackPicture();
        else
            SetStreetPicture();
        TintRoomLights();
        wallMat?.Set(ShopLight.BaseColour, LookPreset.CounterWallTint);
        if (roomMat == null)
            return;
        // Only the afternoon has a sunlit picture. At other times, or if it is missing, the
        // picture that the material came with goes back on.
        var sunlit = LookPreset.On && street == "afternoon" ? CounterArt.Load("Counter/Tex/room_static_lit") : null;
        roomMat.Set(ShopLight.BasePicture, sunlit ?? roomTex0);
        roomMat.Set(ShopLight.BaseColour, LookPreset.CounterRoomTint);
    }

    /// <summary>From 0 to 1: a lamp of the customer's is to light the shop.</summary>
    internal void Dim(float by)
    {
        if (by == dimmed)
            return;
        // Remembered, because SetStreet passes it on: a change of street keeps the dimming.
        dimmed = by;
        ShopLight.Shine(street, by);
        LookScene.Instance?.Evening = by;
    }

    /// <summary>
    /// Moves the night and the room's lights, not the clock; that follows at the next SetTime or
    /// Show.
    /// </summary>
    public void SetHour(float hour)
    {
        this.hour = hour;
        if (newRoom)
            TintRoomLights();
    }

    public void SetTime(float hour, int day)
    {
        SetHour(hour);
        this.day = day;
        RedrawClock();
        // The clock is done by now; the pages are redrawn only for another day or another
        // language. Before Build nothing is noted as shown, so the first call after it draws.
        if (roomGo == null || (day == shownDay && Lang.Id == shownLang))
            return;
        (shownDay, shownLang) = (day, Lang.Id);
        calendar?.Draw(day);
        dayStamp?.Draw(day);
        dayStamp?.Tint(street, backNight == true);
    }

    /// <summary>
    /// What stands or hangs there and isn't fixed, with its sound. Bell and telephone are small and far from the customer, so that beside them
    /// counts, too.
    /// </summary>
    internal (Node Thing, string Sound)? LooseThingAt(Ray ray, Func<Ray, float, bool> hidden)
    {
        const float Beside = 0.08f;
        // The first match in the list's order wins, even if another thing is nearer along the ray.
        // The hidden callback gets the distance of the hit and can rule it out.
        foreach (var (name, sound) in LooseThings)
        {
            float grown = name is "bell" or "telephone" ? Beside : 0;
            if (roomGo?.FindDeep(name) is { } thing && WorldFx.BoundsOf(thing).Grown(grown).IsHitBy(ray, out float far) && !hidden(ray, far))
                return (thing, sound);
        }
        return null;
    }

    /// <summary>Its shade glows with its light.</summary>
    internal void SwitchLamp(Node lamp)
    {
        if (roomGo?.Find("Sconce")?.Get<Light>() is not { } light)
            return;
        light.Enabled = !light.Enabled;
        // The glow is overridden on the renderer and the material keeps its own value, which is
        // where it is read from when the light comes on again.
        foreach (var renderer in lamp.AllUnder<MeshRenderer>())
            renderer.Overrides.Set(ShopLight.Glow, light.Enabled ? renderer.Material!.GetFloat(ShopLight.Glow) : 0);
    }

    internal static void SetPicture(MeshRenderer renderer, Texture picture)
    {
        // Works on a copy, so that others with the same material keep their picture.
        var material = OwnMaterial(renderer);
        foreach (string slot in TexProps.Where(slot => material.Has(slot)))
            material.Set(slot, picture);
    }

    static Material OwnMaterial(MeshRenderer renderer) => renderer.Material = new Material(renderer.Material!);

    static Vector3 Point(JToken? p) => new((float)p![0]!, (float)p[1]!, (float)p[2]!);

    /// <summary>
    /// Sorts the surfaces by node name and gives those that will be changed a material of their
    /// own. If several nodes match the wall or the static part, the last one counts, while each
    /// picture of the outside is kept.
    /// </summary>
    void FindSurfaces(Node room)
    {
        foreach (var renderer in room.AllUnder<MeshRenderer>(inactiveToo: true))
        {
            (renderer.Shadows, renderer.ReceivesShadows) = (ShadowCasting.Off, false);
            string name = renderer.Node.Name;
            if (name == "counter_wall")
                wallMat = OwnMaterial(renderer);
            else if (name == "counter_static" || (newRoom && name == "Ledge"))
                roomMat = OwnMaterial(renderer);
            else if (newRoom && name == "BackPicture")
                outside.Add(new Outside(OwnMaterial(renderer), "Counter/Tex/back_"));
            else if (newRoom && name == "DoorPicture")
                outside.Add(new Outside(OwnMaterial(renderer), "Counter/Tex/door_"));
        }
        roomTex0 = roomMat?.GetTexture(ShopLight.BasePicture);

        MeshRenderer? Face(string name) => room.FindDeep(name)?.GetUnder<MeshRenderer>(inactiveToo: true);
        clock = Face("clockScreen") is { } screen ? new WallClock(screen) : null;
        calendar = Face("calendarPage") is { } page ? new WallCalendar(page) : null;
    }

    void BuildOldRoom(Node room, JObject? outside)
    {
        if (clock == null || calendar == null)
            Log.Warn("[counter] clock / calendar meshes not found in room.glb");
        windowGlow = WindowGlow.WindowLightOn ? new WindowGlow(room) : null;
        if (outside == null)
            return;
        // These are half sizes, as the quad runs from -w to w: a size of 40 gives w = 2 and a
        // street 4 wide.
        float w = 0.05f * (float)outside["size"]![0]!, h = 0.05f * (float)outside["size"]![1]!;
        streetMat = new Material(Counter.CutShader) { Queue = 2990 };
        var quad = Counter.Flat("street", room, Counter.Quad(-w, w, -h, h), streetMat).Node;
        quad.Position = Counter.RoomPt(Counter.U(Point(outside["position"])));
    }

    void BuildLamp(JObject lamp, Node? place)
    {
        lampColor = UiKit.Hex((string?)lamp["color"] ?? "#ffffff");
        // The power of 5 is how much stronger a fall-off of d^-decay is than one of d^-2 at d = 5.
        // With the default decay of 1.3 it is about 3.09, so an intensity of 1 becomes about 1.91;
        // with a decay of 2 it stays at 0.62.
        lampPower = (float)lamp["intensity"]! * 0.62f * MathF.Pow(5, 2 - ((float?)lamp["decay"] ?? 1.3f));
        roomLamp = new Node("Counter Lamp", root) { Position = place?.Position ?? Counter.U(Point(lamp["position"])) }
            .Add(new Light { Colour = lampColor, CastsShadows = false, Range = 80, Intensity = 0 });
    }

    void SetBackPicture()
    {
        // There is no night picture here: night takes the evening's and gets its darkness from the
        // tint. An unknown name falls back to morning.
        string name = street switch
        {
            "afternoon" or "evening" or "rain" => street,
            "night" => "evening",
            _ => "morning",
        };
        outside.ForEach(view => view.Show(name));
    }

    void SetStreetPicture()
    {
        windowGlow?.Tint(street);
        if (streetMat == null)
            return;
        // A missing picture leaves the last one up.
        streetMat.Texture = CounterArt.Load("Counter/Tex/street_" + street) ?? streetMat.Texture;
        float level = street is "morning" or "afternoon" or "evening" or "rain" ? 1 : 0.88f;
        streetMat.Colour = Colour.White.Scaled(level * LookPreset.StreetK * LookPreset.CounterStreetK).Srgb;
    }

    void TintRoomLights()
    {
        // Takes both the street and the hour: evening at 20.5 isn't night, at 21 it is, and rain
        // at 23 isn't.
        bool night = street is not ("rain" or "morning" or "afternoon") && hour is >= 21 or < 5;
        if (backNight != night)
        {
            backNight = night;
            var tint = Colour.From(night ? NightTint : Vector3.One).Linear.Scaled(BackGain).Srgb;
            outside.ForEach(view => view.Tint(tint));
        }
        // Outside the check above, since the street can change while night stays the same.
        dayStamp?.Tint(street, night);

        float gain = street switch { "afternoon" => 1.05f, "evening" => 1.35f, "rain" => 1.2f, _ => 1 };
        // A light that came with 2 gets 2.7 in the evening, however often this runs.
        foreach (var (light, intensity) in roomLights)
            light.Intensity = gain * intensity;
    }

    void RedrawClock()
    {
        // Whole minutes since midnight: 9.5 gives 570. While hidden the shown minute isn't
        // updated, so the clock catches up when the room is shown.
        int minute = (int)MathF.Floor(hour * 60);
        if (Shown && clock != null && minute != shownMinute)
            clock.Draw(shownMinute = minute);
    }
}
