namespace Velmora.MiniGames.LightBoard;

// The hint that a board gets, the teaching hand, the demo and the automatic player.
public sealed partial class LightBoardGame
{
    /// <summary>The four that begin with New, and the four that begin with One, are in the order of <see cref="KINDS"/>.</summary>
    public enum Pill { Tutorial, BrokenBoth, BrokenDead, BrokenStuck, NewC, NewX, NewL, NewK, OneC, OneX, OneL, OneK, TwoKinds, Plain }

    const string KINDS = "cxlk";
    const float DEMO_STEP = 0.75f;
    const float TUT = 2.4f;

    /// <summary>The share of its time after which the demo's finger pushes a switch down.</summary>
    const float DemoPushes = 0.75f;

    bool touched;

    /// <summary>The demo's presses, the next of them, and how far that one has come.</summary>
    int[] demoList = [];
    int demoI;
    float demoT;

    public override string Hint => L.Tr("Bấm công tắc cho cả dàn đèn sáng hết", "Press switches until every lamp is on");

    /// <summary>A newcomer hears of the goal first, while the hand shows what a switch does.</summary>
    public override string BoardHint => PillWords(PillNow == Pill.Tutorial && Moves == 0 ? Pill.Plain : PillNow);

    public Pill PillNow { get; private set; }

    /// <summary>The switch that the teaching hand shows on this board; -1 for none.</summary>
    public int HandSwitch { get; private set; }

    /// <summary>The same while the hand is there: until the first touch.</summary>
    public int HandNow => touched || Moves > 0 ? -1 : HandSwitch;

    public bool UsedDemo { get; private set; }

    bool demoOn => demoI < demoList.Length;

    float TutK => clock % TUT / TUT;

    float TutorialPress => TutK < 0.74f ? Board.Out((TutK - 0.22f) / 0.06f) : Release((TutK - 0.74f) * TUT);

    float TutorialPreview => Maths.Clamp01(MathF.Min(TutK - 0.3f, 0.8f - TutK) / 0.05f);

    public static string PillWords(Pill pill) => pill switch
    {
        Pill.Tutorial => L.Tr("Mỗi công tắc [ĐẢO] đèn của nó và 4 ô kề", "Each switch [FLIPS] its lamp and the 4 next to it"),
        Pill.BrokenBoth => L.Tr("Công tắc [NỨT] hỏng · đèn [VÀNG] luôn sáng", "[CRACKED] switches are broken · [YELLOW] lamps stay on"),
        Pill.BrokenDead => L.Tr("Công tắc [NỨT] hỏng, bấm không ăn", "[CRACKED] switches are broken and do nothing"),
        Pill.BrokenStuck => L.Tr("Đèn [VÀNG] bị chập, luôn sáng", "[YELLOW] lamps are shorted and always on"),
        Pill.NewC => L.Tr("Công tắc mới: [ĐẢO] nó và 4 ô kề", "New switch: [FLIPS] itself and the 4 next to it"),
        Pill.NewX => L.Tr("Công tắc mới: [ĐẢO] nó và 4 ô chéo", "New switch: [FLIPS] itself and the 4 diagonal ones"),
        Pill.NewL => L.Tr("Công tắc mới: [ĐẢO] cả hàng và cả cột", "New switch: [FLIPS] its whole row and column"),
        Pill.NewK => L.Tr("Công tắc mới: [ĐẢO] nó và các ô nước mã", "New switch: [FLIPS] itself and its knight's-move cells"),
        Pill.OneC => L.Tr("Công tắc [ĐẢO] nó và 4 ô kề", "Switches [FLIP] themselves and the 4 next to them"),
        Pill.OneX => L.Tr("Công tắc [ĐẢO] nó và 4 ô chéo", "Switches [FLIP] themselves and the 4 diagonal ones"),
        Pill.OneL => L.Tr("Công tắc [ĐẢO] cả hàng và cả cột", "Switches [FLIP] their whole row and column"),
        Pill.OneK => L.Tr("Công tắc [ĐẢO] nó và các ô nước mã", "Switches [FLIP] themselves and their knight's-move cells"),
        Pill.TwoKinds => L.Tr("Hai kiểu công tắc: [GIỮ] tay để xem trước", "Two kinds of switch: [HOLD] one to preview it"),
        _ => L.Tr("[BẤM] công tắc để đảo đèn · bật [SÁNG HẾT]", "[PRESS] switches to flip lamps · turn them [ALL ON]"),
    };

    public override float DemoStart()
    {
        bool shortExplained = stuckSeen;
        Load(B, random);
        (demoList, demoI, demoT, UsedDemo, touched, stuckSeen) = ([.. B.Solution.Order()], 0, 0, true, true, shortExplained);
        return demoList.Length * DEMO_STEP;
    }

    public override void Demo(float k)
    {
        float place = Maths.Clamp01(k) * demoList.Length;
        for (bool pressed = false; demoOn; pressed = true)
        {
            float now = MathF.Max(place - demoI, 0);
            if (demoT < DemoPushes && now >= DemoPushes && !pressed)
                SoundDown();
            demoT = now;
            if (now < 0.9999f)
                return;
            demoT = 0;
            Press(demoList[demoI++]);
        }
    }

    /// <summary>At once, and from the start when too few presses are left.</summary>
    public bool PlaySolution()
    {
        demoList = [];
        if (!Won && Need > Left)
            Load(B, random);
        Array.ForEach(Solve(B, lit) ?? [], cell => DoMove(cell));
        return Won;
    }

    /// <summary>With too few presses left it uses them up, so that the board starts over.</summary>
    public override (Pt Press, Pt Release)? NextTouch() =>
        !Busy && Solve(B, lit) is [var cell, ..] ? (SwitchAt(cell), SwitchAt(cell)) : null;

    /// <summary>A board says what the built-in ones before it haven't: broken parts first, else a new kind of switch.</summary>
    void ChooseIntro()
    {
        var earlier = random ? [] : DECK[..((BoardNo <= BoardCount ? Math.Max(BoardNo, 1) : BoardsOf(B.Tier)[0]) - 1)];
        char[] kinds = [.. B.Pat.Distinct()];
        char shown = random ? default : kinds.FirstOrDefault(kind => !earlier.Any(deck => deck.Pat.Contains(kind)));
        if (B.Broken && !earlier.Any(deck => deck.Broken))
            shown = default;

        PillNow = !random && BoardNo == 1 ? Pill.Tutorial
            : shown != default ? Pill.NewC + KINDS.IndexOf(shown)
            : B.Broken ? B.Stuck is [] ? Pill.BrokenDead : B.Dead is [] ? Pill.BrokenStuck : Pill.BrokenBoth
            : kinds.Length > 1 ? Pill.TwoKinds
            : kinds is ['c'] ? Pill.Plain
            : Pill.OneC + KINDS.IndexOf(kinds[0]);
        HandSwitch = Leds.Switches(B).Where(cell => B.Pat[cell] == shown)
            .OrderByDescending(cell => flipsOf[cell].Count + (B.Solution.Contains(cell) ? 100 : 0)).FirstOrDefault(-1);
    }
}
