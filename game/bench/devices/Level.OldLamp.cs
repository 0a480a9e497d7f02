namespace Velmora.Bench;

// The old desk lamp: it flickers, switches itself off, stays dark while it is worked on, and glows when it is mended.
public sealed partial class Level
{
    /// <summary>Seconds for which it is lit at the start; how far its switch stands in while it is on.</summary>
    const float LampFlickerFor = 1.8f, LampSwitchSink = 0.18f;

    /// <summary>Seconds of one swing of the turn tip.</summary>
    const float LampRockSeconds = 2.2f;

    static readonly Vector3 lampGlobeColour = Colour.Hex(0xffd9a0).Linear.Rgb, lampInnerColour = Colour.Hex(0xffcf80).Linear.Rgb;

    /// <summary>While this answers true, the lamp isn't lit yet.</summary>
    public static Func<bool>? LampHoldDark;

    public bool lampOn = true, lampSwitchedOff, lampPowered;
    bool bulbWasOut;

    /// <summary>The job's time at which it was first lit, and first powered; -1 until then.</summary>
    float lampFlickerFrom = -1, lampLitAt = -1;
    List<Material>? lampGlobe, lampInner;

    Node? lampCap;
    bool lampCapLooked;
    Vector3 lampCap0;

    /// <summary>The turn tip has done its work; it has been shown at all.</summary>
    bool lampTurned, lampTurnEverShown;

    /// <summary>While the tip rocks the lamp: the turn about which it rocks, and for how long it has.</summary>
    Quaternion? lampTurnBase;
    float lampTurnT;

    public bool IsLamp => data.AssetKey == "oldlamp";
    public bool LampIntroDone => !IsLamp || !LampAutoOff || lampSwitchedOff || lampPowered || phase != Phase.Work;
    public static string LampTurnWords => Lang.T("Level.Lamp20/DRAG_To_Turn_The_Lamp", "DRAG to turn the lamp");

    public bool CanTake(Part part) => CanRemove(part);

    public bool BulbNext(Part bulb) => !bulb.def.after.Exists(IsIn);

    bool IsIn(string id) => byId.GetValueOrDefault(id) is { inDevice: true };

    bool IsOut(string id) => byId.GetValueOrDefault(id) is { inDevice: false };

    public Node? LampCap()
    {
        if (lampCapLooked)
            return lampCap;
        lampCapLooked = true;
        lampCap = byId.GetValueOrDefault("stand")?.obj.FindDeep("ol-switch");
        lampCap0 = lampCap?.LocalPosition ?? default;
        return lampCap;
    }

    public void LampFlip()
    {
        if (lampPowered || phase != Phase.Work || lost)
            return;
        lampOn = !lampOn;
        lampSwitchedOff |= !lampOn;
        idle = 0;
        GameAudio.Play("lampSwitch");
        HapticUtility.Play(HapticCode.H2);
    }

    public void LampPowerOn()
    {
        if (!IsLamp)
            return;
        if (!lampOn)
            GameAudio.Play("lampSwitch");
        lampOn = lampPowered = true;
    }

    /// <summary>Where the switch shows, when it is the player's to press.</summary>
    Vector2? LampSwitchPoint() => IsLamp && !LampAutoOff && AtDevice && LampCap() is { } cap ? world.Project(cap.Position) : null;

    public Vector2? LampSwitchHint(bool zoomOn) => lampOn && !lampSwitchedOff && !zoomOn ? LampSwitchPoint() : null;

    public bool LampSwitchDown(float x, float y)
    {
        if (LampSwitchPoint() is not { } at || Vector2.Distance(at, new Vector2(x, y)) > 42)
            return false;
        if (!InputLocked)
            LampFlip();
        return true;
    }

