/*
 * Checks a table of boards and reports what is wrong as texts, an empty list meaning that it
 * passed. VerifyBoards walks the table, collects the faults of each board from FaultsOf, and adds
 * those that show only across the table: a wrong number or a repeated puzzle. FaultsOf picks a set
 * of rules by device and yields the text of those that don't hold. For call logs it also has
 * AnswersOf try out the possible sets of stuck digits, to prove that the log has a single
 * solution.
 */
namespace Velmora.MiniGames.Manifold;

// The rules that every board of the table obeys. The game never runs this.
public sealed partial class ManifoldGame
{
    /// <summary>
    /// Without an argument it checks BOARDS itself; another list can be passed to check it before
    /// it becomes the table.
    /// </summary>
    public static List<string> VerifyBoards(IReadOnlyList<Def>? table = null)
    {
        List<string> faults = [];
        Dictionary<string, int> seen = [];
        foreach ((int index, var board) in (table ?? BOARDS).Index())
        {
            List<string> own = [.. FaultsOf(board)];
            // Boards are numbered from 1 without gaps, in the order of the table, because
            // PickBoard and its callers use the number as the key.
            if (board.no != index + 1)
                own.Add($"numbered {board.no}");
            // TryAdd keeps the first holder of a likeness, so a third copy is also reported
            // against the first board and not against the second.
            if (!seen.TryAdd(Likeness(board), index + 1))
                own.Add($"the same as board {seen[Likeness(board)]}");
            faults.AddRange(own.Select(fault => $"manifold {index + 1}: {fault}"));
        }
        return faults;
    }

    /// <summary>
    /// The whole array of rules is worked out before any is filtered, so a failed rule doesn't
    /// shield the ones after it: every condition must bear data that breaks the others.
    /// </summary>
    public static IEnumerable<string> FaultsOf(Def board)
    {
        (int[] keys, int[] order, int[] code) = (board.keys, board.order, board.code);
        // Indexes of the keys, not their numbers. For keys 30, 5, 12 the order must be 1, 2, 0,
        // and the slots 2, 0, 1 would lay the keys out sorted, which is refused because it gives
        // the puzzle away.
        int[] places = [.. Enumerable.Range(0, keys.Length)];
        (bool Holds, string Fault)[] rules = board.dev switch
        {
            Dev.Pad =>
            [
                (keys.Length == (board.tier switch { 5 => 16, 4 => 12, 3 when keys.Length > 9 => 12, _ => 9 }), $"{keys.Length} keys"),
                (Different(keys) && Within(keys, 1000), "keys alike or too long"),
                (board.tier < 3 || string.Concat(keys).Distinct().Count() == 3, "not written with three digits"),
                (order.SequenceEqual(places.OrderBy(key => keys[key])), "the order isn't from small to large"),
                (board.slot.Order().SequenceEqual(places), "not one key a place"),
                (!board.slot.SequenceEqual(places.Select(key => Array.IndexOf(order, key))), "the keys lie sorted"),
            ],
            Dev.Phone when board.kind == Kind.Call => [(code is not [] && Within(code, 10), "no number to dial")],
            Dev.Phone when board.kind == Kind.Jam => [(order is not [] && Within(order, 10) && Rising(order), "stuck digits not rising")],
            Dev.Phone =>
            [
                (board.lines.Length == board.tier + 1, $"{board.lines.Length} calls"),
                (board.lines.All(line => line.Number.Length is 3 or 4 && Different(line.Number) && Within(line.Number, 10)), "a bad call"),
                (board.lines.Count(line => line.Through) == 1, "not one call got through"),
                (Rising(order) && board.stuck == order.Length, "stuck digits not rising or miscounted"),
                (AnswersOf(board.lines, board.stuck).SequenceEqual([DigitSet(order)]), "the log hasn't this one answer"),
            ],
            Dev.Lock =>
            [
                (keys is [1, 2, 3, 4, 5, 6, 7, 8, 9, 0], "not the ten keys"),
                (code.Length == (board.tier == 2 ? 4 : 6) && board.admin.Length == code.Length, "a code of the wrong length"),
                (Within([.. code, .. board.admin], 10), "a code that can't be typed"),
            ],
            Dev.Vali =>
            [
                (code.Length == board.tier + 1 && board.start.Length == code.Length, $"{code.Length} wheels"),
                (Within([.. code, .. board.start], 10), "a digit that no wheel has"),
                (code.Zip(board.start).All(pair => Apart(pair.First, pair.Second, 10) >= 2), "a wheel starts too near its digit"),
            ],
            _ =>
            [
                (code.Length == SafeNumbers && Within(code, DialNumbers), "not three numbers of the dial"),
                (code.Zip(code.Prepend(0)).All(pair => Apart(pair.First, pair.Second, DialNumbers) >= 5), "numbers too near"),
                (!(board.mark && board.slow), "both marking and slow"),
            ],
        };
        return rules.Where(rule => !rule.Holds).Select(rule => rule.Fault);

        static bool Different(int[] values) => values.Distinct().Count() == values.Length;
        static bool Within(int[] values, int count) => values.All(value => value >= 0 && value < count);
        // Strictly rising, since equal neighbours fail Different; an empty list passes, which is
        // why the jam rule asks for a non-empty order as well.
        static bool Rising(int[] values) => Different(values) && values.SequenceEqual(values.Order());
        // The distance the shorter way round, so 9 and 1 on a wheel of ten digits are 2 apart and
        // not 8. On a safe the first number is measured from 0.
        static int Apart(int a, int b, int round) => Math.Min(Wrap(a - b, round), Wrap(b - a, round));
    }

    /// <summary>Every set of so many stuck digits that explains a call log, a bit for each digit.</summary>
    static IEnumerable<int> AnswersOf((int[] Number, bool Through)[] lines, int stuck) => Enumerable.Range(0, 1 << 10)
        .Where(set => int.PopCount(set) == stuck && lines.All(line => (DigitSet(line.Number) & set) == 0 == line.Through));

    /// <summary>
    /// Digits 1 and 3 give bits 2 and 8, so 10. Order and repeats are lost, which lets AnswersOf
    /// test a call with one AND: it got through exactly when it shares no bit with the stuck set.
    /// Digits must be 0 to 9 to fall within the 1024 sets tried there.
    /// </summary>
    static int DigitSet(int[] digits) => digits.Aggregate(0, (set, digit) => set | 1 << digit);

    /// <summary>The same for boards that differ only in where their keys, calls or wheels start.</summary>
    static string Likeness(Def board) =>
        $"{board.dev} {Spaced(board.keys.Order())} / {Spaced(board.code)} / {Spaced(board.lines.Select(l => DigitSet(l.Number)).Order())}";
}
