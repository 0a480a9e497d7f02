/*
 * Builds a row for each board number in Jobs. The job gives the device, kind and labels; the
 * numbers come from HandMade or are drawn from a generator seeded with the board number, until
 * FaultsOf and Worthwhile accept them. Filled joins both and derives the key order, the stuck
 * count and the note. Make sorts the boards and writes them with the result of VerifyBoards. No
 * board depends on another's draws, but adding, removing or reordering random calls changes the
 * boards that are drawn.
 */
using static Velmora.MiniGames.Manifold.ManifoldGame;

namespace Workshop.Manifold;

/// <summary>Makes the number locks' table. A board's job fixes its kind; its numbers are drawn until they pass the check.</summary>
public static class ManifoldTable
{
    /// <summary>
    /// Make builds a board for each number it meets here, so a number may stand in one job only;
    /// twice would give two rows. The Def is a template that Made copies with its own number and
    /// tier.
    /// </summary>
    static readonly (Def Kind, int[] Boards)[] Jobs =
    [
        Job(Dev.Phone, Kind.Jam, "Đĩa quay bị kẹt", "Jammed dial", [1]),
        Job(Dev.Phone, Kind.Call, "Gọi thử sau khi sửa", "Test call after repair", [2]),
        Job(Dev.Pad, Kind.Look, "Thử phím mới thay", "Test the new keypad",
            [3, 14, 26, 39, 51, 64, 75, 85, 96, 107, 115, 125, 135, 145, 155]),
        Job(Dev.Pad, Kind.Look, "Kiểm tra bàn phím", "Check the keypad", [19, 31, 44, 56, 68, 79, 90, 101, 111, 118, 128, 138, 148, 158]),
        Job(Dev.Pad, Kind.Look, "Thử phím sau khi sửa", "Test keys after repair",
            [24, 36, 49, 61, 72, 83, 92, 103, 121, 131, 141, 151, 161]),
        Job(Dev.Lock, Kind.Set, "Cài mã mới cho cửa", "Set a new door code", [4]),
        Job(Dev.Lock, Kind.Set, "Cài mã 6 số cho cửa", "Set a 6-digit door code", [10, 16, 28, 41, 53]),
        Job(Dev.Lock, Kind.Set, "Đổi mã khóa cửa", "Change the door code", [22, 34, 47, 59]),
        Job(Dev.Vali, Kind.Feel, "Vali quên mã", "Case code forgotten", [5]),
        Job(Dev.Vali, Kind.Feel, "Vali 4 số quên mã", "4-digit case forgotten", [9, 17, 29, 42, 54]),
        Job(Dev.Vali, Kind.Feel, "Cặp số quên mã", "Briefcase code forgotten", [23, 35, 48, 60]),
        Job(Dev.Phone, Kind.Log, "Đĩa quay kẹt vài số", "Dial sticks on some numbers",
            [6, 18, 37, 55, 67, 80, 95, 108, 116, 129, 142, 153]),
        Job(Dev.Phone, Kind.Log, "Máy gọi chập chờn", "Calls come and go", [8, 13, 32, 50, 63, 78, 91, 106, 113, 126, 139, 152]),
        Job(Dev.Phone, Kind.Log, "Khách gọi không được", "Customer’s calls fail", [20, 38, 57, 69, 84, 97, 112, 119, 132, 143, 156]),
        Job(Dev.Phone, Kind.Log, "Điện thoại bàn kẹt số", "Desk phone sticks", [25, 43, 62, 73, 86, 100, 122, 133, 146, 159]),
        Job(Dev.Phone, Kind.Log, "Gọi lúc được lúc không", "Some calls fail", [30, 45, 74, 89, 102, 123, 136, 149, 162]),
        Job(Dev.Safe, Kind.Card, "Bảo dưỡng két", "Safe service", [7, 15, 27, 40, 52]),
        Job(Dev.Safe, Kind.Card, "Thử két sau khi sửa", "Test the safe after repair", [21, 33, 46, 58]),
        Job(Dev.Safe, Kind.Feel, "Két quên mã", "Safe code forgotten", [11, 65, 70, 76, 81, 87, 93, 98, 104, 109], mark: true),
        Job(Dev.Safe, Kind.Feel, "Két cũ quên mã", "Old safe, code lost", [12, 114, 120, 127, 134, 140, 147, 154, 160], slow: true),
        Job(Dev.Safe, Kind.Feel, "Két sắt cũ của ông", "Grandpa’s old safe", [117, 124, 130, 137, 144, 150, 157], slow: true),
        Job(Dev.Safe, Kind.Feel, "Két văn phòng quên mã", "Office safe, code lost", [66, 71, 77, 82, 88, 94, 99, 105, 110]),
    ];

