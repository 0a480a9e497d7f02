namespace Velmora.MiniGames.LaserMirror;

// Where things lie. The game works in units of its own, which are the stage's moved up by DY.
public sealed partial class LaserMirrorGame
{
    const float DW = 390, TOP = 60, BOTTOM = 604, GUT = 16, CMAX = 64;
    const float RIM = 5, LIP = 4, EDGE = 12, PILL_Y = 12, PILL_H = 28, HEAD = 54;
    const float TRAY_GAP = 6, TRAY_H = 74, TILE = 64, LABEL_GAP = 10, LABEL_W = 78, TRAY_U = 64;
    const string SLOTS_M = "m", SLOTS_MS = "ms";

    static readonly float SESSION_PILL_MID = Board.PANEL.y + Board.HINT_TOP + 14 + Board.HINT_H / 2;

    Box FRAME, PLATE, TRAY;

    /// <summary>The size of a cell, and the grid's top left corner.</summary>
    float CS = 40, GX, GY;

    public float DY { get; private set; }

    public float CellSize => CS;

    /// <summary>How far above a finger a held piece rides.</summary>
    public float Lift => MathF.Max(0.66f * CS, 34);

    public Box FrameRect => FRAME with { y = FRAME.y + DY };

    public Box TrayRect => TRAY with { y = TRAY.y + DY };

    public override Box WinPanel => FrameRect;

    public override float? FlashY => Board.MessageStrip.y;

    Box Grid => new(GX, GY, CS * B.W, CS * B.H);

    /// <summary>The kinds that have a place in the tray.</summary>
    string Slots => B.TrayS < 1 ? SLOTS_M : SLOTS_MS;

    public Pt CellCenter(int i) => CellC(i).Moved(0, DY);

    public Pt SlotCenter(char k) => SlotC(k).Moved(0, DY);

    public Pt ToPx(float x, float y) => new(GX + CS * x, GY + CS * y);

    static float JsRound(float v) => MathF.Floor(v + 0.5f);

    void Layout(Level level)
    {
        const float tallest = BOTTOM - TOP - TRAY_GAP - TRAY_H;
        CS = MathF.Min(MathF.Min((DW - 2 * GUT) / level.W, (tallest - HEAD - EDGE) / level.H), CMAX);
        (float w, float h) = (CS * level.W + 2 * EDGE, CS * level.H + HEAD + EDGE);
        FRAME = new((DW - w) / 2, JsRound((tallest - h) / 2 + TOP), w, h);
        PLATE = FRAME.Grown(-RIM);
        (GX, GY) = (FRAME.x + EDGE, FRAME.y + HEAD);
        TRAY = new(FRAME.x, FRAME.Bottom + TRAY_GAP, w, TRAY_H);
        // The head of the frame comes to lie under the session's hint.
        DY = SESSION_PILL_MID - (FRAME.y + RIM + PILL_Y + PILL_H / 2);
    }

    Pt CellC(int i) => ToPx(i % B.W + 0.5f, i / B.W + 0.5f);

    /// <summary>-1 off the grid.</summary>
    int CellAt(Pt p)
    {
        (int x, int y) = ((int)MathF.Floor((p.x - GX) / CS), (int)MathF.Floor((p.y - GY) / CS));
        return B.Holds(x, y) ? x + y * B.W : -1;
    }

    Box SlotBox(char k)
    {
        float width = MathF.Min((TRAY.w - 12) / Slots.Length, 184);
        return new(TRAY.x + (TRAY.w - width * Slots.Length) / 2 + width * Slots.IndexOf(k), TRAY.y + 4, width, TRAY.h - 8);
    }

    /// <summary>The middle of a slot's well, which stands to the left of its label.</summary>
    Pt SlotC(char k) => SlotBox(k).Centre.Moved(-(LABEL_GAP + LABEL_W) / 2, 0);
}
