namespace Velmora.UIKit;

/// <summary>Everything on the screens that can be tapped. The bench's touch input asks here first; points are stage points.</summary>
public static class UiInput
{
    public sealed class Target
    {
        public required CanvasRect rect;
        public required UiLayer layer;

        /// <summary>The order within its layer.</summary>
        public int sub;

        /// <summary>None means always.</summary>
        public Func<bool>? active;

        public Action<Vector2>? down;
        public Action? click;

        /// <summary>It takes every point of the screen: the veil behind a panel.</summary>
        public bool everywhere;

        /// <summary>On a veil: a click on it closes the panel before it.</summary>
        public bool closes;

        /// <summary>It switches something on and off: the second of two quick clicks would undo the first, and does nothing.</summary>
        public bool switches;

        /// <summary>It lies on the mat, among the job's things: only a click is for it, and what else a mouse does there is for the job.</summary>
        public bool onMat;

        internal double DeafUntil { get; set; }
    }

    /// <summary>The least width and height of a tap area, where no neighbour is in the way.</summary>
    public const float LeastSize = 44;

    /// <summary>The second click of a double click comes within this time.</summary>
    public const float SettleSeconds = 0.45f;

    /// <summary>So soon after a button has come up, nobody has seen it and pressed it.</summary>
    public const float SeenAfter = 0.4f;

    /// <summary>In the order in which they were added.</summary>
    public static readonly List<Target> targets = [];

    /// <summary>For each rectangle, the layer of its first target.</summary>
    static readonly Dictionary<CanvasRect, UiLayer> firstLayer = [];

    /// <summary>Overlays that want a press at a screen point for themselves.</summary>
    public static Func<Vector2, bool>? OverlayClaims;

    static UiInput() => App.Stopped += () =>
    {
        targets.Clear();
        firstLayer.Clear();
        (pressed, pressedAt, OverlayClaims, closing) = (null, default, null, default);
    };

    /// <summary>The target under the finger, from <see cref="Down"/> to <see cref="Up"/>.</summary>
    public static Target? pressed { get; private set; }

    /// <summary>
    /// Where a click made its own target go, as one that closes a card does, and until when a second one there does nothing. Each such click
    /// puts that off, but not for ever: whoever clicks on and on wants to get through a talk.
    /// </summary>
    static (Vector2 at, double until, double atLatest) closing;

    static Vector2 pressedAt;

    /// <summary>The clicks of a double click lie no farther apart.</summary>
    const float DoubleReach = 36;

    /// <summary>An overlay wants the press at that screen point.</summary>
    public static bool Claimed(Vector2 point)
    {
        foreach (var claims in Delegate.EnumerateInvocationList(OverlayClaims))
        {
            if (claims(point))
                return true;
        }
        return false;
    }

    public static Target Add(
        UiLayer layer, CanvasPart rect, Action? click, Action<Vector2>? down = null, Func<bool>? active = null, int sub = 0,
        bool everywhere = false, bool closes = false)
    {
        var target = new Target
        {
            layer = layer,
            rect = rect.Rect,
            click = click,
            down = down,
            active = active,
            sub = sub,
            everywhere = everywhere,
            closes = closes,
        };
        targets.Add(target);
        firstLayer.TryAdd(target.rect, layer);
        return target;
    }

    public static void Remove(Target t) => RemoveAll(target => target == t);

    public static void RemoveAll(UiLayer layer) => RemoveAll(target => target.layer == layer);

    static void RemoveAll(Predicate<Target> which)
    {
        if (targets.RemoveAll(which) == 0)
            return;
        firstLayer.Clear();
        foreach (var target in targets)
            firstLayer.TryAdd(target.rect, target.layer);
    }

    /// <summary>
    /// For a panel that a click has just opened: the rest of a double click presses nothing on it, nor do more clicks that follow as quickly.
    /// </summary>
    /// <param name="byItself">Nobody has asked for it: it only doesn't hear who clicks on where they did before.</param>
    public static void Settle(UiLayer layer, bool byItself = false) =>
        (layer.DeafUntil, layer.DeafAt) = (Clock.Real + SettleSeconds, byItself || ClickedNow() is not null ? pressedAt : null);

    /// <summary>For a button that has just come up over what the player is busy with: for a moment, a press still means what lies there.</summary>
    public static void ComesUp(Target t) => t.DeafUntil = Clock.Real + SeenAfter;

    public static bool Live(Target t) =>
        t.rect.Alive && t.rect.Node.ActiveInScene && t.layer is { root.Active: true, Deaf: false }
        && Clock.Real - Clock.UnscaledDelta >= t.DeafUntil && (t.active?.Invoke() ?? true);

    /// <summary>The highest layer wins, then the highest <see cref="Target.sub"/>, then the target that was added last.</summary>
    public static Target? Hit(Vector2 stage)
    {
        Target? winner = null;
        for (int i = 0; i < targets.Count; i++)
        {
            var target = targets[i];
            if (!Live(target) || !(target.everywhere || Contains(target.rect, stage, firstLayer.GetValueOrDefault(target.rect))))
                continue;
            if (winner == null || Rank(target).CompareTo(Rank(winner)) >= 0)
                winner = target;
        }
        return winner is { click: not null, everywhere: false } ? winner : NearMiss(stage, above: winner) ?? winner;
    }

    public static bool Contains(CanvasRect r, Vector2 stage) => Contains(r, stage, firstLayer.GetValueOrDefault(r));

    /// <summary>Edges count as inside.</summary>
    public static bool Contains(CanvasRect r, Vector2 stage, UiLayer? first) =>
        r.Alive && BoxIn(first?.stage ?? StageOf(r), r).Contains(stage);