    /// <summary>Only their numbers.</summary>
    static readonly Dictionary<int, Def> HandMade = new()
    {
        [1] = new() { order = [3, 7, 9] },
        [2] = new() { code = [6, 7, 3, 0] },
        [3] = new() { keys = [4, 14, 40, 5, 15, 50, 98, 81, 78], slot = [5, 4, 3, 1, 6, 7, 2, 8, 0] },
        [4] = new() { code = [7, 9, 4, 1], admin = [9, 3, 7, 9] },
        [5] = new() { code = [8, 5, 8], start = [5, 9, 2] },
        [6] = new() { order = [5, 8], lines = Calls("602+ 502 268") },
        [7] = new() { code = [39, 17, 30] },
        [8] = new() { order = [1, 3], lines = Calls("5678+ 3528 5817 8390") },
        [9] = new() { code = [6, 4, 4, 8], start = [2, 7, 7, 2] },
        [10] = new() { code = [0, 1, 1, 4, 4, 6], admin = [6, 1, 8, 7, 8, 3] },
        [11] = new() { code = [14, 4, 21] },
        [12] = new() { code = [31, 55, 34] },
        [13] = new() { order = [0, 3], lines = Calls("639 1809 7395 891+") },
        [14] = new() { keys = [16, 156, 566, 111, 515, 655, 166, 65, 66], slot = [5, 0, 2, 8, 4, 1, 6, 7, 3] },
        [39] = new() { keys = [666, 11, 110, 106, 66, 600, 606, 161, 0, 10, 60, 100], slot = [6, 10, 11, 1, 5, 2, 9, 0, 7, 3, 4, 8] },
        [63] = new() { order = [0, 3, 6], lines = Calls("9347 2479+ 087 1405 269") },
        [64] = new() { keys = [700, 110, 17, 117, 707, 170, 777, 100, 71, 10, 171, 771], slot = [7, 1, 0, 4, 5, 6, 9, 10, 3, 11, 8, 2] },
        [65] = new() { code = [38, 2, 40] },
        [66] = new() { code = [37, 50, 39] },
        [91] = new() { order = [5, 7], lines = Calls("495 0135 4718 716 134+") },
        [113] = new() { order = [2, 4, 7, 9], lines = Calls("0869 2680 860+ 8617 0637 684") },
        [114] = new() { code = [49, 0, 44] },
        [115] = new()
        {
            keys = [55, 99, 950, 595, 900, 905, 999, 90, 959, 509, 505, 955, 559, 50, 909, 990],
            slot = [3, 5, 6, 13, 14, 1, 12, 11, 0, 10, 2, 4, 8, 9, 15, 7],
        },
        [129] = new() { order = [3, 4, 7], lines = Calls("517 6072 8032 490 820+ 254") },
        [162] = new() { order = [1, 2, 7], lines = Calls("081 3519 934+ 6329 794 0892") },
    };

    /// <summary>The boards that bring a rule.</summary>
    static readonly int[] New = [2, 3, 4, 5, 7, 11];

    /// <summary>
    /// Filled looks here before it asks NoteFor. Boards 4 and 5 need their entries, because
    /// NoteFor's texts for their devices speak of six and four digits, and these have four and
    /// three.
    /// </summary>
    static readonly Dictionary<int, string> OwnNotes = new()
    {
        [1] = "đĩa quay bị kẹt",
        [2] = "gọi thử",
        [3] = "bàn phím mới",
        [4] = "cài mã khóa cửa",
        [5] = "vali quên mã",
        [6] = "đĩa kẹt · phiếu gọi",
        [8] = "đĩa kẹt · ghép phiếu",
        [11] = "két quên mã",
        [12] = "két cũ · không dấu",
    };

