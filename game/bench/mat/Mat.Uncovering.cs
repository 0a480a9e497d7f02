namespace Velmora.Bench;

// Clearing what the device has come to cover. Laying out a full mat on trial takes longer than a frame may, so the search runs a slice a
// frame, and all stays where it is until the search has ended.
public sealed partial class Mat
{
    /// <summary>The share of a part that the device may hide before more than a few others make room.</summary>
    const float MostBeforeAllMove = 0.25f;

    LaySearch? uncovering;

    /// <summary>What the search may move: where it lies, and where the search has it so far.</summary>
    List<(Part Part, Spot Lies, Spot? Tried)> movable = [];

    /// <summary>Some parts may be about to hop.</summary>
    public bool Uncovering => uncovering != null;

    /// <summary>
    /// All is out, and the device has been turned since most of it was laid down. A part that it now touches, or will before that
    /// part's turn, or that found no room at the time, hops to a free place; if there is none, others make one. So do they for a large part
    /// that has been made smaller than a small one, which had come out while there was more room.
    /// </summary>
    public void Uncover()
    {
        var lying = deskOrder.FindAll(part => LayoutMat && LiesOnMat(part) && !part.busy && LyingAt(part) != null);
        movable = lying.ConvertAll(part => (part, part.spot!, part.spot));
        uncovering = lying is [var first, ..] ? new LaySearch(first, new LayHold(), UncoverSteps(lying).GetEnumerator(), MatState()) : null;
    }

    /// <summary>Goes on with what <see cref="Uncover"/> began. If anything has moved meanwhile, it begins again.</summary>
    public void TickUncover()
    {
        if (uncovering is not { } search)
            return;
        if (MatState() != search.key)
        {
            Uncover();
            return;
        }

        foreach (var (part, _, tried) in movable)
            part.spot = tried;
        Slice(search);
        var resized = search.done ? OutOfProportion() : [];
        for (int i = 0; i < movable.Count; i++)
        {
            var (part, lies, _) = movable[i];
            (movable[i], part.spot) = ((part, lies, part.spot), lies);
        }
        if (!search.done)
            return;
        uncovering = null;
        foreach (var (part, _, found) in movable.FindAll(each => each.Tried != each.Lies))
            _ = HopTo(part, found!);
        Resize(resized);
    }

    IEnumerable<bool> UncoverSteps(List<Part> lying)
    {
        const int Neighbours = 6;
        var answer = new LayHold();
        foreach (var part in lying)
        {
            yield return true;
            if (InTheWay(part))
                part.spot = Places.StepAside(part, part.spot!) ?? part.spot;
        }
        foreach (var part in lying.FindAll(Dwarfed))
        {
            foreach (var roomier in Places.RoomierSteps(part, part.spot!))
            {
                yield return true;
                if (roomier == null)
                    continue;
                part.spot = roomier;
                break;
            }
        }

        // One neighbour may make room, or else a few others that are close by, and more of them only for what is well hidden.
        // What the hand has laid stays if it can.
        foreach (var part in lying.FindAll(InTheWay))
        {
            foreach (var neighbour in Near([part], lying).Take(Neighbours).OrderBy(other => other.rest.byHand))
            {
                yield return true;
                if (MakesRoom(neighbour, part))
                    break;
            }
        }
        var laidByMat = lying.FindAll(part => !part.rest.byHand);
        foreach (var (most, needsRoom) in new (int, Predicate<Part>)[]
            { (4, part => InTheWay(part) || Dwarfed(part)), (8, InTheWay), (laidByMat.Count, WellHidden), (lying.Count, WellHidden) })
        {
            var stuck = lying.FindAll(needsRoom);
            if (stuck.Count == 0)
                continue;
            var others = Near(stuck, most < lying.Count ? laidByMat : lying).Take(most);
            var before = lying.ConvertAll(part => part.spot);
            foreach (bool step in RoomSteps([.. stuck, .. others], answer))
                yield return step;
            if (answer.plan!.Whole && !lying.Exists(needsRoom))
                break;
            foreach (var (part, was) in lying.Zip(before))
                part.spot = was;
        }

        // What the growing device would reach goes out of its way now, if it can for good, and not under the player's hand.
        foreach (var part in lying)
        {
            yield return true;
            if (Places.Meets(part, part.spot!, soon: true))
                part.spot = Places.StepAside(part, part.spot!, onlyForGood: true) ?? part.spot;
        }

        static IEnumerable<Part> Near(List<Part> stuck, List<Part> among) => among.Except(stuck)
            .OrderBy(part => stuck.Min(other => Hyp(part.spot!.x - other.spot!.x, part.spot.z - other.spot.z)));

        bool InTheWay(Part part) => LiesIll(part) || Places.Meets(part, part.spot!);

        bool WellHidden(Part part) => LiesIll(part) || Places.ShareHidden(part, part.spot!) > MostBeforeAllMove;

        bool LiesIll(Part part) =>
            part.spot!.y > 0 || (Level.HasIssue(part) && level.Badges.PushedDown(level.Badges.Over(part.spot)));

        bool Dwarfed(Part large) => !large.rest.byHand && lying.Exists(small => large.spot!.r < Noticed * small.spot!.r
            && large.spot.Squeeze < Noticed * small.spot.Squeeze && Places.TrueSize(large) * Noticed > Places.TrueSize(small));
    }

    /// <summary>The part steps aside, and a neighbour makes room for it. Nothing changes if there isn't enough for both.</summary>
    bool MakesRoom(Part neighbour, Part part)
    {
        var (from, room) = (part.spot!, neighbour.spot!);
        neighbour.spot = null;
        var clear = Places.StepAside(part, from);
        (part.spot, neighbour.spot) = (clear ?? from, room);
        if (clear != null && Places.StepAside(neighbour, room) is { } beside)
        {
            neighbour.spot = beside;
            return true;
        }
        part.spot = from;
        return false;
    }

    /// <summary>Gives all these parts new places, if there is one for each.</summary>
    IEnumerable<bool> RoomSteps(List<Part> parts, LayHold answer)
    {
        var before = parts.ConvertAll(part => part.spot);
        parts.ForEach(part => part.spot = null);
        Places.agreed = null;
        foreach (bool step in Places.PlanSteps(parts[0], [.. parts.Union(Places.StillToCome(parts[0])).Skip(1)], answer))
            yield return step;
        foreach (var (part, was) in parts.Zip(before))
            part.spot = answer.plan!.SpotOf(part) ?? was;
    }

    /// <summary>A number that stays the same as long as nothing on the stage has moved.</summary>
    int MatState()
    {
        var state = new HashCode();
        foreach (var part in deskOrder)
            state.Add((part, part.spot, part.busy));
        // Left alone, the device swings a little without end.
        state.Add((level.device.Position, level.View.swayAxis == null ? level.device.Rotation : default, level.View.FullScale, View.ViewKey));
        return state.ToHashCode();
    }
}
