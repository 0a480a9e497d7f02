namespace Velmora.Look;

/// <summary>
/// The marks that show what is wrong with a broken part: those of the device's damage file, or else one that is cut from the part's
/// own surface. They hang under the part's node until it is mended.
/// </summary>
public static partial class Damage
{
    /// <summary>Every mark's name begins with it, by which those who gather a part's own meshes leave marks out.</summary>
    public const string Prefix = "damage";

    static List<Asset> made = [];
    static bool quiet;

    static Damage()
    {
        DamageArt.AddPainters();
        App.Stopped += () =>
        {
            Clear();
            ForgetTextures();
        };
    }

    /// <summary>The marks that the plan's repairs ask for, by part id; null without any.</summary>
    public static Dictionary<string, Pick>? PicksOf(LevelPlan.Entry? plan)
    {
        Dictionary<string, Pick>? picks = null;
        foreach (var task in plan?.tasks ?? [])
        {
            if (task is { part.Length: > 0, game.Length: > 0 })
                (picks ??= [])[task.part] = new Pick(task.dmgKind, task.dmgTex, task.dmgScale > 0 ? task.dmgScale : 1, task.game);
        }
        return picks;
    }

    /// <summary>Frees the last job's marks and gives the number of new ones. A file that can't be read lists no part.</summary>
    public static int Add(string key, Dictionary<string, Node> broken, Dictionary<string, Pick>? picks)
    {
        Clear();
        asked.Clear();
        int count = broken.Count == 0 ? 0 : Mark(key, broken, picks);
        if (!quiet)
            ForgetUnasked();
        return count;
    }

    static int Mark(string key, Dictionary<string, Node> broken, Dictionary<string, Pick>? picks)
    {
        var listed = ReadParts(key, id => broken.GetValueOrDefault(id).Exists());
        if (listed == null && picks is not { Count: > 0 })
            Warn($"[damage] no marks for {key}: neither a damage file nor picks in its plan");

        int count = 0;
        foreach (var part in listed ?? [])
        {
            float phase = Chance.Value * 6;
            foreach (var (k, mesh) in part.Meshes.Index())
                count += Build(mesh, broken[part.Id], part.Kind, k, phase, picks?.GetValueOrDefault(part.Id)) == null ? 0 : 1;
        }
        foreach (var (id, node) in broken)
        {
            if (node.Exists() && listed?.Exists(part => part.Id == id && !part.Cut) != true && picks?.GetValueOrDefault(id) is { } pick)
                count += Generate(id, node, pick);
        }
        return count;
    }

    /// <summary>As <see cref="Add"/>, beside the job's own marks and without warnings; <paramref name="into"/> owns what is made.</summary>
    public static int Show(string key, Dictionary<string, Node> broken, Dictionary<string, Pick>? picks, List<Asset> into)
    {
        var before = (made, quiet);
        (made, quiet) = (into, true);
        try
        {
            return Add(key, broken, picks);
        }
        finally
        {
            (made, quiet) = before;
        }
    }

    public static void Clear()
    {
        made.ForEach(LookUtil.Kill);
        made.Clear();
    }

    public static void Remove(Node? obj)
    {
        if (!obj.Exists())
            return;
        foreach (var mark in obj.Children.Where(IsMark).ToList())
        {
            mark.Active = false;
            mark.Destroy();
        }
    }

    public static bool IsMark(Node node) => node.Name.StartsWith(Prefix, StringComparison.Ordinal);

    /// <summary>What hangs on a part, such as a knot or a loose wire. Only a hand's rays meet it.</summary>
    public static RaySnapshot Hanging(Node part) =>
        Rays.Snapshot(part.Children.Where(IsMark).Select(static mark => mark.Get<MeshCollider>()).OfType<MeshCollider>(), forWorker: false);

