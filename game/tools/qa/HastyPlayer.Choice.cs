using System.Collections;

namespace Velmora.Tools;

// What the quick hand does next.
public sealed partial class HastyPlayer
{
    /// <summary>Whoever pulls at one of the last parts means to turn the device.</summary>
    const int FewLeft = 4;

    IEnumerator? NextAct()
    {
        if (level.View.Zoom is > 1.15f or < 0.87f && dice.Next(2) == 0)
            return Wheel(level.View.Zoom > 1 ? -1 : 1);
        if (!Hurries && dice.Next(100) < 42 && Aside() is { } aside)
            return aside;
        var next = level.Rebuilding ? AnyOf(FillHoles, FillHoles, BringHome, DriveIn)
            : level.Order.TornAll ? AnyOf(ClickBadge, ClickBadge, ClickDirty) : TakeOff();
        return next ?? TurnToNext();
    }

    /// <summary>What quick hands do beside the work, or do wrong.</summary>
    IEnumerator? Aside() => level.Rebuilding
        ? AnyOf(DropEarly, DropEarly, DropBeside, ClickLoose, MoveLoose, FlipDevice, TurnAbout, TurnOnDevice, Zoom)
        : level.Order.TornAll
            ? AnyOf(ClickLoose, MoveLoose, PullBadge)
            : AnyOf(ClickHeld, ClickHeld, PullHeld, PullHeld, PullScrew, TapScrew, ClickLoose, MoveLoose, FlipDevice, FlipDevice, TurnAbout, Zoom);

    /// <summary>The first that finds something to aim at, in an order that chance gives.</summary>
    IEnumerator? AnyOf(params Func<IEnumerator?>[] ways)
    {
        dice.Shuffle(ways);
        return ways.Select(static way => way()).FirstOrDefault(static act => act != null);
    }

    /// <summary>One of these parts that shows, with a point on it.</summary>
    (Part part, Vector3 own)? Find(Predicate<Part> which)
    {
        var candidates = level.parts.FindAll(which).ToArray();
        dice.Shuffle(candidates);
        foreach (var part in candidates)
        {
            if (eye.PointOn(part) is { } own)
                return (part, own);
        }
        return null;
    }

    bool Free(Part part) => part is { inDevice: true, busy: false } && level.Order.NoBlocker(part) && (!part.screw || level.Sight.HeadFaces(part));
    bool FreeScrew(Part part) => part.screw && Free(part);
    bool Held(Part part) => part is { inDevice: true, busy: false, screw: false } && !level.Order.NoBlocker(part);
    static bool Seated(Part part) => part is { inDevice: true, busy: false, screw: false };
    static bool Lies(Part part) => part is { inDevice: false, busy: false, screw: false, spot: not null };
    bool GoesIn(Part part) => Lies(part) && level.Order.MayGoIn(part);

    IEnumerator? TakeOff()
    {
        if (Find(Free) is not var (part, own))
            return null;
        if (part.screw)
        {
            var drive = dice.Next(4) == 0
                ? TakeDriverTo("screwdriver to a screw", part, () => eye.Now(part, own), () => eye.Shows(part, own)) : null;
            return drive ?? HoldScrew(part, own);
        }
        return dice.Next(2) == 0 ? Click("click a free part", Asks.Part, part, own) : Pull("pull a free part", Asks.Part, part, own);
    }

    IEnumerator? TapScrew() => Find(FreeScrew) is var (part, own) ? Click("click a screw", Asks.Answer, part, own) : null;
    IEnumerator? ClickHeld() => Find(Held) is var (part, own) ? Click("click a held part", Asks.Answer, part, own) : null;

    /// <summary>While words or a hand ask for a turn, and while hardly anything else is there to take hold of, a pull may turn the device.</summary>
    bool PullsMayTurn =>
        level.hud.headline.Lesson != null || Pointer.Teaching || level.View.LooksClosely || level.parts.Count(Seated) < FewLeft;

    IEnumerator? PullHeld() => !PullsMayTurn && Find(Held) is var (part, own) ? Pull("pull a held part", Asks.Answer, part, own) : null;
    IEnumerator? PullScrew() => !PullsMayTurn && Find(FreeScrew) is var (part, own) ? Pull("pull a screw", Asks.Answer, part, own) : null;

    /// <summary>On a part that may come, the first click would take it.</summary>
    IEnumerator? FlipDevice() => level.parts.Count(Seated) > 1 && Find(level.Rebuilding ? Seated : Held) is var (part, own) ? DoubleClick(part, own) : null;

    IEnumerator? ClickLoose() => Find(part => Lies(part) && !Level.HasIssue(part)) is var (part, own)
        ? Click("click a loose part", Asks.Answer, part, own) : null;

