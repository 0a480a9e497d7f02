namespace Velmora.MiniGames;

/// <summary>What the facade, the bench and the checks need to know of one game without playing it.</summary>
public sealed record GameKind(Func<MiniGame> Make)
{
    /// <summary>The developers' tools show it in every language.</summary>
    public string? NameVi { get; init; }

    /// <summary>Only those of the <see cref="MiniGames.NewGames"/> have one.</summary>
    public string? NameEn { get; init; }

    /// <summary>Its turn among the core games, from 1; 0 for any other.</summary>
    public int Turn { get; init; }

    /// <summary>The number of boards of one of the <see cref="MiniGames.NewGames"/>.</summary>
    public int BoardTotal { get; init; }

    public Func<int, int>? TierOfBoard { get; init; }

    /// <summary>The designer's note on a board.</summary>
    public Func<int, string?>? NoteOf { get; init; }

    /// <summary>The words for the special rules that a repair of this tier and board brings. A board of 0 is any of the tier.</summary>
    public Func<int, int, HashSet<string>>? PlanRules { get; init; }

    /// <summary>The faults of its boards, in plain English.</summary>
    public Func<List<string>>? Verify { get; init; }

    /// <summary>Forgets what the game has stored about the player, when progress is reset.</summary>
    public Action? Forget { get; init; }
}
