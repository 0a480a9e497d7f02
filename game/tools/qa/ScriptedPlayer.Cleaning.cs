using System.Collections;

namespace Velmora.Tools;

// Cleaning as a person does it: rub where dirt shows, let go, look, turn the part, rub again.
public sealed partial class ScriptedPlayer
{
    /// <summary>Stage units a second.</summary>
    const float RubSpeed = 650;

    /// <summary>How closely it looks for dirt: points a side.</summary>
    const int Scrutiny = 45;

    int passes;

    /// <summary>Whoever sees that lets go.</summary>
    public static bool MeterFull => Dock.ui is { MeterOn: true, ShownMeter: > 0.999f };

    /// <summary>Dirt, wear, paint and stickers are waived with shortcuts. For runs that are about something else.</summary>
    public bool SkipsCleaning { get; init; }

    /// <summary>Rubbing in vain counts as headway too: it is how the last specks are forgiven.</summary>
    string CleaningStanding => level.Cleaning.BenchDirt is { } layer
        ? $"{layer.Amount():0.00} {layer.ZoneWorst():0.00} {level.Cleaning.Verdict.stuckScrub:0}"
        : "";

    IEnumerable<Part> ToWorkOn => level.parts.Where(part => Level.HasIssue(part) && !(SkipsCleaning && part.HasDirt));

    IEnumerator SkipTheRest()
    {
        lastTried = "to skip the step";
        if (!SkipsCleaning)
            yield break;
        var skipping = level.Shortcuts.CheatSkipStep();
        yield return Until(() => skipping.IsCompleted);
    }

    IEnumerator Clean(Part part)
    {
        var cleaning = level.Cleaning;
        if (SkipsCleaning)
        {
            yield return SkipTheRest();
            yield break;
        }
        lastTried = $"to clean {part.Id}: {cleaning.Audit.CleanWhy()}";
        yield return Until(() => !cleaning.On || (!level.tw.Busy && cleaning.Pose.ToolScreen() != null), 2);
        bool inVain = fruitless > 0 || cleaning.Verdict.stuckScrub > 0;
        if (cleaning.On && (inVain || cleaning.InView.FrontSideDone || cleaning.Audit.DirtyScreenPoints(Scrutiny).Count == 0))
            yield return Show(DirtySide(part), part.obj);
        if (cleaning.On && cleaning.Pose.ToolScreen() is { } tool)
            yield return Rub(tool, Rows(cleaning.Audit.DirtyScreenPoints(Scrutiny)));
        // Long enough for a verdict and the clean finish.
        yield return Until(() => !cleaning.On, 0.25f);
        yield return Until(() => cleaning.On || !part.HasDirt, 1);
    }

    /// <summary>The way from which most dirt shows; after a pass in vain, aslant to it, to get behind what is in the way.</summary>
    Vector3 DirtySide(Part part)
    {
        var side = level.Cleaning.DirtOf(part)?.DirtySide() is { } dirty ? Maths.Mirror(dirty) : Vector3.Up;
        if (fruitless > 1 || level.Cleaning.Verdict.turnAsk)
            side = (side + Maths.AngleAxis(100 * passes, side) * Maths.Perpendicular(side)).Normalised;
        return side;
    }

    /// <summary>The turning points of a way to and fro over all the dirt. Every other pass runs across the last.</summary>
    public List<Vector2> Rows(List<Vector2> dirt)
    {
        if (dirt.Count == 0 && level.Cleaning.Audit.BenchPartScreen() is var (centre, radius))
            dirt = [.. Enumerable.Range(0, 25).Select(i => centre + radius * new Vector2(i % 5 - 2, i / 5 - 2) / 4)];
        var rig = level.Cleaning.CleanRig!;
        return Rows(dirt, Maths.Clamp(level.Cleaning.Stamps.OnScreen(rig, rig.Kind?.Face ?? Vector2.One).along.Length(), 14, 44));
    }

    List<Vector2> Rows(List<Vector2> dirt, float spacing)
    {
        const float Overshoot = 12;
        var (along, across) = passes++ % 2 == 0 ? (Vector2.UnitX, Vector2.UnitY) : (Vector2.UnitY, Vector2.UnitX);
        List<Vector2> way = [];
        foreach (var (i, row) in dirt.GroupBy(at => MathF.Floor(Vector2.Dot(at, across) / spacing)).OrderBy(row => row.Key).Index())
        {
            var line = across * row.Average(at => Vector2.Dot(at, across));
            var first = line + along * (row.Min(at => Vector2.Dot(at, along)) - Overshoot);
            var last = line + along * (row.Max(at => Vector2.Dot(at, along)) + Overshoot);
            way.AddRange(i % 2 == 0 ? [first, last] : [last, first]);
        }
        return way;
    }

    IEnumerator Rub(Vector2 tool, List<Vector2> way, float speed = RubSpeed, string moment = "cleaning")
    {
        yield return finger.Press(World.ToScreen(tool));
        foreach (var (i, tip) in way.Index())
        {
            var goal = tip - BenchHands.ToolTipOffset;
            yield return finger.Slide(World.ToScreen(goal), 0.04f + Vector2.Distance(World.ToStage(finger.At), goal) / speed);
            if (i == 3)
                Reached?.Invoke(level.phase == Phase.Style ? "painting" : moment);
            if (level.Cleaning.On && MeterFull)
                break;
        }
        yield return finger.Lift();
    }
}
