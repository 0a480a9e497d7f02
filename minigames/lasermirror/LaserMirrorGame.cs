/*
 * Turns touches into moves on the board and keeps the state that the painters show. Down takes
 * hold of a piece, Move lifts it off its cell once it strays, and Up turns it, lands it or sends
 * it back to the tray; DoMove reaches the same steps without a pointer. Every change to the pieces
 * ends in Reevaluate, which traces the beam again and, unless quiet, warns, reports lit lenses and
 * declares the win. Tick only runs clocks and animations. Load must set up a level before anything
 * else, as the per-cell arrays are sized by it.
 */
using static Velmora.MiniGames.LaserMirror.Palette;

namespace Velmora.MiniGames.LaserMirror;

/// <summary>
/// The laser puzzle: drag mirrors and prisms onto a grid and tap to turn them, until the beam passes every lens and no red chip.
/// This file takes the touches, makes the moves and says what they led to.
/// </summary>
public sealed partial class LaserMirrorGame : TieredGame
{
    /// <summary>The piece in hand.</summary>
    /// <param name="Cell">Where it was taken from; -1 for the tray.</param>
    /// <param name="Lift">How far above the pointer it rides.</param>
    sealed record Drag(Piece Piece, int Cell, Pt Start, float Lift)
    {
        /// <summary>
        /// The farthest it has been from the start. It never shrinks, so a long drag that comes
        /// back to its start is still no tap.
        /// </summary>
        float strayed;

        public Pt At { get; private set; } = Start;

        /// <summary>It has left its place.</summary>
        public bool Moved = Cell < 0;

        public bool FromBoard => Cell >= 0;

        public bool Strays => strayed > TapReach;

        public bool Tapped => FromBoard && strayed <= Input.ClickSlop(TapReach);

        /// <summary>
        /// Up judges the landing cell by this point, not by the pointer.
        /// </summary>
        public Pt Centre => At.Moved(0, -Lift);

        public void Follow(Pt p) => (At, strayed) = (p, MathF.Max(strayed, p.DistanceTo(Start)));
    }

    /// <summary>A piece on its way back to the tray; T runs from 0 to 1.</summary>
    readonly record struct Flyback(Piece Piece, Pt From, float T = 0);

    readonly record struct Smoke(Pt At, float R, float Age = 0);

    const float TapReach = 8;
    /// <summary>
    /// TurnLasts and SmokeLasts are seconds; FlybackRate is a share per second, so a flight takes 1
    /// / 3.2, about 0.31 seconds.
    /// </summary>
    const float TurnLasts = 0.16f, SmokeLasts = 1.3f, FlybackRate = 3.2f;

    readonly List<Flyback> backs = [];
    readonly List<Smoke> smoke = new(32);
    readonly Random rnd = new(7);
    /// <summary>
    /// One entry for each cell; a default Piece means an empty one.
    /// </summary>
    Piece[] pieces = [];
    int trayM, trayS;
    Rays tr = new();
    Drag? drag;
    QuickClicks clicks;
    float time;

    /// <summary>Seconds since the beam has won; -1 before.</summary>
    float winT = -1;

    /// <summary>For each cell, how much of its piece's quarter turn is still to come.</summary>
    float[] spin = [];

    /// <summary>For each cell, the colour of the beam behind it.</summary>
    int[] lensCol = [];

    /// <summary>
    /// Fills the per-cell arrays, so that the game can be used before Start names a board.
    /// </summary>
    public LaserMirrorGame() => Load(B);

    /// <summary>0 for a board that was handed in.</summary>
    public int BoardNo { get; private set; }

    public Level B { get; private set; } = DECK[0];

    public int Moves { get; private set; }

    public Rays Beam => tr;

    public int LitCount => tr.Lit.Count;

    public int RedCount => tr.Red.Count;

    public int LensCount => tr.NLens;

    public override string Key => "laser";

    public override string Title => L.Tr("Chỉnh gương laser", "Laser mirrors");

    static string BoltedText => L.Tr("Gương bắt vít: chỉ xoay được, không nhấc ra", "A bolted mirror only turns: it cannot be lifted");

    public Piece PieceAt(int cell) => pieces[cell];

    public int TrayLeft(char k) => k == 's' ? trayS : trayM;

