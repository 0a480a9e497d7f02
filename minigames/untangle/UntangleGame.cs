namespace Velmora.MiniGames.Untangle;

/// <summary>
/// The untangle puzzle: drag plugs until no two wires cross. Screwed plugs stay. This file sets it up and moves the plugs.
/// </summary>
public sealed partial class UntangleGame : MiniGame
{
    /// <summary>A held plug rides this far above a finger.</summary>
    const float LIFT = 22;

    const float HIT = 44;

    readonly List<Pt> sparks = [];
    readonly KeptText<int> status = new(left => L.T("Mini.Untangle/Left", "{[p0]} left", left));
    Deal B = null!;
    Pt[] pos = [];
    int startN;
    int held = -1;
    Vector2 grab;

    /// <summary>Where the plugs were when the demo began; null while none runs.</summary>
    Pt[]? demoFrom;

    public int BoardNo { get; private set; }

    public int Crossings => sparks.Count;

    public IReadOnlyList<Pt> Positions => pos;

    public override string Key => "untangle";

    public override string Title => L.T("Mini.Untangle/Untangle_The_Wires", "Untangle the wires");

    public override string BoardStatus => Won || Crossings == 0 ? L.T("Mini.Untangle/All_Clear", "all clear") : status.For(Crossings);

    bool Over => Won || demoFrom != null;

    IEnumerable<int> Free => Enumerable.Range(0, pos.Length).Except(B.Pins);

    public override float? FlashY => Board.MessageStrip.y;

    public override float Progress() => Won ? 1 : Maths.Clamp01(1 - (float)Crossings / startN);

    public override void Start(int job, int variant)
    {
        BoardNo = BoardFor(job, variant);
        B = BoardData(BoardNo);
        (pos, held, demoFrom, Won) = ([.. B.From], -1, null, false);
        Recount();
        startN = Math.Max(1, Crossings);
        StartLessons(job);
    }

    public override void Down(Pt p)
    {
        if (Over || card.TakesTouch())
            return;
        hand = null;
        pause.Press(Headway);
        // A free plug that lies on a screwed one could never be taken up if the nearer of them counted.
        int plug = Enumerable.Range(0, pos.Length).MinBy(i => (!IsOver(i, p) || B.Pins.Contains(i), Dist(pos[i], p)));
        if (Dist(pos[plug], p) >= HIT)
            return;
        if (B.Pins.Contains(plug))
        {
            Flash(L.T("Mini.Untangle/This_One_Is_Screwed_Down", "This one is screwed down"), true);
            return;
        }
        held = plug;
        pos[plug] = pos[plug].Moved(0, -Input.Lift(LIFT));
        grab = (Vector2)pos[plug] - p;
        Recount();
        MiniAudio.Play("lift");
    }

    public override void Move(Pt p)
    {
        if (held < 0)
            return;
        int before = Crossings;
        pos[held] = Reach.Clamp(p + grab);
        Recount();
        if (Crossings < before)
            MiniAudio.Play("tick");
    }

    public override void Up(Pt p)
    {
        pause.Release();
        if (held < 0)
            return;
        // Taps without a move would lift a plug higher each time, and off the board.
        pos[held].y = MathF.Max(pos[held].y, Reach.y);
        held = -1;
        Recount();
        MiniAudio.Play("place");
        if (Crossings == 0)
            Win();
    }

    public override float DemoStart()
    {
        (held, hand, demoFrom) = (-1, null, [.. pos]);
        card.Close();
        return 1.6f;
    }

    public override void Demo(float k)
    {
        float left = 1 - Maths.Clamp01(k);
        for (int i = 0; i < pos.Length; i++)
            pos[i] = Vector2.Lerp(B.Sol[i], demoFrom![i], left * left);
        Recount();
        if (k >= 1 && !Won)
            Win();
    }

    bool IsOver(int plug, Pt at) => Dist(pos[plug], at) < R;

    void Recount()
    {
        sparks.Clear();
        CountSparks(sparks);
    }

    void Win()
    {
        Won = true;
        MiniAudio.Play("switch");
        MiniHaptics.Vibrate(20);
    }
}
