namespace Velmora.Bench;

// The mirror on the card: which side is still bare out of sight, and its picture.
public sealed partial class Styling
{
    const int MirrorPixels = 192;

    /// <summary>A side is out of sight when it faces the player by less than this.</summary>
    const float Slanting = 0.35f;

    Camera? mirrorEye;
    RenderTarget? mirrorPicture;

    /// <summary>The job's time at which the device last began to turn to a bare side by itself.</summary>
    float cameRoundAt = float.NegativeInfinity;

    /// <summary>The side in the mirror, and how much of it was bare when its picture was taken.</summary>
    (string? side, int bare) mirrored;

    void TickMirror()
    {
        if (Dock.ui is not { } ui || level.Hands.Touching || StyleBusy)
            return;
        var now = PaintLoaded() && !paintCanDone ? BareBehind(WetCoat!) : default;
        if (now == mirrored || (now.side != null && !WetCoat!.MarksBare))
            return;
        mirrored = now;
        ui.MirrorTapped = TurnToMirrored;
        ui.ShowMirror(now.side is { } side ? PictureOf(side) : null);
    }

    /// <summary>The side out of sight on which most is left to paint; specks are none.</summary>
    (string? side, int bare) BareBehind(PaintCoat coat)
    {
        const float Specks = 0.02f;
        var behind = PaintCoat.SIDES.Where(side => SideToCam(side) < Slanting).Select(side => (side, bare: coat.BareOn(side)));
        var most = behind.MaxBy(static each => each.bare);
        return most.bare > Specks * coat.SampleCount ? most : default;
    }

    void TurnToMirrored()
    {
        const float Reaches = 1;
        // What it showed when the hand set out has come round by itself.
        if (mirrored.side is not { } side || StyleBusy || level.time < cameRoundAt + Reaches)
            return;
        GameAudio.Play("tap", 1);
        lookedRoundAt = level.time;
        _ = TurnToSide(side, 0.7f);
    }

    /// <summary>The device as it will stand once that side is turned to the player.</summary>
    Texture PictureOf(string side)
    {
        var (device, pose, eye) = (level.device, level.device.LocalRotation, MirrorEye());
        var picture = RenderTarget.Reuse(ref mirrorPicture, MirrorPixels, MirrorPixels, TextureFormat.Srgb, depth: true);
        if (App.Unseen)
            return picture;
        var inTheWay = level.Queries.PhotoHide().Where(static node => node.Active).ToList();
        try
        {
            inTheWay.ForEach(static node => node.Active = false);
            device.LocalRotation = Turned(side);
            FollowCoats();
            var (box, from) = (WorldFx.BoundsOf(device), world.cam.Node);
            (eye.Node.Position, eye.Node.Rotation) = (from.Position, from.Rotation);
            eye.Node.LookAt(box.Centre);
            eye.FieldOfView = 2 * MathF.Atan(1.25f * MathF.Max(box.Extents.X, box.Extents.Z) / Vector3.Distance(from.Position, box.Centre)) * Maths.RadToDeg;
            eye.DrawInto(picture);
        }
        finally
        {
            device.LocalRotation = pose;
            FollowCoats();
            inTheWay.ForEach(static node => node.IfAlive()?.Active = true);
            eye.ReleaseSpareBuffers();
        }
        return picture;
    }

    void FollowCoats() => level.parts.ForEach(static part => part.style.coat?.Follow());

    Camera MirrorEye() => mirrorEye ??= new Node("mirror eye", level.root).Add(
        new Camera { Enabled = false, Background = world.cam.Background, DrawsShadows = false, Occlusion = 0 });
}
