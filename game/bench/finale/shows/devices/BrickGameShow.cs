namespace Velmora.Bench;

using System.Collections;
using Velmora.MiniGames;
using Shape = (int x, int y)[];

/// <summary>
/// The handheld goes on with the game in which it froze: the one brick that its owner was short of falls into place, and beats the record.
/// Then it plays by itself, and presses its own keys. It says that this is a demonstration, and counts none of it. After its show it also
/// asks who would like to play: whoever presses a key has a game of their own, which has all the patience that a mouse needs.
/// </summary>
public sealed class BrickGameShow(Level level) : DeviceShow(level)
{
    const int Columns = 10, Middle = 4;

    /// <summary>Seconds after a key for which the game is the player's, and of each blink of the word for one that isn't.</summary>
    const float PlayersFor = 45, DemoBlink = 0.6f;

    /// <summary>Seconds in which a player's brick falls from the top to the bottom, and for each row once it is sent down.</summary>
    const float FallSeconds = 8, SentDown = 0.03f;

    /// <summary>
    /// Seconds for which the frozen game can be recognised before it goes on, for each row that its brick then falls, and of the record.
    /// </summary>
    const float Recognised = 0.9f, LastBrickRow = 0.1f, Cheered = 1.3f;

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

    static readonly Colour Lcd = Rgb(0xA9B98F), Well = Rgb(0x9AAB80), Ink = Rgb(0x0A0F08), Faint = Ink.WithAlpha(0.07f);

    /// <summary>From the top.</summary>
    readonly List<bool[]> grid = [];
    List<int> clearing = [];
    Shape piece = [];
    int width, height, cell, left, top, px, py, planX, planT;
    float clearT, step;

    /// <summary>Since a key was last pressed by hand.</summary>
    float leftAlone = PlayersFor;

    /// <summary>It plays on in its owner's hands, but by itself without a sound, and with its keys at rest.</summary>
    bool quiet;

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

    /// <summary>
    /// The arrows push the brick aside or send it down, the round key and the arrow up turn it. Of the small ones, the first begins a new
    /// game, the next plays a tune, and the last lets the game rest until another key is pressed.
    /// </summary>
    public override void Keyed(Part part, Vector3 at)
    {
        if (!quiet || part.Id is not ("dpad" or "rotate" or "keysSmall"))
            return;
        int small = part.Id == "keysSmall" && !Demo ? SmallKey(part, at) : -1;
        resting = small == 1 ? resting : small == 2 && !resting;
        if (Demo || small == 0)
            NewGame();
        leftAlone = 0;
        if (small == 1)
        {
            Synth20.Tune(0.11f, "square", 0.03f, 1.5f, 0, (72, 1), (76, 1), (79, 1), (77, 1), (74, 2), (79, 1), (76, 1), (72, 2));
            return;
        }
        var way = part.Id switch { "dpad" => WayOf(part, at), "rotate" => -Vector2.UnitY, _ => Vector2.Zero };
        if (way.Y > 0)
            sentDown = true;
        else if (way.Y < 0)
            TurnBrick();
        else if (Fits(piece, px + (int)way.X, py))
            px += (int)way.X;
        Synth20.Tone(part.Id switch { "rotate" => 1175, "dpad" => 880, _ => 988 }, 0.05f, "square", 0.028f);
    }

    /// <summary>A brick at the wall makes room for itself.</summary>
    void TurnBrick()
    {
        var turned = Spin(piece);
        foreach (int aside in (ReadOnlySpan<int>)[0, -1, 1, -2])
        {
            if (!Fits(turned, px + aside, py))
                continue;
            (piece, px) = (turned, px + aside);
            return;
        }
    }

    /// <summary>Its owner sees it play, and not wait.</summary>
    public override void GoHome() => resting = false;

    /// <summary>Where the falling brick is, from the left, and where a new game's first one fits.</summary>
    public int Column => px;
    public int Gap { get; private set; }

