namespace Velmora.Look;

/// <summary>Cats of light, as a lamp with such openings throws them on a flat thing behind it: one mesh, which sways a little.</summary>
public sealed class CatLight
{
    /// <summary>How fast they get fainter away from the lamp.</summary>
    const float Fades = 0.25f;

    const float SwayDegrees = 1.2f, Breath = 0.012f, Flicker = 0.05f;

    readonly Mesh mesh;
    readonly Material material;
    readonly Node swaying;
    readonly Vector3 light;
    float time, strength = -1;

    /// <param name="Right">From the lamp, as one sees it.</param>
    /// <param name="Tall">Below 0 for one that looks the other way.</param>
    /// <param name="Lean">Degrees to the right.</param>
    public readonly record struct Cat(float Right, float Up, float Tall, float Lean = 0);

    /// <param name="parent">They stand along its y, and look to the side from which they are seen, along its z.</param>
    public CatLight(Node parent, IReadOnlyList<Cat> cats, Colour colour)
    {
        mesh = new Mesh("cats of light");
        mesh.SetPositions([.. cats.SelectMany(Corners)]);
        mesh.SetUvs(0, [.. cats.SelectMany(static _ => (Vector2[])[new(0, 0), new(1, 0), new(1, 1), new(0, 1)])]);
        mesh.SetColours([.. cats.SelectMany(static cat => Corners(cat).Select(at => Colour.White.WithAlpha(Faint(cat, at))))]);
        mesh.SetIndices([.. cats.SelectMany(static (_, i) => (int[])[4 * i, 4 * i + 1, 4 * i + 2, 4 * i, 4 * i + 2, 4 * i + 3])]);
        material = new Material("Sprites/Default")
        {
            Name = mesh.Name,
            Texture = WorldFx.CatTex,
            Queue = 2900,
            Blend = new Blend(BlendFactor.SourceAlpha, BlendFactor.One),
        };
        light = colour.Linear.Rgb;
        Node = new Node(mesh.Name, parent);
        swaying = new Node("swaying", Node) { Layer = parent.Layer };
        swaying.Add(new MeshRenderer(mesh, material) { Shadows = ShadowCasting.Off, ReceivesShadows = false });
        Shine(0);
    }

    public Node Node { get; }

    /// <summary>How strong they are; at 0 nothing is drawn.</summary>
    public void Shine(float by)
    {
        if (by == strength || !Node.Alive)
            return;
        strength = by;
        Node.Active = by > 0;
        Pose();
    }

    public void Sway(float dt)
    {
        if (strength <= 0 || !Node.Alive)
            return;
        time += dt;
        Pose();
    }

    public void Destroy()
    {
        Node.IfAlive()?.Destroy();
        mesh.Destroy();
        material.Destroy();
    }

    void Pose()
    {
        float swing = MathF.Sin(1.3f * time) + 0.4f * MathF.Sin(2.9f * time), flare = MathF.Sin(7.1f * time) * MathF.Sin(3.7f * time);
        swaying.LocalRotation = Maths.Euler(0, 0, SwayDegrees * swing);
        swaying.LocalScale = new Vector3(1 + Breath * MathF.Sin(1.9f * time));
        material.Colour = Colour.From(light * (strength * (1 + Flicker * flare))).Srgb;
    }

    static float Faint(Cat cat, Vector3 at) => 1 / (1 + Fades * at.Length() / MathF.Abs(cat.Tall));

    static IEnumerable<Vector3> Corners(Cat cat)
    {
        float half = MathF.Abs(cat.Tall) / 2;
        var turn = Maths.Euler(0, 0, cat.Lean);
        foreach (var (x, y) in ((float, float)[])[(-1, -1), (1, -1), (1, 1), (-1, 1)])
            yield return new Vector3(-cat.Right, cat.Up, 0) + Vector3.Transform(new Vector3(-x * cat.Tall / 2, y * half, 0), turn);
    }
}
