namespace Workshop.Tape;

/// <summary>The cells that still need tape, and those of them that still need two layers.</summary>
public readonly record struct Bare(ulong Once, ulong Twice)
{
    public bool Takes(ulong cells) => (cells & ~Once) == 0;

    public Bare Under(ulong cells) => new((Once & ~cells) | (Twice & cells), Twice & ~cells);
}
