namespace Velmora.Bench;

/// <summary>
/// What was clicked in the rebuild while something else was still on its way in. Each follows by itself, in the order of the clicks.
/// </summary>
public sealed class DueIn(Level level) : Topic(level)
{
    readonly List<Part> due = [];

    public void Add(Part part)
    {
        if (!due.Contains(part))
            due.Add(part);
    }

    /// <summary>Whoever turns it over or takes it in hand has something else in mind.</summary>
    public void Remove(Part part) => due.Remove(part);

    /// <summary>Only what is on its way holds the part back.</summary>
    public bool Follows(Part part)
    {
        int place = due.IndexOf(part);
        var before = due.Take(place < 0 ? due.Count : place).Append(level.Moves.waitsForTurn).OfType<Part>()
            .Where(other => other != part && !other.inDevice).ToList();
        before.ForEach(static other => other.inDevice = true);
        bool follows = level.Order.MayGoIn(part);
        before.ForEach(static other => other.inDevice = false);
        return follows;
    }

    public void Tick()
    {
        if (due.Count == 0)
            return;
        if (!level.Rebuilding)
            due.Clear();
        due.RemoveAll(part => part.inDevice || part == level.Carrying.dragging || (part.screw && !Follows(part)));
        if (due.Find(part => part.screw && level.Order.CanInstall(part)) is { } screw)
        {
            due.Remove(screw);
            level.Screwdriver.Fill(screw);
        }
        else if (due.Find(static part => !part.screw) is { busy: false } next && !level.Lock.InputLocked && !level.Hands.HandsBusy)
        {
            due.Remove(next);
            _ = level.Refusals.ShowWayIn(next);
        }
    }
}
