namespace Velmora.MiniGames.PullCord;

// The ten levels that jobs play, and the table of those that a plan can ask for by number.
public sealed partial class PullCordGame
{
    /// <summary>Only the first two make the level; the others describe it without building it.</summary>
    public readonly record struct Row(int N, int Attempt, int Wire, int Obstacles, int Moving)
    {
        public static Row Of(Level level) => new(level.N, (int)level.Attempt, level.Wire, level.Obs.Count, level.Obs.Count(o => o.Moves));
    }

    public static readonly BoardTable<Row> MORE =
        new("boards/pullcord.json", row => new((int)row[0], (int)row[1], (int)row[2], (int)row[3], (int)row[4]));

    [Lasts(As.Cache)] static readonly Dictionary<int, Level> built = [];

    public static Row MoreOf(int b) => MORE.Numbered(b - BoardCount);

    public static Level BoardLevel(int b)
    {
        b = Math.Clamp(b, 1, BoardTotal);
        return built[b] =
            built.GetValueOrDefault(b) ?? (b <= BoardCount ? Level.BuildLevel(b, 0) : Level.BuildLevel(MoreOf(b).N, MoreOf(b).Attempt));
    }

    public static Level Generate(int tier, int seed)
    {
        long size = Math.Min(Math.Abs((long)seed), int.MaxValue);
        return Level.BuildLevel(BoardsOf(tier)[size % 2], size / 2 * 40);
    }

    public static string NoteOf(int b)
    {
        var row = b <= BoardCount ? Row.Of(BoardLevel(b)) : MoreOf(b);
        return $"màn {row.N} · {row.Obstacles} vật cản · {row.Moving} chạy · dây {row.Wire} mm";
    }
}
