/*
 * Plays each job of the last test pack in turn and adds one picture of it, after a tap on the
 * badge of a part with an issue.
 */
using Testing;

namespace Look;

/// <summary>Every part of the tool lab as its job begins: nine tools, five parts each.</summary>
sealed class ToolLabScene : Exhibit
{
    protected override int StripColumns => 5;

    public override string[] Arguments => ["-cheat", "-turntaught"];

    protected override void Show()
    {
        App.RunSteps(Startup.Steps);
        var flow = GameFlow.Instance!;
        int lab = TestPack.Packs.Count - 1;
        for (int at = 0; at < TestPack.Packs[lab].jobs.Length; at++)
        {
            PackPlay.Play(flow, lab, at);
            // Parts and badges are looked up only once the device is apart and the level is idle.
            Rig.Until(() => flow.Level is { Order.tearDone: true, Busy: false });
            Rig.Seconds(1);
            // A job without such a part or badge is pictured untapped.
            if (flow.Level!.parts.Find(flow.Level.Queries.PartHasIssue) is { } part && flow.Level.Badges.BadgeOf(part) is { } badge)
                TouchScreen.Tap(flow.World.ToScreen(badge));
            Rig.Seconds(2.5);
            AddToStrip();
        }
    }
}
