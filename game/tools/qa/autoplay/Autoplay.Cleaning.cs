/*
 * Rubs a part clean at the repair bench, or refinishes it, with the presses and moves a finger
 * would make. CleanBench and RefinishBench loop in the same way: they look for points that still
 * need work, press the tool and let Sweep take it over them, until the part is done or a limit is
 * reached. If work is still left, they log a miss and call the game's own shortcut. CleanBench
 * also turns the part when a view yields no more, and can run BleedStroke first, for pictures.
 * Both expect the part to be on the bench already.
 */
using System.Collections;

namespace Velmora.Tools;

using Velmora.MiniGames;
// Work with a tool at the repair bench: rubbing a part clean, and refinishing it.
public sealed partial class Autoplay
{
    const float ToolWorkSeconds = 75;
    /// <summary>
    /// The turn limit ends a cleaning that finds nothing more to rub; while dirt is in view,
    /// rubbing goes on until the time is up. From the fourth turn on, dirt is rubbed even where the
    /// front counts as done.
    /// </summary>
    const int MostTurns = 9, SidesSeen = 3;

    /// <summary>While set, cleaning rests and loses no time: somebody else films the tool.</summary>
    public static bool HoldClean;

    /// <summary>The ids of the parts whose test strokes are done.</summary>
    public readonly HashSet<string> bleedDone = [];

    /// <summary>A cleaning was given up and finished by the shortcut.</summary>
    public bool forcedClean;

    /// <summary>The folder for pictures of how far a wipe spreads.</summary>
    public static string? BleedDir => ArgAfter("-bleedshot");

    internal static bool BeingCleaned(Level lv, Part p) => lv.alive && lv.RepairBench.benchPart == p && lv.Cleaning.On;

    public IEnumerator CleanBench(Level lv, Part p, int job)
    {
        var cleaning = lv.Cleaning;
        yield return Until(() => !p.busy && cleaning.Pose.ToolScreen() != null, 3);
        if (!tookClean)
        {
            tookClean = true;
            yield return Wait(0.7f);
            Shot(job, lv, "4_cleaning");
        }
        // Add returns false for an id already in the set, so a part gets its test strokes once,
        // even if it is cleaned again. The offset is negated because BleedStroke adds it, where
        // Sweep subtracts it.
        if (BleedDir != null && bleedDone.Add(p.Id))
            yield return BleedStroke(lv, p, job, -BenchHands.ToolTipOffset);

        var (t0, tool, turns) = (Seconds, cleaning.cleanTool, 0);
        rubFrames = rubHandFrames = 0;
        while (BeingCleaned(lv, p) && Seconds - t0 < ToolWorkSeconds * Speed.K)
        {
            // A part whose meter is full is about to leave, and takes no press.
            if (HoldClean || cleaning.Verdict.IsFull || cleaning.Pose.ToolScreen() is not { } grab)
            {
                // HoldClean is noted before the frame passes, and that frame's length is added to
                // t0, which stops the clock while somebody films. With a full meter or no tool on
                // screen a frame is waited out, too, but it counts.
                var (held, before) = (HoldClean, Seconds);
                yield return null;
                t0 += held ? Seconds - before : 0;
                continue;
            }
            // What is left on sides that look done is rubbed, too, once all have been seen.
            if (DirtInView(cleaning) is [_, ..] dirt && (!cleaning.InView.FrontSideDone || turns > SidesSeen))
            {
                // A rub that lowers CleanLeft by more than 0.002 earns another in the same view:
                // 0.400 to 0.390 stays, 0.400 to 0.399 goes on to the turn. After the last turn it
                // stays either way, as no other view will come.
                float before = cleaning.CleanLeft;
                yield return Rub(lv, p, job, grab, dirt, ToolStroke.ForCleaning(tool));
                // What this view doesn't let the tool reach, another may.
                if (before - cleaning.CleanLeft > 0.002f || turns >= MostTurns)
                    continue;
            }

            if (stallClean && turns == 0)
                yield return Stall(lv, p, job);
            if (turns == 3 && cleaning.BenchDirt is { } layer)
                LogDirtyTexels(lv, layer);
            if (turns == MostTurns)
                break;
            if (++turns % 2 == 1)
                cleaning.Turning.FaceDirtySide();
            else
                cleaning.Turning.AutoTurnDirty();
            yield return Wait(0.45f);
        }

        string skin = cleaning.Skins.CleanSkinOf(p) is { } id ? " skin " + id : "";
        Log($"  clean {p.Id} ({tool}{skin}{(Cleaning.OldCleanFeel ? ", old feel" : "")}): {Seconds - t0:0.0} s"
            + $"{(BeingCleaned(lv, p) ? " (not clean)" : "")}; lesson hand up {rubHandFrames}/{rubFrames} frames while rubbing");
        if (BeingCleaned(lv, p))
        {
            Miss($"{p.Id} not clean after rubbing (left {cleaning.CleanLeft:0.00}; {cleaning.Audit.CleanDebug}); "
                + $"cleanUp() [{cleaning.Audit.CleanWhy()}]");
            forcedClean = true;
            cleaning.AutoCleanUp();
        }
        // A broken part may stay on the bench once it is clean, since its repair comes next, so it
        // ends the wait as well.
        yield return Until(() => lv.RepairBench.benchPart != p || !lv.Queries.PartHasIssue(p) || p.broken, 4);
    }

