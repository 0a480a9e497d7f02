/*
 * Films single motions of the hands, each as a short run of pictures taken at a fixed spacing of
 * frames. The scenes derived from HandsScene start the game and a scripted player, then wait in
 * Take for a state of the level that marks the motion. The other scenes drive the mouse or a
 * finger themselves, and save a named strip for each motion. Input is only reported between
 * frames, so each step lets some frames pass before the next picture.
 */
using System.Collections;
using GameTests;
using Testing;

namespace Look;

/// <summary>A motion of the hands on the first job, as a strip of frames. The scripted player makes it, by touch.</summary>
abstract class HandsScene : Exhibit
{
    protected Level level = null!;

    protected override void Show()
    {
        App.RunSteps(Startup.Steps);
        level = BenchGame.Instance!.Level!;
        // Has to run before Film, as the cues that Film waits for come about through this player's
        // moves.
        Routines.Start(new ScriptedPlayer(level).Play());
        Film();
    }

    protected abstract void Film();

    /// <summary>Waits for the cue, then takes so many frames, one in every so many.</summary>
    protected void Take(Func<bool> cue, int frames, int every)
    {
        Rig.Until(cue, seconds: 120);
        for (int frame = 0; frame < frames; frame++)
        {
            AddToStrip();
            Rig.Frames(every);
        }
    }
}

sealed class HandsScrewOutScene : HandsScene
{
    protected override void Film()
    {
        // The zoom is started only once the driver is on, ahead of the wait for the first hold on
        // a screw.
        Rig.Until(() => level.Screwdriver.DriverOn);
        level.View.LessonStartZoom(1.25f);
        Take(() => level.Unscrewing.hold != null, frames: 12, every: 8);
    }
}

sealed class HandsScrewInScene : HandsScene
{
    protected override void Film() => Take(() => level.Screwdriver.drv.ghost != null, frames: 12, every: 6);
}

sealed class HandsPullScene : HandsScene
{
    protected override void Film() => Take(() => level.Carrying.dragging?.Id == "cover", frames: 12, every: 2);
}

/// <summary>The blade in the seam of a cover, a lid and a side, with the mouse.</summary>
sealed class HandsPryScene : Exhibit
{
    protected override void Show()
    {
        // The parts named here come out first, in the order listed; an empty list leaves the
        // device whole.
        Film("bellclock", "batcover,battery,s0,s1,s2,s3", new(110, 380));
        Film("toaster2", "", new(150, 300));
        Film("gamingpc", "s0,s1,s2,s3", new(390, 420));
    }

    void Film(string key, string takenOut, Vector2 seam)
    {
        var level = MatBench.Open(key, (int)(475 * Scale), (int)(844 * Scale));
        Rig.Seconds(1);
        foreach (string id in takenOut.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            _ = level.Moves.Remove(level.byId[id]);
            Rig.Seconds(2);
        }
        // The press lands on the driver itself, at 0.6 along the tool, so that the drag begins
        // with it and not at the seam.
        Move(level.world.Project(level.driver!.AlongTool(0.6f)));
        Input.ReportMouseButton(MouseButton.Left, pressed: true);
        Rig.Frames();
        // Comes to the seam in five moves, at 16, 12, 8, 4 and 0 units from it in y, with the
        // button held down.
        for (int step = 0; step < 5; step++)
            Move(seam + new Vector2(0, 4 * (4 - step)));
        Rig.Until(() => level.Screwdriver.drv.pry != null, seconds: 3);
        for (int frame = 0; frame < 12; frame++)
        {
            AddToStrip();
            Rig.Frames(5);
        }
        Input.ReportMouseButton(MouseButton.Left, pressed: false);
        Rig.Seconds(1);
        SaveStrip(key);

        void Move(Vector2 to)
        {
            Input.ReportMouseMove(level.world.ToScreen(to));
            Rig.Frames(3);
        }
    }
}

sealed class HandsLayDownScene : HandsScene
{
    protected override void Film()
    {
        // Without this first wait the cue below would be met at once, since nothing is dragged
        // before the cover is first taken.
        Rig.Until(() => level.Carrying.dragging?.Id == "cover", seconds: 120);
        Take(() => level.Carrying.dragging == null, frames: 12, every: 4);
    }
}