    /// <summary>What still lies dirty while the device comes apart is clicked, too, and that is answered.</summary>
    IEnumerator? ClickDirty() => Find(part => Lies(part) && Level.HasIssue(part)) is var (part, own)
        ? Click("click a dirty part", level.Order.TornAll ? Asks.Part : Asks.Answer, part, own) : null;

    IEnumerator? MoveLoose() => Find(Lies) is var (part, own) ? Pull("pull a loose part", Asks.Part, part, own) : null;

    Part? NeedyPart(Predicate<Part> which)
    {
        var needy = level.parts.FindAll(part => Level.HasIssue(part) && level.Badges.BadgeOf(part) != null && which(part));
        return needy.Count == 0 ? null : needy[dice.Next(needy.Count)];
    }

    IEnumerator? ClickBadge() => NeedyPart(static _ => true) is { } part ? ClickBadge(part) : null;

    /// <summary>The part comes along with its badge.</summary>
    IEnumerator? PullBadge() => NeedyPart(Lies) is { } part ? PullBadge(part) : null;

    IEnumerator? FillHoles()
    {
        var holes = level.parts.Where(eye.HoleShows).ToArray();
        dice.Shuffle(holes);
        return holes.Length == 0 ? null : ClickHoles([.. holes.Take(dice.Next(1, 5))]);
    }

    IEnumerator? DriveIn() => level.parts.Find(eye.HoleShows) is { } screw
        ? TakeDriverTo("screwdriver to a hole", screw, () => World.Project(level.Marks.Ghosts.HoleAt(screw)), () => eye.HoleShows(screw)) : null;

    Vector2 SeatOf(Part part) => World.Project(level.SeatCentre(part)) - Carrying.CarryOffset;

    /// <summary>Seen from the side, the seat of a twin may lie at the same place, and is then meant as well.</summary>
    bool OnlyThere(Part part)
    {
        const float Clear = 70;
        return !level.parts.Exists(other => other is { inDevice: false } && other != part && level.Order.Twins(part, other)
            && Vector2.Distance(SeatOf(part), SeatOf(other)) < Clear);
    }

    IEnumerator? BringHome() => Find(part => GoesIn(part) && OnlyThere(part)) is var (part, own)
        ? Drop("drop at its seat", Asks.Part, part, own, () => SeatOf(part)) : null;

    IEnumerator? DropEarly() => Find(part => Lies(part) && !level.Order.MayGoIn(part)) is var (part, own)
        ? Drop("drop too early", Asks.Answer, part, own, () => SeatOf(part)) : null;

    IEnumerator? DropBeside() => Find(Lies) is var (part, own) && Find(Seated) is var (on, place)
        ? Drop("drop beside its seat", Asks.Answer, part, own, () => eye.Now(on, place) - Carrying.CarryOffset, beside: true) : null;

    /// <summary>Nothing shows that would bring the job on, so the device is turned to something that does.</summary>
    IEnumerator? TurnToNext()
    {
        var hidden = level.parts.FindAll(part => level.Rebuilding
            ? part is { screw: true, inDevice: false } && level.Order.MayGoIn(part) : level.Order.CanRemove(part));
        if (hidden.Count == 0 || !level.AtDevice)
            return null;
        var part = hidden[dice.Next(hidden.Count)];
        var aslant = Maths.AngleAxis(360 * dice.NextSingle(), part.outDir) * Maths.Perpendicular(part.outDir);
        var side = level.device.Rotation * (part.outDir + dice.NextSingle() * aslant).Normalised;
        var (degrees, axis) = Maths.ToAngleAxis(Maths.FromTo(side, level.ToCamera(level.device.Position)));
        var camera = World.cam.Node;
        float length = MathF.Max(degrees, 20) * Maths.DegToRad / level.View.RadiansPerUnit;
        return Turn(-length * new Vector2(Vector3.Dot(axis, camera.Up), Vector3.Dot(axis, camera.Right)));
    }

    IEnumerator? TurnAbout() => level.AtDevice && dice.Next(2) == 0 ? Turn((80 + 120 * dice.NextSingle()) * Maths.Direction(MathF.Tau * dice.NextSingle())) : null;

    /// <summary>The only part in the device comes along with the hand.</summary>
    IEnumerator? TurnOnDevice() => level.parts.Count(Seated) > 1 && Find(Seated) is var (part, own)
        ? Turn("turn on the device", () => eye.Now(part, own), 120 * Maths.Direction(MathF.Tau * dice.NextSingle()), MouseButton.Left) : null;

    IEnumerator? Zoom() => level.AtDevice && dice.Next(4) == 0 && Find(Seated) != null ? Wheel(dice.Next(2) == 0 ? 1 : -1) : null;
}
