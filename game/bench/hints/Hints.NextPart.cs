namespace Velmora.Bench;

// Which part the next move is about.
public sealed partial class Hints
{
    (Part? due, Part? part, float at) named;

    /// <summary>The part that the next move is about, other than those to skip. The ticks ask, so it allocates nothing.</summary>
    public Part? FindHintPart(List<Part>? skip = null)
    {
        if (level.lost || level.phase != Phase.Work)
            return null;
        if (level.RepairBench.benchPart != null)
            return skip?.Contains(level.RepairBench.benchPart) == true ? null : level.RepairBench.benchPart;

        Part? best = null;
        int bestRank = 0;
        foreach (var part in level.parts)
        {
            if (skip?.Contains(part) != true && HintRank(part) is var rank && rank > bestRank)
                (best, bestRank) = (part, rank);
        }
        return best;
    }

    /// <summary>
    /// What a line asks for next. A mouse fills the holes that it sees, so that is a screw while the place of the part that is due can't be seen.
    /// </summary>
    public Part? PartToName()
    {
        var due = HintPart();
        if (!Input.ByMouse || due is not { screw: false, inDevice: false } || !level.Assembling)
            return due;
        // Looking for it takes long, and a line is read more slowly than this.
        if (named.due != due || named.part is not { inDevice: false } || level.time - named.at > 0.25f)
            named = (due, level.Sight.FitFacing(due) ? due : ScrewInView() ?? due, level.time);
        return named.part;

        Part? ScrewInView() => level.parts.Find(screw => screw.screw && level.Order.CanInstall(screw) && level.Marks.Ghosts.HoleShown(screw)
            && level.Marks.Ghosts.HoleShows(screw));
    }

    /// <summary>
    /// Work on what is out comes before taking out, and that before fitting, parts before screws; 0 for a part that can't be moved now.
    /// </summary>
    int HintRank(Part part)
    {
        const int TakingOut = 10, Working = 100;
        if (!part.inDevice)
        {
            if (level.Order.tearDone && !part.busy && Level.HasIssue(part))
                return Working + 1;
            return !level.Assembling || !level.Order.CanInstall(part) ? 0 : part.screw ? 1 : 2;
        }

        // The base may need work too, and whatever has been put back over it must then come off again.
        if (level.Order.tearDone && part == level.RepairBench.LastWithIssue())
            return Working;
        if (!level.Order.TearSet.Contains(part) || !level.Order.CanRemove(part)
            || (level.Order.tearDone && !level.parts.Exists(static other => other.inDevice && Level.HasIssue(other))))
            return 0;
        if (part == level.Script.FirstToTakeOut)
            return TakingOut + 8;
        int ease = part.screw
            ? level.Sight.FacesCamera(part) && level.Sight.ScrewVisible(part) ? 3 : 0 : level.Sight.FacesCamera(part) ? 2 : 1;
        return TakingOut + ease + (part.screw || level.Sight.InPlainView(part) ? 4 : 0);
    }
}
