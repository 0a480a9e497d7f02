using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The gloved hand that shows the player what to do. Its fingertip lies at the middle of the picture's upper edge.</summary>
public static class PointingHand
{
    const float Width = 111.734f, Height = 72;

    // Drawn upright with the fingertip at (0, 0), and then leant so that the hand leaves free what it points at.
    const float Lean = -24;
    const float Shrunk = 0.92f;

    const string Glove =
        "M-6 6 A6 6 0 0 1 6 6 V19 C8 15.4 15 15.6 15.6 21 C18 17.8 24 18.6 24.4 24 C27 21.6 32.4 23 32.4 28.6 V38 " +
        "C32.4 46 29 50 27 54 H1 C-2 49 -8 45 -14.6 34.6 C-17.8 29.4 -11.6 25.2 -8 30 L-6 32.6 Z";

    const string Creases = "M6 19 V26.5 M15.6 21 V27.5 M24.4 24 V29 M-6 32.6 L-4.6 36";
    const string Stitches = "M8.4 38 L9.2 45 M14.6 37.6 V45 M20.8 38 L20 45";
    const string Cuff = "M1.5 52 H26.5 Q30 52 30 55.5 V58.5 Q30 62 26.5 62 H1.5 Q-2 62 -2 58.5 V55.5 Q-2 52 1.5 52 Z";

    public static Sprite Paint() => Sprite.Paint(Width, Height, canvas =>
    {
        using var glove = SKPath.ParseSvgPathData(Glove);
        using var creases = SKPath.ParseSvgPathData(Creases);
        using var stitches = SKPath.ParseSvgPathData(Stitches);
        using var cuff = SKPath.ParseSvgPathData(Cuff);
        var easel = new Easel(canvas);
        canvas.Translate(Width / 2, 4.5f);
        canvas.RotateDegrees(Lean);
        canvas.Scale(Shrunk);

        easel.Shadow(glove, "#140C06", 0.4f, blur: 4, dx: 1, dy: 4);
        easel.Shadow(cuff, "#140C06", 0.4f, blur: 4, dx: 1, dy: 4);
        easel.Line(glove, "#8A5A34", 1, width: 3.6f);
        easel.Fill(glove, "#E9D6B2");
        using (easel.Inside(glove))
            easel.Fill(glove, "#FFFAEE", dx: -2.6f, dy: -1);
        easel.Line(creases, "#8A5A34", 1, width: 1.6f);
        easel.Line(stitches, "#D2B98E", 1, width: 1.6f);

        easel.Line(cuff, "#235F96", 1, width: 3.6f);
        easel.Fill(cuff, "#3E8FD0");
        using (easel.Inside(cuff))
            easel.Fill(cuff, "#6DB2E6", dx: -2.6f, dy: -4.5f);
    });
}
