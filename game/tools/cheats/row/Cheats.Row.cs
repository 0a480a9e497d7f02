/*
 * Builds and updates the testers' row at the bottom of the stage. `Tick` makes it the first time
 * it is wanted, hides it when it is not, and calls `Build` again when the language, width or
 * bottom inset has changed. `Build` empties the layer and lays either this row or the look row,
 * along with the automatic player's controls. The labels kept in fields are null in look mode, so
 * what updates them checks for that.
 */
namespace Velmora.Tools;

// The row itself: frame rate, job stepper, the shortcuts, and the build's name.
public sealed partial class Cheats
{
    const float RowH = 28, RowEdge = 8, SkipW = 46, AutoW = 36, WinW = 34, StepperW = 150;
    const float ReadingEvery = 0.5f;

    UiLayer? layer;
    CanvasRect row = null!;
    Label? lvno, fps, fpsInfo, skipText;
    string builtLang = "";
    /// <summary>
    /// -1 after each build, so that the next tick writes the label into the new, empty `lvno`.
    /// </summary>
    int shownJob = -1;
    float lastW = -1, lastBottom = -1, fpsT;
    int fpsN;

    /// <summary>The top edge of the row's place on the stage.</summary>
    public static float RowTop => BenchWorld.StageH - SafeBottom - RowEdge - RowH;

    public bool RowShown => layer != null && row.Alive && row.Node.ActiveInScene;

    /// <summary>A scene, the bill and the day card want the screen for themselves.</summary>
    bool RowWanted => RowOn && (!flow.Cinematic || flow.BoxWait) && flow is { bill.Up: false, dayCard.Up: false };

    /// <summary>The label of the button that skips the present step; the same in every language.</summary>
    public static string SkipWords(Level? level) => level?.StepNow switch
    {
        "work" => "BỎ LAU",
        "build" => "BỎ LẮP",
        "style" => "BỎ SƠN",
        "done" => "XONG",
        _ => "BỎ THÁO",
    };

    public void Tick(float dt)
    {
        bool wanted = RowWanted;
        // Comes before the early returns, so a picker is closed even while the row itself is
        // missing or hidden.
        if (pick != null && !CheatAccess.On)
            ClosePicker();
        if (layer == null)
        {
            if (wanted)
                Build();
            return;
        }
        layer.Shown = wanted;
        // A hidden row is left as it is; a change of language or width is caught up with in the
        // first frame in which it is wanted again.
        if (!wanted)
            return;

        if (builtLang != Lang.Code || lastW != layer.W || lastBottom != SafeBottom)
            Build();
        // The label is written only when its key changes, not in every frame. In look mode `lvno`
        // is null and `shownJob` stays as it was.
        int job = TestPack.LabelKey(flow.JobIndex);
        if (job != shownJob && lvno != null)
        {
            shownJob = job;
            lvno.Text = TestPack.Label(flow.JobIndex);
        }
        skipText?.Text = SkipWords(flow.Level);
        TickReading();
    }

    /// <summary>Makes the row anew, or the look row in its place.</summary>
    public void Build()
    {
        layer ??= new UiLayer("Cheats", Order);
        UiInput.RemoveAll(layer);
        // `DestroyNow` has to shorten the list at once, or this loop would not end.
        while (layer.stage.Node.Children.Count > 0)
            layer.stage.Node.Children[^1].DestroyNow();
        (builtLang, lastW, lastBottom, shownJob) = (Lang.Code, layer.W, SafeBottom, -1);
        (lvno, fps, fpsInfo, skipText) = (null, null, null, null);
        row = UiKit.Place(UiKit.NewRect("row", layer.stage), 0, 0, layer.W, layer.H);
        // The pill's left edge: the stepper's right edge, then 6, the skip button and 6. With a
        // width of 480 that is 315 + 58 = 373.
        BuildAuto((layer.W + StepperW) / 2 + 6 + SkipW + 6);
        if (lookMode)
            BuildLookRow();
        else
            BuildRow();
        // `Build` is also called from outside `Tick`, as by `LookMode`, so it settles by itself
        // whether the layer shows.
        layer.Shown = RowWanted;
    }

