namespace Velmora.Bench;

// A mouse needn't fetch the tool: a press on what still needs it brings it to the hand, wherever it lies.
public sealed partial class BenchHands
{
    /// <summary>A press that rests for longer isn't one of two clicks.</summary>
    const float ToolComesAfterMs = 180;

    /// <summary>A stroke may begin beside the work, as far away as the tool is broad: stage units.</summary>
    const float ToolComesWithin = 24;

    /// <summary>A stroke that begins on what is done already may lead on to what is not: stage units.</summary>
    const float ToolComesAhead = 120;

    static readonly Vector2[] RoundPress =
        [default, .. Enumerable.Range(0, 16).Select(i => ToolComesWithin * (i % 2 + 1) / 2 * Maths.Direction(i * MathF.Tau / 16))];

    /// <summary>The press is on work for the tool, which comes as soon as the hand rubs or rests there.</summary>
    bool toolComes;

    readonly ToAndFro toAndFro = new();

    /// <summary>A lesson that asks for a turn gets one, and so does a press beside the work.</summary>
    bool ToolMayCome => Input.ByMouse && !Pointer.AsksToTurn && level.Cleaning.Pose.RigNow is { visible: true };

    bool MeantForTool(Vector2 at) => ToolMayCome && RoundPress.Any(offset => AwaitsTool(at + offset));

    /// <summary>The stroke begins on the thing itself, and this side still needs the tool, or it heads for what does.</summary>
    bool LeadsToWork(Vector2 finger)
    {
        if (!ToolMayCome || !OnWorkpiece(g.Start))
            return false;
        if (level.Cleaning.On && !level.Cleaning.Turning.HardlyHere)
            return true;
        var step = Vector2.Normalize(finger - g.Start) * ToolComesWithin;
        return Enumerable.Range(1, (int)(ToolComesAhead / ToolComesWithin)).Any(steps => AwaitsTool(g.Start + steps * step));
    }

    /// <summary>A hole is part of what is all round it.</summary>
    bool OnWorkpiece(Vector2 at) => IsWorkpiece(at) || RoundPress.Count(offset => IsWorkpiece(at + offset)) > 0.7f * RoundPress.Length;

    bool IsWorkpiece(Vector2 at) => level.Picking.PickPart(at) is { } part && (part == level.RepairBench.benchPart || level.phase == Phase.Style);

    bool AwaitsTool(Vector2 at) =>
        level.phase == Phase.Style ? level.Styling.AwaitsPaint(at)
        : level.Refinishing.On ? level.Refinishing.AwaitsTool(at)
        : level.Cleaning.AwaitsTool(at);

    /// <summary>
    /// Who goes to and fro over a thing that needs the tool wants to rub it, and has only begun beside it: what that has turned turns back,
    /// and the tool comes and takes what the hand has gone over. If the thing was clean by then and has gone, nothing happens.
    /// </summary>
    bool RubsInstead(Vector2 at)
    {
        if (!toAndFro.Rubs(at, Level.Now))
            return false;
        bool hasWork = ToolAtHand && ToolMayCome && NearWorkpiece(g.Start);
        if (!hasWork && !(Input.ByMouse && level.RepairBench.LeftLately))
            return false;
        g.mode = hasWork ? Mode.Pending : Mode.None;
        level.View.TakeBackTurn(hasWork ? RubAllTheWay : null);
        return true;
    }

    void RubAllTheWay()
    {
        BringTool();
        foreach (var passed in toAndFro.Way)
            ToolMove(passed.X, passed.Y);
    }

    bool NearWorkpiece(Vector2 at)
    {
        const float Beside = 60;
        return (level.RepairBench.benchPart ?? level.Styling.stylePart) is { } part
            && level.StageRectOf(Level.WorldBounds(part)).Grown(Beside).Contains(at);
    }

    public void TickToolComes()
    {
        if (toolComes && Level.Now - g.t > ToolComesAfterMs + StallMs)
            BringTool();
    }

    /// <summary>The stroke begins where the button went down.</summary>
    void BringTool()
    {
        toolComes = false;
        if (g.mode != Mode.Pending || !ToolAtHand)
            return;
        g.Last = g.Start;
        TakeTool(g.Start);
        if (level.phase == Phase.Style)
            level.Styling.PaintPath(g.sx, g.sy);
    }
}
