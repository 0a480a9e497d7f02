/*
 * Turns a square mask into a texture whose alpha holds the print: set cells get a level by their
 * nearness to the mask's edge, and two blur passes soften the levels before they are written.
 */
namespace Velmora.Bench;

/// <summary>The picture of a print: a faint dark footprint with a darker outline.</summary>
public static class MountPicture
{
    const float Inside = 40, Outline = 120;

    /// <param name="mask">Row after row, <paramref name="side"/> flags each.</param>
    public static Texture Of(bool[] mask, int side)
    {
        float[] levels = new float[side * side];
        for (int i = 0; i < levels.Length; i++)
            levels[i] = !mask[i] ? 0 : NearEdge(i % side, i / side) ? Outline : Inside;
        // Across, then down, with weights 1-2-1: at a straight edge 0, 120, 120 gives 30 in the
        // empty cell and 90 in the first set one.
        levels = Blurred(Blurred(levels, 1, 0), 0, 1);

        var picture = new Texture(side, side) { Name = "mount mark", Wrap = TextureWrap.Clamp };
        var pixels = picture.Edit();
        for (int i = 0; i < levels.Length; i++)
            pixels[4 * i + 3] = (byte)Maths.RoundEven(levels[i]);
        return picture;

        bool Within(int x, int y) => x >= 0 && x < side && y >= 0 && y < side;

        // The offset (1, 2) counts, as 5, but the corner (2, 2), as 8, does not. Beyond the
        // picture all is empty, so a footprint cut by the border is outlined there too.
        bool NearEdge(int x, int y)
        {
            for (int i = 0; i < 25; i++)
            {
                var (dx, dy) = (i % 5 - 2, i / 5 - 2);
                if (dx * dx + dy * dy <= 5 && !(Within(x + dx, y + dy) && mask[x + dx + (y + dy) * side]))
                    return true;
            }
            return false;
        }

        float[] Blurred(float[] sharp, int dx, int dy)
        {
            float[] soft = new float[sharp.Length];
            for (int i = 0; i < soft.Length; i++)
                soft[i] = (At(i % side - dx, i / side - dy) + 2 * sharp[i] + At(i % side + dx, i / side + dy)) / 4;
            return soft;

            float At(int x, int y) => Within(x, y) ? sharp[x + y * side] : 0;
        }
    }
}
