using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Judges what comes of each act of a hand by the state of the level alone, however the hands are built. An act is lost when it does
/// something else, or when it neither takes nor is answered within <see cref="Patience"/> after everything has come to rest. What the
/// hand itself replaced by another act doesn't count, but several holes in a row all do.
/// </summary>
public sealed class HastyJudge(Level level)
{
    const float Patience = 1.5f;

    /// <summary>What a hand asked for so many seconds ago may still come, without being another act's fault.</summary>
    const float Memory = 4;

    /// <summary>Degrees by which the device may give way to a hand that pulls at it.</summary>
    const float Lean = 14;

    /// <summary>Degrees that anybody sees.</summary>
    const float LeastTurn = 6;

    public const string Hole = "click a hole";

    readonly Dictionary<Part, bool> seated = [];

    /// <summary>The seconds of the job until which a part stays lit up as an answer.</summary>
    readonly Dictionary<Part, float> litUntil = [];
    readonly List<Part> answered = [];

    Quaternion stood = level.device.LocalRotation;
    Part? carried, onBench;
    float flippedAt = level.View.flipAt;
    int mistakes = level.stats.mistakes;
    bool driverHeld, spoke;
    string words = "";

    /// <summary>The kind of act that the words answer.</summary>
    string? spokenTo;

    public List<HastyAct> Acts { get; } = [];

    /// <summary>Somebody else plays for a while: only the bookkeeping goes on.</summary>
    public bool LooksAway { get; set; }

    public bool AllStill =>
        !level.Busy && !level.RepairBench.benchBusy && !level.Unscrewing.Holding && !level.Screwdriver.drv.on && !level.Hands.Touching;

    /// <summary>A card, a puzzle or a lesson's demonstration is up, and the hand can't ask for anything.</summary>
    public bool Interrupted => MiniGames.MiniGames.IsOpen || level.FoundItems.FoundOpen || level.Hints.DemoOn || level.phase != Phase.Work;

    /// <summary>A routine that looks on frame by frame, for as long as the job lasts.</summary>
    public IEnumerator Watch()
    {
        level.Cues.Answered += answered.Add;
        level.Hints.onDriverTip += NoteTip;
        foreach (var part in level.parts)
            seated[part] = part.inDevice;
        while (level.alive)
        {
            Look(Clock.UnscaledDelta);
            yield return null;
        }
    }

    /// <summary>The hand is about to press.</summary>
    public HastyAct Begin(HastyAct act, Vector2 point)
    {
        foreach (var earlier in Acts.Where(earlier => earlier.Open && !(earlier.kind == Hole && act.kind == Hole)))
            earlier.outcome = Outcome.Replaced;
        (act.at, act.point, act.meanwhile, act.pressed, act.zoom) = (level.time, point, WhatMoves(), true, level.View.zoom);
        act.takenFor = level.Picking.TapOutcome(point.X, point.Y, old: false);
        act.told = spoke && spokenTo == act.kind;
        if (act.part is { inDevice: true } part)
            act.inTheWay = [.. level.Order.Blockers(part), .. level.Order.FreeOnWay(part)];
        Acts.Add(act);
        return act;
    }

    /// <summary>Its aim went out of sight under the hand, so nothing need come of it.</summary>
    public static void GiveUp(HastyAct act)
    {
        if (act.Open)
            act.outcome = Outcome.Replaced;
    }

    /// <summary>It has let go.</summary>
    public void End(HastyAct act)
    {
        act.over = true;
        if (act.Open && WhatMoves() is var then && then != "" && then != act.meanwhile)
            act.meanwhile += $"; then {then}";
        if (act.asks != Asks.Turn && act.turnedByHand > Lean)
            Lose(act, $"the device turned by {act.turnedByHand:0} degrees");
    }

    string WhatMoves()
    {
        List<string> moving = [.. level.parts.Where(part => part.busy).Select(part => part.Id).Take(6)];
        if (level.RepairBench.benchBusy)
            moving.Add("repair bench");
        if (level.Lock.InputLocked)
            moving.Add("touches held off");
        if (level.driver is { Shown: true, held: true })
            moving.Add("screwdriver");
        return string.Join(", ", moving);
    }

    void NoteTip(IReadOnlyList<Part> parts, float seconds)
    {
        foreach (var part in parts)
        {
            answered.Add(part);
            litUntil[part] = level.time + seconds;
        }
    }

    void Look(float dt)
    {
        LookAtDevice();
        LookAtParts();
        LookAtTools();
        LookForMistakes();
        LookForAnswers();
        foreach (var act in Acts)
        {
            if (act.Open)
                Follow(act, dt);
        }
        answered.Clear();
    }

    void LookAtDevice()
    {
        float turned = Maths.Angle(stood, level.device.LocalRotation);
        stood = level.device.LocalRotation;
        // A swipe that was made while the device turned by itself comes after that.
        if (Acts.LastOrDefault() is { } last && (last.pressed || last.asks == Asks.Turn) && !level.Lock.InputLocked)
            last.turnedByHand += turned;
        if (level.View.flipAt == flippedAt)
            return;
        flippedAt = level.View.flipAt;
        if (Acts.LastOrDefault() is { } flip && (flip.asks == Asks.Flip || IsSecondClick(flip)))
            Settle(flip, Outcome.Done, "the device turned over");
        else
            Blame("the device turned over");
    }

    /// <summary>Two quick clicks at one place are a double-click, whatever the hand meant by each.</summary>
    bool IsSecondClick(HastyAct act)
    {
        const float Gap = 0.6f;
        int i = Acts.IndexOf(act);
        return act.Clicks && i > 0 && Acts[i - 1] is { Clicks: true } first && act.at - first.at < Gap
            && Vector2.Distance(first.point, act.point) <= Input.ClickSlop(0);
    }

