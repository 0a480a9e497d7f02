namespace Velmora.MiniGames.Simon;

/// <summary>
/// The keypad memory puzzle: cells light one after another on the upper panel, and the player repeats them on the keypad below, one
/// more in each stage. A slip starts it over. This file shows the sequence, takes the presses and teaches.
/// </summary>
public sealed partial class SimonGame : MiniGame
{
    public const int WRONG = 0, TYPING = 1, NEXT = 2, WON = 3;

    /// <summary>No sequence has a key twice running, so a second press that comes this soon is no press of its own.</summary>
    const float SecondPress = 0.45f;

    const float PanelRim = 12;
    const float PanelGap = 46;

    /// <summary>What the hint and the silk print leave of the board.</summary>
    static readonly Box Room = new(Board.PANEL.x + 20, Board.PANEL.y + 92, Board.PANEL.w - 40, Board.PANEL.h - 92 - 40);

    static readonly float[] NOTES = [1, 1.125f, 1.25f, 1.5f, 1.667f, 2, 2.25f, 2.5f, 3];

    /// <summary>How many keys are shown and asked for now, and how many of them have been repeated.</summary>
    internal int stage, typed;

    internal bool showing;

    /// <summary>The key that is lit on the upper panel; -1 for none.</summary>
    internal int lit = -1;

    /// <summary>The upper panel and the keypad.</summary>
    internal Box left, right;

    readonly KeptText<(bool Showing, int Stage, int Stages)> status = new(now =>
        (now.Showing ? L.T("Mini.Simon/Status_Watch", "watch…") : L.T("Mini.Simon/Status_Your_Turn", "your turn"))
        + " · " + L.T("Mini.Simon/Round", "round {[p0]}/{[p1]}", now.Stage, now.Stages));

    /// <summary>Below 0 in the dark before the first flash.</summary>
    float showT;

    int pressed = -1;
    float pressT, wrongT;
    QuickClicks clicks;
    int demoDone;
    readonly RuleCard card = new() { Stays = 2.4f, Holds = 0.4f, FadesOut = true };
    bool teachHand;
    float handT;

    public static string GoalText => L.Tr("[NHỚ] đèn sáng,\n[BẤM] lại đúng thứ tự", "[WATCH] the lights,\n[TAP] them in order");

    public override string Key => "simon";

    public override string Title => L.T("Mini.Simon/Start_The_Reactor", "Start the reactor");

    public override string Hint =>
        L.T("Mini.Simon/Watch_The_Cells_Light_On", "Watch the cells light on the top panel, repeat them on the keypad below.");

    public override string BoardHint => L.T("Mini.Simon/Board_Hint", "[WATCH] the lights, [TAP] them back");

    public override string BoardStatus => Won ? L.T("Mini.Simon/It_Runs", "it runs") : status.For((showing, stage, stages));

    public override RuleCard Card => card;

    /// <summary>The key that the teaching hand points at; -1 for none.</summary>
    public int HandKey => teachHand && stage == 1 && !CardUp && !Won && !showing ? seq[typed] : -1;

    /// <summary>The pitch of a key's beep.</summary>
    public static float Note(int k) => NOTES[k % 9] * (k < 9 ? 0.8f : k < 18 ? 1.6f : 0.6f);

    public static int PressRule(IReadOnlyList<int> seq, int stages, ref int stage, ref int typed, int k)
    {
        if (k != seq[typed])
        {
            (stage, typed) = (1, 0);
            return WRONG;
        }
        if (++typed < stage)
            return TYPING;
        if (stage >= stages)
            return WON;
        (stage, typed) = (stage + 1, 0);
        return NEXT;
    }

    public override float Progress() => (stage - 1 + (float)typed / Math.Max(stage, 1)) / stages;

