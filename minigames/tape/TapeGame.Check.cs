namespace Velmora.MiniGames.Tape;

// The check of the board table. Nothing in play calls it.
public sealed partial class TapeGame
{
    const string BoardsPerTier = "7,53,73,73,73,70";

    /// <summary>One message for each problem; none when every board is sound.</summary>
    public static List<string> VerifyBoards() => VerifyBoards(BOARDS);

    /// <inheritdoc cref="VerifyBoards()"/>
    public static List<string> VerifyBoards(IReadOnlyList<BoardDef> table)
    {
        List<string> problems = [];
        string perTier = string.Join(',', Enumerable.Range(0, Tiers.MAX + 2).Select(tier => table.Count(def => def.tier == tier)));
        if (perTier != BoardsPerTier)
            problems.Add($"tape: boards per tier {perTier}, wanted {BoardsPerTier}");
        for (int no = 1; no <= table.Count; no++)
            problems.AddRange(Quiet(table, no).Problems(table[no - 1]).Select(problem => $"tape board {no}: {problem}"));
        return problems;
    }

    /// <summary>In how many ways the empty board can be finished, counted up to limit. Swapping equal pieces makes no new way.</summary>
    public int CountWays(int limit) => board == null ? 0 : new WayCounter(this, board, limit).Count();

    /// <summary>Lays the solution as it goes, so it needs a game of its own.</summary>
    IEnumerable<string> Problems(BoardDef def)
    {
        if (def.fixedTray && sol.All(NamesAPiece))
        {
            string taps = string.Join(',', Bot().Select(step => step.taps));
            string wanted = string.Join(',', sol.Select((_, i) => i == 0 ? 1 : 0));
            if (taps != wanted)
                yield return $"a set tray needs taps {taps}, wanted {wanted}";
        }
        if (pcs.Length != sol.Length)
            yield return $"{pcs.Length} tray pieces, the solution lays {sol.Length}";

        HashSet<int> met = [];
        foreach (var x in sol)
        {
            if ((NamesAPiece(x) && met.Add(x.i) ? TryLay(x) : $"solution piece {x.i}") is { } problem)
                yield return problem;
        }
        if (Covered() != Total())
            yield return $"the solution covers {Covered()}/{Total()}";
        if (CountWays(2) is var ways and not 1)
            yield return $"{ways} ways to finish, wanted 1";
    }

    bool NamesAPiece(SolDef x) => x.i >= 0 && x.i < pcs.Length;

    string? TryLay(SolDef x)
    {
        var piece = pcs[x.i];
        if (TurnsTo(piece.shape, x) == NoTurnFits)
            return $"piece {x.i} ({piece.name}) cannot turn into its solution";
        piece.shape = TurnedTo(piece.shape, x);
        if (Why(piece, TopLeft(x.cells)) is { } refusal)
            return $"piece {x.i} refused ({refusal})";
        piece.at = TopLeft(x.cells);
        return null;
    }

    /// <summary>Every place and turn in which a shape may lie on the empty board.</summary>
    IEnumerable<(int Cell, bool Punched)[]> PlacesOf(Sq[] shape) =>
        from turn in DistinctTurns(shape)
        from corner in Enumerable.Range(0, W * H)
        let at = C(corner % W, corner / W)
        where OnBoard(turn, at)
        let squares = CellsAt(turn, at).ToArray()
        where squares.All(square => patch.Contains(square.Cell) && square.Punched == posts.Contains(square.Cell))
        select squares;

    /// <summary>Every way must cover the first bare cell, so trying all that begins there finds them all.</summary>
    sealed class WayCounter
    {
        /// <summary>The text is the same for equal pieces in the same place.</summary>
        sealed record Placement(int Piece, int[] Cells, string Text);

        readonly int limit;
        readonly Placement[][] beginningAt;

        /// <summary>The layers that each cell still needs.</summary>
        readonly int[] rem;

        readonly bool[] used;
        readonly Stack<string> laid = [];
        readonly HashSet<string> found = [];

        public WayCounter(TapeGame game, BoardDef def, int limit)
        {
            this.limit = limit;
            used = new bool[game.pcs.Length];
            rem = [.. Enumerable.Range(0, game.W * game.H).Select(cell => game.patch.Contains(cell) ? game.Need(cell) : 0)];
            var placements = def.tray.SelectMany(PlacementsOf).ToLookup(placement => placement.Cells[0]);
            beginningAt = [.. rem.Select((_, cell) => placements[cell].ToArray())];

            IEnumerable<Placement> PlacementsOf(TrayDef entry, int piece)
            {
                string kind = $"{entry.n}:{KeyOf(ShapeOf(entry))}";
                return game.PlacesOf(ShapeOf(entry)).Select(squares => new Placement(
                    piece,
                    [.. squares.Select(square => square.Cell)],
                    $"{kind}@{string.Join(',', squares.Select(square => $"{square.Cell}{(square.Punched ? "o" : "")}"))}"));
            }
        }

        public int Count()
        {
            Rec();
            return found.Count;
        }

        void Rec()
        {
            if (found.Count >= limit)
                return;
            int bare = rem.AsSpan().IndexOfAnyExcept(0);
            if (bare < 0)
            {
                found.Add(string.Join(" | ", laid.Order(StringComparer.Ordinal)));
                return;
            }
            foreach (var placement in beginningAt[bare].Where(Fits))
            {
                Mark(placement, isLaid: true);
                laid.Push(placement.Text);
                Rec();
                laid.Pop();
                Mark(placement, isLaid: false);
            }
        }

        bool Fits(Placement placement) => !used[placement.Piece] && placement.Cells.All(cell => rem[cell] > 0);

        void Mark(Placement placement, bool isLaid)
        {
            used[placement.Piece] = isLaid;
            foreach (int cell in placement.Cells)
                rem[cell] += isLaid ? -1 : 1;
        }
    }
}
