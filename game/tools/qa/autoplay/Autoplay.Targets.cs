/*
 * Finds stage points at which a tap hits a given part, and measures how easy the reachable parts
 * are to hit. PointOn takes the first candidate from PlacesToTry that PartAt confirms, or null
 * when none does. ProbeTargets adds its findings to the persona's report and changes nothing on
 * the bench.
 */
namespace Velmora.Tools;

// Where parts are on the screen, and how well a finger can hit them.
public sealed partial class Autoplay
{
    /// <summary>A stage point at which a tap lands on the part.</summary>
    public static Vector2? PointOn(Level lv, Part p) =>
        PlacesToTry(lv, p).Where(at => lv.Queries.PartAt(at.X, at.Y) == p).Cast<Vector2?>().FirstOrDefault();

    /// <summary>
    /// Yields lazily, so the search stops at the first hit; at worst 165 points are tested.
    /// </summary>
    static IEnumerable<Vector2> PlacesToTry(Level lv, Part p)
    {
        var centre = CentreOf(lv, p);
        yield return centre;

        var box = lv.Queries.PartBounds(p);
        // Three steps an axis, at 0.2, 0.5 and 0.8 of the box; i = 13 is its middle.
        for (int i = 0; i < 27; i++)
            yield return lv.world.Project(box.Min + box.Size * (new Vector3(0.2f) + 0.3f * new Vector3(i % 3, i / 3 % 3, i / 9)));

        var outline = lv.StageRectOf(box);
        // An 11 by 11 grid from 1/12 to 11/12, which leaves out the edges.
        for (int i = 0; i < 121; i++)
            yield return outline.Min + outline.Size * new Vector2(1 + i / 11, 1 + i % 11) / 12;

        // Two rings of eight, the outer turned by a sixteenth to fill the gaps.
        for (int i = 0; i < 16; i++)
            yield return centre + (i < 8 ? 9 * Heading(i / 8f) : 18 * Heading((i + 0.5f) / 8));
    }

    static Vector2 Heading(float turns) => new(MathF.Cos(MathF.Tau * turns), MathF.Sin(MathF.Tau * turns));

    public static float ScreenSize(Level lv, Part p)
    {
        var outline = lv.StageRectOf(lv.Queries.PartBounds(p));
        // The side of a square of equal area: 90 by 40 gives 60.
        return MathF.Sqrt(MathF.Max(outline.Width, 0) * MathF.Max(outline.Height, 0));
    }

    internal static bool InReach(Level lv, Part p) =>
        p.inDevice && lv.Queries.PartFacesCamera(p) && (!p.screw || lv.Queries.PartScrewVisible(p));

    /// <summary>Measures all that can be tapped now against what the persona finds comfortable.</summary>
    public void ProbeTargets(Level lv, Persona ps, PersonaReport rep)
    {
        // Only this set starts afresh; the report's counts and minimums build up over calls.
        tinyNoted.Clear();
        var targets =
            lv.parts.Where(p => InReach(lv, p)).Select(p => (part: p, outline: lv.StageRectOf(lv.Queries.PartBounds(p)))).ToList();
        foreach (var (part, outline) in targets)
        {
            float size = MathF.Min(outline.Width, outline.Height);
            rep.minTargetPx = MathF.Min(rep.minTargetPx, size);
            // Screws have a fixed limit whatever the persona: one of 40 by 12 counts as small.
            if (size < (part.screw ? 14 : ps.comfortPx))
                rep.smallTargets++;

            // Screws are compared only with screws, other parts with other parts. The default
            // keeps Min from throwing for a lone one.
            float gap = targets.Where(other => other.part != part && other.part.screw == part.screw)
                .Select(other => Vector2.Distance(other.outline.Centre, outline.Centre)).DefaultIfEmpty(PersonaReport.Unmeasured).Min();
            rep.minGapPx = MathF.Min(rep.minGapPx, gap);
            if (gap < (part.screw ? 18 : 24))
                rep.crowdedTargets++;

            // A centre may lie up to 6 past either edge before it counts.
            if (outline.Centre.Y < lv.world.topInset - 6 || outline.Centre.Y > lv.world.toolRect.y + 6)
                rep.underHud++;
        }
    }
}
