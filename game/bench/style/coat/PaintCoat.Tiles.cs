namespace Velmora.Bench;

// The six sides of the box round a device, and where in the picture a point of the surface lies.
public sealed partial class PaintCoat
{
    /// <summary>The sides, in the device record's axes. Side s has tile s, behind its front tile s + 6, and behind that tile s + 12.</summary>
    public static readonly string[] SIDES = ["+y", "-y", "+x", "-x", "+z", "-z"];

    /// <summary>Tile t lies in column t % 3 and row t / 3.</summary>
    const int Tiles = 18;

    /// <summary>How much wider a tile is than the device, seen from its side. A larger one shows the paint more coarsely.</summary>
    const float TILE_PAD = 1.06f;

    static readonly Vector3[] SideDirs = [Vector3.UnitY, -Vector3.UnitY, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];
    static readonly Matrix4x4 Mirror = Matrix4x4.CreateScale(-1, 1, 1);

    /// <summary>The box round the device, and for the tiles of each axis' sides the share of them that a unit takes.</summary>
    Vector3 centre, extent = Vector3.One, invS = Vector3.One;

    /// <summary>From the world to the coat's space, which is the root's mirrored, and back.</summary>
    Matrix4x4 ToRoot => root.WorldToLocal * Mirror;
    Matrix4x4 FromRoot => Mirror * root.LocalToWorld;

    public static Vector3 FaceDir(string? f) => SideDirs[Array.IndexOf(SIDES, f) is >= 0 and var side ? side : 5];

    static int AxisOf(int side) => side < 2 ? 1 : side < 4 ? 0 : 2;

    /// <summary>The axes along which a side's tile runs.</summary>
    static (int u, int v) TileAxes(int side) => ((AxisOf(side) + 1) % 3, (AxisOf(side) + 2) % 3);

    /// <summary>The side that a surface with this normal looks to most. Its tile shows the surface.</summary>
    static int SideOf(Vector3 n)
    {
        int best = 0;
        for (int side = 1; side < SideDirs.Length; side++)
        {
            if (Vector3.Dot(SideDirs[side], n) > Vector3.Dot(SideDirs[best], n))
                best = side;
        }
        return best;
    }

    /// <summary>A point's place in a side's tiles, 0 to 1.</summary>
    Vector2 TileUV(int side, Vector3 p)
    {
        var (u, v) = TileAxes(side);
        return invS[AxisOf(side)] * new Vector2(p[u] - centre[u], p[v] - centre[v]) + new Vector2(0.5f);
    }

    Vector2 TileCorner(int tile) => T * new Vector2(tile % 3, tile / 3);

    /// <summary>A tile's place in texels of the picture.</summary>
    Vector2 InPicture(int tile, Vector2 uv) => TileCorner(tile) + T * uv;

    RectInt Whole(int tile) => new((int)TileCorner(tile).X, (int)TileCorner(tile).Y, T, T);

    Vector4 TexelAt(int tile, Vector2 uv)
    {
        var at = Vector2.Clamp(InPicture(tile, uv), Vector2.Zero, new Vector2(ctx.W - 1, ctx.H - 1));
        return ctx.img.Row((int)at.Y)[(int)at.X];
    }

    void SetBox()
    {
        var box = RootBox();
        if (box.Size == Vector3.Zero)
            return;
        (extent, centre, pushDue) = (box.Size, box.Centre, true);
        for (int axis = 0; axis < 3; axis++)
            invS[axis] = 1 / MathF.Max(0.0001f, TILE_PAD * MathF.Max(extent[(axis + 1) % 3], extent[(axis + 2) % 3]));
    }

    Bounds RootBox() => BoxOf(Shown(root).Where(renderer => !Clear(renderer.Material))) ?? default;

    Bounds? BoxOf(IEnumerable<MeshRenderer> renderers)
    {
        var box = Bounds.Empty;
        foreach (var renderer in renderers.Where(renderer => renderer.Mesh != null))
            box = box.With(renderer.Mesh!.Bounds.Transformed(renderer.Node.LocalToWorld * ToRoot));
        return box.IsEmpty ? null : box;
    }
}
