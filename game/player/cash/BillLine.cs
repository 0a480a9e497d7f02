namespace Velmora.Player;

/// <summary>One line of the bill.</summary>
/// <param name="bad">A deduction, drawn in red.</param>
public readonly record struct BillLine(string label, int amount, bool bad = false)
{
    /// <summary>The title of a group; it shows no amount.</summary>
    public bool head { get; init; }

    /// <summary>It belongs to the title above it.</summary>
    public bool sub { get; init; }

    public static BillLine Head(string label, bool bad = false) => new(label, 0, bad) { head = true };
}
