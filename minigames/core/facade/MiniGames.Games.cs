/*
 * Registers the mini-games under string keys and answers questions about them by key. Kinds holds
 * a factory and the facts for each game; Keys, NewGames, NewKeys and ExtraKeys are filtered from
 * it once, when the class is initialised. Static fields are set in the order they are written, so
 * Kinds must stay above the lists, and NewGames above NewKeys. Make turns a key into a fresh game,
 * while the board lookups first check key and number through HasNewBoard and answer null when
 * either is unknown.
 */
using Velmora.MiniGames.Battery;
using Velmora.MiniGames.CurrentMaze;
using Velmora.MiniGames.LaserMirror;
using Velmora.MiniGames.LightBoard;
using Velmora.MiniGames.Manifold;
using Velmora.MiniGames.Paste;
using Velmora.MiniGames.PlugMatch;
using Velmora.MiniGames.PullCord;
using Velmora.MiniGames.Radio;
using Velmora.MiniGames.Rewire;
using Velmora.MiniGames.Rotate;
using Velmora.MiniGames.SafeLock;
using Velmora.MiniGames.Simon;
using Velmora.MiniGames.SlideCircuit;
using Velmora.MiniGames.Solder;
using Velmora.MiniGames.Tape;
using Velmora.MiniGames.Traces;
using Velmora.MiniGames.Untangle;

namespace Velmora.MiniGames;

public static partial class MiniGames
{
    /// <summary>The game that is played whenever a key has none of its own.</summary>
    public const string DefaultKey = "tape";

    /// <summary>Every game by its key, in the order of the developers' lists. Whatever else lists the games is made from this.</summary>
    public static readonly Dictionary<string, GameKind> Kinds = new()
    {
        ["tape"] = new(() => new TapeGame())
        {
            NameVi = "Dán cách điện",
            Turn = 2,
            PlanRules = TapeGame.PlanRules,
            Verify = TapeGame.VerifyBoards,
        },
        ["solder"] = new(() => new SolderGame())
        {
            NameVi = "Hàn một nét",
            Turn = 4,
            PlanRules = SolderGame.PlanRules,
            Verify = () => SolderGame.VerifyBoards(),
            Forget = () => SolderGame.SetSolderTaught(false),
        },
        ["traces"] = new(() => new TracesGame())
        {
            NameVi = "Nối mạch",
            Turn = 1,
            PlanRules = TracesGame.PlanRules,
            Verify = TracesGame.VerifyBoards,
        },
        ["rotate"] = new(() => new RotateGame())
        {
            NameVi = "Xoay mạch",
            Turn = 3,
            PlanRules = RotateGame.PlanRules,
            Verify = RotateGame.VerifyBoards,
        },
        ["rewire"] = new(() => new RewireGame())
        {
            NameVi = "Đấu lại dây",
            PlanRules = RewireGame.PlanRules,
            Verify = RewireGame.VerifyBoards,
        },
        ["radio"] = new(() => new RadioGame()) { NameVi = "Dò sóng", PlanRules = RadioGame.PlanRules },
        ["paste"] = new(() => new PasteGame()) { NameVi = "Tra keo tản nhiệt" },
        ["untangle"] = new(() => new UntangleGame()) { NameVi = "Gỡ rối dây", Verify = UntangleGame.Verify },
        ["simon"] = new(() => new SimonGame())
        {
            NameVi = "Khởi động lò",
            PlanRules = SimonGame.PlanRules,
            Verify = SimonGame.VerifyBoards,
        },
        ["manifold"] = new(() => new ManifoldGame())
        {
            NameVi = "Mở khóa số",
            PlanRules = ManifoldGame.PlanRules,
            Verify = () => ManifoldGame.VerifyBoards(),
        },
        ["plugmatch"] = Tiered<PlugMatchGame>(PlugMatchGame.NoteOf) with { NameVi = "Ghép phích màu", NameEn = "Plug match" },
        ["safelock"] = Tiered<SafeLockGame>(SafeLockGame.NoteOf) with { NameVi = "Mở khóa két", NameEn = "Crack the safe" },
        ["slidecircuit"] = Tiered<SlideCircuitGame>(SlideCircuitGame.NoteOf) with { NameVi = "Trượt mạch điện", NameEn = "Slide the circuit" },
        ["lightboard"] = Tiered<LightBoardGame>(LightBoardGame.NoteOf) with { NameVi = "Bật dàn đèn", NameEn = "Light every lamp" },
        ["battery"] = Tiered<BatteryGame>(BatteryGame.NoteOf) with { NameVi = "Lắp pin", NameEn = "Fit the batteries" },
        ["laser"] = Tiered<LaserMirrorGame>(LaserMirrorGame.NoteOf) with { NameVi = "Chỉnh gương laser", NameEn = "Laser mirrors" },
        ["currentmaze"] = Tiered<CurrentMazeGame>(CurrentMazeGame.NoteOf) with { NameVi = "Dẫn dòng điện", NameEn = "Guide the current" },
        ["pullcord"] = Tiered<PullCordGame>(PullCordGame.NoteOf) with { NameVi = "Kéo dây", NameEn = "Pull the cord" },
    };