    protected override async TweenTask Play()
    {
        await Wait(0.35f);
        if (ShowScreenOf() is not { } screen)
            return;
        LayOut(screen.W, screen.H);
        Press("keysSmall", 988);
        Synth20.Tune(0.09f, "square", 0.03f, 1.5f, 0.12f, (72, 1), (76, 1), (79, 1), (84, 2));
        (piece, px, planX, step) = (Square, Middle, Middle, Recognised);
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

        void PlayOn(float dt)
        {
            Advance(dt);
            screen.Draw(draw);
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

    /// <summary>From the left.</summary>
    int SmallKey(Part keys, Vector3 at)
    {
        const float Middling = 0.17f;
        var box = Level.WorldBounds(keys);
        var right = ((ShowFind("rotate")?.Position ?? at) - (ShowFind("dpad")?.Position ?? at)).Normalised;
        float across = Vector3.Dot(at - box.Centre, right) / box.Size.Largest;
        return across < -Middling ? 0 : across > Middling ? 2 : 1;
    }

    /// <summary>Which of the arrows is pressed there, y downwards. The round key lies to the right of them, the screen above.</summary>
    Vector2 WayOf(Part arrows, Vector3 at)
    {
        var (centre, from) = (Level.WorldBounds(arrows).Centre, arrows.obj.Position);
        var right = ((ShowFind("rotate")?.Position ?? centre) - from).Normalised;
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
        (piece, step) = (Upright, FallSeconds / grid.Count);
    }

    void LayOut(int w, int h)
    {
        int rows = Math.Clamp(Maths.RoundEven(h * Columns / (w * 0.62)), 12, 20);
        (width, height, cell) = (w, h, (int)Math.Min(w * 0.62 / Columns, (double)h / rows));
        (left, top) = (Maths.RoundEven((w * 0.66 - cell * Columns) / 2), Maths.RoundEven((h - rows * cell) / 2.0));
        foreach (int row in Enumerable.Range(0, rows))
            grid.Add([.. Enumerable.Range(0, Columns).Select(column => row >= rows - House.Length && House[^(rows - row)][column] == '#')]);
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
        (piece, px, py, planX, planT) = (Shapes[Chance.Below(Shapes.Length)], Middle, Demo ? -1 : 0, Middle, 0);
        sentDown = false;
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
        leftAlone += dt;
        if (resting && !Demo)
            return;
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
        return sentDown ? SentDown : FallSeconds / grid.Count;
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

    void Draw(VCanvas canvas)
    {
        Fill(canvas, Lcd, 0, 0, width, height);
        Fill(canvas, Well, left - 3, top - 3, cell * Columns + 6, cell * grid.Count + 6);
        bool blink = (int)(clearT / 0.09f) % 2 == 1;
        for (int row = 0; row < grid.Count; row++)
        {
            for (int column = 0; column < Columns; column++)
                Block(canvas, column, row, clearing.Contains(row) ? blink : grid[row][column]);
        }
        foreach (var (x, y) in piece)
            Block(canvas, px + x, py + y, on: true);

        (canvas.FillStyle, canvas.Font) = (Ink, new FontSpec(FontFace.Mono, 700, Maths.RoundEven(height / 12.0)));
        canvas.FillText("SCORE", width * 0.7f, height * 0.2f);
        canvas.FillText($"{Score:0000}", width * 0.7f, height * 0.32f);
        canvas.FillText("BEST", width * 0.7f, height * 0.5f);
        if (!(ownersGame && blink))
            canvas.FillText($"{Record:0000}", width * 0.7f, height * 0.62f);
        if (resting && !Demo)
            DrawOffer(canvas, "PAUSE");
        else if (Demo && !ownersGame && leftAlone / DemoBlink % 2 < 1.4f)
            DrawOffer(canvas, quiet && (int)(leftAlone / (2 * DemoBlink)) % 2 == 1 ? "PLAY" : "DEMO");
    }

    /// <summary>In light letters on dark, so that it isn't taken for one more figure.</summary>
    void DrawOffer(VCanvas canvas, string word)
    {
        Fill(canvas, Ink, width * 0.68f, height * 0.76f, width * 0.3f, height * 0.14f);
        (canvas.FillStyle, canvas.TextAlign) = (Lcd, TextAlign.Center);
        canvas.FillText(word, width * 0.83f, height * 0.86f);
        canvas.TextAlign = TextAlign.Left;
    }

    void Block(VCanvas canvas, int column, int row, bool on)
    {
        if (row >= 0)
            Fill(canvas, on ? Ink : Faint, left + column * cell + 1, top + row * cell + 1, cell - 2, cell - 2);
    }

    static void Fill(VCanvas canvas, Colour colour, float x, float y, float w, float h)
    {
        canvas.FillStyle = colour;
        canvas.FillRect(x, y, w, h);
    }
}
