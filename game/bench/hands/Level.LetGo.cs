namespace Velmora.Bench;

// The screwdriver let go. Whoever has brought its tip to a screw or a hole has done enough: the work there is done whole, and only
// then the tool goes home.
public sealed partial class Level
{
    /// <summary>A tip that is dropped is aimed less well than one that rests.</summary>
    const float DropReach = 40;

    /// <summary>Stage units that the tip has left its last work when it means another.</summary>
    const float MovedOn = 12;

    /// <summary>Seconds that a tip rests where it can do nothing before it is told why.</summary>
    const float StuckPatience = 0.5f;

    void PutDriverDown()
    {
        var (turned, begun) = (hold is { live: true } ? hold.p : null, hold?.t / HoldSeconds ?? 0);
        drv.on = false;
        CancelPry();
        CancelHold();
        GameAudio.Play("place");
        if (AtDevice && Vector2.Distance(drv.Finger, g.Start) < RestSlop)
            ExplainDriver();
        else if (AtDevice && turned is { inDevice: true, busy: false })
            _ = TurnOutAlone(drv.alone = turned, begun);
        else if (AtDevice && drv.fit == null && !(drv.pried is { } last && Vector2.Distance(drv.Tip, last) < MovedOn))
            DropTip();
        drv.ghost = null;
    }

    /// <summary>It was only tapped.</summary>
    void ExplainDriver()
    {
        if (parts.Find(part => part.screw && CanRemove(part)) is { } screw)
            HoldTip(screw);
        else if (HolesToFill().Count > 0)
            ToastMsg(ScrewsGoBack, 2400);
    }

    void DropTip()
    {
        if (Aimed(ScrewsToTurn(), DropReach, 30) is { } screw)
        {
            LearnGrip(screw.obj.Position);
            _ = TurnOutAlone(drv.alone = screw, 0);
        }
        else if (HoleUnderTip() is { } part && HoleSeen(part))
            DriveIn(part);
        else if ((StuckUnderTip() ?? PartUnderTip()) is { } stuck && !(stuck == drv.stuck && drv.stuckT >= StuckPatience))
            RefuseTip(stuck);
    }

    /// <summary>It goes on from a share of its first turns, whatever the hand does meanwhile.</summary>
    async TweenTask TurnOutAlone(Part screw, float begun)
    {
        screw.busy = true;
        Turning(screw, true);
        HapticUtility.Play(HapticCode.H1);
        await tw.Run(HoldSeconds * (1 - begun), k =>
        {
            if (screw is { busy: true, inDevice: true })
                Loosen(screw, float.Lerp(begun, 1, k));
        }, Ease.Linear);
        // A shortcut may have ended the step meanwhile.
        if (!alive || screw is not { busy: true, inDevice: true })
            return;
        screw.busy = false;
        ComeOut(screw, withTool: drv.alone == screw);
    }

    /// <summary>A tip that rests where the tool can do nothing yet is told so, once.</summary>
    void TickStuck(float dt)
    {
        // A blade at work in a seam may well lie beside a screw that the part still covers.
        var stuck = tipSpeed < PRY_STILL && drv.pry == null ? StuckUnderTip() : null;
        if (stuck != drv.stuck)
            (drv.stuck, drv.stuckT) = (stuck, 0);
        float waited = drv.stuckT;
        drv.stuckT += dt;
        if (stuck != null && waited < StuckPatience && drv.stuckT >= StuckPatience)
            RefuseTip(stuck);
    }

    /// <summary>
    /// The screw under the tip that something else still holds or that shows only from behind, or the owner of a hole whose turn hasn't
    /// come.
    /// </summary>
    Part? StuckUnderTip()
    {
        Part? nearest = null;
        float least = 28f;
        foreach (var part in parts)
        {
            if (!part.screw || part.busy || part.inDevice == Assembling || (part.inDevice ? CanRemove(part) && HeadFaces(part) : MayGoIn(part)))
                continue;
            float distance = Vector2.Distance(world.Project(part.inDevice ? part.obj.Position : HoleAt(part)), drv.Tip);
            if (distance < least && (part.inDevice ? ScrewSeen(part) : HoleSeen(part)))
                (nearest, least) = (part, distance);
        }
        return nearest;
    }

    /// <summary>The part itself, if something holds it or a hand would unscrew it. On its way to a screw the tip may well pause there.</summary>
    Part? PartUnderTip()
    {
        if (Assembling || PickPart(drv.Tip) is not { inDevice: true, screw: false, busy: false } part)
            return null;
        return part.def.twist || !NoBlocker(part) ? part : null;
    }

    void RefuseTip(Part stuck)
    {
        if (stuck.screw && CanRemove(stuck))
            _ = AutoTurnToFace(stuck, 0.6f);
        else if (stuck is { inDevice: true, screw: false } && Blockers(stuck) is [var blocker, ..])
            Resist(stuck, blocker);
        else if (stuck.inDevice)
            TryRemove(stuck);
        else
            RefuseFit(stuck);
    }
}
