using System.Runtime.InteropServices;

namespace Velmora.Look;

/// <summary>Looks into a layer, for automatic players, benchmarks and authors. The game itself asks none of this.</summary>
public readonly struct DirtProbe(Dirt dirt)
{
    /// <summary>A copy of the layer's floats, four a texel.</summary>
    public float[] Pixels => [.. dirt.layer.Px];

    /// <summary>The picture that the overlay shows, as the card holds it, from the bottom row up.</summary>
    public Colour32[] BenchPicture => [.. MemoryMarshal.Cast<byte, Colour32>(dirt.Picture!.Texture.ReadBack())];

    /// <summary>How far the wear is rubbed off, as the part's shader reads it.</summary>
    public float[] BenchWear => dirt.Wear!.AsLight();

    public (long cpu, long graphics) HeldBytes => (
        4L * dirt.layer.Px.Length + (dirt.Positions?.Bytes ?? 0) + dirt.Reach.Bytes + dirt.Wiping.Surface.Bytes
            + (dirt.Picture?.Bytes ?? 0) + (dirt.Wear?.Bytes ?? 0),
        OnCard(dirt.Picture?.Texture) + OnCard(dirt.Wear?.Texture));

    /// <summary>At most so many clearly dirty texels, evenly spread, with their places in the world.</summary>
    public List<(int texel, Vector3 point, Vector3 normal, float alpha)> DirtyTexels(int most)
    {
        var (positions, px, root) = (dirt.EnsurePosMap(), dirt.layer.Px, dirt.root);
        int[] dirty = Array.FindAll(positions.Placed, texel => px[4 * texel + 3] > 0.3f && positions.IsSingle(texel));
        int step = most == 0 ? 1 : Math.Max(1, dirty.Length / most);
        return
        [
            .. dirty.Where((_, i) => i % step == 0).Take(most)
                .Select(texel => (texel, root.PointToWorld(positions.posMap[texel]), Vector3.Zero, px[4 * texel + 3])),
        ];
    }

    /// <summary>The layer's alpha as grey.</summary>
    public void SaveLayerPng(string path)
    {
        var picture = new Texture(dirt.S, dirt.S);
        for (int texel = 0; texel < dirt.S * dirt.S; texel++)
            picture.SetPixel(texel % dirt.S, dirt.S - 1 - texel / dirt.S, Colour.White.Scaled(dirt.Texels[texel].W));
        byte[] file = picture.EncodePng();
        picture.Destroy();
        File.WriteAllBytes(path, file);
    }

    public string Debug3(Vector3 toCam) =>
        $"sides [{(dirt.sides == null ? "all" : string.Join(',', dirt.sides))}] "
        + $"left [{string.Join(',', dirt.SidesLeft().Select(side => $"{side.left:0.00}"))}] "
        + $"cells [{string.Join(',', dirt.Measures.cellTexels.Select(texels => texels.Count))}] "
        + $"smears {dirt.HasSmears} worst zone {dirt.ZoneWorst():0.00} dirtySide {dirt.DirtySide()} toCam {toCam} lt {dirt.LeftToward(toCam)} atlas {dirt.atlas}";

    /// <summary>The sums of alpha on the part, and in the padding round it.</summary>
    public (float placed, float padding) StudioDirtPlacedPadding()
    {
        var positions = dirt.EnsurePosMap();
        float placed = 0, padding = 0;
        for (int texel = 0; texel < positions.Count; texel++)
            (positions.IsPlaced(texel) ? ref placed : ref padding) += dirt.Texels[texel].W;
        return (placed, padding);
    }

    /// <summary>The sums of alpha on the faces that look at the viewer, and on those that look away.</summary>
    public (float facing, float away) StudioDirtByFacing(Vector3 towardViewer)
    {
        var view = ViewAsWay(towardViewer);
        float facing = 0, away = 0;
        foreach (int texel in dirt.EnsurePosMap().Placed)
        {
            if (Vector3.Dot(view, dirt.Reach.WayAt(texel)) is var faces && MathF.Abs(faces) > 0.1f)
                (faces > 0 ? ref facing : ref away) += dirt.Texels[texel].W;
        }
        return (facing, away);
    }

    public (int nearSame, int takenSame, int nearOther, int takenOther) StudioTouchCover(
        float[] before, Vector3 worldPoint, Vector2 uvHit, float worldWithin, Vector3 towardViewer) =>
        StudioTouchCover(before, worldPoint, uvHit, worldWithin, towardViewer, float.MaxValue, out _, out _);

    /// <summary>Of the dirty texels near a touch that face the viewer, how many it took: in the touched cell, and in the others.</summary>
    /// <param name="before">The <see cref="Pixels"/> before the touch.</param>
    /// <param name="takenFar">The alpha that it took farther away than <paramref name="worldFar"/>.</param>
    public (int nearSame, int takenSame, int nearOther, int takenOther) StudioTouchCover(
        float[] before, Vector3 worldPoint, Vector2 uvHit, float worldWithin, Vector3 towardViewer, float worldFar,
        out float takenFar, out float takenAll)
    {
        (takenFar, takenAll) = (0, 0);
        if (before.Length != dirt.layer.Px.Length)
            return default;
        var positions = dirt.EnsurePosMap();
        Vector3 touch = dirt.root.PointToLocal(worldPoint), view = ViewAsWay(towardViewer);
        float within = ToolReach.LocalLength(dirt.root, worldWithin), far = ToolReach.LocalLength(dirt.root, worldFar);
        int touched = dirt.Cells.CellAt(TexelMath.PlaceOf(uvHit));
        Span<int> counts = stackalloc int[4];
        for (int texel = 0; texel < positions.Count; texel++)
        {
            float was = before[4 * texel + 3], drop = was - dirt.Texels[texel].W;
            float distance = positions.IsPlaced(texel) ? MathF.Sqrt(positions.NearestSq(texel, touch)) : 0;
            if (worldFar < float.MaxValue && drop > 0.002f)
                (takenAll, takenFar) = (takenAll + drop, takenFar + (distance > far ? drop : 0));
            if (distance > within || was < 0.05f || Vector3.Dot(view, dirt.Reach.WayAt(texel)) < 0.1f)
                continue;
            int pair = dirt.Cells.CellOfTexel(texel) == touched ? 0 : 2;
            counts[pair]++;
            counts[pair + 1] += drop > 0.01f ? 1 : 0;
        }
        return (counts[0], counts[1], counts[2], counts[3]);
    }

    static long OnCard(Texture? texture) =>
        texture == null ? 0 : DirtPicture.MipBytes(texture.Width, texture.Height, texture.BytesPerPixel, texture.HasMips);

    Vector3 ViewAsWay(Vector3 towardViewer)
    {
        dirt.Reach.EnsureWipeWays();
        return Dirt.T3(dirt.root.DirectionToLocal(towardViewer).Normalised);
    }
}
