namespace Velmora.MiniGames.SlideCircuit;

/// <summary>Where a wire meets the grid's edge: side 'W', 'E', 'S' or 'N', and the row or column there.</summary>
public readonly record struct Port(char Side, int I)
{
    public override string ToString() => $"{Side}{I}";
}
