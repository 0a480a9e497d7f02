namespace Velmora.MiniGames.SlideCircuit;

/// <summary>Where a port is drawn: its mouth's anchor, the way from there into the board, and where the tiles' copper begins.</summary>
readonly record struct PortGeo(float x, float y, float ux, float uy, float tipX, float tipY)
{
    public Pt Along(float a) => new(x + ux * a, y + uy * a);
}