    /// <summary>One mark under a part; null when the entry has no triangle.</summary>
    public static Node? Build(MeshEntry m, Node obj, string kind, int k, float ph, Pick? pick)
    {
        if (m.Positions is not { Length: >= 9 })
            return null;
        var mesh = MeshOf(m, pick?.PictureScale ?? 1);
        mesh.Name = $"{Prefix} {kind} {k}";
        made.Add(mesh);
        var mark = new Node(mesh.Name, obj)
        {
            Layer = obj.Layer,
            LocalPosition = Maths.Mirror(m.Position),
            LocalRotation = Maths.Mirror(m.Rotation).Normalised,
            LocalScale = m.Scale,
        };

        var renderer = mark.Add(new MeshRenderer { Mesh = mesh, ReceivesShadows = false });
        renderer.Shadows = m.Decal == null ? ShadowCasting.On : ShadowCasting.Off;
        renderer.Material = m.Decal == null ? SolidMaterial(m.Solid) : DressDecal(mark, mesh, Choose(m.Decal, obj, kind, k, pick), k, ph);
        made.Add(renderer.Material);
        if (m.Decal == null)
            mark.Add(new MeshCollider { Mesh = mesh, Enabled = false });
        return mark;
    }

    static Mesh MeshOf(MeshEntry entry, float pictureScale)
    {
        int count = entry.Positions!.Length / 3;
        var mesh = new Mesh();
        mesh.SetPositions(Mirrored(entry.Positions));
        if (entry.Uvs is { } uvs)
        {
            Vector2 middle = new(0.5f);
            mesh.SetUvs(0, [.. Enumerable.Range(0, count).Select(i => (new Vector2(uvs.AsSpan(2 * i)) - middle) / pictureScale + middle)]);
        }

        // Mirroring turns every triangle over.
        int[] corners = entry.Indices is { Length: > 0 } given ? given[..(given.Length / 3 * 3)] : [.. Enumerable.Range(0, count / 3 * 3)];
        for (int i = 0; i < corners.Length; i += 3)
            (corners[i + 1], corners[i + 2]) = (corners[i + 2], corners[i + 1]);
        mesh.SetIndices(corners);
        if (entry.Normals is { } normals)
            mesh.SetNormals(Mirrored(normals));
        else
            mesh.ComputeNormals();
        return mesh;

        Vector3[] Mirrored(float[] numbers) =>
            [.. Enumerable.Range(0, count).Select(i => Maths.Mirror(new Vector3(numbers.AsSpan(3 * i))))];
    }

    /// <summary>The plan's kind and picture go before the file's.</summary>
    static (Decal Decal, Look? Picture) Choose(Decal decal, Node part, string partKind, int k, Pick? pick)
    {
        string fileKind = decal.Kind ?? partKind, kind = pick?.KindOr(fileKind) ?? fileKind;
        decal = kind == fileKind ? decal with { Kind = kind } : Decal.Of(kind);
        if (string.IsNullOrEmpty(pick?.tex))
            return (decal, null);
        if (DamageTex.Load(kind, pick.tex) is not { } map)
        {
            if (k == 0)
                Warn($"[damage] {part.Name}: no texture \"{pick.tex}\" in the {kind} library "
                    + $"(Resources/Damage/Tex/{kind}): the kind's own");
            return (decal, null);
        }
        var picture = new Look(map, DamageTex.Bump(kind, pick.tex), DamageTex.Ember(kind, pick.tex));
        float bump = decal.Bump == 0 && picture.bump != null ? DamageTex.Surface(kind).Bump : decal.Bump;
        return (decal with { Ember = picture.ember != null, Bump = bump }, picture);
    }

    static void Warn(string text)
    {
        if (!quiet)
            Log.WarnOnce(text);
    }

    /// <summary>What a level's plan asks for one broken part.</summary>
    /// <param name="tex">A picture of the library.</param>
    /// <param name="game">The puzzle that mends the part.</param>
    public sealed record Pick(string? kind = null, string? tex = null, float scale = 1, string? game = null)
    {
        public float PictureScale => scale > 0 ? Maths.Clamp(scale, 0.3f, 1.6f) : 1;

        /// <summary>The kind that it names; else the given one, unless only another kind's library has its picture.</summary>
        public string KindOr(string usual) =>
            DamageTex.Known(kind) ? kind : DamageTex.Load(usual, tex) != null ? usual : DamageTex.FindKind(tex) ?? usual;
    }
}