    public static bool Down(Vector2 stage)
    {
        if (Clock.Real - Clock.UnscaledDelta < closing.until && Vector2.Distance(stage, closing.at) <= DoubleReach)
        {
            closing = closing with { at = stage, until = Math.Min(Clock.Real + SettleSeconds, closing.atLatest) };
            return true;
        }
        var hit = Hit(stage);
        (pressed, pressedAt) = (hit, stage);
        // Elsewhere than the click that opened it, another is meant.
        if (Clock.Real < hit?.layer.DeafUntil && !(hit.layer.DeafAt is { } opened && Vector2.Distance(stage, opened) > DoubleReach))
        {
            pressed = null;
            hit.layer.DeafUntil = Clock.Real + SettleSeconds;
        }
        pressed?.down?.Invoke(stage);
        NoteClosing(hit, stage);
        return hit != null;
    }

    /// <summary>
    /// For what closes by itself, such as a puzzle: if a click has just done that, a second one there isn't meant for what lay under it.
    /// </summary>
    public static void Closed()
    {
        if (ClickedNow() is { } at)
            Closed(UiKit.World?.ToStage(at) ?? default);
    }

    static Vector2? ClickedNow() => Input.Primary is { Button: { Pressed: true } or { WentUp: true }, Position: var at } ? at : null;

    static void Closed(Vector2 stage) => closing = (stage, Clock.Real + SettleSeconds, Clock.Real + 3 * SettleSeconds);

    static void NoteClosing(Target? clicked, Vector2 stage)
    {
        if (clicked != null && !Live(clicked) && (clicked.everywhere || !clicked.layer.root.Active))
            Closed(stage);
    }

    public static void Up(Vector2 stage)
    {
        var target = pressed;
        pressed = null;
        // A screen may have come up over it since the press.
        if (target == null || !Live(target) || Hit(stage)?.layer.order > target.layer.order)
            return;
        if (!target.everywhere)
        {
            if (!Grown(BoxOf(target)).Contains(stage) && Vector2.Distance(stage, pressedAt) > Input.ClickSlop(0))
                return;
            if (target.click != null)
                GameAudio.Play("tap", 1);
        }
        target.click?.Invoke();
        if (target.switches)
            target.DeafUntil = Clock.Real + SettleSeconds;
        NoteClosing(target, stage);
    }

    /// <summary>The press has become a drag: its release clicks nothing.</summary>
    public static void LetGo() => pressed = null;

    public static bool Tap(Vector2 stage)
    {
        bool hit = Down(stage);
        Up(stage);
        return hit;
    }

    /// <summary>
    /// Closes the panel on top as a click beside it does. Where such a click does something else, or nothing, so does this: nothing.
    /// </summary>
    public static void Dismiss()
    {
        Target? veil = null;
        foreach (var target in targets)
        {
            if (target.everywhere && Live(target) && (veil == null || Rank(target).CompareTo(Rank(veil)) >= 0))
                veil = target;
        }
        // What an overlay covers whole, it covers in the corner.
        if (veil is not { closes: true } || Claimed(Vector2.Zero))
            return;
        veil.down?.Invoke(Vector2.Zero);
        veil.click?.Invoke();
    }

    /// <summary>What a tap there would meet, for reports.</summary>
    public static string Describe(Vector2 stage) => Hit(stage) is { } hit
        ? $"{hit.layer.root.Name}/{hit.rect.Node.Name} (order {hit.layer.order}{(hit.everywhere ? ", everywhere" : "")})"
        : "nothing";

    public static Vector2 Centre(UiLayer layer, CanvasPart r) => StageRect(layer, r).Centre;

    /// <summary>The rectangle in the layer's stage, from its top left corner.</summary>
    public static Rect StageRect(UiLayer layer, CanvasPart r) => BoxIn(layer.stage, r.Rect);

    static (int, int) Rank(Target t) => (t.layer.order, t.sub);

    static Rect BoxOf(Target t) => BoxIn((firstLayer.GetValueOrDefault(t.rect) ?? t.layer).stage, t.rect);

    static Rect Grown(Rect box) => Vector2.Max(box.Size, new Vector2(LeastSize)) is var size ? new Rect(box.Centre - size / 2, size) : box;

    /// <summary>The nearest small button whose grown area holds the point, unless what lies there covers it.</summary>
    static Target? NearMiss(Vector2 stage, Target? above)
    {
        Target? nearest = null;
        float least = float.MaxValue;
        foreach (var target in targets)
        {
            if (target.click == null || target.everywhere || !Live(target) || (above != null && Rank(target).CompareTo(Rank(above)) <= 0))
                continue;
            var box = BoxOf(target);
            float distance = Vector2.Distance(stage, Vector2.Clamp(stage, box.Min, box.Max));
            if (distance < least && Grown(box).Contains(stage))
                (nearest, least) = (target, distance);
        }
        return nearest;
    }

    static Rect BoxIn(CanvasRect stage, CanvasRect r)
    {
        var area = r.Area;
        var yDown = new Vector2(1, -1);
        var one = r.PointIn(stage, area.Min) * yDown;
        var other = r.PointIn(stage, area.Max) * yDown;
        return Rect.FromCorners(Vector2.Min(one, other), Vector2.Max(one, other));
    }

    static CanvasRect StageOf(CanvasRect r)
    {
        if (UiLayer.all.Find(layer => layer.root.Alive && r.Node.IsUnder(layer.root)) is { } home)
            return home.stage;
        while (r.Parent is { } parent)
            r = parent;
        return r;
    }
}
