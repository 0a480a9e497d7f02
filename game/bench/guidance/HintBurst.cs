/*
 * Plays a 0.85 second burst of light over the hint button and then calls back, so that the hint
 * starts as the sparkle ends. The constructor builds the pictures once and hides them; Play
 * rewinds the clock and shows them, and HintButton feeds its frame time to Tick, which poses them
 * and returns a scale. Poses follow from the elapsed time alone, so ending a run resets just the
 * clock and the callback.
 */
namespace Velmora.Bench;

/// <summary>The sparkle round the magnifier's glass that comes before each hint.</summary>
sealed class HintBurst
{
    public const float FxLen = 0.85f;

    const float R = HintButton.GlassR;

    static readonly Colour[] StarColours = [Colour.White, new(1, 0.88f, 0.42f), new(1, 0.96f, 0.7f)];

    readonly CanvasRect fxBack, fxFront, fxRays;
    readonly Picture fxGlow, fxFlash, fxGlint, fxRing, fxTwinkle;
    readonly Picture[] rays = new Picture[12];
    readonly Spark[] fxSparks = new Spark[9];
    float fxT = -1;
    Action? fxDone;

    /// <summary>Both rectangles are points in the middle of the glass: one behind the magnifier, one before it.</summary>
    public HintBurst(CanvasRect back, CanvasRect front)
    {
        (fxBack, fxFront) = (back, front);
        fxGlow = Light("glow", back, FxSprites.RingPath, new Colour(1, 0.86f, 0.45f), 3.2f * R);
        fxRays = UiKit.Place(UiKit.NewRect("rays", back), 0, 0, 0, 0);
        for (int i = 0; i < rays.Length; i++)
        {
            var (size, colour) = i % 2 == 0
                ? (new Vector2(2.6f * R, 11), new Colour(1, 0.9f, 0.55f))
                : (new Vector2(1.9f * R, 8), new Colour(1, 0.97f, 0.85f));
            // The pivot at the inner end keeps a ray rooted in the middle of the glass as it is
            // turned; twelve steps of 30 degrees close the circle.
            var ray = (rays[i] = Light("ray", fxRays, FxSprites.RayPath, colour, 0)).Rect;
            (ray.Pivot, ray.Size, ray.Rotation) = (new Vector2(0, 0.5f), size, 30 * i);
        }

        fxFlash = UiKit.Rect("flash", front, Colour.White, -R, -R, 2 * R, 2 * R, UiKit.Circle());
        var arm = UiKit.Place(UiKit.NewRect("glint arm", front), 0, 0, 0, 0);
        arm.Rotation = -35;
        fxGlint = UiKit.Rect("glint", arm, Colour.White.WithAlpha(0.9f), 0, 0, 0, 0, UiKit.Round(3));
        fxRing = Light("ring", front, FxSprites.RingPath, new Colour(1, 0.95f, 0.75f), 2 * R);
        // The fixed seed gives the same scatter each time. The jitter stays under 0.06 of a turn,
        // less than the 1/9 between neighbours, so no two stars swap places.
        var dice = new Random(11);
        for (int i = 0; i < fxSparks.Length; i++)
        {
            var (angle, far) = (MathF.Tau * (i / 9f + 0.06f * dice.NextSingle()), (1.7f + 1.1f * dice.NextSingle()) * R);
            var star = Light("star", front, FxSprites.SparkPath, StarColours[i % 3], 12 + 12 * dice.NextSingle());
            fxSparks[i] = new Spark(star, angle, far, 0.08f + 0.12f * dice.NextSingle(), 540 * (dice.NextSingle() - 0.5f));
        }
        fxTwinkle = Light("twinkle", front, FxSprites.SparkPath, Colour.White, 1);
        fxTwinkle.Rect.Position = new Vector2(0.62f * R);
        ShowFx(false);
    }

    public bool Running => fxT >= 0;

    /// <summary>One of the effects' white pictures, centred on its parent's corner.</summary>
    public static Picture Light(string name, CanvasRect parent, string path, Colour colour, float side)
    {
        FxSprites.Register();
        return UiKit.PlaceCentre(UiKit.NewRect(name, parent), 0, 0, side, side)
            .Node.Add(new Picture { Sprite = UiKit.Load(path), Colour = colour });
    }

    public void Play(Action done)
    {
        (fxT, fxDone) = (0, done);
        ShowFx(true);
        // Poses the start at once; otherwise the last run's final pose could show.
        Tick(0);
        GameAudio.Play("sparkle");
    }