    /// <summary>It looks the more closely, the less is left, and closest before it finds nothing: thin tubes slip through a coarse grid.</summary>
    static List<Vector2> DirtInView(Cleaning cleaning)
    {
        // The looks go from coarse to fine, and the first that finds anything wins. With CleanLeft
        // at 0.5 they are 9, 25, 45; at 0.2 they are 15, 25, 45. An empty list means that even 45
        // found nothing.
        ReadOnlySpan<int> looks = [cleaning.CleanLeft < 0.3f ? 15 : 9, 25, 45];
        foreach (int look in looks)
        {
            if (cleaning.Audit.DirtyScreenPoints(look) is [_, ..] dirt)
                return dirt;
        }
        return [];
    }

    IEnumerator Rub(Level lv, Part p, int job, Vector2 grab, List<Vector2> dirt, ToolStroke stroke)
    {
        Down(lv, ToolId, grab);
        yield return null;
        if (!lv.Hands.toolHeld)
        {
            Up(lv, ToolId, grab);
            yield return Wait(0.3f);
            // A part that has just come clean wants no tool any more.
            if (BeingCleaned(lv, p))
                Miss($"the cleaning tool was not picked up at {Point(grab)}");
            yield break;
        }
        // Sweep asks this after each point, so the picture is taken with the tool already at work.
        // A false answer ends the sweep early, and Sweep itself lifts the tool.
        yield return Sweep(lv, grab, dirt, stroke, goOn: () =>
        {
            if (!rubShot)
            {
                rubShot = true;
                Log($"  rubbing {p.Id}: hand {Pointer.shown} ({Pointer.gesture})");
                Shot(job, lv, "4a_rubbing");
            }
            return lv.Cleaning.On && !HoldClean;
        });
        yield return Wait(0.1f);
    }

    /// <summary>Takes the held tool's tip over the points and lets it go. <paramref name="goOn"/> is asked after each.</summary>
    IEnumerator Sweep(Level lv, Vector2 at, List<Vector2> points, ToolStroke stroke, Func<bool> goOn)
    {
        foreach (var (i, point) in ToolStroke.Serpentine(points).Index())
        {
            // The point is where the tip must be, so the finger goes to the point minus the tip's
            // offset: with an offset of (0, -60), say, a point at (300, 200) puts the finger at
            // (300, 260).
            foreach (var (to, seconds) in stroke.Legs(at, point - BenchHands.ToolTipOffset, i))
            {
                yield return Slide(lv, ToolId, at, to, seconds);
                at = to;
            }
            if (!lv.alive || !goOn())
                break;
        }
        // Reached after a break as well: the caller hands over a pointer that is down, and it is
        // lifted where the last leg ended.
        Up(lv, ToolId, at);
    }

    /// <summary>Does nothing for a while, to see whether the lesson's hand comes to teach the turn.</summary>
    IEnumerator Stall(Level lv, Part p, int job)
    {
        yield return Wait(2.5f);
        Log($"  {p.Id}: stalled 2.5 s with nothing left to rub in front (front done {lv.Cleaning.InView.FrontSideDone}): "
            + $"hand {Pointer.shown} ({Pointer.gesture}), turn taught {Save.Tip("mendry.turnTaught")}");
        Shot(job, lv, "4b_stall_" + p.Id);
    }

    /// <summary>What stands between the camera and some of the dirt that is left.</summary>
    void LogDirtyTexels(Level lv, Dirt layer)
    {
        var eye = lv.world.cam.Node.Position;
        List<RayHit> hits = [];
        foreach (var (texel, at, _, alpha) in layer.DirtyTexels(8))
        {
            Rays.All(new Ray(eye, (at - eye).Normalised), hits);
            // Select is lazy, so this runs inside the Log call below, before hits is used for the
            // next texel. A hit nearer than the texel's distance lies in front of the dirt.
            var met = hits.Take(4).Select(hit => $"{hit.Node.Name}@{hit.Distance:0.00}->{Dirt.TexelOf(hit.Uv, 256)}");
            Log($"  dirty texel {texel} (a {alpha:0.00}) at ({at.X:0.00}, {at.Y:0.00}, {at.Z:0.00}) : {string.Join(" ", met)}"
                + $" (texel dist {Vector3.Distance(eye, at):0.00})");
        }
    }