    void BuildRow()
    {
        // `a` is the stepper's left edge and the others are placed from it. With a width of 480 it
        // is 165, and the frame rate gets 165 - 14 = 151, which puts its left edge at 165 - 6 -
        // 151 = 8.
        float y = RowTop, a = (layer!.W - StepperW) / 2, room = MathF.Max(60, a - 14);
        // 34 + 6 + 70 + 6 + 34 make up `StepperW`; a change to one of these widths must be carried
        // over there.
        Control("prev", a, 34, "◀", 13, Colour.White, () => Step(-1));
        lvno = Control("lvno", a + 40, 70, "", 15, Colour.White, OpenAnyPicker);
        Control("next", a + 116, 34, "▶", 13, Colour.White, () => Step(1));
        skipText = Control("skiptear", a + 156, SkipW, SkipWords(flow.Level), 9, Blue, SkipStep);
        // The gap between the skip button, which ends at `a` + 202, and this one at `a` + 250 is
        // where `BuildAuto` puts its pill, from 208 to 244.
        Control("win", a + 250, WinW, "WIN", 10, Green, Win);

        var box = Box("fps", row, a - 6 - room, y, room, RowH, "", 17, out fps);
        (fps.Anchor, fps.Rect.Position) = (TextAnchor.MiddleLeft, new Vector2(10, 1));
        var ground = box.Node.Find("bg")!.Get<Picture>()!;
        fpsInfo = Txt("info", ground, 9, Colour.White.WithAlpha(0.85f), TextAnchor.MiddleLeft, 42, -1, room - 48, RowH);
        UiKit.LineHeight(fpsInfo, 10);

        float left = a + 290, width = MathF.Max(20, layer.W - 8 - left);
        var build = Txt("build", row, 9, Colour.White.WithAlpha(0.75f), TextAnchor.MiddleRight, left, y, width, RowH);
        build.Text = BuildId.Trim();
        // A name too long for the space beside the buttons moves to a line of its own above the
        // row, at the right edge.
        if (UiKit.Width(build, build.Text) > width)
            UiKit.Place(build, layer.W - 98, y - 14, 90, 12);
        UiKit.TextShadow(build, Colour.Black.WithAlpha(0.6f), 0, 1);
    }

    /// <summary>
    /// Hands back the label and not the box, so that the caller can change the words later.
    /// </summary>
    Label Control(string name, float x, float w, string label, float size, Colour colour, Action tap)
    {
        var box = Box(name, row, x, RowTop, w, RowH, label, size, out var text);
        text.Colour = colour;
        UiInput.Add(layer!, box, tap);
        return text;
    }

    /// <summary>
    /// Does nothing without a level. In the last step there is only a message; otherwise the skip
    /// is started and not awaited.
    /// </summary>
    void SkipStep()
    {
        if (flow.Level is not { } level)
            return;
        if (level.StepNow == "done")
            Dock.ToastMsg(Lang.Tr("Không còn bước nào để bỏ", "No step left to skip"), 1400);
        else
            _ = level.Shortcuts.CheatSkipStep();
    }

    void Win()
    {
        // Needs a step that is ready and a level not yet done, so a second tap after the win has
        // no effect.
        if (flow is { StepReady: true, Level: { phase: not Phase.Done } level })
            level.Shortcuts.CheatWin();
    }

    void TickReading()
    {
        // Asked for in every frame, or the card's share would not be timed.
        var timing = FrameTiming.Capture();
        (fpsT, fpsN) = (fpsT + Clock.UnscaledDelta, fpsN + 1);
        // The sums start over only once a reading is shown. 30 frames in 0.5 seconds give 30 / 0.5
        // = 60.
        if (fpsT < ReadingEvery || fps == null || fpsInfo == null)
            return;
        fps.Text = Pacing.Resting ? Lang.Tr("nghỉ", "rest") : $"{MathF.Round(fpsN / fpsT)}";
        fps.Size = Pacing.Resting ? 13 : 17;
        fpsInfo.Text = $"{char.ToUpperInvariant(Quality.Tier[0])} {Quality.Scale:0.00} {Quality.Msaa}x GL\n{FrameMs(timing)}";
        (fpsT, fpsN) = (0, 0);
    }

    /// <summary>What the processor and the card took, in milliseconds; empty where nothing is shown.</summary>
    static string FrameMs(FrameTiming? timing) =>
        timing is var (cpu, gpu) ? $"c{cpu:0} g{(gpu > 0 ? gpu.ToString("0") : "-")}" : "";
}
