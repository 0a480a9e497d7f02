namespace Velmora.Look;

/// <summary>
/// Every small effect in the world: sprites that face the camera, in one list. A spawner's <c>size</c> is a length in the world by
/// which it scales all its offsets, speeds and sprites, and colours are handed over in sRGB. Main thread only.
/// </summary>
public static partial class WorldFx
{
    /// <summary>The most foam bubbles that live at once.</summary>
    public const int RICH_MAX = 60;

    /// <summary>Notes, wisps and halos don't take the number of sprites above this.</summary>
    public const int FinaleCap = 120;

    /// <summary>Where falling bits come to rest: a hair above the desk.</summary>
    const float Floor = 0.124f;

    /// <summary>The tool in the player's hand, which is drawn again over the effects.</summary>
    public static readonly List<MeshRenderer> Over = [];

    /// <summary>Bits that the vacuum has swallowed; whoever reads it sets it back.</summary>
    public static int Gulps;

    /// <summary>Where the vacuum's mouth is while it runs: what it has caught follows it there.</summary>
    public static Vector3? Mouth;

    public static bool Batched = true;

    /// <summary>Nothing is drawn, but all goes on moving.</summary>
    public static bool Hidden;

    const int PoolSize = 256;

    internal static readonly List<Spark> sparks = new(PoolSize);
    static readonly List<Spark> born = [];
    static readonly Stack<Spark> pool = [];
    static int richCount, peak;
    static Camera? cam;

    static WorldFx()
    {
        FxSprites.Register();
        App.Stopped += Forget;
    }

    /// <summary>The one that was set, while it lives; else the main one.</summary>
    public static Camera? Camera
    {
        get => cam.IfAlive() ?? Engine.Camera.Main;
        set => cam = value;
    }

    public static int Count => sparks.Count;
    public static bool Sparkling => Count > 0;

    /// <summary>The cleaning tools have used up their share of sprites.</summary>
    public static bool CleanFull => Count >= DustQuality.Cap;

    /// <summary>The highest count since this was last read.</summary>
    public static int Peak
    {
        get
        {
            int highest = peak;
            peak = Count;
            return highest;
        }
    }

    /// <summary>A throw of the dice: 0 to 1, both ends included.</summary>
    public static float R => Chance.Value;

    /// <summary>A throw from -0.5 to 0.5.</summary>
    static float Off => R - 0.5f;

    static float AnyAngle => MathF.Tau * R;

    static Quaternion ViewRotation => Camera?.Node.Rotation ?? Quaternion.Identity;

    public static Colour Lin(Colour c) => c.Linear;

    public static Colour Hex(int h) => Colour.Hex(h);

    public static void Clear()
    {
        sparks.ForEach(pool.Push);
        sparks.Clear();
        born.Clear();
        richCount = 0;
    }

    /// <summary>The box round what shows under a node; a point at the node when nothing does.</summary>
    public static Bounds BoundsOf(Node t)
    {
        var box = t.ActiveInScene ? Enclose(Bounds.Empty, t) : Bounds.Empty;
        return box.IsEmpty ? new Bounds(t.Position, t.Position) : box;
    }

    static Bounds Enclose(Bounds box, Node node)
    {
        if (node.Get<MeshRenderer>() is { Enabled: true, Mesh: not null } renderer && node.Get<Decal>() == null)
            box = box.With(renderer.Bounds);
        foreach (var child in node.Children)
            box = child.Active ? Enclose(box, child) : box;
        return box;
    }

    static Spark Add(Spark spark, float life)
    {
        spark.life = spark.max = life;
        sparks.Add(spark);
        return spark;
    }

    /// <summary>A cloud, speck or drop in the puff's shape, turned any way. The colour is linear.</summary>
    static Spark Puff(Colour colour, float opacity, Vector3 pos, Vector3 v, float side, float life, float gravity = 0, float? grow = null)
    {
        var spark = Fresh(puffTex, colour, pos, opacity);
        (spark.opacity, spark.rotation, spark.v, spark.scale) = (opacity, AnyAngle, v, new Vector2(side));
        (spark.gravity, spark.grow) = (gravity, grow);
        return Add(spark, life);
    }

    static Spark Fresh(Texture? tex, Colour colour, Vector3 pos, float opacity = 0)
    {
        var spark = FromPool();
        (spark.tex, spark.color, spark.pos, spark.opacityNow) = (tex, colour, pos, opacity);
        return spark;
    }

    /// <summary>A tool throws sprites in every frame, and must allocate nothing.</summary>
    static void FillPool()
    {
        while (pool.Count < PoolSize)
            pool.Push(new Spark());
    }

    static Spark FromPool()
    {
        if (!pool.TryPop(out var spark))
            return new Spark();
        spark.Reset();
        return spark;
    }

    static Colour Bytes(int red, int green, int blue) => Lin(Colour.FromBytes(red, green, blue));

    static T AnyOf<T>(T[] choices) => choices[Chance.Below(choices.Length)];

    /// <summary>Anywhere in a level square of that side, at that height.</summary>
    static Vector3 Scatter(float side, float height) => new(Off * side, height, Off * side);

    static Vector3 Heading(float angle) => new(MathF.Cos(angle), 0, MathF.Sin(angle));

    /// <summary>The level direction of a stroke; any direction for one that goes straight down.</summary>
    static Vector3 Flat(Vector3 dir) => (dir.XZ.LengthSquared() < 1e-6f ? Scatter(1, 0) : dir with { Y = 0 }).Normalised;

    static void Forget()
    {
        Clear();
        pool.Clear();
        Over.Clear();
        (Gulps, Mouth, peak, Batched, Hidden, cam) = (0, null, 0, true, false, null);
        ForgetTextures();
        ForgetBatch();
    }
}
