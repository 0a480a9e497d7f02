namespace Tarvik.UI;

/// <summary>
/// Brings the player's presses to the kit's <see cref="PointerTarget"/>s, before anybody else reads the frame's input. It knows one
/// pointer, and does nothing while there is no target.
/// </summary>
public static class PointerEvents
{
    /// <summary>In pixels of a screen 844 high; a press that moves further is a drag.</summary>
    const float DragStart = 8, PlainHeight = 844;

    static PointerTarget? pressed, dragged;
    static Vector2 pressedAt, lastAt;
    static int takenIn = -1;
    static bool listening;

    static PointerEvents() => App.Stopped += () => (pressed, dragged, listening, takenIn, OrderBelow) = (null, null, false, -1, null);

    /// <summary>
    /// The order of the highest thing that the game itself has at a point, for this run. The kit takes no press that belongs to it.
    /// </summary>
    public static Func<Vector2, int>? OrderBelow { get; set; }

    /// <summary>For the game's own hit test: a press there belongs to the kit.</summary>
    public static bool Takes(Vector2 pixel)
    {
        // What was pressed may be gone by now, with the popup that it closed.
        bool taken = takenIn == Clock.Frame && pixel == pressedAt;
        return taken || (PointerTarget.active.Count > 0 && TargetAt(pixel) != null);
    }

    /// <summary>The one drawn last of those that show there.</summary>
    public static PointerTarget? Hit(Vector2 pixel)
    {
        PointerTarget? highest = null;
        foreach (var target in PointerTarget.active)
        {
            if (target.ShowsAt(pixel) && (highest == null || IsAbove(target, highest)))
                highest = target;
        }
        return highest;
    }

    internal static void Listen()
    {
        if (!listening)
            App.FrameBegan += Step;
        listening = true;
    }

    internal static void Forget(PointerTarget target)
    {
        if (dragged == target)
            dragged = null;
        if (pressed == target)
            pressed = null;
    }

    static PointerTarget? TargetAt(Vector2 pixel) =>
        Hit(pixel) is { } target && (OrderBelow == null || target.Canvas?.SortOrder > OrderBelow(pixel)) ? target : null;

    static void Step()
    {
        if (PointerTarget.active.Count == 0)
            return;
        var (at, button) = Input.Primary;
        if (button.WentDown)
            Press(at);
        else if (at != lastAt)
            Move(at);
        lastAt = at;
        if (button.WentUp)
            Release(at);
        if (Input.Wheel != 0 && TargetAt(at) is { Interactable: true } target)
            Above(target, static wheeled => wheeled.TakesWheel)?.Turn(Input.Notches);
    }

    static void Press(Vector2 at)
    {
        (pressed, dragged, pressedAt) = (null, null, at);
        if (TargetAt(at) is not { } target)
            return;
        takenIn = Clock.Frame;
        if (!target.Interactable)
            return;
        pressed = target;
        target.Tell(PointerStep.Press, at);
    }

    static void Move(Vector2 at)
    {
        if (dragged == null)
        {
            float reach = DragStart * Math.Max(1, Screen.Height) / PlainHeight;
            if (pressed == null || Vector2.Distance(at, pressedAt) < reach)
                return;
            // A button in a list gives the drag to the list, and is then no longer clicked.
            dragged = Above(pressed, static target => target.TakesDrags);
            if (dragged == null)
                return;
            if (dragged != pressed)
                pressed.Tell(PointerStep.Release, at);
            pressed = dragged;
            dragged.Tell(PointerStep.BeginDrag, pressedAt);
        }
        dragged?.Tell(PointerStep.Drag, at);
    }

    static void Release(Vector2 at)
    {
        var (released, wasDragged) = (pressed, dragged);
        (pressed, dragged) = (null, null);
        if (released == null)
            return;
        released.Tell(PointerStep.Release, at);
        if (wasDragged != null)
            wasDragged.Tell(PointerStep.EndDrag, at);
        else if (released.Alive && released.Interactable && TargetAt(at) == released)
            released.Click();
    }

    static PointerTarget? Above(PointerTarget from, Func<PointerTarget, bool> takes)
    {
        for (var at = from.Node; at != null; at = at.Parent)
        {
            if (at.Get<PointerTarget>() is { Active: true } target && takes(target))
                return target;
        }
        return null;
    }

    static bool IsAbove(PointerTarget a, PointerTarget b)
    {
        Canvas? canvasOfA = a.Canvas, canvasOfB = b.Canvas;
        if (canvasOfA == canvasOfB)
            return CompareDrawOrder(a.Node, b.Node) > 0;
        return Rank(canvasOfA).CompareTo(Rank(canvasOfB)) > 0;

        static (int, int) Rank(Canvas? canvas) => canvas == null ? (int.MinValue, 0) : (canvas.SortOrder, canvas.Id);
    }

    /// <summary>Below 0 when the first is drawn earlier: parents before their children, and those in their order.</summary>
    internal static int CompareDrawOrder(Node a, Node b)
    {
        if (a == b)
            return 0;
        int depthOfA = Depth(a), depthOfB = Depth(b);
        Node one = a, other = b;
        for (int i = depthOfB; i < depthOfA; i++)
            one = one.Parent!;
        for (int i = depthOfA; i < depthOfB; i++)
            other = other.Parent!;
        if (one == other)
            return depthOfA - depthOfB;
        while (one.Parent != other.Parent)
            (one, other) = (one.Parent!, other.Parent!);
        return one.SiblingIndex - other.SiblingIndex;

        static int Depth(Node node) => node.Parent == null ? 0 : 1 + Depth(node.Parent);
    }
}
