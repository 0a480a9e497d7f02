namespace Velmora.Shop;

/// <summary>
/// The album's picture of a device: one more frame of the bench camera, turned to the device and zoomed, with the clutter put away.
/// </summary>
public static class PhotoShot
{
    public const int PW = 600, PH = 800;

    /// <summary>How much larger than the device the picture is, the way in which it is tightest.</summary>
    const float Margin = 1.26f;

    /// <summary>What shows of the device.</summary>
    public static List<MeshRenderer> Subject(Level? lv) => lv?.device.IfAlive()?.AllUnder<MeshRenderer>()
        .FindAll(shown => shown is { Active: true, ForcedOff: false, Mesh.VertexCount: > 0 }) ?? [];

    /// <summary>The box that the renderers fill in the camera's viewport.</summary>
    public static Rect Seen(Camera cam, List<MeshRenderer> subject)
    {
        var half = new Vector2(cam.Aspect, 1) * MathF.Tan(cam.FieldOfView * Maths.DegToRad / 2);
        var slopes = Slopes(cam.Node, subject);
        return new Rect(slopes.Min / half / 2 + new Vector2(0.5f), slopes.Size / half / 2);
    }

    /// <summary>None without a device. However it ends, the bench is left as it was.</summary>
    public static Texture? Take(BenchGame game, Level? lv)
    {
        if (Subject(lv) is not [_, ..] subject)
            return null;
        if (App.Unseen)
            return new Texture(PW / 100, PH / 100);
        var cam = game.cam;
        List<Node> clutter = [.. new[] { game.deskProps, game.screwDish, game.Driver.root }.Concat(lv!.Queries.PhotoHide())
            .OfType<Node>().Where(node => node is { Alive: true, Active: true })];
        MeshRenderer[] hint = [.. Outlines.Hint], issue = [.. Outlines.Issue];
        var was = (cam.Node.Rotation, cam.FieldOfView, WorldFx.Hidden);
        var pace = (RenderQuality.Scale, RenderQuality.MostPixels, RenderQuality.Frugal);
        var target = new RenderTarget(PW, PH);
        try
        {
            clutter.ForEach(node => node.Active = false);
            Outlines.SetHint(null);
            Outlines.SetIssue(null);
            WorldFx.Hidden = true;
            Display.Prepare();
            // It is looked at for longer than any other picture, so it isn't drawn coarsely where that is only done to keep the pace.
            (RenderQuality.Scale, RenderQuality.MostPixels, RenderQuality.Frugal) =
                (RenderQuality.Samples < 4 ? 2 : MathF.Max(RenderQuality.Scale, 1), int.MaxValue, false);
            Aim(cam, subject, (float)PW / PH, Margin);
            // The bench lights its things in another way, so most of what is compiled for a photo serves nothing else.
            Shader.DrawsOnce = true;
            cam.DrawInto(target);
            return target.Read();
        }
        finally
        {
            Shader.DrawsOnce = false;
            (cam.Node.Rotation, cam.FieldOfView, WorldFx.Hidden) = was;
            (RenderQuality.Scale, RenderQuality.MostPixels, RenderQuality.Frugal) = pace;
            clutter.ForEach(node => node.IfAlive()?.Active = true);
            Outlines.SetHint(hint);
            Outlines.SetIssue(issue);
            target.Destroy();
            cam.ReleaseSpareBuffers();
        }
    }

    /// <summary>Fits the subject into a picture. One that has next to no size leaves the camera as it is.</summary>
    internal static void Aim(Camera cam, List<MeshRenderer> subject, float aspect, float margin)
    {
        var slopes = Slopes(cam.Node, subject);
        if (!(slopes.Width > 0.003f && slopes.Height > 0.003f && float.IsFinite(slopes.Size.Length())))
            return;
        cam.Node.LookAt(cam.Node.Position + cam.Node.DirectionToWorld(new Vector3(slopes.Centre, 1)));
        slopes = Slopes(cam.Node, subject);
        var reach = Vector2.Max(-slopes.Min, slopes.Max);
        cam.FieldOfView = 2 * MathF.Atan(margin * MathF.Max(reach.Y, reach.X / aspect)) * Maths.RadToDeg;
    }

    /// <summary>How far to the side of its line of sight an eye sees the vertices, for each unit ahead. Boxes would be too loose.</summary>
    static Rect Slopes(Node eye, List<MeshRenderer> subject)
    {
        Vector2 least = new(float.MaxValue), most = new(float.MinValue);
        foreach (var renderer in subject)
        {
            Vector3 origin = InSight(Vector3.Zero), x = InSight(Vector3.UnitX) - origin;
            Vector3 y = InSight(Vector3.UnitY) - origin, z = InSight(Vector3.UnitZ) - origin;
            foreach (var vertex in renderer.Mesh!.Positions)
            {
                var seen = origin + vertex.X * x + vertex.Y * y + vertex.Z * z;
                if (seen.Z > 0.01f)
                    (least, most) = (Vector2.Min(least, seen.XY / seen.Z), Vector2.Max(most, seen.XY / seen.Z));
            }

            Vector3 InSight(Vector3 point) => eye.DirectionToLocal(renderer.Node.PointToWorld(point) - eye.Position);
        }
        return Rect.FromCorners(least, most);
    }
}
