namespace Velmora.Flow;

// The second job's double tap, the third's zoom and lamp, and the lines that name what goes back next.
public sealed partial class Lessons
{
    /// <summary>Where on the stage a spot of the device is sought, from its middle.</summary>
    static readonly Vector2[] FlipProbes =
    [
        new(0, 0), new(0, -24), new(24, 0), new(-24, 0), new(0, 24), new(30, -30), new(-30, -30), new(30, 30), new(-30, 30),
        new(0, -48), new(48, 0), new(-48, 0), new(0, 48),
        new(0, -96), new(96, 0), new(-96, 0), new(0, 96),
    ];

    /// <summary>
    /// Seconds after which the device turns to where the next part goes: without a finger at first, and for who has turned it away without a touch,
    /// or a move of the mouse.
    /// </summary>
    const float FingerIsOff = 0.5f, TurnsAgainAfter = 8;

    Tip dbl = new();
    bool benchFlipOn;

    bool zoomTaught, zoomOn;
    int zoomTaps0, zoomOut0;

    /// <summary>When the zoom lesson began, in milliseconds; the player's seconds with it; the zoom then, and as the lesson last set it.</summary>
    double zoomT0;
    float zoomFor, zoomZ0, zoomSet;

    bool lampSwitchHand;
    float bulbReadyAt = -1;

    string? rebuildWords;
    Part? rebuildPart;

    /// <summary>The part for which it was last looked whether the device must turn, and whether to look once more if the hand rests.</summary>
    Part? turnedFor;
    bool looksAgain;
    (Part? part, string lang, string text) rebuildText;
    int rebuildSteps;

    void TickDblTip()
    {
        if (L.index != View.FlipLessonAt || dbl.done)
            return;
        if (!dbl.on)
        {
            if (Hints.HintCalm && Ready && !zoomOn
                && L is { Order.TornAll: false, Hands.GestureOn: false, Busy: false, time: >= 1.5f, View.untouched: >= 0.8f, device.Active: true })
                StartDblTip();
            return;
        }

        // Whoever has turned it by hand sees what the lesson would have shown. The seconds are the player's, also where pictures are slow.
        bool turned = Input.ByMouse && Vector3.Dot(dbl.front, ToPlayer) < 0.5f;
        if (turned || L.View.flipAt > dbl.flip0 || L.Hands.LessonDowns - dbl.taps0 > 4 || Level.Now - dbl.at > 10_000 || !L.AtDevice
            || L.RepairBench.taskOpen || L.Order.TornAll)
        {
            (dbl.on, dbl.done) = (false, true);
            Hints.TutLineOff(null);
        }
        if (dbl.done || L.Hands.GestureOn || L.Hands.Touching || Hints.Answers)
        {
            Pointer.Hide();
            return;
        }
        // What was held there may have come free.
        if (dbl.tornOut != L.Order.TornOut)
            (dbl.tornOut, dbl.spot) = (L.Order.TornOut, L.device.PointToLocal(BlockedSpot()));
        L.View.DblHandAt = L.time;
        Show(new TeachHint(At(L.device.PointToWorld(dbl.spot)), Lang.T("Lesson/DOUBLE_TAP_To_Flip", "DOUBLE-TAP to flip"), "doubletap"));
    }

    Vector3 ToPlayer => L.device.DirectionToLocal(L.ToCamera(L.device.Position));

    /// <summary>Whoever follows the hand may do so when it has just gone.</summary>
    bool FlipsLate => dbl.done && L.View.flipAt < 0 && L.time - L.View.DblHandAt < 3;

    void StartDblTip()
    {
        var spot = L.device.PointToLocal(BlockedSpot());
        dbl = new Tip
        {
            on = true,
            flip0 = L.View.flipAt,
            taps0 = L.Hands.LessonDowns,
            at = Level.Now,
            spot = spot,
            front = ToPlayer,
            tornOut = L.Order.TornOut,
        };
        FtueLog.Step("tutorial_double_tap");
    }

