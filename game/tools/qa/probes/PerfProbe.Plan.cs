/*
 * Lists the stretches that PerfProbe's Walk measures in turn: a label, a scenario, a change of the
 * picture and the way back from it. Plan is an iterator, so it goes on to the next row only after
 * Walk has made the change, measured the scenario and undone the change. That order matters:
 * settings read midway as values to return to must not carry an earlier row's change. The hide and
 * show helpers share two lists of what they switched off.
 */
using System.Collections;

namespace Velmora.Tools;

// What is measured in turn, each with one thing about the picture changed.
public sealed partial class PerfProbe
{
    /// <summary>
    /// Scenario is an iterator whose body hasn't begun when the row is made, so it runs under
    /// Change; it can be run through only once. Without Change or Back, Walk leaves the picture
    /// alone.
    /// </summary>
    readonly record struct Row(string Label, IEnumerator Scenario, Action? Change = null, Action? Back = null);

    IEnumerable<Row> Plan(Level level)
    {
        // What the rows return to; read at the first row, when Walk's pairs of pictures have
        // already put these settings back.
        var (planar, cheap, ldr, glow) = (LookPost.PlanarShadows, LookPost.CheapBloom, LookPost.LdrGrade, LookPost.GlowWanted);
        string Bloom(bool isCheap) => isCheap ? "quarter dual filter" : "full";
        // One round takes 60 frames in Turn, so 180 frames make three rounds and 240 make four;
        // the 20 frames after the finger is lifted are measured too.
        Row Turning(string label, Action? change = null, Action? back = null, int frames = 180) =>
            new(label, Turn(level, frames), change, back);
        Row Idle(string label, int frames, Action? change = null, Action? back = null) => new(label, Frames(frames), change, back);

        yield return Turning("turn (all on)", frames: 240);
        yield return Idle("idle (all on, finger down)", 150);
        yield return new Row("screw out + drive in", Screw(level));
        yield return Turning("turn, no depth first", () => LookPost.ProbeNoDepthFirst = true, () => LookPost.ProbeNoDepthFirst = false);
        yield return Turning("turn, no old look", () => AgedLook(false), () => AgedLook(true));
        yield return Turning(
            "turn, the panel's size made in the grade, no final stretch",
            () => LookPost.ProbeUpscaleInGrade = true, () => LookPost.ProbeUpscaleInGrade = false);
        yield return Turning("turn, no FXAA", () => LookPost.ProbeNoFxaa = true, () => LookPost.ProbeNoFxaa = false);
        yield return Turning("turn, back as it was");
        yield return Turning(
            "turn, desk and mat in DeviceLit", () => LookScene.ProbeFullDesk = true, () => LookScene.ProbeFullDesk = false);
        yield return Turning("turn, no desk or mat", () => LookScene.ProbeNoDesk = true, () => LookScene.ProbeNoDesk = false);

        // Without a scene or desk props this is null, the assignments do nothing and the row is
        // one more plain idle.
        var props = LookScene.Instance?.deskProps;
        yield return Idle("idle, no desk props", 120, () => props?.Active = false, () => props?.Active = true);
        List<MeshRenderer> device = [];
        yield return Idle("idle, no device", 120, HideDevice, ShowDevice);
        List<Canvas> canvases = [];
        yield return Idle("idle, no canvases", 120, HideCanvases, ShowCanvases);
        yield return Idle(
            "idle, nothing drawn but the passes", 120,
            () =>
            {
                HideCanvases();
                HideDevice();
                props?.Active = false;
                LookScene.ProbeNoDesk = true;
            },
            () =>
            {
                ShowCanvases();
                ShowDevice();
                props?.Active = true;
                LookScene.ProbeNoDesk = false;
            });

        // Goes to whichever kind of shadow isn't in use: with planar true the row measures the
        // shadow map, with false the mask.
        yield return Turning(
            planar ? "turn, sun shadow map instead of the planar mask" : "turn, planar mask instead of the shadow map",
            () => LookPost.PlanarShadows = !planar, () => LookPost.PlanarShadows = planar);
        var sun = LookScene.Instance?.sun;
        yield return Turning(
            "turn, no sun shadow at all",
            () =>
            {
                // Both kinds have to go: with only the planar mask off, the sun would cast its
                // shadow map instead.
                LookPost.PlanarShadows = false;
                PlanarShadows.Sync();
                sun?.CastsShadows = false;
            },
            () =>
            {
                sun?.CastsShadows = true;
                LookPost.PlanarShadows = planar;
            });
        // With cheap true this row measures the quarter filter and the next the full one; GlowBack
        // serves both, as it restores glow and filter together.
        yield return Turning($"turn, bloom on ({Bloom(cheap)})", () => LookPost.GlowWanted = true, GlowBack);
        yield return Turning(
            $"turn, bloom on ({Bloom(!cheap)})", () => (LookPost.GlowWanted, LookPost.CheapBloom) = (true, !cheap), GlowBack);
        yield return Turning("turn, bloom off", () => LookPost.BloomAllowed = false, () => LookPost.BloomAllowed = true);
        yield return Idle(
            "idle, planar mask redrawn every frame", 150,
            () => PlanarShadows.ProbeEveryFrame = true, () => PlanarShadows.ProbeEveryFrame = false);
        yield return Idle("idle, planar mask split (props baked, device only when it moves)", 150);
        yield return Turning("turn, no outlines", () => LookPost.ProbeNoOutlines = true, () => LookPost.ProbeNoOutlines = false);
        yield return Turning(
            $"turn, graded frame {(ldr ? "16-bit float" : "8-bit sRGB")}", () => LookPost.LdrGrade = !ldr, () => LookPost.LdrGrade = ldr);
        yield return Turning("turn, no grade pass", () => LookPost.ProbeNoGrade = true, () => LookPost.ProbeNoGrade = false);

        var (samples, scale) = (RenderQuality.Samples, RenderQuality.Scale);
        yield return Turning("turn, no MSAA", () => RenderQuality.Samples = 1, () => RenderQuality.Samples = samples);
        yield return Turning(
            $"turn, render scale x0.8 ({0.8f * scale:0.00})", () => RenderQuality.Scale = 0.8f * scale, () => RenderQuality.Scale = scale);
        yield return Turning(
            "turn, the dearest of each (shadow map, full bloom, 16-bit grade)",
            () => LookPost.PlanarShadows = LookPost.CheapBloom = LookPost.LdrGrade = false,
            () => (LookPost.PlanarShadows, LookPost.CheapBloom, LookPost.LdrGrade) = (planar, cheap, ldr), frames: 240);
        yield return Turning("turn (all on, again)");

        void GlowBack() => (LookPost.GlowWanted, LookPost.CheapBloom) = (glow, cheap);
        // Its node stays: the watchdog brings back a device that is gone.
        void HideDevice()
        {
            // Only what was enabled is remembered, so ShowDevice won't reveal a mesh that was
            // hidden before. Hiding twice without showing would leave an empty list and the device
            // unseen.
            device = [.. level.device.AllUnder<MeshRenderer>().Where(shown => shown.Enabled)];
            device.ForEach(shown => shown.Enabled = false);
        }
        void ShowDevice() => device.ForEach(shown => shown.Enabled = true);
        void HideCanvases()
        {
            // Only enabled canvases with no canvas above them are switched off; the nested ones
            // keep their own state.
            canvases = [.. Canvas.All.Where(canvas => canvas.Enabled && canvas.Node.Parent?.GetAbove<Canvas>() == null)];
            canvases.ForEach(canvas => canvas.Enabled = false);
        }
        void ShowCanvases() => canvases.ForEach(canvas => canvas.Enabled = true);
    }

    static void AgedLook(bool on)
    {
        // The flag comes first, so that EnsureGlobals runs with the new value.
        OldLook.Enabled = on;
        OldLook.EnsureGlobals();
    }
}
