namespace Velmora.Bench;

using System.Collections;
using Velmora.MiniGames;
using Shape = (int x, int y)[];

/// <summary>
/// The handheld goes on with the game in which it froze: the one brick that its owner was short of falls into place, and beats the record.
/// Then it plays by itself, and presses its own keys. It says that this is a demonstration, and counts none of it. After its show it also
/// asks who would like to play: whoever presses a key has a game of their own, which has all the patience that a mouse needs.
/// </summary>
public sealed partial class BrickGameShow(Level level) : DeviceShow(level)
{
    const int Columns = FallingBlocks.Cols, Rows = FallingBlocks.Rows, Middle = 4;

    /// <summary>In which the frozen game's brick hangs.</summary>
    const int FrozenRow = 2;

    /// <summary>Seconds after a key for which the game is the player's, and of each blink of the word for one that isn't.</summary>
    const float PlayersFor = 45, DemoBlink = 0.6f;

    /// <summary>Seconds in which a player's brick falls from the top to the bottom, and for each row once it is sent down.</summary>
    const float FallSeconds = 10, SentDown = 0.03f;

    /// <summary>Seconds for which a new game's first brick waits at the top after each push, until it is over its gap.</summary>
    const float WaitsForPush = 8;

    /// <summary>
    /// The player's seconds until a held arrow pushes once more, and from then on; and the most columns in one picture, or the eye would
    /// lose the brick.
    /// </summary>
    const float HeldFor = 0.2f, PushEvery = 0.08f;
    const int MostPushes = 2;

    /// <summary>
    /// Seconds in which the screen wakes, for which the frozen game can be recognised before it goes on, for each row that its brick then falls, and of the record.
    /// </summary>
    const float ScreenWakes = 0.75f, Recognised = 0.9f, LastBrickRow = 0.1f, Cheered = 1.3f;

    /// <summary>What its owner has built, as the frozen screen shows it, too: its roof lacks the brick that falls.</summary>
    static readonly string[] House =
    [
        ".......#..",
        ".......#..",
        "..##..##..",
        "####..####",
        ".########.",
        ".#..##..#.",
        ".#..##..#.",
        ".########.",
        ".###..###.",
        ".###..###.",
        ".###..###.",
    ];

    static readonly Shape Upright = [(0, 0), (0, 1), (0, 2), (0, 3)], Square = [(0, 0), (1, 0), (0, 1), (1, 1)];

    static readonly Shape[] Shapes =
    [
        [(0, 0), (1, 0), (2, 0), (3, 0)], Square, [(0, 0), (1, 0), (2, 0), (1, 1)],
        [(0, 0), (0, 1), (1, 1), (2, 1)], [(2, 0), (0, 1), (1, 1), (2, 1)], [(1, 0), (2, 0), (0, 1), (1, 1)],
        [(0, 0), (1, 0), (1, 1), (2, 1)],
    ];

    /// <summary>From the top.</summary>
    readonly List<bool[]> grid = [];
    List<int> clearing = [];
    Shape piece = [], next = [(1, 0), (0, 1), (1, 1), (2, 1)];
    int px, py, planX, planT;
    float clearT, step;

    /// <summary>Since a key was last pressed by hand.</summary>
    float leftAlone = PlayersFor;

    /// <summary>It plays on in its owner's hands, but by itself without a sound, and with its keys at rest.</summary>
    bool quiet;

    /// <summary>The column to which the player's brick is pushed on, by an arrow for as long as that is held.</summary>
    int? goal;
    bool byArrow;
    double nextPush;

    /// <summary>What the screen showed last.</summary>
    (Shape, Shape, int, int, int, int, int, bool, string?) shown;

    /// <summary>The player's brick falls fast until it lies.</summary>
    bool sentDown;

    /// <summary>The player lets the game stand still.</summary>
    bool resting;

    /// <summary>Its owner's game still goes on, until the record has been cheered.</summary>
    bool ownersGame = true;

    public int Score { get; private set; } = 9890;
    public int Record { get; private set; } = 9900;

