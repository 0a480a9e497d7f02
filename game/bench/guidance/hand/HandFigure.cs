/*
 * Builds the demonstrating hand, its ripples, hold ring, turn sign and drag arrow once, under a
 * Group that starts inactive and that Pose does not switch on. Pose then works out the whole
 * picture from the clock it is given, keeping no time of its own. Motion gives the finger's press
 * or rub, LeanFor the side from which the hand reaches in, and the private Pose methods the signs.
 * Points and boxes have y growing downwards, so y is negated when a position is set. Ink and Room
 * hold the result of the last Pose.
 */
using Newtonsoft.Json.Linq;
using static Velmora.Bench.Keyframes;

namespace Velmora.Bench;

/// <summary>The hand's picture and the signs of its gestures, posed for a moment of the gesture.</summary>
sealed class HandFigure
{
    const float HoldR = 33, HoldStroke = 6, HoldPeriod = 2.6f, SignPeriod = 2.4f, DoublePeriod = 1.8f;

    static readonly Vector2 MouseSize = new(46, 66);

    /// <summary>So deep in what must be seen, nothing is left of the hand.</summary>
    const float FadesOver = 12;

    /// <summary>What the picture paints of the hand, from the fingertip's pivot; and the same with the room that a gesture takes.</summary>
    static readonly Rect Painted = Rect.FromEdges(-8, 8, 54, 72), Swept = Rect.FromEdges(-8, 8, 54, 82);

    /// <summary>How much further off the fingertip stays among things that must be seen: the colour that it points at is one.</summary>
    const float Aside = 10;

    /// <summary>Near an edge of the stage the hand reaches in from another side: degrees clockwise, in the order of preference.</summary>
    static readonly float[] Leans = [0, -55, 60, 120, -100, 180], LeansFromLeft = [60, 0, -55, 120, -100, 180];

    /// <summary>
    /// HoldK brings the finger down by 0.15, keeps it there until 0.62 and lifts it by 0.7. RingOff
    /// and RingS repeat these phases, so change them together.
    /// </summary>
    static readonly float[] HoldK = [0, 0.15f, 0.62f, 0.7f, 0.9f, 1], DblK = [0, 0.12f, 0.21f, 0.3f, 0.46f, 1];
    static readonly float[] DblRipK = [0, 0.08f, 0.3f, 1];

    /// <summary>
    /// The Y tracks are offsets below the pointed point: 0 is the touch, 8 or 10 the finger at
    /// rest. RingOff is the length of ring still empty.
    /// </summary>
    static readonly Keyframes
        TapY = Swing(8, 0), TapS = Swing(1, 0.95f), TapRipS = Swing(1.5f, 1.57f), TapRipA = Swing(0.9f, 0.7f),
        RubX = Swing(-18, 18), RubY = Swing(22, -10), RubRot = Swing(-6, 6),
        HoldY = new(HoldK, [8, 0, 0, 3, 3, 8]), HoldS = new(HoldK, [1, 0.95f, 0.95f, 0.86f, 0.86f, 1]),
        DblY = new(DblK, [10, 0, 7, 0, 10, 10]), DblS = new(DblK, [1, 0.94f, 1, 0.94f, 1, 1]),
        DblRipS = new(DblRipK, [0.6f, 0.9f, 1.7f, 1.7f], UiKit.EaseOutCss), DblRipA = new(DblRipK, [0, 0.95f, 0, 0], UiKit.EaseOutCss),
        RingOff = new([0, 0.15f, 0.62f, 1], [210, 210, 0, 0]), RingS = new([0, 0.62f, 0.7f, 0.9f, 1], [1, 1, 0.86f, 0.86f, 1]),
        ArrowA = new([0, 0.2f, 1], [0, 1, 0]);

    readonly UiLayer layer;
    readonly Picture ripple, ripple2, ringFill, capStart, capEnd, turnCore, arrowImg;
    readonly CanvasRect ring, turn, arrowRot, handPivot;
    readonly OpacityGroup handSeen;
    readonly Node hand;
    readonly CanvasRect mouse;
    readonly Vector2 pivotAt;

