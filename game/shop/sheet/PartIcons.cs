/*
 * Draws a part's picture by cloning the part into a studio of its own, rendering it there and
 * copying the pixels into a texture kept for that part. Of returns the kept picture, or draws it
 * first when Due says so; WarmOne does this for one part at a time, ahead of need. TryRender
 * builds and tears down the studio, while Render draws and counts the covered pixels. A count
 * below LeastPixels enters the part in retries, with a token as its picture until a later try
 * works or Clear drops everything.
 */
namespace Velmora.Shop;

/// <summary>
/// Small pictures of a job's parts, each lying as it does on the mat. One that comes out empty gets a token, and more tries.
/// </summary>
sealed class PartIcons(BenchGame game, Func<float> clock)
{
    public const int Size = 144;

    const int Layer = 31, Tries = 4, LeastPixels = 41, Solid = 25;

    static readonly Vector3 Studio = new(0, -1000, 0);
    /// <summary>
    /// Both have length one, and SetUpStudio relies on it when it multiplies ToCamera by a
    /// distance.
    /// </summary>
    static readonly Vector3 ToCamera = new(0, 0.9119215f, 0.41036466f), ToSun = new(0.32444283f, 0.8111071f, 0.48666427f);

    /// <summary>What the devices' shader takes from the desk's daylight, as it is in the studio.</summary>
    static readonly (string Name, Vector4 Value)[] StudioLook =
    [
        ("_LookSunDir", new(ToSun, 0)), ("_LookSunColor", new(1.8f, 1.8f, 1.8f, 1)), ("_LookRoomDir", new(0, 1, 0, 0)),
        ("_LookRoomColor", new(1.6f, 1.57f, 1.54f, 1)), ("_LookWearAll", default), ("_LookSunEdgeAmt", default),
    ];

    readonly Dictionary<Part, Texture> icons = [];
    /// <summary>
    /// A part is listed from a failed drawing until a good one, with its failures so far and the
    /// clock time from which it may be tried again.
    /// </summary>
    readonly Dictionary<Part, (int Tries, float At)> retries = [];

    /// <summary>A token counts.</summary>
    public bool Made(Part part) => icons.GetValueOrDefault(part) is { Alive: true };

    public bool Missed(Part part) => retries.ContainsKey(part);

    public Texture Of(Part part)
    {
        // A part that is not due has a living picture, so the lookup can't fail.
        if (!Due(part))
            return icons[part];
        // A retry draws into the same texture, so rows that show the token get the new picture
        // without being touched.
        if (!Made(part))
            icons[part] = new Texture(Size, Size, mips: true) { Name = "part icon", Wrap = TextureWrap.Clamp };
        var picture = icons[part];
        int covered = TryRender(part, picture);
        if (covered >= LeastPixels)
        {
            retries.Remove(part);
            return picture;
        }
        int tries = retries.GetValueOrDefault(part).Tries + 1;
        // The waits grow: half a second after the first failure, one after the second, one and a
        // half after the third. After the fourth the token stays.
        retries[part] = (tries, clock() + 0.5f * tries);
        Log.Warn($"[sheet] part picture {game.Level?.data.key}/{part.Id} came out empty ({covered} px), try {tries} of {Tries}");
        PaintToken(picture);
        return picture;
    }

    /// <summary>Draws the first picture that is due; false when none is.</summary>
    public bool WarmOne(Level level)
    {
        foreach (var part in level.parts)
        {
            if (part.screw || !part.obj.Alive || !Due(part))
                continue;
            Of(part);
            return true;
        }
        return false;
    }

    public void Clear()
    {
        foreach (var picture in icons.Values)
            picture.Destroy();
        icons.Clear();
        retries.Clear();
    }

    static void PaintToken(Texture picture)
    {
        const float radius = 0.3f * Size;
        picture.Premultiplied = false;
        for (int i = 0; i < Size * Size; i++)
        {
            // Alpha falls from 1 to 0 over the one pixel round the rim, so at a distance of 43.2,
            // the radius, a pixel is half clear.
            float distance = Vector2.Distance(new Vector2(i % Size + 0.5f, i / Size + 0.5f), new Vector2(Size / 2));
            picture.SetPixel(
                i % Size, i / Size, Colour.Hex(distance > radius - 5 ? 0x968A7A : 0xC4BAAA, Maths.Clamp01(radius - distance + 0.5f)));
        }
    }

    /// <summary>Glass would hardly show on paper, so what is half see-through is made more solid.</summary>
    static void Thicken(Span<byte> pixel)
    {
        if (pixel[3] is 0 or 255)
            return;
        // Alpha 64 has a root of about 0.5 and becomes 127. The colours are premultiplied, so they
        // are divided by the same root: 50 becomes 99.
        float k = MathF.Sqrt(pixel[3] / 255f);
        pixel[3] = (byte)(MathF.Max(k, 0.4f) * 255);
        for (int channel = 0; channel < 3; channel++)
            pixel[channel] = (byte)MathF.Min(pixel[channel] / k, 255);
    }

