namespace Velmora.MiniGames;

/// <summary>The colours of the gradients in use, a row of texels each. A row is computed once and found again by its stops.</summary>
public sealed class RampAtlas : IDisposable
{
    public const int W = 256;

    /// <summary>The rows that it starts with, and the unit of <see cref="Row"/> even after it has grown.</summary>
    public const int H = 512;

    const int FreeAtFrameStart = 64;

    readonly Dictionary<ulong, int> _rows = new(H);
    Texture? _texture;

    public Texture Texture => _texture is { Alive: true } ? _texture : _texture = Blank(H);

    /// <summary>Gradients that change in every frame would fill it; it starts over between frames, when no row is in use.</summary>
    public void BeginFrame()
    {
        if (_rows.Count > Texture.Height - FreeAtFrameStart)
            _rows.Clear();
    }

    /// <summary>The middle of the gradient's row, as a share of <see cref="H"/> rows.</summary>
    public float Row(Gradient gradient, float gray)
    {
        ulong key = gradient.Hash();
        if (gray > 0)
            key ^= unchecked(((ulong)MathF.Round(gray * 100) + 1) * 0x9E3779B97F4A7C15);
        if (!_rows.TryGetValue(key, out int row))
        {
            row = _rows.Count;
            _rows[key] = row;
            Write(row, gradient, gray);
        }
        return (row + 0.5f) / H;
    }

    public void Dispose()
    {
        _texture?.Destroy();
        _rows.Clear();
    }

    static Texture Blank(int rows) =>
        new(W, rows, TextureFormat.Rgba8) { Name = "MiniGameRamps", Wrap = TextureWrap.Clamp, Filter = TextureFilter.Bilinear };

    void Write(int row, Gradient gradient, float gray)
    {
        if (row == Texture.Height)
            Grow();
        Span<byte> texels = stackalloc byte[W * 4];
        for (int i = 0; i < W; i++)
        {
            var colour = VCanvas.Greyed(gradient.At(i / (W - 1f)), gray);
            texels[4 * i] = Colour.ToByte(colour.R);
            texels[4 * i + 1] = Colour.ToByte(colour.G);
            texels[4 * i + 2] = Colour.ToByte(colour.B);
            texels[4 * i + 3] = Colour.ToByte(colour.A);
        }
        Texture.Write<byte>(0, row, W, 1, texels);
    }

    /// <summary>Within a frame every row may be in use, so none can be given away.</summary>
    void Grow()
    {
        var full = Texture;
        _texture = Blank(2 * full.Height);
        _texture.Write(0, 0, W, full.Height, full.Pixels);
        full.Destroy();
    }
}