    void TickLampSwitch(float dt)
    {
        if (LampCap() is { } cap)
            cap.LocalPosition = Vector3.Lerp(cap.LocalPosition, lampCap0 + Vector3.Forward * (lampOn ? LampSwitchSink : 0), Closing(36, dt));

        if (!LampIntroDone)
        {
            if (LampHoldDark?.Invoke() == true)
                (lampOn, lampFlickerFrom) = (false, -1);
            else if (lampFlickerFrom < 0)
                (lampOn, lampFlickerFrom) = (true, time);
            else if (time - lampFlickerFrom > LampFlickerFor)
                LampFlip();
        }
        if (lampOn && (autoMode || GameFlow.AutoRun) && IsIn("bulb") && BulbNext(byId["bulb"]))
            LampFlip();
    }

    void TickLamp()
    {
        if (phase != Phase.Work && !(phase == Phase.Done && lampPowered))
            return;
        lampGlobe ??= GlowMaterials("ol-globe");
        lampInner ??= GlowMaterials("ol-inner");

        var strength = lampPowered ? LampWarmUp() : LampAtWork();
        var onShade = lampPowered ? strength : IsOut("shade") ? 0 : 0.85f * strength;
        foreach (var material in lampGlobe)
            material.Set(EmissiveId, lampGlobeColour * strength);
        foreach (var material in lampInner)
            material.Set(EmissiveId, lampInnerColour * onShade);
    }

    float LampWarmUp()
    {
        if (lampLitAt < 0)
            lampLitAt = time;
        return Ease.InOutCubic(Maths.Clamp01((time - lampLitAt) / 0.8f)) * 3.2f * reviveLampK;
    }

    /// <summary>A bulb that has been out and screwed in again no longer flickers.</summary>
    float LampAtWork()
    {
        bulbWasOut |= IsOut("bulb");
        return !lampOn || !IsIn("bulb") || IsOut("head") ? 0 : bulbWasOut ? 2.4f : Flicker * 2.2f;
    }

    /// <summary>When the next screw is on the far side, the lamp rocks over an arrow until the player turns it. Called each frame.</summary>
    public void LampTurnTip(bool zoomOn, bool ready)
    {
        if (!IsLamp)
            return;
        if (lampTurnBase is { } rest)
            device.LocalRotation = rest;

        var facing = byId.TryGetValue("t0", out var farScrew) && FacesCamera(farScrew);
        lampTurned |= (lampTurnEverShown && (facing || Rotating)) || IsOut("t0") || Assembling;
        var due = !lampTurned && AtDevice && IsIn("t0") && IsOut("s0") && ready && !facing;
        if (due && !zoomOn && !GestureOn && dragging == null && !drv.on && !Touching)
            RockLamp();
        else
            HideLampTip();
    }

    void RockLamp()
    {
        if (lampTurnBase == null)
            (lampTurnBase, lampTurnT, lampTurnEverShown) = (device.LocalRotation, 0, true);
        lampTurnT += Engine.Clock.UnscaledDelta;
        var lean = MathF.Sin(MathF.Tau * lampTurnT / LampRockSeconds);
        device.LocalRotation = lampTurnBase.Value * Radians(-0.38f * lean, Vector3.Forward);

        var y = MathF.Min(ModelLow() - 16, world.h - 130);
        Pointer.TurnPhase = lampTurnT / LampRockSeconds % 1;
        Pointer.TurnArrow(world.Project(device.Position) with { Y = y }, lean);
        tutLineTopNow = y + 68;
        if (!TutLineKeep(LampTurnWords, 0.12f) && !TutLineUp)
            TutLine(LampTurnWords, 0.12f);
    }

    void HideLampTip()
    {
        if (lampTurnBase is not { } rest)
            return;
        device.LocalRotation = rest;
        (lampTurnBase, tutLineTopNow) = (null, null);
        Pointer.TurnArrow(null, 0);
        hud.TutLineOff(LampTurnWords);
    }

    public void LampTurnByPlayer()
    {
        HideLampTip();
        lampTurned |= lampTurnEverShown;
    }
}
