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

    /// <summary>Every game by its key, one line each.</summary>
    public static readonly Dictionary<string, GameKind> Kinds = new()
    {
        ["solder"] = new(() => new SolderGame()) { Forget = () => SolderGame.SetSolderTaught(false) },
        ["tape"] = new(() => new TapeGame()),
        ["radio"] = new(() => new RadioGame()),
        ["rotate"] = new(() => new RotateGame()),
        ["rewire"] = new(() => new RewireGame()),
        ["simon"] = new(() => new SimonGame()),
        ["manifold"] = new(() => new ManifoldGame()),
        ["traces"] = new(() => new TracesGame()),
        ["untangle"] = new(() => new UntangleGame()),
        ["paste"] = new(() => new PasteGame()),
        ["currentmaze"] = Tiered(() => new CurrentMazeGame(), CurrentMazeGame.NoteOf),
        ["plugmatch"] = Tiered(() => new PlugMatchGame(), PlugMatchGame.NoteOf),
        ["pullcord"] = Tiered(() => new PullCordGame(), PullCordGame.NoteOf),
        ["battery"] = Tiered(() => new BatteryGame(), BatteryGame.NoteOf),
        ["safelock"] = Tiered(() => new SafeLockGame(), SafeLockGame.NoteOf),
        ["slidecircuit"] = Tiered(() => new SlideCircuitGame(), SlideCircuitGame.NoteOf),
        ["laser"] = Tiered(() => new LaserMirrorGame(), LaserMirrorGame.NoteOf),
        ["lightboard"] = Tiered(() => new LightBoardGame(), LightBoardGame.NoteOf),
    };

    /// <summary>The core games.</summary>
    public static readonly string[] Keys = ["traces", "tape", "rotate", "solder"];

    public static readonly string[] ExtraKeys = ["radio", "paste", "rewire", "simon", "manifold", "untangle"];

    public static readonly (string Key, string Vi, string En)[] NewGames =
    [
        ("plugmatch", "Ghép phích màu", "Plug match"),
        ("safelock", "Mở khóa két", "Crack the safe"),
        ("slidecircuit", "Trượt mạch điện", "Slide the circuit"),
        ("lightboard", "Bật dàn đèn", "Light every lamp"),
        ("battery", "Lắp pin", "Fit the batteries"),
        ("laser", "Chỉnh gương laser", "Laser mirrors"),
        ("currentmaze", "Dẫn dòng điện", "Guide the current"),
        ("pullcord", "Kéo dây", "Pull the cord"),
    ];

    public static readonly string[] NewKeys = [.. NewGames.Select(game => game.Key)];

    public static MiniGame Make(string key) => (Kinds.GetValueOrDefault(key) ?? Kinds[DefaultKey]).Make();

    public static string? NewNameVi(string key) => Array.Find(NewGames, game => game.Key == key).Vi;

    public static int NewBoardTotal(string key) => NewKeys.Contains(key) ? Kinds.GetValueOrDefault(key)?.BoardTotal ?? 0 : 0;

    public static int? NewBoardTier(string key, int b) => HasNewBoard(key, b) ? Kinds[key].TierOfBoard?.Invoke(b) : null;

    public static string? NewBoardNote(string key, int b) => HasNewBoard(key, b) ? Kinds[key].NoteOf?.Invoke(b) : null;

    static GameKind Tiered(Func<MiniGame> make, Func<int, string?> noteOf) =>
        new(make) { BoardTotal = TieredGame.BoardTotal, TierOfBoard = TieredGame.TierOfBoard, NoteOf = noteOf };

    static bool HasNewBoard(string key, int b) => b >= 1 && b <= NewBoardTotal(key);

    static bool IsNative([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] string? key) =>
        key != null && (Keys.Contains(key) || ExtraKeys.Contains(key) || NewKeys.Contains(key));
}
