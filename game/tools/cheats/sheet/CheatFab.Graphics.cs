/*
 * Builds the graphics rows of the sheet and puts what is tapped there into effect. GraphicsSection
 * makes the chips and texts once, then hands one redraw closure to both onShow and markGfx, so
 * opening the sheet and changing a setting refresh it the same way. A single setting goes through
 * Retune, which runs the setter and then ApplyTuning; a preset goes through ApplyLowPreset, which
 * first clears earlier tuning. GfxTune takes the wishes, while the marks are read back from
 * Quality, LookPost, Texture and DustQuality. The shared lowPreset tells which preset the marks
 * and the ratings belong to.
 */
namespace Velmora.Tools;

// Trying out graphics settings on a real machine. Every change shows at once and lasts for this run only.
public sealed partial class CheatFab
{
    /// <summary>
    /// Shares move in twentieths. The scene may go lower than the interface, and StepShare caps
    /// both at 1.
    /// </summary>
    const float ShareStep = 0.05f, LeastScene = 0.3f, LeastSurface = 0.5f;

    /// <summary>
    /// These words go unchanged to GfxTune.Tier and Quality.Choose and are compared with
    /// Quality.Choice; only the caption gets a capital.
    /// </summary>
    static readonly string[] TierPicks = ["auto", "high", "medium", "low"];
    static readonly int[] MsaaPicks = [1, 2, 4], DustCapPicks = [150, 110, 70, 40];
    /// <summary>
    /// A current value that is not among the picks leaves its row with no chip marked.
    /// </summary>
    static readonly float[] SharpPicks = [0, 0.15f, 0.3f, 0.5f], MipBiasPicks = [0, -0.5f, -1];

    /// <summary>Each on top of the tier "low" with nothing else tuned.</summary>
    static readonly (string name, Action set)[] LowPresets =
    [
        ("L0 Gốc", () => { }),
        ("L1 Nét", () => GfxTune.Sharp = 0.25f),
        ("L2 Nét+Tex", () => (GfxTune.Sharp, GfxTune.HalfTextures, GfxTune.MipBias) = (0.25f, false, -0.5f)),
        ("L3 0.65", () => (GfxTune.Scale, GfxTune.Sharp, GfxTune.HalfTextures) = (0.65f, 0.2f, false)),
        ("L4 Phóng", () => (GfxTune.GradeUpscale, GfxTune.Sharp, GfxTune.HalfTextures) = (true, 0.2f, false)),
    ];

    /// <summary>
    /// "on" reads what is in force and "set" writes the wish to GfxTune, so a chip changes only
    /// once the wish has been applied. Grain is turned round: its chip is lit while NoGrain is
    /// false.
    /// </summary>
    static readonly (string vi, string en, Func<bool> on, Action<bool> set)[] PostSwitches =
    [
        ("Lite", "Lite", () => LookPost.Lite, on => GfxTune.Lite = on),
        ("FXAA", "FXAA", () => LookPost.Fxaa, on => GfxTune.Fxaa = on),
        ("Bloom", "Bloom", () => LookPost.BloomAllowed, on => GfxTune.Bloom = on),
        ("Grain", "Grain", () => !LookPost.NoGrain, on => GfxTune.Grain = on),
        ("Tex ½", "Tex ½", () => Texture.SkippedMips > 0, on => GfxTune.HalfTextures = on),
    ];

    /// <summary>
    /// Order matters: GraphicsSection puts the first three in one row and the rest in the next, so
    /// an entry inserted early pushes another down.
    /// </summary>
    static readonly (string vi, string en, Func<bool> on, Action<bool> set)[] DustSwitches =
    [
        ("Gộp hạt", "Batch", () => DustQuality.Batch, on => GfxTune.DustBatch = on),
        ("Bụi bay", "Fly", () => DustQuality.Fly, on => GfxTune.DustFly = on),
        ("Nổi khối*", "Relief*", () => DustQuality.Relief, on => GfxTune.DustRelief = on),
        ("1 hướng", "1 axis", () => DustQuality.OneAxis, on => GfxTune.DustOneAxis = on),
        ("Lớp 512*", "512 layer*", () => DustQuality.BigLayers, on => GfxTune.DustBigLayers = on),
        ("Bụi viền", "Edge dust", () => DustQuality.EdgeLight, on => GfxTune.DustEdgeLight = on),
    ];

    /// <summary>The preset in force; -1 once anything else has been changed.</summary>
    int lowPreset = -1;

    /// <summary>
    /// Does nothing until GraphicsSection replaces it, so callers need no null check.
    /// </summary>
    Action markGfx = () => { };