    /// <summary>Nobody plays it but itself.</summary>
    public bool Demo => leftAlone >= PlayersFor;

    public override IReadOnlyList<string> Playthings => ["dpad", "rotate"];

    public override bool OnScreen => true;

    public override bool InPlay => !Demo;

    public override string? TouchScreen => quiet ? "glass" : null;

    /// <summary>A new game's first brick is over the gap that is meant for it.</summary>
    bool OverGap => Score == 0 && px == Gap;

    /// <summary>Seconds until the player's brick falls by a row.</summary>
    float RowSeconds => Score == 0 && py == 0 && !OverGap ? WaitsForPush : FallSeconds / Rows;

    /// <summary>The bench's own clock falls behind where pictures are slow, and the hand doesn't.</summary>
    static double Seconds => Level.Now / 1000;

    /// <summary>
    /// The arrows push the brick aside or send it down, the round key and the arrow up turn it. Of the small ones, the first begins a new
    /// game, the next plays a tune, and the last lets the game rest until another key is pressed. A click on the screen brings the brick
    /// there. Whichever begins a game neither turns nor drops its first brick.
    /// </summary>
    public override void Keyed(Part part, Vector3 at)
    {
        if (!quiet || part.Id is not ("dpad" or "rotate" or "keysSmall" or "glass"))
            return;
        int? column = part.Id == "glass" && !Demo ? ColumnAt(at) : null;
        int small = part.Id == "keysSmall" && !Demo ? SmallKey(part, at) : -1;
        resting = small == 1 ? resting : small == 2 && !resting;
        bool begins = Demo || small == 0;
        if (begins)
            NewGame();
        leftAlone = 0;
        if (small == 1)
        {
            Synth20.Tune(0.11f, "square", 0.03f, 1.5f, 0, (72, 1), (76, 1), (79, 1), (77, 1), (74, 2), (79, 1), (76, 1), (72, 2));
            return;
        }
        var way = part.Id switch { "dpad" => WayOf(part, at), "rotate" => -Vector2.UnitY, _ => Vector2.Zero };
        byArrow = way.X != 0;
        (goal, nextPush) = byArrow ? (way.X < 0 ? 0 : Columns - 1, Seconds + HeldFor) : (column, Seconds);
        if (byArrow)
            Push((int)way.X);
        else if (way.Y > 0)
            sentDown = !begins;
        else if (way.Y < 0 && !begins)
            TurnBrick();
        Synth20.Tone(part.Id switch { "rotate" => 1175, "dpad" => 880, _ => 988 }, 0.05f, "square", 0.028f);
    }

    void PushOn()
    {
        if (byArrow && !level.Hands.Touching)
            goal = null;
        for (int pushes = 0; goal is { } column && Seconds >= nextPush && pushes < MostPushes; pushes++)
        {
            int right = px + piece.Max(block => block.x), way = column < px ? -1 : column > right ? 1 : 0;
            if (way == 0 || !Push(way))
                goal = null;
            else
                Synth20.Tone(880, 0.03f, "square", 0.02f);
            nextPush += PushEvery;
        }
        nextPush = Math.Max(nextPush, Seconds);
    }

    /// <summary>None runs on past the gap that is meant for it.</summary>
    bool Push(int way)
    {
        if (!Fits(piece, px + way, py))
            return false;
        px += way;
        goal = OverGap ? null : goal;
        Linger();
        return true;
    }

    /// <summary>Whoever steers a brick has the time to do so once more before it falls on.</summary>
    void Linger() => step = sentDown ? step : RowSeconds;

    /// <summary>A brick at the wall makes room for itself.</summary>
    void TurnBrick()
    {
        var turned = Spin(piece);
        foreach (int aside in (ReadOnlySpan<int>)[0, -1, 1, -2])
        {
            if (!Fits(turned, px + aside, py))
                continue;
            (piece, px) = (turned, px + aside);
            Linger();
            return;
        }
    }

    /// <summary>Its owner sees it play, and not wait.</summary>
    public override void GoHome() => (resting, leftAlone, step) = (false, PlayersFor, 0);

