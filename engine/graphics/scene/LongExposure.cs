namespace Engine;

/// <summary>
/// Smooth edges and crisp print on a software driver, which can't afford several samples a pixel. On a bench, little moves most of the
/// time. Then each frame looks a fraction of a pixel past the last, and their light is gathered in the window's own pixels, however
/// coarse the scene is. Where something moves, it begins anew. Once there is enough light, the scene isn't drawn until something changes.
/// </summary>
sealed class LongExposure
{
    const int GatherPass = 0, FadePass = 1, SinglePass = 2, DevelopPass = 3;

    /// <summary>How many frames a scene as fine as the window takes, and the fewest and the most that any does.</summary>
    const float FramesAtFullSize = 12;
    const int FewestFrames = 8, MostFrames = 32;

    /// <summary>When more of the picture is restless, as when the device turns, all of it is.</summary>
    const float MostRestless = 0.3f;

    /// <summary>A light that changes by more than this share from one frame to the next was switched; less is the day going by.</summary>
    const float Switched = 0.02f;

    /// <summary>
    /// Where a thing has changed its look without moving, so much of its old light stays that one which flickers in every frame keeps
    /// smooth edges: half a frame's.
    /// </summary>
    const float KeptFrames = 0.5f;

    static readonly PropertyId PictureStepId = "uPictureStep";

    /// <summary>Globals that tell of the view or of a single draw.</summary>
    static readonly HashSet<int> NotOfLight =
    [
        .. ((PropertyId[])
        [
            "uView", "uProjection", "uViewProjection", "uCameraPosition", "uViewportRect", "uTime", "uUnshadowed", "uLowering",
            "uSurvey", PictureStepId,
        ]).Select(static id => id.Number),
    ];

    readonly Material material = new("Hidden/LongExposure");
    readonly Restless restless = new();

    /// <summary>What was restless not long ago, and needs more light than the rest.</summary>
    readonly List<Rect> recent = [];

    /// <summary>The spare one first holds what a single frame shows, and later the light of the day as it has gone on.</summary>
    RenderTarget? light, spare, picture;
    (Matrix4x4, int, Rect) view;
    (int Numbers, int Pictures) day;
    int lastScene, turn, wanted, frames, framesOfRecent, framesOfDay;
    bool dayGoesOn;
    long timedDraws;
    Vector4 strengths;

    /// <summary>The picture stands, but for a little of it.</summary>
    public bool Holds { get; private set; }

    /// <summary>There is enough light: the scene need not be drawn.</summary>
    public bool IsComplete => Holds && frames > 0 && frames == wanted && framesOfRecent == 0 && !dayGoesOn;

    /// <summary>How far the next frame looks past the middle of each of the scene's pixels, in pixels.</summary>
    Vector2 Shift => !Holds || turn == 0 ? Vector2.Zero : new Vector2(Halton(turn, 2), Halton(turn, 3)) - new Vector2(0.5f);

    /// <summary>Compares what is to be drawn with the last picture.</summary>
    public void Watch(DrawList list, in Matrix4x4 worldToClip, RenderTarget output, Rect pixels)
    {
        restless.Look(list, worldToClip);
        bool isSwitched = Vector4.GreaterThanAny(Vector4.Abs(list.Strengths - strengths), strengths * Switched);
        var viewNow = (worldToClip, output.Id, pixels);
        bool held = Holds;
        Holds = viewNow == view && !isSwitched && timedDraws == Gpu.TimedDraws && restless.Area <= MostRestless;
        (view, strengths, timedDraws) = (viewNow, list.Strengths, Gpu.TimedDraws);

        var dayNow = Shader.Globals.StateWithout(NotOfLight);
        if (Holds && !held)
        {
            (day, turn, frames, framesOfRecent, dayGoesOn) = (dayNow, 0, 0, 0, false);
            recent.Clear();
        }
        else if (Holds)
        {
            if (restless.Any)
                NoteRestless();
            // The mask of shadows changes with whatever moves, which is seen to already; a last look at all of it does no harm.
            bool isAnother = day.Numbers != dayNow.Numbers || (framesOfRecent == 0 && day.Pictures != dayNow.Pictures);
            if (frames == wanted && !dayGoesOn && isAnother)
                (day, dayGoesOn, framesOfDay) = (dayNow, true, 0);
        }
    }

    /// <summary>For a picture that is always drawn anew.</summary>
    public void Forget() => Holds = false;

    /// <summary>Has the frame that is drawn next look where it should.</summary>
    public Matrix4x4 Aim(Matrix4x4 projection, RenderTarget scene, Rect pixels)
    {
        Shader.Globals.Set(PictureStepId, Holds ? Math.Clamp(0.6f * scene.Width / pixels.Width, 0.25f, 0.75f) : 1);
        var shift = Shift * 2 / new Vector2(scene.Width, scene.Height);
        return projection * new Matrix4x4(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, shift.X, shift.Y, 0, 1);
    }

