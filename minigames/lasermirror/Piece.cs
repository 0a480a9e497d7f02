namespace Velmora.MiniGames.LaserMirror;

/// <summary>What stands on a cell. The default is nothing.</summary>
/// <param name="K">'m' a mirror, 's' a prism, 'b' a bolted mirror.</param>
/// <param name="O">0: its face rises to the right. 1: it falls.</param>
public readonly record struct Piece(char K, int O)
{
    public bool Any => K != 0;

    /// <summary>It came from the tray, and can go back there.</summary>
    public bool Loose => K is 'm' or 's';

    public Piece Turned => new(K, O ^ 1);

    public override string ToString() => Any ? $"{K}{O}" : "-";
}
