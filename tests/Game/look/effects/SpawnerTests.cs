/*
 * Runs the WorldFx spawners and checks how many sprites each adds, when its budget stops it, and
 * that the sprites stay sound until they die. All of them work on one static sprite list, so a
 * test clears it between two spawns that must not mix. The later tests look at single spawners,
 * and the last one at the dust settings that Quality derives from tier and hardware.
 */
using static Velmora.Look.WorldFx;

namespace GameTests;

public class SpawnerTests
{
    static readonly Vector3 At = new(0, 5, 0), Nose = new(0, 7, 0), Still = Vector3.Zero;
    static readonly Colour Brown = Colour.Hex(0x8A4A22);

    // Every stroke here has no direction and every jet goes straight down, which is where a formula would divide by zero.
    static readonly Dictionary<string, Action> Spawners = new()
    {
        ["sparkle"] = () => Sparkle(At, Brown, 5, 0.1f, ring: true),
        ["burst"] = () => Burst(At, 1, Brown, big: true),
        ["small burst"] = () => Burst(At, 1, Brown, big: false),
        ["peanuts"] = () => Peanuts(At, 1, 12, 1.5f),
        ["note"] = () => Note(At, 1, Brown, 1, Still, 2, 0.1f, 1),
        ["halo"] = () => Halo(At, 1, Brown, 1),
        ["wisp"] = () => Wisp(At, 1, 3, Brown, 1, 1, Still, 0, 1, 1),
        ["foam"] = () => Foam(At, Still, 1, rich: false),
        ["rich foam"] = () => Foam(At, Still, 1, rich: true),
        ["suds"] = () => Suds(At, 1, 3),
        ["dust"] = () => Dust(At, Still, 1, 2),
        ["flying dust"] = () => DirtFly(At, Still, 1, Brown, FlyKind.Dust, 3),
        ["flying peel"] = () => DirtFly(At, Still, 1, Brown, FlyKind.Peel, 3),
        ["suck"] = () => Suck(At, At, 1, null, 0),
        ["blow"] = () => Blow(At, Still, 1, 2),
        ["mist"] = () => Mist(At, Nose, 1, null),
        ["aerosol"] = () => Aerosol(At, Nose, 1, Brown, 1),
        ["aerosol on the spot"] = () => Aerosol(At, At, 1, Brown, 0),
        ["sand"] = () => SandDust(At, Still, 1, Brown, 1),
        ["flakes"] = () => Flakes(At, Still, 1, 1, Brown),
        ["peel"] = () => Peel(At, Still, 1, null, 1.6f),
    };

    /// <summary>
    /// Fills the list with live sprites first and returns only what the named spawner added.
    /// Sparkle serves as filler because it has no budget of its own (its fullAt below is null) and
    /// adds exactly as many as asked.
    /// </summary>
    static int Spawned(string name, int live)
    {
        Clear();
        for (int i = 0; i < live; i++)
            Sparkle(At, Brown, 1, 1);
        Spawners[name]();
        return Count - live;
    }

    /// <summary>
    /// least and most are the exact ends of the random count, and fullAt is the number of live
    /// sprites at which the spawner adds nothing; null means that it has no such limit. A note, for
    /// example, still adds its two sprites at 118 live and none at 119.
    /// </summary>
    [Theory]
    [InlineData("sparkle", 5, 5, null)]
    [InlineData("burst", 16, 16, null)]
    [InlineData("small burst", 10, 10, null)]
    [InlineData("peanuts", 12, 12, null)]
    [InlineData("note", 2, 2, 119)]
    [InlineData("halo", 1, 1, 120)]
    [InlineData("wisp", 1, 1, 120)]
    [InlineData("foam", 3, 4, 150)]
    [InlineData("rich foam", 3, 4, 150)]
    [InlineData("suds", 0, 3, 150)]
    [InlineData("dust", 9, 11, 150)]
    [InlineData("flying dust", 6, 6, 91)]
    [InlineData("flying peel", 3, 3, 91)]
    [InlineData("suck", 11, 14, 150)]
    [InlineData("blow", 11, 14, 150)]
    [InlineData("mist", 12, 15, 150)]
    [InlineData("aerosol", 27, 32, 150)]
    [InlineData("aerosol on the spot", 17, 22, 150)]
    [InlineData("sand", 6, 7, 150)]
    [InlineData("flakes", 10, 13, 150)]
    [InlineData("peel", 3, 5, 150)]
    public void EachMakesItsNumberOfSoundSpritesUntilItsBudgetIsFull(string name, int least, int most, int? fullAt) => Rig.Run(() =>
    {
        // 600 tries make it near certain that both ends of the range turn up; with fewer, the
        // exact comparison could fail by chance.
        var counts = Enumerable.Range(0, 600).Select(_ => Spawned(name, live: 0)).ToList();
        Assert.Equal((least, most), (counts.Min(), counts.Max()));
        // One sprite below the budget there must still be room. Several tries are allowed because
        // suds may add 0 even then. The minus binds before the ??, so a null fullAt gives 500.
        Assert.Contains(Enumerable.Range(0, 9), _ => Spawned(name, live: fullAt - 1 ?? 500) > 0);
        Assert.True(fullAt == null || Spawned(name, live: fullAt.Value) == 0);

        Spawned(name, live: 0);
        // 300 frames are five seconds, by which time every sprite must have died.
        for (int frame = 0; frame < 300; frame++)
        {
            Tick(1 / 60f);
            // A NaN or an infinity in any one term makes the whole sum non-finite, so one check
            // covers them all.
            Assert.All(sparks, spark => Assert.True(
                spark.tex.Exists() && float.IsFinite(spark.pos.Length() + spark.scale.Length() + spark.rotation + spark.opacityNow)));
        }
        Assert.False(Sparkling);
    });