    /// <summary>Where the falling brick is, from the left, and where a new game's first one fits.</summary>
    public int Column => px;
    public int Gap { get; private set; }

    protected override async TweenTask Play()
    {
        await Wait(ScreenWakes);
        if (ShowScreenOf() is not { } screen)
            return;
        grid.AddRange(Enumerable.Range(House.Length - Rows, Rows)
            .Select(row => Enumerable.Range(0, Columns).Select(column => row >= 0 && House[row][column] == '#').ToArray()));
        Press("keysSmall", 988);
        Synth20.Tune(0.09f, "square", 0.03f, 1.5f, 0.12f, (72, 1), (76, 1), (79, 1), (84, 2));
        (piece, px, py, planX, step) = (Square, Middle, FrozenRow, Middle, Recognised);
        Action<VCanvas> draw = Draw;
        await ShowLoop(5.6f, (_, _, dt) => PlayOn(dt));
        quiet = true;
        DullGlass();
        Routines.Start(Forever());

        // A game that stood still would be the fault that it came with. At the counter the job's own clock rests.
        IEnumerator Forever()
        {
            while (level.alive)
            {
                if (level.device.Active)
                    PlayOn(MathF.Min(Clock.Delta, 0.1f));
                yield return null;
            }
        }

        // Without a card, a picture that stands is drawn the more finely, and a brick would leave a trace where it stood.
        void PlayOn(float dt)
        {
            Advance(dt);
            if (quiet && shown == Shown)
                return;
            shown = Shown;
            screen.Draw(draw);
            if (!Demo)
                level.Finale.Screens.litScreens[0].Renderer.Pictures++;
        }
    }

    /// <summary>No light of the room may lie over the score of someone who plays.</summary>
    void DullGlass()
    {
        foreach (var pane in Level.MaterialsUnder(ShowFind("glass")).Where(PaintCoat.Clear))
        {
            foreach (var shine in (PropertyId[])[LookIds.Clearcoat, LookIds.SpecularIntensity, LookIds.EnvScale])
                pane.Set(shine, 0.2f * pane.GetFloat(shine));
        }
    }

    /// <summary>The round key lies to the right of the arrows.</summary>
    Vector3 Right => ((ShowFind("rotate")?.Position ?? Vector3.Right) - (ShowFind("dpad")?.Position ?? Vector3.Zero)).Normalised;

    /// <summary>From the left.</summary>
    int SmallKey(Part keys, Vector3 at)
    {
        const float Middling = 0.17f;
        var box = Level.WorldBounds(keys);
        float across = Vector3.Dot(at - box.Centre, Right) / box.Size.Largest;
        return across < -Middling ? 0 : across > Middling ? 2 : 1;
    }

    /// <summary>Which of the arrows is pressed there, y downwards. The screen lies above them.</summary>
    Vector2 WayOf(Part arrows, Vector3 at)
    {
        var (centre, from) = (Level.WorldBounds(arrows).Centre, arrows.obj.Position);
        var right = Right;
        var up = Maths.ProjectOnPlane((ShowFind("screen")?.Position ?? centre) - from, right).Normalised;
        var (across, down) = (Vector3.Dot(at - centre, right), -Vector3.Dot(at - centre, up));
        return MathF.Abs(across) >= MathF.Abs(down) ? new(MathF.Sign(across), 0) : new(0, MathF.Sign(down));
    }

    /// <summary>The first brick fits into a gap a few steps aside, and clears four lines there.</summary>
    void NewGame()
    {
        Gap = Chance.Value < 0.5f ? Middle - 3 : Middle + 3;
        foreach (var (row, blocks) in grid.Index())
        {
            for (int column = 0; column < Columns; column++)
                blocks[column] = row >= grid.Count - Upright.Length && column != Gap;
        }
        clearing.Clear();
        (Score, leftAlone, ownersGame) = (0, 0, false);
        SpawnPiece();
        piece = Upright;
        step = RowSeconds;
    }