    public override void Start(int job, int variant)
    {
        int board = MiniGames.Board >= 1 ? MiniGames.Board : MiniGames.Tier >= Tiers.MAX ? PickBoard(Tiers.MAX, job, variant) : 0;
        if (board >= 1)
            StartBoard(board);
        else
            Generate(Tiers.PuzzleJob(job, variant));
        (Won, stage, handT) = (false, 1, 0);
        BeginShow(0.8f);
        teachHand = job == Tiers.TEACH && MiniGames.Meeting < 2;
        card.Close();
        if (teachHand)
            card.Open(introBox, RuleCard.Goal, GoalText);
    }

    public override void Tick(float dt, float t)
    {
        (pressT, wrongT) = (MathF.Max(0, pressT - dt), MathF.Max(0, wrongT - dt));
        clicks.Tick(dt);
        if (card.Up)
        {
            card.Tick(dt);
            return;
        }
        handT = HandKey < 0 ? 0 : handT + dt;
        if (!showing)
            return;

        showT += dt;
        float period = flashOn + flashGap;
        int flash = (int)MathF.Floor(showT / period);
        showing = flash < stage;
        int key = showing && flash >= 0 && showT - flash * period < flashOn ? seq[flash] : -1;
        if (key >= 0 && key != lit)
            Beep(key);
        lit = key;
    }

    public override void Down(Pt p)
    {
        if (!card.TakesTouch() && !Won && !showing && KeyAt(p) is >= 0 and var key && !clicks.Again(key, SecondPress))
            Press(key);
    }

    public override float DemoStart()
    {
        // A key that was lit in mid-show would stay so.
        card.Close();
        (demoDone, teachHand, showing, lit, stage, typed) = (0, false, false, -1, stages, 0);
        return Math.Clamp(0.3f * stages, 1, 2.5f);
    }

    public override void Demo(float k)
    {
        int target = Math.Min(stages, (int)MathF.Ceiling(stages * k * 1.05f));
        while (demoDone < target && !Won)
            Press(seq[demoDone++]);
    }

    public override (Pt Press, Pt Release)? NextTouch() =>
        Won || (showing && !CardUp) ? null : (KeyCentre(seq[typed]), KeyCentre(seq[typed]));

    public void SkipIntro() => card.Close();

    /// <summary>On the keypad.</summary>
    public Pt KeyCentre(int k) => new(right.x + right.w * keys[k].x, right.y + right.h * keys[k].y);

    /// <summary>The catches of neighbours overlap a little; the nearer centre wins. -1 for none.</summary>
    public int KeyAt(Pt p)
    {
        (int best, float nearest) = (-1, float.MaxValue);
        for (int key = 0; key < keys.Count; key++)
        {
            var off = Vector2.Abs((Vector2)p - KeyCentre(key));
            if (MathF.Max(off.X, off.Y) <= 0.56f * right.w * keys[key].s && off.LengthSquared() < nearest)
                (best, nearest) = (key, off.LengthSquared());
        }
        return best;
    }

    void PlacePanels(float cell, int rows)
    {
        float w = gridCols * cell + PanelRim, h = rows * cell + PanelRim;
        left = new Box(Room.Centre.x - w / 2, Room.y + MathF.Max(0, (Room.h - 2 * h - PanelGap) / 2), w, h);
        right = left with { y = left.Bottom + PanelGap };
    }

    void BeginShow(float delay) => (typed, showing, lit, showT) = (0, true, -1, -delay);

    void Beep(int key) => MiniAudio.Play("beep", 1, Note(keyCol[key]));

    void Press(int k)
    {
        (handT, pressed, pressT) = (0, k, 0.18f);
        int result = PressRule(seq, stages, ref stage, ref typed, k);
        if (result == WRONG)
        {
            wrongT = 0.6f;
            MiniAudio.Play("error");
            MiniHaptics.Vibrate(30);
            BeginShow(1);
            return;
        }
        Beep(k);
        MiniHaptics.Vibrate(8);
        if (result == TYPING)
            return;

        (teachHand, Won) = (false, result == WON);
        MiniAudio.Play(Won ? "switch" : "snap");
        if (Won)
            MiniHaptics.Vibrate(20);
        else
            BeginShow(0.7f);
    }
}
