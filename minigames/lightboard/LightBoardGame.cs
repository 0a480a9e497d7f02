namespace Velmora.MiniGames.LightBoard;

/// <summary>
/// The light board: a switch flips its own lamp and those that its kind reaches; light them all within the presses allowed. Holding a
/// switch shows what it would flip. This file takes the touches, makes the presses and says what they led to.
/// </summary>
public sealed partial class LightBoardGame : TieredGame
{
    const float StartsOverAfter = 0.9f;

    /// <summary>Seconds in which the preview of a held switch comes.</summary>
    const float PreviewComes = 0.1f;

    /// <summary>A clock that hasn't been started reads so many seconds: whatever it times is long over.</summary>
    const float LongAgo = 100;

    // In the board's own units, which are the game area's less DY.
    static readonly Box FRAME = new(12, -107, 366, 571), PLATE = new(21, -98, 348, 553), PANEL = new(31, -50, 328, 124);
    static readonly Box MSG = new(31, 76, 328, 44), AREA = new(33, 124, 324, 318);

    /// <summary>Sliding off a switch has been explained since the program started.</summary>
    static bool cancelSeen;

    readonly KeptText<(int Lit, int Lamps)> status = new(now => L.Tr("sáng {[p0]}/{[p1]}", "lit {[p0]}/{[p1]}", now.Lit, now.Lamps));
    readonly BoardNote note = BoardNote.Strip(MSG, Colour.White);
    Deck B = null!;

    /// <summary>The deck is none of the numbered boards.</summary>
    bool random;

    int[] lit = [];
    List<int>[] flipsOf = [];
    int lastPress = -1;
    Pt gridCorner;

    /// <summary>The pointer is over the switch that it holds.</summary>
    bool hover;

    /// <summary>Seconds since the pointer came onto the held switch, or left it.</summary>
    float heldT;

    /// <summary>For each cell, the seconds since its switch was let go, since it refused a touch, and since its lamp was flipped.</summary>
    float[] keyT = [], shake = [], flipT = [];

    Pt pressedAt;
    QuickClicks clicks;
    float clock, lampShow;
    float winT = -1, loseT = -1;
    bool stuckSeen;

    static LightBoardGame() => App.Stopped += ForgetNotes;

    public static float DY => Board.PANEL.y - FRAME.y;

    public static string OutOfMoves => L.Tr("Hết lượt bấm. Bấm ↺ để chơi lại", "Out of presses. Tap ↺ to play again");

    public int BoardNo { get; set; }

    public Deck Current => B;

    public IReadOnlyList<int> Lit => lit;

    public int LitCount => lit.AsSpan().Count(1);

    public int Moves { get; private set; }

    /// <summary>The fewest presses that still light every lamp.</summary>
    public int Need { get; private set; }

    public int Restarts { get; private set; }

    /// <summary>The presses have run out, and the board is about to start over.</summary>
    public bool Losing => loseT >= 0;

    /// <summary>The player has been told that too few presses are left.</summary>
    public bool Warned { get; private set; }

    /// <summary>The switch that the pointer went down on; -1 for none.</summary>
    public int Held { get; private set; } = -1;

    public string? FlashText => note.Text;

    public bool FlashBad => note.Bad;

    /// <summary>The side of a cell.</summary>
    public float Pitch { get; private set; } = 60;

    public bool Busy => Won || demoOn || Losing;

    public override string Key => "lightboard";

    public override string Title => L.Tr("Bật dàn đèn", "Light every lamp");

    public override string BoardStatus => status.For((LitCount, lit.Length));

    public override float? FlashY => MSG.y + 1 + DY;

    public override float HintDY => Board.CaseHintDY;

    public override float HintWidth => Board.CaseHintWidth;

    public override Box WinPanel => FRAME with { y = FRAME.y + DY };

    int Left => B.Limit - Moves;

    public static void ForgetNotes() => cancelSeen = false;

