namespace Velmora.Look;

// Without a card, the low tier draws its scene finer than the window: twice the pixels keep small letters whole, and cost a software
// driver a third of what several samples do. A machine that can't hold the frame rate gives up as many as it must, down to a softer
// scene than the window's, and takes them back step by step. The counter is mostly flat pictures: it always keeps the window's pixels. So
// does the finished device while it rests to be admired, though something on it may go on moving.
public static partial class Quality
{
    const float FrugalWindowSeconds = 2, LeastFrugalFps = 30, SpareFrugalFps = 37;

    /// <summary>Small lettering stays legible on a device that moves, for a little shimmer.</summary>
    const float FrugalMipBias = -0.8f;

    static readonly float[] FrugalScales = [1.41f, 1.25f, 1.12f, 1, 0.88f, 0.78f, 0.69f];
    static (int Step, int Frames, float Seconds) frugal;
    static bool finishedRests;

    /// <summary>How many pixels a scene has at most that the processor draws.</summary>
    public static int FinestFrugalScene => (int)(ForTheCores * FrugalScales[0] * FrugalScales[0]);

    static bool KeepsPixels => counterUp || finishedRests;

    static float FrugalScale => KeepsPixels ? Math.Max(FrugalScales[frugal.Step], 1) : FrugalScales[frugal.Step];

    /// <summary>The step with as many pixels as the window.</summary>
    static int WindowStep => StepFor(1);

    static int MostFrugalPixels =>
        Math.Max((int)(ForTheCores * FrugalScale * FrugalScale), KeepsPixels ? Panel.w * Panel.h : 0);

    public static void FinishedRests(bool on)
    {
        if (on == finishedRests)
            return;
        finishedRests = on;
        if (applied)
            SetRenderer();
    }

    static int StepFor(float scale) =>
        Array.FindIndex(FrugalScales, step => step <= scale) is >= 0 and var fits ? fits : FrugalScales.Length - 1;

    static void FitFrugalScale(float dt)
    {
        bool showsCost = dt is > 0 and <= LongestFrame && !Pacing.Resting
            && LookScene.Instance?.game?.Camera is not ({ Enabled: false } or { StandsStill: true });
        if (!Frugal || !showsCost || GfxTune.Active)
            return;
        frugal = (frugal.Step, frugal.Frames + 1, frugal.Seconds + dt);
        if (frugal.Seconds < FrugalWindowSeconds)
            return;
        float fps = frugal.Frames / frugal.Seconds;
        int step = fps < LeastFrugalFps ? StepFor(FrugalScale * MathF.Sqrt(fps / LeastFrugalFps))
            : Math.Max(frugal.Step - (fps > SpareFrugalFps ? 1 : 0), 0);
        // Slow frames there say nothing about the bench at work.
        if (KeepsPixels)
            step = Math.Min(step, Math.Max(frugal.Step, WindowStep));
        frugal = (step, 0, 0);
        SetRenderer();
    }
}
