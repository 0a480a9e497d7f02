/*
 * Presses, drags and lets go with the left mouse button on three benches, and saves each drag as a
 * strip of its own. Open replaces the level that Play and Drag read, so it has to come before
 * them. The last bench is first brought by cheats to the rebuild, and its parts are put back until
 * a screw is due.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>What a mouse is answered that takes hold of the wrong thing, and a screw that is dragged from the dish to its hole.</summary>
sealed class HandsAnswersScene : Exhibit
{
    Level level = null!;

    protected override void Show()
    {
        Open("gachapon");
        Drag("boat", new(215, 572), new(115, 612));
        Drag("gallery", new(190, 430), new(90, 470));
        Open("gamingpc");
        Drag("cat", new(280, 409), new(240, 470));

        Open("cottoncandy");
        Play(level.Shortcuts.CheatSkipTear());
        while (!level.Assembling)
            Play(level.Shortcuts.CheatSkipStep());
        // Ends at the first hint that is a screw, is already in the device, or is null.
        while (level.Hints.HintPart() is { screw: false, inDevice: false } next)
            Play(level.Moves.Install(next));
        Rig.Seconds(1);
        var (screw, hole) = level.Screwdriver.HolesToFill()[0];
        // The drop lands 14 and 10 units off the hole's centre, not right on it.
        Drag("screw", level.world.Project(level.Mat.DeskXf(screw).pos), level.world.Project(hole) + new Vector2(14, 10));
    }

    void Open(string key)
    {
        level = MatBench.Open(key, (int)(475 * Scale), (int)(844 * Scale));
        level.Hints.onDriverTip = level.Hints.PointOut;
        Rig.Seconds(1);
    }

    void Play(TweenTask sequence) => Rig.Until(() => sequence.IsCompleted && !level.AnyBusy);

    void Drag(string label, Vector2 from, Vector2 to)
    {
        const int Steps = 20;
        Move(from);
        AddToStrip();
        Input.ReportMouseButton(MouseButton.Left, pressed: true);
        // Pictures fall on steps 10 and 20, so with one before the press and three after the
        // release a strip holds six.
        for (int step = 1; step <= Steps; step++)
        {
            Move(Vector2.Lerp(from, to, step / (float)Steps));
            if (step % 10 == 0)
                AddToStrip();
        }
        Input.ReportMouseButton(MouseButton.Left, pressed: false);
        for (int frame = 0; frame < 3; frame++)
        {
            Rig.Seconds(0.4);
            AddToStrip();
        }
        SaveStrip(label);
        Rig.Seconds(3);
    }

    void Move(Vector2 to)
    {
        Input.ReportMouseMove(level.world.ToScreen(to));
        Rig.Seconds(0.02);
    }
}
