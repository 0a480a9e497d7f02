namespace Velmora.Bench;

/// <summary>The old desk lamp: it flickers, switches itself off, stays dark while it is worked on, and glows when it is mended.</summary>
public sealed partial class OldLamp(Level level) : DeviceScript(level)
{
    /// <summary>Seconds for which it is lit at the start; how far its switch stands in while it is on.</summary>
    const float LampFlickerFor = 1.8f, LampSwitchSink = 0.18f;

    /// <summary>Seconds of one swing of the turn tip.</summary>
    const float LampRockSeconds = 2.2f;

    /// <summary>What the shade's lining, and the ring in it, throw back at one another; the rest falls on them from the bulb.</summary>
    const float LiningGlow = 0.08f;

    /// <summary>To the shade's rim, in device radii.</summary>
    const float BulbReach = 0.61f;

    static readonly Colour bulbLight = Colour.Hex(0xffcf80);
    static readonly Vector3 lampGlobeColour = Colour.Hex(0xffd9a0).Linear.Rgb, lampInnerColour = bulbLight.Linear.Rgb;

    /// <summary>While this answers true, the lamp isn't lit yet.</summary>
    public static Func<bool>? LampHoldDark;
    public static bool LampAutoOff = true;

    bool lampOn = true, lampSwitchedOff, lampPowered;
    bool bulbWasOut;

    /// <summary>The job's time at which it was first lit, and first powered; -1 until then.</summary>
    float lampFlickerFrom = -1, lampLitAt = -1;
    List<Material>? lampGlobe, lampInner;
    Light? inShade;

    Node? lampCap;
    bool lampCapLooked;
    Vector3 lampCap0;

    /// <summary>The lamp has been turned, or goes back together: the turn tip never shows again.</summary>
    bool lampTurned;

    /// <summary>The mouse turns it as the tip has shown: on its foot, without tipping it over.</summary>
    bool turnsOnFoot;

    /// <summary>The turn tip has shown; how the lamp stands while it rocks under it; for how many seconds, and how strongly, 0 to 1.</summary>
    bool lampTurnEverShown;

    /// <summary>How many parts were out of the lamp as the tip first showed: whoever goes on with another doesn't need it.</summary>
    int outAtTip;
    Quaternion? lampTurnBase;
    float lampTurnT, lampRocks;

    static OldLamp() => App.Stopped += () => LampHoldDark = null;

    public override Quaternion? Rest => lampTurnBase;

    public override Vector3? TurnsAbout =>
        turnsOnFoot ? level.device.Forward * MathF.Sign(Vector3.Dot(level.device.Forward, world.cam.Node.Up)) : null;

    public override Part? FirstToTakeOut => level.byId.GetValueOrDefault("bulb");

    public bool LampIntroDone => !LampAutoOff || lampSwitchedOff || lampPowered || level.phase != Phase.Work;
    public static string LampTurnWords => Lang.T("Level.Lamp20/DRAG_To_Turn_The_Lamp", "DRAG to turn the lamp");

    public bool CanTake(Part part) => level.Order.CanRemove(part);

    public bool BulbNext(Part bulb) => !bulb.def.after.Exists(IsIn);

    bool IsIn(string id) => level.byId.GetValueOrDefault(id) is { inDevice: true };

    bool IsOut(string id) => level.byId.GetValueOrDefault(id) is { inDevice: false };

    public Node? LampCap()
    {
        if (lampCapLooked)
            return lampCap;
        lampCapLooked = true;
        lampCap = level.byId.GetValueOrDefault("stand")?.obj.FindDeep("ol-switch");
        lampCap0 = lampCap?.LocalPosition ?? default;
        return lampCap;
    }

    public void LampFlip()
    {
        if (lampPowered || level.phase != Phase.Work || level.lost)
            return;
        lampOn = !lampOn;
        lampSwitchedOff |= !lampOn;
        level.idle = 0;
        GameAudio.Play("lampSwitch");
        HapticUtility.Play(HapticCode.H2);
    }

