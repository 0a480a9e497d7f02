using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Plays a job as a quick hand does that knows the game: by the real mouse, an act every 250 to 450 ms, a little off, and without waiting
/// for anything to come to rest. What it aims at can be seen and looks as if it could be had. Only after some acts it looks for the
/// answer. The <see cref="HastyJudge"/> notes what comes of each. Puzzles, dirt and paint are done for it.
/// </summary>
public sealed partial class HastyPlayer
{
    /// <summary>Acts a part before it does only what brings the job on, and before it gives up.</summary>
    const int Playful = 9, Most = 25;

    /// <summary>Acts in a row, and seconds, that brought nothing on before somebody calmer takes over for a moment.</summary>
    const int FruitlessActs = 18, FruitlessSeconds = 15;

    readonly Level level;
    readonly Random dice;
    readonly HastyEye eye;
    readonly Fingertip hand = new(mouse: true);
    readonly int parts;

    /// <summary>The acts, and the seconds of the job, when it last got on.</summary>
    (int acts, float time) headway;

    public HastyPlayer(Level level, int seed)
    {
        (this.level, dice, parts) = (level, new Random(seed), level.parts.Count);
        (eye, Judge) = (new HastyEye(level, dice), new HastyJudge(level));
    }

    public HastyJudge Judge { get; }

    /// <summary>How often somebody calmer had to help.</summary>
    public int Helped { get; private set; }

    BenchWorld World => level.world;
    bool Hurries => Judge.Acts.Count > Playful * parts;

    string Standing => level.StepNow + string.Concat(level.parts.Select(part => $"{part.inDevice}{Level.HasIssue(part)}"));

    /// <summary>A routine: until the job is done, or it gives up.</summary>
    public IEnumerator Play()
    {
        var watching = Routines.Start(Judge.Watch());
        while (level.alive && level.phase != Phase.Done && Judge.Acts.Count < Most * parts)
        {
            if (Interlude() is { } other)
            {
                yield return other;
                continue;
            }
            string before = Standing;
            int acts = Judge.Acts.Count;
            yield return NextAct();
            if (Judge.Acts.Count == acts)
                yield return Pause(0.1f);
            if (Standing != before)
                headway = (Judge.Acts.Count, level.time);
            else if (Judge.Acts.Count - headway.acts > FruitlessActs || level.time - headway.time > FruitlessSeconds)
                yield return BeHelped();
        }
        yield return Pause(0.2f);
        watching.Stop();
    }

    /// <summary>Whatever isn't a matter of quick hands.</summary>
    IEnumerator? Interlude() => this switch
    {
        _ when MiniGames.MiniGames.IsOpen || level.RepairBench.benchPart != null => Tend(),
        _ when level.FoundItems.FoundOpen => Admire(),
        _ when level.phase == Phase.Style => Skip(),
        _ when level.Hints.DemoOn => Until(() => !level.Hints.DemoOn, 20),
        _ => null,
    };

    IEnumerator Admire()
    {
        yield return Pause(1.2f);
        yield return hand.Tap(World.ToScreen(World.w / 2, World.h / 2));
        yield return Until(() => !level.FoundItems.FoundOpen, 5);
    }

    IEnumerator Skip()
    {
        var skipping = level.Shortcuts.CheatSkipStep();
        yield return Until(() => skipping.IsCompleted, 20);
    }

    /// <summary>The part on the repair bench is cleaned, mended and refinished for it, one after the other.</summary>
    IEnumerator Tend()
    {
        var bench = level.RepairBench;
        for (double end = Clock.Real + 40; bench.benchPart is { } part && Clock.Real < end;)
        {
            if (MiniGames.MiniGames.IsOpen && !part.busy)
            {
                MiniGames.MiniGames.Close();
                yield return null;
                _ = bench.Replace(false);
            }
            else if (level.Cleaning.On)
            {
                level.Cleaning.AutoCleanUp();
            }
            else if (level.Refinishing.On)
            {
                level.Refinishing.AutoRefinish();
            }
            yield return Pause(0.1f);
        }
        if (bench.benchPart != null)
            yield return Skip();
    }

    /// <summary>The careful player does the next thing.</summary>
    IEnumerator BeHelped()
    {
        Helped++;
        Judge.LooksAway = true;
        string before = Standing;
        var calm = new ScriptedPlayer(level, hand) { SkipsCleaning = true };
        var playing = Routines.Start(calm.Play(() => Standing != before));
        yield return Until(() => playing.Done, 60);
        playing.Stop();
        hand.LetGo();
        hand.LetGo(MouseButton.Right);
        yield return null;
        yield return Until(() => Judge.AllStill || Judge.Interrupted, 5);
        (Judge.LooksAway, headway) = (false, (Judge.Acts.Count, level.time));
    }

    static IEnumerator Pause(float seconds)
    {
        yield return Wait.RealSeconds(seconds);
    }

    static IEnumerator Until(Func<bool> condition, float seconds) => RealTime.Until(condition, seconds);
}