    public override float Progress() => Won ? 1 : (float)LitCount / Math.Max(lit.Length, 1);

    public override void Start(int job, int variant)
    {
        BoardNo = BoardFor(job, variant);
        Load(BoardData(BoardNo), false);
    }

    public void StartDeck(Deck deck)
    {
        BoardNo = 0;
        Load(deck, true);
    }

    public void Load(Deck deck, bool random)
    {
        (B, this.random, lit) = (deck, random, Leds.StartLit(deck));
        Pitch = MathF.Min(86, MathF.Min(AREA.w / deck.Cols, AREA.h / deck.Rows));
        gridCorner = AREA.Centre.Moved(-deck.Cols * Pitch / 2, -deck.Rows * Pitch / 2);
        flipsOf = [.. lit.Select((_, cell) => Leds.Flips(deck, cell))];
        (keyT, shake, flipT) = (Idle(), Idle(), Idle());
        (Moves, Need, lastPress, Held, winT, loseT, lampShow) = (0, deck.Min, -1, -1, -1, -1, LitCount);
        (demoList, touched, Won, UsedDemo, Warned, stuckSeen) = ([], false, false, false, false, false);
        note.Clear();
        ChooseIntro();

        float[] Idle() => [.. lit.Select(_ => LongAgo)];
    }

    public override void Tick(float dt, float t)
    {
        lampShow += MathF.Min(10 * dt, 1) * (LitCount - lampShow);
        (clock, heldT) = (clock + dt, heldT + dt);
        for (int cell = 0; cell < lit.Length; cell++)
            (keyT[cell], shake[cell], flipT[cell]) = (keyT[cell] + dt, shake[cell] + dt, flipT[cell] + dt);
        note.Tick(dt);
        clicks.Tick(dt);
        if (winT >= 0)
            winT += dt;
        if (!Losing || (loseT += dt) <= StartsOverAfter)
            return;

        bool wasTouched = touched;
        Load(B, random);
        (touched, Restarts) = (wasTouched, Restarts + 1);
        Refuse(L.Tr("Hết lượt bấm: bàn bày lại từ đầu", "Out of presses: the board starts over"));
    }

    public override void Down(Pt p)
    {
        if (Busy || Held >= 0)
            return;
        int cell = CellAt(p.x, p.y - DY);
        if (cell < 0)
        {
            if (AREA.Holds(p.Moved(0, -DY)))
                ShowFlash(L.Tr("Chạm vào một công tắc (ô vuông có đèn)", "Touch a switch (a square with a lamp)"), false);
        }
        else if (Leds.IsDead(B, cell))
        {
            shake[cell] = 0;
            ShowFlash(L.Tr(
                "Công tắc nứt đã hỏng, bấm không ăn. Đèn của nó phải nhờ công tắc khác",
                "The cracked switch is broken and does nothing. Its lamp needs another switch"), true);
            MiniAudio.Play("tick", 0.9f, 0.5f);
            MiniHaptics.Vibrate(30);
        }
        else if (Left > 0)
        {
            // Where the hand shows the same switch, its preview goes on.
            heldT = cell == HandNow ? PreviewComes * TutorialPreview : 0;
            (Held, pressedAt, hover, touched) = (cell, p, true, true);
            SoundDown();
            // It has said how many presses are left, and this is one of them.
            if (Warned)
                note.Clear();
            StuckNote(cell);
        }
        else
        {
            Refuse(OutOfMoves);
        }
    }

    public override void Move(Pt p)
    {
        if (Held < 0 || hover == (CellAt(p.x, p.y - DY) == Held))
            return;
        (hover, heldT) = (!hover, 0);
        if (hover)
            SoundDown();
        else
            MiniAudio.Play("tick", 0.6f, 1.35f);
    }

