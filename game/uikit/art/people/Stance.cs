namespace Velmora.UIKit;

/// <summary>A face and what the body does with it. Degrees run clockwise.</summary>
sealed record Stance(Stance.Moods Mood, Stance.Arm Left, Stance.Arm Right, float Tilt = 0, float Lean = 0, float Shrug = 0)
{
    public enum Moods { Neutral, Happy, Worried, Serious, Surprised, Thinking, Laugh }

    public enum Hands { Hidden, Grip, Flat, Open }

    /// <summary>
    /// Written for the picture's right and a shoulder at x = 42; the figure mirrors and fits it. The fingers point along
    /// <paramref name="Degrees"/>, with the thumb anticlockwise of them unless the hand is <paramref name="Turned"/>.
    /// </summary>
    public sealed record Arm(Vector2 Elbow, Vector2 Wrist, Hands Hand, float Degrees, bool Turned = false)
    {
        /// <summary>Paints what the hand holds, upright, round the middle of the fist.</summary>
        public Action<Gouache>? Holds { get; init; }

        /// <summary>The hand touches the face, however broad the shoulders.</summary>
        public bool AtFace { get; init; }
    }

    public static readonly Arm Hanging = new(new(58, 112), new(57, 186), Hands.Flat, 94, Turned: true);
    public static readonly Arm OnHip = new(new(84, 104), new(56, 148), Hands.Grip, 140, Turned: true);
    public static readonly Arm OnBelly = new(new(62, 112), new(22, 132), Hands.Flat, 170, Turned: true);
    public static readonly Arm OnHeart = new(new(62, 112), new(28, 92), Hands.Flat, 218, Turned: true);
    public static readonly Arm Gripping = new(new(66, 112), new(30, 116), Hands.Grip, 186, Turned: true);
    public static readonly Arm Waving = new(new(88, 80), new(90, 24), Hands.Open, -76);
    public static readonly Arm AtCheek = new(new(90, 70), new(59, 6), Hands.Flat, -122, Turned: true) { AtFace = true };
    public static readonly Arm AtChin = new(new(48, 116), new(22, 19), Hands.Grip, -118, Turned: true) { AtFace = true };
    public static readonly Arm Startled = new(new(86, 82), new(90, 30), Hands.Open, -72);
    public static readonly Arm Tucked = new(new(60, 112), new(-26, 120), Hands.Hidden, 180);
    public static readonly Arm Round = new(new(76, 108), new(42, 120), Hands.Grip, 178, Turned: true);
    public static readonly Arm Crossed = new(new(60, 112), new(-22, 106), Hands.Flat, 198, Turned: true);

    /// <summary>From -1 to 1: how far the face looks to the picture's right.</summary>
    public float Turn { get; init; } = -0.3f;

    /// <summary>For the moment of a blink.</summary>
    public bool EyesShut { get; init; }

    /// <summary>How far down the trunk is drawn.</summary>
    public float Hem { get; init; } = 210;

    public static Arm Holding(Action<Gouache> thing) => new(new(66, 110), new(38, 89), Hands.Grip, 192, Turned: true) { Holds = thing };

    /// <summary>How this person shows a mood at the counter. What a hand holds stays in it; the other hand gestures.</summary>
    public static Stance Of(Person person, Moods mood)
    {
        Stance stance = mood switch
        {
            Moods.Happy => new(mood, Hanging, Waving, Tilt: 5, Lean: 1.5f),
            Moods.Worried => new(mood, OnBelly, AtCheek, Tilt: -7, Lean: -1.5f, Shrug: 5),
            Moods.Serious => new(mood, Tucked, Crossed, Tilt: 1) { Turn = -0.25f },
            Moods.Surprised => new(mood, Startled, Startled, Tilt: 2, Lean: 1, Shrug: 6) { Turn = -0.25f },
            Moods.Thinking => new(mood, OnBelly with { Wrist = new(-6, 126), Degrees = 182 }, AtChin, Tilt: -6) { Turn = 0.4f },
            Moods.Laugh => new(mood, OnBelly, OnHeart, Tilt: 10, Lean: 2.5f, Shrug: 4) { Turn = -0.4f },
            _ => new(mood, person.Habit.Left, person.Habit.Right, Tilt: -3),
        };
        return stance.For(person, mood switch { Moods.Serious => OnHip, Moods.Laugh => OnBelly, _ => stance.Right });
    }

    /// <summary>Glad, with both arms round something that isn't painted, and looking where the way out is.</summary>
    public static Stance Carrying(Person person) => new Stance(Moods.Happy, Round, Round, Tilt: 3) { Turn = 0.8f }.For(person, Round);

    /// <param name="free">What the other arm does where one holds something.</param>
    Stance For(Person person, Arm free)
    {
        var stance = person.Habit.Left.Holds != null ? this with { Left = person.Habit.Left, Right = free } : this;
        return person.OtherHanded ? stance with { Left = stance.Right, Right = stance.Left } : stance;
    }
}
