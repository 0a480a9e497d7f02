using SkiaSharp;
using static Velmora.UIKit.Stance;

namespace Velmora.UIKit;

/// <summary>One arm of a figure. It is drawn in several goes, since it grows out of the trunk and ends in front of everything.</summary>
sealed class FigureArm
{
    const float UsualShoulder = 42, Depth = 3.5f, Flare = 4;

    readonly Figure figure;
    readonly Gouache paint;
    readonly Person person;
    readonly Arm arm;
    readonly int side;
    readonly Vector2 shoulder, elbow, wrist;
    readonly SKPath forearm, whole, sleeve, joint;

    /// <param name="side">-1 on the picture's left, 1 on its right.</param>
    public FigureArm(Figure figure, Arm arm, int side)
    {
        (this.figure, paint, person, this.arm, this.side) = (figure, figure.Paint, figure.Person, arm, side);
        var body = person.Body;
        shoulder = new Vector2(side * body.X, body.Y - figure.Stance.Shrug);
        (elbow, wrist) = (Fitted(arm.Elbow), Fitted(arm.Wrist));
        if (arm.AtFace)
            wrist.X = side * arm.Wrist.X * person.Head.Width / Figure.UsualHead;
        float slim = Bare ? 0.86f : 1;
        var end = wrist - Vector2.Normalize(wrist - elbow) * (Bare ? 3 : body.Wrist);
        // A bent elbow is a corner of bone beyond the joint, and the forearm swells behind it.
        float muscle = slim * body.Elbow, bone = muscle * (1 - 0.35f * Outward.Length());
        Vector2 tip = elbow + 0.5f * muscle * Outward, swell = Vector2.Lerp(elbow, end, 0.3f);
        forearm = paint.Group(
            paint.Band(tip, bone + 0.2f, swell, muscle), paint.Band(swell, muscle + 0.2f, end, Bare ? 8 * HandSize : body.Wrist));
        whole = paint.Group(paint.Band(shoulder, body.Shoulder * slim, tip, bone), forearm);
        sleeve = Bare ? paint.Overlap(paint.Band(shoulder, body.Shoulder, elbow, body.Elbow + Flare), AboveHem()) : whole;
        joint = paint.Disc(shoulder.X, shoulder.Y, body.Shoulder + 9);
        if (Bare)
            joint = paint.Overlap(joint, AboveHem());
    }

    bool Bare => person.Sleeve != Person.Sleeves.Long;
    float HandSize => 0.5f + 0.042f * person.Body.Wrist;

    /// <summary>How far down the upper arm a short sleeve reaches: some skin always shows between it and the elbow.</summary>
    float Reach => 1 - (person.Body.Elbow + 16) / Vector2.Distance(shoulder, elbow);

    Vector2 Hem => Vector2.Lerp(shoulder, elbow, Reach);

    /// <summary>Where a bent elbow points; nothing for a straight arm.</summary>
    Vector2 Outward => 0.5f * (Vector2.Normalize(elbow - shoulder) + Vector2.Normalize(elbow - wrist));

    public void DrawOutline() => paint.Outline(sleeve, person.Cloth);

    /// <summary>Round the joint, sleeve and trunk are shaded as one shape and no line parts them.</summary>
    public void DrawShoulder()
    {
        using (paint.Inside(paint.Disc(shoulder.X, shoulder.Y, person.Body.Shoulder + 10)))
            FillSleeve();
    }

    public void DrawSleeve()
    {
        using (paint.Outside(joint))
        {
            paint.Cast(paint.Without(whole, joint), 2, 3);
            LandAtOnce();
            if (Bare)
            {
                paint.Solid(whole, person.Skin, Depth);
                paint.Cast(sleeve, 0, 4);
            }
            paint.Outline(sleeve, person.Cloth);
            FillSleeve();
        }
        if (Bare)
        {
            float half = float.Lerp(person.Body.Shoulder, person.Body.Elbow + Flare, Reach) + 1;
            DrawCuff(Hem, elbow - shoulder, half, person.Sleeve == Person.Sleeves.Rolled ? 11 : 5);
        }
    }

    public void DrawForearm()
    {
        var bend = paint.Disc(elbow.X, elbow.Y, person.Body.Elbow + 3);
        using (paint.Inside(forearm))
            paint.Model(whole, Bare ? person.Skin : person.Cloth, Depth, rim: !Bare);
        using (paint.Outside(bend))
        {
            paint.Cast(paint.Without(forearm, bend), 1.5f, 3);
            LandAtOnce();
            paint.Solid(forearm, Bare ? person.Skin : person.Cloth, Depth, rim: !Bare);
        }
        if (!Bare && figure.Pattern != null)
        {
            using (paint.Inside(forearm))
                figure.Pattern();
        }
        if (arm.Hand == Hands.Hidden)
            return;
        DrawHeld();
        DrawGrip();
    }

