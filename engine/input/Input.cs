namespace Engine;

/// <summary>
/// What the player does, as one snapshot a frame; points are screen pixels from the bottom left. The window and the
/// <see cref="TouchScreen"/> feed it alike. A press shorter than a frame is seen pressed in one frame and released in the next.
/// </summary>
public static class Input
{
    /// <summary>The id under which the left mouse button acts as a finger.</summary>
    public const int MouseId = 1 << 30;

    static readonly Queue<Report> reports = new();
    static readonly List<Touch> touches = [];
    static readonly Button[] mouseButtons = new Button[Enum.GetValues<MouseButton>().Length];
    static readonly Button[] keys = new Button[Enum.GetValues<Key>().Length];
    static readonly Dictionary<int, double> changedAt = [];
    static readonly List<Vector2> mouseWay = [];

    enum Source { Touch, MouseMove, MouseButton, Wheel, Key }

    /// <summary>In the order in which they came down.</summary>
    public static ListView<Touch> Touches => new(touches);

    public static Vector2 MousePosition { get; private set; }
    public static Vector2 MouseDelta { get; private set; }

    /// <summary>Wherever the mouse has been in this frame, up to <see cref="MousePosition"/>. In a slow one it has turned on its way.</summary>
    public static ListView<Vector2> MouseWay => new(mouseWay);

    /// <summary>Turned in this frame, as the system counts it; away from the player is positive.</summary>
    public static float Wheel { get; private set; }

    /// <summary>The wheel's turn in notches: some systems count one as 1, others as 120.</summary>
    public static float Notches => MathF.Abs(Wheel) < 10 ? Wheel : Wheel / 120;

    /// <summary>For what knows one pointer only: the oldest finger, else the mouse with its left button.</summary>
    public static (Vector2 Position, Button Button) Primary => touches is [var touch, ..]
        ? (touch.Position, new Button(touch.Pressed, touch.Began, touch.Ended))
        : (MousePosition, Mouse(MouseButton.Left));

    /// <summary>Whether the player last pressed, moved or turned the mouse rather than touched the screen.</summary>
    public static bool ByMouse { get; private set; }

    /// <summary>The player's last input was a finger on the screen; false before any input.</summary>
    public static bool ByTouch { get; private set; }

    /// <summary>
    /// How far from the pointer a held thing works. A finger would hide it, so it rides that far away; a cursor hides nothing and is
    /// aimed exactly, so it rides at the cursor. Whatever is held asks here, in its own units.
    /// </summary>
    public static Vector2 Lift(Vector2 fromFinger) => ByMouse ? Vector2.Zero : fromFinger;

    /// <inheritdoc cref="Lift(Vector2)"/>
    public static float Lift(float fromFinger) => ByMouse ? 0 : fromFinger;

    /// <summary>
    /// How far a press may stray and still be a click. A mouse's is let go in motion by hands that shake or hurry, so it may stray
    /// further than a finger's; what has been dragged no further goes back. Whatever is clicked asks here, in stage units.
    /// </summary>
    public static float ClickSlop(float ofFinger) => ByMouse ? 17 : ofFinger;

    public static Button Mouse(MouseButton button) => mouseButtons[(int)button];
    public static Button Keyboard(Key key) => keys[(int)key];

    /// <summary>One of them is pressed.</summary>
    public static bool AnyKey => Array.Exists(keys, static key => key.Pressed);

    /// <summary>
    /// When a finger, or the left mouse button as <see cref="MouseId"/>, last came down or was let go, on <see cref="Clock.Real"/>. In slow
    /// frames that is well before the frame that shows it.
    /// </summary>
    public static double ChangedAt(int id) => changedAt.GetValueOrDefault(id, Clock.Real);

    // What is reported shows from the next frame on. What happened a while ago says so, in seconds.
    public static void ReportTouch(int id, Vector2 position, bool pressed, double ago = 0) =>
        reports.Enqueue(new(Source.Touch, id, position, pressed, Clock.Real - ago));
    public static void ReportMouseMove(Vector2 position) => reports.Enqueue(new(Source.MouseMove, 0, position, false));
    public static void ReportMouseButton(MouseButton button, bool pressed, double ago = 0) =>
        reports.Enqueue(new(Source.MouseButton, (int)button, default, pressed, Clock.Real - ago));
    public static void ReportWheel(float notches) => reports.Enqueue(new(Source.Wheel, 0, new Vector2(0, notches), false));
    public static void ReportKey(Key key, bool pressed) => reports.Enqueue(new(Source.Key, (int)key, default, pressed));

