namespace Velmora.Bench;

// A mouse needn't fetch the tool: a press on what still needs it brings it to the hand, wherever it lies.
public sealed partial class BenchHands
{
    /// <summary>A press that rests for longer isn't one of two clicks.</summary>
    const float ToolComesAfterMs = 180;

    /// <summary>A stroke may begin beside the work, as far away as the tool is broad: stage units.</summary>
    const float ToolComesWithin = 24;

    static readonly Vector2[] RoundPress =
        [default, .. Enumerable.Range(0, 16).Select(i => ToolComesWithin * (i % 2 + 1) / 2 * Maths.Direction(i * MathF.Tau / 16))];

    /// <summary>The press is on work for the tool, which comes as soon as the hand rubs or rests there.</summary>
    bool toolComes;

    /// <summary>A lesson that asks for a turn gets one, and so does a press on what is done.</summary>
    bool MeantForTool(Vector2 at) => Input.ByMouse && !Pointer.AsksToTurn && level.Cleaning.Pose.RigNow is { visible: true }
        && RoundPress.Any(offset => AwaitsTool(at + offset));

    bool AwaitsTool(Vector2 at) =>
        level.phase == Phase.Style ? level.Styling.AwaitsPaint(at)
        : level.Refinishing.On ? level.Refinishing.AwaitsTool(at)
        : level.Cleaning.AwaitsTool(at);

    public void TickToolComes()
    {
        if (toolComes && Level.Now - g.t > ToolComesAfterMs + StallMs)
            BringTool();
    }

    /// <summary>The stroke begins where the button went down.</summary>
    void BringTool()
    {
        toolComes = false;
        if (g.mode != Mode.Pending || !(level.phase == Phase.Style ? level.Styling.PaintLoaded() : BenchToolOut))
            return;
        g.Last = g.Start;
        TakeTool(g.Start);
        if (level.phase == Phase.Style)
            level.Styling.PaintPath(g.sx, g.sy);
    }
}