    void Press(string key, float hertz)
    {
        // Whatever handles the device after the show, such as another exploded view, finds every part in its seat.
        if (quiet)
            return;
        ShowPress(ShowFind(key), Vector3.Up);
        Synth20.Tone(hertz, 0.05f, "square", 0.028f);
    }

    static Shape Spin(Shape shape) => [.. shape.Select(block => (shape.Max(other => other.y) - block.y, block.x))];

    bool Fits(Shape shape, int x, int y) =>
        shape.All(block =>
            x + block.x is >= 0 and < Columns && y + block.y < grid.Count && (y + block.y < 0 || !grid[y + block.y][x + block.x]));

    int LandY(Shape shape, int x) => Enumerable.Range(0, grid.Count).TakeWhile(y => Fits(shape, x, y)).Count() - 1;

    /// <summary>It aims for the deepest place, without a thought for holes.</summary>
    void SpawnPiece()
    {
        (piece, next, px, py, planX, planT) = (next, Shapes[Chance.Below(Shapes.Length)], Middle, Demo ? -1 : 0, Middle, 0);
        (sentDown, goal) = (false, null);
        var (shape, best) = (piece, float.MinValue);
        for (int turns = 0; turns < 4; turns++, shape = Spin(shape))
        {
            for (int column = 0; column < Columns; column++)
            {
                if (Fits(shape, column, 0) && 10 * LandY(shape, column) - 0.5f * Math.Abs(column - Middle) + Chance.Value is var value
                    && value > best)
                    (planX, planT, best) = (column, turns, value);
            }
        }
        if (!Fits(piece, Middle, 0))
            grid.ForEach(row => Array.Clear(row));
    }

    void Advance(float dt)
    {
        if (resting && !Demo)
            return;
        leftAlone += dt;
        PushOn();
        if (clearing.Count == 0)
        {
            if ((step = MathF.Min(step, sentDown ? SentDown : step) - dt) <= 0)
                step = Demo ? Move() : Fall();
            return;
        }
        if ((clearT -= dt) > 0)
            return;
        foreach (int row in clearing)
        {
            grid.RemoveAt(row);
            grid.Insert(0, new bool[Columns]);
        }
        clearing.Clear();
        ownersGame = false;
    }

    /// <returns>Seconds until the next move.</returns>
    float Move()
    {
        if (planT > 0 && Fits(Spin(piece), px, Math.Max(py, 0)))
        {
            (piece, planT) = (Spin(piece), planT - 1);
            Press("rotate", 1175);
            return 0.16f;
        }
        if (px != planX && Fits(piece, px + Math.Sign(planX - px), Math.Max(py, 0)))
        {
            px += Math.Sign(planX - px);
            Press("dpad", 880);
            return 0.13f;
        }
        if (Fits(piece, px, py + 1))
        {
            (py, planX, planT) = (py + 1, px, 0);
            return ownersGame ? LastBrickRow : 0.045f;
        }
        Land();
        return 0.18f;
    }

    /// <summary>The player's brick goes down a row.</summary>
    /// <returns>Seconds until the next.</returns>
    float Fall()
    {
        if (Fits(piece, px, py + 1))
            py++;
        else
            Land();
        return sentDown ? SentDown : RowSeconds;
    }

    void Land()
    {
        foreach (var (x, y) in piece.Where(block => py + block.y >= 0))
            grid[py + y][px + x] = true;
        bool silent = quiet && Demo, counts = ownersGame || !Demo;
        if (!silent)
            Synth20.Tone(196, 0.07f, "square", 0.03f);
        clearing = [.. Enumerable.Range(0, grid.Count).Where(row => !grid[row].Contains(false))];
        clearT = ownersGame ? Cheered : 0.35f;
        if (counts)
            Score += 10 + 100 * clearing.Count;
        Record = Math.Max(Record, Score);
        if (clearing.Count > 0 && !silent)
            Synth20.Tune(0.06f, "square", 0.03f, 1.5f, 0, (84, 1), (88, 1), (91, 2));
        if (clearing.Count > 0 && counts)
            ShowSparkle(ShowFind("screen"), 0xFFE08A, 10, 0.3f);
        SpawnPiece();
    }
}