    Block GraphicsSection()
    {
        Block summary = CheatUiKit.Text("", 22, CheatUiKit.TextMain, wrap: true), dust = Note("");
        var result = CheatUiKit.Text("", 22, CheatUiKit.Gold, true, true);
        summary.margin = new Sides(4, 0, 4, 10);
        result.margin = new Sides(4, 10, 4, 0);
        var tiers = Chips(TierPicks, tier => char.ToUpperInvariant(tier[0]) + tier[1..], PickTier);
        var msaa = Chips(MsaaPicks, n => $"{n}x", n => Retune(() => GfxTune.Msaa = n));
        Block[] post = SwitchChips(PostSwitches), grains = SwitchChips(DustSwitches);
        // The chip carries the whole tuple, but PickLowPreset wants its place in LowPresets, hence
        // the lookup.
        var presets = Chips(LowPresets, preset => preset.name, preset => PickLowPreset(Array.IndexOf(LowPresets, preset)));
        var sharp = Chips(SharpPicks, v => v == 0 ? Lang.Tr("Tắt", "Off") : $"{v:0.00}", v => Retune(() => GfxTune.Sharp = v));
        var mips = Chips(MipBiasPicks, v => v == 0 ? "0" : $"{v:0.0}", v => Retune(() => GfxTune.MipBias = v));
        var caps = Chips(DustCapPicks, n => $"{n}", n => Retune(() => GfxTune.DustCap = n));
        // Flips the value in force, not the one last asked for, so the first tap has a visible
        // effect even when GradeUpscale was never tuned.
        var upscale = Chip(
            Lang.Tr("Phóng ở grade", "Grade upscale"), () => Retune(() => GfxTune.GradeUpscale = !LookPost.UpscaleInGrade));
        // These two chips only show the current shares; their press handlers are taken off below
        // so that they don't react like buttons.
        Block scene = Chip("", null), surface = Chip("", null);
        (scene.down, scene.up, surface.down, surface.up) = (null, null, null, null);

        var surfaceRow = Headed("UI", Chip("−", () => StepShare(false, -1)), Grow(surface, 2.2f), Chip("+", () => StepShare(false, 1)));

        // Assigned after the blocks it captures have been made. It only reads settings and writes
        // to the sheet, so it can run any number of times.
        onShow.Add(markGfx = () =>
        {
            // Elsewhere the interface always has all of the panel's pixels.
            surfaceRow.Shown = Quality.Hardware.Mobile;
            summary.Text = GfxTune.Describe();
            Mark(tiers, TierPicks, tier => tier == Quality.Choice);
            (scene.Text, surface.Text) = (ShareWords(Quality.SceneShare), ShareWords(Quality.SurfaceShare));
            Mark(msaa, MsaaPicks, n => n == Quality.Msaa);
            Mark(post, PostSwitches, each => each.on());
            Mark(grains, DustSwitches, each => each.on());
            // The test for -1 must come first, since indexing LowPresets with it would throw.
            Mark(presets, LowPresets, preset => lowPreset >= 0 && preset == LowPresets[lowPreset]);
            // Compared with a small tolerance, so a rounding difference in the float doesn't leave
            // the chosen chip dark.
            Mark(sharp, SharpPicks, v => MathF.Abs(v - LookPost.SharpNow) < 1e-5f);
            Mark(mips, MipBiasPicks, v => v == Texture.SharedMipBias);
            Mark(caps, DustCapPicks, n => n == DustQuality.Cap);
            Mark(upscale, LookPost.UpscaleInGrade);
            dust.Text = DustQuality.Describe() + (DustQuality.SmallMemory
                ? Lang.Tr(" · máy 4 GB trở xuống: nên tắt mục có * (Lớp 512, Bụi viền áp từ màn sau)",
                    " · a 4 GB phone: keep the * ones off (512 layer, edge dust from the next job)")
                : Lang.Tr(" · mục có *: nên tắt trên máy 4 GB trở xuống (Lớp 512, Bụi viền áp từ màn sau)",
                    " · the * ones: off on a 4 GB phone (512 layer, edge dust from the next job)"));
            (result.Text, result.Shown) = (GfxTune.Last, GfxTune.Last != "");
            // Comes last, after the texts and the Shown flags that alter the layout have been set.
            panel!.Stale = true;
        });

        return Section(Lang.Tr("Đồ hoạ (test)", "Graphics (test)"),
            summary,
            CheatUiKit.Row(8, tiers),
            Headed(Lang.Tr("Cảnh", "Scene"), Chip("−", () => StepShare(true, -1)), Grow(scene, 2.2f), Chip("+", () => StepShare(true, 1))),
            surfaceRow,
            Headed("MSAA", msaa),
            Spaced(CheatUiKit.Row(8, post)),
            Spaced(CheatUiKit.Row(8, presets)),
            Spaced(CheatUiKit.Row(8, Chip(
                Lang.Tr("Đo cả 5 preset (~1 phút, lau liên tục)", "Measure all 5 (~1 min, keep cleaning)"),
                MeasureAllPresets, CheatUiKit.Primary))),
            Headed("Sharp", sharp),
            Headed("Mip bias", [.. mips, Grow(upscale, 2)]),
            Headed(Lang.Tr("Mắt nhìn", "Your eye"), RateChip("mo", Lang.Tr("Mờ", "Blurry")), RateChip("tam", Lang.Tr("Tạm", "OK")),
                RateChip("net", Lang.Tr("Nét", "Sharp"))),
            Spaced(CheatUiKit.Row(8, Chip(Lang.Tr("Copy kết quả", "Copy results"), CopyGfxReport, CheatUiKit.Primary),
                Chip(Lang.Tr("Xoá kết quả", "Clear results"), ClearGfxReport))),
            Note(LowTestWords),
            Spaced(CheatUiKit.Row(8, grains[..3])),
            Spaced(CheatUiKit.Row(8, grains[3..])),
            Headed(Lang.Tr("Hạt tối đa", "Most bits"), caps),
            dust,
            Spaced(CheatUiKit.Row(8, Chip(Lang.Tr("Đo 10 giây", "Measure 10 s"), StartMeasure, CheatUiKit.Primary),
                Chip(Lang.Tr("Về mặc định của mức", "Tier defaults"), ResetGfx))),
            result,
            Note(Lang.Tr(
                "Áp ngay, chỉ trong lần mở game này. Chọn High / Medium / Low hoặc chỉnh thông số là khoá mức (không tự hạ). "
                    + "Bật Thanh cheat chính để xem fps (c = CPU ms, g = GPU ms). Mỗi lần đo ghi thêm một dòng vào gfxtune.txt.",
                "Applies at once, for this launch only. Picking High / Medium / Low or a knob holds the tier (no step down). "
                    + "Turn on the main cheat row for the fps (c = CPU ms, g = GPU ms). Each measure adds a line to gfxtune.txt.")));
    }

