/*
 * Checks cleaning with a simulated hand that wipes an area in rows, as a calm player would.
 * CleanBench opens a job, Fetch brings the part to the bench, and GoOver takes the tool, sweeps
 * the given stage rectangle and lets go. The results are read from the part's dirt layer, or from
 * Cleaning.On, which turns false once the part is done. Clock.FixedStep sets the length of a
 * frame, so the same sweep can be tried with slow pictures.
 */
namespace GameTests;

/// <summary>A tool that goes over a whole part, row by row.</summary>
public class CalmPassTests
{
    const int Rows = 12;
    /// <summary>
    /// One sweep takes 6 seconds, and the mouse reports every 0.02, whatever the frame rate.
    /// </summary>
    const float Seconds = 6, MouseReports = 0.02f;

    /// <summary>However slow the pictures are, and also where the part has walls.</summary>
    [Theory]
    [InlineData(1, "cover", 2, 1 / 60f)]
    [InlineData(7, "door", 3, 0.13f)]
    [InlineData(9, "tray", 2, 0.13f)]
    [InlineData(16, "bowl", 3, 0.13f)]
    public void AFewOfThemCleanAPart(int job, string id, int passes, float frame) => Rig.Run(() =>
    {
        // The cases count jobs from 1, and Open counts them from 0.
        var level = CleanBench.Open(job - 1);
        var part = level.Fetch(id);
        Clock.FixedStep = frame;
        // Stops early once the part is clean, because there is nothing left to wipe then.
        for (int pass = 0; pass < passes && level.Cleaning.On; pass++)
        {
            GoOver(level, level.StageRectOf(Level.WorldBounds(part)));
            Rig.Seconds(1);
        }
        Assert.False(level.Cleaning.On, $"{Cleaning.ShownLeft(level.Cleaning.dirts[part]):0.00} left");
    });

    [Fact]
    public void OneForEachSideLeavesAtMostALastSmearOnAShell() => Rig.Run(() =>
    {
        var level = CleanBench.Open(job: 3);
        var part = level.Fetch("back");
        var layer = level.Cleaning.BenchDirt!;
        Clock.FixedStep = 0.13f;
        GoOver(level, level.StageRectOf(Level.WorldBounds(part)));
        // The side towards the camera is as good as clean, while the whole layer, measured next,
        // keeps the dirt of the side turned away.
        Assert.InRange(layer.ShownToward(level.Cleaning.Turning.ToCamPart(part)), 0, 0.01f);
        Assert.InRange(layer.Amount(), 0.1f, 0.3f);

        level.RepairBench.FlipBenchPart();
        Rig.Seconds(1);
        GoOver(level, level.StageRectOf(Level.WorldBounds(part)));
        Rig.Seconds(1);
        Assert.InRange(Cleaning.ShownLeft(layer), 0, 0.03f);
    });

    /// <summary>The lamp's shade, whose walls are seen at a slant all round.</summary>
    [Fact]
    public void WhoLooksIntoAHollowIsShownTheDirtOnItsWalls() => Rig.Run(() =>
    {
        var level = CleanBench.Open(job: 2);
        var shade = level.Fetch("shade");
        var frame = level.StageRectOf(Level.WorldBounds(shade));
        // Wipes only the middle 35 percent of the frame in each direction, so the walls round it
        // keep their dirt.
        for (int pass = 0; pass < 3; pass++)
            GoOver(level, new Rect(frame.Centre - 0.175f * frame.Size, 0.35f * frame.Size));
        Assert.True(level.Cleaning.BenchDirt!.Amount() > 0.1f);
        // Waits for any material under the shade to glint; an empty material slot gives null,
        // which compares as false.
        Rig.Until(() => shade.obj.AllUnder<MeshRenderer>().Exists(shown => shown.Materials.Any(static m => m?.GetFloat("_Glint") > 0)), seconds: 5);
        Assert.False(level.Cleaning.InView.NothingHere || level.hud.HeadlineShown);
    });

    /// <summary>The brick game's cover has dust on its rim, its posts and the battery box, far apart.</summary>
    [Fact]
    public void TheMeterRisesWithEachPatchThatGoes() => Rig.Run(() =>
    {
        var level = CleanBench.Open(job: 3);
        level.Fetch("back");
        var layer = level.Cleaning.BenchDirt!;
        // The texels that can be seen from some view, each once even if several views share it.
        int[] texels = [.. layer.Measures.views!.SelectMany(view => view).Distinct()];
        float left = 1;
        // Takes nine tenths, one at a time, and leaves the last so that the part isn't finished.
        // Of 1005 texels, 900 go in patches of 100.
        foreach (int[] patch in texels.Chunk(texels.Length / 10).Take(9))
        {
            Array.ForEach(patch, texel => layer.Wiping.Thin(texel, 1));
            // The texels are thinned directly, without the tool, so the layer has to be told
            // before its amount is read.
            layer.AmountChanged();
            // BitDecrement gives the next smaller float, which turns the inclusive range into
            // "strictly less than before".
            Assert.InRange(Cleaning.ShownLeft(layer), 0, MathF.BitDecrement(left));
            left = Cleaning.ShownLeft(layer);
        }
    });

