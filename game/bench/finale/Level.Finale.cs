namespace Velmora.Bench;

// The end of a job in its plainest form: the device turns its best side to the player and glows.
public sealed partial class Level
{
    const float ShowcaseSeconds = 1.1f, GlowSeconds = 1.8f, CelebrateAt = 0.5f;

    static readonly Colour GlowColour = Colour.Hex(0xFFA842);

    public bool showcaseOn, showcaseHurry, explodeOn, explodeReplay, explodeSkipped, finaleOn, finaleSeqOn;
    public float showcaseT, finaleT, reviveLampK = 1;

    /// <summary>This job ends with the exploded view; until that has played, the "brand new" look is held back.</summary>
    public bool exThisWin, brandNewHeld;
    public string exPlanHash = "";
    public List<Node> powerShows = [];

    public static bool ExplodeFinale => false;

    /// <summary>Seconds left of the device's own power-on show.</summary>
    public float Show20Left => 0;

    async TweenTask Showcase(Quaternion rest)
    {
        showcaseOn = true;
        var (from, fromScale) = (device.LocalRotation, device.LocalScale.X);
        await tw.Run(ShowcaseSeconds, k =>
        {
            showcaseT = k;
            device.LocalRotation = Maths.Slerp(from, rest, k);
            device.LocalScale = new Vector3(float.Lerp(fromScale, baseScale, k));
        }, Ease.InOutCubic);
        ResetZoom();
        showcaseOn = false;
    }

    void StartFinale(out TweenTask celebrate, out TweenTask end)
    {
        finaleOn = true;
        celebrate = tw.Wait(CelebrateAt);
        end = tw.Run(GlowSeconds, k =>
        {
            finaleT = k * GlowSeconds;
            var swell = k < 1 ? MathF.Sin(MathF.PI * Ease.OutCubic(k)) : 0;
            device.LocalScale = new Vector3(baseScale * (1 + 0.05f * swell));
            foreach (var part in parts)
                Glow(part, GlowColour, 0.12f * swell);
        }, Ease.Linear).Then(() => finaleOn = false);
    }

    /// <summary>The level wants this tap, whatever of the desk lies under it.</summary>
    public bool ClaimsTap(float x, float y) => BadgeHit(x, y) != null || PickPart(x, y) != null;

    void PrepareFinale()
    {
        exPlanHash = FinaleHash();
        if (!string.IsNullOrEmpty(plan?.winTune))
            WinTunes.Prepare(plan.winTune);
        FinalePlans.Warm();
    }

    string FinaleHash() => "";

    void Show20Prep() { }

    void LookStart() { }

    Quaternion? FinishTurn20() => null;

    TweenTask Explode(bool replay) => TweenTask.Done();

    void PowerOn()
    {
        LampPowerOn();
        if (data.AssetKey == "bellclock")
            _ = ClockRings();
        else if (data.AssetKey == "yellowphone")
            PhoneRings();
    }

    void Celebrate() { }

    public void SkipExplode() { }

    public void SkipFinale() { }

    /// <summary>A band of light over a node, and over at most so many like it.</summary>
    public void SweepOver(Node node, float seconds, int maxTwins) { }

    Node? ShowFind(string name) => inner.FindDeep(name);

    void Tone(float hertz, float seconds, string wave, float volume, float at = 0, float to = 0, float attack = 0, float cutoff = 0) { }

    void PolishOptics() { }

    void TickShowcase(float dt) { }

    void TickExplode(float dt) { }

    void TickFinale(float dt) { }

    void TickTune(float dt) { }

    void HideUi(bool hide) { }

    void RestoreUi() { }

    void ClearShowFx() { }

    void DisposeExplode() { }

    void DisposeFinale() { }
}