    /// <summary>
    /// Speaks of five presets and gfx_L0…L4.png, names that RunAll makes from the index in
    /// LowPresets; a preset added or removed means changing this text too.
    /// </summary>
    static string LowTestWords => Lang.Tr(
        "Test Low: vào cùng một màn, bấm Xoá kết quả, rồi Đo cả 5 preset và lau liên tục khoảng 1 phút (mỗi preset chụp một ảnh "
            + "gfx_L0…L4.png). Sau đó chọn từng L0…L4, nhìn kỹ chữ, cạnh và bề mặt máy, bấm Mắt nhìn (Mờ / Tạm / Nét). "
            + "Cuối cùng Copy kết quả và dán vào nhóm. Mip bias có thể không có tác dụng trên máy chạy OpenGLES (dòng Device ghi API).",
        "Low test: on one level, Clear results, then Measure all 5 and keep cleaning for about a minute (a shot per preset, "
            + "gfx_L0…L4.png). Then pick each of L0…L4, look at text, edges and surfaces, rate it (Blurry / OK / Sharp). "
            + "Last, Copy results and paste them in the group. Mip bias may do nothing on OpenGLES (the Device line names the API).");

    /// <summary>
    /// The title has a fixed width of 118, so the chips of rows stacked under each other start at
    /// the same place.
    /// </summary>
    static Block Headed(string title, params ReadOnlySpan<Block> chips)
    {
        var head = CheatUiKit.Text(title, 22, CheatUiKit.TextSub, bold: true);
        (head.width, head.margin) = (118, new Sides(4, 0, 0, 0));
        var row = Spaced(CheatUiKit.Row(8, head));
        foreach (var chip in chips)
            row.Add(chip);
        return row;
    }

    /// <summary>
    /// Returns the chips in the order of the values, which Mark relies on to pair them by index.
    /// Captions are made once, here, and don't follow later changes.
    /// </summary>
    static Block[] Chips<T>(T[] values, Func<T, string> words, Action<T> pick) =>
        Array.ConvertAll(values, value => Chip(words(value), () => pick(value)));