    internal static void LightStudio(Node studio, float brightness = 1)
    {
        new Node("part icon light", studio) { Rotation = Maths.LookRotation(-ToSun, Vector3.Up) }
            .Add(new Light { Kind = LightKind.Sun, Intensity = 1.2f * brightness, CastsShadows = false });
        studio.Add(new Room { Intensity = 0.8f * brightness, Above = Colour.White, Level = Colour.Hex(0xB8B0A6) });
    }

    static Camera SetUpStudio(Node studio, Bounds subject)
    {
        // Half the view of 30 degrees is 15, whose sine is 0.2588, so a sphere of radius 1 is seen
        // from 1 / 0.2588 * 1.05, about 4.06. Near and Far grow with the radius and keep the
        // sphere between them.
        float radius = subject.Extents.Length();
        LightStudio(studio);

        // The sphere round the part fills the view, with a twentieth to spare.
        var eye = new Node("part icon camera", studio) { Position = subject.Centre + ToCamera * radius / 0.25881904f * 1.05f };
        eye.LookAt(subject.Centre);
        return eye.Add(new Camera
        {
            Enabled = false,
            FieldOfView = 30,
            Near = 0.1f * radius,
            Far = 20 * radius,
            Layers = 1 << Layer,
            Background = Colour.Clear,
            Grade = null,
            DrawsShadows = false,
        });
    }

    internal static void DrawInStudioLight(Camera camera, RenderTarget target, float brightness = 1)
    {
        LookScene.EnsureGlobals();
        var dimmed = new Vector4(new Vector3(brightness), 1);
        // The desk uses these globals too, so their values are kept here and put back even when
        // the drawing throws.
        var desk = Array.ConvertAll(StudioLook, entry => (entry.Name, Shader.Globals.GetVector(entry.Name)));
        try
        {
            Array.ForEach(
                StudioLook, entry => Shader.Globals.Set(entry.Name, entry.Name.EndsWith("Color") ? entry.Value * dimmed : entry.Value));
            camera.DrawInto(target);
        }
        finally
        {
            Array.ForEach(desk, entry => Shader.Globals.Set(entry.Name, entry.Item2));
        }
    }

    bool Due(Part part) => !Made(part) || (retries.TryGetValue(part, out var retry) && retry.Tries < Tries && clock() >= retry.At);

    /// <returns>How many pixels it covers; -1 when there was nothing to draw.</returns>
    int TryRender(Part part, Texture picture)
    {
        if (game.Level is not { } level || !part.obj.Alive)
            return -1;
        var studio = new Node("part icon studio");
        var target = new RenderTarget(Size, Size, samples: 4);
        try
        {
            return Render(level, part, studio, target, picture);
        }
        catch (Exception fault)
        {
            Log.Warn($"[sheet] part picture {part.Id}: {fault.Message}");
            return -1;
        }
        finally
        {
            // Destroyed at once, because RefreshIcons can draw several parts in a row, and each
            // clone stands in the same spot on the same layer.
            studio.DestroyNow();
            target.Destroy();
        }
    }

    static int Render(Level level, Part part, Node studio, RenderTarget target, Texture picture)
    {
        var clone = part.obj.Clone(studio);
        clone.AllUnder<MeshCollider>(inactiveToo: true).ForEach(collider => collider.DestroyNow());
        clone.AllUnder<MeshRenderer>(inactiveToo: true).ForEach(renderer => renderer.Enabled = true);
        (clone.Active, clone.LocalScale, clone.Position) = (true, part.obj.WorldScale, Studio);
        clone.Rotation = level.Mat.RestPoses.Lay(part).q * part.homeQuat;
        var shown = clone.AllUnder<MeshRenderer>().FindAll(renderer => !renderer.ForcedOff);
        if (shown.Count == 0)
            return -1;

        Bounds Whole() => shown.Aggregate(Bounds.Empty, (box, renderer) => box.With(renderer.Bounds));
        // Brings the clone to a radius of 1, so a part of radius 0.02 grows fifty times. An empty
        // or endless box gives no usable factor and is left alone.
        if (Whole().Extents.Length() is > 0.00001f and < float.PositiveInfinity and var radius)
            clone.LocalScale /= radius;
        var camera = SetUpStudio(studio, Whole());
        studio.SetLayerOfTree(Layer);
        DrawInStudioLight(camera, target);

        var drawn = target.Read();
        picture.Write(drawn.Pixels);
        picture.Premultiplied = true;
        drawn.Destroy();

        // In an opaque part the half-clear pixels are just smoothed edges, so thickening is kept
        // for see-through materials.
        bool seeThrough = shown.Exists(renderer => renderer.Materials.Any(material => material?.Queue > RenderQueue.LastOpaque));
        var pixels = picture.Edit();
        int covered = 0;
        for (int at = 0; at < pixels.Length; at += 4)
        {
            if (seeThrough)
                Thicken(pixels.Slice(at, 4));
            covered += pixels[at + 3] > Solid ? 1 : 0;
        }
        return covered;
    }
}
