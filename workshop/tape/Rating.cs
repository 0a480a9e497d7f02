namespace Workshop.Tape;

/// <summary>How hard a draft is, and how good.</summary>
public sealed record Rating(double Effort, double Quality, Idea Idea)
{
    /// <summary>A first move counts as findable when it is one of this many at most, and the others fail at a glance.</summary>
    const int MostOpeningFits = 6;

    /// <summary>None for a draft with a second way, or without a first move that can be found.</summary>
    public static Rating? Of(Draft draft)
    {
        var solver = new Solver(draft);
        if (!solver.HasOneWay() || solver.Reason().First() is not { Doubts: 0, Fits: <= MostOpeningFits })
            return null;

        List<Solver.Clue> clues = [.. solver.Reason()];
        double effort = clues.Sum(clue => 0.5 * Math.Log2(clue.Fits) + 2 * Math.Log2(1 + clue.Doubts)) + Math.Log2(1 + solver.Lures());
        double quality = Readability(draft) + 2 * Flow(draft.Damage.Area, clues) + PostsAtWork(draft) - Filler(draft);
        return new Rating(effort, quality, clues[0].Idea);
    }

    static double Readability(Draft draft)
    {
        var damage = draft.Damage;
        ulong marks = draft.Posts | draft.Doubles;
        int crowded = Area.Count(damage.Area.Beside(marks) & marks);
        return (damage.Symmetric ? 1.5 : 0) - 0.2 * damage.Corners - 0.5 * Math.Max(damage.Spurs - 1, 0)
            - 0.4 * Math.Max(damage.ThinCells - 2, 0) - 0.25 * crowded;
    }

    /// <summary>The share of the later moves that lie against the one before: one thought leads to the next.</summary>
    static double Flow(Area area, List<Solver.Clue> clues) =>
        clues.Zip(clues.Skip(1), (before, next) => (area.Beside(before.Laid) & next.Laid) != 0 ? 1 : 0).Average();

    /// <summary>Posts should be why there is only one way: all together, and best each of them.</summary>
    static double PostsAtWork(Draft draft)
    {
        if (draft.Posts == 0 || !Matter(draft.Posts))
            return 0;
        return 1.5 + 1.5 * Area.Bits(draft.Posts).Average(bit => Matter(1UL << bit) ? 1 : 0);

        bool Matter(ulong posts) => !new Solver(draft.WithoutPosts(posts)).HasOneWay();
    }

    /// <summary>Pieces that merely stop the gaps: plain dominoes, a heap of bars, one shape over and over.</summary>
    static double Filler(Draft draft)
    {
        int dominoes = draft.Pieces.Count(piece => piece is { Shape: "I2", Hole: < 0 });
        int bars = draft.Pieces.Count(piece => piece.Shape[0] == 'I');
        int repeats = draft.Pieces.Length - draft.Pieces.DistinctBy(piece => piece.Shape).Count();
        return 0.5 * dominoes * dominoes + Math.Max(bars - draft.Pieces.Length / 2, 0) + 0.7 * Math.Max(repeats - 1, 0);
    }
}