    /// <summary>
    /// The state is read at the tap, not when the chip is built, so a tap turns over whatever holds
    /// by then.
    /// </summary>
    Block[] SwitchChips((string vi, string en, Func<bool> on, Action<bool> set)[] switches) =>
        Chips(switches, each => Lang.Tr(each.vi, each.en), each => Retune(() => each.set(!each.on())));

    Block RateChip(string word, string caption) => Chip(caption, () =>
    {
        // Takes the preset's name up to its first space: with "L1 Nét" in force and the word
        // "net", the rating is "L1 net". With no preset it is just "net".
        string preset = lowPreset >= 0 ? LowPresets[lowPreset].name.Split(' ')[0] + " " : "";
        GfxTune.Rate(preset + word, Where);
        markGfx();
        ShowToast(Lang.Tr("Đã ghi", "Saved"));
    });

    /// <summary>
    /// On a panel of 1080×2400 a share of 0.65 reads "0.65 · 702×1560".
    /// </summary>
    static string ShareWords(float share) =>
        $"{share:0.00} · {MathF.Round(share * Quality.Panel.w)}×{MathF.Round(share * Quality.Panel.h)}";

    /// <summary>Every single setting goes through here.</summary>
    void Retune(Action set)
    {
        // Must come before ApplyTuning, whose redraw reads it; otherwise the old preset's chip
        // would stay lit.
        lowPreset = -1;
        set();
        ApplyTuning();
    }

    void ApplyTuning()
    {
        // Applies the running tier once more, so the new tuning is taken up without a change of
        // tier. Textures have their own call, and the marks are redrawn after both.
        Quality.Apply(Quality.Tier);
        SettingsPanel.ApplyTextures();
        markGfx();
    }

    /// <summary>
    /// Leaves the other GfxTune values alone; ApplyLowPreset and ResetGfx are the ones that clear
    /// them.
    /// </summary>
    void PickTier(string tier)
    {
        (lowPreset, GfxTune.Tier) = (-1, tier);
        Quality.Choose(tier);
        markGfx();
    }

    /// <summary>The scene is never drawn finer than the interface over it.</summary>
    void StepShare(bool scene, int dir)
    {
        // Starts from the tuned share, or from the one in force when none was tuned.
        float surfaceNow = GfxTune.Surface ?? Quality.SurfaceShare, sceneNow = GfxTune.Scale ?? Quality.SceneShare;
        // Rounding brings a value between steps onto the grid: 0.72 is 14.4 steps, so one down
        // gives 13.4, rounded to 13, which is 0.65.
        float steps = MathF.Round((scene ? sceneNow : surfaceNow) / ShareStep + dir);
        float next = Math.Clamp(steps * ShareStep, scene ? LeastScene : LeastSurface, 1);
        Retune(() =>
        {
            // Keeps scene ≤ surface by moving the other share along when needed. With both at
            // 0.80, lowering the interface sets both to 0.75, and raising the scene sets both to
            // 0.85.
            if (scene || next < sceneNow)
                GfxTune.Scale = next;
            if (!scene || next > surfaceNow)
                GfxTune.Surface = next;
        });
    }

    void PickLowPreset(int k)
    {
        ApplyLowPreset(k);
        ShowToast(LowPresets[k].name);
    }

    /// <summary>
    /// RunAll calls this directly for each preset; PickLowPreset adds the toast for a tap.
    /// </summary>
    void ApplyLowPreset(int k)
    {
        // A preset sets only some values, so the rest must be cleared first: without this, L1
        // picked after L4 would keep GradeUpscale on.
        GfxTune.Clear();
        GfxTune.Tier = "low";
        LowPresets[k].set();
        // Set here and not through Retune, which would put it back to -1, and before ApplyTuning
        // so that the redraw marks the chip.
        lowPreset = k;
        Quality.Choose("low");
        ApplyTuning();
    }

    void ResetGfx()
    {
        lowPreset = -1;
        // The tuning goes before the settings are applied again, so they aren't applied with the
        // tuned values still in place.
        GfxTune.Clear();
        SettingsPanel.ApplyGraphics();
        markGfx();
        ShowToast(Lang.Tr("Về mặc định của mức", "Tier defaults"));
    }

    void CopyGfxReport()
    {
        Clipboard.Text = GfxTune.Report();
        ShowToast(Lang.Tr("Đã copy kết quả", "Results copied"));
    }

    void ClearGfxReport()
    {
        GfxTune.ClearReport();
        // The result line shows GfxTune.Last, so it is redrawn once the report has been cleared.
        markGfx();
        ShowToast(Lang.Tr("Đã xoá kết quả", "Results cleared"));
    }
}
