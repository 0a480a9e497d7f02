namespace Velmora.Bench;

/// <summary>
/// The new finish on a worn part: a small grid of levels in wear space, which the device shader reads. 0 is the worn surface, 0.5 is
/// sanded, 1 a full coat. A cell keeps a level for each corner of a tetrahedron, so that the two sides of a thin wall stay apart.
/// </summary>
public sealed partial class RefinishCoat : IDisposable
{
    public const int MAXN = 36;

    const float R3 = 0.57735f;
    const int Channels = 4;

    /// <summary>With fewer points in view than this, all of them are counted.</summary>
    const int FewestInView = 12;

    public static readonly PropertyId MapId = "_CoatMap", BoxId = "_CoatBox", InvId = "_CoatInv", KId = "_CoatK";
    public static readonly Vector3[] Tetra = [new(R3, R3, R3), new(R3, -R3, -R3), new(-R3, R3, -R3), new(-R3, -R3, R3)];

    public readonly Kind kind;

    /// <summary>The old finish must be sanded off first.</summary>
    public readonly bool sand;

    public readonly Colour tint;

    readonly Node root;
    readonly List<Material> mats;
    readonly List<MeshCollider> colliders;
    readonly Texture tex;
    readonly int nx, ny, nz;
    readonly Vector3 lo, size, inv;
    byte[] buf;
    bool dirty = true, sandLook;
    float hint, wet = 1;

    /// <param name="targets">The materials that show the coat.</param>
    /// <param name="own">The part's colliders: what they shut in is not measured.</param>
    public RefinishCoat(
        Node root, Kind kind, bool sand, Colour tint, IEnumerable<Material> targets, IEnumerable<MeshCollider> own, int seed)
    {
        (this.root, this.kind, this.sand, this.tint, mats, sandLook) = (root, kind, sand, tint, [.. targets], sand);
        var coated = root.AllUnder<MeshRenderer>(inactiveToo: true).FindAll(shown => CoatedSubmeshes(shown).Any());
        var box = Bounds.Empty;
        foreach (var shown in coated)
        {
            foreach (var place in shown.Mesh!.Uvs<Vector4>(PlaceSet))
                box = box.With(place.AsVector3());
        }
        if (box.IsEmpty)
            box = new Bounds(Vector3.Zero, Vector3.One);

        float cell = MathF.Max(box.Size.Largest, 0.0001f) / (MAXN - 3);
        (lo, size) = (box.Min - new Vector3(1.5f * cell), box.Size + new Vector3(3 * cell));
        (nx, ny, nz) = (CellsIn(size.X), CellsIn(size.Y), CellsIn(size.Z));
        inv = Vector3.One / Vector3.Max(size, new Vector3(0.00001f));
        buf = new byte[Channels * nx * ny * nz];
        Array.Fill(buf, sand ? (byte)0 : Colour.ToByte(0.5f));
        tex = new Texture(TextureShape.Volume, nx, ny, nz, TextureFormat.Rgba8) { Name = "refinish coat", Wrap = TextureWrap.Clamp };
        colliders = [.. own];
        Sampling(coated, seed);
        Flush();

        int CellsIn(float length) => float.IsFinite(length / cell) ? (int)Maths.Clamp(MathF.Ceiling(length / cell), 4, MAXN) : 4;
    }

    public enum Kind { Paint, Plastic, Varnish }

    /// <summary>It is finished: the grid is gone, and the whole part shows the new finish.</summary>
    public bool Full { get; private set; }

    Vector3 Cells => new(nx, ny, nz);

    public void Bind()
    {
        float roughness = kind switch { Kind.Paint => 0.2f, Kind.Plastic => 0.26f, _ => 0.14f };
        foreach (var material in mats)
        {
            if (!material.Alive)
                continue;
            material.Set(MapId, Full ? null : tex);
            material.Set(BoxId, new Vector4(lo, Full ? 2 : 1));
            material.Set(InvId, new Vector4(inv, wet));
            material.Set(KId, new Vector4(sandLook ? 1 : 0, kind == Kind.Varnish ? 1 : 0, roughness, hint));
        }
    }

