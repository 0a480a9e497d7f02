using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Finds the shares of the picture in which something, or its shadow, has moved or changed its look since the last.</summary>
sealed class Restless
{
    /// <summary>Of the soft edge of a shadow.</summary>
    const float Blur = 0.02f;

    readonly Dictionary<(int Renderer, int Slot), Known> known = [];
    Matrix4x4 view;
    int picture;

    public List<Rect> Moved { get; } = [];

    /// <summary>Without moving, as a lamp does that flickers, or a thing over which a gleam passes.</summary>
    public List<Rect> Changed { get; } = [];

    /// <summary>Where added light, such as a gleam, has come or gone. What covers something, as a sticker does, counts as moved.</summary>
    public List<Rect> Switched { get; } = [];

    public bool Any => Moved.Count + Changed.Count > 0;

    /// <summary>
    /// How much of the picture, at most, can't keep its edges. What only changes its look keeps them, be it as large as a device that
    /// takes on colour; but not beside something that moves, which would have its light begin anew in every frame.
    /// </summary>
    public float Area => AreaOf(Moved) + AreaBesideMoved(Switched) + (Moved.Count == 0 ? 0 : AreaBesideMoved(Changed));

    public void Look(DrawList list, in Matrix4x4 worldToClip)
    {
        picture++;
        bool isSeenAnew = worldToClip != view;
        view = worldToClip;
        Moved.Clear();
        Changed.Clear();
        Switched.Clear();
        foreach (var item in list.Seen)
        {
            if (item.Renderer.Mesh is not { } mesh)
                continue;
            int pose = HashCode.Combine(
                mesh.Id, mesh.Version, item.Renderer.Node.LocalToWorld, item.Renderer.Lowering, item.Renderer.Pictures);
            var look = new HashCode();
            look.Add(item.Renderer.ShadowDepth);
            item.Material.AddState(ref look);
            item.Renderer.OwnValues?.AddState(ref look);

            bool isBlended = item.Queue > RenderQueue.LastOpaque, isLight = isBlended && item.Material.Blend.Target == BlendFactor.One;
            ref var last = ref CollectionsMarshal.GetValueRefOrAddDefault(known, (item.Renderer.Id, item.Slot), out bool isKnown);
            var now = new Known(pose, look.ToHashCode(), isLight, item.Bounds.Centre, last.Share, last.Shadow, picture);
            if (isSeenAnew || now.Pose != last.Pose)
            {
                var shadow = isBlended ? item.Bounds : ShadowOf(item, list.Sun);
                now = now with { Share = Projection.ShareOf(item.Bounds, worldToClip), Shadow = Projection.ShareOf(shadow, worldToClip) };
            }
            bool moved = now.Pose != last.Pose, spins = isKnown && Spins(item.Bounds, last.Centre);
            if (isKnown && moved)
                NoteMoved(last, spins);
            if (!isKnown && isLight)
                Add(Switched, now.Share);
            else if (moved)
                NoteMoved(now, spins);
            else if (now.Look != last.Look)
                Add(Changed, now.Share);
            last = now;
        }
        foreach (var (thing, last) in known)
        {
            if (last.Picture == picture)
                continue;
            if (last.IsLight)
                Add(Switched, last.Share);
            else
                NoteMoved(last, spins: false);
            known.Remove(thing);
        }
    }

    /// <summary>Where it lies on the floor, lit as it is.</summary>
    static Bounds ShadowOf(in DrawList.Item item, Light? sun)
    {
        var toSun = -sun?.Node.Forward ?? Vector3.Up;
        var lit = item.Renderer.IsLowered ? item.Bounds.Transformed(item.Renderer.WorldToLit) : item.Bounds;
        var shadow = Bounds.Empty;
        for (int corner = 0; corner < 8; corner++)
            shadow = shadow.With(lit.Corner(corner) - toSun * (Math.Max(lit.Corner(corner).Y, 0) / Math.Max(toSun.Y, 0.2f)));
        return shadow;
    }

    /// <summary>As a fan does: what it shades stays as good as the same.</summary>
    static bool Spins(in Bounds bounds, Vector3 before) => Vector3.Distance(bounds.Centre, before) < 0.005f * bounds.Size.Length();

    void NoteMoved(in Known thing, bool spins) => Add(Moved, (spins ? thing.Share : thing.Share.With(thing.Shadow)).Grown(Blur));

    static float AreaOf(List<Rect> shares)
    {
        float area = 0;
        foreach (var share in shares)
            area += share.Width * share.Height;
        return area;
    }

    /// <summary>A light that passes over a thing, as once it is clean, comes and goes where that changes: none of it counts twice.</summary>
    float AreaBesideMoved(List<Rect> shares)
    {
        float area = AreaOf(shares);
        foreach (var share in shares)
        {
            foreach (var moved in Moved)
            {
                var both = share.Within(moved);
                area -= both.Width * both.Height;
            }
        }
        return area;
    }

    /// <summary>What overlaps becomes one.</summary>
    public static void Add(List<Rect> shares, Rect share)
    {
        for (int i = shares.Count - 1; i >= 0; i--)
        {
            if (!shares[i].Overlaps(share))
                continue;
            share = share.With(shares[i]);
            shares.RemoveAt(i);
        }
        shares.Add(share);
    }

    readonly record struct Known(int Pose, int Look, bool IsLight, Vector3 Centre, Rect Share, Rect Shadow, int Picture);
}
