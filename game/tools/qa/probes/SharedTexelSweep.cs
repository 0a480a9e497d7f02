/*
 * Opens levels one after another, asks each for its shared texel report and keeps the finds as
 * rows of a CSV table. Begin starts Run as a routine on a node of its own; MeasureCurrent does the
 * same for the open level at once, without a routine. The state is static, so callers follow a
 * sweep through Running, Status, Done and Rows. Both ways call KeepOthers before WriteCsv, because
 * the file is replaced whole and older rows of other levels survive only through "kept".
 */
using System.Collections;
using System.Text;

namespace Velmora.Tools;

/// <summary>
/// Measures job after job where two places on a part show the same piece of its dirt layer, so that wiping one cleans the other. The
/// table gathers the latest rows of every level over several sweeps.
/// </summary>
public sealed class SharedTexelSweep : Component
{
    /// <summary>
    /// The order must match Row.ToString, and the level must stay first, as KeepOthers reads it
    /// from there.
    /// </summary>
    const string Header =
        "level,key,part,name,layer,placed,shared,shared_pct,dusty,shared_dusty,shared_dusty_pct,dust_share_pct,repacked,no_repack,pairs";

    /// <summary>
    /// Measured on Clock.Real, for one level to come up.
    /// </summary>
    const double LongestStart = 40;

    /// <summary>
    /// Lines of the old table for levels outside this sweep, as raw text.
    /// </summary>
    static readonly List<string> kept = [];
    /// <summary>
    /// Run clears it as it starts, so an earlier Stop doesn't end the next sweep.
    /// </summary>
    static bool stop;

    /// <summary>
    /// Statics outlive a stopped game, so they are put back here. "kept" can wait, as KeepOthers
    /// empties it before use.
    /// </summary>
    static SharedTexelSweep() => App.Stopped += () =>
    {
        (Instance, Running, Status, Done, Total, Folder) = (null, false, "", 0, 0, null);
        Rows.Clear();
    };

    public static SharedTexelSweep? Instance { get; private set; }
    public static List<Row> Rows { get; } = [];
    public static bool Running { get; private set; }
    public static string Status { get; private set; } = "";
    /// <summary>
    /// Counts levels dealt with, also those that are no job or did not come up. Whether a level was
    /// measured shows in Rows.
    /// </summary>
    public static int Done { get; private set; }
    public static int Total { get; private set; }

    /// <summary>Where the table lies; without one, in the data folder.</summary>
    public static string? Folder { get; set; }

    /// <summary>
    /// Worked out at each use, so Folder has to be set before a sweep starts, or old rows are
    /// sought in another place than the new ones go.
    /// </summary>
    public static string CsvPath => Path.Join(Folder ?? Files.DataFolder, "shared_texels.csv");

    /// <param name="levels">Such as "3,5-7". What is no number is left out.</param>
    public static void Begin(string levels)
    {
        // Returns without a word when a sweep is running, no game is up or the list holds no
        // level.
        if (Running || GameFlow.Instance is not { } flow || JobList.Lenient(levels) is not { Count: > 0 } list)
            return;
        Instance ??= new Node("[SharedTexelSweep]").Add<SharedTexelSweep>();
        Rows.Clear();
        KeepOthers(list);
        Save.NoDisk = true;
        Instance.StartRoutine(Run(flow, list));
    }

    /// <summary>The sweep ends before its next level.</summary>
    public static void Stop() => stop = true;

    /// <summary>
    /// Done by the time it returns: Running stays false and Done and Total are untouched. A fault
    /// in the report reaches the caller, unlike in a sweep.
    /// </summary>
    public static void MeasureCurrent()
    {
        if (Running || GameFlow.Instance?.Level is not { } level)
            return;
        Rows.Clear();
        int number = GameLevelOf(level);
        KeepOthers([number]);
        Add(number, level);
        WriteCsv();
        Status = $"level {number}: {Rows.Count} part có bụi";
    }

    /// <summary>The bench's index of a level, or -1.</summary>
    public static int JobOf(GameFlow flow, int level)
    {
        if (level < 1 || level > GameLevels.Count)
            return -1;
        // In library order the job is found by key, so level 5 looks for the key at place 4;
        // otherwise level 5 is simply job 4. Without a match the default gives -1.
        return BenchGame.LibraryOrder
            ? Enumerable.Range(0, flow.game.JobTotal).FirstOrDefault(job => flow.game.KeyOf(job) == GameLevels.KeyAt(level - 1), -1)
            : level - 1;
    }