    /// <summary>Gives the factor on the button's size: it ducks, and springs back.</summary>
    public float Tick(float dt)
    {
        if (!Running)
            return 1;
        float t = fxT += dt;
        // HintButton passes FxLen itself while it is withdrawn, which ends a run at once, callback
        // included. The state is cleared before that call, so the callback finds Running false and
        // may start another burst.
        if (t >= FxLen)
        {
            var done = fxDone;
            (fxT, fxDone) = (-1, null);
            ShowFx(false);
            done?.Invoke();
            return 1;
        }

        PoseBack(t);
        PoseFront(t);
        foreach (var spark in fxSparks)
            spark.Pose(t);
        // The button shrinks to 0.86 in the first 0.1 seconds; the spring then starts from 1 -
        // 0.14, the same 0.86, so the two halves meet without a jump.
        float since = t - 0.1f;
        return since < 0 ? 1 - 1.4f * t : 1 + MathF.Exp(-5 * since) * (0.3f * MathF.Sin(13 * since) - 0.14f * MathF.Cos(13 * since));
    }

    void PoseBack(float t)
    {
        float grown = Maths.InverseLerp(0.08f, 0.36f, t);
        (fxRays.Scale, fxRays.Rotation) = (new Vector2(MathF.Max(Ease.OutBack(grown), 0.001f)), -110 * t);
        // Full strength comes when the rays are half grown, at 0.22 seconds; the fade ends at
        // 0.85, with the run.
        foreach (var ray in rays)
            Fade(ray, 0.85f * Maths.Clamp01(2 * grown) * (1 - Maths.InverseLerp(0.5f, 0.85f, t)));
        Fade(fxGlow, 0.55f * Bell(t, 0.05f, 0.8f));
        fxGlow.Rect.Scale = new Vector2(Maths.Lerp(0.7f, 1.2f, t / 0.4f));
    }

    void PoseFront(float t)
    {
        Fade(fxFlash, 0.75f * Bell(t, 0.08f, 0.45f));
        float spread = Maths.InverseLerp(0.12f, 0.62f, t);
        Fade(fxRing, spread > 0 ? 0.9f * (1 - spread) : 0);
        fxRing.Rect.Scale = new Vector2(1 + 2.4f * Ease.OutCubic(spread));

        // A chord that crosses the glass.
        float crossed = Maths.InverseLerp(0.22f, 0.52f, t);
        // x runs from -0.92 R to 0.92 R. The bar is about 1.84 R high in the middle and 0.12 R at
        // either end, so it keeps within the round glass.
        float x = (2 * Ease.InOutCubic(crossed) - 1) * 0.92f * R;
        UiKit.PlaceCentre(fxGlint, x, 0, 8, 2 * MathF.Sqrt(MathF.Max(0.85f * R * R - x * x, 0))).Node.Active = crossed is > 0 and < 1;
        (fxTwinkle.Rect.Size, fxTwinkle.Rect.Rotation) = (new Vector2(30 * Bell(t, 0.5f, 0.85f) + 0.01f), 200 * t);
    }

    void ShowFx(bool on) => fxBack.Node.Active = fxFront.Node.Active = on;

    /// <summary>
    /// Half a sine wave: 0 outside the span and 1 midway, which for the flash is at 0.265 seconds.
    /// </summary>
    static float Bell(float t, float from, float to) => t > from && t < to ? MathF.Sin(MathF.PI * (t - from) / (to - from)) : 0;

    static void Fade(Picture picture, float alpha) => picture.Colour = picture.Colour.WithAlpha(alpha);

    readonly record struct Spark(Picture Star, float Angle, float Distance, float Delay, float Spin)
    {
        public void Pose(float t)
        {
            var (flown, rect) = (Maths.Clamp01((t - Delay) / 0.6f), Star.Rect);
            rect.Position = Maths.Direction(Angle) * float.Lerp(0.4f * R, Distance, Ease.OutCubic(flown));
            // The star has shrunk away by 0.87 of its flight. Even the longest delay, just under
            // 0.2, lets the flight end by 0.8, before the pictures are hidden.
            rect.Scale = new Vector2(MathF.Max(MathF.Sin(MathF.PI * MathF.Min(1.15f * flown, 1)), 0.001f));
            rect.Rotation = t * Spin;
            Fade(Star, flown > 0 ? 1 : 0);
        }
    }
}
