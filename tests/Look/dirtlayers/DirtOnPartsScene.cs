/*
 * Photographs dirt looks in strips, with four samples together in a picture. Show sets up the
 * camera and caption once, then Sample builds a part, lays dirt on it and strokes it, and Show
 * takes the picture before it clears the samples away for the next look.
 */
using GameTests;

namespace Look;

/// <summary>Every look of dirt on a flat and a round part, light and dark, each with a stroke half way across.</summary>
sealed class DirtOnPartsScene : DirtExhibit
{
    public override (int Width, int Height) Size => (400, 400);
    protected override int StripColumns => 4;

    protected override void Show()
    {
        SetUp(halfHeight: 4.1f);
        var label = Caption(height: 0.5f);
        foreach (var look in Enum.GetValues<DirtLook>())
        {
            label.Text = look.ToString();
            // Corners 0 to 3 give flat light, round light, flat dark and round dark. ToList builds
            // them at once, so they stand there for the picture and the same four are disposed of
            // afterwards.
            var layers = Enumerable.Range(0, 4).Select(corner => Sample(look, isRound: corner % 2 == 1, isDark: corner >= 2)).ToList();
            AddToStrip();
            foreach (var dirt in layers)
            {
                dirt.Dispose();
                dirt.root.DestroyNow();
            }
            if (look == DirtLook.Debris)
                SaveStrip("tools");
        }
        SaveStrip("further");
    }

    static Dirt Sample(DirtLook look, bool isRound, bool isDark)
    {
        var colour = Colour.Hex(isDark ? 0x24394F : 0xD2C8B4);
        var part = DirtRig.Part(isRound ? Primitives.Sphere : Primitives.Cube, new Vector3(3.4f, isRound ? 3.4f : 0.3f, 3.4f), colour);
        part.Position = Stage + new Vector3(isRound ? -2 : 2, 0, isDark ? 2.2f : -2.2f);
        var dirt = DirtRig.On(part, look == DirtLook.Grime ? "spongegrime" : look.ToString(), seed: (int)look);
        (dirt.resWanted, dirt.faceCell) = (512, look == DirtLook.Debris ? 0 : -1);
        DirtRig.Built(dirt);
        // The dirty side is asked for after the layer is built; the ball then turns it to the eye,
        // so that the stroke crosses dirt.
        if (isRound)
            part.Rotation = Maths.FromTo(Dirt.T3(dirt.DirtySide()!.Value), TowardsEye);
        Swath(dirt, part.Position, 1.8f, 0.4f, until: 0);
        return dirt;
    }
}
