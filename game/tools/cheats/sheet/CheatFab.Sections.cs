/*
 * Puts the sheet together in its order on screen and defines the sections made mostly of switches.
 * BuildSections fills the given block, gathering what needs a running game under gameSections. A
 * switch reads its state through a getter and writes through a setter: values in Save.Data go
 * through Store, the others straight to CheatView or GameLevels. Chips and fields that have no
 * switch row to refresh them add their own redraw to onShow.
 */
namespace Velmora.Tools;

// The sheet from top to bottom, and the sections that switch things on and off.
public sealed partial class CheatFab
{
    /// <summary>What needs a running game.</summary>
    Block gameSections = null!;

    TextField hexField = null!;

    /// <summary>
    /// The order of the Add calls is the order on the sheet. The panel must exist already, since
    /// some sections make text fields on it.
    /// </summary>
    void BuildSections(Block c)
    {
        c.Add(Section(Lang.Tr("Thanh cheat chính", "Main cheat row"), SwitchRow(
            Lang.Tr("Hiện dưới màn hình", "Show at the bottom"),
            Lang.Tr("Màn ◀ ▶ · FPS · AUTO · bản build", "Job ◀ ▶ · FPS · AUTO · build id"),
            () => Save.Data.cheatRow, on => Store(() => Save.Data.cheatRow = on))));
        c.Add(Section(Lang.Tr("Câu chuyện", "Story"), SwitchRow(
            Lang.Tr("Tắt story", "Story off"), Lang.Tr("Không cảnh quầy, không hộp thoại", "No counter scenes, no dialogue"),
            () => Save.Data.storyOff, on => Store(() => Save.Data.storyOff = on))));
        c.Add(AdsSection());
        c.Add(Section(Lang.Tr("Khung hình", "Frames"), SwitchRow(
            Lang.Tr("Giảm FPS khi không chạm", "Lower FPS when hands off"),
            Lang.Tr("Sau 10 giây không chạm: xuống 30, 20 hoặc 12 fps", "After 10 s hands off: down to 30, 20 or 12 fps"),
            () => CheatView.Rest, on => CheatView.Rest = on)));
        c.Add(GraphicsSection());

        // One block around these sections lets them be shown or hidden together through a single
        // field.
        gameSections = new Block("game", JobSection(), LevelSection(), LightSection(), CashSection(), ToolsSection(), MarksSection(),
            WipeSection(), ScreenSection(), ClearSection());
        c.Add(gameSections);
    }

    /// <summary>
    /// A change to Save.Data would otherwise stay in memory only; setters for saved values must
    /// come through here.
    /// </summary>
    static void Store(Action change)
    {
        change();
        Save.Write();
    }

    Block AdsSection()
    {
        var section = Section(Lang.Tr("Quảng cáo", "Ads"), SwitchRow(
            Lang.Tr("Tắt quảng cáo", "Ads off"),
            Lang.Tr("Không banner, không quảng cáo xen màn; quảng cáo thưởng cho luôn phần thưởng",
                "No banner, no interstitial; a rewarded ad grants at once"),
            () => Save.Data.adsOff, on =>
            {
                Store(() => Save.Data.adsOff = on);
                // Comes after the new value is stored, so the banner is fitted to it. Without a
                // running game only the setting is saved.
                Flow?.Breaks.RefitBanner();
            }));
        var inspector = Chip(Lang.Tr("Kiểm tra quảng cáo", "Ad inspector"), OpenAdInspector, CheatUiKit.Primary);
        var debugger = Chip(Lang.Tr("Gỡ lỗi mediation", "Mediation debugger"), OpenMediationDebugger, CheatUiKit.Primary);
        var tools = Spaced(CheatUiKit.Row(8, inspector, debugger));
        // The single | is needed: both sides also set a chip's Shown, and || would skip the
        // debugger whenever the inspector exists. With only one tool present, the row shows that
        // chip alone; with neither, it is hidden. Asked at each showing, as the hooks can be set
        // after the sheet is built.
        onShow.Add(() => tools.Shown =
            (inspector.Shown = Ads.Inspector != null) | (debugger.Shown = Ads.MediationDebugger != null));
        return section.Add(tools);
    }

    Block LevelSection() => Section(Lang.Tr("Nguồn level", "Level source"), SwitchRow(
        Lang.Tr("Chỉ lấy level local", "Local levels only"),
        Lang.Tr("Bật: file trong app + zip CDN đã tải, bỏ CMS. Tắt: như bình thường. Áp dụng từ màn sau.",
            "On: the app's files + downloaded CDN zips, no CMS. Off: as usual. Taken at the next job."),
        () => GameLevels.LocalOnly, on =>
        {
            // Set before LevelsChanged, so the game reacts to the new source.
            GameLevels.LocalOnly = on;
            Flow?.LevelsChanged();
            ShowToast(on
                ? Lang.Tr("Level: chỉ local (từ màn sau)", "Levels: local only (next job)")
                : Lang.Tr("Level: như bình thường (từ màn sau)", "Levels: as usual (next job)"));
        }));

