using System.Collections;

namespace Velmora.Tools;

using Velmora.MiniGames;

// Jams something on purpose, which the watchdogs must free again.
public sealed partial class MonkeyHand
{
    const float Patience = 12;
    const int Stuck = 77;

    /// <summary>A jam is under way; its finger must be seen by the watch that lifts stray ones.</summary>
    internal bool Jamming { get; private set; }
    internal bool FingerJammed { get; private set; }

    IEnumerator Jam(Level lv)
    {
        // The watch goes by the job's clock, which stands while a panel is open.
        float now = lv.time;
        yield return null;
        yield return null;
        if (lv.time == now)
            yield break;
        string kind = Pick(["lock", "busy", "bench", "finger"]);
        doing = "fault " + kind;
        int fires = Watchdog.WatchdogFires;
        double start = Clock.UnscaledTime;
        string what = kind == "finger" ? JamFinger(lv) : lv.Watchdog.WatchdogInject(kind);
        if (what == "")
            yield break;

        probe.Injected++;
        (Jamming, FingerJammed) = (true, kind == "finger");
        try
        {
            for (float waited = 0; !Freed() && waited < Patience && flow.Level == lv;)
            {
                if (!MiniGames.IsOpen)
                    waited += Clock.UnscaledDelta;
                else if (Draw() < 0.01f)
                    MiniGames.Close();
                yield return null;
            }
            bool freed = Freed();
            if (freed)
                probe.Cleared++;
            string line = $"  fault {kind} ({what}): {(freed ? "cleared" : "NOT cleared")} after {Clock.UnscaledTime - start:0.0} s, "
                + $"watchdog fired {Watchdog.WatchdogFires - fires}: {Watchdog.WatchdogLast}";
            if (freed || flow.Level != lv)
                probe.Note(line);
            else
                probe.Flaw(line);
            // The watchdog's own line is heard in the next frame.
            yield return null;
        }
        finally
        {
            (Jamming, FingerJammed, BenchGame.ProbeTouch) = (false, false, true);
            if (kind == "finger" && !Freed())
                lv.Hands.ReleaseAll(Level.Now);
        }

        bool Freed() => kind switch
        {
            "finger" => lv.Hands.Fingers == 0,
            "busy" => lv.byId[what] is { busy: false },
            "lock" => lv.Lock.inputLockedUntil <= lv.time + 6,
            _ => !lv.RepairBench.benchBusy,
        };
    }

    string JamFinger(Level lv)
    {
        if (lv.Hands.Fingers > 0 || flow.game.ignoreInput)
            return "";
        BenchGame.ProbeTouch = false;
        var at = DeviceAt(lv) + new Vector2(140, 200);
        lv.Hands.Down(Stuck, at.X, at.Y, Level.Now);
        return "finger";
    }
}
