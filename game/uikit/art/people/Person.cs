namespace Velmora.UIKit;

/// <summary>Something that a person wears, grows or carries. It paints itself into the figure's layers.</summary>
delegate void Trait(Figure figure);

/// <summary>All that a <see cref="Figure"/> is drawn from. A head is 100 units high; the origin is the chin, y runs down.</summary>
sealed record Person(string Id, Pigment Skin, Pigment Hair, Pigment Cloth, Person.Build Body, Person.Skull Head, params Trait[] Traits)
{
    public enum Years { Child, Adult, Old }

    public enum Noses { Small, Long, Wide, Ball }

    public enum Sleeves { Long, Rolled, Short }

    /// <summary>The shoulder joint, the arm's half widths at shoulder, elbow and wrist, and the trunk's half widths.</summary>
    public readonly record struct Build(float X, float Y, float Shoulder, float Elbow, float Wrist, float Chest, float Waist);

    /// <summary>Half widths.</summary>
    public readonly record struct Skull(float Width, float Jaw, float Chin);

    public Years Age { get; init; } = Years.Adult;
    public Noses Nose { get; init; }
    public Sleeves Sleeve { get; init; }
    public Pigment? Cuff { get; init; }
    public Pigment? Brows { get; init; }
    public bool Lashes { get; init; }
    public bool HeavyLids { get; init; }

    /// <summary>Does all with the other arm: gestures are on the picture's left.</summary>
    public bool OtherHanded { get; init; }

    /// <summary>What the arms do when nothing is the matter. A thing is in the left one's hand, since the right one gestures.</summary>
    public (Stance.Arm Left, Stance.Arm Right) Habit { get; init; } = (Stance.Hanging, Stance.Hanging);
}
