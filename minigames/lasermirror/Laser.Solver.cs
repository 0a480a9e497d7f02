/*
 * Finds winning layouts by following the beams and trying pieces only in cells that they reach.
 * Rec counts a node and lets Advance move the beams until they are spent, which makes a Leaf, or
 * hit a red chip, which drops the branch, or reach an undecided cell. There Choose tries each
 * piece and calls Rec again. All levels share the decisions, the tray and the marks, so each must
 * restore them before it returns.
 */
namespace Velmora.MiniGames.LaserMirror;

public static partial class Laser
{
    /// <summary>Every way to win a board from its start.</summary>
    /// <param name="limit">The most nodes to search.</param>
    /// <param name="keep">The most layouts to hand back.</param>
    /// <param name="stopWins">So many wins end the search.</param>
    public static Solved Solve(Level level, int limit, int keep, int stopWins) => new Search(level, limit, keep, stopWins).Run();

    /// <summary>Depth first, deciding a cell when a beam first reaches it. It works in place and undoes its marks by a trail.</summary>
    sealed class Search(Level level, int limit, int keep, int stopWins)
    {
        readonly record struct Beam(int X, int Y, int D);

        /// <summary>
        /// The default piece means decided as empty, unlike null in dec. This order also sets the
        /// order in which wins are found.
        /// </summary>
        static readonly Piece[] CHOICES = [default, new('m', 0), new('m', 1), new('s', 0), new('s', 1)];
        static readonly Piece[] BOLT_CHOICES = [new('b', 0), new('b', 1)];

        readonly Solved found = new();
        readonly int nL = CountOf(level.Cells, 'L');

        /// <summary>Null while a cell is undecided.</summary>
        readonly Piece?[] dec = new Piece?[level.N];

        readonly bool[] seen = new bool[level.N * 4], litMark = new bool[level.N];
        readonly Stack<int> trail = [], litTrail = [];

        /// <summary>Mirrors and prisms left in the tray.</summary>
        int cm = level.TrayM, cs = level.TrayS;

        /// <summary>
        /// Set by the node limit or by enough wins; either way the result isn't Complete, and
        /// Stopped tells the two apart.
        /// </summary>
        bool aborted;

        public Solved Run()
        {
            Rec([new(level.SrcX, level.SrcY, level.SrcD)]);
            (found.Complete, found.Stopped) = (!aborted, found.WinCount >= stopWins);
            return found;
        }

        void Rec(ReadOnlySpan<Beam> beams)
        {
            if (++found.Nodes > limit)
            {
                aborted = true;
                return;
            }
            (int seenBefore, int litBefore) = (trail.Count, litTrail.Count);
            Advance(beams);
            // Deeper calls have already popped their own entries, so what lies above the old count
            // was marked by this call.
            while (trail.Count > seenBefore)
                seen[trail.Pop()] = false;
            while (litTrail.Count > litBefore)
                litMark[litTrail.Pop()] = false;
        }

        /// <summary>Moves the beams on, the newest first, up to the next choice.</summary>
        void Advance(ReadOnlySpan<Beam> given)
        {
            // A prism can split a beam from each of four directions.
            Span<Beam> beams = stackalloc Beam[given.Length + 4 * level.TrayS];
            given.CopyTo(beams);
            for (int count = given.Length; count > 0;)
            {
                (int x, int y, int d) = beams[count - 1];
                (x, y) = (x + DX[d], y + DY[d]);
                int cell = x + y * level.W;
                // Holds must come first: on a board 6 wide, x = -1, y = 1 gives cell 5, a real
                // cell of another row.
                if (!level.Holds(x, y) || seen[cell * 4 + d] || level.Cells[cell] is '#' or 'S')
                {
                    count--;
                    continue;
                }
                char letter = level.Cells[cell];
                if (letter == 'X')
                {
                    found.RedTraps++;
                    return;
                }
                // The beam still stands before this cell and has left no mark in it, so after the
                // choice Rec steps it in again and finds the cell decided. With an empty tray a
                // plain cell can only stay empty, which saves a node.
                if (dec[cell] == null && (letter == 'B' || (letter == '.' && cm + cs > 0)))
                {
                    Choose(cell, beams[..count]);
                    return;
                }

                seen[cell * 4 + d] = true;
                trail.Push(cell * 4 + d);
                if (letter == 'L' && !litMark[cell])
                {
                    litMark[cell] = true;
                    litTrail.Push(cell);
                }
                var piece = dec[cell] ?? default;
                // A mirror replaces the beam, while a prism lets it pass and adds the turned one
                // on top, to be followed first. Direction 0 becomes 3 at turn 0 and 1 at turn 1.
                beams[count - 1] = new(x, y, piece.K is 'm' or 'b' ? Turn(d, piece.O) : d);
                if (piece.K == 's')
                    beams[count++] = new(x, y, Turn(d, piece.O));
            }
            Leaf();
        }

        void Choose(int cell, ReadOnlySpan<Beam> beams)
        {
            foreach (var piece in level.Cells[cell] == 'B' ? BOLT_CHOICES : CHOICES)
            {
                (int mirrors, int prisms) = (piece.K == 'm' ? 1 : 0, piece.K == 's' ? 1 : 0);
                // Empty cells and bolted mirrors cost nothing from the tray, so these choices are
                // open even when it is used up.
                if (aborted || mirrors > cm || prisms > cs)
                    continue;
                (dec[cell], cm, cs) = (piece, cm - mirrors, cs - prisms);
                Rec(beams);
                (dec[cell], cm, cs) = (null, cm + mirrors, cs + prisms);
            }
        }

        void Leaf()
        {
            found.Leaves++;
            // litMark lets a lens onto the trail only once, so its length is the number of lit
            // lenses; Near counts leaves that miss just one.
            if (litTrail.Count == nL - 1)
                found.Near++;
            if (litTrail.Count != nL)
                return;
            if (found.Wins.Count < keep)
                found.Wins.Add(Snapshot());
            // Wins beyond keep are still counted, though their layouts aren't stored.
            aborted = ++found.WinCount >= stopWins;
        }

        /// <summary>
        /// Lists pieces by ascending cell. Bolted mirrors that no beam reached are undecided and so
        /// left out.
        /// </summary>
        List<Spot> Snapshot()
        {
            List<Spot> layout = [];
            for (int cell = 0; cell < dec.Length; cell++)
            {
                if (dec[cell] is { Any: true } piece)
                    layout.Add(new(cell % level.W, cell / level.W, piece.K, piece.O));
            }
            return layout;
        }
    }
}
