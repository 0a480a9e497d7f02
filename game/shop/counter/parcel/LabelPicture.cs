/*
 * Photographs a copy of the level's device with an off-screen camera and returns it as a small
 * texture with ink lines. Draw sets the copy up in a studio node far below the origin, turns off
 * what isn't part of the device, aims a camera, lights it and renders into a multisampled target.
 * Inked then reads those pixels and builds the texture that is handed out. The studio and the
 * target live just for one call and go on each way out, whereas the returned texture is the
 * caller's to destroy.
 */
namespace Velmora.Shop;

/// <summary>
/// The picture on a parcel's label: the device that is in it, as its finale shows it, in flat colours with an inked outline.
/// </summary>
static class LabelPicture
{
    public const int Width = 128, Height = 112;

    const int Layer = 31;
    const float FieldOfView = 16, Distance = 12, Margin = 1.06f, Brightness = 0.8f;

    static readonly Vector3 Studio = new(0, -1000, 0);
    static readonly Colour Ink = Colour.Hex(0x5C3518);

    /// <summary>None where nothing is drawn. The picture is the caller's.</summary>
    public static Texture? Draw(Level level, Quaternion benchView)
    {
        if (App.Unseen || !level.device.Alive)
            return null;
        var studio = new Node("parcel label studio");
        var target = new RenderTarget(Width, Height, samples: 4) { Premultiplied = true };
        try
        {
            var copy = level.device.Clone(studio);
            copy.AllUnder<MeshCollider>(inactiveToo: true).ForEach(collider => collider.DestroyNow());
            // Lights that came along with the copy would shine on top of the studio's own.
            copy.AllUnder<Light>(inactiveToo: true).ForEach(light => light.DestroyNow());
            (copy.Active, copy.Position) = (true, Studio);
            // The copy hangs under the studio and not under the device's parent, so the parent's
            // turn has to be multiplied in by hand.
            copy.Rotation = (level.device.Parent?.Rotation ?? Quaternion.Identity) * level.Finale.FinishRotation;
            var shown = copy.AllUnder<MeshRenderer>().FindAll(IsDevice);
            copy.AllUnder<MeshRenderer>().Except(shown).ToList().ForEach(other => other.Enabled = false);
            if (shown.Count == 0)
                return null;

            // Distance, near and far are all multiples of the radius, so that a small device is
            // framed like a large one: the eye is 12 radii from the centre, and far is at 24.
            var box = shown.Aggregate(Bounds.Empty, (all, renderer) => all.With(renderer.Bounds));
            float radius = box.Extents.Length();
            var eye = new Node("parcel label camera", studio) { Rotation = benchView };
            eye.Position = box.Centre - eye.Forward * Distance * radius;
            var camera = eye.Add(new Camera
            {
                Enabled = false,
                FieldOfView = FieldOfView,
                Near = 0.1f * radius,
                Far = 2 * Distance * radius,
                Layers = 1 << Layer,
                Background = Colour.Clear,
                Grade = null,
                DrawsShadows = false,
            });
            // Without the cast, 128 / 112 would be an integer division and give 1 instead of about
            // 1.14.
            PhotoShot.Aim(camera, shown, (float)Width / Height, Margin);
            PartIcons.LightStudio(studio, Brightness);
            // Comes after the camera and the lighting, so that all that hangs under the studio by
            // then is on the one layer that the camera draws.
            studio.SetLayerOfTree(Layer);
            PartIcons.DrawInStudioLight(camera, target, Brightness);
            // The target is read before the finally block destroys it.
            return Inked(target.Read());
        }
        catch (Exception fault)
        {
            Log.Warn("[counter] no picture for the parcel's label: " + fault.Message);
            return null;
        }
        finally
        {
            studio.DestroyNow();
            target.Destroy();
        }
    }

    static bool IsDevice(MeshRenderer shown) =>
        shown is { ForcedOff: false, Mesh.VertexCount: > 0 } && !shown.Node.Name.Contains("(dirt)");

    /// <summary>Draws a line wherever the colour changes much, and a stronger one round the whole.</summary>
    static Texture Inked(Texture picture)
    {
        const float LineFrom = 0.24f, LineTo = 0.6f;
        const int Round = 3;
        var inked = new Texture(Width, Height, mips: true) { Name = "parcel label", Wrap = TextureWrap.Clamp };
        var drawn = new Colour[Width * Height];
        // A plain copy of the pixels: neighbours are read from it while the result is written
        // elsewhere, so no pixel sees an inked one.
        for (int i = 0; i < drawn.Length; i++)
            drawn[i] = picture.GetPixel(i % Width, i / Width);
        picture.Destroy();

        for (int y = 0; y < Height; y++)
        {
            for (int x = 0; x < Width; x++)
            {
                var own = At(x, y);
                float around = 0, change = 0;
                for (int dy = -Round; dy <= Round; dy++)
                {
                    for (int dx = -Round; dx <= Round; dx++)
                    {
                        // Keeps a disc of 3 pixels: (2, 2) gives 8 and counts, (3, 1) gives 10 and
                        // doesn't.
                        if (dx * dx + dy * dy > Round * Round)
                            continue;
                        var other = At(x + dx, y + dy);
                        around = MathF.Max(around, other.A);
                        // Only the four direct neighbours make an inner line. The smaller alpha
                        // weighs it, so a step to an empty pixel counts as 0 and is left to the
                        // outline.
                        if (Math.Abs(dx) + Math.Abs(dy) <= 1)
                            change = MathF.Max(change, Vector3.Distance(own.Rgb, other.Rgb) * MathF.Min(own.A, other.A));
                    }
                }
                float line = 0.6f * Maths.Smooth(Maths.InverseLerp(LineFrom, LineTo, change));
                // An empty pixel near the device has alpha 0 and becomes pure ink, with the
                // highest alpha found in the disc; that is the outline. A full one keeps its
                // colour, with at most 0.6 of ink.
                var colour = Vector3.Lerp(Ink.Rgb, Vector3.Lerp(own.Rgb, Ink.Rgb, line), own.A);
                inked.SetPixel(x, y, Colour.From(colour, around));
            }
        }
        return inked;

        Colour At(int x, int y) => x is < 0 or >= Width || y is < 0 or >= Height ? Colour.Clear : drawn[y * Width + x];
    }
}
