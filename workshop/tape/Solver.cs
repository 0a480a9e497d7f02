namespace Workshop.Tape;

/// <summary>What gives a move away.</summary>
public enum Idea
{
    /// <summary>A post that only one piece can take, in one way.</summary>
    Post,

    /// <summary>A cell in a corner or a narrow that only one piece reaches.</summary>
    Nook,

    /// <summary>A piece that has only one place.</summary>
    Piece,

    /// <summary>A ×2 cell on which only two pieces can meet.</summary>
    Overlap,
}

/// <summary>Solves a draft twice: by trying everything, and the way a person does. It is far faster than the game's own check.</summary>
public sealed class Solver
{
    /// <summary>
    /// A cell or a piece to think about, and the move that it leads to. Fits: the moves that come into question. Doubts: the wrong
    /// ones among them that don't show it at once.
    /// </summary>
    public readonly record struct Clue(Idea Idea, int Fits, int Doubts, ulong Laid);

    /// <summary>Equal pieces are of one sort. Right: the solution has this move.</summary>
    readonly record struct Move(int Sort, ulong Cells, bool Right);

    readonly Draft draft;
    readonly ulong posts;
    readonly Move[] moves;
    readonly int[] inTray;

    public Solver(Draft draft)
    {
        this.draft = draft;
        posts = draft.Posts;
        var sorts = draft.Pieces.GroupBy(piece => (piece.Shape, piece.Hole), piece => piece.Cells).ToArray();
        inTray = [.. sorts.Select(sort => sort.Count())];
        List<Move> legal = [];
        foreach (var (number, sort) in sorts.Index())
        {
            foreach (var fit in draft.Damage.Area.FitsOf(sort.Key.Shape, sort.Key.Hole))
            {
                if (Start.Takes(fit.Cells) && (fit.Cells & posts) == fit.Hole)
                    legal.Add(new Move(number, fit.Cells, sort.Contains(fit.Cells)));
            }
        }
        moves = [.. legal];
    }

    Bare Start => new(draft.Damage.Cells, draft.Doubles);

    public bool HasOneWay() => !FinishesOtherwise(Start, Area.ByFirstCell(moves, move => move.Cells), strayed: false);

    /// <summary>How many different pieces may lie over a cell of the empty board.</summary>
    public int SortsOver(int bit) => moves.Where(move => (move.Cells & 1UL << bit) != 0).DistinctBy(move => move.Sort).Count();

    /// <summary>The wrong first moves that look sound.</summary>
    public int Lures() => moves.Count(move => !move.Right && LooksSound(move, Start, moves, inTray));

    /// <summary>The clues that a careful player follows: always the plainest that is left.</summary>
    public IEnumerable<Clue> Reason()
    {
        int[] left = [.. inTray];
        var open = moves;
        for (var bare = Start; bare.Once != 0;)
        {
            var doubtful = Array.FindAll(open, move => !move.Right && LooksSound(move, bare, open, left));
            var plainest = CluesOf(bare, open, doubtful).MinBy(clue => (clue.Doubts, clue.Fits));
            var laid = open.First(move => move.Right && move.Cells == plainest.Laid);
            yield return plainest;
            bare = bare.Under(laid.Cells);
            left[laid.Sort]--;
            open = Array.FindAll(open, move => left[move.Sort] > 0 && bare.Takes(move.Cells));
        }
    }

    bool FinishesOtherwise(Bare bare, Move[][] beginningAt, bool strayed)
    {
        if (bare.Once == 0)
            return strayed;
        foreach (var move in beginningAt[Area.First(bare.Once)])
        {
            if (inTray[move.Sort] == 0 || !bare.Takes(move.Cells))
                continue;
            inTray[move.Sort]--;
            bool finishes = FinishesOtherwise(bare.Under(move.Cells), beginningAt, strayed || !move.Right);
            inTray[move.Sort]++;
            if (finishes)
                return true;
        }
        return false;
    }

    /// <summary>After this move, every bare cell can still be reached by some piece.</summary>
    static bool LooksSound(Move move, Bare bare, Move[] open, int[] left)
    {
        var after = bare.Under(move.Cells);
        ulong reached = 0;
        foreach (var next in open)
        {
            if (after.Takes(next.Cells) && (next.Sort != move.Sort || left[move.Sort] > 1))
                reached |= next.Cells;
        }
        return reached == after.Once;
    }

    IEnumerable<Clue> CluesOf(Bare bare, Move[] open, Move[] doubtful)
    {
        // Of equally plain clues the first is taken, and the eye goes to the marked cells before all else.
        ulong marked = posts | bare.Twice;
        foreach (int bit in Area.Bits(bare.Once & marked).Concat(Area.Bits(bare.Once & ~marked)))
        {
            ulong cell = 1UL << bit;
            var idea = (cell & posts) != 0 ? Idea.Post : (cell & bare.Twice) != 0 ? Idea.Overlap : Idea.Nook;
            yield return ClueAbout(idea, move => (move.Cells & cell) != 0);
        }
        foreach (int sort in open.Select(move => move.Sort).Distinct())
            yield return ClueAbout(Idea.Piece, move => move.Sort == sort);

        Clue ClueAbout(Idea idea, Func<Move, bool> concerns)
        {
            Move[] fits = [.. open.Where(concerns)];
            return new Clue(idea, fits.Count(move => !move.Right) + 1, doubtful.Count(concerns), fits.First(move => move.Right).Cells);
        }
    }
}