    /// <summary>The share of the scene that needs drawing; null for all of it.</summary>
    public Rect? MissingIn(RenderTarget scene)
    {
        const float Margin = 0.01f;
        if (!Holds || frames == 0 || frames < wanted || dayGoesOn || recent.Count == 0 || scene.Id != lastScene)
            return null;
        var all = recent[0];
        foreach (var share in recent)
            all = all.With(share);
        return all.Grown(Margin);
    }

    /// <summary>
    /// Gathers a frame's light, unless there is enough, and gives the picture so far. Whatever is drawn on that is gone in the next frame.
    /// </summary>
    public RenderTarget Take(RenderTarget scene, Vector2 size)
    {
        if (!IsComplete)
            Gather(scene, (int)size.X, (int)size.Y);
        material.Set("_Src", light);
        material.Set("_Single", spare);
        material.Set("_Share", (float)frames / wanted);
        Gpu.SetTarget(picture!);
        Gpu.Fill(material, DevelopPass);
        if (frames < wanted)
        {
            material.Set("_Share", 1);
            Fill(recent, DevelopPass);
        }
        return picture!;
    }

    public void Release()
    {
        light?.Destroy();
        spare?.Destroy();
        picture?.Destroy();
    }

    void Gather(RenderTarget scene, int width, int height)
    {
        float scale = (float)scene.Width / width;
        lastScene = scene.Id;
        material.Set("_Src", scene);
        material.Set("_Shift", new Vector4(Shift, scale, 0));
        if (frames == 0)
        {
            wanted = Math.Clamp((int)(FramesAtFullSize / (scale * scale)), FewestFrames, MostFrames);
            RenderTarget.Reuse(ref picture, width, height, TextureFormat.RgbaHalf, depth: true);
            Gpu.SetTarget(RenderTarget.Reuse(ref spare, width, height, TextureFormat.RgbaHalf));
            Gpu.Fill(material, SinglePass);
            Gpu.SetTarget(RenderTarget.Reuse(ref light, width, height, TextureFormat.RgbaHalf));
            Gpu.Clear(Colour.Clear, depth: false);
        }
        if (frames == 0 || restless.Any)
            Gpu.CopyDepth(scene, picture!);

        Gpu.SetTarget(light!);
        if (frames < wanted)
            Gpu.Fill(material, GatherPass);
        else if (framesOfRecent > 0)
            GatherRecent();
        Fill(restless.Moved, SinglePass);
        frames = Math.Min(frames + 1, wanted);
        framesOfRecent = Math.Max(framesOfRecent - 1, 0);
        if (framesOfRecent == 0)
            recent.Clear();
        if (dayGoesOn)
            GatherDay();
        turn = (turn + 1) % wanted;
    }

    /// <summary>While something goes on moving there, the older light fades a little, or the sum would grow for ever.</summary>
    void GatherRecent()
    {
        material.Set("_Keep", 1 - 0.5f / wanted);
        Fill(recent, FadePass);
        Fill(recent, GatherPass);
    }

    /// <summary>The picture changes once the new light is complete. Shown earlier, it would make the edges shimmer.</summary>
    void GatherDay()
    {
        Gpu.SetTarget(spare!);
        if (framesOfDay == 0)
            Gpu.Clear(Colour.Clear, depth: false);
        Gpu.Fill(material, GatherPass);
        Fill(restless.Moved, SinglePass);
        dayGoesOn = ++framesOfDay < wanted;
        if (!dayGoesOn)
            (light, spare) = (spare, light);
    }

    void NoteRestless()
    {
        material.Set("_Keep", KeptFrames / (framesOfRecent >= wanted - 1 ? 1 + KeptFrames : wanted));
        foreach (var target in (ReadOnlySpan<RenderTarget?>)[light, dayGoesOn ? spare : null])
        {
            if (target is null)
                continue;
            Gpu.SetTarget(target);
            Fill(restless.Changed, FadePass);
        }
        framesOfRecent = wanted;
        foreach (var share in restless.Changed)
            Restless.Add(recent, share);
        foreach (var share in restless.Moved)
            Restless.Add(recent, share);
    }

    void Fill(List<Rect> shares, int pass)
    {
        foreach (var share in shares)
        {
            Gpu.Scissor = share.Scaled(Gpu.Viewport.Size);
            Gpu.Fill(material, pass);
        }
        Gpu.Scissor = null;
    }

    static float Halton(int index, int radix)
    {
        float place = 0;
        for (float share = 1f / radix; index > 0; index /= radix, share /= radix)
            place += share * (index % radix);
        return place;
    }
}
