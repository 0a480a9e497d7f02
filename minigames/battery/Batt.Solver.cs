/*
 * Searches the graph of positions forwards from a start, then measures backwards how many moves
 * each is from a win. Generate takes a random board from Deal, has Analyse search it, judges it by
 * the figures, and lets Finish store distances and solution in the deck it accepts. Analyse
 * numbers positions as it meets them and keeps moves as pairs of numbers, which Distances follows
 * in reverse. PathFrom needs only the finished table, so it also serves positions reached in play.
 */
using System.Diagnostics;
using static Velmora.MiniGames.Battery.BatteryGame;

namespace Velmora.MiniGames.Battery;

// The search through every position, and the generator. The stored boards are its output: its draws must keep their order.
public static partial class Batt
{
    public const int MostPositions = 200_000;

    /// <summary>
    /// Wraps the seed into 32 bits, so -1 becomes 4294967295; a seed that isn't finite becomes 0.
    /// </summary>
    public sealed class Rng(double seed) : XorShift(double.IsFinite(seed) ? unchecked((uint)(long)(seed % 4294967296)) : 0);

    /// <param name="stopBelow">Gives up at a win in fewer moves than this.</param>
    public static Analysis Analyse(Deck deck, List<int>[] start, int limit, int stopBelow)
    {
        var flat = new Flat(deck);
        var result = new Analysis();
        List<(byte[] Bytes, int Depth)> positions = [(flat.Pack(start), 0)];
        Dictionary<long, int> numbers = new() { [flat.KeyOf(start)] = 0 };
        List<(int From, int To)> moves = [];
        byte[] scratch = new byte[positions[0].Bytes.Length];
        int now = 0, firstMove = 0;
        Action<byte[]> add = Add;
        // The list is its own queue: Add appends while the loop reads, so positions come in order
        // of depth. firstMove marks where this position's moves begin.
        for (; now < positions.Count; now++, firstMove = moves.Count)
        {
            flat.ForEachNext(positions[now].Bytes, scratch, add);
            if (result.early)
                return new Analysis { min = result.min, early = true };
        }

        int[] far = Distances([.. positions.Select(position => flat.IsWin(position.Bytes))], moves);
        int[] firsts = [.. moves.TakeWhile(move => move.From == 0).Select(move => far[move.To])];
        (result.min, result.states, result.dead) = (far[0], far.Length, far.Count(steps => steps < 0));
        (result.firstMoves, result.trapMoves) = (firsts.Length, firsts.Count(steps => steps < 0));
        (result.deadShare, result.branch) = ((double)result.dead / far.Length, (double)moves.Count / far.Length);
        result.dist = numbers.ToDictionary(each => each.Key, each => far[each.Value]);
        return result;

        void Add(byte[] next)
        {
            long key = flat.Key(next);
            int depth = positions[now].Depth + 1;
            if (!numbers.TryGetValue(key, out int number))
            {
                // Once the limit is reached, a new position is dropped and the result marked
                // incomplete, but moves between known positions are still recorded.
                result.complete &= positions.Count < limit;
                if (!result.complete)
                    return;
                numbers[key] = number = positions.Count;
                positions.Add(([.. next], depth));
                if (depth < stopBelow && flat.IsWin(next))
                    (result.early, result.min) = (true, depth);
            }
            // A move to an equal key is no edge, and two moves to the same position count once, in
            // branch and firstMoves too.
            if (number != now && moves.IndexOf((now, number), firstMove) < 0)
                moves.Add((now, number));
        }
    }

    /// <summary>A shortest way to a win; null when there is none.</summary>
    public static List<Mv>? PathFrom(Deck deck, List<int>[] st, Dictionary<long, int> dist)
    {
        var flat = new Flat(deck);
        int left = Far(st);
        List<Mv> path = [];
        for (; left > 0; left--)
        {
            // Takes the first move in the order of Moves that comes one nearer: from 5 the path
            // runs through 4, 3, 2 and 1 to 0. A position missing from the table reads as -1 and
            // never matches.
            if (Moves(deck, st).FindAll(move => Far(Apply(st, move)) == left - 1) is not [var best, ..])
                return null;
            path.Add(best);
            st = Apply(st, best);
        }
        return left < 0 ? null : path;

        int Far(List<int>[] position) => dist.GetValueOrDefault(flat.KeyOf(position), -1);
    }

    /// <summary>
    /// The start must have a way to a win, or PathFrom gives null here; Generate ensures it by
    /// refusing a negative min. With dist filled, DistOf needn't search again.
    /// </summary>
    public static Deck Finish(Deck deck, Analysis analysis, int attempt)
    {
        (deck.dist, deck.attempt) = (Task.FromResult(analysis.dist), attempt);
        deck.solution = [.. PathFrom(deck, deck.StartState(), analysis.dist)!];
        return deck;
    }