    /// <summary>It has switched itself off already, unless the job was left at its very start.</summary>
    public override void Recalled()
    {
        lampSwitchedOff = level.time > LampFlickerFor || !level.AllHomeStill;
        lampOn = !lampSwitchedOff;
    }

    public override void PowerOn()
    {
        if (!lampOn)
            GameAudio.Play("lampSwitch");
        lampOn = lampPowered = true;
    }

    /// <summary>Nobody should be handed a dark lamp, even if the player has just switched it off. The socket stays in the shop.</summary>
    public override void GoHome()
    {
        tw.Wait(Bench.Finale.Packed).Then(() => level.device.FindDeep(PowerShow.Name)?.Active = false);
        (lampOn, lampLitAt) = (true, level.time - 1);
        TickLamp();
    }

    /// <summary>Its own switch, and that of the socket which it is plugged into.</summary>
    public override IEnumerable<Node> Playthings => new[] { LampCap(), level.device.FindDeep($"{PowerShow.Name} 1") }.OfType<Node>();

    /// <summary>The finished lamp is its owner's to switch off and on. Both switches do the same.</summary>
    public override IReadOnlyList<Node> Played(float x, float y)
    {
        if (!Playthings.Any(button => Near(button, x, y)))
            return [];
        (lampOn, lampLitAt) = (!lampOn, level.time);
        GameAudio.Play("lampSwitch");
        HapticUtility.Play(HapticCode.H2);
        level.Finale.Timeline.Evening.Switch(lampOn);
        return [.. Playthings];
    }

    /// <summary>Where the switch shows, when it is the player's to press.</summary>
    Vector2? LampSwitchPoint() => !LampAutoOff && level.AtDevice && LampCap() is { } cap ? world.Project(cap.Position) : null;

    public Vector2? LampSwitchHint(bool zoomOn) => lampOn && !lampSwitchedOff && !zoomOn ? LampSwitchPoint() : null;

    public override bool Down(float x, float y)
    {
        if (LampSwitchPoint() is not { } at || Vector2.Distance(at, new Vector2(x, y)) > 42)
            return false;
        if (!level.Lock.InputLocked)
            LampFlip();
        return true;
    }

    public override void Tick(float dt)
    {
        TickLampSwitch(dt);
        TickLamp();
    }

    void TickLampSwitch(float dt)
    {
        if (LampCap() is { } cap)
            cap.LocalPosition =
                Vector3.Lerp(cap.LocalPosition, lampCap0 + Vector3.Forward * (lampOn ? LampSwitchSink : 0), View.Closing(36, dt));

        if (!LampIntroDone)
        {
            if (LampHoldDark?.Invoke() == true)
                (lampOn, lampFlickerFrom) = (false, -1);
            else if (lampFlickerFrom < 0)
                (lampOn, lampFlickerFrom) = (true, level.time);
            else if (level.time - lampFlickerFrom > LampFlickerFor)
                LampFlip();
        }
        if (lampOn && (level.autoMode || WhoPlays.AutoRun) && IsIn("bulb") && BulbNext(level.byId["bulb"]))
            LampFlip();
    }

    void TickLamp()
    {
        if (level.phase != Phase.Work && !(level.phase == Phase.Done && lampPowered))
            return;
        lampGlobe ??= level.Finale.GlowMaterials("ol-globe");
        lampInner ??= [.. level.Finale.GlowMaterials("ol-inner"), .. level.Finale.GlowMaterials("ring")];

        float strength = lampPowered ? LampWarmUp() : LampAtWork();
        float onShade = lampPowered ? strength : IsOut("shade") ? 0 : 0.85f * strength;
        foreach (var material in lampGlobe)
            material.Set(LookIds.EmissionColor, lampGlobeColour * strength);
        foreach (var material in lampInner)
            material.Set(LookIds.EmissionColor, lampInnerColour * (LiningGlow * onShade));
        inShade ??= level.device.FindDeep("ol-globe") is { } globe ? Finale.LightIn(globe, bulbLight) : null;
        if (inShade != null)
            level.Finale.Brighten(inShade, BulbReach, onShade);
    }

