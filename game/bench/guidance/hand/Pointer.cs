using System.Diagnostics.CodeAnalysis;

namespace Velmora.Bench;

/// <summary>
/// The lessons' hand: it sits on a stage point and mimes a gesture, and keeps doing so until it is hidden. The pinch hint, the screw ring
/// and the turn arrow share its layer, and come and go by themselves.
/// </summary>
public static class Pointer
{
    public const int Order = 25, RaisedOrder = 96;

    /// <summary>A drag is mimed over at most this many stage units, unless its full length is asked for.</summary>
    const float ShortDrag = 70;

    const float GlideSeconds = 0.35f;

    /// <summary>Or it would flash where the player acts at once anyway.</summary>
    const float FadeSeconds = 0.2f;

    static readonly Colour RingAtFirst = new(0.14f, 0.18f, 0.3f, 0.95f);

    static Pieces? pieces;
    static Vector2 at, from;
    static float moveT = 1, clock, shownFor;
    static float? sayAbove;

    static Pointer() => App.Stopped += () =>
    {
        (pieces, TopWords, ScrewRingColour) = (null, null, RingAtFirst);
        (shown, gesture, Quiet, WordsBelow, Spare, Touches, TurnPhase) = (false, "tap", false, false, null, false, 0);
        (at, from, Target, DragBy, moveT, clock, shownFor, sayAbove) = (default, default, default, default, 1, 0, 0, null);
    };

    /// <summary>The hand is on the screen, and the name of what it mimes.</summary>
    public static bool shown { get; private set; }
    public static string gesture { get; private set; } = "tap";

    public static bool Pointing => shown;

    /// <summary>The hand drags something along, or drags to turn the device: with the mouse's right button where no other can.</summary>
    public static bool Drags(string gesture) => gesture is "drag" or "turn" or RightTurn;

    public const string RightTurn = "rightturn";

    /// <summary>The way in which the hand asks the player to turn the device; none in particular for the arrow under it.</summary>
    public static Vector2? TurnAsked =>
        pieces?.Signs.ArrowShown == true ? Vector2.Zero : shown && gesture is "turn" or RightTurn ? DragBy.Normalised : null;

    /// <summary>The hand or the turn arrow shows where to act, so that must not move.</summary>
    public static bool Teaching => shown || pieces?.Signs.ArrowShown == true;
    public static string Gesture => gesture;

    public static Vector2 Target { get; private set; }
    public static Vector2 DragBy { get; private set; }

    /// <summary>The hand has no words of its own, and leaves out the lessons on brushing and turning.</summary>
    public static bool Quiet { get; set; }

    /// <summary>While set, it takes all words in the place of the hand's own box.</summary>
    public static Action<string>? TopWords { get; set; }

    /// <summary>Where in its swing the turn arrow is, 0 to 1.</summary>
    public static float TurnPhase { get; set; }

    public static bool WordsBelow { get; set; }

    /// <summary>What the player has to see of the stage while the hand points. A hand whose way leads across it fades there.</summary>
    public static Rect? Spare { get; set; }

    /// <summary>The fingertip lies on what it points at, which is large enough, and not just before it. The hand comes from the left.</summary>
    public static bool Touches { get; set; }

    public static bool OldHintPlace => Switches.Has("-oldhint");
    public static Colour ScrewRingColour { get; set; } = RingAtFirst;

    public static UiLayer? Layer => pieces?.Layer;
    public static Vector2? PinchAt => pieces?.Pinch.At;
    public static Vector2? ScrewRingAt => pieces?.Signs.RingAt;

    /// <summary>What the hand, and its box of words, cover of the stage now.</summary>
    public static Rect? HandRect => shown ? pieces?.Hand.Ink : null;
    public static Rect? WordsRect => shown && pieces is { Say.Shown: true } built ? UiInput.StageRect(built.Layer, built.Say.Box) : null;

    public static void Warm() => Build();