    /// <summary>Digits that are easily taken for one another.</summary>
    static readonly string[] LookAlikes = ["689", "147", "038", "256", "069", "358", "127", "089", "235", "568", "017", "389", "049"];

    public static void Make(string file)
    {
        List<Def> table = [.. Jobs.SelectMany(job => job.Boards.Select(no => Made(job.Kind, no))).OrderBy(board => board.no)];
        BoardTables.Write(file, table.Select(RowOf), VerifyBoards(table));
    }

    static (Def, int[]) Job(Dev dev, Kind kind, string vi, string en, int[] boards, bool mark = false, bool slow = false) =>
        (new() { dev = dev, kind = kind, job = (vi, en), mark = mark, slow = slow }, boards);

    /// <summary>A plus marks the call that got through.</summary>
    static (int[], bool)[] Calls(string calls) =>
        [.. calls.Split(' ').Select(call => (call.TrimEnd('+').Select(digit => digit - '0').ToArray(), call.EndsWith('+')))];

    /// <summary>
    /// Hand-made numbers are returned without the checks in the loop; they meet VerifyBoards when
    /// Make passes it the whole table.
    /// </summary>
    static Def Made(Def kind, int no)
    {
        // The first matching arm wins, so 11 and 12 must stand before the range that holds them:
        // 10 and 13 get tier 3, 11 and 12 get tier 4. Drawn takes its counts of keys and calls
        // from the tier, so moving a bound also changes drawn boards.
        int tier = no switch { 1 => 0, <= 3 => 1, <= 6 => 2, 11 or 12 => 4, <= 62 => 3, <= 112 => 4, _ => 5 };
        var blank = kind with { no = no, tier = tier, isNew = New.Contains(no), first = no == 1 || New.Contains(no) };
        if (HandMade.TryGetValue(no, out var numbers))
            return Filled(blank, numbers);

        // The generator is made once, before the loop: a rejected draw is followed by new numbers.
        // Made inside, it would repeat the same rejected draw for ever.
        var random = new Random(no);
        // Only a board that passes ends the loop, so a stricter rule must leave draws that can
        // meet it.
        while (true)
        {
            var board = Filled(blank, Drawn(blank, random));
            if (!FaultsOf(board).Any() && Worthwhile(board))
                return board;
        }
    }

    static Def Filled(Def blank, Def numbers)
    {
        // A keypad's order lists the positions of its keys by rising number: board 3, with 4, 14,
        // 40, 5, 15, 50, 98, 81, 78, gets 0, 3, 1, 4, 2, 5, 8, 7, 6. For a call log the order
        // holds the stuck digits, and their number becomes stuck.
        var board = blank with
        {
            keys = blank.dev == Dev.Lock ? [1, 2, 3, 4, 5, 6, 7, 8, 9, 0] : numbers.keys,
            order = blank.dev == Dev.Pad ? [.. numbers.keys.Index().OrderBy(key => key.Item).Select(key => key.Index)] : numbers.order,
            slot = numbers.slot,
            code = numbers.code,
            admin = numbers.admin,
            start = numbers.start,
            lines = numbers.lines,
            stuck = blank.kind == Kind.Log ? numbers.order.Length : 0,
        };
        // The note comes last, because NoteFor counts the keys, lines and stuck digits that were
        // just filled in.
        return board with { note = OwnNotes.GetValueOrDefault(board.no) ?? NoteFor(board) };
    }

    static string NoteFor(Def board) => board.dev switch
    {
        Dev.Pad => $"bàn phím {board.keys.Length} số",
        Dev.Phone => $"đĩa kẹt · {board.lines.Length} dòng · kẹt {board.stuck}",
        Dev.Lock => "cài mã 6 số",
        Dev.Vali => "vali 4 số",
        _ when board.kind == Kind.Card => "bảo dưỡng két",
        _ => board.mark ? "két quên mã · có dấu" : board.slow ? "két cũ · vặn chậm" : "két quên mã · không dấu",
    };

