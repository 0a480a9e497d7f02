namespace Velmora.Bench;

/// <summary>
/// What the hand has asked for while something still moved: it is done as soon as that lies still. The act is the player's, and only the
/// waiting is the game's.
/// </summary>
public sealed class Errands(Level level) : Topic(level)
{
    /// <summary>Seconds for which an errand is kept, anew with each screw that goes in.</summary>
    const float Kept = 2;

    /// <param name="place">Where the part was then. What was asked of it there means nothing elsewhere.</param>
    /// <param name="moves">Something that it needs still moves.</param>
    /// <param name="inTurn">It is one of several that are all served, and gives way to nothing.</param>
    readonly record struct Errand(Part? part, Touched place, Func<bool> moves, Action act, bool inTurn);

    readonly List<Errand> waiting = [];
    float until;

    /// <summary>Something that was asked for is still to be done.</summary>
    public bool Waiting => waiting.Count > 0;

    public Touched PlaceOf(Part? part) =>
        part == null ? default : part == level.RepairBench.benchPart ? Touched.OnBench : part.inDevice ? Touched.Seated : Touched.Loose;

    /// <summary>Does it now, or as soon as nothing that it needs moves any more.</summary>
    /// <param name="part">What it is about. It flashes when it has to wait, so that the player sees that the press took.</param>
    public void Run(Part? part, Func<bool> moves, Action act, bool inTurn = false)
    {
        GiveWay();
        if (!(inTurn && Waiting) && !moves())
        {
            act();
            return;
        }
        if (part != null && waiting.Exists(errand => errand.part == part))
            return;
        waiting.Add(new Errand(part, PlaceOf(part), moves, act, inTurn));
        Renew();
        if (part != null)
            level.Cues.FlashGold(part);
    }

    /// <summary>The hand does something else. What is served in turn is still done.</summary>
    /// <param name="pressed">A press on this part may mean the same once more.</param>
    public void GiveWay(Part? pressed = null)
    {
        if (Waiting)
            waiting.RemoveAll(errand => !errand.inTurn && (pressed == null || errand.part != pressed));
    }

    public void Drop() => waiting.Clear();

    public void Renew() => until = level.time + Kept;

    public void Tick()
    {
        if (!Waiting)
            return;
        if (level.RepairBench.Leaves)
            Renew();
        if (level.time > until || level is not { phase: Phase.Work, lost: false, RepairBench.taskOpen: false, FoundItems.FoundOpen: false }
            || IFlow.Now is { SheetOpen: true } or { SettingsOpen: true })
            Drop();
        waiting.RemoveAll(errand => errand.place != PlaceOf(errand.part));
        while (Waiting)
        {
            // The last one may not belong to those that are served in turn, and then needn't wait for them.
            var errand = waiting[^1].inTurn || !waiting[0].moves() ? waiting[0] : waiting[^1];
            if (errand.moves())
                return;
            waiting.Remove(errand);
            errand.act();
        }
    }
}
