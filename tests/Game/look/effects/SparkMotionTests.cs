/*
 * Checks how Tick moves, sizes, fades and ends the sprites of WorldFx. Sparks go straight into its
 * shared static list through Live, or come from its spawners, and the tests then tick time forward
 * and read the same spark objects back. Each body runs inside Rig.Run.
 */
using static Velmora.Look.WorldFx;

namespace GameTests;

/// <summary>What the tick does with each kind of sprite.</summary>
public class SparkMotionTests
{
    /// <summary>
    /// Factories, because Tick changes a spark and each measurement needs a fresh one. Some rows
    /// also set a field of another kind, such as bubble = 9 on the ray and ring = 9 on the halo, so
    /// the expected numbers also pin which kind wins.
    /// </summary>
    static readonly Dictionary<string, Func<Spark>> Kinds = new()
    {
        ["twinkle"] = () => new Spark { size = 2 },
        ["smoke"] = () => new Spark { grow = 2, scale = Vector2.One },
        ["puff"] = () => new Spark { opacity = 0.5f, grow = 2, scale = Vector2.One },
        ["bit"] = () => new Spark { opacity = 1, shrinkOut = true, scale = new(2), scale0 = new(2) },
        ["bubble"] = () => new Spark { bubble = 2, opacity = 0.1f },
        ["ray"] = () => new Spark { hasRay = true, len = 2, bubble = 9 },
        ["ring"] = () => new Spark { ring = 2, hasRay = true },
        ["halo"] = () => new Spark { halo = true, haloSize = 2, haloGrow = 1, haloRise = 0.2f, peak = 0.8f, ring = 9 },
        ["wisp"] = () => new Spark { halo = true, haloSize = 2, haloRise = 0.2f, peak = 0.8f, stretch = 3 },
        ["note"] = () => new Spark { note = true, haloSize = 2, peak = 1, halo = true },
    };

    /// <summary>
    /// Making life equal to max puts the spark at age zero. It is added without a spawner, so no
    /// budget can refuse it.
    /// </summary>
    static Spark Live(Spark spark, float life = 1)
    {
        spark.life = spark.max = life;
        sparks.Add(spark);
        return spark;
    }

    static void Run(float seconds, int fps = 60)
    {
        for (int frame = 0; frame < MathF.Round(seconds * fps); frame++)
            Tick(1f / fps);
    }

    /// <summary>
    /// With a life of 1 the age is also the share of life gone. Smoke grows to 1 + 2 × 0.5 = 2 and
    /// puff to 1 + 2 × 0.8 = 2.6.
    /// </summary>
    [Theory]
    [InlineData("twinkle", 0.5f, 1.5250f, 1)]
    [InlineData("smoke", 0.5f, 2, 0.35f)]
    [InlineData("puff", 0.8f, 2.6f, 0.25f)]
    [InlineData("bit", 0.825f, 1.175f, 0.8f)]
    [InlineData("bubble", 0.93f, 2.4280f, 0.45f)]
    [InlineData("ray", 0.5f, 1.3f, 0.8f)]
    [InlineData("ring", 0.5f, 3.5625f, 0.2125f)]
    [InlineData("halo", 0.1f, 1.8f, 0.4f)]
    [InlineData("wisp", 0.6f, 8.16f, 0.3249f)]
    [InlineData("note", 0.8f, 2.24f, 0.25f)]
    public void EachKindHasItsOwnSizeAndOpacity(string kind, float age, float width, float opacity) => Rig.Run(() =>
    {
        var spark = Live(Kinds[kind]());
        Tick(age);
        Assert.Equal(width, spark.scale.X, 0.002f);
        Assert.Equal(opacity, spark.opacityNow, 0.002f);
        Tick(1);
        Assert.False(Sparkling);
    });

