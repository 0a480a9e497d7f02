using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>
/// Paints a person in a stance, the chin at the origin. The person's traits add their strokes to its layers first; those of the
/// head tilt with it.
/// </summary>
sealed class Figure
{
    public const float Outline = 2.3f;

    /// <summary>The half width of the head that hair and hats are drawn for.</summary>
    public const float UsualHead = 45;

    const float NeckPivot = -8, LeanPivot = 170;

    Figure(Gouache paint, Person person, Stance stance)
    {
        (Paint, Person, Stance) = (paint, person, stance);
        Trunk = TrunkShape();
    }

    public Gouache Paint { get; }
    public Person Person { get; }
    public Stance Stance { get; }
    public SKPath Trunk { get; }

    /// <summary>Of the head, behind the body.</summary>
    public Action? BackHair { get; set; }

    /// <summary>Clipped to the trunk.</summary>
    public Action? Clothes { get; set; }

    /// <summary>The trunk's outline, where something of another colour than the person's cloth reaches it.</summary>
    public Action? Edges { get; set; }

    /// <summary>Over the shoulders, under the head.</summary>
    public Action? Collar { get; set; }

    /// <summary>Of the head, under the mouth and the nose.</summary>
    public Action? Cheeks { get; set; }

    /// <summary>Of the head, over the features but under the brows.</summary>
    public Action? FrontHair { get; set; }

    /// <summary>Of the head, over all of it.</summary>
    public Action? Hat { get; set; }

    /// <summary>Over the head, under the forearms.</summary>
    public Action? Front { get; set; }

    /// <summary>The print of the cloth, on trunk and sleeves alike.</summary>
    public Action? Pattern { get; set; }

    public bool EarsCovered { get; set; }

    /// <summary>How far the eyes stand off the middle.</summary>
    public float Aside => AsideOf(Stance);

    public float NeckHalf => Math.Clamp(Person.Body.Shoulder * 0.8f, 10, 15);

    public static void Draw(Gouache paint, Person person, Stance stance)
    {
        var figure = new Figure(paint, person, stance);
        foreach (var trait in person.Traits)
            trait(figure);
        figure.Draw();
    }

    /// <summary>Only the hands, where that stance has them, and none that is busy with something else.</summary>
    public static void DrawHands(Gouache paint, Person person, Stance stance)
    {
        var figure = new Figure(paint, person, stance);
        using var leaning = figure.Leaning();
        foreach (var (arm, side) in new[] { (stance.Left, -1), (stance.Right, 1) })
        {
            if (arm.Holds == null)
                new FigureArm(figure, arm, side).DrawGrip();
        }
    }

    /// <summary>The middle between the eyes.</summary>
    public static Vector2 EyesOf(Person person, Stance stance)
    {
        var middle = SKMatrix.CreateRotationDegrees(stance.Lean, 0, LeanPivot)
            .PreConcat(SKMatrix.CreateRotationDegrees(stance.Tilt, 0, NeckPivot))
            .PreConcat(SKMatrix.CreateScale(person.Head.Width / UsualHead, 1))
            .MapPoint(AsideOf(stance), FigureFace.EyeY);
        return new Vector2(middle.X, middle.Y);
    }

    void Draw()
    {
        using var leaning = Leaning();
        var face = new FigureFace(this);
        FigureArm[] arms = [new(this, Stance.Left, -1), new(this, Stance.Right, 1)];
        if (Stance.Left.Wrist.Y < Stance.Right.Wrist.Y)
            Array.Reverse(arms);

        using (OnHead())
            BackHair?.Invoke();
        Array.ForEach(arms, arm => arm.DrawOutline());
        Paint.Solid(Trunk, Person.Cloth, rim: true);
        using (Paint.Inside(Trunk))
            Pattern?.Invoke();
        Array.ForEach(arms, arm => arm.DrawShoulder());
        using (Paint.Inside(Trunk))
            Clothes?.Invoke();
        using (Paint.Outside(Trunk))
            Edges?.Invoke();
        Array.ForEach(arms, arm => arm.DrawSleeve());
        var neck = Paint.Band(new(0, -16), NeckHalf, new(0, 12), NeckHalf + 0.5f);
        Paint.Solid(neck, Person.Skin, 3);
        Collar?.Invoke();
        using (OnHead())
        {
            using (Paint.Inside(Paint.Box(-40, -10, 80, 50)))
                Paint.Cast(face.Outline, 4, 11);
            face.Draw();
        }
        Front?.Invoke();
        Array.ForEach(arms, arm => arm.DrawForearm());
    }

    static float AsideOf(Stance stance) => 9 * stance.Turn;

    SKAutoCanvasRestore Leaning()
    {
        var restore = Paint.At(0, LeanPivot, degrees: Stance.Lean);
        Paint.Canvas.Translate(0, -LeanPivot);
        return restore;
    }

    SKAutoCanvasRestore OnHead()
    {
        var restore = Paint.At(0, NeckPivot, degrees: Stance.Tilt);
        Paint.Canvas.Translate(0, -NeckPivot);
        Paint.Canvas.Scale(Person.Head.Width / UsualHead, 1);
        return restore;
    }

    /// <summary>From the neck along a tangent to the shoulder's circle and round it, so that the shoulder shows no corner.</summary>
    SKPath TrunkShape()
    {
        var body = Person.Body;
        Vector2 neck = new(NeckHalf + 4, 10), joint = new(body.X, body.Y - Stance.Shrug), toNeck = neck - joint;
        float tangent = MathF.Atan2(toNeck.Y, toNeck.X) + MathF.Acos(body.Shoulder / toNeck.Length());
        Vector2 Round(float turn) => joint + body.Shoulder * new Vector2(MathF.Cos(tangent + turn), MathF.Sin(tangent + turn));
        Vector2 first = Round(0), middle = Round(0.5f), last = Round(1);
        return Paint.Mirrored(FormattableString.Invariant(
            $"0,6 {neck.X},{neck.Y} {first.X},{first.Y} {middle.X},{middle.Y} {last.X},{last.Y} {body.Chest},92 ")
            + FormattableString.Invariant($"{body.Waist},{Stance.Hem - 30} {body.Waist - 1},{Stance.Hem}! 0,{Stance.Hem + 4}"));
    }
}
