namespace Velmora.Bench;

// The device doesn't turn away from a hand that aims at it. What it does by itself waits until the hand rests; and whoever presses or lets
// go while it turns, or when it has only just turned, means what stood there before.
public sealed partial class View
{
    /// <summary>Seconds for which a mouse that has moved, and a press, keep the device still.</summary>
    const float MouseMoves = 0.2f, PressHolds = 0.5f;

    /// <summary>Seconds from what the eye sees to what the hand does about it.</summary>
    const float Reaction = 0.25f;

    /// <summary>Seconds for which a press that means nothing as the device stands now may still mean what stood there before.</summary>
    const float LateAim = 1;

    /// <summary>How the device stood before it last turned by itself, and the job's time at which that turn ends.</summary>
    (Quaternion turn, Vector3 position, float until)? former;

    /// <summary>
    /// The milliseconds, on the player's clock, at which the device was first seen at rest after that turn. The job's time falls behind where
    /// pictures are slow: by that, a click on the mat would still mean what stood there seconds ago.
    /// </summary>
    float restSeenAt;

    /// <summary>The job's time at which that turn is half made, and the milliseconds, on the player's clock, at which that was seen.</summary>
    float halfTurnedAt, sideSeenAt;

    /// <summary>How many parts had been put back when it last turned to show something.</summary>
    int turnedAfter = -1;

    /// <summary>Someone waits for a hand that rests, until the given time of the job at most.</summary>
    (TweenTask task, float until)? awaitsRest;

    /// <summary>The hand holds something, is on its way, or has only just pressed.</summary>
    public bool Aiming => level.Hands.HandsBusy || level.time - hoveredAt < MouseMoves || level.time - touchedAt < PressHolds;

    /// <summary>Resolves as soon as the hand rests, or when these seconds are over. Whoever waited already gives way.</summary>
    public TweenTask HandRests(float most)
    {
        awaitsRest?.task.Resolve();
        awaitsRest = null;
        if (!Aiming)
            return TweenTask.Done();
        awaitsRest = (new TweenTask(), level.time + most);
        return awaitsRest.Value.task;
    }

    public void TickAim()
    {
        const int Pictures = 2;
        float shownAt = Level.Now + Pictures * 1000 * Clock.UnscaledDelta;
        if (level.time < former?.until)
            restSeenAt = shownAt;
        if (level.time < halfTurnedAt)
            sideSeenAt = shownAt;
        if (awaitsRest is not var (task, until) || (Aiming && level.time < until))
            return;
        awaitsRest = null;
        task.Resolve();
    }

    /// <summary>Seconds for which the player had seen the device at rest before the last press.</summary>
    float SeenFor => (pressedAt - restSeenAt) / 1000;

    /// <summary>
    /// Asks of the device as it stood when the player aimed. Without an answer if that is how it stands: it hasn't turned by itself, or the
    /// press came after the player had seen it, and finds something there now.
    /// </summary>
    public T? AsAimed<T>(Func<T?> ask)
    {
        // A program knows how the device stands now.
        if (WhoPlays.Program || former is not var (turn, position, _) || SeenFor > LateAim
            || (SeenFor > Reaction && !Equals(ask(), default(T))))
            return default;
        return Standing(turn, position, ask);
    }

    /// <summary>How the device stood for the player who has just pressed: a turn half made already shows another side.</summary>
    public Quaternion SeenAs => former is var (turn, _, _) && (pressedAt - sideSeenAt) / 1000 <= Reaction ? turn : OnStage.LocalRotation;

    /// <summary>
    /// Whether it was so before the device last turned to show something, or on the way. What the player has done since then, other than
    /// carrying a part, was done to the device as it stands now.
    /// </summary>
    public bool WasSo(Func<bool> ask) => turnedAfter == level.Moves.refits && OnTheWay(ask);

    /// <summary>
    /// Asks of the device as it was seen while it turned to show something, if the player has pressed then or soon after. Nobody can aim at
    /// what still moves.
    /// </summary>
    /// <param name="meansNow">Whether the press means something as the device stands now. That holds once the player has seen it so.</param>
    public T? WhileShown<T>(Func<T?> ask, Func<bool> meansNow) =>
        former != null && SeenFor <= LateAim && (SeenFor <= Reaction || !meansNow()) ? OnTheWay(ask, andNow: true) : default;

    /// <summary>Asks of the device as it stood before its last turn, and then on the way, until there is an answer.</summary>
    T? OnTheWay<T>(Func<T?> ask, bool andNow = false)
    {
        const int Views = 4;
        if (WhoPlays.Program || former is not var (turn, position, _))
            return default;
        var (now, answer) = (level.device.LocalRotation, default(T));
        for (int view = 0; view < (andNow ? Views + 1 : Views) && Equals(answer, default(T)); view++)
            answer = Standing(Maths.Slerp(turn, now, view / (float)Views), position, ask);
        return answer;
    }

    /// <summary>A question is being answered as if the device stood otherwise.</summary>
    public bool Supposing { get; private set; }

    /// <summary>Asks of the device as it would stand.</summary>
    public T Standing<T>(Quaternion turn, Vector3 position, Func<T> ask)
    {
        bool outer = Supposing;
        Supposing = true;
        // Through the world's frame, its place would come back with another rounding, and whoever watches it would think that it moved.
        var now = (level.device.LocalRotation, level.device.LocalPosition);
        (level.device.LocalRotation, level.device.Position) = (turn, position);
        var answer = ask();
        (level.device.LocalRotation, level.device.LocalPosition, Supposing) = (now.LocalRotation, now.LocalPosition, outer);
        return answer;
    }

    /// <summary>Whoever has turned the device wants to see it so until the next part is in, or out.</summary>
    void TurnedByHand()
    {
        former = null;
        KeepSide();
    }

    void KeepSide()
    {
        (workShownAfter, turnedForScrew) = (PartsOut, false);
        if (level.Rebuilding && level.AtDevice)
            seatShownAfter = level.Moves.refits;
    }
}