    /// <summary>
    /// The key's place decides, so a key at place 4 is level 5. A key that isn't listed falls back
    /// on the bench's own index, plus 1.
    /// </summary>
    public static int GameLevelOf(Level level) => (GameLevels.IndexOf(level.data?.key) is >= 0 and var at ? at : level.index) + 1;

    static IEnumerator Run(GameFlow flow, List<int> levels)
    {
        (Running, stop, Done, Total) = (true, false, 0, levels.Count);
        bool storyWasOff = flow.noIntro;
        flow.noIntro = true;
        Economy.MarkStorySeen("comic");
        if (flow.comic.Up)
            flow.comic.Skip();
        try
        {
            foreach (int level in levels)
            {
                if (stop)
                    break;
                Status = $"level {level} ({Done + 1}/{Total})";
                int job = JobOf(flow, level);
                if (job < 0)
                {
                    Log.Warn($"[shared] level {level}: not among the bench's jobs");
                    Done++;
                    continue;
                }
                flow.StartLevel(job);
                // The index is checked besides the phase, since the level before may still be up
                // and at work.
                for (double end = Clock.Real + LongestStart; Clock.Real < end && !(flow.Level is { phase: Phase.Work } up && up.index == job);)
                    yield return null;
                // Asks for the index alone, so a level that is open but not yet at work when the
                // time runs out is measured too.
                if (flow.Level is { } open && open.index == job)
                    Measure(level, open);
                else
                    Log.Warn($"[shared] level {level} did not come up");
                Done++;
                // Written after each level, so a sweep that breaks off leaves what it had.
                WriteCsv();
                yield return null;
            }
        }
        finally
        {
            // Runs after a stop or a fault as well. Running falls last, so whoever waits for it
            // finds the final Status.
            flow.noIntro = storyWasOff;
            Status = $"{(stop ? "dừng" : "xong")}: {Done}/{Total} level, {Rows.Count} part, CSV {CsvPath}";
            Log.Info("[shared] " + Status);
            Running = false;
        }
    }

    static void Measure(int number, Level level)
    {
        // A fault is logged here, so that one bad level doesn't end the sweep.
        try
        {
            Add(number, level);
        }
        catch (Exception fault)
        {
            Log.Error($"[shared] level {number} can't be measured", fault);
        }
    }

    static void Add(int number, Level level) =>
        Rows.AddRange(level.Cleaning.Audit.SharedTexelReport().Select(find => new Row(number, level.data?.key, find)));

    static void KeepOthers(ICollection<int> levels)
    {
        kept.Clear();
        try
        {
            // Skips the header. With levels 3 and 5 asked for, old lines of 3 and 5 go and those
            // of 4 stay; a line that doesn't start with a number is dropped.
            if (File.Exists(CsvPath))
                kept.AddRange(File.ReadLines(CsvPath).Skip(1).Where(IsOfAnother));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warn("[shared] CSV: " + fault.Message);
        }

        bool IsOfAnother(string line) => int.TryParse(line.Split(',')[0], out int level) && !levels.Contains(level);
    }

    static void WriteCsv()
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(CsvPath)!);
            // New rows come first, then the kept ones, so the table isn't sorted by level.
            IEnumerable<string> lines = [Header, .. Rows.Select(row => row.ToString()), .. kept];
            File.WriteAllText(CsvPath, string.Concat(lines.Select(line => line + "\n")), Encoding.UTF8);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // Rows keeps growing through a sweep, so the next successful write makes up for one
            // that failed.
            Log.Warn("[shared] CSV: " + fault.Message);
        }
    }

    /// <summary>A part's line in the table.</summary>
    public sealed record Row(int level, string? key, DirtAudit.SharedTexelFind f)
    {
        public override string ToString()
        {
            var m = f.m;
            // A pair with 30 of 120 shared texels reads 25%. With none shared it reads 0%, which
            // avoids a division by zero.
            string pairs = string.Join("; ", m.pairs.Select(pair => $"{pair.name} {(m.shared < 1 ? 0 : pair.count * 100f / m.shared):0}%"));
            return string.Join(
                ',', level, Quoted(key), Quoted(f.part), Quoted(f.partName), m.size, m.placed, m.shared, Percent(m.PlacedShare), m.dusty,
                m.sharedDusty, Percent(m.DustyShare), Percent(m.dustShare), m.repacked ? 1 : 0, Quoted(m.noRepack), Quoted(pairs));
        }

        static string Percent(float share) => $"{100 * share:0.0}";
        /// <summary>
        /// Commas may stay inside the quotes, but a double quote would end the field and becomes a
        /// single one. Null gives an empty pair of quotes.
        /// </summary>
        static string Quoted(string? text) => $"\"{text?.Replace('"', '\'')}\"";
    }
}
