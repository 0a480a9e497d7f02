namespace Velmora.Bench;

// A part that still hops aside when the hand takes it, or is taken while the game shows something, comes to the hand as soon as it can, or to
// where the hand has let go by then.
public sealed partial class BenchHands
{
    /// <summary>A part that was carried off before it could come along: where to, and the job's time at which the hand let go.</summary>
    (Part part, Vector2 to, float at)? owed;

    bool Swiped(Vector2 to) => g.mode == Mode.Pending && Vector2.Distance(g.Start, to) > RestSlop;

    void NoteOwed(Vector2 to) => owed = g.dragPart is { inDevice: false } part && Swiped(to) ? (part, to, level.time) : null;

    public void TickLateGrab()
    {
        const float Patience = 3;
        if (g.dragPart is { busy: false } && Swiped(g.Last))
            DecideSwipe(g.Last);
        if (owed is not var (part, to, at) || ((part.busy || level.Lock.InputLocked) && level.time - at < Patience))
            return;
        owed = null;
        if (part.busy || part.inDevice || HandsBusy
            || level is not { phase: Phase.Work, Lock.InputLocked: false, RepairBench.benchPart: null })
            return;
        level.Carrying.StartDrag(part, to.X, to.Y);
        g.Last = to;
        level.Carrying.EndDrag();
        SwitchTo(Mode.None);
    }
}
