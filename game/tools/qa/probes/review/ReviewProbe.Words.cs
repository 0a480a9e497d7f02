/*
 * Checks words on the screen in three modes. Talk hears a job's telling, starts the same job again
 * and tries Skip on the second one; LangCheck logs the language in use and can switch it to
 * English; Toasts watches for praise and measures it against the device. The first two wait
 * through TalkUp, which reports a silence but lets its caller go on.
 */
using System.Collections;

namespace Velmora.Tools;

// The customer's talk and its Skip button, the language it is in, and where the praise for a styled device shows.
public sealed partial class ReviewProbe
{
    /// <summary>
    /// LongestTalk is in seconds. PillHeight is only for the log: a toast with its top at 100 is
    /// written as 100-138.
    /// </summary>
    const float LongestTalk = 120, PillHeight = 38;

    IEnumerator TalkUp(float longest)
    {
        for (double end = Clock.UnscaledTime + longest; !flow.talk.LineOut && Clock.UnscaledTime < end;)
        {
            // The first job's comic waits for taps.
            if (flow.comic.Up)
                flow.comic.Skip();
            yield return null;
        }
        if (!flow.talk.LineOut)
            Fail($"FAIL: nobody talked within {longest:0} s");
    }

    IEnumerator Talk()
    {
        yield return TalkUp(LongestTalk);
        int job = flow.JobIndex + 1;
        Log($"job {job}, first telling: talk open {flow.talk.Open}, Skip shown {flow.talk.SkipShown}");
        yield return Shot($"talk_job{job:00}_1_first", fine: true);
        yield return BenchReady();

        flow.introFor = -1;
        // The same job starts over, so the talk that follows is one the player has heard.
        flow.StartLevel(flow.JobIndex);
        yield return TalkUp(LongestTalk);
        // Null means that no button can be tapped, which on this second telling is a failure.
        var skip = flow.talk.SkipCentre;
        Log($"heard before: talk open {flow.talk.Open}, Skip shown {flow.talk.SkipShown} at {(skip is { } at ? Point(at) : "")}");
        yield return Shot($"talk_job{job:00}_2_heard", fine: true);
        if (skip is { } button)
        {
            double began = Clock.UnscaledTime;
            UiInput.Tap(button);
            // Waits at most 5 s and gives no verdict itself, so the talk is looked at again below.
            yield return Until(() => !flow.talk.Open, 5);
            Log($"Skip tapped: the talk closed after {Clock.UnscaledTime - began:0.00} s (open {flow.talk.Open})");
            if (flow.talk.Open)
                Fail("FAIL: Skip doesn't end the talk");
            yield return Wait(1.2f);
            yield return Shot($"talk_job{job:00}_3_skipped", fine: true);
        }
        else
        {
            Fail("FAIL: a talk that was heard before can't be skipped");
        }
        yield return BenchReady();
        Log($"on the bench: {flow.StepReady}");
    }

    IEnumerator LangCheck()
    {
        yield return TalkUp(LongestTalk);
        Log($"system language {System.Globalization.CultureInfo.CurrentUICulture.EnglishName} (-syslang " +
            $"{Switches.Value("-syslang") ?? "none"}), " +
            $"save lang {Save.Data.lang} picked {Save.Data.langPicked} → Vietnamese {Lang.Vi}; line: {flow.talk.LineText}");
        yield return Shot($"lang_{(Save.Data.langPicked ? "picked" : "first")}_{Lang.Code}", fine: true);
        // Without the switch the mode only records the language found and changes nothing in the
        // save.
        if (!Switches.Has("-pickenglish"))
            yield break;
        Lang.Set(toVi: false);
        // Gives the talk time to change over, as TalkUp returns at once if a line is already out.
        yield return Frames(10);
        yield return TalkUp(LongestTalk);
        Log($"picked English in Settings: save lang {Save.Data.lang} picked {Save.Data.langPicked} → Vietnamese {Lang.Vi}; " +
            $"line: {flow.talk.LineText}");
        // Both must hold: the language in use has changed, and the save knows it as picked.
        if (Lang.Vi || !Save.Data.langPicked)
            Fail("FAIL: the picked language doesn't hold");
        yield return Shot("lang_picked_en", fine: true);
    }

    /// <summary>
    /// Runs without end, beside somebody who plays.
    /// </summary>
    IEnumerator Toasts()
    {
        var seen = new HashSet<string>();
        while (true)
        {
            yield return null;
            // The key joins job and words, so the same praise counts again in another job. Add
            // comes last, so only praise that really shows is remembered, and its count numbers
            // the shots.
            if (flow.Level is not { } level || Dock.toast is not { Toasting: true } toast || !Sticking.IsPraise(toast.Words)
                || !seen.Add($"{level.index}:{toast.Words}"))
                continue;
            yield return Wait(0.3f);
            var device = level.StageRectOf(WorldFx.BoundsOf(level.device));
            Log($"{JobTag}: \"{toast.Words}\" top {toast.Top:0} (pill about {toast.Top:0}-{toast.Top + PillHeight:0}), " +
                $"device on screen {device.Y:0}-{device.YMax:0}, ticket bottom {flow.game.Hud.TicketBottom:0}; " +
                $"{(BenchToast.OldPlace ? "old" : "new")} place");
            yield return Shot($"toast_{JobTag}_{(BenchToast.OldPlace ? "before" : "after")}_{seen.Count}", fine: true);
        }
    }
}
