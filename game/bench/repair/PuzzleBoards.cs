using Velmora.MiniGames.Manifold;
using Velmora.MiniGames.Radio;
using Velmora.MiniGames.Rewire;
using Velmora.MiniGames.Rotate;
using Velmora.MiniGames.Simon;
using Velmora.MiniGames.Solder;
using Velmora.MiniGames.Tape;
using Velmora.MiniGames.Traces;

namespace Velmora.Bench;

using Velmora.MiniGames;

/// <summary>What the bench asks of the puzzles' board tables, to know which rules a repair brings.</summary>
public static class PuzzleBoards
{
    public static IEnumerable<string> PlanRules(string game, int tier, int board) => game switch
    {
        "tape" => TapeGame.PlanRules(tier, board),
        "radio" => RadioGame.PlanRules(tier, board),
        "rotate" => RotateGame.PlanRules(tier, board),
        "rewire" => RewireGame.PlanRules(tier, board),
        "simon" => SimonGame.PlanRules(tier, board),
        "manifold" => ManifoldGame.PlanRules(tier, board),
        _ => [],
    };

    public static IEnumerable<string> TracesPartsOf(int board) => TracesGame.PartsOf(board);

    public static IEnumerable<int> TracesBoardsOfTier(int tier) => TracesGame.BoardsOfTier(tier);

    /// <summary>The lines of a solder board, counted from 1; null when there is no such board.</summary>
    public static string? SolderLines(int board) => board >= 1 ? SolderGame.BOARDS.ElementAtOrDefault(board - 1)?.lines : null;
}