    /// <summary>Takes in the copies that have been made of its materials, as a layer of dirt makes them.</summary>
    public void AdoptCopies()
    {
        mats.AddRange([.. LookUtil.MaterialsUnder(root).Where(material => material.GetTexture(MapId) == tex).Except(mats)]);
        Bind();
    }

    /// <summary>How strongly what is still to be sanded is lit; below 0, how plainly what is still to be sprayed is hatched.</summary>
    public void SetHint(float k)
    {
        if (MathF.Abs(k - hint) < 0.01f)
            return;
        hint = k;
        Bind();
    }

    public void SetWet(float k)
    {
        wet = Maths.Clamp01(k);
        Bind();
    }

    public void SandLook(bool on)
    {
        sandLook = on;
        Bind();
    }

    /// <summary>The grid as a picture, layer under layer, as it is now; whoever calls that encodes it, on any thread.</summary>
    public Func<byte[]> LevelsPng()
    {
        var picture = new Texture(nx, ny * nz, TextureFormat.Rgba8) { Name = "coat levels" };
        picture.Write<byte>(buf);
        var png = picture.PngOfNow();
        picture.Destroy();
        return png;
    }

    /// <summary>A picture that doesn't fit changes nothing.</summary>
    public void RecallLevels(byte[]? png)
    {
        if (png == null || Texture.TryDecode(png, srgb: false) is not { } picture)
            return;
        if (picture.Pixels.Length == buf.Length)
            picture.Pixels.CopyTo(buf);
        picture.Destroy();
        dirty = true;
        Flush();
    }

    public void SetFull()
    {
        (Full, buf) = (true, []);
        Bind();
        tex.Destroy();
    }

    /// <summary>Lets the picture catch up with the grid.</summary>
    public void Flush()
    {
        if (!dirty || !tex.Alive)
            return;
        dirty = false;
        tex.Write<byte>(buf);
    }

    /// <summary>A finished coat stays on its part; any other gives way to the worn look.</summary>
    public void Dispose()
    {
        tex.Destroy();
        foreach (var material in mats.Where(material => material.Alive && !Full))
            material.Set(BoxId, Vector4.Zero);
    }

    /// <summary>Raises the cells round a point, up to <paramref name="cap"/>, and says by how much in all.</summary>
    public float Stamp(Vector3 wp, Vector3 wn, float radius, float amount, float cap)
    {
        if (!(amount > 0 && radius > 0) || Full)
            return 0;
        var (weights, most, added) = (Weights(wn, stamp: true), Colour.ToByte(cap), 0f);
        var first = Vector3.Max(Vector3.Round(CellOf(wp - new Vector3(radius)), MidpointRounding.ToNegativeInfinity), Vector3.Zero);
        var last = Vector3.Min(Vector3.Round(CellOf(wp + new Vector3(radius)), MidpointRounding.ToPositiveInfinity), Cells - Vector3.One);
        for (int z = (int)first.Z; z <= last.Z; z++)
        {
            for (int y = (int)first.Y; y <= last.Y; y++)
            {
                for (int x = (int)first.X; x <= last.X; x++)
                {
                    var centre = lo + size * new Vector3(x + 0.5f, y + 0.5f, z + 0.5f) / Cells;
                    float inside = 1 - Vector3.DistanceSquared(centre, wp) / (radius * radius);
                    if (inside <= 0)
                        continue;
                    int at = IndexOf(x, y, z);
                    for (int i = 0; i < Channels; i++)
                        buf[at + i] = Add(buf[at + i], weights[i] * inside * inside * amount, most, ref added);
                }
            }
        }
        dirty |= added > 0;
        return added;
    }

    /// <summary>How much of each channel a surface with this normal writes, or reads.</summary>
    public static Vector4 Weights(Vector3 n, bool stamp)
    {
        var facing = new Vector4(Vector3.Dot(n, Tetra[0]), Vector3.Dot(n, Tetra[1]), Vector3.Dot(n, Tetra[2]), Vector3.Dot(n, Tetra[3]));
        facing = Vector4.Max(facing, Vector4.Zero);
        float most = MathF.Max(MathF.Max(facing.AsVector3().Largest, facing.W), 0.0001f);
        return stamp ? Vector4.Min(facing / most * 1.6f, Vector4.One) : facing * facing;
    }

