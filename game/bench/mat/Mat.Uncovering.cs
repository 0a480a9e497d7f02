namespace Velmora.Bench;

// Clearing what the device has come to cover. Laying out a full mat on trial takes longer than a frame may, so the search runs a slice a
// frame, and all stays where it is until the search has ended.
public sealed partial class Mat
{
    LaySearch? uncovering;

    /// <summary>What the search may move: where it lies, and where the search has it so far.</summary>
    List<(Part Part, Spot Lies, Spot? Tried)> movable = [];

    /// <summary>Some parts may be about to hop.</summary>
    public bool Uncovering => uncovering != null;

    /// <summary>
    /// All is out, and the device has been turned since most of it was laid down. A part that it now reaches over, or that found no
    /// room at the time, hops to a free place; if there is none, the others make one. They all lie down anew if a large part has been made
    /// smaller than a small one, which had come out while there was more room.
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
    }

    IEnumerable<bool> UncoverSteps(List<Part> lying)
    {
        var answer = new LayHold();
        Places.outline.OutlineReset();
        var next = level.Hints.FindHintPart();
        var laidByMat = lying.FindAll(part => !part.rest.byHand);
        foreach (var part in laidByMat.Count < lying.Count ? laidByMat.FindAll(Dwarfed) : [])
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
        if (laidByMat.Exists(Dwarfed))
        {
            foreach (bool step in RoomSteps(laidByMat, answer))
                yield return step;
        }
        foreach (var part in lying.FindAll(Covered))
        {
            if (part.spot is { y: 0 } hidden && Places.StepAside(part, hidden) is { } beside)
            {
                part.spot = beside;
                yield return true;
                continue;
            }
            foreach (bool step in Places.LayoutSteps(part, answer, side: 0))
                yield return step;
            Places.agreed = answer.plan ?? Places.agreed;
            if (answer.s is { y: 0 } free)
            {
                part.spot = free;
                continue;
            }
            // What the hand has laid stays if it can.
            foreach (var giveWay in new[] { laidByMat, lying })
            {
                foreach (bool step in giveWay.Contains(part) ? RoomSteps(giveWay, answer) : [])
                    yield return step;
                if (answer.plan!.Whole)
                    yield break;
            }
        }

        bool Dwarfed(Part large) => lying.Exists(small => large.spot!.r < Noticed * small.spot!.r
            && large.spot.Squeeze < Noticed * small.spot.Squeeze && Places.TrueSize(large) * Noticed > Places.TrueSize(small));

        bool Covered(Part part)
        {
            var box = View.ScreenBox(part.spot!);
            return part.spot!.y > 0 || (part == next && Places.ShareHidden(part, part.spot) > MostOfNextHidden)
                || (Level.HasIssue(part) && level.Badges.PushedDown(level.Badges.Over(part.spot)))
                || Places.UnderDevice(box);
        }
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
        state.Add((level.device.Position, level.View.swayAxis == null ? level.device.Rotation : default, level.View.baseScale, View.ViewKey));
        return state.ToHashCode();
    }
}
