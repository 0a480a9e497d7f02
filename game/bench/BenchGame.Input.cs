namespace Velmora.Bench;

using Velmora.MiniGames;

// Touches and the mouse. A new press is offered to the overlays and the UI before it reaches the job, and whoever takes it keeps it until
// it is lifted.
public sealed partial class BenchGame
{
    public const int MouseIdBase = Input.MouseId;

    /// <summary>A finger that has rested this many seconds is let go when another comes down.</summary>
    public const float STALE_FINGER = 20;

    /// <summary>Added to the time of a lift that the player didn't make, so that it never counts as a tap.</summary>
    const float LongAgoMs = 10000;

    /// <summary>Offers a press at a stage point to the UI; true when the UI takes it.</summary>
    public Func<Vector2, bool>? uiDown;
    public Action<Vector2>? uiUp;

    public bool ignoreInput;

    /// <summary>The job's pointers, with the stage point at which each came down.</summary>
    readonly Dictionary<int, Vector2> down = [];
    readonly Dictionary<int, double> movedAt = [];
    readonly HashSet<int> uiOwned = [], ignoredTouch = [];

    /// <summary>Where each pressed touch was last seen, and which are pressed in this frame.</summary>
    readonly Dictionary<int, Vector2> lastTouch = [];
    readonly HashSet<int> seenTouch = [];
    readonly List<int> lifted = [];

    bool mouseSwallowed;
    Vector2 lastMouse;
    double strayAt = -1;

    /// <summary>On the clock of the job's touches. A frame may show a press or a release long after it was made.</summary>
    static double TimeOf(int id) => Level.Now - 1000 * (Clock.Real - Input.ChangedAt(id));

    public static bool AnyTouch
    {
        get
        {
            foreach (var touch in Input.Touches)
            {
                if (touch.Pressed)
                    return true;
            }
            return false;
        }
    }

    /// <summary>The player presses something, so nothing may slip from under that.</summary>
    static bool HandActs => AnyTouch || Input.Wheel != 0 || Acts(MouseButton.Left) || Acts(MouseButton.Right);

    static bool Acts(MouseButton button) => Input.Mouse(button) is { Pressed: true } or { WentDown: true };

    /// <summary>Without a job, presses can reach only the UI.</summary>
    public void ReadInput()
    {
        if (ignoreInput)
            return;
        mouseSwallowed &= Input.Mouse(MouseButton.Left).Pressed;
        double t = Level.Now;
        if (Level is { } level && MiniGames.IsOpen)
        {
            foreach (var (id, pressedAt) in down)
                level.Hands.Up(id, pressedAt.X, pressedAt.Y, t);
            ForgetFingers();
            return;
        }

        ReadTouches();
        ReadLifts();
        if (seenTouch.Count == 0 && !mouseSwallowed)
            ReadMouse(t);
        else if (!Input.Mouse(MouseButton.Left).Pressed)
            Lift(MouseIdBase, lastMouse);
    }

    void ReadTouches()
    {
        seenTouch.Clear();
        foreach (var (id, position, pressed, _) in Input.Touches)
        {
            if (id == 0 || (!pressed && !down.ContainsKey(id)))
                continue;
            var at = World.ToStage(position);
            bool moved = !lastTouch.TryGetValue(id, out var last) || Differ(at, last);
            // In the frame of its lift the job still hears of its way: in a slow one that may have been long.
            if (pressed)
                seenTouch.Add(id);
            lastTouch[id] = at;

            if (!down.ContainsKey(id) && !uiOwned.Contains(id) && !ignoredTouch.Contains(id))
            {
                // It is nobody's until somebody takes it, also when one of them throws.
                ignoredTouch.Add(id);
                if (!UiInput.Claimed(position))
                    Press(id, at);
            }
            else if (moved && down.ContainsKey(id))
            {
                movedAt[id] = Clock.UnscaledTime;
                Level?.Hands.Move(id, at.X, at.Y);
            }
        }
    }

    static bool Differ(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) > 1e-6f;

    void Press(int id, Vector2 at)
    {
        double t = TimeOf(id);
        Level?.Hints.NoteInput();
        if (id != MouseIdBase)
            DropStaleFingers(id, Level, t);

        if (uiDown?.Invoke(at) == true)
        {
            ignoredTouch.Remove(id);
            uiOwned.Add(id);
        }
        else if (Level is { } level && !Flow.BenchLocked)
        {
            ignoredTouch.Remove(id);
            down[id] = at;
            if (id != MouseIdBase)
                movedAt[id] = Clock.UnscaledTime;
            level.Hands.Down(id, at.X, at.Y, t);
        }
    }

    /// <summary>A touch that is no longer reported is lifted where it was last seen.</summary>
    void ReadLifts()
    {
        lifted.Clear();
        foreach (int id in lastTouch.Keys)
        {
            if (!seenTouch.Contains(id))
                lifted.Add(id);
        }
        foreach (int id in lifted)
        {
            lastTouch.Remove(id, out var at);
            Lift(id, at);
        }
        ignoredTouch.IntersectWith(seenTouch);
    }