    public HandFigure(UiLayer layer, JObject layout)
    {
        this.layer = layer;
        Group = UiKit.Place(UiKit.NewRect("tut", layer.stage), 0, 0, 0, 0);
        var fx = UiKit.Place(UiKit.NewRect("fx", Group), 0, 0, 0, 0);
        ripple = Centred("ripple", fx, Box("ripple")).Node.Add(new Picture { Sprite = UiKit.Load("Tutorial/ripple") });
        ripple2 = Centred("ripple2", fx, Box("ripple")).Node.Add(new Picture { Sprite = ripple.Sprite });

        var filled = UiKit.Rgba(238, 237, 233);
        ring = Centred("ring", fx, Box("ring"));
        Filling("track", ring, GesturePictures.HoldRing).Colour = UiKit.Rgba(58, 58, 66, 0.3f);
        ringFill = Filling("fill", ring, GesturePictures.HoldRing);
        (ringFill.Colour, ringFill.Fill) = (filled, PictureFill.ClockwiseFromTop);
        capStart = UiKit.Rect("cap start", ringFill, filled, 0, 0, HoldStroke, HoldStroke, UiKit.Circle());
        capEnd = UiKit.Rect("cap end", ringFill, filled, 0, 0, HoldStroke, HoldStroke, UiKit.Circle());

        // A square 1.15 times the longer side, about the layout box's centre: a box of 80 by 60
        // gives 92. The cube and the arc that spins round it share it.
        var side = new Vector2(1.15f * MathF.Max(Box("turn").Width, Box("turn").Height));
        var square = new Rect(Box("turn").Centre - side / 2, side);
        turnCore = UiKit.Shot("turn core", fx, GesturePictures.TurnBox, square);
        turn = Centred("turn", fx, square);
        Filling("img", turn, GesturePictures.Turn360);
        arrowRot = Centred("arrow", fx, Box("arrow"));
        arrowImg = Filling("slide", arrowRot, UiKit.Load("Tutorial/arrow"));

        var (handBox, picture) = (Box("handBox"), Box("hand"));
        // The fingertip is the middle of the hand box's top edge.
        pivotAt = new Vector2(handBox.Centre.X, handBox.Y);
        handPivot = UiKit.Place(UiKit.NewRect("hand", Group), 0, 0, handBox.Width, handBox.Height);
        // Scale and rotation work about the top middle, so the fingertip stays in place while the
        // hand presses or leans.
        handPivot.Pivot = new Vector2(0.5f, 1);
        handSeen = handPivot.Node.Add(new OpacityGroup());
        // The layout gives both boxes from the same origin; the picture's place must be relative
        // to its parent box.
        hand = UiKit.Shot("img", handPivot, UiKit.Load("Tutorial/hand"), new Rect(picture.Min - handBox.Min, picture.Size)).Node;
        mouse = UiKit.PlaceCentre(UiKit.NewRect("mouse", handPivot), handBox.Width / 2, MouseSize.Y / 2, MouseSize.X, MouseSize.Y);
        Filling("img", mouse, GesturePictures.Mouse);
        Group.Node.Active = false;

        Rect Box(string key) => UiKit.Box(layout[key]);
    }

    /// <summary>It lies at the pointed point.</summary>
    public CanvasRect Group { get; }

    /// <summary>The box round the hand on the stage.</summary>
    public Rect Ink { get; private set; }

    /// <summary>The room that it takes at its point, from that point.</summary>
    public Rect Room { get; private set; }

    public static CanvasRect Centred(string name, CanvasPart parent, Rect box) =>
        UiKit.PlaceCentre(UiKit.NewRect(name, parent), box.Centre.X, box.Centre.Y, box.Width, box.Height);

    public static Picture Filling(string name, CanvasPart parent, Sprite? sprite) =>
        UiKit.Fill(UiKit.NewRect(name, parent)).Node.Add(new Picture { Sprite = sprite });

