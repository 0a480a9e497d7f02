using Velmora.MiniGames;

namespace Bench;

/// <summary>A puzzle's frame with its shell, from the tick to the filled mesh.</summary>
sealed class PuzzleFrame : IDisposable
{
    readonly VCanvas ctx = new(new MiniFonts());
    readonly Mesh mesh = new() { Dynamic = true };

    public void Draw(MiniSession session)
    {
        session.Update(1f / 60, 1f / 60, 1);
        ctx.Reset();
        session.Draw(ctx);
        ctx.Build(mesh);
    }

    public void Dispose() => ctx.Dispose();
}
