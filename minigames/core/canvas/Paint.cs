namespace Velmora.MiniGames;

/// <summary>What a shape is filled or stroked with: a colour, a gradient or a repeating pattern.</summary>
public readonly struct Paint
{
    /// <summary>The pattern of a circuit board's grain.</summary>
    public const int Grain = 0;

    /// <summary>The pattern of crayon on paper.</summary>
    public const int Crayon = 1;

    public readonly Colour Color;
    public readonly Gradient? Grad;

    /// <summary>-1 for none.</summary>
    public readonly int Pattern;

    public readonly float PatternSize;

    Paint(Colour color, Gradient? grad, int pattern, float patternSize)
    {
        Color = color;
        Grad = grad;
        Pattern = pattern;
        PatternSize = patternSize;
    }

    /// <summary>A pattern that repeats every size user units.</summary>
    public static Paint Pat(int index, float size) => new(Colour.White, null, index, size);

    public static implicit operator Paint(Colour colour) => new(colour, null, -1, 0);

    public static implicit operator Paint(Gradient gradient) => new(Colour.White, gradient, -1, 0);
}
