namespace GameTests;

/// <summary>The box device with wishes, in its style step.</summary>
static class StyledBox
{
    public const int Red = 0, Blue = 1;

    /// <summary>In a job so late that the paint keeps to its part.</summary>
    public static Level Open(
        string? paint = "lid", string? stickers = null, string? plan = null, string colour = "#5ab9f6", int job = 11) =>
        TestBench.Open(job, record => Wish(record, paint, stickers, colour), plan).ToStyleStep();

    public static void Wish(DeviceData record, string? paint, string? stickers, string colour = "#5ab9f6")
    {
        record.game!.paint = [.. (paint?.Split(',') ?? []).Select(id => new PaintRequest { part = id, color = colour, face = "+y" })];
        record.game.sticker = [.. (stickers?.Split(',') ?? []).Select(id => new StickerRequest { part = id, face = "+y" })];
    }

    /// <summary>A block that belongs to the lid.</summary>
    public static void AddToLid(this Level level, Vector3 place, Vector3 size)
    {
        var lid = level.byId["lid"];
        var block = new Node("block", lid.obj) { LocalPosition = place, LocalScale = size };
        lid.colliders.Add(block.Add(new MeshCollider { Mesh = Primitives.Cube }));
        level.colliderPart[lid.colliders[^1]] = lid;
    }

    /// <summary>Level strokes over the style part, each across all of it.</summary>
    public static void Brush(this Level level, int paint, params float[] rows)
    {
        var hand = level.Dip(paint);
        foreach (var (i, y) in rows.Index())
        {
            hand.Sweep(level.OnStylePart(i % 2 == 0 ? 0.8f : -0.8f, y), 2);
            hand.Sweep(level.OnStylePart(i % 2 == 0 ? -0.8f : 0.8f, y), 12);
        }
        hand.Release();
        Rig.Seconds(0.5);
    }

    public static void TapDone(this Level level)
    {
        StyleBench.Click(Dock.ui!.DoneCentre);
        Rig.Until(() => !level.Styling.coatFinishing);
    }

    /// <summary>The picture that the part's materials show.</summary>
    public static Texture PaintPicture(this Part part) => part.style.coat!.meshes[0].Material!.GetTexture("_FloodMap")!;

    /// <summary>How much of the upper side's tile has a paint's colour.</summary>
    public static float ShareOf(this Part part, int paint)
    {
        var (picture, wanted) = (part.PaintPicture(), Colour.Hex(Styling.PAINTS[paint].hex));
        return Enumerable.Range(0, 64 * 64).Average(i =>
        {
            var texel = picture.Sample(new Vector2((i % 64 + 0.5f) / 64 / 3, (i / 64 + 0.5f) / 64 / 6));
            return texel.A > 0.5f && Vector3.Distance(texel.Rgb / texel.A, wanted.Rgb) < 0.1f ? 1f : 0;
        });
    }

    /// <summary>For each side, then for what lies behind each side's front, and behind that, the share of its tile that has paint.</summary>
    public static float[] TileShares(this Texture picture) => [.. Enumerable.Range(0, 18).Select(tile =>
        Enumerable.Range(0, 32 * 32).Average(i => picture.Sample(
            new Vector2(tile % 3 + (i % 32 + 0.5f) / 32, tile / 3 + (i / 32 + 0.5f) / 32) / new Vector2(3, 6)).A > 0.5f ? 1f : 0))];
}
