namespace Testing;

public static partial class Rig
{
    /// <summary>With a screen of that size. The first picture that a test asks for opens the off-screen context.</summary>
    public static void Run(int width, int height, Action test, params string[] switches) =>
        Run(new NoWindow(width, height), test, switches);

    /// <summary>The screen as it would look now; row 0 is the bottom. Fails where no picture can be drawn or a shader is broken.</summary>
    public static Texture Picture()
    {
        if (!Gpu.Start())
            throw new InvalidOperationException("This test needs OpenGL 4.1; a software driver will do.");
        var picture = Display.Capture();
        LogLine[] complaints = [.. Lines.Where(line => line.Text.StartsWith("[graphics]") && !expected.Any(line.Text.Contains))];
        return complaints is [] ? picture : throw new InvalidOperationException(string.Join('\n', complaints));
    }

    /// <summary>Throws unless red, green and blue of a pixel are within so many 255ths of the colour.</summary>
    public static void ExpectPixel(Texture picture, int x, int y, Colour colour, int tolerance = 2)
    {
        var found = picture.GetPixel(x, y);
        if (Vector3.Abs(found.Rgb - colour.Rgb).Largest * 255 > tolerance + 0.5f)
            throw new InvalidOperationException($"The pixel at {x}, {y} is {found}, not {colour}.");
    }
}
