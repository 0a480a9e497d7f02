/*
 * Paints a head's ears, skin and features from back to front, and calls the figure's hair and hat
 * hooks at fixed points in between. Coordinates suit a head 90 wide, with the chin at y = 0, the
 * crown at -100 and y growing downwards. Draw sets the order; the eye, nose and mouth methods move
 * the canvas for their strokes and restore it on return. Mood picks the strokes, age changes sizes
 * and heights, and turn slides the features sideways. The hooks and EarsCovered must be set before
 * Draw, which reads them as it goes.
 */
using SkiaSharp;
using static Velmora.UIKit.Stance;

namespace Velmora.UIKit;

/// <summary>A figure's head from the ears forward.</summary>
sealed class FigureFace(Figure figure)
{
    public const float EyeY = -41;

    /// <summary>
    /// Hairdos.Beard repeats MouthY as a literal -15.5 to clear the skin round the mouth, so the
    /// two must change together.
    /// </summary>
    const float EyeX = 18.5f, BrowY = -57, NoseY = -28.5f, MouthY = -15.5f;

    readonly Gouache paint = figure.Paint;
    readonly Person person = figure.Person;
    /// <summary>
    /// Mood and turn are read once, at construction, whereas EyesShut and Aside are read from the
    /// figure while it is drawn.
    /// </summary>
    readonly Moods mood = figure.Stance.Mood;
    readonly float turn = figure.Stance.Turn;

    /// <summary>
    /// Built on first use and then reused, so the skin and the clip for the blush share one path.
    /// The paint owns it, so it is valid until the paint is disposed.
    /// </summary>
    public SKPath Outline => field ??= OutlineShape();

    /// <summary>
    /// A child's eyes and brows sit 4 lower and the blush and nose 2 lower, while the mouth stays
    /// where it is.
    /// </summary>
    float Drop => person.Age == Person.Years.Child ? 4 : 0;
    /// <summary>
    /// The smaller value is taken channel by channel, so the lips are at least as dark as the
    /// skin's own line, whatever the skin.
    /// </summary>
    Pigment Lip => new(Vector3.Min(person.Skin.Line.Towards("#6E1F1C", 0.65f).Rgb, person.Skin.Line.Rgb));

    /// <summary>The mouth's line, round the origin, and whether it is open.</summary>
    public static (SKPath Shape, bool Open) Mouth(Gouache paint, Moods mood) => mood switch
    {
        Moods.Happy => (paint.Curve("-13.5,-4! 0,-2.6 13.5,-4! 9.5,6 0,10.5 -9.5,6"), true),
        Moods.Laugh => (paint.Curve("-16,-6! 0,-4.6 16,-6! 12,6 0,12.4 -12,6"), true),
        Moods.Worried => (paint.Curve("-8.5,5! -5,-0.6 0,-2.4 5,-0.6 8.5,5! 0,3.8"), true),
        Moods.Surprised => (paint.Oval(0, 3, 6, 7.4f), true),
        Moods.Serious => (paint.Trace("-8.5,1.4 0,0.4 8.5,1.4"), false),
        Moods.Thinking => (paint.Trace("-7,2 0,1.6 7,-1.4"), false),
        _ => (paint.Svg("M-9.5 -1 Q0 8.2 9.5 -1"), false),
    };

    public void Draw()
    {
        // Ears come first so that the face overlaps their inner edge. They slide against the turn:
        // at a turn of 1 they stand at -48.5 and 42.5, while nose and mouth move the other way.
        foreach (int side in figure.EarsCovered ? [] : (int[])[-1, 1])
        {
            float x = side * 45.5f - 3 * turn;
            paint.Solid(paint.Oval(x, -37, 7, 10, side * 8), person.Skin, 2);
            paint.Line(paint.Moved(paint.Trace("0,-5 3,-2 2,4"), x, -37, scaleX: side), person.Skin.Line, 1.2f, 0.6f);
        }
        paint.Solid(Outline, person.Skin, 4.4f);
        using (paint.Inside(Outline))
        {
            float flush = mood is Moods.Happy or Moods.Laugh ? 0.85f : 0.6f;
            foreach (float x in (float[])[-28, 28])
                paint.Fill(paint.Oval(x + figure.Aside, -24 + Drop / 2, 8.6f, 6.2f), person.Skin.Towards("#E8543F", 0.36f), flush);
        }
        // Beards and freckles go over the skin and blush but under the eyes, mouth and nose.
        figure.Cheeks?.Invoke();
        DrawEye(-1);
        DrawEye(1);
        DrawMouth();
        DrawNose();
        // Front hair covers the features painted so far, which lets a moustache hang over the
        // mouth. The brows follow it, so they show even through a low fringe.
        figure.FrontHair?.Invoke();
        DrawBrow(-1);
        DrawBrow(1);
        figure.Hat?.Invoke();
    }

