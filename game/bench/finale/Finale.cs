namespace Velmora.Bench;

/// <summary>
/// The end of a job: the device turns to the light, opens into an exploded view, closes, is switched on and comes alive. This class
/// keeps the order of those stages, each of which is a class of its own (see docs/finale.md).
/// </summary>
public sealed partial class Finale : Topic
{
    /// <summary>The mat's layout show is kept clear of the camera.</summary>
    public static bool CameraDogeShow;
    public static bool FinalePush;

    /// <summary>Seconds after which a device that goes home is out of sight in its parcel.</summary>
    public const float Packed = 1.4f;

    static readonly Colour WinSparkle = Colour.Hex(0xFFE7A3);

    /// <summary>Nodes, meshes, materials and textures of beats and shows; they go with the job.</summary>
    readonly List<IAlive> finaleMade = [];

    /// <summary>
    /// What the later stages will need is made a piece a frame while the device turns. What is left, they make themselves.
    /// </summary>
    readonly Queue<Action> ahead = [];

    /// <summary>The finger that is down will skip the finale when it lifts.</summary>
    bool finaleTapWaits;

    public Finale(Level level) : base(level)
    {
        Showcase = new Showcase(level);
        Exploded = new ExplodedView(level);
        Power = new Power(level);
        Screens = new DeviceScreens(level);
        Timeline = new Timeline(level);
        Revive = new Revive(level);
        Toy = new Toy(level);
    }

    public static bool FinaleDebug => Switches.Has("-finaledebug");

    public Showcase Showcase { get; }
    public ExplodedView Exploded { get; }
    public Power Power { get; }
    public DeviceScreens Screens { get; }
    public Timeline Timeline { get; }
    public Revive Revive { get; }
    public Toy Toy { get; }
    public HiddenUi Ui { get; } = new();

    /// <summary>The device's own show, if this job ends with one.</summary>
    public DeviceShow? Show { get; private set; }

    /// <summary>This job ends with the exploded view; until that snaps shut, the brand-new shine is held back.</summary>
    public bool exThisWin { get; private set; }
    public bool brandNewHeld { get; private set; }

    public bool explodeOn => Exploded.explodeOn;

    /// <summary>Seconds left of the device's own show.</summary>
    public float Show20Left => Show?.Left ?? 0;

    public bool ShowingOff => Showcase.showcaseOn || explodeOn || Timeline.finaleOn || Show20Left > 0;

    /// <summary>Lights round the device stand still: without a card, a picture in which nothing moves is drawn finely, and costs nothing.</summary>
    public bool Rests => Quality.WithoutCard && !ShowingOff && level.View.RestsOnStand;

    /// <summary>How the device rests for its finale.</summary>
    public Quaternion FinishRotation => FinishTurn20 ?? DevicePose.FinishRotation(level.data);

    /// <summary>How it stands when all is over: with its stickers in sight.</summary>
    public Quaternion LastRotation => Showcase.withStickers ?? FinishRotation;

    Quaternion? FinishTurn20 => level.data.AssetKey == "oldlamp" ? Maths.Euler(35, 0, 70) : null;

    public T Made<T>(T thing) where T : IAlive
    {
        finaleMade.Add(thing);
        return thing;
    }

    /// <summary>The part of that id, else any node of that name.</summary>
    public Node? ShowFind(string id) => level.byId.GetValueOrDefault(id)?.obj.IfAlive() ?? level.device.FindDeep(id);

    public void PrepareFinale()
    {
        Exploded.Prepare();
        WinTunes.Prepare(level.plan?.winTune);
    }

    /// <summary>The first twenty jobs end with their device's own show.</summary>
    public void Show20Prep() => PrepareShow(level.index < DeviceShow.Jobs ? level.data.AssetKey : null);

    /// <summary>Gives this job the show of that key, whatever its number.</summary>
    public void PrepareShow(string? key) => (Show = DeviceShow.For(level, key))?.Prepare();

    public void LookStart() => LookPost.GlowWanted = DeviceLook.HasGlow(level.device);

    public void HideUi(bool hide)
    {
        if (hide)
            Ui.Hide();
        else
            Ui.RestoreUi();
    }

