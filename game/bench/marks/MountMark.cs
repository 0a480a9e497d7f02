namespace Velmora.Bench;

/// <summary>The print that a part leaves on the dirty one that it sat on; <c>px</c> goes to <c>tex</c> when <c>dirty</c>.</summary>
public sealed class MountMark(Part part, Part host)
{
    public readonly Part part = part, host = host;

    /// <summary>Its corner and its two edges, in the host's frame.</summary>
    public Vector3 o, a, b;
    public Node? go;
    public bool gone, dirty;
    public Texture? tex;
    public byte[]? px;

    /// <summary>Rubs out a round spot, given in the host's frame: all of its middle, and a tenth at its rim.</summary>
    public void Wipe(Vector3 at, float radius)
    {
        var (aa, bb, ab) = (a.LengthSquared(), b.LengthSquared(), Vector3.Dot(a, b));
        var (pa, pb, det) = (Vector3.Dot(a, at - o), Vector3.Dot(b, at - o), aa * bb - ab * ab);
        if (tex is not { Alive: true, Width: var side } || MathF.Abs(det) < 1e-12f)
            return;
        var middle = new Vector2(bb * pa - ab * pb, aa * pb - ab * pa) / det * side;
        var half = new Vector2(radius / a.Length(), radius / b.Length()) * side;
        var from = Vector2.Clamp(middle - half, Vector2.Zero, new Vector2(side));
        var to = Vector2.Clamp(middle + half, Vector2.Zero, new Vector2(side));
        for (int row = (int)from.Y; row < to.Y; row++)
        {
            for (int column = (int)from.X; column < to.X; column++)
            {
                float far = ((new Vector2(column + 0.5f, row + 0.5f) - middle) / half).LengthSquared();
                ref byte alpha = ref (px ??= tex.Pixels.ToArray())[4 * (row * side + column) + 3];
                if (far <= 1 && alpha > 0)
                    (alpha, dirty) = ((byte)(0.9f * far * alpha), true);
            }
        }
    }
}
