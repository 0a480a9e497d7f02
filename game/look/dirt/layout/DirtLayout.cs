namespace Velmora.Look;

/// <summary>
/// Gives every face of a part's dirty meshes a place of its own on the layer. The meshes are swapped for copies whose faces share
/// no vertices; UV set 0 of those becomes the layout, and the picture's own coordinates move to set 4.
/// </summary>
sealed class DirtLayout(Dirt dirt)
{
    public const int PictureUvSet = 4;

    public int bigCell = -1;
    public bool ownSplit;

    /// <summary>The area of the faces in each cell, before any were moved to a dirty side.</summary>
    public float[]? sideArea;

    /// <summary>How light the materials in each cell are.</summary>
    public readonly float[] cellLum = [0.5f, 0.5f, 0.5f, 0.5f, 0.5f, 0.5f];

    readonly List<(MeshRenderer Renderer, Mesh Own, Mesh Copy)> made = [];
    List<DirtSurface>? surfaces;
    float[] surfaceLight = [];
    (Vector3 Mid, int Axis)? inside;

    /// <summary>First asked for on the main thread.</summary>
    public List<DirtSurface> Surfaces => surfaces ??= DirtSurface.AllOf(dirt.root, dirt.meshes);

    /// <summary>The box that the cells show, with x negated.</summary>
    public Vector3 atlasMin { get; private set; }

    public Vector3 atlasSize { get; private set; } = Vector3.One;

    /// <summary>The middle of that box, in the part's own frame.</summary>
    public Vector3 Middle { get; private set; }

    /// <summary>The side without dirt is laid out too, and cleared texel by texel afterwards.</summary>
    public bool innerSoft { get; private set; }

    public bool innerKeepsInward { get; private set; }

    /// <summary>A bit for each cell whose pieces were laid side by side, and so no longer follow the projection.</summary>
    public int packedCells { get; private set; }

    /// <summary>Nearly all of it looks one way.</summary>
    public bool OneSheet
    {
        get
        {
            if (!dirt.atlas || sideArea is not { } area)
                return false;
            int most = Array.IndexOf(area, area.Max());
            return area[most] > 0 && area[most ^ 1] < 0.05f * area[most] && area[most] > 0.6f * area.Sum();
        }
    }

    public Vector3 InsideMid => (inside ??= FindInside()).Mid;

    public bool IsPacked(int cell) => (packedCells >> cell & 1) != 0;

    /// <summary>Whether the part has any face in the cell.</summary>
    public bool Has(int cell) => sideArea == null || sideArea[cell] > 0;

    /// <summary>From the axis about which the part is roundest, straight out to a point.</summary>
    public Vector3 Radial(Vector3 point) => (point - InsideMid).WithElement(inside!.Value.Axis, 0);

    /// <summary>The rectangles of texels that carry dirt.</summary>
    public Rect[] Rects()
    {
        int size = dirt.S;
        if (dirt.sides is { } sides)
            return [.. sides.Select(dirt.Cells.CellPx)];
        return ownSplit ? [new(0, 0.02f * size, size, 0.46f * size), new(0, 0.52f * size, size, 0.46f * size)] : [new(0, 0, size, size)];
    }

    /// <summary>A point of the part, in shares of the layout's box.</summary>
    public Vector3 InBox(Vector3 point) => (Dirt.T3(point) - atlasMin) / atlasSize;

    /// <summary>Where a point of the part falls in a cell's unit square; with a depth split, on the half that the depth says.</summary>
    public Vector2 UnitIn(int cell, Vector3 point, Vector3 depthOf)
    {
        var unit = DirtCells.Project(cell, InBox(point));
        if (dirt.depthSplit)
            unit.X = (unit.X + (InBox(depthOf)[DirtCells.AxisOf(cell)] < 0.5f ? 0 : 1)) / 2;
        return unit;
    }

