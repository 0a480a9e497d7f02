namespace Velmora.MiniGames.Battery;

// Where things lie, in the board's own units: as the game area's, but 54 higher.
public sealed partial class BatteryGame
{
    /// <summary>A row of a holder or, with c the number of holders, a spot of the tray.</summary>
    public readonly record struct Slot(int c, int k);

    const float DY = 54;
    const float LAMP = 34, WALL = 12;

    /// <summary>The room of a row's spring and of its contact, and how far a backwards battery presses into the spring.</summary>
    const float SPR = 12, CON = 3, JAM = 4;

    const float UNDO_X = 12.09f, UNDO_Y = 612.108f, UNDO_H = 40;

    static readonly Box FRAME = new(12, 64, 366, 400), PLATE = new(21, 73, 348, 382);
    static readonly Box AREA = new(29, 124, 332, 322), TRAY = new(12, 476, 366, 124);

    /// <summary>A battery's length and diameter, by its size.</summary>
    static readonly float[] SZ_L = [104, 88], SZ_D = [27, 20];

    Box[] hs = [], spots = [];

    /// <summary>Every slot: the holders' rows in order, then the tray's spots.</summary>
    Slot[] slots = [];

    float undoTextW = 24;

    public int HN => deck.holders.Length;

    public float UndoW => undoTextW + 37 + 13;

    public Box UndoStage => new(UNDO_X, UNDO_Y + DY, UndoW, UNDO_H);

    public override Box WinPanel => FRAME with { y = FRAME.y + DY };

    public Pt SlotStage(int c, int k) => SlotPos(new(c, k)).Moved(0, DY);

    public Pt LampStage(int i) => LampPos(i).Moved(0, DY);

    public bool InUndo(Pt q) => new Box(UNDO_X, UNDO_Y, UndoW, UNDO_H + 4).Holds(q);

    /// <summary>Two holders to a row, the rows in the middle of the plate.</summary>
    void Layout()
    {
        const float rowGap = 16, spotGap = 18;
        hs = [.. deck.holders.Select(
            holder => new Box(0, 0, SZ_L[holder.size] + 2 * WALL + SPR + CON, holder.cap * (SZ_D[holder.size] + 7) + 12))];
        float[] heights = [.. hs.Chunk(2).Select(row => row.Max(box => box.h) + LAMP + rowGap)];
        for (int i = 0; i < HN; i++)
        {
            float share = i % 2 == 1 ? 0.75f : i == HN - 1 ? 0.5f : 0.25f;
            hs[i].x = AREA.x + share * AREA.w - hs[i].w / 2;
            hs[i].y = AREA.Centre.y - (heights.Sum() - rowGap) / 2 + heights.Take(i / 2).Sum() + LAMP;
        }
        float width = SZ_L[0] + 26, left = TRAY.Centre.x - (deck.tray * (width + spotGap) - spotGap) / 2;
        spots = [.. Enumerable.Range(0, deck.tray).Select(j => new Box(left + j * (width + spotGap), TRAY.y + 30, width, SZ_D[0] + 18))];
        int[] rooms = [.. deck.holders.Select(holder => holder.cap), deck.tray];
        slots = [.. rooms.SelectMany((room, c) => Enumerable.Range(0, room).Select(k => new Slot(c, k)))];
    }

    /// <summary>The tray counts as AA.</summary>
    int SizeOf(int c) => c < HN ? deck.holders[c].size : 0;

    /// <summary>The list of a position that a slot belongs to.</summary>
    int CoreOf(Slot slot) => 2 * slot.c + (slot.c < HN ? Batt.SpringSide(slot.k) : 0);

    float RowY(int c, int k) => hs[c].y + 6 + (k + 0.5f) * (SZ_D[SizeOf(c)] + 7);

    Pt LampPos(int i) => new(hs[i].Centre.x, hs[i].y - LAMP + 9);

    Pt SlotPos(Slot slot) => slot.c == HN
        ? spots[slot.k].Centre
        : new(hs[slot.c].x + WALL + (Batt.SpringSide(slot.k) == 1 ? CON : SPR) + SZ_L[SizeOf(slot.c)] / 2, RowY(slot.c, slot.k));

    Pt SeatPos(Slot slot, Bat b) => SlotPos(slot).Moved(!WrongAt(slot, b) ? 0 : Batt.SpringSide(slot.k) == 1 ? JAM : -JAM, 0);

    /// <summary>The tip of a spring that a backwards battery presses.</summary>
    Pt JamPos(Slot slot) => new(Batt.SpringSide(slot.k) == 1 ? hs[slot.c].Right - 20 : hs[slot.c].x + 20, RowY(slot.c, slot.k));

    bool WrongAt(Slot slot, Bat b) => slot.c < HN && !Batt.RightWay(Batt.SpringSide(slot.k), b.Code);

    Slot? BatteryAt(Pt p)
    {
        foreach (var slot in slots)
        {
            var off = Vector2.Abs((Vector2)p - SlotPos(slot));
            if (cont.ContainsKey(slot) && off.X <= SZ_L[SizeOf(slot.c)] / 2 + 6 && off.Y <= MathF.Max(SZ_D[SizeOf(slot.c)] / 2 + 4, 15))
                return slot;
        }
        return null;
    }

    /// <summary>The nearest slot that is free, or the battery's own. A battery is long, so a miss to the side counts less.</summary>
    Slot? DropAt(Pt p, Slot own)
    {
        (Slot? best, float nearest) = (null, 44);
        foreach (var slot in slots)
        {
            float distance = (((Vector2)p - SlotPos(slot)) * new Vector2(0.45f, 1)).Length();
            if (distance < nearest && (slot == own || !cont.ContainsKey(slot)))
                (best, nearest) = (slot, distance);
        }
        return best;
    }
}
