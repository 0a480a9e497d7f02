/*
 * Holds three walks that picture parts of the game's screen. Lesson waits for the first headline
 * and then for the pointing hand, and fails if either is missing. Pry sets the gauge directly to a
 * few fills. Bloom lights the device and some test balls, measures and pictures three bloom
 * settings, puts the settings back and then catches the celebration at fixed moments.
 */
using System.Collections;

namespace Velmora.Tools;

// The first lesson, the gauge of a prying screwdriver, and the bloom.
public sealed partial class UiProbe
{
    /// <summary>
    /// The fills go into the picture names as pry_0.6, pry_0.15 and pry_1. The moments are seconds
    /// from one common start and must rise, or a later one would already be past.
    /// </summary>
    static readonly float[] PryFills = [0.6f, 0.15f, 1], BurstMoments = [0.1f, 0.2f, 0.35f, 0.55f];

    /// <summary>Glowing balls on the mat: stage point, size in device radii, and light.</summary>
    static readonly (Vector2 at, float size, Colour light)[] Balls =
    [
        (new(90, 640), 0.025f, new(3.2f, 1.12f, 0.8f, 3.2f)), (new(160, 640), 0.05f, new(3.2f, 1.92f, 0.64f, 3.2f)),
        (new(250, 640), 0.1f, new(1.6f, 3.2f, 2.24f, 3.2f)), (new(370, 640), 0.2f, new(0.96f, 1.6f, 3.2f, 3.2f)),
        (new(130, 720), 0.04f, new(6, 6, 6, 6)), (new(300, 720), 0.04f, new(10, 3, 2, 10)),
    ];

    IEnumerator Lesson()
    {
        yield return JobOnBench();
        var hud = flow.game.Hud;
        // The wait has a limit, so the headline is tested again below before the walk passes or
        // fails it.
        yield return Until(() => hud.HeadlineShown, 30);
        yield return Wait(0.7f);
        Log($"headline shown {hud.HeadlineShown}");
        if (!hud.HeadlineShown)
            Fail("FAIL: the first lesson says nothing");
        yield return Big("lesson1_headline");
        yield return Until(() => Pointer.shown && Pointer.gesture == "drag", 40);
        yield return Wait(1.3f);
        Log($"pointer {Pointer.shown} {Pointer.gesture}");
        // The wait above also asks for the "drag" gesture, but another gesture is just logged; a
        // hidden pointer is what fails.
        if (!Pointer.shown)
            Fail("FAIL: no hand shows the first move");
        yield return Big("lesson2_driver");
    }

    IEnumerator Pry()
    {
        yield return BenchReady();
        foreach (float fill in PryFills)
        {
            flow.game.Hud.PryBar(260, 420, fill, 0);
            yield return Frames(10);
            yield return Big($"pry_{fill:0.##}");
        }
        flow.game.Hud.PryBar(0, 0, null, 0);
    }

    IEnumerator Bloom()
    {
        yield return BenchReady();
        yield return Wait(3);
        var level = Level;
        level.Hints.lessonHoldStill = true;
        // A job may have no glowing part; then the device stays as it stands and the rest still
        // runs.
        var glowing = level.parts.Find(part => part.def.glow.Count > 0);
        if (glowing != null)
            yield return Finished(level.Queries.AutoTurnToFaceWeb(glowing, 0.5f), "turning the device");
        level.Finale.ProbePowerOn();
        LightBalls(level);
        yield return Wait(2.5f);

        string tag = $"job{level.index + 1:00}_{level.data.key}_{Quality.Tier}";
        // Both switches are static and outlive this walk, so their values are kept here and put
        // back after the third setting.
        var (allowed, cheap) = (LookPost.BloomAllowed, LookPost.CheapBloom);
        Log($"{tag}: glow part {glowing}, screen {Screen.Width}x{Screen.Height}, cheap {cheap}, allowed {allowed}");
        (LookPost.BloomAllowed, LookPost.CheapBloom) = (true, true);
        yield return Gpu("phone bloom");
        yield return ShotWhenDrawn($"bloom_{tag}_phone");
        // Bloom is still allowed at this point, so this moves from the cheap kind to the full one;
        // the next change turns it off altogether.
        LookPost.CheapBloom = false;
        yield return Gpu("full bloom");
        yield return ShotWhenDrawn($"bloom_{tag}_full");
        LookPost.BloomAllowed = false;
        yield return Gpu("no bloom");
        yield return ShotWhenDrawn($"bloom_{tag}_off");
        (LookPost.BloomAllowed, LookPost.CheapBloom) = (allowed, cheap);

        level.Finale.ProbeCelebrate();
        // Measured from a single start, so the time a picture takes does not push the later
        // moments back. If a picture overruns the next moment, that wait ends at once.
        double began = Clock.UnscaledTime;
        foreach (float moment in BurstMoments)
        {
            yield return Until(() => Clock.UnscaledTime - began >= moment, 1);
            yield return ShotWhenDrawn($"burst_{tag}_{1000 * moment:000}ms");
        }
        // The other name is the same for every job.
        File.Copy(Path.Join(dir, ReportName), Path.Join(dir, $"bloomcheck_{tag}.txt"), overwrite: true);
    }

    void LightBalls(Level level)
    {
        // Borrows a material that the device already wears, so the balls use the same shader as
        // the device. If none is found, no balls are made.
        var worn = level.device.AllUnder<MeshRenderer>().SelectMany(renderer => renderer.Materials).OfType<Material>()
            .FirstOrDefault(material => material.Shader == DeviceLook.Shader);
        if (worn == null)
            return;
        foreach (var (at, size, light) in Balls)
        {
            // Sizes follow the device: 0.1 with a radius of 2 gives a ball 0.2 across.
            float across = size * flow.World.radius;
            // A copy for each ball, as each has its own light and the device's material must stay
            // as it is. With a black base and a white emission map, the light's colour is what
            // shows.
            var shining = new Material(worn);
            shining.Set(LookIds.BaseColor, Colour.Black);
            shining.Set(LookIds.EmissionMap, LookTextures.White);
            shining.Set(LookIds.EmissionColor, light);
            new Node("glow ball") { LocalScale = new Vector3(across), Position = flow.World.GroundAt(at.X, at.Y, across / 2 + 0.12f) }
                .Add(new MeshRenderer(Primitives.Sphere, shining));
        }
    }
}
