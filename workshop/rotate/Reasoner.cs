using static Velmora.MiniGames.Rotate.RotateGame;

namespace Workshop.Rotate;

/// <summary>
/// Solves a circuit the way a person does: from the edges and the fixed tiles inwards, and where that stops, by trying a turn and
/// seeing it fail. It never guesses, so a board that it solves has one solution. The trees have no opening to spare: in every win
/// each opening meets another, and there is no ring.
/// </summary>
public sealed class Reasoner(Circuit circuit)
{
    /// <param name="Openers">The tiles that are plain at first sight.</param>
    /// <param name="Waves">The rounds in which tiles settle their neighbours.</param>
    /// <param name="Trials">How often a turn had to be tried.</param>
    /// <param name="TrialWaves">The rounds that those trials took to fail.</param>
    public sealed record Way(int Openers, int Waves, int Trials, int TrialWaves);

    const int Failed = -1;
    const int DeepestTrial = 3;

    /// <summary>By direction: the masks that are open that way. A set of masks has bit m for mask m.</summary>
    static readonly int[] OpenTo = [.. DIRS.Select(d => Enumerable.Range(0, 16).Where(m => (m & d.bit) != 0).Sum(m => 1 << m))];

    readonly int count = circuit.Masks.Length;

    /// <summary>None when reasoning doesn't get there.</summary>
    public Way? Solve(bool screwsHold = true)
    {
        int[] turns = [.. circuit.Cells.Select(i => TurnsOf(i, screwsHold))];
        int unknown = turns.Count(IsOpen);
        int openers = unknown - Wave(turns).Count(IsOpen);
        (int waves, int trials, int trialWaves) = (Settle(ref turns, count), 0, 0);
        while (waves != Failed && turns.Any(IsOpen))
        {
            if (PlainestTrial(turns) is not var (cell, mask, depth))
                return null;
            turns[cell] &= ~(1 << mask);
            (waves, trials, trialWaves) = (waves + Settle(ref turns, count), trials + 1, trialWaves + depth);
        }
        return waves == Failed ? null : new Way(openers, waves, trials, trialWaves);
    }

    static bool IsOpen(int set) => (set & (set - 1)) != 0;

    bool IsEnd(int i) => circuit.Letters[i] is 'o' or 'c';

    int TurnsOf(int i, bool screwsHold)
    {
        int mask = circuit.Masks[i];
        if (circuit.Letters[i] is 'P' or 'U' || (screwsHold && circuit.Letters[i] == 's'))
            return 1 << mask;
        return Enumerable.Range(0, 4).Aggregate(0, (set, turn) => set | 1 << Turned(mask, turn));
    }

    (int Cell, int Mask, int Depth)? PlainestTrial(int[] turns)
    {
        for (int depth = 1; depth <= DeepestTrial; depth++)
        {
            foreach (int cell in circuit.Cells.Where(i => IsOpen(turns[i])))
            {
                foreach (int mask in Enumerable.Range(0, 16).Where(m => (turns[cell] >> m & 1) != 0))
                {
                    int[] tried = [.. turns];
                    tried[cell] = 1 << mask;
                    if (Settle(ref tried, depth) == Failed || !CanBeLit(tried))
                        return (cell, mask, depth);
                }
            }
        }
        return null;
    }

    /// <summary>Gives the rounds that changed something, or <see cref="Failed"/>.</summary>
    int Settle(ref int[] turns, int mostWaves)
    {
        for (int waves = 0; waves < mostWaves; waves++)
        {
            int[] next = Wave(turns);
            if (next.Contains(0))
                return Failed;
            if (next.AsSpan().SequenceEqual(turns))
                return waves;
            turns = next;
        }
        return mostWaves;
    }

    /// <summary>Each tile loses the turns that its neighbours rule out. Two lamps never face each other.</summary>
    int[] Wave(int[] turns)
    {
        int[] next = [.. turns];
        for (int i = 0; i < count; i++)
        {
            for (int d = 0; d < 4; d++)
            {
                int n = circuit.Next(i, d);
                int facing = OpenTo[(d + 2) % 4];
                if (n < 0 || (turns[n] & facing) == 0 || (IsEnd(i) && IsEnd(n)))
                    next[i] &= ~OpenTo[d];
                else if ((turns[n] & ~facing) == 0)
                    next[i] &= OpenTo[d];
            }
        }
        return next;
    }

    /// <summary>What is joined for certain has no ring, mixes no colours, and isn't shut off from the sources.</summary>
    bool CanBeLit(int[] turns)
    {
        Span<bool> seen = stackalloc bool[count];
        Span<int> network = stackalloc int[count];
        for (int start = 0; start < count; start++)
        {
            if (!seen[start] && circuit.Letters[start] is not ('.' or 'x') && !NetworkCanBeLit(turns, start, seen, network))
                return false;
        }
        return true;
    }

    bool NetworkCanBeLit(int[] turns, int start, Span<bool> seen, Span<int> network)
    {
        (int size, int linkEnds, bool orange, bool blue, bool reachable) = (1, 0, false, false, false);
        (network[0], seen[start]) = (start, true);
        for (int k = 0; k < size; k++)
        {
            int i = network[k];
            orange |= circuit.Letters[i] is 'P' or 'o';
            blue |= circuit.Letters[i] is 'U' or 'c';
            reachable |= circuit.Letters[i] is 'P' or 'U';
            for (int d = 0; d < 4; d++)
            {
                if ((turns[i] & OpenTo[d]) == 0)
                    continue;
                int n = circuit.Next(i, d);
                while (circuit.Letters[n] == 'x')
                    n = circuit.Next(n, d);
                if ((turns[i] & ~OpenTo[d]) != 0 && (turns[n] & ~OpenTo[(d + 2) % 4]) != 0)
                {
                    reachable = true;
                    continue;
                }
                linkEnds++;
                if (!seen[n])
                    (network[size++], seen[n]) = (n, true);
            }
        }
        return reachable && !(orange && blue) && linkEnds < 2 * size;
    }
}
