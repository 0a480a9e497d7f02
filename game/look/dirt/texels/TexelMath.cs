namespace Velmora.Look;

/// <summary>Texels count from the top left, row by row; a UV's v counts up.</summary>
static class TexelMath
{
    /// <summary>The corner that stays clear on the six cells, for faces that must show no dirt.</summary>
    public static readonly Vector2 DeadSpot = new(0.0005f, 0.9995f);

    public static bool IsDead(Vector2 uv) => uv.X < 0.001f && uv.Y > 0.999f;

    public static void ClearDeadSpot(Canvas2D canvas) => canvas.ClearRect(0, 0, 3, 3);

    /// <summary>Between a UV and its place on the layer, 0 to 1 from the top left.</summary>
    public static Vector2 Flipped(Vector2 uv) => new(uv.X, 1 - uv.Y);

    /// <summary>The place of any UV, wrapped into the layer.</summary>
    public static Vector2 PlaceOf(Vector2 uv) => Flipped(uv - new Vector2(MathF.Floor(uv.X), MathF.Floor(uv.Y)));

    public static int Wrapped(int x, int y, int size) => Wrapped(x, size) + size * Wrapped(y, size);

    public static int At(float x, float y, int size) => Wrapped(Floor(x), Floor(y), size);

    public static int Floor(float value) => (int)MathF.Floor(value);
    public static int Ceiling(float value) => (int)MathF.Ceiling(value);
    public static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
    public static bool IsZero(Vector3 vector) => vector.LengthSquared() < 1e-10f;
    public static float Smooth(float from, float to, float value) => Maths.Smooth((value - from) / (to - from));

    /// <summary>What a wipe takes of a texel's dirt: all, if it would leave a film thinner than this.</summary>
    public static float Taken(float alpha, float share, float film) => share > 0 && alpha * (1 - share) < film ? 1 : share;

    /// <summary>One of so many, by a draw that may be exactly 1.</summary>
    public static int Pick(Func<float> random, int count) => Math.Min((int)(random() * count), count - 1);

    /// <summary>All texels that the rectangle touches, within the layer.</summary>
    public static RectInt BoxOf(Rect rect, int size) => BoxOf(rect, new RectInt(0, 0, size, size));

    public static RectInt BoxOf(Rect rect, RectInt within)
    {
        int left = Math.Max(Floor(rect.X), within.XMin), right = Math.Min(Ceiling(rect.XMax), within.XMax);
        int top = Math.Max(Floor(rect.Y), within.YMin), bottom = Math.Min(Ceiling(rect.YMax), within.YMax);
        return new RectInt(left, top, Math.Max(0, right - left), Math.Max(0, bottom - top));
    }

    public static IEnumerable<int> TexelsIn(Rect rect, int size)
    {
        var box = BoxOf(rect, size);
        for (int y = box.YMin; y < box.YMax; y++)
        {
            for (int x = box.XMin; x < box.XMax; x++)
                yield return x + y * size;
        }
    }

    /// <summary>Lays an opaque colour over a texel, so far covering it.</summary>
    public static void Lay(ref Vector4 texel, Vector3 colour, float cover) => texel = new Vector4(colour, 1) * cover + texel * (1 - cover);

    public static float Median(List<float> values)
    {
        values.Sort();
        return values[values.Count / 2];
    }

    static int Wrapped(int place, int size) => (uint)place < (uint)size ? place : (place % size + size) % size;
}
