namespace Velmora.Look;

// How much of the wear that a mesh was dealt it still shows.
public static partial class DeviceLook
{
    static readonly Dictionary<Mesh, Dealt> dealt = [];
    static readonly Dictionary<Material, (Colour Colour, float Roughness)> unaged = [];
    static readonly List<MeshRenderer> found = [];

    /// <param name="k">1 as dealt, 0 as new.</param>
    public static void SetWear(Node? obj, float k)
    {
        foreach (var renderer in WornUnder(obj))
            SetAmount(renderer.Mesh!, k);
    }

    public static void SetAmount(Mesh mesh, float k)
    {
        if (dealt.TryGetValue(mesh, out var full))
            dealt[mesh] = full with { nowAmount = k };
        Rescale(mesh, WearSet, full.baseAmount * k);
        Rescale(mesh, AgeSet, full.baseOld * k);
    }

    /// <summary>That of its most worn mesh; 0 for a thing without worn meshes.</summary>
    public static float WearLeft(Node? obj)
    {
        float most = 0;
        foreach (var renderer in WornUnder(obj))
            most = MathF.Max(most, dealt[renderer.Mesh!].nowAmount);
        return most;
    }

    /// <summary>Fades from the wear that is left now, at 0, to none, at 1.</summary>
    public static Action<float> WearFader(Node? obj) => WearFader(obj, except: []);

    /// <inheritdoc cref="WearFader(Node?)"/>
    /// <param name="except">These keep theirs, and so does whatever is drawn over them with the same mesh.</param>
    public static Action<float> WearFader(Node? obj, IEnumerable<MeshRenderer> except)
    {
        (Mesh Mesh, float From)[] fading =
        [
            .. WornUnder(obj).Select(renderer => renderer.Mesh!).Except(except.Select(renderer => renderer.Mesh!))
                .Select(mesh => (mesh, dealt[mesh].nowAmount)),
        ];
        return k =>
        {
            foreach (var (mesh, from) in fading)
            {
                if (mesh.Alive)
                    SetAmount(mesh, (1 - k) * from);
            }
        };
    }

    /// <summary>A mended part loses the tint of its fault, and its wear for good.</summary>
    public static void Renew(Node? obj)
    {
        foreach (var material in LookUtil.MaterialsUnder(obj))
        {
            if (!unaged.TryGetValue(material, out var finish))
                continue;
            material.Set(LookIds.BaseColor, finish.Colour);
            material.Set(LookIds.Roughness, finish.Roughness);
        }
        foreach (var renderer in WornUnder(obj))
            MakeNew(renderer.Mesh!);
    }

    /// <summary>A rebuilt mesh takes over the wear of the one that it replaces.</summary>
    public static void Remesh(Mesh? old, Mesh? fresh)
    {
        if (old != null && fresh != null && dealt.TryGetValue(old, out var wear))
            dealt[fresh] = wear;
    }

    /// <summary>A copy of a broken part's material is renewed like the one that it was made from.</summary>
    public static void Rematerial(Material? old, Material? fresh)
    {
        if (old != null && fresh != null && unaged.TryGetValue(old, out var finish))
            unaged[fresh] = finish;
    }

    /// <summary>Where the texture is white, in UV set 0, the wear is rubbed off.</summary>
    public static void SetWearWipe(Material? m, Texture? t) => m.IfAlive()?.Set(LookIds.WearWipe, t.IfAlive() ?? LookTextures.Black);

    /// <summary>The renderer's mesh, made the owner's to write: as it is when nobody else has it, else as a copy.</summary>
    public static Mesh Own(MeshRenderer mf, LookOwner owner)
    {
        var mesh = mf.Mesh ?? throw new ArgumentException("The renderer has no mesh.", nameof(mf));
        if (owner.meshes.Contains(mesh))
            return mesh;
        if (inPlace?.Remove(mesh) != true)
            mf.Mesh = mesh = mesh.Copy();
        owner.meshes.Add(mesh);
        return mesh;
    }

    public static void Forget(Mesh m) => dealt.Remove(m);

    public static void Prune()
    {
        DropDead(dealt);
        DropDead(unaged);
    }

    public static void DropDead<TKey, TValue>(Dictionary<TKey, TValue> d) where TKey : IAlive
    {
        foreach (var key in d.Keys)
        {
            if (!key.Alive)
                d.Remove(key);
        }
    }

    static void MakeNew(Mesh mesh)
    {
        dealt[mesh] = default;
        SetAmount(mesh, 0);
    }

    /// <summary>Good until the next call: wear is faded in every frame of a stroke, which must not allocate.</summary>
    static List<MeshRenderer> WornUnder(Node? obj)
    {
        found.Clear();
        obj.IfAlive()?.AddAllUnder(found, inactiveToo: true);
        found.RemoveAll(static renderer => renderer.Mesh is not { } mesh || !dealt.ContainsKey(mesh));
        return found;
    }

    static void Rescale(Mesh mesh, int set, float amount)
    {
        if (mesh.UvComponents(set) != 4 || mesh.Uvs<Vector4>(set)[0].W == amount)
            return;
        foreach (ref var vertex in mesh.EditUvs<Vector4>(set, 0, mesh.Uvs<Vector4>(set).Length))
            vertex.W = amount;
    }

    static void ForgetWear()
    {
        dealt.Clear();
        unaged.Clear();
        found.Clear();
    }

    /// <summary>The full wear and ageing of a mesh, and the share of both that it shows now.</summary>
    readonly record struct Dealt(float baseAmount, float baseOld, float nowAmount);
}
