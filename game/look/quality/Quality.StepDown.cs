namespace Velmora.Look;

// Frame times are judged in windows of five seconds. When they fall short, an automatic tier steps down. On a phone, the low tier then
// lowers its scale, once and for good; after that it caps the frame rate at one that the phone can hold. On a PC it draws as much of the
// window's pixels as the card can.
public static partial class Quality
{
    const string LowDownKey = "quality.lowDown";
    const float WindowSeconds = 5, LongestFrame = 0.5f;
    const int StepDownBelowFps = 40;
    const float ShortOfGoal = 0.8f, NearEnoughToCap = 0.85f, GpuShareOfSlowFrame = 0.75f, LeastCardScale = 0.5f;
    const int LowSlowRuns = 3, LowestCap = 30;

    static readonly int[] Caps = [45, 40, LowestCap];
    static readonly List<float> gpuSamples = [];
    static int sampleCount;
    static float sampleTime;
    static int lowSlow;
    static bool? lowDown;
    static float cardScale = 1;

    /// <summary>0 when there is none.</summary>
    public static int FpsCap { get; private set; }

    /// <summary>The low tier has lowered its scale on this machine.</summary>
    public static bool LowIsDown => lowDown ??= Preferences.GetInt(LowDownKey) == 1;

    public static void NewJob()
    {
        EmptyWindow();
        lowSlow = 0;
    }

    /// <param name="judged">The player is at work and nothing else is busy, so the frame shows what play costs.</param>
    public static void Frame(float dt, bool judged) => Frame(dt, judged, static () => FrameTiming.Capture()?.GpuMs ?? 0);

    /// <summary>The next lower cap that the panel shows evenly and that the measured rate nearly reaches.</summary>
    public static int NextCap(float fps)
    {
        foreach (int cap in Caps)
        {
            bool fits = cap == LowestCap || (PanelRate.Own % cap == 0 && fps >= NearEnoughToCap * cap);
            if (fits && (FpsCap == 0 || cap < FpsCap))
                return cap;
        }
        return FpsCap;
    }

    internal static void Frame(float dt, bool judged, Func<float> gpuTime)
    {
        FitFrugalScale(dt);
        if (!judged || dt is not (> 0 and <= LongestFrame) || GfxTune.Active)
            return;
        bool auto = Choice == "auto";
        if (!Phone)
        {
            bool mayDrop = (auto || Tier == "low") && !WithoutCard;
            if (mayDrop && !Pacing.Resting && Pacing.MaxFps is 0 or >= StepDownBelowFps && Sampled(dt, gpuTime) is { } pcFps)
                StepDownForCard(pcFps);
            return;
        }
        bool capOk = Tier == "low" && Pacing.LowCapOk();
        bool lowFresh = Tier == "low" && !LowIsDown;
        if (!auto && !capOk && !lowFresh)
            return;

        if (Sampled(dt, gpuTime) is not { } fps)
            return;
        bool gpuSlow = GpuIsTheSlowSide(frameMs: 1000 / fps);
        EmptyWindow();
        if (auto && gpuSlow && fps < StepDownBelowFps && Rank(Tier) > 0)
            Apply(OfRank(Rank(Tier) - 1));
        else if (lowFresh && gpuSlow && fps < ShortOfGoal * Goal)
            CountSlowWindow(fps);
        else
            CapIfShort(fps, capOk);
    }

    /// <summary>The window's frames a second, with its last frame.</summary>
    static float? Sampled(float dt, Func<float> gpuTime)
    {
        sampleCount++;
        sampleTime += dt;
        if (gpuTime() is > 0 and var gpuMs)
            gpuSamples.Add(gpuMs);
        return sampleTime < WindowSeconds ? null : sampleCount / sampleTime;
    }

    /// <summary>A PC has many reasons to be slow, so its card is only blamed for what was measured. That holds until the player chooses.</summary>
    static void StepDownForCard(float fps)
    {
        bool cardIsSlow = gpuSamples.Count * 2 >= sampleCount && GpuIsTheSlowSide(frameMs: 1000 / fps);
        EmptyWindow();
        if (!cardIsSlow || fps >= StepDownBelowFps || cardScale == LeastCardScale)
            return;
        if (Tier == "low")
            cardScale = Math.Max(cardScale * MathF.Sqrt(fps / StepDownBelowFps), LeastCardScale);
        Apply(OfRank(Rank(Tier) - 1));
    }

    static int Goal => FpsCap > 0 ? FpsCap : Pacing.MaxFps is > 0 and < 1000 ? Pacing.MaxFps : Math.Max(PanelRate.Own, LowestCap);

    /// <summary>With too few timings to tell, the card is blamed.</summary>
    static bool GpuIsTheSlowSide(float frameMs) =>
        gpuSamples.Count * 2 < sampleCount || GfxTune.Median(gpuSamples) > GpuShareOfSlowFrame * frameMs;

    static void CountSlowWindow(float fps)
    {
        if (++lowSlow < LowSlowRuns)
            return;
        lowSlow = 0;
        lowDown = true;
        Preferences.Set(LowDownKey, 1);
        Preferences.Flush();

        float before = SceneShare;
        Apply("low");
        Log.Info($"[quality] low short {LowSlowRuns} windows in a row ({fps:0.0} fps of {Goal}, GPU the slow side): " +
            $"scene {before:0.00} -> {SceneShare:0.00} of the panel, kept");
    }

    static void CapIfShort(float fps, bool capOk)
    {
        lowSlow = 0;
        int target = FpsCap > 0 ? FpsCap : Pacing.MaxFps;
        if (!capOk || target <= LowestCap || fps >= ShortOfGoal * target || NextCap(fps) == FpsCap)
            return;
        FpsCap = NextCap(fps);
        PanelRate.For(FpsCap);
        Log.Info($"[quality] low still short ({fps:0.0} fps of {target}): frames capped at {FpsCap}, panel {PanelRate.Own} Hz");
    }

    static void LiftCap()
    {
        if (FpsCap == 0)
            return;
        FpsCap = 0;
        PanelRate.For(Pacing.MaxFps);
    }

    static void EmptyWindow()
    {
        (sampleCount, sampleTime) = (0, 0);
        gpuSamples.Clear();
    }
}