    void Lift(int id, Vector2 at)
    {
        movedAt.Remove(id);
        if (down.Remove(id))
            Level?.Hands.Up(id, at.X, at.Y, TimeOf(id));
        if (uiOwned.Remove(id))
            uiUp?.Invoke(at);
    }

    void ReadMouse(double t)
    {
        var (position, button) = (Input.MousePosition, Input.Mouse(MouseButton.Left));
        var at = World.ToStage(position);
        if (button.WentDown)
        {
            mouseSwallowed = UiInput.Claimed(position);
            if (mouseSwallowed)
                return;
            Press(MouseIdBase, at);
        }
        else if (down.ContainsKey(MouseIdBase) && Differ(at, lastMouse))
        {
            foreach (var passed in Input.MouseWay)
                Level?.Hands.Pass(World.ToStage(passed));
            // Also in the frame of the release: in a slow one the mouse may have come a long way before it was let go.
            Level?.Hands.Move(MouseIdBase, at.X, at.Y);
        }
        lastMouse = at;
        if (Input.MouseDelta != Vector2.Zero && World.screenRect.Contains(position))
            Level?.View.NoteHover(at);
        if (!button.Pressed)
            Lift(MouseIdBase, at);

        var turnButton = Input.Mouse(MouseButton.Right);
        if (turnButton.WentDown && ReachesJob(position))
            Level?.Hands.TurnButtonDown(at.X, at.Y);
        else
            Level?.Hands.TurnButtonMove(at.X, at.Y);
        if (!turnButton.Pressed)
            Level?.Hands.TurnButtonUp(t);

        if (MathF.Abs(Input.Wheel) > 0.01f && ReachesJob(position))
            Level?.View.Wheel(MetaKit.Wheel(), at);
    }

    bool ReachesJob(Vector2 screenPoint) =>
        !Flow.BenchLocked && !UiInput.Claimed(screenPoint) && UiInput.Hit(World.ToStage(screenPoint)) is null or { onMat: true };

    /// <summary>A forgotten or phantom touch must not block the gestures that need a single finger.</summary>
    public void DropStaleFingers(int except, Level? level, double t)
    {
        foreach (var (id, since) in movedAt)
        {
            if (id == except || Clock.UnscaledTime - since < STALE_FINGER)
                continue;
            Log.Warn($"[stale finger] {id} did not move for {STALE_FINGER:0} s and a new press came: let go");
            down.Remove(id, out var pressedAt);
            movedAt.Remove(id);
            ignoredTouch.Add(id);
            var at = lastTouch.GetValueOrDefault(id, pressedAt);
            level?.Hands.Up(id, at.X, at.Y, t + LongAgoMs);
        }
    }

    /// <summary>Whatever is pressed now is ignored until it is lifted.</summary>
    public void SwallowHeld()
    {
        foreach (var touch in Input.Touches)
        {
            if (touch is { Pressed: true, Id: not 0 })
                ignoredTouch.Add(touch.Id);
        }
        mouseSwallowed |= Input.Mouse(MouseButton.Left).Pressed;
    }

    void ForgetFingers()
    {
        SwallowHeld();
        down.Clear();
        movedAt.Clear();
    }

    protected override void OnFocus(bool focused)
    {
        if (!focused)
            LetGoOfFingers();
    }

    protected override void OnPause(bool paused)
    {
        if (!paused)
            return;
        LetGoOfFingers();
        // The job's time stands still meanwhile, so a stroke would sound on when it is back.
        Level?.StopLongSounds();
    }

    public void LetGoOfFingers()
    {
        if (manual || ignoreInput || ProbeTouch)
            return;
        ForgetFingers();
        uiOwned.Clear();
        Level?.Styling.Sticking.PutBack();
        Level?.Hands.ReleaseAll(Level.Now + LongAgoMs);
        Level?.Errands.Drop();
    }

    /// <summary>Lifts fingers that the job still counts though no touch has held them for a second.</summary>
    public void WatchFingers()
    {
        if (Level is not { Hands.Fingers: > 0 } level || down.Count > 0 || Watchdog.WatchdogOff || ignoreInput || ProbeTouch
            || MiniGames.IsOpen)
        {
            strayAt = -1;
            return;
        }
        if (strayAt < 0)
            strayAt = Clock.UnscaledTime;
        if (Clock.UnscaledTime - strayAt < 1)
            return;

        strayAt = -1;
        Watchdog.Count($"{level.Hands.Fingers} finger(s) down with no touch holding them: lifted");
        Log.Warn($"[watchdog] job {JobIndex + 1}: {Watchdog.WatchdogLast}");
        level.Hands.ReleaseAll(Level.Now);
    }
}