    /// <summary>
    /// Short of a win it stops at 0.95, even with all lenses lit. Two of four give 0.5, and a board
    /// without lenses gives 0 instead of a division by zero.
    /// </summary>
    public override float Progress() => Won || tr.Win ? 1 : LensCount == 0 ? 0 : MathF.Min((float)LitCount / LensCount, 0.95f);

    public override void Start(int job, int variant)
    {
        BoardNo = BoardFor(job, variant);
        Load(BoardData(BoardNo));
    }

    public void StartLevel(Level level)
    {
        BoardNo = 0;
        Load(level);
    }

    public override void Tick(float dt, float t)
    {
        time += dt;
        clicks.Tick(dt);
        for (int i = 0; i < backs.Count; i++)
            backs[i] = backs[i] with { T = backs[i].T + FlybackRate * dt };
        backs.RemoveAll(back => back.T >= 1);
        for (int cell = 0; cell < spin.Length; cell++)
            spin[cell] = MathF.Max(0, spin[cell] - dt / TurnLasts);
        TickSmoke(dt);
        if (winT >= 0)
            winT += dt;
    }

    public override void Down(Pt p)
    {
        if (Won || demoOn || drag != null)
            return;
        p = p.Moved(0, -DY);
        int cell = CellAt(p);
        if (cell < 0)
            PressTray(p);
        else if (pieces[cell].Any)
            drag = new(pieces[cell], cell, p, Input.Lift(Lift));
        else
            Flash(AboutCell(cell), true);
    }

    /// <summary>A mirror has two ways to stand, so back is the same as on.</summary>
    public override void TurnBack(Pt p)
    {
        // The key ~cell is negative (cell 5 gives -6), so clicks can't mistake it for the plain
        // cell number that Up passes.
        if (!Won && !demoOn && drag == null && CellAt(p.Moved(0, -DY)) is >= 0 and var cell && pieces[cell].Any && !clicks.Again(~cell))
            TurnPiece(cell);
    }

    public override void Move(Pt p)
    {
        if (drag == null)
            return;
        drag.Follow(p.Moved(0, -DY));
        if (drag.Moved || !drag.Strays)
            return;
        if (!drag.Piece.Loose)
        {
            // ClickSlop may allow more than TapReach, and within it the press can still end as a
            // tap. Beyond it the hold is dropped, so the release won't turn the mirror and the
            // message comes only once.
            if (drag.Tapped)
                return;
            Flash(BoltedText, true);
            drag = null;
            return;
        }
        drag.Moved = true;
        // The cell is emptied only now, so a press that stays in place leaves the beam alone. The
        // change is quiet, as the player shouldn't win with the piece still in hand.
        PutQuietly(default, drag.Cell);
        MiniAudio.Play("lift");
    }

    public override void Up(Pt p)
    {
        if (drag is not { } held)
            return;
        drag = null;
        int target = CellAt(held.Centre);
        if (held.Tapped)
        {
            // The piece may have been lifted within the click's slop. TurnPiece reads it from the
            // board, so it must be back there first.
            Home(held);
            if (!clicks.Again(held.Cell))
                TurnPiece(held.Cell);
        }
        else if (target < 0)
        {
            PutAway(held.Piece, held.Centre);
        }
        else if (Refuses(target))
        {
            Home(held);
            Reevaluate(quiet: false);
        }
        else
        {
            Land(held.Piece, target);
        }
    }

    /// <summary>Makes a move as a player would, by the same rules. False when it can't be made.</summary>
    public bool DoMove(Step step)
    {
        int from = step.Kind == StepKind.Shift ? step.From : step.Cell;
        if (Won || drag != null || step.Cell < 0 || step.Cell >= B.N || from < 0 || from >= B.N)
            return false;
        var piece = pieces[from];
        switch (step.Kind)
        {
            // The order matters: TrayHas and Refuses both speak to the player, so the cell is
            // asked about only when the tray has a piece.
            case StepKind.Place when step.K is 'm' or 's' && TrayHas(step.K) && !Refuses(step.Cell):
                TrayAdd(step.K, -1);
                Land(new(step.K, 0), step.Cell);
                return true;
            case StepKind.Shift when piece.K == 'b':
                Flash(BoltedText, true);
                return false;
            // The piece still stands on its own cell here, so Refuses would turn that cell down.
            // In a drag the cell is already empty when Up asks. Either way the landing counts as a
            // move.
            case StepKind.Shift when piece.Loose && (step.Cell == from || !Refuses(step.Cell)):
                PutQuietly(default, from);
                Land(piece, step.Cell);
                return true;
            case StepKind.Turn when piece.Any:
                TurnPiece(from);
                return true;
            case StepKind.Back when piece.Loose:
                PutQuietly(default, from);
                PutAway(piece, CellC(from));
                return true;
            default:
                return false;
        }
    }