    /// <summary>False while there is no stage or no layout.</summary>
    [MemberNotNullWhen(true, nameof(pieces))]
    public static bool Build()
    {
        if (pieces is { Layer.root.Alive: true })
            return true;
        pieces = null;
        if (UiKit.World == null || UiKit.Json("Tutorial/tutorial") is not { } layout)
            return false;
        var layer = new UiLayer("Tutorial Hand", Order);
        var hand = new HandFigure(layer, layout);
        pieces = new Pieces(layer, hand, new WordsBox(hand.Group, layout), new PinchSign(layer, layout), new LessonSigns(layer));
        return true;
    }

    /// <param name="dir">The way of a drag; <paramref name="full"/> keeps its length.</param>
    /// <param name="above">The words end so far above the point.</param>
    /// <param name="brush">This is a lesson on brushing.</param>
    public static void PointAt(
        float x, float y, string? text, string gesture, Vector2? dir = null, bool full = false, float? above = null, bool brush = false)
    {
        if (!Build())
            return;
        text ??= "";
        if (Quiet && (brush || gesture == "rotate"))
        {
            Hide();
            return;
        }
        if (text != "")
            TopWords?.Invoke(text);

        var point = Vector2.Round(new Vector2(x, y));
        if (!shown)
            (Target, from, at, moveT, shownFor) = (point, point, point, 1, 0);
        else if (point != Target)
            (from, Target, moveT) = (at, point, 0);
        if (!shown || gesture != Pointer.gesture)
            clock = 0;
        if (Drags(gesture))
        {
            var way = dir ?? new Vector2(0, 60);
            DragBy = full ? way : way * MathF.Min(1, ShortDrag / MathF.Max(1, way.Length()));
        }

        (Pointer.gesture, sayAbove, shown) = (gesture, above, true);
        pieces.Say.SetWords(Quiet || TopWords != null ? "" : text);
        pieces.Hand.Group.Node.Active = true;
        Apply(pieces);
    }

    public static void Hide()
    {
        shown = false;
        pieces?.Hand.Group.Node.Active = false;
    }

    public static void Reset()
    {
        Hide();
        PinchHint(null);
        ScrewRing(null);
        TurnArrow(null, 0);
        pieces?.Say.Forget();
    }

    public static void Tick(float dt)
    {
        if (pieces is not { Layer.root.Alive: true })
            return;
        bool covered = IFlow.Now is { Cinematic: true, BoxWait: false } or { SheetOpen: true };
        pieces.Layer.Shown = !CheatView.UiHidden && !covered;
        clock += dt;
        shownFor += dt;
        moveT = MathF.Min(1, moveT + dt / GlideSeconds);
        at = Vector2.Lerp(from, Target, UiKit.EaseCss(moveT));
        if (shown)
            Apply(pieces);
        pieces.Pinch.Tick(dt);
    }

    /// <summary>Shows the hint to zoom at a stage point; without a point, hides it.</summary>
    public static void PinchHint(Vector2? at)
    {
        if (at is { } point && Build())
            pieces.Pinch.Show(Vector2.Round(point), TopWords);
        else
            pieces?.Pinch.Hide();
    }

    /// <summary>Called each frame for as long as the ring is to pulse.</summary>
    public static void ScrewRing(Vector2? at)
    {
        if (at == null || Build())
            pieces?.Signs.ScrewRing(at, ScrewRingColour);
    }

    /// <summary>Shows the arrow that asks for a turn under a stage point, leaning by -1 to 1; without a point, hides it.</summary>
    public static void TurnArrow(Vector2? at, float k)
    {
        if (at == null || Build())
            pieces?.Signs.TurnArrow(at, k);
    }

    /// <summary>Lifts the hand above the panels, or puts it back under them.</summary>
    public static void Raise(bool up)
    {
        if (Build())
            pieces.Layer.canvas.SortOrder = up ? RaisedOrder : Order;
    }

    static void Apply(Pieces built)
    {
        built.Hand.Pose(at, Target, gesture, DragBy, clock, Spare);
        built.Hand.Group.Node.GetOrAdd<OpacityGroup>().Opacity = MathF.Min(1, shownFor / FadeSeconds);
        if (built.Say.Shown)
            built.Say.Place(Target, Drags(gesture) ? DragBy : null, sayAbove, built.Hand.Room);
    }

    sealed record Pieces(UiLayer Layer, HandFigure Hand, WordsBox Say, PinchSign Pinch, LessonSigns Signs);
}
