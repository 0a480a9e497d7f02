namespace Workshop.Tape;

/// <summary>What kind of board is wanted at one place of the table. Tier is the stored tier, 1 to 5.</summary>
public sealed record BoardOrder(int Number, int Tier, int W, int H, int Pieces, int Posts, int Doubles)
{
    static readonly string[] SmallShapes = ["I2", "I3", "V3", "I4", "O4", "T4", "L4", "J4", "S4", "Z4"];

    public bool Wire => H <= 4;

    /// <summary>The damage is in two separate parts.</summary>
    public bool TwoTears { get; init; }

    /// <summary>The tray holds two equal pieces.</summary>
    public bool Twins { get; init; }

    /// <summary>The kind of first move that is preferred, so that a tier has some of each.</summary>
    public Idea Idea { get; init; }

    /// <summary>Where its difficulty should lie among all drafts of its tier, from 0 to 1.</summary>
    public double Rank { get; init; }

    /// <summary>It keeps its number when the tier is sorted by difficulty.</summary>
    public bool Pinned { get; init; }

    /// <summary>In place of the summary.</summary>
    public string? Note { get; init; }

    /// <summary>What the note promises beyond the counts.</summary>
    public Func<Draft, bool> Theme { get; init; } = _ => true;

    /// <summary>What the damage spans: all but a margin of one cell, which a cable has only at its ends.</summary>
    public Area Area => Area.Of(W - 2, Wire ? H : H - 2);

    public string[] Shapes => Tier switch { <= 3 => SmallShapes, 4 => [.. SmallShapes, "T5"], _ => [.. SmallShapes, "T5", "I5"] };

    public (int Least, int Most) Cells => Tier switch { 1 => (13, 16), 2 => (15, 18), 3 => (14, 20), 4 => (15, 24), _ => (24, 30) };

    public int BoardCell(int bit) => (bit / Area.W + (Wire ? 0 : 1)) * W + bit % Area.W + 1;
}