    /// <summary>Nobody rubs in vain on what only looks dirty.</summary>
    [Theory]
    [InlineData("", 0)]
    [InlineData("-oldbare", 1)]
    public void MeshesWithoutDirtLookNewFromTheStart(string switches, float worn) => Rig.Run(() =>
    {
        var level = CleanBench.Open(job: 1);
        var (bells, layer) = (level.Fetch("bells"), level.Cleaning.BenchDirt!);
        Assert.All(layer.meshes, shown => Assert.Equal(1, DeviceLook.WearLeft(shown.Node)));
        // The cord isn't among the dirty meshes: it looks new by default, and keeps its wear only
        // with the switch.
        Assert.Equal(worn, DeviceLook.WearLeft(bells.obj.FindDeep("yp-lead.cord")));
    }, switches);

    /// <summary>The snail's spiral has edges that are seen from the side, a hole, and eyes on stalks.</summary>
    [Fact]
    public void WhatTheBrushHasNotPassedStaysDirty() => Rig.Run(() =>
    {
        var level = CleanBench.Open(job: 32);
        var part = level.Fetch("front");
        var (frame, layer) = (level.StageRectOf(Level.WorldBounds(part)), level.Cleaning.BenchDirt!);
        var (halfBrush, _) = level.Cleaning.Stamps.OnScreen(level.Cleaning.CleanRig!, ToolStamps.FaceOf("brush"));
        // The length of the half extents is half the brush's diagonal, so with a fifth added no
        // point beyond it is touched, however the brush is turned.
        float reach = 1.2f * halfBrush.Length();
        foreach (var strip in (Rect[])[Share(0.08f, 0.75f, 0.85f, 0.9f), Share(0.08f, 0.5f, 0.85f, 0.62f), Share(0.5f, 0.12f, 0.85f, 0.5f)])
        {
            // The tool has wiped on its way there, too.
            var hand = Bring(level, strip);
            // Clamping gives the strip's nearest point. ToList fixes the choice now; a lazy query
            // would look again after the wiping and drop the very points that had been cleaned.
            var dirty = Grid().Where(at => Vector2.Distance(at, Vector2.Clamp(at, strip.Min, strip.Max)) > reach && DirtAt(at) > 0.3f).ToList();
            GoOver(level, strip, hand);
            Rig.Seconds(1);
            // More than 30 points make sure that there was something to check, and none may have
            // fallen to half of the 0.3 that it began above.
            Assert.Equal((true, 0), (dirty.Count > 30, dirty.Count(at => DirtAt(at) < 0.15f)));
        }
        Assert.True(level.Cleaning.On);

        Rect Share(float left, float top, float right, float bottom) =>
            new(frame.Min + frame.Size * new Vector2(left, top), frame.Size * new Vector2(right - left, bottom - top));

        // A grid of 60 by 40 points over the part's frame: the remainder is the column and the
        // quotient the row, so 125 is column 5 of row 2.
        IEnumerable<Vector2> Grid() => Enumerable.Range(0, 60 * 40).Select(i => frame.Min + frame.Size * new Vector2(i % 60 / 60f, i / 60 / 40f));

        // Zero where the ray misses the layer, so holes and the space round the part are never
        // chosen as dirty.
        float DirtAt(Vector2 at)
        {
            level.world.PickShared(at.X, at.Y, out var hits);
            return Cleaning.FirstOnLayer(hits, layer) is { } hit ? layer.DirtAt(hit.Uv) : 0;
        }
    });

    /// <summary>
    /// Returns the hand with the tool already at the area's first corner; whoever calls it has to
    /// let go.
    /// </summary>
    static Fingertip Bring(Level level, Rect area)
    {
        var hand = level.TakeTool();
        hand.Sweep(area.Min, 10);
        return hand;
    }

    /// <summary>
    /// With a hand passed in, it goes on from there. It ends after 6 seconds or as soon as the part
    /// is clean, and lifts the hand in either case.
    /// </summary>
    static void GoOver(Level level, Rect area, Fingertip? hand = null)
    {
        hand ??= Bring(level, area);
        for (float time = 0, frameEnds = 0; time < Seconds && level.Cleaning.On;)
        {
            Rig.Frames();
            // Catches up with the frame just run: one of 0.13 seconds brings six or seven reports,
            // so slow pictures don't thin out the path.
            for (frameEnds += Clock.UnscaledDelta; time < frameEnds; time += MouseReports)
            {
                // Goes to and fro without a jump: at rows 0, 0.5, 1, 1.5 and 2, along is 0, 0.5,
                // 1, 0.5 and 0. The cap holds the last reports at the end of the area.
                float rows = MathF.Min(time / Seconds, 1) * Rows, along = MathF.Abs(rows - 2 * MathF.Round(rows / 2));
                hand.MoveTo(level.world.ToScreen(area.Min + area.Size * new Vector2(along, rows / Rows)));
            }
        }
        hand.LetGo();
        // One more frame, so that the release is handled before the caller looks at the result.
        Rig.Frames();
    }
}