    /// <param name="spare">What the hand must leave in view, if it can.</param>
    public void Pose(Vector2 at, Vector2 target, string gesture, Vector2 drag, float clock, Rect? spare)
    {
        Group.Position = new Vector2(at.X, -at.Y);
        var (shift, scale, degrees) = Motion(gesture, clock);
        // A tap without touch input keeps the tip 10 lower, so that the thing to be spared stays
        // in view.
        if (gesture == "tap" && spare != null && !Pointer.Touches)
            shift.Y += Aside;
        bool drags = Pointer.Drags(gesture);
        var way = drags ? drag : Vector2.Zero;
        // Chosen from target rather than at, so the lean doesn't depend on where the hand is at
        // this moment.
        float lean = LeanFor(target, way, spare);
        // The shift is turned with the lean, so a press runs along the leaning finger, while the
        // drag's way keeps its own direction.
        var tip = Turned(shift + pivotAt, lean) + way * UiKit.EaseInOutCss(Phase(clock, SignPeriod));
        (handPivot.Position, handPivot.Scale, handPivot.Rotation) = (new Vector2(tip.X, -tip.Y), new Vector2(scale), -degrees - lean);
        (Ink, Room) = (Around(Painted, at + tip, lean), Around(Swept, Vector2.Zero, lean));
        // Ink must be set before this, as the opacity depends on how far the hand covers what it
        // should spare.
        handSeen.Opacity = Seen(Ink, spare);
        hand.Active = gesture != Pointer.RightTurn;
        mouse.Node.Active = gesture == Pointer.RightTurn;

        PoseRipples(gesture, clock);
        ring.Node.Active = gesture == "hold";
        turn.Node.Active = turnCore.Node.Active = gesture == "rotate";
        arrowRot.Node.Active = drags;
        if (gesture == "hold")
            PoseRing(Phase(clock, HoldPeriod));
        else if (gesture == "rotate")
            turn.Rotation = -360 * Phase(clock, SignPeriod);
        else if (drags)
            PoseArrow(at, MathF.Atan2(drag.Y, drag.X), Phase(clock, SignPeriod), spare);
    }

    /// <summary>
    /// A "press" moves like a "tap" but gets no ripple. The when clause is always true and only
    /// names the phase t. Other gestures, drags among them, keep the finger still here; Pose adds a
    /// drag's way itself.
    /// </summary>
    static (Vector2 shift, float scale, float degrees) Motion(string gesture, float clock) => gesture switch
    {
        "tap" or "press" => Pressing(TapY, TapS, Phase(clock, 1.9f)),
        "hold" => Pressing(HoldY, HoldS, Phase(clock, HoldPeriod)),
        "doubletap" => Pressing(DblY, DblS, Phase(clock, DoublePeriod)),
        "rub" or "rotate" when Phase(clock, 2.2f) is var t => (new Vector2(RubX.At(t), RubY.At(t)), 1, RubRot.At(t)),
        _ => (Vector2.Zero, 1, 0),
    };

    static (Vector2, float, float) Pressing(Keyframes y, Keyframes scale, float t) => (new Vector2(0, y.At(t)), scale.At(t), 0);

    /// <summary>The first lean at which the hand stays on the stage over its whole way, and off what it must spare.</summary>
    float LeanFor(Vector2 target, Vector2 way, Rect? spare)
    {
        // The strip at the bottom that must stay free doesn't count as stage; without a World it
        // is taken as 0.
        var stage = new Rect(0, 0, layer.W, layer.H - (UiKit.World?.safeBottom ?? 0));
        foreach (float lean in Pointer.Touches ? LeansFromLeft : Leans)
        {
            // The way is straight and the lean fixed, so the boxes at its two ends together cover
            // the whole of it.
            var needed = Around(Swept, target, lean).With(Around(Swept, target + way, lean));
            if (stage.Contains(needed.Min) && stage.Contains(needed.Max) && spare?.Overlaps(needed) != true)
                return lean;
        }
        // If no lean fits, what to spare is given up and the leans are tried once more against the
        // stage alone. If that fails too, the hand stays upright, so the recursion goes one level
        // deep at most.
        return spare == null ? 0 : LeanFor(target, way, null);
    }

    /// <summary>How much shows of what covers this: less, the deeper it reaches into what must be seen.</summary>
    static float Seen(Rect ink, Rect? spare)
    {
        // The smaller side of the overlap counts as the depth: an overlap of 30 by 6 gives 1 - 6 /
        // 12 = 0.5, and from 12 on nothing shows. Without a spare the result is 1.
        var hidden = spare is { } kept ? ink.Within(kept).Size : default;
        return 1 - Maths.Clamp01(MathF.Min(hidden.X, hidden.Y) / FadesOver);
    }