    [Fact]
    public void DirtFansOutFromThePartUnlessItIsBlown() => Rig.Run(() =>
    {
        DirtFly(At, Vector3.Right, 1, Brown, FlyOf("rust"), 20, outward: Vector3.Forward);
        // Height is dropped so that only the sideways fan counts: the bits leave between 38 and 69
        // degrees off the stroke.
        Assert.All(sparks, bit => Assert.InRange(Maths.Angle(bit.v with { Y = 0 }, Vector3.Right), 38, 69));
        Assert.All(sparks, bit => Assert.NotNull(bit.floor));

        Clear();
        DirtFly(At, Vector3.Right, 1, Brown, FlyOf("rust"), 20, blown: true, outward: Vector3.Forward);
        // Blown dirt ignores outward, so it has no speed along Z, and it gets no floor to land on.
        Assert.All(sparks, bit => Assert.True(bit is { v: { X: >= 6.5f and <= 11, Z: 0 }, floor: null }));
    });

    [Fact]
    public void TintedFlakesShrinkAwayInsteadOfVanishing() => Rig.Run(() =>
    {
        Flakes(At, Vector3.Right, 1, 1, Brown);
        // The width is read before the tick because Tick overwrites the scale of this same object.
        var (flake, width) = (sparks[0], sparks[0].scale.X);
        Tick(0.7f * flake.max);
        Assert.InRange(flake.scale.X / width, 0.8f, 0.9f);
    });

    [Fact]
    public void AWispIsDrawnLongOnlyByMotionAcrossTheScreen() => Rig.Run(() =>
    {
        var eye = DeskLight.SetUp().Camera.Node;
        // Motion straight into the picture has no direction on the screen, so the stretch of 3
        // falls back to 1 and the camera's right serves as swirl axis. Upward motion keeps the 3
        // and turns the sprite a quarter turn.
        Wisp(At, 1, 3, Brown, 1, 1, eye.Forward, 0, 1, 1);
        Wisp(At, 1, 3, Brown, 1, 1, eye.Up, 0, 1, 1);
        Assert.Equal((1, 3), (sparks[0].stretch, sparks[1].stretch));
        Near.Equal(eye.Right, sparks[0].swirlAxis);
        Assert.Equal(MathF.PI / 2, sparks[1].rotation, 0.001f);
    });

    /// <summary>
    /// The last two rows sit on either side of a limit: on a phone in the high tier the 512 layers
    /// come on at 4500 MB, not at 4499. In the medium tier they stay off even with 8000.
    /// </summary>
    [Theory]
    [InlineData("low", false, 8000, "cap 70 · relief ✗ · 1 axis ✗ · 512 layers ✓ · edge dust ✓ ·")]
    [InlineData("low", true, 8000, "cap 70 · relief ✗ · 1 axis ✗ · 512 layers ✗ · edge dust ✗ ·")]
    [InlineData("medium", true, 8000, "cap 110 · relief ✓ · 1 axis ✗ · 512 layers ✗ · edge dust ✓ soft ·")]
    [InlineData("high", true, 4499, "cap 150 · relief ✓ · 1 axis ✗ · 512 layers ✗ · edge dust ✓ ·")]
    [InlineData("high", true, 4500, "cap 150 · relief ✓ · 1 axis ✗ · 512 layers ✓ · edge dust ✓ ·")]
    public void TheDustSuitsTheTierAndTheMachine(string tier, bool phone, int memoryMb, string switches) => Rig.Run(() =>
    {
        // The hardware must be set before the tier is chosen, because the switches depend on both.
        Quality.Hardware = new Hardware("test", phone, "", memoryMb, 8);
        Quality.Choose(tier);
        Assert.Equal($"Dust: batch ✓ · fly ✓ · {switches} bits 0 (peak 0) · RAM {memoryMb} MB", DustQuality.Describe());
        Assert.Equal(tier == "low" ? 1 : 0, Shader.Globals.GetFloat("_DirtNoRelief"));

        (GfxTune.DustCap, GfxTune.DustBatch) = (0, false);
        // With a cap of 0 the dust counts as full although no sprite is live.
        Quality.Apply(tier);
        Assert.True(CleanFull && !Batched);
    });
}
