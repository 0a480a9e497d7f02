using System.Collections;

namespace Velmora.Tools;

using Velmora.MiniGames;
/// <summary>
/// Plays a job from the first screw to the last. It reads the level to decide where to touch, but changes nothing except through the
/// screen, so whatever it can finish, a person can.
/// </summary>
public sealed partial class ScriptedPlayer(Level level, Fingertip finger)
{
    /// <summary>Moves in a row that may change nothing before it gives up.</summary>
    const int Patience = 12;

    /// <summary>Seconds for which it waits for the bench to come to rest.</summary>
    const float LongestWait = 20;

    /// <summary>In slow frames a show of many short moves takes a frame for each.</summary>
    const float LongestFinale = 45;

    /// <summary>How many moves in a row have changed nothing; each makes the next one try differently.</summary>
    int fruitless;
    string lastTried = "nothing";

    public ScriptedPlayer(Level level) : this(level, new Fingertip()) { }

    /// <summary>Screws are turned out by a resting finger, not with the screwdriver.</summary>
    public bool HoldsScrews { get; init; }

    /// <summary>Parts are levered off with the screwdriver where they offer a seam, not pulled.</summary>
    public bool Pries { get; init; }

    /// <summary>Takes out and fits parts in whatever order this throws up, not what is in sight first.</summary>
    public Random? Whim { get; init; }

    /// <summary>Why it gave up; null while it hasn't.</summary>
    public string? Failure { get; private set; }

    /// <summary>The job has reached its end, shows and all.</summary>
    public bool Finished { get; private set; }

    /// <summary>Names each moment worth a look, as often as it comes.</summary>
    public event Action<string>? Reached;

    BenchWorld World => level.world;

    /// <summary>A routine. It stops early, between two moves, once <paramref name="enough"/> holds.</summary>
    public IEnumerator Play(Func<bool>? enough = null)
    {
        level.onWin += () => Finished = true;
        yield return Calm();
        Reached?.Invoke("start");

        while (level.phase != Phase.Done && Failure == null && enough?.Invoke() != true)
        {
            string before = Standing();
            yield return NextMove();
            yield return Calm();
            fruitless = Standing() == before ? fruitless + 1 : 0;
            if (fruitless > Patience)
                Failure ??= $"no headway in the step \"{level.StepNow}\"; it last tried {lastTried}";
        }
        if (level.phase != Phase.Done)
            yield break;

        yield return Until(() => Finished, LongestFinale);
        if (Finished)
            Reached?.Invoke("finished");
        else
            Failure = "the finale doesn't end";
    }

    string Standing() =>
        string.Concat(level.parts.Select(part => $"{part.inDevice}{Level.NextNeed(part)}{level.RepairBench.RepairsAfter(part)},"))
            + level.RepairBench.benchPart
        + CleaningStanding + RefinishStanding + StyleStanding;

    IEnumerator NextMove()
    {
        if (MiniGames.IsOpen)
            return SolvePuzzle();
        if (level.FoundItems.FoundOpen)
            return AdmireFound();
        if (level.phase == Phase.Style)
            return Style();
        if (level.RepairBench.benchPart is { } onBench)
            return level.Cleaning.On ? Clean(onBench) : level.Refinishing.On ? Refinish(onBench) : TapPart(onBench);
        if (level.View.Zoom > 1.15f && fruitless == 1)
            return ZoomOut();
        if (!level.Order.tearDone)
            return Choose(level.parts.Where(part => level.Order.TearSet.Contains(part) && level.Order.CanRemove(part)), TakeOut);
        if (!level.Assembling)
            return ToWorkOn.Any() ? Choose(ToWorkOn, SendToBench) : SkipTheRest();
        return Choose(level.parts.Where(level.Order.CanInstall), Fit);
    }

    /// <summary>What is in sight comes first. When a move fails, the next candidate gets its turn.</summary>
    IEnumerator Choose(IEnumerable<Part> candidates, Func<Part, IEnumerator> move)
    {
        var parts = candidates.OrderByDescending(part => Whim?.NextSingle() ?? (level.Sight.InView(part) ? 1 : 0)).ToList();
        if (parts.Count == 0)
        {
            lastTried = "to find a part that may be moved";
            return Pause(0.3f);
        }
        var part = parts[fruitless % parts.Count];
        lastTried = $"{part.Id}: {level.Queries.WhyNot(part, level.Picking.GrabPoint(part))}";
        return move(part);
    }

    /// <summary>Waits until a move is possible.</summary>
    IEnumerator Calm()
    {
        // Long enough for what the last move set off to begin, and for two taps not to become a double tap.
        yield return Pause(0.35f);
        yield return Until(() => level.phase == Phase.Done || MiniGames.IsOpen || level.FoundItems.FoundOpen || AtRest());
        if (!level.alive)
            Failure = "the job was taken off the bench";
    }

    bool AtRest() =>
        !Ads.Busy && !level.Busy && !level.Styling.StyleBusy && !level.RepairBench.benchBusy && !level.RepairBench.taskOpen
            && !level.Script.DeviceTurning
        && !level.Hints.DemoOn && level.View.spin == Vector3.Zero
            && (level.RepairBench.benchPart == null || Level.HasIssue(level.RepairBench.benchPart));

    static IEnumerator Pause(float seconds)
    {
        yield return Wait.RealSeconds(seconds);
    }

    static IEnumerator Until(Func<bool> condition, float seconds = LongestWait) => RealTime.Until(condition, seconds);

    IEnumerator AdmireFound()
    {
        yield return Pause(1.2f);
        Reached?.Invoke("found");
        yield return finger.Tap(World.ToScreen(World.w / 2, World.h / 2));
        yield return Until(() => !level.FoundItems.FoundOpen);
    }

    IEnumerator SendToBench(Part part)
    {
        Reached?.Invoke("apart");
        yield return level.Badges.BadgeOf(part) is { } badge ? finger.Tap(World.ToScreen(badge)) : TapPart(part);
    }

    IEnumerator TapPart(Part part) => finger.Tap(World.ToScreen(level.Picking.GrabPoint(part)));

    IEnumerator SolvePuzzle()
    {
        const int MostTouches = 200;
        lastTried = "to solve the puzzle";
        var view = MiniGameView.Current!;
        yield return Pause(0.6f);
        Reached?.Invoke("puzzle");
        for (int touch = 0; touch < MostTouches && MiniGameView.Current == view && !view.Session.Won; touch++)
        {
            yield return FollowPointer(view);
            if (view.Session.Game.NextStroke() is [var press, ..] stroke)
            {
                yield return finger.Press(view.ScreenPointOfGame(press));
                foreach (var corner in stroke.Skip(1))
                    yield return finger.Slide(view.ScreenPointOfGame(corner), 0.25f);
                yield return finger.Lift();
            }
            yield return Pause(0.1f);
        }
        if (!view.Session.Won)
            yield break;
        Reached?.Invoke("solved");
        yield return Until(() => MiniGameView.Current != view);
    }

    /// <summary>For a puzzle that names its pointer frame by frame instead of whole strokes.</summary>
    IEnumerator FollowPointer(MiniGameView view)
    {
        var (pressed, until) = (false, Clock.UnscaledTime + LongestWait);
        while (MiniGameView.Current == view && !view.Session.Won && Clock.UnscaledTime < until
            && view.NextPointer() is var (at, down))
        {
            if (pressed)
                finger.MoveTo(view.ScreenPointOfGame(at));
            yield return down == pressed ? null : down ? finger.Press(view.ScreenPointOfGame(at)) : finger.Lift();
            pressed = down;
        }
        if (pressed)
            yield return finger.Lift();
    }
}
