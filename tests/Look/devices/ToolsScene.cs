/*
 * Sets up the desk, mat and light once, then places each tool alone at the same spot for one
 * picture. The second strip needs no scene: it paints the signs straight onto small sprites.
 */
using SkiaSharp;
using Testing;

namespace Look;

/// <summary>The ten hand tools as the bench's camera sees them at work, and their signs.</summary>
sealed class ToolsScene : Exhibit
{
    static readonly (string key, float yaw)[] Tools =
    [
        ("brush", 0), ("sponge", 0), ("paintbrush", 0), ("airduster", 34), ("wirebrush", 0),
        ("minivac", 0), ("scraper", 0), ("spraygun", 180), ("spraycan", 34), ("sandblock", 0),
    ];

    public override (int Width, int Height) Size => (380, 420);

    protected override int StripColumns => 5;

    protected override void Show()
    {
        var (camera, _) = DeskLight.SetUp();
        // Moves the camera to 60 percent of its distance from the world's origin, along the same
        // line, so its direction still holds.
        camera.Node.Position *= 0.6f;
        Props.Load("desk");
        var mat = Props.Load("mat")!;
        (mat.Position, mat.LocalScale) = (new Vector3(0, DeskLight.DeskTop, 0), new Vector3(24, 1, 20));
        foreach (var (key, yaw) in Tools)
        {
            var tool = Props.Load(key)!;
            tool.Position = new Vector3(1.5f, 0.6f, 1.5f);
            // The paintbrush is tilted by 40 degrees, the others by 7. The yaw from the table is
            // negated, so 34 turns a tool by -34.
            tool.LocalRotation = Maths.Euler(key == "paintbrush" ? -40 : -7, -yaw, 0);
            Rig.Frames();
            AddToStrip();
            // Removed at once, so that the next picture holds one tool only.
            tool.DestroyNow();
        }
        // Closes the tools' strip, so that the signs start a new one.
        SaveStrip();
        foreach (string sign in (string[])["brush", "sponge", "palette", "air", "wire", "vacuum", "scraper", "spray", "refinish", "sand"])
            AddToStrip(Sprite.Paint(100, 70, canvas => OnPaper(canvas, sign)).Texture);
        SaveStrip("signs");
    }

    /// <summary>The sign that stands for a tool: large, and as small as the meter shows it.</summary>
    static void OnPaper(SKCanvas canvas, string sign)
    {
        canvas.Clear(SKColor.Parse("#FBF3E1"));
        Signs.Paint(new Easel(canvas), sign, 38, 35, 60);
        Signs.Paint(new Easel(canvas), sign, 85, 55, 12);
    }
}