    [Fact]
    public void NoKindIsSlowedMoreByAHigherFrameRate() => Rig.Run(() =>
    {
        // Ten frames at 20 fps must leave the same speed as sixty at 120, so slowing has to depend
        // on time and not on the number of ticks.
        Assert.All(Kinds.Values, make => Assert.Equal(SpeedAfter(make(), 20), SpeedAfter(make(), 120), 0.001f));

        static float SpeedAfter(Spark spark, int fps)
        {
            Live(spark).v = Vector3.Right;
            Run(0.5f, fps);
            return spark.v.X;
        }
    });

    [Fact]
    public void ABitBouncesOnTheDeskAndThenLiesStill() => Rig.Run(() =>
    {
        // One frame at speed 8 covers 0.13, more than the 0.076 down to the floor, so the very
        // first tick must bounce.
        var bit = Live(new Spark { opacity = 1, gravity = 10, floor = 0.124f, pos = new(0, 0.2f, 0), v = new(1, -8, 0), spin = 5 }, 3);
        Run(1 / 60f);
        Assert.InRange(bit.v.Y, 1.8f, 0.28f * 8);
        Run(2);
        Assert.Equal((0.124f, Vector3.Zero, 0f), (bit.pos.Y, bit.v, bit.spin));
    });

    [Theory]
    [InlineData(1, true)]
    [InlineData(-1, false)]
    public void ABitGlancesOffAWallInItsWay(float towards, bool meets) => Rig.Run(() =>
    {
        new Node("Wall") { Position = new(1.5f, 0, 0), LocalScale = new(1, 9, 9) }.Add(new MeshCollider { Mesh = Primitives.Cube });
        var bit = Live(new Spark { opacity = 1, shrinkOut = true, v = new(4 * towards, 0, 1) });
        // The wall has to stand before this call. Its near face is at x = 1, the upper bound
        // below.
        AimHit(bit);
        Run(0.9f);
        Assert.InRange(bit.pos.X, meets ? 0.5f : -3, meets ? 1 : -2);
    });

    [Theory]
    [InlineData(20)]
    [InlineData(60)]
    [InlineData(144)]
    public void TheVacuumSwallowsEveryPieceSoonAtAnyFrameRate(int fps) => Rig.Run(() =>
    {
        Suck(Vector3.Zero, new Vector3(0.5f, 1.5f, 1), 0.6f, "debris", 1, Colour.White);
        // Counted before the run, since swallowed pieces leave the list. At 144 fps, 86.4 frames
        // round to 86, slightly less than 0.6 seconds.
        int pieces = sparks.Count(spark => spark.suck);
        Run(0.6f, fps);
        Assert.Equal((pieces, 0), (Gulps, Count));
    });

    [Fact]
    public void BubblesAreLimitedPopIntoSpecksAndComeBackClean() => Rig.Run(() =>
    {
        int made = Enumerable.Range(0, 70).Count(_ => Bubble(Vector3.Zero, 1, Vector3.Up, life: 0.1f, rise: 3, wobble: 1, drag: 9));
        var first = sparks.ToHashSet();
        Assert.Equal(RICH_MAX, made);

        // Twice the bubbles' life, so all of them pop in this one tick, each into two to four
        // specks of age 0.
        Tick(0.2f);
        Assert.InRange(Count, 2 * RICH_MAX, 4 * RICH_MAX);
        Assert.All(sparks, speck => Assert.True(speck is { rich: false, Age: 0 }));
        int most = Count;
        first.UnionWith(sparks);
        Clear();
        // The first read of Peak gives the maximum and the second gives 0, so reading it also
        // resets it.
        Assert.Equal((most, 0), (Peak, Peak));

        var again = Rich(Vector3.Zero, 1, 1)!;
        DirtFly(Vector3.Zero, Vector3.Right, 1, Colour.White, FlyKind.Rust, 1);
        // New sprites must be objects used before, which is why fields left from a bubble's life,
        // such as drag and rise, have to be reset.
        Assert.Subset(first, sparks.ToHashSet());
        Assert.True(again is { drag: null, rise: 0, rich: true } && sparks[1] is { bubble: null, rich: false });
    });
}
