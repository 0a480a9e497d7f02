namespace Velmora.MiniGames.Tape;

// Levels from a seed, from which custom puzzles start. A stored puzzle names its job and seed, and the web game makes the same
// level from them: every draw, their order and every tie-break must stay as they are.
public sealed partial class TapeGame
{
    /// <summary>The side of a square board and the pieces that form its burn. A negative seed gives the job's own level.</summary>
    /// <exception cref="InvalidOperationException">No attempt found one.</exception>
    public static (int n, List<TapePiece> pieces) TapeLevel(int job, long seed)
    {
        long ownSeed = job switch { Tiers.TEACH => 15845, 2 => 23752, _ => unchecked(job * 7907 + 31) };
        return new LevelMaker(job, new Seeded(seed >= 0 ? seed : ownSeed)).Make();
    }

    /// <summary>Whether the pieces, each in any turn and place, can cover exactly the cells that they cover as given.</summary>
    public static bool TapeSolvable(int n, IReadOnlyList<TapePiece> pieces)
    {
        HashSet<Cell> bare = [.. pieces.SelectMany(piece => piece.Covered)];
        return Rec(0);

        bool Rec(int i)
        {
            if (i == pieces.Count)
                return bare.Count == 0;
            foreach (var cells in Places(pieces[i].@base).Where(cells => cells.All(bare.Contains)))
            {
                bare.ExceptWith(cells);
                if (Rec(i + 1))
                    return true;
                bare.UnionWith(cells);
            }
            return false;
        }

        IEnumerable<Cell[]> Places(Cell[] shape) =>
            from quarters in Enumerable.Range(0, shape.Length == 0 ? 1 : 4)
            let turn = RotN(shape, quarters)
            from at in CornersFor(turn, n)
            select Moved(turn, at).ToArray();
    }

    /// <summary>Every corner at which the shape lies within a square board, in reading order.</summary>
    static IEnumerable<Cell> CornersFor(Cell[] shape, int n)
    {
        (int w, int h) = ShapeSize(shape);
        for (int y = 0; y + h <= n; y++)
        {
            for (int x = 0; x + w <= n; x++)
                yield return C(x, y);
        }
    }

    sealed class LevelMaker
    {
        /// <summary>The outline of the burn, by the job's place in its tier's list.</summary>
        enum Form { Heap, Rows, Columns, Ring, Corner, Diagonal, TwoHeaps, Tee, Cup, Scattered }

        const int Attempts = 800;

        /// <summary>From this attempt on, any heap in the middle will do.</summary>
        const int FirstRelaxed = 601;

        /// <summary>How far ahead the newest shapes of a tier stand in the draw.</summary>
        const double Favour = 0.6;

        static readonly (int N, int Pieces, int ShapeTier)[] ByTier = [(5, 4, 1), (6, 4, 1), (6, 5, 2), (7, 6, 2)];
        static readonly (int N, int Pieces, int ShapeTier) ForTeaching = (5, 3, 0);

        readonly int job;
        readonly Seeded r;
        readonly int n;
        readonly int pieceCount;
        readonly int shapeTier;
        readonly HashSet<Cell> occ = [];
        Form form;

        public LevelMaker(int job, Seeded r)
        {
            this.job = job;
            this.r = r;
            (n, pieceCount, shapeTier) = job == Tiers.TEACH ? ForTeaching : ByTier[Tiers.TierOf(job)];
            form = (Form)Math.Max(Tiers.Variant("tape", job), 0);
        }

        public (int n, List<TapePiece> pieces) Make()
        {
            for (int attempt = 0; attempt < Attempts; attempt++)
            {
                if (attempt == FirstRelaxed)
                    form = Form.Heap;
                if (Attempt() is { } pieces)
                    return (n, pieces);
            }
            throw new InvalidOperationException($"tape level {job}");
        }

        List<TapePiece>? Attempt()
        {
            List<TapePiece> pieces = [];
            occ.Clear();
            foreach (var entry in PickShapes())
            {
                var cells = RotN([.. entry.shape], Pick(r.Next(), 4));
                Cell[] corners = [.. CornersFor(cells, n).Where(at => MayLie(cells, at, pieces.Count))];
                if (corners.Length == 0)
                    return null;
                var chosen = corners[Pick(r.Next(), corners.Length)];
                pieces.Add(new TapePiece(entry.kind, cells, chosen, TrayTurns()));
                occ.UnionWith(Moved(cells, chosen));
            }
            return pieces.Count == pieceCount ? pieces : null;
        }

        ShapeDef[] PickShapes()
        {
            var drawn = TAPE_SHAPES.Where(entry => entry.tier <= shapeTier)
                .Select(entry => (Entry: entry, Key: r.Next() - (entry.tier == shapeTier && entry.tier > 0 ? Favour : 0)))
                .ToList();
            return [.. drawn.OrderBy(draw => draw.Key).Select(draw => draw.Entry).DistinctBy(entry => entry.kind).Take(pieceCount)];
        }

        /// <summary>On the harder tiers no piece starts in its solution turn.</summary>
        int TrayTurns() => job == Tiers.TEACH ? 0 : Tiers.TierOf(job) >= 2 ? 1 + Pick(r.Next(), 3) : Pick(r.Next(), 4);

        bool MayLie(Cell[] shape, Cell at, int laidBefore)
        {
            Cell[] cells = [.. Moved(shape, at)];
            if (cells.Any(occ.Contains) || !cells.All(Fits))
                return false;
            if (laidBefore == 0)
                return form != Form.Heap || IsCentred(shape, at);
            if (form == Form.Scattered || (form == Form.TwoHeaps && laidBefore == 1))
                return !cells.Any(c => occ.Any(taken => Math.Abs(taken.x - c.x) <= 1 && Math.Abs(taken.y - c.y) <= 1));
            return cells.Any(c => occ.Any(taken => Math.Abs(taken.x - c.x) + Math.Abs(taken.y - c.y) == 1));
        }

        bool IsCentred(Cell[] shape, Cell at)
        {
            (int w, int h) = ShapeSize(shape);
            return MathF.Abs(at.x + (w - n) / 2f) <= 1 && MathF.Abs(at.y + (h - n) / 2f) <= 1;
        }

        bool Fits(Cell c) => form switch
        {
            Form.Rows => OffMiddle(c.y) <= 1.5f,
            Form.Columns => OffMiddle(c.x) <= 1.5f,
            Form.Ring => OffMiddle(c.x) >= 1 || OffMiddle(c.y) >= 1,
            Form.Corner => c.x < 2 || c.y >= n - 2,
            Form.Diagonal => Math.Abs(c.x - c.y) < 2,
            Form.Tee => c.y < 2 || OffMiddle(c.x) <= 1,
            Form.Cup => c.x < 2 || c.x >= n - 2 || c.y >= n - 2,
            _ => true,
        };

        float OffMiddle(int line) => MathF.Abs(line + 0.5f - n * 0.5f);
    }
}
