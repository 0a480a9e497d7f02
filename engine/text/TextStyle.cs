namespace Engine;

/// <summary>Where a text stands in its box.</summary>
public enum TextAnchor
{
    UpperLeft, UpperCentre, UpperRight,
    MiddleLeft, MiddleCentre, MiddleRight,
    LowerLeft, LowerCentre, LowerRight,
}

/// <summary>Everything that decides where the letters of a text go. Spacings are in hundredths of <see cref="Size"/>.</summary>
public readonly record struct TextStyle(Font Font, float Size)
{
    /// <summary>As in CSS; the nearest weight that a family has is taken.</summary>
    public int Weight { get; init; } = Font.Regular;

    public bool Italic { get; init; }
    public bool Wrap { get; init; }

    /// <summary>Whether color, gradient, b, i, space and voffset tags are read.</summary>
    public bool Tags { get; init; } = true;

    /// <summary>Lines run from the right. When this is off, a text that is not <see cref="Shaped"/> follows its first letter.</summary>
    public bool RightToLeft { get; init; }

    /// <summary>
    /// The text is joined and turned already: its characters stand as they are to be seen from the left (from the right with
    /// <see cref="RightToLeft"/>), and nothing is turned or mirrored again.
    /// </summary>
    public bool Shaped { get; init; }

    public float LineSpacing { get; init; }

    /// <summary>Left out in scripts whose letters join.</summary>
    public float LetterSpacing { get; init; }

    public float WordSpacing { get; init; }

    /// <summary>The em that is drawn.</summary>
    public float Em => Font.Em(Size);

    /// <summary>From one baseline to the next.</summary>
    public float LineAdvance => Font.LineHeight * Em + LineSpacing * Size / 100;
}