    SKPath OutlineShape()
    {
        // Jaw and chin are scaled from the person's own head width to this 90-wide one and halved:
        // at a width of 90, a jaw of 70 gives 70 * 0.5 + 2 = 37.
        float fit = 45 / person.Head.Width;
        Vector2[] half =
        [
            new(24.3f, -94), new(39.6f, -77), new(44.3f, -54), new(45, -32),
            new(person.Head.Jaw * fit + 2, -10), new(person.Head.Chin * fit, 0),
        ];
        // The half on the side of the turn is narrowed, from 45 to 42.3 at the cheek; a turn of
        // zero takes the same branch as a turn to the right.
        Vector2 left = new(turn < 0 ? -0.94f : -1, 1), right = new(turn < 0 ? 1 : 0.94f, 1);
        // The points run down the right side and back up the left, which is why the left half is
        // reversed; otherwise the line would cross itself.
        return paint.Curve([new(0, -100), .. half.Select(at => at * right), .. half.Reverse().Select(at => at * left)]);
    }

    void DrawEye(int side)
    {
        float size = person.Age switch { Person.Years.Child => 1.14f, Person.Years.Old => 0.86f, _ => 1 };
        using var place = paint.At(side * EyeX + figure.Aside, EyeY + Drop, size);
        // Strokes are written for the right eye, with +x pointing away from the nose, and mirrored
        // for the left.
        SKPath Outward(string line) => paint.Moved(paint.Trace(line), 0, 0, scaleX: side);
        if (person.Age == Person.Years.Old)
            paint.Line(Outward("-4,10.5 1,11.6 6,9.6|12,-1 15.5,-2.6|12,2.6 15.5,3.6"), person.Skin.Line, 1.1f, 0.5f);
        // These moods have their own closed eyes and return early, so EyesShut, lashes and lids
        // have no effect on them.
        if (mood is Moods.Happy or Moods.Laugh)
        {
            paint.Line(Outward(mood == Moods.Happy ? "-7.5,3 -4.4,-2.4 0,-4 4.4,-2.4 7.5,3" : "6.5,-5.5 -6,0.6! 7.5,3.6"), Pigment.Dark, 3);
            if (mood == Moods.Laugh && side > 0)
                paint.Flat(paint.Curve("12,3! 17.5,8 16,12.6 11.6,10.6"), "#CDEBF3");
            return;
        }
        if (figure.Stance.EyesShut)
        {
            paint.Line(Outward("-7,1.4 -3.6,3.9 0,4.6 3.8,3.8 7.2,1"), Pigment.Dark, 2.8f);
            if (person.Lashes)
                paint.Line(Outward("7.2,1 10,2.4|4.6,3.4 6.8,5.8"), Pigment.Dark, 1.6f);
            return;
        }

        // The shift is not mirrored by side, so both eyes look the same way.
        var look = mood switch { Moods.Worried => new(-1.6f, 1.6f), Moods.Thinking => new(2.4f, -2.6f), _ => Vector2.Zero };
        if (mood is Moods.Surprised or Moods.Thinking)
        {
            var white = mood == Moods.Surprised ? paint.Oval(0, -0.6f, 8, 9.6f) : paint.Oval(0, -0.4f, 7, 8);
            paint.Line(white, person.Skin.Line, 1.6f, 0.7f);
            paint.Fill(white, "#FFFAEE");
            // Shrinks the pupil, and what follows, so that white shows round it: 5.1 by 7 becomes
            // about 4.1 by 5.6 inside a white of 8 by 9.6. Disposing place undoes the scale.
            paint.Canvas.Scale(0.8f);
        }
        bool lidded = mood == Moods.Serious || (person.HeavyLids && mood == Moods.Neutral);
        // A lid cuts the pupil off at -4.2, though it would reach up to -7. The highlight is then
        // smaller and lower, so that it stays clear of the cut.
        using (paint.Inside(paint.Box(-12, lidded ? -4.2f : -12, 24, 24)))
        {
            paint.Fill(paint.Oval(look.X, look.Y, 5.1f, 7), Pigment.Dark);
            paint.Fill(paint.Disc(look.X - 1.6f, look.Y - (lidded ? 0.8f : 2.6f), lidded ? 1.5f : 2), "#FFF6E2");
        }
        if (lidded)
            paint.Line(Outward(mood == Moods.Serious ? "-5,-4.2 6,-4.6" : "-6.5,-4.2 7,-4"), Pigment.Dark, 2);
        else if (person.Lashes && mood is Moods.Neutral or Moods.Worried)
            paint.Line(paint.Moved(Outward("3,-4.4 6,-4.8 8,-6.8"), look.X, look.Y), Pigment.Dark, 1.7f);
    }

