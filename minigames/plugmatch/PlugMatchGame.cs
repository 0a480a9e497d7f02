/*
 * Runs one board, with the plugs' cells in at and their animation in plugs, both indexed by plug.
 * StartBoard must come first, since it loads the deck and sets the scale that turns cells into
 * points. Down picks a plug up, Move follows the pointer, and Up drops it through DoMove, where
 * Rules either lets at change or gives a reason and the plug flies home. The demo moves plugs
 * through DoMove too, which calls Seat for a right landing, and Seat finds the win. Tick ages the
 * landings, lights and flights home.
 */
namespace Velmora.MiniGames.PlugMatch;

/// <summary>Drag each plug to a socket of its colour. A plug may only land next to those that it is corded to.</summary>
public sealed partial class PlugMatchGame : TieredGame
{
    /// <summary>What a plug is doing, apart from the cell that it has.</summary>
    sealed class Plug
    {
        /// <summary>Its light, 0 to 1.</summary>
        public float RightK;

        /// <summary>
        /// Seconds since the plug landed. It starts at LongAgo, so that plugs on a fresh board show
        /// no landing.
        /// </summary>
        public float LandT = LongAgo;
        public Land LandKind;

        /// <summary>After a refused drop: where it was let go, and the share of its way home that it has flown.</summary>
        public (Pt From, float T)? Back;
    }

    const float TouchLift = 34, LongAgo = 9;

    public static readonly Box AREA = new(30, 164, 330, 362);

    /// <summary>How far down the stage the plate's coordinates begin.</summary>
    public static readonly float DY = Board.PANEL.y - Breadboard.PLATE.y;

    /// <summary>In hertz: each further right plug sounds the next.</summary>
    static readonly float[] RIGHT_NOTES = [784, 880, 988, 1175, 1319, 1480, 1568, 1760];

    readonly BoardNote banner = BoardNote.Banner(
        Board.MessageStrip.Bottom - DY, Breadboard.PLATE.w - 40, stays: 2.6f, fill: Css.C("rgba(16,20,28,0.9)"));

    readonly KeptText<(int Right, int All)> statusText = new(n => L.Tr("đúng {[p0]}/{[p1]}", "right {[p0]}/{[p1]}", n.Right, n.All));

    Deck B = null!;
    /// <summary>
    /// The cell of each plug, no two alike. It is a copy of the deck's start, because DoMove writes
    /// into it.
    /// </summary>
    int[] at = [];
    Plug[] plugs = [];
    Effects effects = new(0);

    /// <summary>The distance between cells, and the centre of the first.</summary>
    float U, OX, OY;

    /// <summary>
    /// winT is -1 until the board is solved, and Tick advances it only from 0 up.
    /// </summary>
    float clock, winT;

    /// <summary>The held plug, the point at which it would drop, and how far that is above the pointer.</summary>
    (int Plug, Pt At, float Lift)? drag;

    bool touched;

    public override string Key => "plugmatch";

    public override string Title => L.Tr("Ghép phích màu", "Plug match");

    public override float HintDY => -18;

    public override float? FlashY => Board.MessageStrip.y;

    public override Box WinPanel => Breadboard.PLATE with { y = Board.PANEL.y };

    public override string? BoardStatus => B == null ? null : statusText.For((RightNow, B.Plugs));

    public Deck Current => B;

    public int BoardNo { get; private set; }

    public int[] At => [.. at];

    public int MovesMade { get; private set; }

    public int RightNow => Rules.RightCount(B, at);

    public bool Dragging => drag != null;

    /// <summary>The big lamp's brightness, 0 to 1.</summary>
    public float Led => Maths.Clamp01(2.5f * winT);

    public string? FlashText => banner.Text;

    public bool FlashBad => banner.Bad;

    /// <summary>The plug that the hand or the demo is carrying, or -1.</summary>
    int MovingIndex => drag?.Plug ?? (DemoPlaying && demoT >= 0 ? PlugAt(demoList[demoI].From) : -1);

    /// <summary>
    /// Before a board starts, at is empty: the count is 0 without B being read, and Max avoids
    /// dividing by zero.
    /// </summary>
    public override float Progress() => Won ? 1 : (float)RightNow / Math.Max(at.Length, 1);

