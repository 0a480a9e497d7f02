/*
 * Plays one job from the opening screens to the bill and on to a replay, taking a picture and
 * logging the HUD's state at each stop. The names in snapped are the shared memory: SnapOnce uses
 * them to take a scene once, JobsEnd to know how far the job's end has come, and Hud to find at
 * last which expected screens never came. The waiting loops here are bounded by a number of
 * frames, so a game that hangs in one of them leads to failed expectations instead of an endless
 * wait.
 */
using System.Collections;
using Velmora.MiniGames;

namespace Velmora.Tools;

// Through every screen of one whole job, with a line each of what the HUD shows.
public sealed partial class UiProbe
{
    /// <summary>
    /// At 60 fps these are two minutes and one minute. Frames spent inside a snap come on top.
    /// </summary>
    const int LongestPass = 7200, LongestReturn = 3600;

    readonly HashSet<string> snapped = [];

    IEnumerator Hud()
    {
        bool comicSeen = false;
        for (int frame = 0; frame < LongestPass && !(flow.StepReady && flow.Level != null); frame++)
        {
            // Kept for the check at the end, because the comic may be gone by then.
            comicSeen |= flow.comic.Up;
            if (flow.dayCard.Up)
                yield return SnapOnce("1_daycard", waitFirst: 0);
            if (flow.talk.LineOut)
                yield return SnapOnce("2_counter", waitFirst: 30);
            if (flow.BoxWait)
                yield return SnapOnce("3_unbox", waitFirst: 30);
            // Pushes the game on in one pass of 20, and after the checks above, so a screen that
            // is already up gets its picture first.
            if (frame % 20 == 0)
                flow.AutoAdvance();
            yield return null;
        }
        yield return BenchReady();
        var level = Level;
        yield return Snap("4_bench");
        yield return PlanarDump("bench");
        flow.shop.Open(null);
        yield return Frames(30);
        Expect(flow.shop.IsOpen, "the shop doesn't open");
        yield return Snap("5_shop");
        flow.shop.Close();
        yield return Frames(30);
        flow.album.Open();
        yield return Frames(30);
        Expect(flow.album.IsOpen, "the album doesn't open");
        yield return Snap("6_album");
        flow.album.Close();
        yield return Frames(30);
        foreach (string key in MiniGames.MiniGames.Keys)
        {
            MiniGames.MiniGames.Open(new MiniGameRequest { Game = key, Tier = 0, Job = level.index + 1, Title = "probe" });
            yield return Frames(40);
            Expect(MiniGames.MiniGames.IsOpen, $"the puzzle {key} doesn't open");
            yield return Snap("7_mini_" + key);
            MiniGames.MiniGames.Close();
            yield return Frames(30);
        }

        yield return SkipTo("style");
        yield return Until(() => flow.StyleUp || level.phase == Phase.Done, 10);
        yield return Frames(60);
        // A level that is already done passes too, since it can end without the styling screen
        // being up.
        Expect(flow.StyleUp || level.phase == Phase.Done, "the styling doesn't begin");
        yield return Snap("8_style");
        yield return PlanarDump("style");
        // Ends the job at once, so that JobsEnd finds the pickup and the bill coming.
        level.Shortcuts.CheatWin();
        yield return JobsEnd();
        yield return Replay();
        // On the very first day the comic stands in for the card.
        foreach (string screen in Expected().Except(comicSeen ? ["1_daycard"] : []))
            Expect(snapped.Contains(screen), $"{screen} was never seen");
    }

    /// <summary>
    /// A broken expectation is reported and the walk goes on, so one screen that fails doesn't hide
    /// the rest.
    /// </summary>
    void Expect(bool holds, string otherwise)
    {
        if (!holds)
            Fail("FAIL: " + otherwise);
    }

    /// <summary>
    /// Without the intro only the bill is demanded. JobsEnd may still snap the last scene then, but
    /// its absence is no failure.
    /// </summary>
    IEnumerable<string> Expected() => flow.noIntro
        ? ["10_bill"]
        : ["1_daycard", "2_counter", "3_unbox", "9_pickup", "10_bill", "11_daycard_next"];

    IEnumerator JobsEnd()
    {
        for (int frame = 0; frame < LongestPass && !snapped.Contains("11_daycard_next"); frame++)
        {
            if (flow is { Cinematic: true, talk.LineOut: true })
                yield return SnapOnce("9_pickup", waitFirst: 0);
            // Tested here as well as in SnapOnce, because Finish must follow the picture and be
            // called just once.
            if (flow.bill.Up && !snapped.Contains("10_bill"))
            {
                yield return SnapOnce("10_bill", waitFirst: 60);
                flow.bill.Finish();
            }
            // Counts only after the bill, so the card that opened this job can't be taken for the
            // next day's. Without the intro, a level in its work phase shows that the next job has
            // begun.
            if (snapped.Contains("10_bill") && (flow.dayCard.Up || (flow.noIntro && flow.Level?.phase == Phase.Work)))
                yield return SnapOnce("11_daycard_next", waitFirst: 0);
            // An open bill is not pushed on from here; Finish deals with it once the picture is
            // taken.
            if (frame % 20 == 0 && !flow.bill.Up)
                flow.AutoAdvance();
            yield return null;
        }
    }

    IEnumerator Replay()
    {
        yield return BenchReady();
        flow.ReplayJob(0);
        // Replaying is part of the test because the bench of the job before may still be ready
        // just after the call.
        for (int frame = 0; frame < LongestReturn && !(flow is { StepReady: true, Replaying: true, Level: not null }); frame++)
            yield return null;
        Expect(flow.Replaying, "the first job can't be played again");
        yield return Frames(60);
        yield return Snap("12_replay");
    }

    IEnumerator SnapOnce(string scene, int waitFirst)
    {
        if (snapped.Contains(scene))
            yield break;
        yield return Frames(waitFirst);
        yield return Snap(scene);
    }

    IEnumerator Snap(string scene)
    {
        // Entered before the waiting, so a scene counts as seen from the moment its snap begins.
        snapped.Add(scene);
        // Twenty frames let the screen settle, so that the logged state and the picture that
        // follows belong together.
        yield return Frames(20);
        HudState(scene);
        yield return ShotWhenDrawn("hud_" + scene);
    }

    void HudState(string scene)
    {
        bool canvas = flow.game.Node.Find("HUD")?.Get<Canvas>() is { Active: true };
        Log($"{scene,-14} canvas {On(canvas)} | ticket {Piece("ticket")} cash {Piece("lcd")} album {Piece("album")} | " +
            $"albumTabs {On(flow.album.TabsShown)} cheat {On(Cheats.Instance!.RowShown)} sheet {On(flow.sheet.Shown)} | " +
            $"cine {flow.Cinematic} boxwait {flow.BoxWait} style {flow.StyleUp} bill {flow.bill.Up} day {flow.dayCard.Up} " +
            $"mini {MiniGames.MiniGames.IsOpen} shop {flow.shop.IsOpen} albumOpen {flow.album.IsOpen}");

        // A piece is ON if the canvas and its node are active and its opacity group, if it has
        // one, is above 0.01: faded to 0 it reads off. A dash means that the HUD has no such
        // piece.
        string Piece(string name) => flow.game.Hud.Piece(name) is { } piece
            ? On(canvas && piece.Node.ActiveInScene && piece.Node.Get<OpacityGroup>() is null or { Opacity: > 0.01f }) : "-";
        static string On(bool on) => on ? "ON" : "off";
    }
}
