/*
 * Sets up and steps one game in which lines are soldered pass by pass, and reports how far it has
 * come. Start loads a custom puzzle or a numbered board into the shared fields, then resets the
 * stroke, timers, effects and iron, so a change of board must come before those resets. Tick hands
 * the frame's time to each of them in turn. Progress and status both follow from Total and the
 * length of the stroke history.
 */
namespace Velmora.MiniGames.Solder;

/// <summary>Run the iron over every line in one stroke: double lines twice, diodes only with their arrow.</summary>
public sealed partial class SolderGame : MiniGame
{
    public const string TAUGHT_KEY = "mendry.solder.taught";

    /// <summary>
    /// Either this flag or the stored preference makes SolderTaught true. Once App.Stopped has
    /// cleared the flag, the preference alone decides.
    /// </summary>
    static bool _taughtNow;

    /// <summary>0 for a custom puzzle.</summary>
    int board;
    int tierP;
    bool teach;
    List<Pt> pts = [];
    List<Line> lines = [];
    List<int> sol = [];
    SolderGrid grid = new(0, 0, 100, 1, 1);
    readonly KeptText<int> status = new(left =>
        left == 1 ? L.T("Mini.Solder/One_Line_Left", "1 line left") : L.T("Mini.Solder/P0_Lines_Left", "{[p0]} lines left", left));

    static SolderGame() => App.Stopped += () => _taughtNow = false;

    /// <summary>The open request's limit. No rule reads it.</summary>
    public static int MaxLines => MiniGames.MaxSolderLines;

    public static bool SolderTaught => _taughtNow || Preferences.GetInt(TAUGHT_KEY) == 1;

    public override string Key => "solder";

    public override string Title => L.T("Mini.Solder/One_Stroke_Solder", "One-stroke solder");

    public override bool NoRestart => true;

    public override bool BoardHintBig => teach && !Won;

    /// <summary>Under the stand, or a word about the iron would lie on it.</summary>
    public override float? FlashY => Board.PANEL.Bottom - 26;

    public override string BoardStatus => Won ? L.T("Mini.Solder/All_Soldered", "all soldered") : status.For(Left);

    /// <summary>In passes: a double line counts twice.</summary>
    public int Total { get; private set; }

    public int DoneN => hist.Count;

    public int Left => Total - DoneN;

    public int BoardNo => board;

    public bool Teaching => teach;

    public (IReadOnlyList<Pt> pts, List<(int a, int b)> edges, IReadOnlyList<int> sol) Data =>
        (pts, lines.ConvertAll(line => (line.a, line.b)), sol);

    public List<(Kind k, int done)> LineState => lines.ConvertAll(line => (line.k, line.done));

    public static void SetSolderTaught(bool on)
    {
        _taughtNow = on;
        if (on)
            Preferences.Set(TAUGHT_KEY, 1);
        else
            Preferences.Delete(TAUGHT_KEY);
        Preferences.Flush();
    }

    public override float Progress() => Total < 1 ? 0 : (float)DoneN / Total;

    public override void Start(int job, int variant)
    {
        bool custom = Puzzles.Find(Key, job) is { } puzzle && TryLoad(puzzle);
        if (!custom)
            Load(PickBoard(job, variant));
        // The negated test also catches NaN, which fails every comparison: NaN or 19 becomes 100,
        // while 20 stays.
        if (!(grid.sp >= 20))
            grid = grid with { sp = 100 };
        // Needs the lines loaded above: needs of 1, 1 and 2 give a Total of 4.
        Total = lines.Sum(line => line.Need);
        teach = !custom && job == Tiers.TEACH;
        RuleLessonStart();

        ClearStroke();
        hasLast = held = demoOn = tutCarry = Won = false;
        blockedT = warnT = resetT = tutT = tutAlpha = 0;
        ResetEffects();
        RestIron();
    }

    public override void Tick(float dt, float t)
    {
        TickStroke(dt);
        TickEffects(dt);
        TutTick(dt);
        RuleTick(dt);
        TickIron(dt);
    }

    /// <summary>
    /// Takes over only the ends and the kind, so no done count passes from the design into a game.
    /// </summary>
    static List<Line> FreshLines(Design d) => LinesOf(d).ConvertAll(line => new Line(line.a, line.b, line.k));

    static float Fall(float value, float by) => MathF.Max(0, value - by);

    void Load(int number)
    {
        // Boards are numbered from 1, so board 1 is BOARDS[0] and 0 is out of range.
        var d = BOARDS[number - 1];
        (board, tierP, pts, lines, sol, grid) = (number, d.tier, Layout(d), FreshLines(d), [.. d.sol], LayoutGrid(d));
    }
}