    void Load(Level level)
    {
        B = level;
        Layout(level);
        (demoOn, Won, winT, Moves, time, hintKey) = (false, false, -1, 0, 0, default);
        demoList.Clear();
        smoke.Clear();
        spin = new float[level.N];
        int lenses = 0;
        // Lenses take the palette's colours in cell order, starting over when it runs out: lenses
        // at cells 4 and 9 get the first and the second. All other cells get the laser's own
        // colour.
        lensCol = Array.ConvertAll(level.Cells, letter => letter == 'L' ? PALETTE[lenses++ % PALETTE.Length] : LASER_RGB);
        // Comes last, because it traces the beam on the new level. That trace is quiet, as the one
        // before it belongs to another board.
        ClearBoard();
    }

    /// <summary>Every loose piece is in the tray again, and every bolted one at its first turn.</summary>
    void ClearBoard()
    {
        (pieces, trayM, trayS, drag) = (Laser.StartPieces(B), B.TrayM, B.TrayS, null);
        backs.Clear();
        Reevaluate(quiet: true);
    }

    void PressTray(Pt p)
    {
        char kind = Slots.FirstOrDefault(k => SlotBox(k).Holds(p));
        if (kind == 0 || !TrayHas(kind))
            return;
        // The piece leaves the count at the press, not at the landing; FlyToTray gives it back if
        // it finds no cell.
        TrayAdd(kind, -1);
        drag = new(new(kind, 0), -1, p, Input.Lift(Lift));
        MiniAudio.Play("lift");
    }

    /// <summary>Tells the player when it hasn't.</summary>
    bool TrayHas(char k)
    {
        if (TrayLeft(k) > 0)
            return true;
        string none = k == 's'
            ? L.Tr("Hết lăng kính trong khay", "No prisms left in the tray")
            : L.Tr("Hết gương trong khay", "No mirrors left in the tray");
        Flash(none, true);
        return false;
    }

    void TrayAdd(char k, int d)
    {
        if (k == 's')
            trayS += d;
        else
            trayM += d;
    }

    string AboutCell(int cell) => B.Cells[cell] switch
    {
        '#' => L.Tr("Linh kiện chắn tia, không đặt gương lên được", "A part blocks the beam: no mirror can go on it"),
        'L' when tr.Lit.Contains(cell) => L.Tr("Thấu kính này đã sáng", "This lens is lit"),
        'L' => L.Tr("Thấu kính: tia phải chiếu qua đây", "A lens: the beam must pass through here"),
        'S' => L.Tr("Đầu laser: tia bắn thẳng theo mũi tên", "The laser: the beam shoots straight ahead"),
        'X' => L.Tr("Chip đỏ: tia chiếu vào là cháy, phải để tối", "Red chip: the beam burns it, keep it dark"),
        _ => L.Tr("Kéo gương từ khay xuống ô trống", "Drag a mirror from the tray onto an empty cell"),
    };

    /// <summary>Why no piece can land on a cell; null when one can.</summary>
    string? WhyText(int cell) => (pieces[cell].K, B.Cells[cell]) switch
    {
        ('b', _) => L.Tr("Ô đó có gương bắt vít rồi", "A bolted mirror is on that cell"),
        ('m' or 's', _) => L.Tr("Ô đó có gương rồi", "That cell has a mirror already"),
        (_, '#') => L.Tr("Ô đó có linh kiện, không đặt gương được", "A part sits there: no mirror can go on it"),
        (_, 'L') => L.Tr("Không đặt gương lên thấu kính", "Mirrors cannot go on a lens"),
        (_, 'X') => L.Tr("Không đặt gương lên chip đỏ", "Mirrors cannot go on the red chip"),
        (_, 'S') => L.Tr("Không đặt gương lên đầu laser", "Mirrors cannot go on the laser"),
        _ => null,
    };