    /// <param name="budgetMs">Above 0, the nearest miss is taken when this time or the tries have run out.</param>
    public static Deck? Generate(int tier, long seed, Spec? spec, int tries, int budgetMs)
    {
        spec ??= SPECS[tier];
        var rng = new Rng(seed * 2654435761.0 + tier * 97 + 13.0);
        var watch = budgetMs >= 1 ? Stopwatch.StartNew() : null;
        (Deck Deck, Analysis Found, int Score)? best = null;
        int attempt = 0;
        // Time ends the loop only once there is a best to fall back on; without a budget best
        // stays null, so watch is never read then.
        for (; attempt < tries && (best == null || watch!.ElapsedMilliseconds <= budgetMs); attempt++)
        {
            if (Deal(tier, seed, spec, rng) is not { } deck)
                continue;
            // With half the budget gone and nothing in hand, boards that are too short are
            // searched to the end as well, so that they can be scored.
            bool anyWillDo = best == null && watch?.ElapsedMilliseconds > budgetMs / 2;
            var found = Analyse(deck, deck.StartState(), MostPositions, anyWillDo ? 0 : spec.minLo);
            if (found.early || !found.complete || found.min < 0)
                continue;
            int miss = Math.Max(0, Math.Max(spec.minLo - found.min, found.min - spec.minHi));
            // Lower is better. Each move outside minLo to minHi costs 10, more than both other
            // faults together: with 14 to 18 asked for, a min of 20 scores at least 20.
            int score = 10 * miss + (spec.trap && found.trapMoves == 0 ? 5 : 0) + (found.deadShare < spec.dead ? 1 : 0);
            if (score == 0)
                return Finish(deck, found, attempt);
            // Comparing with a null best gives false, so the first candidate is taken; a tie keeps
            // the earlier one.
            if (watch != null && !(score >= best?.Score))
                best = (deck, found, score);
        }
        best?.Deck.near = true;
        return best is var (nearest, analysis, _) ? Finish(nearest, analysis, attempt) : null;
    }

    /// <summary>Fills every row at random; null when the tray overflows or a holder is already of one type.</summary>
    static Deck? Deal(int tier, long seed, Spec spec, Rng rng)
    {
        var holders = spec.holders;
        Kind[] types = [.. holders.Select(holder => new Kind(holder.size, holder.cap))];
        for (int spare = 0; spare < spec.spare; spare++)
        {
            int type = rng.Below(types.Length);
            types[type] = types[type] with { count = types[type].count + 1 };
        }

        List<int>[] lists = [.. Enumerable.Range(0, 2 * holders.Length + 1).Select(_ => new List<int>())];
        for (int size = 0; size < SZ_NAME.Length; size++)
        {
            int[] ofSize = [.. Enumerable.Range(0, holders.Length).Where(h => holders[h].size == size)];
            int[] bag = rng.Shuffled(ofSize.SelectMany(type => Enumerable.Repeat(type, types[type].count)));
            // A holder of 3 rows gives lists 2h, 2h + 1, 2h. A size has at least as many batteries
            // as rows, so the rows all fill and the spares go to the tray.
            int[] rows = [.. ofSize.SelectMany(h => Enumerable.Range(0, holders[h].cap).Select(row => 2 * h + SpringSide(row)))];
            foreach ((int i, int type) in bag.Index())
                (i < rows.Length ? lists[rows[i]] : lists[^1]).Add(2 * type + (rng.Next() < 0.5 ? 0 : 1));
        }
        bool fair = lists[^1].Count <= spec.tray && !Enumerable.Range(0, holders.Length).Any(h => OneType(InHolder(lists, h)));
        return fair ? new(tier, seed, spec.tray, holders, types, [.. lists.Select(list => list.ToArray())]) : null;
    }

    /// <summary>Backwards from the wins, breadth first.</summary>
    static int[] Distances(bool[] won, List<(int From, int To)> moves)
    {
        // The moves into each position, as a chain through their indices.
        int[] lastInto = [.. won.Select(_ => -1)], earlier = new int[moves.Count];
        // Moves 0 and 3 into position 2 leave lastInto[2] at 3, earlier[3] at 0 and earlier[0] at
        // -1, which ends the chain.
        for (int move = 0; move < moves.Count; move++)
            (earlier[move], lastInto[moves[move].To]) = (lastInto[moves[move].To], move);

        int[] far = [.. won.Select(win => win ? 0 : -1)];
        var open = new Queue<int>(Enumerable.Range(0, won.Length).Where(position => won[position]));
        while (open.TryDequeue(out int position))
        {
            for (int move = lastInto[position]; move >= 0; move = earlier[move])
            {
                if (far[moves[move].From] >= 0)
                    continue;
                far[moves[move].From] = far[position] + 1;
                open.Enqueue(moves[move].From);
            }
        }
        return far;
    }
}
