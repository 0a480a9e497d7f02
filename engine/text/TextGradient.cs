namespace Engine;

/// <summary>Colours for the four corners of each letter. A text asks for one by its name: <c>&lt;gradient="gold"&gt;</c>.</summary>
public sealed record TextGradient(string Name, Colour UpperLeft, Colour UpperRight, Colour LowerLeft, Colour LowerRight)
{
    static readonly Dictionary<int, TextGradient> known = [];

    /// <summary>From now on texts find it. One of the same name takes the place of the earlier one.</summary>
    public void Register() => known[HashOf(Name)] = this;

    /// <summary>The same for upper and lower case.</summary>
    public static int HashOf(ReadOnlySpan<char> name)
    {
        int hash = 0;
        foreach (char letter in name)
            hash = hash * 33 ^ char.ToUpperInvariant(letter);
        return hash;
    }

    internal static TextGradient? Find(ReadOnlySpan<char> name) => known.GetValueOrDefault(HashOf(name));

    /// <summary>In the order of a letter's quad: lower left, lower right, upper left, upper right.</summary>
    internal Colour At(int corner) => corner switch { 0 => LowerLeft, 1 => LowerRight, 2 => UpperLeft, _ => UpperRight };
}