    void LookAtParts()
    {
        foreach (var part in level.parts)
        {
            bool was = seated.GetValueOrDefault(part, part.inDevice);
            seated[part] = part.inDevice;
            if (was != part.inDevice)
                Moved(part, part.inDevice ? "went in" : "came out");
        }
        if (level.Carrying.dragging is { } held && held != carried && !level.Carrying.dragFromDevice)
            PickedUp(held);
        carried = level.Carrying.dragging;
        if (level.RepairBench.benchPart is { } part2 && part2 != onBench)
            Moved(part2, "came to the repair bench");
        onBench = level.RepairBench.benchPart;
    }

    void LookAtTools()
    {
        if (level.Screwdriver.DriverOn && !driverHeld && Acts.LastOrDefault() is { } last && !last.kind.Contains("screwdriver"))
            Blame("the screwdriver was taken");
        driverHeld = level.Screwdriver.DriverOn;
    }

    void Moved(Part part, string how)
    {
        // What is in the hand was taken by the press that still lasts.
        var act = part != level.Carrying.dragging ? Recent(act => act.Means(part))
            : Acts.LastOrDefault() is { } last && last.Means(part) ? last : null;
        if (act == null)
            Blame($"{part.Id} {how}");
        else if (act.asks == Asks.Flip)
            Lose(act, $"{part.Id} {how}");
        else
            Settle(act, Outcome.Done, how);
    }

    void PickedUp(Part part)
    {
        const string How = "was picked up";
        if (Acts.LastOrDefault() is { Drops: true } drop && drop.Means(part))
            drop.seen.Add(How);
        else
            Moved(part, How);
    }

    /// <summary>A click is a mistake only when no second one has turned the device, so others may have been made meanwhile.</summary>
    void LookForMistakes()
    {
        if (level.stats.mistakes == mistakes)
            return;
        mistakes = level.stats.mistakes;
        var shaken = level.Refusals.Mistaken.part is { inDevice: true } refused ? refused : null;
        // A click may be refused only after the next press on the same part.
        var act = shaken == null ? Recent(static act => act.Drops || act is { Pulls: true, part.inDevice: false })
            : Recent(act => act is { asks: Asks.Answer, Pulls: false } && act.Means(shaken));
        if (act is { asks: Asks.Part, Drops: true })
            Lose(act, "it was refused, though it may go in");
        else if (act != null)
            Settle(act, Outcome.Answered, "it was refused");
        else if (Recent(act => act.part != null && act.part == shaken) is { } meant)
            Lose(meant, "it was refused, and a mistake was counted");
        else
            Blame($"a mistake was counted{(shaken != null ? $" for {shaken.Id}" : "")}");
    }

    void LookForAnswers()
    {
        foreach (var part in answered)
        {
            foreach (var act in Acts.Where(act => act.Open && (act.Drops ? act.over : act.part == part || act.inTheWay.Contains(part))))
                Hear(act, $"{part.Id} lit up or shook");
        }
        bool speaks = level.hud.headline is { Shown: true, Lesson: null } || Dock.toast is { Toasting: true };
        string said = $"{level.hud.headline.Words} {Dock.toast?.Words}";
        if (speaks && (!spoke || said != words) && Acts.LastOrDefault() is { } last)
        {
            spokenTo = last.kind;
            if (last.Open)
                Hear(last, $"words: {said.Trim()}");
        }
        (spoke, words) = (speaks, said);
        if (level.Hints.Ghosts.seatGhost is { Alive: true, Active: true } && Acts.LastOrDefault() is { Open: true, over: true } drop && drop.Drops)
            Hear(drop, "its seat showed");
    }

    /// <summary>An answer is enough only where the order of work has another one than yes.</summary>
    void Hear(HastyAct act, string answer)
    {
        if (act.asks == Asks.Answer)
            Settle(act, Outcome.Answered, answer);
        else if (!act.seen.Contains(answer))
            act.seen.Add(answer);
    }

    void Follow(HastyAct act, float dt)
    {
        act.age += dt;
        if (act.asks == Asks.Turn && act.turnedByHand > LeastTurn)
            Settle(act, Outcome.Done, $"turned by {act.turnedByHand:0} degrees");
        else if (act.asks == Asks.Zoom && act.zoom != level.View.zoom)
            Settle(act, Outcome.Done, "zoomed");
        if (!act.Open || !act.over)
            return;
        if (LooksAway || Interrupted)
        {
            act.outcome = Outcome.Replaced;
            return;
        }
        act.calm = AllStill ? act.calm + dt : 0;
        if (act.calm < Patience)
            return;
        if (act.asks == Asks.Answer
            && (act.told || (act.part != null && litUntil.GetValueOrDefault(act.part) > act.at)))
            Settle(act, Outcome.Answered, "the last answer still showed");
        // The second one takes nothing of what the first has laid open.
        else
            act.outcome = IsSecondClick(act) ? Outcome.Replaced : Outcome.Lost;
    }

    HastyAct? Recent(Predicate<HastyAct> which) => Acts.FindLast(act => (act.Open || level.time - act.at < Memory) && which(act));

    void Settle(HastyAct act, Outcome outcome, string what)
    {
        if (LooksAway)
            return;
        act.seen.Add(what);
        if (act.outcome != Outcome.Lost)
            act.outcome = outcome;
    }

    void Lose(HastyAct act, string what)
    {
        if (LooksAway)
            return;
        act.seen.Add(what);
        act.outcome = Outcome.Lost;
    }

    /// <summary>Nobody asked for that, so it came of the last act.</summary>
    void Blame(string what)
    {
        if (Acts.LastOrDefault() is { } last)
            Lose(last, what);
    }
}
