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

    /// <summary>With this share of its frames, the light is finer than any single one of them, and is all that shows.</summary>
    const float Outdoes = 1 / 3f;

    /// <summary>When more of the picture is restless, as when the device turns, all of it is.</summary>
    const float MostRestless = 0.3f;

    /// <summary>A light that changes by more than this share from one frame to the next was switched; less is the day going by.</summary>
    const float Switched = 0.02f;

    static readonly PropertyId PictureStepId = "uPictureStep";

    /// <summary>Globals that tell of the view or of a single draw.</summary>
    static readonly HashSet<int> NotOfLight =
    [
        .. ((PropertyId[])
        [
            "uView", "uProjection", "uViewProjection", "uCameraPosition", "uViewportRect", "uTime", "uUnshadowed", "uLowering",
            "uSurvey", "uToWhole", PictureStepId,
        ]).Select(static id => id.Number),
    ];

    /// <summary>The day goes on in steps that lie further apart. What changes more often is a show, as at a job's end.</summary>
    const int FramesBetweenSteps = 6;

    readonly Material material = new("Hidden/LongExposure");
    readonly Restless restless = new();

    /// <summary>
    /// Where something has moved, and more light is needed than elsewhere; where looks differ from those in the light; and where no frame
    /// has shown the latest looks yet.
    /// </summary>
    readonly List<Rect> moved = [], changed = [], owed = [];

    /// <summary>The light of many frames; and that of the day as it has gone on, until there is enough of it.</summary>
    RenderTarget? light, next;

    /// <summary>What one frame that looks straight showed when the light was gathered, and shows now: the difference is added.</summary>
    RenderTarget? then, now;

    RenderTarget? picture;
    (Matrix4x4, Vector2) view;
    (int Numbers, int Pictures) day;
    int lastScene, turn, wanted, frames, framesOfMoved, framesOfDay;
    int lastNumbers, framesOfSameNumbers;
    bool looksStraight, dayGoesOn, settles;
    long timedDraws;
    Vector4 strengths;

    /// <summary>The picture stands, but for a little of it.</summary>
    public bool Holds { get; private set; }

    /// <summary>There is enough light: the scene need not be drawn.</summary>
    public bool IsComplete => Holds && !NeedsLight && owed.Count == 0;

    bool NeedsLight => frames == 0 || frames < wanted || framesOfMoved > 0 || dayGoesOn;

    /// <summary>How far the next frame looks past the middle of each of the scene's pixels, in pixels.</summary>
    Vector2 Shift => looksStraight || turn == 0 ? Vector2.Zero : new Vector2(Halton(turn, 2), Halton(turn, 3)) - new Vector2(0.5f);

    /// <summary>Compares what is to be drawn with the last picture.</summary>
    public void Watch(DrawList list, in Matrix4x4 worldToClip, Vector2 pixels)
    {
        restless.Look(list, worldToClip);
        bool isSwitched = Vector4.GreaterThanAny(Vector4.Abs(list.Strengths - strengths), strengths * Switched);
        var viewNow = (worldToClip, pixels);
        var dayNow = Shader.Globals.StateWithout(NotOfLight);
        bool isSame = dayNow.Numbers == lastNumbers;
        bool isShow = !isSame && framesOfSameNumbers < FramesBetweenSteps;
        (lastNumbers, framesOfSameNumbers) = (dayNow.Numbers, isSame ? framesOfSameNumbers + 1 : 0);
        bool held = Holds;
        Holds = viewNow == view && !isSwitched && !isShow && timedDraws == Gpu.TimedDraws && restless.Area <= MostRestless;
        (view, strengths, timedDraws) = (viewNow, list.Strengths, Gpu.TimedDraws);

        if (!Holds)
        {
            looksStraight = true;
            return;
        }
        if (!held)
        {
            (day, turn, frames, framesOfMoved, dayGoesOn) = (dayNow, 0, 0, 0, false);
            moved.Clear();
            changed.Clear();
            owed.Clear();
        }
        Note(dayNow);
        // What is restless would shimmer if its frames looked elsewhere each time. While light is needed, it has every other frame.
        looksStraight = owed.Count > 0 && !(looksStraight && NeedsLight);
    }

    /// <summary>For a picture that is always drawn anew.</summary>
    public void Forget() => (Holds, looksStraight) = (false, true);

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
        if (!Holds || frames == 0 || frames < wanted || dayGoesOn || scene.Id != lastScene)
            return null;
        Rect? all = null;
        foreach (var shares in (ReadOnlySpan<List<Rect>>)[moved, owed])
        {
            foreach (var share in shares)
                all = all?.With(share) ?? share;
        }
        return all?.Grown(Margin);
    }

    /// <summary>
    /// Gathers a frame's light, unless there is enough, and gives the picture so far. Whatever is drawn on that is gone in the next frame.
    /// </summary>
    public RenderTarget Take(RenderTarget scene, Vector2 size)
    {
        if (!IsComplete)
            Gather(scene, (int)size.X, (int)size.Y);
        material.Set("_Src", light);
        material.Set("_Then", then);
        material.Set("_Now", now);
        material.Set("_Share", MathF.Min(frames / (Outdoes * wanted), 1));
        Gpu.SetTarget(picture!);
        Gpu.Fill(material, DevelopPass);
        return picture!;
    }

    public void Release()
    {
        foreach (var target in (RenderTarget?[])[light, next, then, now, picture])
            target?.Destroy();
    }

    void Note((int Numbers, int Pictures) dayNow)
    {
        foreach (var share in restless.Moved)
            Restless.Add(moved, share);
        framesOfMoved = restless.Moved.Count > 0 ? wanted : framesOfMoved;
        foreach (var share in restless.Switched)
            Restless.Add(restless.Changed, share);
        foreach (var share in restless.Changed)
        {
            Restless.Add(changed, share);
            if (frames >= wanted && (framesOfMoved == 0 || !moved.Exists(share.Overlaps)))
            {
                Restless.Add(owed, share);
                continue;
            }
            // Light that is being gathered would hold the new looks in some of its frames, and the difference would add them once more: a
            // screw that flashes as it is driven in would turn blue. So the light begins anew here, too.
            Restless.Add(restless.Moved, share);
            Restless.Add(moved, share);
            framesOfMoved = Math.Max(framesOfMoved, wanted - frames);
        }
        settles &= restless.Changed.Count == 0;
        if (frames == 0 || frames < wanted || dayGoesOn)
            return;
        // The mask of shadows changes with whatever moves, which is seen to already; a last look at all of it does no harm.
        bool isCalm = !restless.Any && framesOfMoved == 0;
        if (day.Numbers != dayNow.Numbers || (isCalm && (day.Pictures != dayNow.Pictures || changed.Count > 0)))
            (day, dayGoesOn, framesOfDay, settles) = (dayNow, true, 0, isCalm);
    }

    void Gather(RenderTarget scene, int width, int height)
    {
        float scale = (float)scene.Width / width;
        lastScene = scene.Id;
        material.Set("_Src", scene);
        material.Set("_Shift", new Vector4(Shift, scale, 0));
        if (frames == 0)
            Begin(scene, width, height);
        else if (restless.Any)
            Gpu.CopyDepth(scene, picture!);

        if (!looksStraight || frames == 0)
            GatherLight();
        Fill(restless.Moved, SinglePass, light!, next!, then!, now!);
        if (!looksStraight)
            return;
        Fill(owed, SinglePass, now!);
        owed.Clear();
    }

    void Begin(RenderTarget scene, int width, int height)
    {
        float scale = (float)scene.Width / width;
        wanted = Math.Clamp((int)(FramesAtFullSize / (scale * scale)), FewestFrames, MostFrames);
        Gpu.CopyDepth(scene, RenderTarget.Reuse(ref picture, width, height, TextureFormat.RgbaHalf, depth: true));
        Gpu.SetTarget(RenderTarget.Reuse(ref then, width, height, TextureFormat.RgbaHalf));
        Gpu.Fill(material, SinglePass);
        Gpu.SetTarget(RenderTarget.Reuse(ref now, width, height, TextureFormat.RgbaHalf));
        Gpu.Fill(material, SinglePass);
        RenderTarget.Reuse(ref next, width, height, TextureFormat.RgbaHalf);
        Gpu.SetTarget(RenderTarget.Reuse(ref light, width, height, TextureFormat.RgbaHalf));
        Gpu.Clear(Colour.Clear, depth: false);
    }

    void GatherLight()
    {
        if (frames < wanted)
        {
            Gpu.SetTarget(light!);
            Gpu.Fill(material, GatherPass);
            // What changed its looks meanwhile is a mixture.
            if (++frames == wanted)
                CopyChanged(then!);
        }
        else if (framesOfMoved > 0)
        {
            // While something goes on moving nearby, older light fades a little, or the sum would grow for ever.
            material.Set("_Keep", 1 - 0.5f / wanted);
            Fill(moved, FadePass, light!);
            Fill(moved, GatherPass, light!);
        }
        if (framesOfMoved > 0 && --framesOfMoved == 0)
            moved.Clear();
        if (dayGoesOn)
            GatherDay();
        turn = (turn + 1) % wanted;
    }

    /// <summary>The picture changes once the new light is complete. Shown earlier, it would make the edges shimmer.</summary>
    void GatherDay()
    {
        Gpu.SetTarget(next!);
        if (framesOfDay == 0)
            Gpu.Clear(Colour.Clear, depth: false);
        Gpu.Fill(material, GatherPass);
        dayGoesOn = ++framesOfDay < wanted;
        if (dayGoesOn)
            return;
        (light, next) = (next, light);
        if (!settles)
        {
            CopyChanged(next!);
            return;
        }
        changed.Clear();
        Gpu.SetTarget(then!);
        Gpu.Copy(now!);
    }

    void CopyChanged(RenderTarget from)
    {
        Gpu.SetTarget(light!);
        foreach (var share in changed)
        {
            Gpu.Scissor = share.Scaled(Gpu.Viewport.Size);
            Gpu.Copy(from);
        }
    }

    void Fill(List<Rect> shares, int pass, params ReadOnlySpan<RenderTarget> targets)
    {
        if (shares.Count == 0)
            return;
        foreach (var target in targets)
        {
            Gpu.SetTarget(target);
            foreach (var share in shares)
            {
                Gpu.Scissor = share.Scaled(Gpu.Viewport.Size);
                Gpu.Fill(material, pass);
            }
        }
    }

    static float Halton(int index, int radix)
    {
        float place = 0;
        for (float share = 1f / radix; index > 0; index /= radix, share /= radix)
            place += share * (index % radix);
        return place;
    }
}