    public override void Start(int job, int variant) => StartBoard(BoardFor(job, variant));

    public void StartBoard(int b)
    {
        BoardNo = Math.Clamp(b, 1, BoardTotal);
        B = BoardData(BoardNo);
        // Three columns by two rows would allow 110 across and 181 down, so the cap of 92 decides;
        // four by five gives 362 / 5 = 72.4.
        U = MathF.Min(MathF.Min(AREA.w / B.Cols, AREA.h / B.Rows), 92);
        (OX, OY) = AREA.Centre.Moved(-U * (B.Cols - 1) / 2, -U * (B.Rows - 1) / 2);
        at = [.. B.Start];
        // Needs B and at already set, since IsRight reads both. Plugs that begin right are lit at
        // once instead of fading in.
        plugs = [.. at.Select((_, i) => new Plug { RightK = IsRight(i) ? 1 : 0 })];
        (drag, touched, Won, MovesMade, winT, demoList, demoI) = (null, false, false, 0, -1, [], 0);
        effects = new(U);
        banner.Clear();
        // The keys hold only cells, so a move kept from another deck could be taken for one on
        // this board.
        way.Clear();
        LayCords();
    }

    /// <summary>A cell's centre on the stage.</summary>
    public Pt SocketPoint(int s) => SockPx(s).Moved(0, DY);

    public int PlugAt(int s) => Array.IndexOf(at, s);

    public bool IsRight(int i) => Rules.IsRight(B, at, i);

    public Light PlugLight(int i)
    {
        var plug = plugs[i];
        float seated = plug.LandT - Pose.SEAT_DROP;
        // Flares as the plug seats and then fades: half a second later about a tenth is left.
        float boost = plug.LandKind == Land.Right && seated >= 0 ? plug.RightK * MathF.Exp(-4.5f * seated) : 0;
        return new(plug.RightK, boost, AtRest(i) && B.Cells[at[i]] >= 0 && !IsRight(i));
    }

    public override void Down(Pt p)
    {
        // The reach is under half the spacing, so a press can match one socket at most and the
        // gaps between them do nothing.
        int s = Won || DemoPlaying || Dragging ? -1 : SocketAt(p.Moved(0, -DY), 0.46f * U);
        if (s < 0)
            return;
        int i = PlugAt(s);
        if (i < 0)
        {
            banner.Show(L.Tr("Lỗ trống: kéo một phích vào đây", "An empty hole: drag a plug here"), bad: false);
            return;
        }
        (touched, drag, plugs[i].Back) = (true, (i, default, Input.Lift(TouchLift)), null);
        // Fills in the drop point, which was left at its default just above.
        Move(p);
        MiniAudio.Play("lift");
    }

    public override void Move(Pt p)
    {
        if (drag is { } held)
            drag = held with { At = p.Moved(0, -DY - held.Lift) };
    }

    public override void Up(Pt p)
    {
        // Takes in the release point first, as it may differ from that of the last Move.
        Move(p);
        if (drag is not var (i, point, _))
            return;
        // Cleared before the drop is judged, so that the drag ends even when the move is refused.
        drag = null;
        // A drop out of reach of any socket gives -1, which MoveError answers with "none". That
        // and "same" get only a soft tap below, with no banner.
        string reason = DoMove(at[i], DropSocket(point));
        if (reason == "")
            return;
        plugs[i].Back = (point, 0);
        if (reason == "cord")
        {
            Refuse(L.Tr(
                "Dây ngắn: phích chỉ tới được lỗ sát phích chung dây (kể cả chéo)",
                "Short cable: a plug only reaches the holes next to the plugs it is tied to (corners too)"));
        }
        else if (reason == "full")
        {
            Refuse(L.Tr("Lỗ đó có phích rồi. Thả vào lỗ trống", "That hole has a plug already. Drop it in an empty one"));
        }
        else
        {
            MiniAudio.Play("tap", 0.6f, 0.8f);
        }
    }

