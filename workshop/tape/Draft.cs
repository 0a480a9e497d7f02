using Velmora.MiniGames;
using Velmora.MiniGames.Tape;

namespace Workshop.Tape;
/// <summary>A board in the making: damage, and pieces that cover it. Whether they do so in one way only is the solver's to say.</summary>
public sealed record Draft(Damage Damage, ulong Doubles, Draft.Piece[] Pieces)
{
    /// <summary>A tray piece where the solution has it. Hole is the number of its punched square, Post the cell under that.</summary>
    public readonly record struct Piece(string Shape, ulong Cells, int Hole = -1, ulong Post = 0);

    public ulong Posts => Pieces.Aggregate(0UL, (posts, piece) => posts | piece.Post);

    public int MostAlike => Pieces.CountBy(piece => (piece.Shape, piece.Hole)).Max(alike => alike.Value);

    /// <summary>The drafts that so many tries at covering the damage give.</summary>
    public static IEnumerable<Draft> Draw(BoardOrder order, Damage damage, int tries, Random random)
    {
        var fitting =
            from shape in order.Shapes
            from fit in damage.Area.FitsOf(shape, -1)
            where (fit.Cells & ~damage.Cells) == 0
            select new Piece(shape, fit.Cells);
        var beginningAt = Area.ByFirstCell(fitting, piece => piece.Cells);
        List<Piece> laid = [];
        for (int tried = 0; tried < tries; tried++)
        {
            ulong doubles = 0;
            while (Area.Count(doubles) < order.Doubles)
                doubles |= AnyOf(damage.Cells, random);
            if (!Tile(new Bare(damage.Cells, doubles), beginningAt, laid, random) || laid.Count != order.Pieces)
                continue;
            // A piece that lies on ×2 cells alone could be hidden altogether.
            if (laid.Any(piece => (piece.Cells & ~doubles) == 0))
                continue;
            var draft = new Draft(damage, doubles, [.. laid]).WithPosts(order.Posts, random);
            if (draft.MostAlike == (order.Twins ? 2 : 1))
                yield return draft;
        }
    }

    public Draft WithoutPosts(ulong posts) =>
        this with { Pieces = [.. Pieces.Select(piece => (piece.Post & posts) == 0 ? piece : new Piece(piece.Shape, piece.Cells))] };

    public TapeGame.BoardDef ToBoard(BoardOrder order)
    {
        TapeGame.SolDef[] solution = [.. Pieces.Select((piece, i) => TapeGame.S(i, Cells(piece.Cells), Cells(piece.Post)))];
        return TapeGame.Bd(
            order.Tier, order.Wire ? "wire" : "pack", order.W, order.H, Cells(Damage.Cells), Cells(Posts),
            [.. Pieces.Select(piece => TapeGame.T(piece.Shape, piece.Hole))], [.. solution.OrderBy(x => x.cells[0])],
            order.Note ?? Summary(order), Cells(Doubles));

        int[] Cells(ulong cells) => [.. Area.Bits(cells).Select(order.BoardCell)];
    }

    static string Summary(BoardOrder order)
    {
        string?[] parts =
        [
            $"{(order.Wire ? "dây " : "")}{order.W}×{order.H}",
            order.TwoTears ? "2 chỗ rách" : null,
            $"{order.Pieces} miếng",
            order.Posts > 0 ? $"{order.Posts} cọc" : null,
            order.Doubles > 0 ? $"{order.Doubles} ô ×2" : null,
        ];
        return string.Join(" · ", parts.OfType<string>());
    }

    static ulong AnyOf(ulong cells, Random random)
    {
        for (int skipped = random.Next(Area.Count(cells)); skipped > 0; skipped--)
            cells &= cells - 1;
        return 1UL << Area.First(cells);
    }

    /// <summary>Covers the first bare cell with any piece that fits, again and again. False when it gets stuck.</summary>
    static bool Tile(Bare bare, Piece[][] beginningAt, List<Piece> laid, Random random)
    {
        laid.Clear();
        while (bare.Once != 0)
        {
            var choices = beginningAt[Area.First(bare.Once)];
            ulong fitting = 0;
            for (int i = 0; i < choices.Length; i++)
                fitting |= bare.Takes(choices[i].Cells) ? 1UL << i : 0;
            if (fitting == 0)
                return false;
            // A domino fits nearly anywhere and would be drawn too often.
            var chosen = choices[Area.First(AnyOf(fitting, random))];
            if (Area.Count(chosen.Cells) == 2)
                chosen = choices[Area.First(AnyOf(fitting, random))];
            laid.Add(chosen);
            bare = bare.Under(chosen.Cells);
        }
        return true;
    }

    /// <summary>Punches so many of the pieces, and shuffles the tray so that its order gives nothing away.</summary>
    Draft WithPosts(int count, Random random)
    {
        Piece[] pieces = [.. Pieces];
        random.Shuffle(pieces);
        for (int i = 0; i < count; i++)
            pieces[i] = Punched(pieces[i], AnyOf(pieces[i].Cells & ~Doubles, random));
        random.Shuffle(pieces);
        return this with { Pieces = pieces };
    }

    /// <summary>The lowest number that can name the hole is taken, so that pieces that look the same are written the same.</summary>
    Piece Punched(Piece piece, ulong post)
    {
        var wanted = new Area.Fit(piece.Cells, post);
        int hole = Enumerable.Range(0, Area.Count(piece.Cells)).First(square => Damage.Area.FitsOf(piece.Shape, square).Contains(wanted));
        return piece with { Hole = hole, Post = post };
    }
}
