/*
 * Turns a Level into plain records for the job sheet: the phase, a row per part that is not a
 * screw, and the list of steps with their counts. Read is the entry point; it orders the rows,
 * finds the one to act on next and adds the steps from JobSteps. Key condenses the result into a
 * string that can be compared to notice a change.
 */
namespace Velmora.Shop;

// Reading a job into what the sheet lists. It changes nothing.
public sealed partial class JobSheet
{
    /// <summary>While the device is put together, <see cref="Out"/> means fitted and <see cref="In"/> not yet.</summary>
    public enum PartState { In, Out, Next }

    /// <param name="issue">What it still needs: "broken", "dirt" or none.</param>
    /// <param name="fixed">What was put right on it, in the same words.</param>
    public sealed record SheetPart(Part part, string name, int screws, PartState state, string? issue, string? @fixed);

    public sealed record Step(string key, string label, int n, int of, bool done, bool on);

    /// <param name="phase">"apart", "fix", "build" or "done"; none without a job.</param>
    public sealed record Sheet(string? phase, List<SheetPart> parts, List<Step> tasks);

    /// <summary>By the number of the HUD's step check.</summary>
    public static readonly IReadOnlyList<string> StepKeys = ["apart", "clean", "fix", "build", "style"];

    public static List<Part> RemovalOrder(Level lv) => lv.Order.RemovalOrder();

    public static List<Step> JobSteps(Level lv)
    {
        int Count(Func<Part, bool> counted) => lv.parts.Count(counted);
        // For work between teardown and rebuild. With 2 of 3 dirty parts cleaned it is not done,
        // and it is on once the teardown is finished. With nothing to do, 0 equals 0 and it counts
        // as done.
        Step Chore(string key, string label, int n, int of) => new(key, label, n, of, n == of, n < of && lv.Order.tearDone);

        // Totals rest on marks that outlast the work, wasBroken rather than broken, so a repair
        // raises the count and leaves the total alone.
        int dirty = Count(part => part.dirt != null), broken = Count(part => part.wasBroken);
        // A part that wants both paint and a sticker counts as two wishes.
        int wishes = Count(part => part.style.paintWant) + Count(part => part.style.stickerWant);
        int granted = Count(part => part.style.paintWant && part.style.painted) + Count(part => part.style.stickerWant && part.style.stuck);
        bool working = lv.phase == Phase.Work;

        List<Step> steps =
        [
            new("apart", Lang.T("Hud/Take_Apart", "Take apart"), lv.Order.TearSet.Count(part => !lv.Order.CountsIn(part)),
                lv.Order.TearSet.Count,
                lv.Order.tearDone, !lv.Order.tearDone),
            Chore("clean", Lang.T("Sheet/Clean", "Clean"), Count(part => part.dirt != null && part.dirtClean), dirty),
            Chore("fix", Lang.T("Hud/Repair", "Repair"), Count(part => part.wasBroken && !part.broken), broken),
            new("build", Lang.T("Hud/Rebuild", "Rebuild"), lv.Order.TearSet.Count(lv.Order.CountsIn), lv.Order.TearSet.Count, !working, working
                && lv.Queries.IsAssembling),
            new("style", Lang.T("Hud/Style", "Style"), granted, wishes, lv.phase == Phase.Done, lv.phase == Phase.Style),
        ];
        // Steps with nothing to do are dropped, so a caller looking up a key must expect to find
        // none.
        return steps.FindAll(step => step.of > 0 || step.key is "apart" or "build");
    }

    public static Sheet Read(Level? lv)
    {
        if (lv == null)
            return new Sheet(null, [], []);
        // The order of the tests matters: outside the work phase it is "done", styling included,
        // and "fix" is what remains when the teardown is over and assembly has not begun.
        string phase = lv.phase != Phase.Work ? "done" : !lv.Order.tearDone ? "apart" : lv.Queries.IsAssembling ? "build" : "fix";
        bool fitting = phase is "build" or "done";
        var rows = RemovalOrder(lv).FindAll(part => !part.screw);
        if (fitting)
            rows.Reverse();

        // Ids in the part's after list that match no part, or a part that is no screw, are passed
        // over.
        IEnumerable<Part> ScrewsOf(Part part) =>
            Holders(part).Select(id => lv.byId.GetValueOrDefault(id)).OfType<Part>().Where(held => held.screw);
        IEnumerable<Part> Loose(Part part) => ScrewsOf(part).Where(screw => !lv.Order.CountsIn(screw));
        // A part that is back in place with a screw still missing is not yet fitted.
        bool Fitted(Part part) => lv.Order.CountsIn(part) && !Loose(part).Any();
        // For a part already in, the question moves on to whether one of its missing screws can go
        // in.
        bool CanAct(Part part) => lv.Order.CountsIn(part) ? Loose(part).Any(lv.Queries.PartCanInstall) : lv.Queries.PartCanInstall(part);

        // The first match in row order wins. In "fix" and "done" there is none, so no row gets the
        // state Next.
        var next = phase switch
        {
            "apart" => rows.Find(part => lv.Order.CountsIn(part) && lv.Queries.PartCanRemove(part)),
            "build" => rows.Find(part => !Fitted(part) && CanAct(part)),
            _ => null,
        };
        // While fitting, a part that is in counts only its missing screws. With 3 of 4 back it
        // shows 1 and is not yet Out; the last screw brings 0 and Out. Next outranks both other
        // states, and damage outranks dirt.
        SheetPart Row(Part part) => new(
            part, Lang.PartShown(lv.data?.AssetKey, part.def.nameVi, part.def.name),
            screws: (fitting && lv.Order.CountsIn(part) ? Loose(part) : ScrewsOf(part)).Count(),
            state: part == next ? PartState.Next : (fitting ? Fitted(part) : !lv.Order.CountsIn(part)) ? PartState.Out : PartState.In,
            issue: part.broken ? "broken" : part.HasDirt ? "dirt" : null,
            @fixed: part.wasBroken && !part.broken ? "broken" : part.dirt != null && part.dirtClean ? "dirt" : null);
        return new Sheet(phase, rows.ConvertAll(Row), JobSteps(lv));
    }

    /// <summary>It changes whenever anything on the sheet does.</summary>
    public static string Key(Sheet sheet) =>
        $"{sheet.phase}|{string.Join(',', sheet.parts.Select(row => $"{row.state}{row.issue}{row.@fixed}{row.screws}"))}" +
        $"|{string.Join(',', sheet.tasks.Select(step => $"{step.n}/{step.of}{step.on}{step.done}"))}{Lang.Id}";

    static IEnumerable<string> Holders(Part part) => part.def.after ?? [];
}