    Block LightSection()
    {
        // Both start empty because MarkLight captures them, and the tap handlers refer to it
        // before the arrays are filled.
        Block[] looks = [], slots = [];
        // The position in Names is what LookPreset.Set takes, and MarkLight uses LookPreset.Pick
        // as an index into the same list, so names and presets must keep one order.
        looks = [.. LookPreset.Names.Select((name, k) => Chip(name, () => Pick(() => LookPreset.Set(k))))];
        slots = [.. LookPreset.SlotNames.Select((name, k) => Chip(name, () => Pick(() => LookPreset.SetSlot(k))))];
        onShow.Add(MarkLight);
        return Section(Lang.Tr("Ánh sáng (thử)", "Light (try)"), CheatUiKit.Row(8, looks), Spaced(CheatUiKit.Row(8, slots)));

        void Pick(Action set)
        {
            set();
            // The look is shown after the setter and before the marks, which read the stored
            // choice and not the tapped chip.
            Cheats.ShowLook();
            MarkLight();
        }

        void MarkLight()
        {
            // Mark passes on the name, not its position, so the comparison is by name; two presets
            // with the same name would light up together.
            Mark(looks, LookPreset.Names, name => name == LookPreset.Names[LookPreset.Pick]);
            Mark(slots, LookPreset.SlotNames, name => name == LookPreset.SlotNames[LookPreset.TimeSlot]);
        }
    }

    Block ScreenSection()
    {
        hexField = new TextField(panel!, 7, grow: 1.6f, hex: true);
        Block[] swatches = [.. CheatView.Swatches.Select(Swatch)];
        var section = Section(Lang.Tr("Màn hình", "Screen"),
            SwitchRow(Lang.Tr("Ẩn UI không cần thiết", "Hide the UI not needed"),
                Lang.Tr("Phiếu việc · tiền · shop · sổ việc · gợi ý · ID", "Ticket · cash · shop · job sheet · hints · id"),
                () => CheatView.HideUi, on => CheatView.HideUi = on),
            Spaced(SwitchRow(Lang.Tr("Nền một màu", "Solid background"),
                Lang.Tr("Thay bàn, thảm và đồ trên bàn bằng mã màu bên dưới", "The code below in place of the desk, the mat and the props"),
                () => CheatView.Solid, on => CheatView.Solid = on)),
            Spaced(CheatUiKit.Row(8, hexField.block,
                Chip(Lang.Tr("Áp dụng", "Apply"), () => SetBackground(hexField.Value), CheatUiKit.Primary))),
            Spaced(CheatUiKit.Row(8, swatches)));
        // Brings back the code in force, dropping anything typed but not applied.
        onShow.Add(() => hexField.Value = CheatView.Hex);
        return section;

        Block Swatch(string code)
        {
            // The same code gives the chip its fill and is what a tap applies, so the colour seen
            // is the colour asked for.
            var chip = Chip("", () => SetBackground(code), Colour.Parse(code));
            CheatUiKit.Border(chip, 2, White.WithAlpha(0.35f), ChipHeight / 2);
            return chip;
        }
    }

    void SetBackground(string code)
    {
        // A refused code returns here, before the solid background is switched on.
        if (!CheatView.TrySetHex(code))
        {
            ShowToast(Lang.Tr("Mã màu sai, ví dụ #00FF00", "Not a colour code, e.g. #00FF00"));
            return;
        }
        CheatView.Solid = true;
        Refresh();
        // Shows CheatView.Hex and not the typed text, so the toast tells what was really taken.
        ShowToast("✓  " + CheatView.Hex);
    }

    /// <summary>A network names its test devices by a hash of their id.</summary>
    void OpenAdInspector()
    {
        string id = Tarvik.Devkit.DeviceIds.DeviceId();
        // The MD5 hash of the id's UTF-8 bytes as 32 capital hex digits. It is logged as well, so
        // it can be copied from there.
        string testId = Convert.ToHexString(System.Security.Cryptography.MD5.HashData(System.Text.Encoding.UTF8.GetBytes(id)));
        Log.Info($"[cheat] ad inspector: this is test device {testId}");
        Ads.Inspector?.Invoke(testId, fault =>
        {
            // The callback passes null when there is nothing to report; otherwise the message is
            // logged and kept in adInspectorNote.
            if (fault == null)
                return;
            Log.Warn("[cheat] the ad inspector did not open: " + fault);
            adInspectorNote = fault;
        });
    }

    void OpenMediationDebugger()
    {
        // Only a real false brings the toast. With no debugger present the call gives null, which
        // is not equal to false, so nothing happens.
        if (Ads.MediationDebugger?.Invoke() == false)
            ShowToast(Lang.Tr(
                "Mediation chưa khởi tạo xong, thử lại sau vài giây", "Mediation is still starting; try again in a few seconds"));
    }
}