    /// <summary>On a part of the device that can't come off now, if there is one near the middle.</summary>
    Vector3 BlockedSpot()
    {
        var hits = FlipProbes.Select(off => At(L.device.Position) + off).Select(at => L.Picking.DeviceHit(at.X, at.Y))
            .OfType<(Part part, Vector3 point)>().DefaultIfEmpty((null!, L.device.Position)).ToList();
        int blocked = hits.FindIndex(hit => hit.part is { screw: false } part && !L.Order.CanRemove(part) && IsMeant(part, hit.point));
        return hits[Math.Max(blocked, 0)].point;

        // In the holes of a part that may come, the mouse means that.
        bool IsMeant(Part part, Vector3 point) => Input.ByTouch || (L.world.Project(point) is var at && L.Picking.AimAt(at.X, at.Y).part == part);
    }

    /// <summary>The second job doesn't turn the dirt to the player until they have flipped a part themselves, so it must say how.</summary>
    void TickBenchFlipTip()
    {
        bool due = L.Cleaning is { On: true, Turning.FlipLessonHolds: true } && !L.Lock.InputLocked;
        ShowTip(ref benchFlipOn, due && Hints.TutorialBenchHint(out _) is { gesture: "doubletap" } hint ? hint : null, null);
    }

    void TickZoomTip(float dt)
    {
        if (L.View.Zoomed)
            Save.SetTip(ZoomedKey);
        if (!zoomOn)
        {
            if (L.index == View.ZoomLessonAt && !zoomTaught && L.AtDevice)
                StartZoomTip();
            return;
        }

        zoomFor += L.Lock.InputLocked ? 0 : View.HandTime(dt);
        // With a mouse whoever works on has read it, and the device grows back while the hand is still busy with what came off.
        bool zoomed = MathF.Abs(L.View.zoom - zoomSet) > 0.0001f || L.Hands.Pinching, worksOn = Input.ByMouse && L.Order.TornOut > zoomOut0;
        if (zoomed || worksOn || L.Hands.LessonDowns - zoomTaps0 > 3 || zoomFor > 13 || L.phase != Phase.Work || L.lost)
        {
            zoomOn = Hints.lessonHoldStill = false;
            Pointer.PinchHint(null);
            Hints.TutLineOff(Lang.T("Tutorial/PINCH_To_Zoom", "PINCH to zoom"));
            if (!zoomed)
                L.Queries.LessonZoom(1);
            return;
        }

        Pointer.PinchHint(Hints.Answers ? null : At(L.device.Position));
        float bump = (float)(Level.Now - zoomT0) / 1600 - 2;
        if (bump is < 0 or > 1.05f || L.Hands.Touching)
            return;
        L.Queries.LessonZoom(zoomZ0 * (1 + 0.11f * (1 - MathF.Cos(MathF.Tau * MathF.Min(bump, 1)))));
        zoomSet = L.View.zoom;
    }

    void StartZoomTip()
    {
        zoomTaught = L.Hands.Pinching || L.View.Zoomed;
        if (zoomTaught || !StepReady || L.Lock.InputLocked || L.AnyBusy || L.Order.tearDone
            || L.Script is OldLamp { LampIntroDone: false })
            return;
        Save.SetTip(ZoomKey);
        FtueLog.Step("tutorial_zoom");
        zoomTaught = zoomOn = Hints.lessonHoldStill = true;
        zoomFor = 0;
        (zoomTaps0, zoomOut0, zoomT0, zoomZ0, zoomSet) = (L.Hands.LessonDowns, L.Order.TornOut, Level.Now, L.View.zoom, L.View.zoom);
    }

    void TickLampTip(OldLamp lamp)
    {
        lamp.LampTurnTip(zoomOn, Ready);
        string text = Lang.T("Lesson/TAP_The_Button_To_Switch", "TAP the button to switch the lamp OFF before the bulb comes out");
        var at = lamp.LampSwitchHint(zoomOn);
        if (at != null)
            Hints.HoldLine(text, 0.12f);
        else if (lampSwitchHand)
            Hints.TutLineOff(text);
        ShowTip(ref lampSwitchHand, at is { } cap ? new TeachHint(cap + new Vector2(0, 6), "", "tap") : null, "tutorial_lamp_switch");
    }