sealed class HandsSnapInScene : HandsScene
{
    /// <summary>
    /// The cover is dragged twice in a job. Asking for tearDone as well passes over the pull and
    /// films the way back.
    /// </summary>
    protected override void Film() => Take(() => level.Order.tearDone && level.Carrying.dragging?.Id == "cover", frames: 18, every: 4);
}

/// <summary>A tap on the cover while its screws are in, and a double tap on the clock.</summary>
sealed class HandsRefusalScene : Exhibit
{
    protected override void Show()
    {
        App.RunSteps(Startup.Steps);
        var level = BenchGame.Instance!.Level!;
        Rig.Seconds(1.5);
        var rim = level.world.ToScreen(level.Picking.GrabPoint(level.byId["shell"]));
        TouchScreen.Tap(rim);
        Rig.Seconds(0.35);
        Film(every: 7);
        SaveStrip("tap");

        Rig.Seconds(1);
        // Runs as a routine, so that the frames that pass below carry the taps on while they are
        // filmed.
        Routines.Start(DoubleTap(rim));
        Rig.Frames(6);
        Film(every: 2);
        SaveStrip("double-tap");
    }

    void Film(int every)
    {
        for (int frame = 0; frame < 12; frame++)
        {
            AddToStrip();
            Rig.Frames(every);
        }
    }

    static IEnumerator DoubleTap(Vector2 at)
    {
        var finger = new Fingertip();
        yield return finger.Tap(at);
        yield return finger.Tap(at);
    }
}

/// <summary>Clicks that slip by 15 units: on a badge, at the edge of a clean part on the mat, and on a part that may come.</summary>
sealed class HandsSlipScene : Exhibit
{
    protected override void Show()
    {
        var level = MatBench.Open("toaster2", (int)(475 * Scale), (int)(844 * Scale));
        Rig.Seconds(1);
        // Has to be filmed before PlayApart, while there is still a part in the device that is
        // ready to be pulled.
        Film("free", level.Picking.GrabPoint(level.parts.First(level.Order.ReadyToPull)));
        MatBench.PlayApart(level);
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
        Rig.Seconds(1);
        // The largest part without an issue, by the diagonal of its box. Screws are left out, and
        // at least one such part must exist.
        var clean = level.parts.Where(part => part is { screw: false } && !Level.HasIssue(part)).MaxBy(part => part.box.Size.Length())!;
        var shown = level.StageRectOf(Level.WorldBounds(clean));
        // Walks from a corner of the part's rectangle towards its centre in steps of a hundredth,
        // and takes the first point where a pick finds this part. A corner may well miss the
        // shape, so the rectangle alone won't do. First throws if none of the hundred points hits.
        var edge = Enumerable.Range(0, 100).Select(step => Vector2.Lerp(shown.Min, shown.Centre, step / 100f))
            .First(at => level.Picking.PickPart(at) == clean);
        Film("clean", edge);
        Film("badge", level.Badges.BadgeOf(level.parts.First(part => level.Badges.BadgeOf(part) != null))!.Value);

        void Film(string name, Vector2 at)
        {
            Input.ReportMouseMove(level.world.ToScreen(at));
            Rig.Frames(2);
            Input.ReportMouseButton(MouseButton.Left, pressed: true);
            // The mouse slips in the first three rounds, to (4, 3), (8, 6) and (12, 9), which is
            // 5, 10 and 15 units from the press. The button goes up in round 5, and the other
            // twelve rounds show the answer.
            for (int frame = 0; frame < 18; frame++)
            {
                AddToStrip();
                if (frame < 3)
                    Input.ReportMouseMove(level.world.ToScreen(at + new Vector2(4 * (frame + 1), 3 * (frame + 1))));
                else if (frame == 5)
                    Input.ReportMouseButton(MouseButton.Left, pressed: false);
                Rig.Frames(2);
            }
            Rig.Seconds(2);
            SaveStrip(name);
        }
    }
}
