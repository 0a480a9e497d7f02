namespace Velmora.Bench;

// The finger or button that turns while another one works.
public sealed partial class BenchHands
{
    /// <summary>The second finger, which turns the part while the first one scrubs it; -1 for none.</summary>
    public int turnId { get; private set; } = -1;
    Vector2 turnLast;

    /// <summary>The mouse's other button turns like a second finger, but is never counted as one.</summary>
    const int TurnButtonId = -2;

    bool TurnFingerDown(int id, Vector2 at)
    {
        if (Switches.Has("-noturn2") || turnId != -1 || !scrubMode || level.phase == Phase.Style)
            return false;
        BeginTurn(id, at);
        return true;
    }

    void BeginTurn(int id, Vector2 at)
    {
        (turnId, turnLast) = (id, at);
        level.View.StopSpin();
    }

    void TurnFingerMove(Vector2 at)
    {
        var step = at - turnLast;
        turnLast = at;
        if (HoldsOffTurns || step == Vector2.Zero)
            return;
        level.Cleaning.Verdict.TurnedByPlayer();
        level.View.AddTurn(step);
    }

    void TurnFingerUp(double t)
    {
        turnId = -1;
        level.View.LetGo(t, turned: true);
        level.View.SnapSoon();
    }

    /// <summary>
    /// The mouse's other button turns from anywhere, also while the first holds a part or a tool; it never takes anything.
    /// </summary>
    public void TurnButtonDown(float x, float y)
    {
        if (turnId != -1 || level.Hints.demo.on || g.mode is Mode.Rotate or Mode.Pinch || (scrubMode && level.phase == Phase.Style))
            return;
        level.View.NoteTouch();
        level.Errands.GiveWay();
        level.Leaning.Forget();
        level.Script.TurnedByPlayer();
        BeginTurn(TurnButtonId, new Vector2(x, y));
    }

    public void TurnButtonMove(float x, float y)
    {
        if (turnId == TurnButtonId)
            TurnFingerMove(new Vector2(x, y));
    }

    public void TurnButtonUp(double t)
    {
        if (turnId == TurnButtonId)
            TurnFingerUp(t);
    }

    public bool Rotating => g.mode == Mode.Rotate || turnId == TurnButtonId;
}