    /// <summary>However little is added, it is a step at least.</summary>
    public static byte Add(byte v, float a, int cap, ref float added)
    {
        if (a <= 0 || v >= cap)
            return v;
        byte raised = (byte)MathF.Min(cap, v + MathF.Ceiling(a * 255));
        added += (raised - v) / 255f;
        return raised;
    }

    public float LevelAt(Vector3 wp, Vector3 wn)
    {
        if (Full)
            return 1;
        var weights = Weights(wn, stamp: false);
        if (Vector4.Sum(weights) is not (> 0.00001f and var all))
            return 0;
        var place = Vector3.Clamp(CellOf(wp), Vector3.Zero, Cells - Vector3.One);
        var first = Vector3.Min(Vector3.Truncate(place), Cells - new Vector3(2));
        float sum = 0f;
        for (int corner = 0; corner < 8; corner++)
        {
            var cell = first + new Vector3(corner & 1, corner >> 1 & 1, corner >> 2);
            var share = Vector3.One - Vector3.Abs(place - cell);
            int at = IndexOf((int)cell.X, (int)cell.Y, (int)cell.Z);
            sum += share.X * share.Y * share.Z * Vector4.Dot(weights, new Vector4(buf[at], buf[at + 1], buf[at + 2], buf[at + 3]));
        }
        return sum / all / 255;
    }

    /// <summary>The share of what faces the camera that is covered at least to this level.</summary>
    /// <param name="inSight">Leaves out what the part itself hides, which costs a ray a point.</param>
    public float Coverage(Camera? camera, float level, bool inSight = false)
    {
        if (Full || !camera.Exists())
            return Coverage(level);
        var (visible, covered, eye) = (0, 0, camera.Node.Position);
        foreach (var point in pts)
        {
            if (!point.t.Alive || Vector3.Dot(point.WorldNormal, (eye - point.World).Normalised) < 0.2f)
                continue;
            if (inSight && Blocked(new Ray(eye, (point.World - eye).Normalised), colliders, 0.998f * Vector3.Distance(eye, point.World)))
                continue;
            visible++;
            covered += LevelAt(point.wp, point.wn) >= level ? 1 : 0;
        }
        return visible == 0 && inSight ? 1 : visible >= FewestInView || inSight ? (float)covered / visible : Coverage(level);
    }

    public float Coverage(float level)
    {
        int covered = 0;
        foreach (var point in pts)
            covered += LevelAt(point.wp, point.wn) >= level ? 1 : 0;
        return pts.Count == 0 ? 1 : (float)covered / pts.Count;
    }

    /// <summary>Raises every cell by the share <paramref name="k"/> of what it lacks to that level.</summary>
    public void RaiseAll(float level, float k)
    {
        Span<byte> raised = stackalloc byte[256];
        for (int v = 0; v < raised.Length; v++)
            raised[v] = Up((byte)v, Colour.ToByte(level), k);
        foreach (ref byte cell in buf.AsSpan())
            cell = raised[cell];
        dirty = true;
    }

    public static byte Up(byte v, int to, float k) => v >= to ? v : (byte)Math.Min(Maths.RoundEven(v + Maths.Clamp01(k) * (to - v)), 255);

    /// <summary>Some points in the world, from all over the part, that are still below a level.</summary>
    public List<Vector3> Below(float level, int max)
    {
        List<Vector3> below = [];
        for (int j = 0; j < pts.Count && below.Count < max && !Full; j += Math.Max(1, pts.Count / 97))
        {
            var point = pts[j * 37 % pts.Count];
            if (point.t.Alive && LevelAt(point.wp, point.wn) < level)
                below.Add(point.World);
        }
        return below;
    }

    Vector3 CellOf(Vector3 wp) => (wp - lo) * inv * Cells - new Vector3(0.5f);

    int IndexOf(int x, int y, int z) => Channels * (x + nx * (y + ny * z));
}
