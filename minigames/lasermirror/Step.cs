namespace Velmora.MiniGames.LaserMirror;

public enum StepKind
{
    Place,
    Shift,
    Turn,
    Back,
}

/// <summary>One move of a player.</summary>
/// <param name="From">The cell that a shifted piece leaves; else -1.</param>
/// <param name="K">The kind of a placed piece.</param>
public readonly record struct Step(StepKind Kind, int Cell, int From = -1, char K = '\0')
{
    public static Step Place(char k, int cell) => new(StepKind.Place, cell, K: k);

    public static Step Shift(int from, int cell) => new(StepKind.Shift, cell, from);

    public static Step Turn(int cell) => new(StepKind.Turn, cell);

    public static Step Back(int cell) => new(StepKind.Back, cell);

    public override string ToString() => Kind switch
    {
        StepKind.Place => $"place {K}@{Cell}",
        StepKind.Shift => $"shift {From}->{Cell}",
        StepKind.Turn => $"turn {Cell}",
        _ => $"back {Cell}",
    };
}
