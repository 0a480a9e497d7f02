/*
 * Pairs two whole-number grid coordinates that compare by value, with a hash whose overflowing
 * products simply wrap.
 */
namespace Velmora.MiniGames;

/// <summary>A cell of a grid.</summary>
public record struct Cell(int x, int y)
{
    public int x = x;
    public int y = y;

    public override readonly int GetHashCode() => unchecked((x * 73856093) ^ (y * 19349663));

    public override readonly string ToString() => FormattableString.Invariant($"{x},{y}");
}
