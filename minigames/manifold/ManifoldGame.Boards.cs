/*
 * Turns rows of a JSON table into Def boards and picks the board that a job plays. BOARDS is built
 * from the table's path and Read, which fills a Def from a row and then adds the texts that follow
 * from its kind. RowOf goes the other way, so the two must agree on the position of each column
 * and on the names of flags and lists. PickBoard chooses a number by override, teaching job or
 * tier, and Describe puts that choice into words.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.MiniGames.Manifold;

// The table of boards, their texts, and which of them a job plays.
public sealed partial class ManifoldGame
{
    public const string TablePath = "boards/manifold.json";

    public static readonly BoardTable<Def> BOARDS = new(TablePath, Read);

    /// <summary>The boards that have shown their "new" card since the program started.</summary>
    static readonly HashSet<int> SeenNew = [];

    /// <summary>
    /// SeenNew, quiet and ShowJobStrip are static and so outlive a single game object; clearing
    /// them when the app stops keeps one run from leaking into the next within the same process.
    /// </summary>
    static ManifoldGame() => App.Stopped += () =>
    {
        SeenNew.Clear();
        (quiet, ShowJobStrip) = (false, false);
    };

    public static int BoardCount => BOARDS.Count;

    /// <summary>
    /// Callers count tiers from 0 and the table counts them from 1, so tier 0 finds the rows that
    /// say 1. TierOfBoard takes the 1 off again.
    /// </summary>
    public static int[] BoardsOf(int tier) => BOARDS.NumbersOf(board => board.tier == tier + 1);

    public static int[] BoardsOfTier(int tier) => BoardsOf(tier);

    public static int TierOfBoard(int no) => BOARDS.Numbered(no).tier - 1;

    public static (string Vi, string En) JobOf(int no) => BOARDS.Numbered(no).job;

    public static int PickBoard(int job, int variant)
    {
        // A board number above 0 overrides job and tier, and is capped at the last board: with 30
        // boards, 99 plays board 30.
        if (MiniGames.Board > 0)
            return Math.Min(MiniGames.Board, BoardCount);
        if (job == Tiers.TEACH)
            return 1;
        // Of MiniGames.Tier only a value at or above Tiers.MAX counts here; below that the tier
        // comes from the job and variant.
        return Tiers.Dealt(BoardsOf(MiniGames.Tier >= Tiers.MAX ? Tiers.MAX : Tiers.Asked(job, variant)), job, variant);
    }

    /// <summary>
    /// Looks at variant 0 only, so another variant of the same job may play a different board than
    /// the text says.
    /// </summary>
    public static string Describe(int job)
    {
        var board = BOARDS.Numbered(PickBoard(job, 0));
        return $"{(board.isNew ? "MỚI · " : "")}{board.note} · {board.job.Vi}";
    }

    /// <summary>A board as the table's file holds it. The texts that follow from its kind aren't stored.</summary>
    public static object[] RowOf(Def board)
    {
        (string Name, bool On)[] flags = [("new", board.isNew), ("first", board.first), ("mark", board.mark), ("slow", board.slow)];
        (string Name, int[] Values)[] lists =
        [
            ("keys", board.keys), ("order", board.order), ("slot", board.slot),
            ("code", board.code), ("admin", board.admin), ("start", board.start),
        ];
        // Empty lists are left out of the row; Read turns a missing name back into an empty array.
        var numbers = lists.Where(list => list.Values is not []).ToDictionary(list => list.Name, list => (object)list.Values);
        if (board.lines is not [])
            numbers["lines"] = board.lines.Select(line => new object[] { line.Number, line.Through });
        // The flags share one column, parted by spaces: a new, slow board gives "new slow", and
        // one with no flags gives an empty text.
        string set = string.Join(' ', flags.Where(flag => flag.On).Select(flag => flag.Name));
        return [board.no, board.tier, $"{board.dev}", $"{board.kind}", set, numbers, board.job.Vi, board.job.En, board.note];
    }

    /// <summary>
    /// Columns 0 to 8 are number, tier, device, kind, flags, number lists, the job in two
    /// languages, and the note. An unknown device or kind makes Enum.Parse throw.
    /// </summary>
    static Def Read(JToken[] row)
    {
        string[] flags = ((string)row[4]!).Split(' ');
        var board = new Def
        {
            no = (int)row[0],
            tier = (int)row[1],
            dev = Enum.Parse<Dev>((string)row[2]!),
            kind = Enum.Parse<Kind>((string)row[3]!),
            isNew = flags.Contains("new"),
            first = flags.Contains("first"),
            mark = flags.Contains("mark"),
            slow = flags.Contains("slow"),
            keys = Numbers(row[5]["keys"]),
            order = Numbers(row[5]["order"]),
            slot = Numbers(row[5]["slot"]),
            code = Numbers(row[5]["code"]),
            admin = Numbers(row[5]["admin"]),
            start = Numbers(row[5]["start"]),
            lines = [.. row[5]["lines"]?.Select(line => (Numbers(line[0]), (bool)line[1]!)) ?? []],
            job = ((string)row[6]!, (string)row[7]!),
            note = (string)row[8]!,
        };
        // These four are set after the initializer because they read fields it has filled. The
        // stuck count matters to call logs alone: an order of 2, 5, 7 gives 3, and other kinds get
        // 0.
        board.stuck = board.kind == Kind.Log ? board.order.Length : 0;
        board.pill = PillOf(board);
        board.newLine = board.isNew ? NewLineOf(NewKey(board)) : null;
        board.goalLine = board.kind == Kind.Jam ? ("Kéo số chấm đỏ tới móc chặn", "Drag red-dot numbers to the stop") : null;
        return board;

        // A null list becomes an empty array, so the rest of the code can take lengths without a
        // null check.
        static int[] Numbers(JToken? list) => [.. list?.Select(number => (int)number) ?? []];
    }

    /// <summary>
    /// The arms are tried from the top, so a suitcase of kind Feel gets the wheel text even when it
    /// is slow; the plain Feel arm must stay below both guarded ones.
    /// </summary>
    static (string Vi, string En) PillOf(Def board) => board.kind switch
    {
        Kind.Jam => ("[KÉO] số kẹt, nhỏ trước", "[DRAG] stuck ones, smallest first"),
        Kind.Call => ("[KÉO] số trên phiếu", "[DIAL] the ticket number"),
        Kind.Log => ("[TÌM] số kẹt theo phiếu", "[FIND] stuck ones on the ticket"),
        Kind.Set => ("[CÀI] mã theo phiếu", "[SET] the ticket code"),
        Kind.Card => ("[VẶN] phải-trái-phải", "[TURN] right-left-right"),
        Kind.Feel when board.dev == Dev.Vali => ("[KÉO] bánh số lên xuống tới khi nghe tách", "[DRAG] a wheel up or down until it clicks"),
        Kind.Feel when board.slow => ("[VẶN] chậm, nghe khựng", "[TURN] slowly, hear the catch"),
        Kind.Feel => ("[VẶN] chậm, tìm khựng", "[TURN] slowly, feel the catch"),
        _ => ("[BẤM] nhỏ → lớn", "[TAP] small → large"),
    };

    /// <summary>
    /// A tag without a line here gives null, which leaves newLine empty just as on a board that
    /// isn't new.
    /// </summary>
    static (string Vi, string En)? NewLineOf(string? tag) => tag switch
    {
        "keypad" => ("Bấm từ số nhỏ tới lớn", "Tap from smallest to largest"),
        "call" => ("Kéo từng số trên phiếu", "Dial each number on the ticket"),
        "lock" => ("Mã chủ dán dưới nắp pin", "Admin code: under the battery lid"),
        "suitcase" => ("Thử từng bánh: đúng số sẽ kêu tách", "Try each wheel: the correct digit clicks"),
        "safe" => ("Vặn: phải, trái, phải", "Turn: right, left, right"),
        "oldsafe" => ("Vặn chậm: khựng là đúng số", "Turn slowly: a catch is a number"),
        _ => null,
    };
}
