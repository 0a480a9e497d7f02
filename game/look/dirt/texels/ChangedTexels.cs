using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Velmora.Look;

/// <summary>The box round the texels that a pass has changed.</summary>
struct ChangedTexels()
{
    /// <summary>The least of x, y, -x and -y.</summary>
    Vector128<int> least = Vector128.Create(int.MaxValue);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Add(int x, int y) => least = Vector128.Min(least, Vector128.Create(x, y, -x, -y));

    public readonly void MarkOn(Canvas2D canvas)
    {
        if (least[0] == int.MaxValue)
            return;
        canvas.Touch(least[0], least[1], 1 - least[2], 1 - least[3]);
        canvas.changed = true;
    }
}
