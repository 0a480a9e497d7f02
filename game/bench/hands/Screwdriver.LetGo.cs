namespace Velmora.Bench;

// The screwdriver let go. Whoever has brought its tip to a screw or a hole has done enough: the work there is done whole, and only
// then the tool goes home.
public sealed partial class Screwdriver
{
    /// <summary>A tip that is dropped is aimed less well than one that rests.</summary>
    const float DropReach = 40;

    /// <summary>Nobody carries the tool to the device for nothing: until it has done some work, it means the nearest within so much.</summary>
    const float FirstDropReach = 100, FirstHandReach = 70;

    /// <summary>Stage units that the tip has left its last work when it means another.</summary>
    const float MovedOn = 12;

    /// <summary>Seconds that a tip rests where it can do nothing before it is told why.</summary>
    const float StuckPatience = 0.5f;

    public void PutDriverDown()
    {
        var (turned, begun) = (level.Unscrewing.hold is { live: true }
            ? level.Unscrewing.hold.p : null, level.Unscrewing.hold?.t / Unscrewing.HoldSeconds ?? 0);
        drv.on = false;
        CancelPry();
        level.Unscrewing.CancelHold();
        GameAudio.Play("place");
        if (level.AtDevice && Vector2.Distance(drv.Finger, level.Hands.g.Start) < BenchHands.RestSlop)
            ExplainDriver();
        else if (level.AtDevice && turned is { inDevice: true, busy: false })
            _ = TurnOutAlone(drv.alone = turned, begun);
        else if (level.AtDevice && drv.fit == null && !(drv.pried is { } last && Vector2.Distance(Tip, last) < MovedOn))
            DropTip();
        drv.ghost = null;
    }

    /// <summary>It was only tapped.</summary>
    void ExplainDriver()
    {
        if (level.parts.Find(part => part.screw && level.Order.CanRemove(part)) is { } screw)
            level.Taps.HoldTip(screw);
        else if (HolesToFill().Count > 0)
            Dock.ToastMsg(BenchHands.ScrewsGoBack, 2400);
    }

    void DropTip()
    {
        if (Aimed(ScrewsToTurn(), DropReach, 30) is { } screw)
            TurnOut(screw);
        else if (HoleUnderTip() is { } part && HoleSeen(part))
            DriveIn(part);
        else if (AimedByHandle(ScrewsToTurn()) is { } meant)
            TurnOut(meant);
        else if (AimedByHandle(HolesToFill()) is { } hole && HoleSeen(hole))
            DriveIn(hole);
        else if ((StuckUnderTip() ?? NutUnderTip()) is { } stuck)
            RefuseDropped(stuck);
        else if (!drv.worked && Aimed(ScrewsToTurn(), FirstDropReach, FirstHandReach) is { } near)
            DropBeside(near);
        else if (!drv.worked && Aimed(HolesToFill(), FirstDropReach, FirstHandReach) is { } open && HoleSeen(open))
            DriveIn(open);
        else if (!drv.worked && NoScrewUnderTip() is { } bare)
            RefuseDropped(bare);
    }

    /// <summary>Between several screws the tool means none of them, and the player is shown how it is used.</summary>
    void DropBeside(Part near)
    {
        const float ClearlyNearer = 1.5f;
        var at = world.Project(near.obj.Position);
        var aimed = Vector2.Distance(at, Tip) < FirstDropReach ? Tip : new Vector2(drv.x, drv.y);
        float reach = ClearlyNearer * Vector2.Distance(at, aimed);
        if (ScrewsToTurn().Exists(screw => screw.part != near && Vector2.Distance(world.Project(screw.at), aimed) < reach))
            level.Taps.HoldTip(near);
        else
            TurnOut(near);
    }

    /// <summary>A tip that has rested there was told so already.</summary>
    void RefuseDropped(Part stuck)
    {
        if (stuck != drv.stuck || drv.stuckT < StuckPatience)
            RefuseTip(stuck);
    }