    /// <summary>Tells the player why, when it does.</summary>
    bool Refuses(int cell)
    {
        if (WhyText(cell) is not { } why)
            return false;
        Flash(why, false);
        return true;
    }

    void TurnPiece(int cell)
    {
        // For the beam the piece turns at once; only the drawing lags behind, while Tick brings
        // this down to 0.
        spin[cell] = 1;
        MiniHaptics.Vibrate(8);
        Put(pieces[cell].Turned, cell, "switch");
    }

    void Land(Piece piece, int cell)
    {
        MiniHaptics.Vibrate(12);
        Put(piece, cell, "place");
    }

    void Put(Piece piece, int cell, string sound)
    {
        pieces[cell] = piece;
        // The only place that counts moves: turns and landings do, lifting and putting away don't.
        Moves++;
        MiniAudio.Play(sound);
        Reevaluate(quiet: false);
    }

    void PutQuietly(Piece piece, int cell)
    {
        pieces[cell] = piece;
        Reevaluate(quiet: true);
    }

    void PutAway(Piece piece, Pt from)
    {
        FlyToTray(piece, from);
        MiniAudio.Play("beep", 0.45f, 0.62f);
        // The lifting was quiet, so a win that comes from taking the piece off the board is
        // declared here.
        Reevaluate(quiet: false);
    }

    void FlyToTray(Piece piece, Pt from)
    {
        // The count goes up at once, so the piece can be taken again while its flight is still
        // being shown.
        TrayAdd(piece.K, 1);
        backs.Add(new(piece, from));
    }

    void Home(Drag held)
    {
        if (held.FromBoard)
            PutQuietly(held.Piece, held.Cell);
        else
            FlyToTray(held.Piece, held.Centre);
    }

    /// <summary>Traces the beam anew. A quiet change, such as lifting a piece, says nothing and can't win.</summary>
    void Reevaluate(bool quiet)
    {
        var prevTr = tr;
        tr = Laser.Trace(B, pieces);
        if (quiet)
            return;
        // Warns only of chips that weren't hit before: going from {3} to {3, 7} it does, from {3,
        // 7} to {3} it doesn't.
        if (!tr.Red.IsSubsetOf(prevTr.Red))
        {
            string warning = L.Tr(
                "Tia chiếu vào chip đỏ: chip sẽ cháy! Đổi đường tia đi chỗ khác",
                "The beam hits the red chip: it will burn! Send the beam another way");
            Flash(warning, false);
            MiniAudio.Play("sizzle");
            MiniHaptics.Vibrate(40);
        }
        else if (!tr.Win && LitCount > prevTr.Lit.Count && LensCount >= 2)
        {
            Flash(L.Tr("Thấu kính sáng: {[p0]}/{[p1]}", "Lenses lit: {[p0]}/{[p1]}", LitCount, LensCount), true);
            MiniAudio.Play("beep", 0.7f, 1.6f);
        }
        Won |= tr.Win;
        // The first win starts the clock at 0 and a running one is left alone: -1 becomes 0, 2.5
        // stays 2.5. Won, unlike this, stays set until Load.
        winT = tr.Win ? MathF.Max(winT, 0) : -1;
    }

    void TickSmoke(float dt)
    {
        // Gives about nine puffs a second at usual frame rates: with 60 frames a second the chance
        // is 0.15 each time.
        if (RedCount > 0 && rnd.NextSingle() < 9 * dt)
        {
            int chosen = rnd.Next(RedCount);
            foreach (int chip in tr.Red)
            {
                // A set has no index, so this counts down to the chosen chip: 2 picks the third
                // one met.
                if (chosen-- == 0)
                    smoke.Add(new(CellC(chip).Moved(0.4f * CS * (rnd.NextSingle() - 0.5f), -0.2f * CS), 3 + 3 * rnd.NextSingle()));
            }
        }
        for (int i = 0; i < smoke.Count; i++)
        {
            (var at, float r, float age) = smoke[i];
            age += dt;
            smoke[i] = new(at.Moved(18 * dt * MathF.Sin(r + 4 * age), -22 * dt), r + 6 * dt, age);
        }
        smoke.RemoveAll(puff => puff.Age >= SmokeLasts);
    }
}