    /// <summary>Squeezes the part's own v into one half of the layer for inner faces and into the other for outer ones.</summary>
    public bool SplitOwnUv()
    {
        if (Surfaces.Count < dirt.meshes.Count || Surfaces.Count == 0 || !Surfaces.TrueForAll(surface => surface.HasUvs))
            return false;
        var centre = DirtSurface.BoxOf(Surfaces).Centre;
        float inner = 0, all = 0;
        foreach (var surface in Surfaces)
        {
            for (int face = 0; face < surface.FaceCount; face++)
            {
                all += surface.Area(face);
                inner += IsInner(surface, face) ? surface.Area(face) : 0;
            }
        }
        if (inner < 0.1f * all || all - inner < 0.1f * all)
            return false;

        NonIndexed();
        foreach (var surface in Surfaces.Where(surface => surface.HasUvs))
        {
            float least = surface.Uvs.Min(uv => uv.Y), span = MathF.Max(surface.Uvs.Max(uv => uv.Y) - least, 0.00001f);
            for (int corner = 0; corner < surface.Uvs.Length; corner++)
                surface.Uvs[corner].Y = (surface.Uvs[corner].Y - least) / span * 0.46f + (IsInner(surface, corner / 3) ? 0.02f : 0.52f);
        }
        Apply();
        dirt.Say($"inner and outer faces on their own halves of its UVs ({100 * inner / all:0}% inner)");
        return true;

        bool IsInner(DirtSurface surface, int face) => Vector3.Dot(surface.Centre(face) - centre, surface.Outward(face)) < 0;
    }

    /// <summary>
    /// Projects each face onto the cell that it looks along, and returns the area in each cell. For a worker, between
    /// <see cref="NonIndexed"/> and <see cref="Apply"/>.
    /// </summary>
    /// <param name="insideArg">Whether the dirt lies on the inner or the outer faces; none: on all.</param>
    /// <param name="prefer">Cells that take over the faces which look roughly their way. With these, the cells' light is measured.</param>
    /// <param name="facing">Gets the faces of the preferred cells.</param>
    public float[] AtlasUv(bool? insideArg, int[]? prefer = null, List<SlantedFace>? facing = null)
    {
        var box = DirtSurface.BoxOf(Surfaces);
        Middle = box.Centre;
        atlasMin = Dirt.T3(Middle) - box.Extents;
        atlasSize = Vector3.Max(box.Size, new Vector3(0.001f));
        innerSoft = insideArg != null && !dirt.insideOnly && !Dirt.OldDustArg && !dirt.HasHandDust;
        ChooseSide(insideArg);

        float[] area = new float[DirtCells.Count], light = new float[DirtCells.Count];
        var cells = dirt.Cells;
        foreach (var (surface, lightness) in Surfaces.Zip(surfaceLight))
        {
            surface.Uvs = new Vector2[surface.Places.Length];
            for (int face = 0; face < surface.FaceCount; face++)
            {
                var uvs = surface.Uvs.AsSpan(3 * face, 3);
                if (insideArg != null && !innerSoft && FacesIn(surface, face) != innerKeepsInward)
                {
                    uvs.Fill(TexelMath.DeadSpot);
                    continue;
                }
                Vector3 way = Dirt.T3(surface.Winding(face)), centre = surface.Centre(face);
                float length = way.Length();
                var unitWay = length > 0 ? way / length : way;
                int cell = CellFor(unitWay, prefer);
                area[cell] += length / 2;
                light[cell] += length / 2 * lightness;
                for (int corner = 0; corner < 3; corner++)
                    uvs[corner] = TexelMath.Flipped(cells.PlaceIn(cell, UnitIn(cell, surface.Places[3 * face + corner], centre)));
                if (prefer != null && prefer.Contains(cell))
                    facing?.Add(new SlantedFace(surface, face, TexelMath.Smooth(0.15f, 0.85f, MathF.Abs(unitWay[DirtCells.AxisOf(cell)]))));
            }
        }
        for (int cell = 0; prefer != null && cell < DirtCells.Count; cell++)
            cellLum[cell] = area[cell] > 0 ? light[cell] / area[cell] : 0.5f;
        return area;
    }

    /// <summary>After the last projection.</summary>
    public void PackOverlaps()
    {
        if (!Dirt.OldDustArg && !dirt.HasHandDust && !dirt.depthSplit)
            packedCells = new OverlapPacking(dirt).PackOverlaps();
    }