    /// <summary>The tool sees to it by itself.</summary>
    public void TurnOut(Part screw)
    {
        // A tip that rested beside it may just have been told that there is none.
        level.Refusals.TakeBackWords();
        _ = TurnOutAlone(drv.alone = screw, 0);
    }

    /// <summary>A hand asks for the screw, which flies to its hole; the tool comes and drives it in.</summary>
    public void Fill(Part screw)
    {
        _ = level.Moves.Install(screw);
        // Only now: a screw that the tool brought itself wouldn't fly.
        if (!drv.on)
            drv.fit = screw;
    }

    /// <summary>It goes on from a share of its first turns, whatever the hand does meanwhile.</summary>
    async TweenTask TurnOutAlone(Part screw, float begun)
    {
        using var lease = screw.Take();
        level.Unscrewing.Turning(screw, true);
        HapticUtility.Play(HapticCode.H1);
        await tw.Run(Unscrewing.HoldSeconds * (1 - begun), k =>
        {
            if (screw is { busy: true, inDevice: true })
                level.Unscrewing.Loosen(screw, float.Lerp(begun, 1, k));
        }, Ease.Linear);
        // A shortcut may have ended the step meanwhile.
        if (!level.alive || screw is not { busy: true, inDevice: true })
            return;
        lease.Return();
        level.Unscrewing.ComeOut(screw, withTool: drv.alone == screw);
    }

    /// <summary>A tip that rests where the tool can do nothing yet is told so, once.</summary>
    void TickStuck(float dt)
    {
        // A blade at work in a seam may well lie beside a screw that the part still covers.
        var stuck = tipSpeed < PRY_STILL && drv.pry == null ? StuckUnderTip() ?? NoScrewUnderTip() : null;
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
        foreach (var part in level.parts)
        {
            if (!part.screw || part.busy || part.inDevice == level.Assembling
                || (part.inDevice ? level.Order.CanRemove(part) && level.Sight.HeadFaces(part) : level.Order.MayGoIn(part)))
                continue;
            float distance = Vector2.Distance(world.Project(part.inDevice ? part.obj.Position : level.Marks.Ghosts.HoleAt(part)), Tip);
            if (distance < least && (part.inDevice ? level.Sight.ScrewSeen(part) : HoleSeen(part)))
                (nearest, least) = (part, distance);
        }
        return nearest;
    }

    /// <summary>
    /// A part that the tip rests on as if it were a screw. Where the tool has just done its work, the hand only hasn't gone on.
    /// </summary>
    Part? NoScrewUnderTip() =>
        !Pries && !level.Assembling && drv.pried == null
            && level.Picking.PickPart(Tip) is { inDevice: true, screw: false, busy: false } part
            ? part : null;

    /// <summary>A nut that a hand would unscrew. Whoever puts the tool down over any other part hasn't asked for that part.</summary>
    Part? NutUnderTip() =>
        !level.Assembling && level.Picking.PickPart(Tip) is { inDevice: true, screw: false, busy: false, def.twist: true } nut ? nut : null;

    void RefuseTip(Part stuck)
    {
        if (stuck is { screw: false, def.twist: false } && AimedByHandle(ScrewsToTurn()) is { } meant)
            TurnOut(meant);
        else if (stuck is { screw: false, def.twist: false })
            level.Refusals.SayNoScrew(nearest: level.Picking.Nearest(Tip.X, Tip.Y, ScrewsToTurn(), float.PositiveInfinity));
        else if (stuck.screw && level.Order.CanRemove(stuck))
            _ = level.View.AutoTurnToFace(stuck, 0.6f);
        else if (stuck is { inDevice: true, screw: false } && level.Order.Blockers(stuck) is [var blocker, ..])
            level.Refusals.Resist(stuck, blocker);
        else if (stuck.inDevice)
            level.Refusals.TryRemove(stuck);
        else
            level.Refusals.RefuseFit(stuck);
    }
}
