namespace Velmora.Bench;

/// <summary>The end of a job in its plainest form: the device turns its best side to the player and glows.</summary>
public sealed partial class Finale(Level level) : Topic(level)
{
    const float ShowcaseSeconds = 1.1f, GlowSeconds = 1.8f, CelebrateAt = 0.5f;

    static readonly Colour GlowColour = Colour.Hex(0xFFA842);

    static readonly Colour WinSparkle = new(1, 231 / 255f, 163 / 255f, 1);

    public bool showcaseOn { get; private set; }
    public bool showcaseHurry { get; private set; }
    public bool explodeOn { get; private set; }
    public bool explodeReplay { get; private set; }
    public bool explodeSkipped { get; private set; }
    public bool finaleOn { get; private set; }
    public bool finaleSeqOn { get; private set; }
    float showcaseT;
    public float finaleT { get; private set; }
    public float reviveLampK { get; private set; } = 1;

    /// <summary>This job ends with the exploded view; until that has played, the "brand new" look is held back.</summary>
    public bool exThisWin { get; private set; }
    public bool brandNewHeld { get; private set; }
    public string exPlanHash { get; private set; } = "";
    public List<Node> powerShows { get; private set; } = [];

    /// <summary>The finger that is down will skip the finale when it lifts.</summary>
    bool finaleTapWaits;

    /// <summary>Nodes that turn (radians a second) and nodes that pulse in height, once the device runs.</summary>
    public readonly List<(Node node, Vector3 axis, float speed)> spinners = [];
    readonly List<Node> pulsers = [];
    readonly Dictionary<Node, float> pulseBase = [];
    public float spinMult { get; private set; } = 1;

    public static bool ExplodeFinale => false;

    /// <summary>Seconds left of the device's own power-on show.</summary>
    public float Show20Left => 0;

    public bool ShowingOff => showcaseOn || finaleOn;

    async TweenTask Showcase(Quaternion rest)
    {
        showcaseOn = true;
        var worn = DeviceLook.WearAll;
        var (from, fromScale) = (level.device.LocalRotation, level.device.LocalScale.X);
        await tw.Run(ShowcaseSeconds, k =>
        {
            showcaseT = k;
            DeviceLook.WearAll = (1 - k) * worn;
            level.device.LocalRotation = Maths.Slerp(from, rest, k);
            level.device.LocalScale = new Vector3(float.Lerp(fromScale, level.baseScale, k));
        }, Ease.InOutCubic);
        level.ResetZoom();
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
            level.device.LocalScale = new Vector3(level.baseScale * (1 + 0.05f * swell));
            foreach (var part in level.parts)
                Level.Glow(part, GlowColour, 0.12f * swell);
        }, Ease.Linear).Then(() => finaleOn = false);
    }

    public void PrepareFinale()
    {
        exPlanHash = FinaleHash();
        if (!string.IsNullOrEmpty(level.plan?.winTune))
            WinTunes.Prepare(level.plan.winTune);
        FinalePlans.Warm();
    }

    string FinaleHash() => "";

    public void Show20Prep() { }

    public void BuildPowerShows() => powerShows = PowerShow.Build(level.data.AssetKey, level.NodesById(_ => true));

    public void LookStart() { }

    Quaternion? FinishTurn20() => null;

    TweenTask Explode(bool replay) => TweenTask.Done();

    void PowerOn() => level.Script.PowerOn();

    void Celebrate() { }

    public void SkipExplode() { }

    public void SkipFinale() { }

    public Node? ShowFind(string name) => level.inner.FindDeep(name);

    public void Tone(float hertz, float seconds, string wave, float volume, float at = 0, float to = 0, float attack = 0,
        float cutoff = 0)
    { }

    void PolishOptics() { }

    void TickShowcase(float dt) { }

    void TickExplode(float dt) { }

    void TickFinale(float dt) { }

    void TickTune(float dt) { }

    public void HideUi(bool hide) { }

    void RestoreUi() { }

    void DisposeExplode() { }

    void DisposeFinale() { }

    /// <summary>A touch hurries or skips the shows at the job's end. True when that is all that it does.</summary>
    public bool ShowTakesTouch()
    {
        if (explodeOn)
        {
            SkipExplode();
            if (explodeReplay)
                return true;
        }
        if (level.phase != Phase.Done)
            return false;

        if (finaleOn && level.InputLocked)
            SkipFinale();
        else if (finaleOn)
            finaleTapWaits = true;
        if (level.phase == Phase.Done)
            HurryShowcase();
        return false;
    }

    /// <summary>The finger that landed during the finale lifts; unless it turned the device, that skips the rest.</summary>
    public void TouchEnded(bool turned)
    {
        if (finaleTapWaits && !turned && finaleOn)
            SkipFinale();
        finaleTapWaits = false;
    }

    public void HurryShowcase() => showcaseHurry |= showcaseOn && showcaseT > 0.2f;

    public async TweenTask ShowOff()
    {
        level.UpdateProgress();
        exThisWin = brandNewHeld = ExplodeFinale;
        await Showcase(FinishTurn20() ?? DeviceViewer.FinishRotation(level.data));
        if (!level.alive || !exThisWin)
            return;
        await Explode(replay: false);
        if (level.alive)
            level.inputLockedUntil = level.time;
    }

    public async TweenTask PlayFinale()
    {
        var skipped = exThisWin && explodeSkipped;
        brandNewHeld = false;
        PowerOn();
        GameAudio.Play("power");
        StartFinale(out var celebrate, out var end);
        if (skipped)
        {
            finaleT = MathF.Max(finaleT, 0.25f);
            SkipFinale();
        }

        await celebrate;
        if (level.alive && Show20Left > 0)
            await tw.Wait(Show20Left);
        if (!level.alive)
            return;

        if (!exThisWin && !finaleSeqOn)
            GameAudio.Play("win");
        HapticUtility.Play(HapticCode.H5);
        Celebrate();
        if (!exThisWin)
            WorldFx.Sparkle(level.device.Position, WinSparkle, 14, 1.1f * world.radius, ring: false);
        await end;
    }

    public void TickLook(float dt)
    {
        foreach (var (node, axis, speed) in spinners)
        {
            if (node.Alive)
                node.LocalRotation = (node.LocalRotation * Maths.AngleAxis(speed * spinMult * dt * Maths.RadToDeg, axis)).Normalised;
        }
        foreach (var node in pulsers)
        {
            if (node.Alive)
                node.LocalScale =
                    node.LocalScale with { Y = pulseBase.GetValueOrDefault(node, 1) * (1 + 0.08f * MathF.Sin(14 * level.time)) };
        }
        PolishOptics();
        TickShowcase(dt);
        TickExplode(dt);
        TickFinale(dt);
        TickTune(dt);
    }

    public void Dispose()
    {
        ShowFx.ClearShowFx();
        showcaseOn = false;
        RestoreUi();
        DisposeExplode();
        DisposeFinale();
        WinTunes.Stop(0.8f);
    }
}