    /// <summary>The core games. Repairs for which nothing else is given play them in turn.</summary>
    public static readonly string[] Keys =
        [.. Kinds.Where(game => game.Value.Turn > 0).OrderBy(game => game.Value.Turn).Select(game => game.Key)];

    /// <summary>
    /// A board total above 0 is what brings a game in here. Such an entry must set both names,
    /// since the ! only silences the compiler and a missing one would travel on as null.
    /// </summary>
    public static readonly (string Key, string Vi, string En)[] NewGames =
        [.. Kinds.Where(game => game.Value.BoardTotal > 0).Select(game => (game.Key, game.Value.NameVi!, game.Value.NameEn!))];

    /// <summary>
    /// Follows the order of NewGames, and so that of Kinds.
    /// </summary>
    public static readonly string[] NewKeys = [.. NewGames.Select(game => game.Key)];

    /// <summary>
    /// What the other two lists leave over: games with neither a turn nor a board total, such as
    /// "rewire" and "radio".
    /// </summary>
    public static readonly string[] ExtraKeys = [.. Kinds.Keys.Except(Keys).Except(NewKeys)];

    /// <summary>
    /// An unknown key gives a TapeGame instead of failing, but a null key throws in the dictionary
    /// lookup.
    /// </summary>
    public static MiniGame Make(string key) => (Kinds.GetValueOrDefault(key) ?? Kinds[DefaultKey]).Make();

    /// <summary>
    /// Find gives a tuple of nulls when no key matches, so the name of a core game such as "tape"
    /// comes back null.
    /// </summary>
    public static string? NewNameVi(string key) => Array.Find(NewGames, game => game.Key == key).Vi;

    /// <summary>
    /// 0 for a key outside NewKeys, which makes HasNewBoard refuse each number for it.
    /// </summary>
    public static int NewBoardTotal(string key) => NewKeys.Contains(key) ? Kinds.GetValueOrDefault(key)?.BoardTotal ?? 0 : 0;

    /// <summary>
    /// HasNewBoard runs first, so indexing Kinds can't throw here, even for an unknown key.
    /// </summary>
    public static int? NewBoardTier(string key, int b) => HasNewBoard(key, b) ? Kinds[key].TierOfBoard?.Invoke(b) : null;

    /// <summary>
    /// Null can mean that there is no such board or that the board has no note.
    /// </summary>
    public static string? NewBoardNote(string key, int b) => HasNewBoard(key, b) ? Kinds[key].NoteOf?.Invoke(b) : null;

    /// <summary>
    /// Builds the part that the tiered games share; each entry then adds its names using "with",
    /// which copies the record. The note lookup is passed in because a static method can't be
    /// called through T under these constraints.
    /// </summary>
    static GameKind Tiered<T>(Func<int, string?> noteOf) where T : TieredGame, new() => new(() => new T())
    {
        // Read from the base class, so these games all have the same total and the same split into
        // tiers.
        BoardTotal = TieredGame.BoardTotal,
        TierOfBoard = TieredGame.TierOfBoard,
        NoteOf = noteOf,
    };

    /// <summary>
    /// Boards count from 1 and the last is included: with a total of 30, 1 and 30 pass, 0 and 31
    /// don't.
    /// </summary>
    static bool HasNewBoard(string key, int b) => b >= 1 && b <= NewBoardTotal(key);

    /// <summary>
    /// Together the three lists cover the keys that Kinds had at initialisation. The match is
    /// exact, so "Tape" is not native though Make would still give a game for it.
    /// </summary>
    static bool IsNative([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] string? key) =>
        key != null && (Keys.Contains(key) || ExtraKeys.Contains(key) || NewKeys.Contains(key));
}