    static Vector2 Turned(Vector2 point, float degrees) => Vector2.Transform(point, Matrix3x2.CreateRotation(degrees * Maths.DegToRad));

    static Rect Around(Rect box, Vector2 origin, float degrees)
    {
        // Half the size of the upright box round the turned one: the turned half axes, made
        // positive and added. A box of 60 by 20 turned by 90 degrees gives a reach of (10, 30).
        var reach = Vector2.Abs(Turned(new(box.Width / 2, 0), degrees)) + Vector2.Abs(Turned(new(0, box.Height / 2), degrees));
        return new Rect(origin + Turned(box.Centre, degrees) - reach, 2 * reach);
    }

    void PoseRipples(string gesture, float clock)
    {
        ripple.Node.Active = gesture is "tap" or "doubletap";
        ripple2.Node.Active = gesture == "doubletap";
        if (gesture == "tap")
        {
            Ripple(ripple, TapRipS, TapRipA, Phase(clock, SignPeriod));
        }
        else if (gesture == "doubletap")
        {
            // The finger lands at phases 0.12 and 0.3 of 1.8 s, at 0.216 and 0.54 s. The second
            // ripple follows by that gap, and until then it is held at phase 0, where its opacity
            // is 0.
            const float SecondTap = 0.32f;
            Ripple(ripple, DblRipS, DblRipA, Phase(clock, DoublePeriod));
            Ripple(ripple2, DblRipS, DblRipA, clock < SecondTap ? 0 : Phase(clock, DoublePeriod, SecondTap));
        }
    }

    static void Ripple(Picture wave, Keyframes scale, Keyframes alpha, float t) =>
        (wave.Rect.Scale, wave.Colour) = (new Vector2(scale.At(t)), Colour.White.WithAlpha(alpha.At(t)));

    void PoseRing(float t)
    {
        ring.Scale = new Vector2(RingS.At(t));
        // A full turn is 2π * 33, about 207.3, a little less than 210, so the clamp is needed and
        // the ring closes just before phase 0.62.
        float fill = ringFill.FillAmount = Maths.Clamp01((210 - RingOff.At(t)) / (MathF.Tau * HoldR));
        var (sin, cos) = MathF.SinCos(MathF.Tau * fill);
        var middle = ring.Size / 2;
        UiKit.PlaceCentre(capStart, middle.X, middle.Y - HoldR, HoldStroke, HoldStroke);
        // The end cap follows the fill clockwise from the top: at a quarter, sin is 1 and cos 0,
        // which puts it to the right of the middle.
        UiKit.PlaceCentre(capEnd, middle.X + HoldR * sin, middle.Y - HoldR * cos, HoldStroke, HoldStroke);
        // An empty ring would otherwise show both caps as a dot at the top.
        capStart.Node.Active = capEnd.Node.Active = fill > 0.002f;
    }

    /// <summary>The arrow slides beside the way of the drag, on the side that the hand leaves free.</summary>
    void PoseArrow(Vector2 at, float angle, float t, Rect? spare)
    {
        var (sin, cos) = MathF.SinCos(angle);
        // Seen along the drag, +34 is its right side. Drags up or down get the arrow on the left
        // of the screen, level ones above. The margin of 0.05 keeps an almost level drag to the
        // left from flipping the arrow below its way.
        bool onTheRight = sin > 0.05f || (MathF.Abs(sin) <= 0.05f && cos < 0);
        float degrees = angle * Maths.RadToDeg;
        var beside = new Vector2(46 * UiKit.EaseInOutCss(t), onTheRight ? 34 : -34);
        // beside is in the drag's own frame, x along the way, so the box is turned about at by the
        // same angle as the arrow. The arrow fades by its own overlap with spare, apart from the
        // hand's.
        var ink = Around(new Rect(beside - arrowRot.Size / 2, arrowRot.Size), at, degrees);
        (arrowRot.Rotation, arrowImg.Rect.Position) = (-degrees, beside with { Y = -beside.Y });
        arrowImg.Colour = Colour.White.WithAlpha(ArrowA.At(t) * Seen(ink, spare));
    }
}
