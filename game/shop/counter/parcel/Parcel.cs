namespace Velmora.Shop;

/// <summary>A cardboard box, moved by two numbers: how far it is open, and how far it is tied or taped.</summary>
public sealed class Parcel(Node root)
{
    /// <param name="isL">One of the two long flaps that make the lid.</param>
    /// <param name="lift">How far it drops as it opens, in a model whose flaps have no axes.</param>
    public readonly record struct Flap(Node? node, int sign, bool isL, bool alongX, float hinge, float lift, Vector3 rest);

    /// <summary>A piece of twine that flies off.</summary>
    public readonly record struct Strip(Node? node, int side, float x, float z);

    public readonly Node root = root;

    /// <summary>Its height and its room inside, in the world.</summary>
    public float h, innerW, innerD;

    /// <summary>Width, height, the top of the lid and of the rim, in the model's units. The rim is 0 when the flaps have no axes.</summary>
    public float w, hh, lidTop, rim;

    public Flap[] flaps = [];
    public Strip[] strips = [];
    public Node? twine;
    public List<MeshRenderer> renderers = [];

    /// <summary>Those that throw a shadow while it is closed.</summary>
    public List<MeshRenderer> sides = [];

    public Light? glow;
    public float glowPower;

    /// <summary>None on a box that is tied with twine.</summary>
    public ParcelTape? tape;

    /// <summary>The meshes and materials that were made for this one parcel.</summary>
    internal readonly List<Asset> owned = [];

    public bool Visible
    {
        get => root is { Alive: true, Active: true };
        set => root.IfAlive()?.Active = value;
    }

    public void Place(Vector3 position, float size = 1, float turn = 0) =>
        (root.Position, root.Rotation, root.LocalScale) = (position, Maths.Euler(0, turn, 0), new Vector3(size));

    /// <summary>Lower by a share of its height, and wider by <paramref name="bulge"/> times that.</summary>
    public void Squash(float by, float bulge, float size = 1) =>
        root.LocalScale = new Vector3(1 + bulge * by, 1 - by, 1 + bulge * by) * size;

    public bool IsHitBy(Ray ray) => renderers.Exists(renderer => renderer.Active && renderer.Bounds.IsHitBy(ray, out _));

    /// <summary>
    /// An open one throws no shadow: what comes out is lit as if it lay on the mat, and flaps and walls would lay a hard band across it.
    /// </summary>
    public void Open(float k)
    {
        var shadows = k > 0 ? ShadowCasting.Off : ShadowCasting.On;
        if (sides.Exists(side => side.Shadows != shadows))
        {
            sides.ForEach(side => side.Shadows = shadows);
            PlanarShadows.Refresh();
            if (BenchGame.Instance is { } game)
                Dissolve.Around(game.World.PixelsOf(root));
        }
        if (glow.Exists())
            (glow.Intensity, glow.Enabled) = (Maths.Clamp01(k) * glowPower, k > 0.01f);
        float early = MathF.Min(1, 1.25f * k), late = Maths.InverseLerp(0.15f, 1, k);
        foreach (var flap in flaps)
        {
            if (!flap.node.Exists())
                continue;
            float swing = Ease.OutBack(flap.isL ? early : late);
            var (reach, aboutX, height) = (rim > 0, flap.isL) switch
            {
                (true, true) => (2.5f, flap.alongX, flap.rest.Y),
                (true, false) => (2.45f, flap.alongX, Maths.Lerp(flap.hinge, rim, swing / 0.35f)),
                (false, true) => (2.55f, false, flap.hinge - flap.lift * MathF.Min(1, swing)),
                (false, false) => (2.45f, true, flap.rest.Y),
            };
            flap.node.LocalRotation = Maths.AngleAxis(flap.sign * reach * swing * Maths.RadToDeg, aboutX ? Vector3.UnitX : Vector3.UnitZ);
            flap.node.LocalPosition = flap.rest with { Y = height };
        }
    }

    /// <summary>From 1, closed for the road, to 0, free.</summary>
    public void Tie(float k)
    {
        twine.IfAlive()?.Active = tape == null && k > 0.01f;
        if (tape != null)
        {
            tape.Tie(k);
            return;
        }
        foreach (var (i, strip) in strips.Index())
        {
            if (!strip.node.Exists())
                continue;
            float flown = Maths.Clamp01((1 - k) * (1.3f + 0.06f * i)), up = MathF.Sin(0.8f * MathF.PI * flown) * hh * 0.45f;
            strip.node.LocalRotation = Maths.Euler(0, 0, -strip.side * 2.2f * Ease.OutCubic(flown) * Maths.RadToDeg);
            strip.node.LocalPosition = new Vector3(-(strip.x + flown * strip.side * w * 0.25f), lidTop + up, strip.z);
            strip.node.LocalScale = new Vector3(MathF.Max(0.01f, 1 - Maths.InverseLerp(0.6f, 1, flown)));
        }
    }

    public void Kill()
    {
        Visible = false;
        Level.Kill(root);
        owned.ForEach(asset => asset.Destroy());
        owned.Clear();
    }
}
