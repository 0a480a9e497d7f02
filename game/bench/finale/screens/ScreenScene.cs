namespace Velmora.Bench;

/// <summary>A screen animation that draws all of its picture itself.</summary>
/// <param name="blocky">Its pixels are meant to be seen.</param>
public abstract class ScreenScene(int width, bool blocky)
{
    public int Width => width;
    public bool Blocky => blocky;

    /// <summary>On a screen that has no picture to give it its shape.</summary>
    public virtual int Height => width * 3 / 4;

    /// <summary>What the boot fades into.</summary>
    public virtual Pixel Backdrop => (150, 205, 250);

    public static ScreenScene? For(string kind) => kind switch
    {
        "platformer" => new PlatformerScene(),
        "status" => new StatusScene(),
        "catdance" => new CatDanceScene(),
        "camcat" => new CamCatScene(),
        "face" => new FaceScene(),
        "attract" => new AttractScene(),
        _ => null,
    };

    /// <param name="t">Seconds since the boot.</param>
    public abstract void Draw(PixelScreen s, float t);

    protected static int Round(float value) => Maths.RoundEven(value);
}
