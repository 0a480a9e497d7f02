namespace Velmora.Look;

/// <summary>
/// The stage with the bench's camera fitted to it. The camera looks at the world's origin from <see cref="benchPos"/>, so smaller z is farther up the screen and x grows to the left.
/// </summary>
public sealed partial class BenchWorld(Camera cam) : Stage
{
    public readonly Camera cam = cam;
    public Vector3 benchPos = new(0, 26, 12);

    readonly List<RayHit> pickBuf = new(128);

    /// <summary>The stage has a telephone's shape.</summary>
    public bool Narrow => w / h < 0.62f;

    /// <summary>The camera's field of view at rest, in degrees.</summary>
    public float Lens => Narrow ? 38 : 30;

    /// <summary>Fits the stage and the camera to a screen, and lays the desk out anew.</summary>
    public void Fit(int screenW, int screenH, bool forcePc)
    {
        FitStage(screenW, screenH, forcePc);
        var screen = new Vector2(Math.Max(screenW, 1), Math.Max(screenH, 1));
        cam.Viewport = new Rect(screenRect.Min / screen, screenRect.Size / screen);
        cam.FieldOfView = Lens;
        cam.Node.Position = benchPos;
        cam.Node.LookAt(Vector3.Zero);
        LayoutAtBench();
    }

    /// <summary>The stage point at which a point of the world shows.</summary>
    public Vector2 Project(Vector3 point)
    {
        var screen = cam.WorldToScreen(point);
        return ToStage(screen.Z < 0 ? -screen.XY : screen.XY);
    }

    public Vector2 Project(float x, float y, float z) => Project(new Vector3(x, y, z));

    /// <summary>The box round a thing on the screen, in pixels.</summary>
    public Rect PixelsOf(Node thing)
    {
        var (view, share) = (cam.PixelRect, Projection.ShareOf(WorldFx.BoundsOf(thing), cam.View * cam.ProjectionFor(cam.Aspect)));
        return new Rect(view.Min + share.Min * view.Size, share.Size * view.Size).Grown(8 * pxPerStage);
    }

    public Ray RayAt(float x, float y) => cam.ScreenToRay(ToScreen(x, y));

    /// <summary>The point of the world, at that height, which shows at a stage point.</summary>
    public Vector3 GroundAt(float x, float y, float height)
    {
        var ray = RayAt(x, y);
        return ray.At((height - ray.Origin.Y) / ray.Direction.Y);
    }

    /// <summary>Everything under a stage point, nearest first.</summary>
    public List<RayHit> Pick(float x, float y)
    {
        var hits = new List<RayHit>();
        Rays.All(RayAt(x, y), hits);
        return hits;
    }

    /// <summary>Like <see cref="Pick"/> without allocating: the list is everybody's, and good only until the next call.</summary>
    public int PickShared(float x, float y, out List<RayHit> hits) => Rays.All(RayAt(x, y), hits = pickBuf);
}