    void DrawBrow(int side)
    {
        // Heights are relative to the brow line, and negative ones lie above it. Thinking lifts
        // the right brow and lowers the left.
        var (inner, middle, outer) = mood switch
        {
            Moods.Happy or Moods.Laugh => (-5, -7.6f, -4.6f),
            Moods.Worried => (-7, -4.5f, 1.5f),
            Moods.Serious => (4.6f, 2, 1.6f),
            Moods.Surprised => (-7.5f, -11, -7),
            Moods.Thinking => side > 0 ? (-5, -9, -6) : (1.5f, 0, 1),
            _ => (-1f, -3f, 0f),
        };
        // The culture must be invariant, since Trace splits numbers at commas and a decimal comma
        // would break the points apart.
        var brow = paint.Trace(FormattableString.Invariant($"11.5,{inner} 18.5,{middle} 26,{outer}"));
        // Moved mirrors before it shifts, so both brows slide the same way with Aside.
        brow = paint.Moved(brow, figure.Aside, BrowY + Drop, scaleX: side);
        if (person.Brows is { } bushy)
            paint.Cord(brow, bushy, 5);
        else
            paint.Line(brow, person.Hair.Shade.Towards(Pigment.Dark, 0.2f + 0.45f * person.Hair.Rgb.Y), person.Lashes ? 3 : 4);
    }

    void DrawNose()
    {
        // The nose slides a little further than the mouth, 13 against 11 for a full turn, as it
        // stands further forward.
        using var place = paint.At(13 * turn, NoseY + Drop / 2);
        Pigment flushed = person.Skin.Towards("#E0604A", 0.3f), line = person.Skin.Line;
        switch (person.Nose)
        {
            case Person.Noses.Ball:
                paint.Solid(paint.Oval(0, -1, 8.6f, 7.4f), flushed, 1.6f);
                paint.Fill(paint.Oval(-2.6f, -3.6f, 2.6f, 1.8f), Pigment.Cream, 0.6f);
                break;
            case Person.Noses.Long:
                paint.Fill(paint.Curve("1,-13! -5.6,1 -2,4 5,3"), flushed, 0.8f);
                paint.Line("0,-12 -5.6,1 -2,4 3,3.8", line, 1.5f, 0.85f);
                break;
            default:
                float half = person.Nose == Person.Noses.Wide ? 7.4f : 4.8f;
                paint.Fill(paint.Oval(0, 0, half, 3.9f), flushed);
                paint.Line(FormattableString.Invariant($"{-0.8f * half},2.2 0,4.1 {0.8f * half},2.2"), line, 1.4f, 0.85f);
                break;
        }
    }

    void DrawMouth()
    {
        using var place = paint.At(11 * turn, MouthY);
        var (mouth, open) = Mouth(paint, mood);
        // An open mouth's fill later covers the inner half of this line, leaving the lips as a
        // thin edge outside.
        paint.Line(mouth, Lip, 2.3f);
        if (mood == Moods.Serious)
            paint.Line("-3.4,6 3.4,6", person.Skin.Line, 1.3f, 0.5f);
        if (!open)
            return;
        paint.Fill(mouth, "#6B2226");
        using var inside = paint.Inside(mouth);
        // The tongue's centre lies just below the mouth, so the clip leaves its upper part: a
        // surprised mouth ends at 10.4, and the tongue shows from about 5.3 down.
        paint.Fill(paint.Oval(1, mouth.TightBounds.Bottom + 0.5f, 8, mood == Moods.Worried ? 3 : 5.6f), "#E57670");
        if (mood is Moods.Happy or Moods.Laugh)
            paint.Fill(paint.Oval(0, mouth.TightBounds.Top, 15, 5.4f), "#FFFAEE");
    }
}