    /// <summary>Writes the layout into the meshes and lets rays meet them, so that a hit tells its place on the layer.</summary>
    public void Apply()
    {
        foreach (var surface in Surfaces)
            surface.Mesh.SetUvs(0, surface.Uvs);
        dirt.Materials.UseDirtUv();
        foreach (var (renderer, _, copy) in made)
            renderer.Node.Get<MeshCollider>()?.Mesh = copy;
    }

    /// <summary>Gives the part its own meshes back.</summary>
    public void Restore()
    {
        foreach (var (renderer, own, copy) in made)
        {
            if (renderer.Mesh == copy)
                renderer.Mesh = own;
            if (renderer.Node.Get<MeshCollider>() is { } collider && collider.Mesh == copy)
                collider.Mesh = own;
            DeviceLook.Forget(copy);
            copy.Destroy();
        }
        made.Clear();
    }

    internal static int CellFor(Vector3 unitWay, int[]? prefer)
    {
        int cell = DirtCells.CellOfWay(unitWay);
        if (prefer == null || prefer.Contains(cell))
            return cell;
        float best = 0.3f;
        foreach (int preferred in prefer)
        {
            if (Vector3.Dot(unitWay, DirtCells.CellWay3[preferred]) is var cosine && cosine > best)
                (cell, best) = (preferred, cosine);
        }
        return cell;
    }

    /// <summary>Puts the copies on the part, which looks the same until the layout is applied.</summary>
    public void NonIndexed()
    {
        foreach (var renderer in dirt.meshes)
        {
            if (renderer.Mesh is not { } own)
                continue;
            var copy = own.Unshared();
            copy.Name = own.Name + " (dirt)";
            copy.SetUvs(PictureUvSet, DirtSurface.UvsOf(copy));
            DeviceLook.Remesh(own, copy);
            renderer.Mesh = copy;
            made.Add((renderer, own, copy));
        }
        surfaces = null;
        surfaceLight = [.. Surfaces.Select(surface => MathF.Pow(LuminanceOf(surface.Renderer), 1 / 2.2f))];

        float LuminanceOf(MeshRenderer renderer) => DirtyMaterials.Luminance(dirt.Materials.BaseLinear(DirtyMaterials.FirstOf(renderer)));
    }

    // A side with less than a quarter of the other's area is no place for the dirt: the other gets it.
    void ChooseSide(bool? insideArg)
    {
        bool inward = insideArg ?? false;
        float wanted = 0, other = 0;
        int withNormals = 0, agreeing = 0;
        foreach (var surface in Surfaces)
        {
            for (int face = 0; face < surface.FaceCount; face++)
            {
                (FacesIn(surface, face) == inward ? ref wanted : ref other) += surface.Area(face);
                if (surface.Normals.Length == 0 || surface.Outward(face).LengthSquared() <= 1e-12f)
                    continue;
                withNormals++;
                agreeing += Vector3.Dot(surface.Outward(face), surface.Winding(face)) >= 0 ? 1 : 0;
            }
        }
        dirt.Say($"winding normals agree with the vertex normals on {agreeing}/{withNormals} faces");
        innerKeepsInward = insideArg != null && wanted < 0.25f * other ? !inward : inward;
    }

    bool FacesIn(DirtSurface surface, int face)
    {
        Vector3 normal = surface.Winding(face), offset = dirt.insideOnly ? Radial(surface.Centre(face)) : surface.Centre(face) - Middle;
        return Vector3.Dot(normal, offset) < -0.000001f * atlasSize.Length() * normal.Length();
    }

    (Vector3, int) FindInside()
    {
        var box = DirtSurface.BoxOf(Surfaces);
        Vector3 size = box.Size, unlike = Vector3.Abs(new Vector3(size.Y - size.Z, size.X - size.Z, size.X - size.Y));
        return (box.Centre, unlike.X <= unlike.Y && unlike.X <= unlike.Z ? 0 : unlike.Y <= unlike.Z ? 1 : 2);
    }
}