    /// <summary>Empty when done; else nothing has changed, and it gives "empty" or the reason of <see cref="Rules.MoveError"/>.</summary>
    public string DoMove(int from, int to)
    {
        int i = PlugAt(from);
        string reason = i < 0 ? "empty" : Rules.MoveError(B, at, i, to);
        if (reason != "")
            return reason;
        at[i] = to;
        MovesMade++;
        // Must follow the change to at, because IsRight looks at the plug's new cell.
        var kind = IsRight(i) ? Land.Right : B.Cells[to] == Deck.Plain ? Land.Plain : Land.Wrong;
        // A new Plug also puts the light out and drops any flight home.
        plugs[i] = new Plug { LandT = 0, LandKind = kind };
        // Only a right landing can complete the board, so the win is looked for in Seat alone.
        if (kind == Land.Right)
            Seat(to);
        else
            MiniAudio.Play("place", 1, kind == Land.Plain ? 1 : 0.8f);
        return "";
    }

    public override void Tick(float dt, float t)
    {
        clock += dt;
        winT += winT >= 0 ? dt : 0;
        banner.Tick(dt);
        effects.Tick(dt);
        for (int i = 0; i < plugs.Length; i++)
        {
            var plug = plugs[i];
            plug.LandT = MathF.Min(LongAgo, plug.LandT + dt);
            // The light waits until the plug has dropped in, then takes 1/8 s to fill; it goes out
            // in 1/5 s once the plug is lifted.
            bool glows = AtRest(i) && IsRight(i) && plug.LandT >= Pose.SEAT_DROP;
            plug.RightK = Maths.Clamp01(plug.RightK + (glows ? 8 : -5) * dt);
            if (plug.Back is not var (from, flown))
                continue;
            // The flight home takes a quarter of a second.
            flown += 4 * dt;
            plug.Back = flown < 1 ? (from, flown) : null;
            // Starting at SEAT_DROP skips the drop, so RestPose shows just the weaker bounce of a
            // reseat.
            if (flown >= 1 && IsRight(i))
                (plug.LandT, plug.LandKind) = (Pose.SEAT_DROP, Land.Reseat);
        }
    }

    /// <summary>
    /// In plate coordinates, with cells numbered row by row: on three columns, cell 4 is column 1,
    /// row 1. SocketPoint adds DY for the stage.
    /// </summary>
    Pt SockPx(int s) => new(OX + U * (s % B.Cols), OY + U * (s / B.Cols));

    bool AtRest(int i) => i != MovingIndex && plugs[i].Back == null;

    /// <summary>
    /// Slightly over half the spacing, so two sockets can be in reach and the nearer one wins.
    /// </summary>
    int DropSocket(Pt point) => SocketAt(point, 0.52f * U);

    /// <summary>The nearest within reach, or -1.</summary>
    int SocketAt(Pt point, float reach)
    {
        int nearest = -1;
        for (int s = 0; s < B.Cells.Length; s++)
        {
            float distance = SockPx(s).DistanceTo(point);
            if (Rules.IsSocket(B, s) && distance < reach)
                (nearest, reach) = (s, distance);
        }
        return nearest;
    }

    void Refuse(string why)
    {
        banner.Show(why, bad: true);
        MiniAudio.Play("error");
        MiniHaptics.Vibrate(20);
    }

    void Seat(int s)
    {
        effects.SoundLater(Pose.SEAT_DROP, "snap");
        effects.SeatFx(SockPx(s), Ramp.COLORS[B.Cells[s]]);
        // Set before the buzz and the note, which both depend on it.
        Won = Rules.Solved(B, at);
        MiniHaptics.Vibrate(Won ? 20 : 12);
        if (!Won)
        {
            // The plug just seated is right, so RightNow is at least 1 and the index at least 0. A
            // third right plug plays 988, and counts past the last note repeat it.
            effects.SoundLater(0.11f, "beep", 0.6f, RIGHT_NOTES[Math.Min(RightNow, RIGHT_NOTES.Length) - 1] / 523.25f);
            return;
        }
        // Starts the win clock from its -1.
        winT = MathF.Max(winT, 0);
        banner.Clear();
        foreach (int cell in at)
            effects.Burst(SockPx(cell));
    }
}