    float LampWarmUp()
    {
        if (!lampOn)
            return 0;
        if (lampLitAt < 0)
            lampLitAt = level.time;
        return Ease.InOutCubic(Maths.Clamp01((level.time - lampLitAt) / 0.8f)) * 3.2f * level.Finale.Timeline.Lamps.reviveLampK;
    }

    /// <summary>A bulb that has been out and screwed in again no longer flickers.</summary>
    float LampAtWork()
    {
        bulbWasOut |= IsOut("bulb");
        return !lampOn || !IsIn("bulb") || IsOut("head") ? 0 : bulbWasOut ? 2.4f : level.Finale.Flicker * 2.2f;
    }

    /// <summary>
    /// When the next screw is on the far side, the lamp rocks over an arrow until the player turns it. Called each frame.
    /// </summary>
    public void LampTurnTip(bool zoomOn, bool ready)
    {
        if (lampTurnBase is { } rest)
            level.device.LocalRotation = rest;
        bool facing = level.byId.TryGetValue("t0", out var farScrew) && level.Sight.FacesCamera(farScrew);
        turnsOnFoot &= level.View.TurnsByHand;
        // A mouse that has turned it a little finds the shade refused again, and the screw still hidden.
        bool turned = facing || (level.Hands.Rotating && !Input.ByMouse) || level.Order.TornOut > outAtTip;
        lampTurned |= (lampTurnEverShown && turned) || IsOut("t0") || level.Assembling;
        // While the fingers wait, something else may be turning the lamp: a hint, or a double tap.
        bool due = !lampTurned && level.AtDevice && IsIn("t0") && IsOut("s0") && ready && !facing && !level.Lock.InputLocked;
        if (due && !zoomOn && !level.Hints.Answers && !level.Hands.GestureOn && !level.Hands.HandsBusy)
            ShowLampTip();
        else
            HideLampTip();
    }

    /// <summary>For a mouse that moves the lamp comes to rest, and under the cursor: the player is aiming at it.</summary>
    void ShowLampTip()
    {
        const float Radians = 0.38f, RestSeconds = 0.3f;
        if (!lampTurnEverShown)
            outAtTip = level.Order.TornOut;
        if (lampTurnBase == null)
            (lampTurnBase, lampTurnT, lampTurnEverShown) = (level.device.LocalRotation, 0, true);
        var at = new Vector2(world.Project(level.device.Position).X, MathF.Min(level.Hints.ModelLow() - 16, world.h - 130));
        float dt = Engine.Clock.UnscaledDelta;
        lampTurnT += dt;
        lampRocks = Maths.MoveTowards(lampRocks, level.View.HandComes || level.View.MouseOver ? 0 : 1, dt / RestSeconds);
        float lean = MathF.Sin(MathF.Tau * lampTurnT / LampRockSeconds);
        level.device.LocalRotation *= View.Radians(-Radians * lean * lampRocks, Vector3.Forward);

        Pointer.TurnPhase = lampTurnT / LampRockSeconds % 1;
        Pointer.TurnArrow(at, lean);
        level.Hints.MoveTutLine(at.Y + 68);
        level.Hints.HoldLine(LampTurnWords, 0.12f);
    }

    void HideLampTip()
    {
        if (lampTurnBase == null)
            return;
        (lampTurnBase, lampRocks) = (null, 0);
        level.Hints.MoveTutLine(null);
        Pointer.TurnArrow(null, 0);
        hud.TutLineOff(LampTurnWords);
    }

    public override void TurnedByPlayer()
    {
        if (lampTurnBase is { } rest)
            level.device.LocalRotation = rest;
        HideLampTip();
        turnsOnFoot = Input.ByMouse && lampTurnEverShown && !lampTurned;
        lampTurned |= lampTurnEverShown && !Input.ByMouse;
    }
}
