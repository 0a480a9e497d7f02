namespace Velmora.Bench;

/// <summary>The model of a hand tool, and how it is turned and bent just now. Angles are radians.</summary>
public sealed class ToolRig
{
    /// <summary>Its origin is the working end. It is moved, turned and scaled as a whole.</summary>
    public readonly Node outer;

    /// <summary>Leans into the stroke.</summary>
    public readonly Node inner;

    /// <summary>All that is drawn of it, outlines aside.</summary>
    public readonly List<MeshRenderer> body = [];

    /// <summary>The materials that go with it.</summary>
    public readonly List<Material> mats = [];

    /// <summary>The bristles, if it has any.</summary>
    public Node? tuft;

    /// <summary>What takes the colour of the paint.</summary>
    public MeshRenderer[] tip = [];

    /// <summary>Half the width of the end that touches the work, for a rig of size 1.</summary>
    public float hairHalf;

    public float yaw;
    public float innerX, innerZ, vInnerX, vInnerZ;
    public float tuftX, tuftZ, vTuftX, vTuftZ;
    public float tuftS = 1;

    /// <summary>The paint brush's smoothed stroke, in radii a second, and that spring's own speed.</summary>
    public Vector2 strokeV, strokeA;

    /// <param name="kind">Null for a skin.</param>
    public ToolRig(Node outer, ToolKind? kind)
    {
        (this.outer, inner, Kind) = (outer, outer.Children.Count > 0 ? outer.Children[0] : outer, kind);
        Show(false);
    }

    public ToolKind? Kind { get; }

    public bool visible => outer.Active;

    public Vector3 BodyCentre => BodyBox.Centre;

    /// <summary>Round what is drawn, in the world.</summary>
    public Bounds BodyBox
    {
        get
        {
            var box = Bounds.Empty;
            foreach (var shown in body)
                box = shown.Enabled ? box.With(shown.Bounds) : box;
            return box.IsEmpty ? box.With(outer.Position) : box;
        }
    }

    /// <summary>The stage's y under which nothing of the tool shows. The box round a slanted one reaches farther down.</summary>
    public float FootOnStage(BenchWorld world)
    {
        const int Sample = 150;
        float foot = float.MinValue;
        foreach (var shown in body)
        {
            if (!shown.Enabled || shown.Mesh is not { } mesh)
                continue;
            var points = mesh.Positions;
            var toWorld = shown.Node.LocalToWorld;
            for (int i = 0, step = Math.Max(1, points.Length / Sample); i < points.Length; i += step)
                foot = MathF.Max(foot, world.Project(Vector3.Transform(points[i], toWorld)).Y);
        }
        return foot == float.MinValue ? world.Project(outer.Position).Y : foot;
    }

    public void Show(bool on) => outer.Active = on;

    /// <summary>Recolours the meshes whose names begin so.</summary>
    public void Dress(string piece, Colour colour)
    {
        foreach (var material in body.Where(shown => shown.Node.Name.StartsWith(piece)).SelectMany(shown => shown.Materials))
            material?.Set(LookIds.BaseColor, colour);
    }

    /// <summary>A turn as the device files write it: about z, then y, then x, in their right-handed space.</summary>
    public static Quaternion Euler3(float x, float y, float z) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitX, x) * Quaternion.CreateFromAxisAngle(Vector3.UnitY, -y)
        * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -z);

    /// <summary>One exact step of a spring of rate w that comes to rest without swinging over.</summary>
    public static void Settle(ref float x, ref float v, float to, float w, float dt)
    {
        var (decay, gap) = (MathF.Exp(-w * dt), x - to);
        float drift = (v + w * gap) * dt;
        (x, v) = (to + decay * (gap + drift), decay * (v - w * drift));
    }
}
