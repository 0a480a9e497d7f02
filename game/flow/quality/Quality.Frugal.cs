namespace Velmora.Flow;

// Without a card, the low tier draws its scene finer than the window: twice the pixels keep small letters whole, and cost a software
// driver a third of what several samples do. A machine that can't hold the frame rate gives them up step by step, and takes them back.
public static partial class Quality
{
    const float FrugalWindowSeconds = 2, LeastFrugalFps = 21, SpareFrugalFps = 26;

    static readonly float[] FrugalScales = [1.41f, 1.25f, 1.12f, 1];
    static (int Step, int Frames, float Seconds) frugal;

    static float FrugalScale => FrugalScales[frugal.Step];

    static void FitFrugalScale(float dt)
    {
        bool showsCost = dt is > 0 and <= LongestFrame && !BenchGame.Resting && BenchGame.Instance?.cam.Enabled != false;
        if (!Frugal || !showsCost || GfxTune.Active)
            return;
        frugal = (frugal.Step, frugal.Frames + 1, frugal.Seconds + dt);
        if (frugal.Seconds < FrugalWindowSeconds)
            return;
        int change = (frugal.Frames / frugal.Seconds) switch { < LeastFrugalFps => 1, > SpareFrugalFps => -1, _ => 0 };
        frugal = (Math.Clamp(frugal.Step + change, 0, FrugalScales.Length - 1), 0, 0);
        SetRenderer();
    }
}
