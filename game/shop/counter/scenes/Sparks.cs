/*
 * Runs bursts of small short-lived quads. Sparkle adds them to one list, each with a node and
 * material of its own; Tick ages them, moves the living through Move and destroys the rest.
 * Nothing moves or ends unless Tick is called with the seconds that have passed.
 */
namespace Velmora.Shop;

/// <summary>The twinkles that fly from an opened parcel. They face the camera, and show through everything.</summary>
public sealed class Sparks(Node root, Camera camera)
{
    const float Drag = 0.955f;

    sealed class Spark
    {
        public required Node t;
        public required Material m;
        public Vector3 v;
        public float life, max, size, gravity, rot;
        public Colour col;
    }

    readonly List<Spark> sparks = [];
    Mesh? sparkMesh;

    public int Count => sparks.Count;

    /// <summary>
    /// A property, so each mention reads a new value: R * R below multiplies two separate readings
    /// and isn't a square.
    /// </summary>
    static float R => Chance.Value;

    public void Sparkle(Vector3 at, Colour color, int count, float spread)
    {
        var picture = CounterArt.Load("Counter/Tex/spark");
        sparkMesh ??= Counter.Quad(-0.5f, 0.5f, -0.5f, 0.5f);
        var pale = Colour.Lerp(color, Colour.White, 0.55f);
        for (int i = 0; i < count; i++)
        {
            // Each spark needs its own material, since Move fades it by its own age; mesh and
            // texture are shared.
            var material = new Material(Counter.CutShader)
            {
                Queue = RenderQueue.Overlay,
                Texture = picture,
                DepthTest = Comparison.Always,
                Colour = pale,
            };
            material.Set("_Gain", 2.2f);
            var node = Counter.Flat("spark", root, sparkMesh, material).Node;
            node.Position = at + new Vector3((R - 0.5f) * 1.2f, R * 0.4f, (R - 0.5f) * 1.2f) * spread;
            node.LocalScale = new Vector3(0.001f);
            float angle = MathF.Tau * R, speed = 5 + 11 * R, life = 0.9f + 0.9f * R;
            sparks.Add(new Spark
            {
                t = node,
                m = material,
                v = new Vector3(MathF.Cos(angle) * speed, 0.6f + 2.2f * R, MathF.Sin(angle) * speed) * MathF.Max(0.5f, 0.22f * spread),
                life = life,
                max = life,
                size = MathF.Max(0.6f, 0.25f * spread) * (0.75f * R * R + 0.18f),
                gravity = 1.2f * spread,
                rot = (R - 0.5f) * 0.5f,
                col = pale,
            });
        }
    }

    public void Tick(float d)
    {
        // Backwards, because RemoveAt shifts the later entries, which have been handled by then.
        for (int i = sparks.Count - 1; i >= 0; i--)
        {
            var spark = sparks[i];
            if ((spark.life -= d) > 0 && spark.t.Alive)
            {
                Move(spark, d);
                continue;
            }
            Level.Kill(spark.t);
            Level.Kill(spark.m);
            sparks.RemoveAt(i);
        }
    }

    void Move(Spark spark, float d)
    {
        spark.t.Position += spark.v * d;
        // Speed falls to 0.955 of itself per sixtieth of a second at whatever frame rate: for d =
        // 1/30 the factor is 0.955 squared, about 0.912.
        spark.v = spark.v * MathF.Pow(Drag, 60 * d) + Vector3.Down * spark.gravity * d;
        float age = 1 - spark.life / spark.max;
        // Grows from 0 to full size over the first 18% of its life, then shrinks to a quarter: at
        // age 0.59 it is 1 - 0.75 * 0.5 = 0.625.
        float grown = age < 0.18f ? age / 0.18f : 1 - 0.75f * (age - 0.18f) / 0.82f;
        spark.t.LocalScale = new Vector3(MathF.Max(0.001f, (1 + 0.12f * MathF.Sin(30 * age)) * spark.size * grown));
        spark.m.Colour = spark.col.WithAlpha(MathF.Min(1, 2.5f * (1 - age)));
        spark.rot += 0.6f * d;
        spark.t.Rotation = camera.Node.Rotation * Maths.Euler(0, 0, -spark.rot * Maths.RadToDeg);
    }
}