    internal static void Advance()
    {
        foreach (var touch in touches)
        {
            if (touch.Ended)
                changedAt.Remove(touch.Id);
        }
        touches.RemoveAll(static touch => touch.Ended);
        for (int i = 0; i < touches.Count; i++)
            touches[i] = touches[i] with { Began = false };
        for (int i = 0; i < mouseButtons.Length; i++)
            mouseButtons[i] = mouseButtons[i].Held;
        for (int i = 0; i < keys.Length; i++)
            keys[i] = keys[i].Held;
        Wheel = 0;

        mouseWay.Clear();
        var mouseWasAt = MousePosition;
        while (reports.TryPeek(out var report) && TryApply(report))
            reports.Dequeue();
        MouseDelta = MousePosition - mouseWasAt;

        // A mouse that is nudged while a finger holds something must not make it jump.
        if (touches.Count > 0)
            (ByMouse, ByTouch) = (false, true);
        else if (MouseDelta != default || Wheel != 0 || Array.Exists(mouseButtons, static button => button.WentDown))
            (ByMouse, ByTouch) = (true, false);
    }

    /// <summary>A window that has lost the focus never hears that they were let go.</summary>
    internal static void ReleaseMouseAndKeys()
    {
        foreach (var button in Enum.GetValues<MouseButton>())
            ReportMouseButton(button, false);
        foreach (var key in Enum.GetValues<Key>())
            ReportKey(key, false);
    }

    internal static void Clear()
    {
        reports.Clear();
        touches.Clear();
        mouseWay.Clear();
        changedAt.Clear();
        Array.Clear(mouseButtons);
        Array.Clear(keys);
        MousePosition = MouseDelta = default;
        Wheel = 0;
        ByMouse = ByTouch = false;
    }

    /// <summary>False for a report that would hide a press or release of this frame, or its place: it waits for the next.</summary>
    static bool TryApply(Report report)
    {
        switch (report.Source)
        {
            case Source.Touch:
                return TryApplyTouch(report);
            case Source.MouseButton:
                if (!TrySet(ref mouseButtons[report.Id], report.Pressed))
                    return false;
                if (report.Id == (int)MouseButton.Left)
                    changedAt[MouseId] = report.At;
                return true;
            case Source.Key:
                return TrySet(ref keys[report.Id], report.Pressed);
            case Source.Wheel:
                // Many notches in one slow frame mustn't pass for the large numbers of other systems: see Notches.
                Wheel = MathF.Abs(report.Position.Y) < 10 ? Math.Clamp(Wheel + report.Position.Y, -9.9f, 9.9f) : Wheel + report.Position.Y;
                return true;
            default:
                if (Mouse(MouseButton.Left).Changed && report.Position != MousePosition)
                    return false;
                MousePosition = report.Position;
                mouseWay.Add(report.Position);
                return true;
        }
    }

    static bool TrySet(ref Button button, bool pressed)
    {
        if (button.Changed && button.Pressed != pressed)
            return false;
        button = button.Then(pressed);
        return true;
    }

    static bool TryApplyTouch(Report report)
    {
        for (int i = 0; i < touches.Count; i++)
        {
            if (touches[i].Id != report.Id)
                continue;
            if (touches[i].Began || touches[i].Ended)
                return false;
            if (!report.Pressed)
                changedAt[report.Id] = report.At;
            touches[i] = new Touch(report.Id, report.Position, report.Pressed, Began: false);
            return true;
        }
        if (report.Pressed)
        {
            changedAt[report.Id] = report.At;
            touches.Add(new Touch(report.Id, report.Position, Pressed: true, Began: true));
        }
        return true;
    }

    readonly record struct Report(Source Source, int Id, Vector2 Position, bool Pressed, double At = 0);
}