    static Def Drawn(Def blank, Random random)
    {
        // Board 26 gets 9 keys, 44 gets 12 and 118 gets 16. Board 18 has tier 3, so 4 calls with 2
        // stuck digits; board 116 has tier 5, so 6 calls with 4. Calls must outnumber stuck
        // digits, or CallLog can't give each its failed call.
        return blank.dev switch
        {
            Dev.Pad => Keypad(blank.tier switch { 3 when blank.no < 39 => 9, 5 => 16, _ => 12 }, blank.no, random),
            Dev.Phone => CallLog(blank.tier + 1, blank.no switch { <= 62 => 2, <= 89 => 3, <= 112 => 2, <= 126 => 4, _ => 3 }, random),
            Dev.Lock => new() { code = Any(6, 10), admin = Any(6, 10) },
            Dev.Vali => new() { code = Any(4, 10), start = Any(4, 10) },
            _ => new() { code = Any(3, 60) },
        };

        // The upper bound is left out and repeats may occur: Any(3, 60) gives three numbers from 0
        // to 59.
        int[] Any(int count, int below) => [.. Enumerable.Range(0, count).Select(_ => random.Next(below))];
    }

    static Def Keypad(int count, int no, Random random)
    {
        // Board 19 takes entry 19 % 13 = 6, "127". Three digits without a zero make 39 numbers
        // below 1000, with a zero 27, enough for 16 different keys; two digits would make 14 at
        // most.
        string digits = LookAlikes[no % LookAlikes.Length];
        int[] numbers = Shuffled(Enumerable.Range(0, 1000).Where(number => $"{number}".All(digits.Contains)), random);
        return new() { keys = numbers[..count], slot = Shuffled(Enumerable.Range(0, count), random) };
    }

    /// <summary>Each failed call has a stuck digit, among others that are mostly cleared by the call that got through.</summary>
    static Def CallLog(int calls, int stuck, Random random)
    {
        int[] digits = Shuffled(Enumerable.Range(0, 10), random);
        // Both are cut from opposite ends of one shuffled row of ten. With at most 4 stuck and 4
        // in the call that got through, they can't overlap, so that call never holds a stuck
        // digit.
        int[] sticking = digits[..stuck], through = digits[^random.Next(3, 5)..];
        List<(int[], bool)> lines = [(through, true)];
        while (lines.Count < calls)
        {
            // The count starts at 1 for the call that got through, and the remainder deals the
            // stuck digits in turn: 3 stuck digits in 5 calls give places 1, 2, 0, 1.
            HashSet<int> number = [sticking[lines.Count % stuck]];
            // The length, 3 or 4, is drawn once; the set ignores repeats, so the loop draws on
            // until it has that many different digits.
            for (int length = random.Next(3, 5); number.Count < length;)
                number.Add(random.Next(2) == 0 ? through[random.Next(through.Length)] : random.Next(10));
            lines.Add((Shuffled(number, random), false));
        }
        // Shuffling keeps the call that got through from always being the first line.
        return new() { order = [.. sticking.Order()], lines = Shuffled(lines, random) };
    }

    /// <summary>No call is another's digits again, and two leave more than one digit in doubt, so that calls must be compared.</summary>
    static bool Worthwhile(Def board)
    {
        if (board.kind != Kind.Log)
            return true;
        int[] cleared = board.lines.Single(line => line.Through).Number;
        // Sorting the digits makes 5817 and 1758 the same call. The lines of board 63 would pass:
        // after 2479 got through, 087 leaves 0 and 8 in doubt, and 1405 leaves 1, 0 and 5.
        return board.lines.DistinctBy(line => string.Concat(line.Number.Order())).Count() == board.lines.Length
            && board.lines.Count(line => line.Number.Except(cleared).Count() > 1) >= 2;
    }

    static T[] Shuffled<T>(IEnumerable<T> things, Random random)
    {
        // Random.Shuffle works in place, so a copy is shuffled and the caller's things keep their
        // order.
        T[] order = [.. things];
        random.Shuffle(order);
        return order;
    }
}