    public override void Up(Pt p)
    {
        if (Held < 0)
            return;
        int cell = Held;
        if (CellAt(p.x, p.y - DY) == cell || p.DistanceTo(pressedAt) <= Input.ClickSlop(0))
        {
            (Held, keyT[cell]) = (-1, 0);
            if (!clicks.Again(cell))
                DoMove(cell);
            return;
        }
        Move(p);
        (Held, keyT[cell]) = (-1, heldT);
        MiniAudio.Play("beep", 0.35f, 0.7f);
        if (!cancelSeen)
            ShowFlash(L.Tr("Kéo ra ngoài nên không bấm, không mất lượt", "Slid off, so no press and no move used"), false);
        cancelSeen = true;
    }

    public override void Cancel(Pt p)
    {
        if (Held >= 0)
            keyT[Held] = heldT;
        Held = -1;
    }

    public bool DoMove(int i)
    {
        bool allowed = !Won && !demoOn && i >= 0 && i < lit.Length && !Leds.IsDead(B, i) && Left > 0;
        if (allowed)
            Press(i);
        return allowed;
    }

    public void ShowFlash(string text, bool bad) => note.Show(text, bad);

    public Pt CellCenter(int i) => gridCorner.Moved(Pitch * (i % B.Cols + 0.5f), Pitch * (i / B.Cols + 0.5f));

    /// <summary>In the board's units. A cell's outermost unit is nobody's. -1 for none.</summary>
    public int CellAt(float x, float y) => Enumerable.Range(0, lit.Length).FirstOrDefault(
        cell => new Box(x, y, 0, 0).Grown(Pitch / 2 - 1).Holds(CellCenter(cell)), -1);

    public Pt SwitchAt(int i) => CellCenter(i).Moved(0, DY);

    public bool Shaking(int i) => i >= 0 && i < shake.Length && shake[i] <= ShakeLasts;

    static void SoundDown() => MiniAudio.Play("tap", 0.7f, 0.75f);

    void Refuse(string text)
    {
        ShowFlash(text, true);
        MiniAudio.Play("error", 0.8f);
    }

    void Press(int i)
    {
        int before = LitCount;
        flipsOf[i].ForEach(cell => (lit[cell], flipT[cell]) = (lit[cell] ^ 1, 0));
        (lastPress, Moves, keyT[i]) = (i, Moves + 1, 0);
        (float volume, float pitch) = LitCount > before ? (0.45f, 1.5f) : LitCount < before ? (0.4f, 0.95f) : (0.3f, 1.15f);
        MiniAudio.Play("switch", 0.9f, 1.1f);
        MiniAudio.Play("beep", volume, pitch);
        MiniHaptics.Vibrate(8);
        StuckNote(i);
        Evaluate();
    }

    void StuckNote(int i)
    {
        if (stuckSeen || !Leds.Reach(B, i).Intersect(B.Stuck).Any())
            return;
        stuckSeen = true;
        ShowFlash(L.Tr("Đèn vàng bị chập: luôn sáng, công tắc không đảo được nó",
            "The yellow lamp is shorted: always on, no switch can flip it"), false);
    }

    void Evaluate()
    {
        if (Leds.IsWin(lit))
        {
            note.Clear();
            (winT, Won) = (0, true);
            return;
        }
        Need = Leds.Solve(B, lit)?.Min ?? int.MaxValue;
        if (Left < 1)
            loseT = 0;
        if (Losing || demoOn)
            return;

        if (Left < Need && !Warned)
        {
            Refuse(L.Tr(
                "Không kịp nữa: cần ít nhất {[p0]} lượt, chỉ còn {[p1]}. Bấm ↺ để chơi lại",
                "Not enough left: it needs at least {[p0]} presses, only {[p1]} left. Tap ↺ to play again", Need, Left));
        }
        Warned = Left < Need;
        if (!Warned && !random && BoardNo == 1 && Moves == 1)
            ShowFlash(L.Tr("Tắt thành sáng, sáng thành tắt. Bật sáng cả dàn là xong",
                "Off turns on, on turns off. Light the whole panel to finish"), false);
    }
}