    /// <summary>Two fixed strokes, with pictures of the screen and the layer before and after.</summary>
    /// <param name="tipOff">From the tool's tip to the finger.</param>
    public IEnumerator BleedStroke(Level lv, Part p, int job, Vector2 tipOff)
    {
        var cleaning = lv.Cleaning;
        var dirt = cleaning.Audit.DirtyScreenPoints(9);
        if (dirt.Count == 0 || cleaning.Pose.ToolScreen() == null || cleaning.BenchDirt is not { } d)
            yield break;
        string folder = Directory.CreateDirectory(BleedDir!).FullName;
        string tag = $"job{job:00}_{lv.data.key}_{p.Id}";
        var (min, max) = (dirt.Aggregate(Vector2.Min), dirt.Aggregate(Vector2.Max));
        // For dirt between (100, 100) and (300, 200) the first stroke goes from (160, 150) to
        // (240, 150), through the centre, and the second from (50, 185), left of the dirt, to
        // (140, 145). Both are set before any wipe, so the second doesn't depend on what the first
        // removed.
        var (centre, size) = ((min + max) / 2, max - min);
        (Vector2 from, Vector2 to)[] strokes =
        [
            (centre - new Vector2(40, 0), centre + new Vector2(40, 0)),
            (new Vector2(min.X - 50, max.Y - 0.15f * size.Y), min + size * new Vector2(0.2f, 0.45f)),
        ];

        d.Peek(true);
        yield return null;
        yield return Picture("p_picture");
        d.Peek(false);
        yield return null;
        yield return LayerAndScreen(0);
        for (int k = 1; k <= strokes.Length; k++)
        {
            if (cleaning.Pose.ToolScreen() is not { } grab || !cleaning.On)
                yield break;
            var (near0, far0, amount0) = (Dirt.NearTexels, Dirt.FarTexels, d.Amount());
            var (a, b) = (strokes[k - 1].from + tipOff, strokes[k - 1].to + tipOff);
            Down(lv, ToolId, grab);
            yield return null;
            yield return Slide(lv, ToolId, grab, a, 0.3f);
            yield return Slide(lv, ToolId, a, b, 0.7f);
            Up(lv, ToolId, b);
            yield return Wait(0.6f);
            yield return LayerAndScreen(k);
            // The part is turned only after the last stroke: a turn would move the dirt away from
            // the screen points the strokes were planned on.
            if (k == strokes.Length)
                yield return OtherSides();
            string spread = $", texels wiped near the touch {Dirt.NearTexels - near0}, over 1.6 reaches from it {Dirt.FarTexels - far0}";
            Log($"  bleedshot {tag} stroke {k}: {Point(a)} -> {Point(b)}, dirt {amount0:0.000} -> {d.Amount():0.000}"
                + (Dirt.CheckFar ? spread : ""));
        }

        IEnumerator OtherSides()
        {
            cleaning.Turning.AutoTurnDirty();
            yield return Wait(1);
            yield return Picture("3_turned_screen");
            cleaning.Turning.AutoTurnOver();
            yield return Wait(1);
            yield return Picture("4_over_screen");
        }

        IEnumerator LayerAndScreen(int k)
        {
            d.SaveLayerPng(Path.Join(folder, $"{tag}_{k}_layer.png"));
            return Picture($"{k}_screen");
        }

        IEnumerator Picture(string name)
        {
            Display.SaveScreenshot(Path.Join(folder, $"{tag}_{name}.png"));
            yield return null;
            yield return null;
        }
    }

    /// <summary>Sands, sprays and wipes the drips.</summary>
    public IEnumerator RefinishBench(Level lv, Part p)
    {
        const int MostEmptyLooks = 6;
        var refinishing = lv.Refinishing;
        // The count of empty looks runs over the whole refinishing and isn't reset by a success:
        // six of them wait half a second each, the seventh ends the loop.
        var (t0, empty) = (Seconds, 0);
        while (Unfinished() && Seconds - t0 < ToolWorkSeconds)
        {
            if (lv.Cleaning.Pose.ToolScreen() is not { } grab)
            {
                yield return null;
                continue;
            }
            // The stage is kept for the whole stroke. InStage compares with it after each point,
            // so a change of stage ends the sweep, and the next pass picks points and strokes for
            // the new one.
            string? stage = refinishing.refStage;
            var points = refinishing.RefinishScreenPoints(9) is [_, ..] coarse ? coarse : refinishing.RefinishScreenPoints(17);
            if (points.Count == 0)
            {
                if (++empty > MostEmptyLooks)
                    break;
                yield return Wait(0.5f);
                continue;
            }

            Down(lv, ToolId, grab);
            yield return null;
            if (lv.Hands.toolHeld)
                yield return Sweep(lv, grab, points, ToolStroke.ForRefinishing(stage), () => InStage(stage));
            else
                Up(lv, ToolId, grab);
            yield return Wait(0.3f);
        }

        Log($"  refinish {p.Id}: {Seconds - t0:0.0} s{(Unfinished() ? " (not done: finished at once)" : "")}");
        if (Unfinished())
        {
            Miss($"{p.Id} not refinished (stage {refinishing.refStage}); refinish()");
            refinishing.AutoRefinish();
        }
        yield return Until(() => lv.RepairBench.benchPart != p || !lv.Queries.PartHasIssue(p), 6);

        // The stage "sanded" counts as unfinished even while Refinishing.On is false, so the loop
        // doesn't take a gap after the sanding for the end of the work.
        bool Unfinished() => lv.alive && lv.RepairBench.benchPart == p && (refinishing.On || refinishing.refStage == "sanded");
        bool InStage(string? stage) => refinishing.On && refinishing.refStage == stage;
    }
}