    void TickBulbTip(OldLamp lamp)
    {
        string text = Lang.T("Lesson/TAP_The_Bulb_To_Unscrew", "TAP the bulb to unscrew it");
        bool ready = L.byId.TryGetValue("bulb", out var bulb) && lamp.CanTake(bulb)
            && Screws(inDevice: false) == 0 && zoomTaught && !zoomOn && Ready && L is { phase: Phase.Work, Queries.IsAssembling: false };
        if (!ready && bulbReadyAt >= 0)
            Hints.TutLineOff(text);
        bulbReadyAt = !ready ? -1 : bulbReadyAt < 0 ? L.time : bulbReadyAt;
        if (ready && L.time - bulbReadyAt >= 5)
            Hints.HoldLine(text, 0.2f);
    }

    int Screws(bool inDevice)
    {
        int count = 0;
        foreach (var part in L.parts)
            count += part.screw && part.inDevice == inDevice ? 1 : 0;
        return count;
    }

    /// <summary>
    /// Names the part that goes back next, and has the device show where. The first two always get their line, the later ones only when the
    /// player hesitates.
    /// </summary>
    void TickRebuildWords()
    {
        if (rebuildWords != null && rebuildPart is { inDevice: true })
        {
            Hints.TutLineOff(rebuildWords);
            rebuildWords = null;
        }
        if (L.Carrying.Dragging || L.AnyBusy)
            return;
        var next = Ready && L is { index: <= LastEarlyJob, AtDevice: true, Order.tearDone: true, Queries.IsAssembling: true }
            ? Hints.PartToName() : null;
        if (next != null && next != rebuildPart)
            (rebuildSteps, rebuildPart) = (rebuildSteps + 1, next);
        if (next != null)
            ShowPlaceOf(next);

        bool due = next is { inDevice: false } && (rebuildSteps <= 2 || L.idle >= 5);
        string? text = due ? RebuildText(next!) : null;
        if (rebuildWords != null && text != rebuildWords)
            Hints.TutLineOff(rebuildWords);
        rebuildWords = text;
        L.hud.headline.Named = text != null && !next!.screw ? At(L.PartCentre(next)) : null;
        if (text != null)
            Hints.HoldLine(text, 0.3f);
    }

    /// <summary>
    /// The device turns to where the part goes in, but never from under a hand. For a mouse it does so as soon as the part before is in: later, the
    /// place would no longer be where the player has seen it.
    /// </summary>
    void ShowPlaceOf(Part next)
    {
        bool handIsOff = !L.Hands.HandsBusy && (Input.ByMouse || L.View.untouched > FingerIsOff);
        // As the player has just turned it, it stays.
        if (L.Hands.Rotating && next != turnedFor)
            turnedFor = next;
        bool restsLong = MathF.Min(L.View.untouched, L.View.SinceHover) > TurnsAgainAfter;
        if (handIsOff && !L.View.TurnLocked && (next != turnedFor || (looksAgain && restsLong)))
        {
            (turnedFor, looksAgain) = (next, next != turnedFor);
            _ = L.View.FaceForFit(next);
        }
        looksAgain |= !handIsOff;
    }

    string RebuildText(Part part)
    {
        if (part.screw && !L.Marks.Ghosts.AnyShows)
            return Lang.T("Lesson/DRAG_To_Turn", "DRAG to turn");
        if (rebuildText.part == part && rebuildText.lang == Lang.Id)
            return rebuildText.text;
        string name = Lang.Part(L.data.AssetKey, part.def.nameVi, part.def.name, NameCase.Lower, NameCase.Lower);
        rebuildText = (part, Lang.Id, part.screw
            ? L.Marks.Ghosts.Blinking
                ? Lang.T("Lesson/SCREW_It_Into_The_Blinking", "SCREW it into the blinking hole")
                : Lang.T("Lesson/DRAG_The_Screwdriver_To_The", "DRAG the screwdriver to the hole")
            : Lang.T("Lesson/DRAG_The_Part_Back_In", "DRAG the {[p0]} back in", name));
        return rebuildText.text;
    }

    /// <summary>The double-tap lesson, with the job's touches, the milliseconds and the last flip at its start.</summary>
    sealed class Tip
    {
        public bool on, done;
        public int taps0, tornOut;
        public double at;
        public float flip0;

        /// <summary>Where the hand taps, in the device's frame.</summary>
        public Vector3 spot;

        /// <summary>The side that the player then had before him.</summary>
        public Vector3 front;
    }
}