    /// <summary>The hand with its cuff.</summary>
    public void DrawGrip()
    {
        DrawHand();
        if (!Bare)
            DrawCuff(wrist - Vector2.Normalize(wrist - elbow) * 5, wrist - elbow, person.Body.Wrist + 0.8f, 9);
    }

    void FillSleeve()
    {
        using var inside = paint.Inside(sleeve);
        LandAtOnce();
        var body = paint.Overlap(figure.Trunk, paint.Disc(shoulder.X, shoulder.Y - 8, person.Body.Shoulder + 14));
        paint.Model(paint.Group(sleeve, body), person.Cloth, Depth, rim: true);
        figure.Pattern?.Invoke();
    }

    /// <summary>Until the clip ends, its paint is one coat: the soft edges of several would add up to a seam.</summary>
    void LandAtOnce() => paint.Canvas.SaveLayer();

    SKPath AboveHem() => paint.Moved(paint.Box(-120, -60, 120, 120), Hem.X, Hem.Y, Heading(elbow - shoulder));

    void DrawCuff(Vector2 at, Vector2 along, float half, float length) => paint.Solid(
        paint.Moved(paint.Box(-length / 2, -half, length, 2 * half, length / 4), at.X, at.Y, Heading(along)), person.Cuff ?? person.Cloth.Light,
        1.5f);

    void DrawHeld()
    {
        var (sin, cos) = MathF.SinCos(arm.Degrees / Maths.RadToDeg);
        using var fist = paint.At(wrist.X + side * cos * 20, wrist.Y + sin * 20);
        paint.Canvas.Scale(side, 1);
        arm.Holds?.Invoke(paint);
    }

    void DrawHand()
    {
        var (shape, lines) = HandShape();
        SKPath Placed(SKPath path) => paint.Moved(
            path, wrist.X, wrist.Y, side * arm.Degrees, side * HandSize, arm.Turned ? -HandSize : HandSize);
        var hand = Placed(shape);
        var back = wrist - Vector2.Normalize(wrist - elbow) * 5;
        using (paint.Outside(Bare ? paint.Disc(back.X, back.Y, 11 * HandSize) : paint.Disc(back.X, back.Y, 1)))
        {
            paint.Cast(hand, 1.5f, 3);
            paint.Outline(hand, person.Skin);
        }
        using (paint.Inside(hand))
        {
            LandAtOnce();
            paint.Model(Bare ? paint.Group(hand, forearm) : hand, person.Skin, 2.6f, rim: false);
        }
        paint.Line(Placed(paint.Trace(lines)), person.Skin.Line, 1.1f, 0.85f);
    }

    /// <summary>The wrist at the origin, the fingers towards +x.</summary>
    (SKPath Shape, string Lines) HandShape() => arm.Hand switch
    {
        Hands.Grip => (
            paint.Group(paint.Curve("-4,-8 8,-12 20,-11 26,-5 26,6 19,12 6,11 -4,8"), paint.Band("5,-9,4.6 17,-15,4")),
            "15,-4.5 26,-4.5|15,1 26.5,1|14,6.5 24,7|11,-9.5 19,-11"),
        Hands.Flat => (
            paint.Group(paint.Curve("-4,-7 8,-10 20,-10 33,-8 41,-4 42,2 37,7 24,11 8,10 -4,7"), paint.Band("6,-6,5 20,-16,3.8")),
            "25,-4.5 39,-3.6|25,0.8 41,1.4|24,5.8 36,6"),
        _ => (
            paint.Group(
                paint.Oval(11, 0, 14, 12), paint.Band("16,-7,4.2 35,-14,3.8"), paint.Band("18,-2,4.2 40,-4,3.9"),
                paint.Band("18,3,4.2 38,6.4,3.8"), paint.Band("15,7,4 31,15.5,3.5"), paint.Band("6,-6,5.4 13,-21,4")),
            "7,-4 12,-2 14,4"),
    };

    /// <summary>A hand on the body lies as far out as the body is broad; one in the air is an arm's length from the shoulder.</summary>
    Vector2 Fitted(Vector2 joint)
    {
        float x = person.Body.X, aside = arm.Hand == Hands.Open ? joint.X + x - UsualShoulder : joint.X * x / UsualShoulder;
        return new Vector2(side * aside, person.Age == Person.Years.Child ? 0.9f * joint.Y : joint.Y);
    }

    static float Heading(Vector2 along) => MathF.Atan2(along.Y, along.X) * Maths.RadToDeg;
}
