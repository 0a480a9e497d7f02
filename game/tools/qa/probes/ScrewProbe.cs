/*
 * Plays a job on the bench and samples the screen's brightness frame by frame while screws and
 * parts move, failing when a Flicker reports a brief dip. Walk needs two screws that face the
 * camera, one to drive and one to compare it with. DriveOneOutAndIn takes the first out and puts
 * it back; Rebuild then skips to the building stage, fits the loose parts and drives the same
 * screw into its hole. The watching loops start a move without yielding it, so that they can look
 * at the frames in between.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Whether anything flickers while a screw is driven in or a part is fitted: a screw, its hole or the middle of the screen that turns
/// dark for a moment.
/// </summary>
public sealed class ScrewProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    /// <summary>
    /// Both count frames. The first caps a watch, so that a move that doesn't complete can't hold
    /// the probe for good: 600 frames are 10 s at 60 a second.
    /// </summary>
    const int LongestMove = 600, FramesAfterFit = 20;

    /// <summary>A middle that darkens by more than this from one frame to the next is worth a look: a part may fly over it.</summary>
    const double Suspect = 6;

    /// <summary>What is darker by this much for a few frames only has flickered: the middle, and a single screw, which glints.</summary>
    const double MiddleFlicker = 20, ScrewFlicker = 45;

    /// <summary>Stage units a frame.</summary>
    const float Still = 1;

    protected override string Tag => "screwprobe";
    /// <summary>
    /// The drawer is part of the name, so runs with different drawers leave separate reports.
    /// </summary>
    protected override string ReportName => $"screwprobe-{Drawer}.txt";

    protected override IEnumerator Walk()
    {
        DrawForSpeed();
        yield return JobOnBench();
        yield return Frames(90);
        var level = Level;
        Log($"job {level.index + 1} {level.data.key}, {Drawer} {Gpu.Name}, tier {Quality.Tier}, screen {Screen.Width}x{Screen.Height}");

        var facing = Facing(level);
        // With fewer than two screws in view, the device is turned towards the first screw still
        // in it, and the list is made anew because the turn changes what faces the camera. Find
        // gives null when no screw is left in, and the turn is skipped.
        if (facing.Count < 2 && level.parts.Find(part => part is { screw: true, inDevice: true }) is { } first)
        {
            yield return Finished(level.View.AutoTurnToFace(first, 0.4f), "turning the device");
            yield return Frames(30);
            facing = Facing(level);
        }
        Log("screws facing: " + string.Join(',', facing));
        // One screw alone leaves nothing to compare with, so the walk ends here without a failure.
        // From two on, the first and the last of the list are different screws.
        if (facing.Count < 2)
            yield break;
        yield return DriveOneOutAndIn(level, facing[0], facing[^1]);
        yield return Rebuild(level, facing[0]);
    }

    static List<Part> Facing(Level level) =>
        level.parts.FindAll(part => part is { screw: true, inDevice: true } && level.Queries.PartFacesCamera(part));

    /// <param name="keep">Stays in, for comparison.</param>
    IEnumerator DriveOneOutAndIn(Level level, Part driven, Part keep)
    {
        Describe("before a", driven);
        Describe("before keep", keep);
        yield return ShotWhenDrawn("1_before");
        LogBoth("before");
        yield return Finished(level.Queries.AutoRemove(driven), $"taking out {driven}");
        yield return Frames(60);
        Describe("in dish a", driven);
        yield return ShotWhenDrawn("2_out");

        // The move is kept, not yielded: the loop below runs beside it and asks IsCompleted before
        // each frame.
        var drive = level.Queries.AutoInstall(driven);
        var (flickerOfDriven, flickerOfKeep) = (new Flicker(ScrewFlicker), new Flicker(ScrewFlicker));
        Vector2 at = default;
        for (int frame = 1; !drive.IsCompleted && frame <= LongestMove; frame++)
        {
            // The capture waits for the end of the frame so that it shows the finished picture;
            // the null at the end of the loop lets the next frame begin.
            yield return Engine.Wait.EndOfFrame;
            var picture = Display.Capture();
            var (a, kept) = (Around(picture, driven), Around(picture, keep));
            // On its way to the hole the screw flies over light and dark things.
            var before = at;
            // The argument assigns the new position, while "before" still holds that of the last
            // frame. A step of 3 units starts the screw's Flicker over, one of 0.4 keeps its
            // history, so dips count only once the screw is nearly at rest on the stage. The first
            // frame compares with (0, 0), where there is no history to lose.
            if (Vector2.Distance(before, at = flow.World.Project(driven.obj.Position)) > Still)
                flickerOfDriven = new Flicker(ScrewFlicker);
            // The single | is needed: both calls must run each frame, as each Flicker builds its
            // history from them. With || the kept screw would miss a frame whenever the driven one
            // reports.
            if (flickerOfDriven.Ends(a) | flickerOfKeep.Ends(kept))
                Fail($"FAIL: a screw flickers before frame {frame} of the drive");
            // The determinant tells a broken transform from a dark picture: it is 0 when the scale
            // collapses and below 0 when the node is mirrored.
            Log($"  drive f{frame}: a {a:0.0} keep {kept:0.0} " +
                $"det {driven.obj.LocalToWorld.GetDeterminant():0.000e0} scale {Point(driven.obj.WorldScale)}");
            // Every second frame of the first 120, so at most 60 pictures; the brightness is still
            // logged for the later frames.
            if (frame <= 120 && frame % 2 == 0)
                SavePicture(picture, $"3_drive_{frame:000}");
            // The loop owns its capture and gives it up here, or up to 600 screen-sized textures
            // would pile up.
            picture.Destroy();
            yield return null;
        }
        yield return Frames(30);
        Describe("after a", driven);
        Describe("after keep", keep);
        yield return ShotWhenDrawn("4_after");
        // Four readings on successive frames, to show a brightness that still swings after the
        // drive.
        for (int i = 0; i < 4; i++)
        {
            yield return Engine.Wait.EndOfFrame;
            LogBoth("after");
            yield return null;
        }
        yield return Frames(120);
        yield return ShotWhenDrawn("5_settled");
        LogBoth("settled");

        void LogBoth(string when)
        {
            var picture = Display.Capture();
            Log($"lum {when}: a {Around(picture, driven):0.0} keep {Around(picture, keep):0.0}");
            picture.Destroy();
        }
    }

    IEnumerator Rebuild(Level level, Part driven)
    {
        yield return SkipTo("build");
        yield return Frames(60);
        int flashes = 0;
        // What comes off last goes back first. Screws are left out, so the driven one is still
        // loose for the hole test below, and parts already in the device need no fit.
        foreach (var part in Enumerable.Reverse(level.Order.RemovalOrder()))
        {
            if (!part.screw && !part.inDevice)
                yield return Fit(level, part, () => flashes++);
        }
        // A count for the reader, not a verdict: these frames fail nothing by themselves, as Fit
        // leaves that to its Flicker.
        Log($"part fits: {flashes} frame(s) darker in the middle than the one before by more than {Suspect}");

        yield return Frames(60);
        yield return Finished(level.Queries.AutoTurnToHole(driven, 0.4f), "turning the device");
        yield return Frames(60);
        // Read after the turn and then held: the loop measures this one point, whatever the screw
        // does. Unlike in the first drive, the Flicker therefore needs no restart.
        var hole = level.Marks.Ghosts.HoleAt(driven);
        Log($"rebuild: hole of {driven} shown {level.Marks.Ghosts.HoleShown(driven)}, lum {Around(hole):0.0}");
        yield return ShotWhenDrawn("6_rebuild_hole");

        var drive = level.Queries.AutoInstall(driven);
        var flicker = new Flicker(ScrewFlicker);
        // A start value for Math.Min. It is logged as 999.0 if the drive is complete before the
        // first frame is looked at.
        double darkest = 999;
        for (int frame = 1; !drive.IsCompleted && frame <= LongestMove; frame++)
        {
            yield return Engine.Wait.EndOfFrame;
            var picture = Display.Capture();
            double now = Around(picture, hole, reach: 3);
            darkest = Math.Min(darkest, now);
            Log($"  rebuild drive f{frame}: hole lum {now:0.0}");
            if (flicker.Ends(now))
                Fail($"FAIL: the hole flickers before frame {frame} of the drive");
            if (frame % 6 == 0)
                SavePicture(picture, $"7_rebuild_drive_{frame:000}");
            picture.Destroy();
            yield return null;
        }
        yield return Frames(30);
        yield return ShotWhenDrawn("8_rebuild_seated");
        Log($"rebuild: darkest the hole got while the screw came in: {darkest:0.0}; seated {Around(driven.obj.Position):0.0}");
    }

    /// <summary>Watches the middle of the screen until a little after the part is in.</summary>
    IEnumerator Fit(Level level, Part part, Action flashed)
    {
        var fit = level.Queries.AutoInstall(part);
        var flicker = new Flicker(MiddleFlicker);
        // Below 0 means that no frame came before. It is set together with "last", so once it is 0
        // or more there is a picture to save as the one before.
        double before = -1;
        Texture? last = null;
        // "after" counts the frames seen since the fit was complete. A fit found complete at frame
        // 30 is watched through frame 49, which makes 20, unless the cap comes first.
        for (int frame = 0, after = 0; frame < LongestMove && after < FramesAfterFit; frame++)
        {
            yield return Engine.Wait.EndOfFrame;
            after += fit.IsCompleted ? 1 : 0;
            var picture = Display.Capture();
            // From 0.3 to 0.7 both ways, which is 16% of the screen's area.
            double middle = Pictures.BrightnessOf(picture, 0.3f, 0.3f, 0.7f, 0.7f);
            Write(ReportName, $"  fit {part} f{frame}: middle {middle:0.0} whole {Pictures.BrightnessOf(picture, 0, 0, 1, 1):0.0}");
            // A fall from 50.0 to 43.5 is 6.5 and gets noted with both pictures; one to 45.0 is
            // not. The sign matters: a middle that brightens is no suspect.
            if (before >= 0 && middle < before - Suspect)
            {
                flashed();
                Log($"FLASH? fitting {part} frame {frame}: middle {before:0.0} -> {middle:0.0}");
                SavePicture(picture, $"flash_{part}_f{frame:000}");
                SavePicture(last!, $"flash_{part}_f{frame - 1:000}_before");
            }
            if (flicker.Ends(middle))
                Fail($"FAIL: fitting {part}, the middle flickers before frame {frame}");
            // The older picture goes only now, since the lines above may have saved it. The new
            // one takes its place, and the last of them is destroyed after the loop.
            last?.Destroy();
            (last, before) = (picture, middle);
            yield return null;
        }
        last?.Destroy();
    }

    void Describe(string tag, Part part)
    {
        var node = part.obj;
        // Drawn first, so that "vis" below, which compares SeenInFrame with the current frame, has
        // a draw of this frame to go by.
        Display.Draw();
        Log($"{tag} {part}: parent {node.Parent?.Name ?? "-"} active {node.ActiveInScene} lossy {Point(node.WorldScale)} " +
            $"det {node.LocalToWorld.GetDeterminant():0.000e0} pos {Point(node.Position)}");
        foreach (var renderer in node.AllUnder<MeshRenderer>(inactiveToo: true))
        {
            // OfType also passes over empty material slots.
            foreach (var material in renderer.Materials.OfType<Material>())
            {
                Log($"   {renderer.Node.Name}: en {renderer.Enabled} vis {renderer.SeenInFrame == Clock.Frame} det " +
                    $"{renderer.Node.LocalToWorld.GetDeterminant():0.000e0} " +
                    $"layer {renderer.Node.Layer} shader {material.Shader.Name} q {material.Queue} " +
                    $"kw [{string.Join(' ', material.KeywordNames)}] mpb {!renderer.Overrides.IsEmpty} base {Base(material)} " +
                    $"metal {Number(material, "_Metallic")} rough {Number(material, "_Roughness")}");
            }
        }

        // A material without the property reads -1 here, and "-" for its colour, instead of being
        // asked for a value it lacks.
        static float Number(Material material, string name) => material.Has(name) ? material.GetFloat(name) : -1;
        static string Base(Material material) => material.Has("_BaseColor") && material.GetColour("_BaseColor") is var colour
            ? $"RGBA({colour.R:0.000}, {colour.G:0.000}, {colour.B:0.000}, {colour.A:0.000})" : "-";
    }

    double Around(Texture picture, Part part) => Around(picture, part.obj.Position, reach: 4);

    /// <summary>
    /// Goes from the world to the stage and from there to the screen, where the picture is sampled.
    /// The position is projected anew at each call, so a moving part is followed.
    /// </summary>
    double Around(Texture picture, Vector3 point, int reach) =>
        Pictures.BrightnessAround(picture, flow.World.ToScreen(flow.World.Project(point)), reach);

    /// <summary>
    /// Takes a picture of its own and destroys it, for single readings outside the loops.
    /// </summary>
    double Around(Vector3 point)
    {
        var picture = Display.Capture();
        double found = Around(picture, point, reach: 3);
        picture.Destroy();
        return found;
    }
}