    public void ReleaseBrandNew()
    {
        brandNewHeld = false;
        BrandNew();
    }

    /// <summary>A touch hurries or skips the shows at the job's end. True when that is all that it does.</summary>
    public bool ShowTakesTouch()
    {
        if (explodeOn)
        {
            Exploded.SkipExplode();
            if (Exploded.explodeReplay)
                return true;
        }
        if (level.phase != Phase.Done)
            return false;

        if (Timeline.finaleOn && level.Lock.InputLocked)
            Timeline.SkipFinale();
        else if (Timeline.finaleOn)
            finaleTapWaits = true;
        Showcase.HurryShowcase();
        return false;
    }

    /// <summary>The finger that landed during the finale lifts; unless it turned the device, that skips the rest.</summary>
    public void TouchEnded(bool turned)
    {
        if (finaleTapWaits && !turned)
            Timeline.SkipFinale();
        finaleTapWaits = false;
    }

    /// <summary>The turn and the exploded view.</summary>
    public async TweenTask ShowOff()
    {
        level.UpdateProgress();
        Toy.NoteRest();
        exThisWin = brandNewHeld = ExplodedView.ExplodeFinale;
        QueueAhead();
        await Showcase.Turn(FinishRotation);
        if (!level.alive || !exThisWin)
            return;
        await Exploded.Explode(replay: false);
        if (level.alive)
            level.Lock.Unlock(this);
    }

    void QueueAhead()
    {
        ahead.Enqueue(() => FinaleBook.FinaleRecipe(level.data.key));
        ahead.Enqueue(() => FinaleBook.ReviveEntry(level.data.key));
        ahead.Enqueue(WorldFx.Load);
        ahead.Enqueue(() => _ = WorldFx.GlowTex);
        foreach (string picture in Screens.PictureNames)
            ahead.Enqueue(() => DeviceScreens.ScreenTexture(picture));
        if (Show != null)
            ahead.Enqueue(Show.Rehearse);
    }

    /// <summary>The power, the beats, the device's own show and the celebration.</summary>
    public async TweenTask PlayFinale()
    {
        brandNewHeld = false;
        Power.PowerOn();
        GameAudio.Play("power");
        Timeline.StartFinale(out var celebrate, out var end);
        if (exThisWin && Exploded.explodeSkipped)
            Timeline.SkipFromTheStart();

        await celebrate;
        if (level.alive && Show20Left > 0)
            await tw.Wait(Show20Left);
        if (!level.alive)
            return;

        if (!exThisWin && !Timeline.finaleSeqOn)
            GameAudio.Play("win");
        HapticUtility.Play(HapticCode.H5);
        Showcase.Celebrate();
        if (!exThisWin)
            WorldFx.Sparkle(level.device.Position, WinSparkle, 14, 1.1f * world.radius);
        await end;
        if (level.alive)
            await Showcase.TurnToStickers();
    }

    public void ProbePowerOn() => Power.PowerOn();

    public void ProbeCelebrate()
    {
        Showcase.Celebrate();
        WorldFx.Sparkle(level.device.Position, WinSparkle, 30, 1.4f * world.radius);
    }

    public void TickLook(float dt)
    {
        if (ahead.TryDequeue(out var make))
            make();
        Power.Tick(dt);
        Screens.TickPulsers();
        Showcase.PolishOptics();
        Ui.TickUiFade(dt);
        Showcase.TickShowcase(dt);
        Exploded.TickExplode(dt);
        Timeline.TickFinale(dt);
        Timeline.TickTune(dt);
        Toy.Tick();
    }

    public void Dispose()
    {
        ShowFx.ClearShowFx();
        Showcase.Stop();
        Ui.RestoreUi();
        Exploded.DisposeExplode();
        Revive.EndRevive();
        Timeline.DisposeFinale();
        Show?.Dispose();
        finaleMade.ForEach(LookUtil.Kill);
        finaleMade.Clear();
        DeviceScreens.ForgetPictures();
        OldLook.ShineOff();
        WinTunes.Stop(0.8f);
        Synth20.StopAll();
    }
}
