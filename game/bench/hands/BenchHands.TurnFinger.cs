namespace Velmora.Bench;

// The finger or button that turns while another one works.
public sealed partial class BenchHands
{
    /// <summary>The second finger, which turns the part while the first one scrubs it; -1 for none.</summary>
    public int turnId { get; private set; } = -1;
    Vector2 turnLast;

    /// <summary>The mouse's other button turns like a second finger, but is never counted as one.</summary>
    const int TurnButtonId = -2;

    bool TurnFingerDown(int id, float x, float y)
    {
        if (NoTurn2 || turnId != -1 || !scrubMode || !toolHeld || level.phase == Phase.Style)
            return false;
        BeginTurn(id, x, y);
        return true;
    }

    void BeginTurn(int id, float x, float y)
    {
        turnId = id;
        turnLast = new Vector2(x, y);
        level.View.StopSpin();
    }

    void TurnFingerMove(float x, float y)
    {
        var step = new Vector2(x, y) - turnLast;
        turnLast = new Vector2(x, y);
        if (HoldsOffTurns || step == Vector2.Zero)
            return;
        level.Cleaning.Verdict.TurnedByPlayer();
        level.View.AddTurn(step);
    }

    void TurnFingerUp(float t)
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
        BeginTurn(TurnButtonId, x, y);
    }

    public void TurnButtonMove(float x, float y)
    {
        if (turnId == TurnButtonId)
            TurnFingerMove(x, y);
    }

    public void TurnButtonUp(float t)
    {
        if (turnId == TurnButtonId)
            TurnFingerUp(t);
    }

    static bool NoTurn2 => Switches.Has("-noturn2");

    public bool Rotating => g.mode == Mode.Rotate || turnId == TurnButtonId;
}
