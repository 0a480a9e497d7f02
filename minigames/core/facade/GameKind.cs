namespace Velmora.MiniGames;

/// <summary>What the facade needs to know of one game without playing it.</summary>
public sealed record GameKind(Func<MiniGame> Make)
{
    /// <summary>The number of boards of one of the <see cref="MiniGames.NewGames"/>.</summary>
    public int BoardTotal { get; init; }

    public Func<int, int>? TierOfBoard { get; init; }

    /// <summary>The designer's note on a board.</summary>
    public Func<int, string?>? NoteOf { get; init; }

    /// <summary>Forgets what the game has stored about the player, when progress is reset.</summary>
    public Action? Forget { get; init; }
}
