/*
 * Works out the size of the device from its kind and its keys, and from that the place of the door
 * and of what lies on it. Lay sets the sizes and the slots; the boxes are computed from them at
 * each call, so Lay must have run for the current board before they are read. Device parts are
 * offsets from DevBox, which itself hangs from Door, so a change of devW or devH moves them all.
 */
namespace Velmora.MiniGames.Manifold;

// Where the door, the device and its keys, wheels, dial and papers lie. Angles are degrees, clockwise from the right.
public sealed partial class ManifoldGame
{
    /// <summary>The margin under the device, the seam above it, the compartment's height, the display's, and the gap under that.</summary>
    const float PAD = 18, SEAM = 32, COMP = 92, DISP = 34, DGAP = 10;

    const float KS = 0.76f;
    const float LogPitch = 27;
    const float Radian = MathF.PI / 180;

    /// <summary>The size of a key, of the block of keys, and of the device.</summary>
    float KW = 68, KH = 56, aw, ah, devW, devH;

    /// <summary>From the corner of the block of keys.</summary>
    readonly List<Pt> slots = [];

    /// <summary>
    /// For each key, the index of the slot that it belongs in; at holds the corner where it is now,
    /// which differs while it moves.
    /// </summary>
    int[] slot = [];
    Pt[] at = [];

    public Box Door
    {
        get
        {
            float w = MathF.Max(devW, 242) + 2 * PAD, h = 12 + COMP + SEAM + devH + PAD;
            float top = Board.PANEL.y + Board.HINT_BAND + 14;
            // Centred between top and 622; a door too tall for that starts at top and runs on
            // below.
            return new(Board.PANEL.Centre.x - w / 2, top + MathF.Max(0, (622 - top - h) / 2), w, h);
        }
    }

    public Box DevBox => new(Door.Centre.x - devW / 2, CompBox(Door).Bottom + SEAM, devW, devH);

    public Box DispBox => OnDevice(0, 0, devW, DISP);

    public Box TicketBox => new(DevBox.x, LockRow, 188, 100);

    public Box CoverBox => new(DevBox.x + 198, LockRow, devW - 198, 100);

    /// <summary>
    /// Placed after the last wheel: with n wheels it ends at 54n + 66, which leaves 14 of the
    /// device's 54n + 80.
    /// </summary>
    public Box ValiBtn => new(WheelBox(wheel.Length - 1).Right + 18, DevBox.y + 40, 46, 56);

    public Box CardBox => OnDevice(196, 44, 92, 104);

    /// <summary>
    /// Ends at 27 per line plus 96, within the 27 per line plus 100 that Lay gives the phone.
    /// </summary>
    public Box LogBox => OnDevice(196, 6, 92, LogPitch * B.lines.Length + 90);

    public Box HandleBox => B.kind == Kind.Card ? OnDevice(219, 158, 46, 62) : OnDevice(194, 94, 40, 80);

    public Pt DialC => new(DevBox.x + (B.kind == Kind.Jam ? devW / 2 : 92), DevBox.y + DTop + 90);

    float DTop => dev == Dev.Phone && mode == Mode.Order ? 10 : DISP + DGAP;

    float KeyTop => DevBox.y + (mode == Mode.Order ? 0 : DISP + DGAP);

    float LockRow => KeyTop + ah + 10;

    public static Pt OnCircle(Pt c, float r, float deg) => c.Toward(deg * Radian, r);

    public Box WheelBox(int i) => OnDevice(12 + 54 * i, 8, 44, 120);

    public Pt KeyAt(int i) => KeyBox(i).Centre;

    static Box CompBox(Box door) => new(door.x + 12, door.y + 12, door.w - 24, COMP);

    static float AngOf(Pt p, Pt c) => MathF.Atan2(p.y - c.y, p.x - c.x) / Radian;

    /// <summary>
    /// Brings an angle to between -180 and 180: 270 becomes -90.
    /// </summary>
    static float Nrm(float d) => MathF.IEEERemainder(d, 360);

    static bool InBox(Pt p, Box box, float pad) => box.Grown(pad).Holds(p);

    Box OnDevice(float x, float y, float w, float h) => new(DevBox.x + x, DevBox.y + y, w, h);

    /// <summary>
    /// Uses the key's present place, not its slot, so drawing and touch agree while keys move.
    /// </summary>
    Box KeyBox(int i) => new(at[i].x, at[i].y, KW, KH);

    /// <summary>
    /// Slots count from the block's corner; this centres the block across the device.
    /// </summary>
    Pt SlotPos(int s) => slots[s].Moved(DevBox.x + (devW - aw) / 2, KeyTop);

    void Lay()
    {
        slots.Clear();
        (aw, ah) = (0, 0);
        int n = keys.Length;
        // Four keys make a 2 by 2 block. From 12 keys on there are four columns and narrower keys,
        // about 58 instead of 68, for which DrawKey takes its smaller font.
        if (dev == Dev.Pad && mode == Mode.Order)
            LayKeys(n == 4 ? 2 : n < 12 ? 3 : 4, KS * (n < 12 ? 90 : 76), KS * 74, KS * 16);
        else if (dev is Dev.Pad or Dev.Lock)
            LayKeys(5, 52, 50, 10);

        (devW, devH) = dev switch
        {
            Dev.Pad => (aw, ah + (mode == Mode.Order ? 0 : DISP + DGAP)),
            Dev.Lock => (aw, ah + DISP + DGAP + 110),
            Dev.Phone => (B.kind == Kind.Jam ? 236 : 290, mode == Mode.Code ? 230 : MathF.Max(212, LogPitch * B.lines.Length + 100)),
            Dev.Vali => (54 * B.code.Length + 80, 136),
            _ => (B.kind == Kind.Card ? 290 : 236, 224),
        };
    }

    /// <summary>Row by row; a last row that isn't full is centred.</summary>
    void LayKeys(int columns, float width, float height, float gap)
    {
        // Rounded up: 10 keys in 3 columns need (10 + 2) / 3 = 4 rows.
        int rows = (keys.Length + columns - 1) / columns;
        (KW, KH, aw, ah) = (width, height, columns * (width + gap) - gap, rows * (height + gap) - gap);
        for (int s = 0; s < keys.Length; s++)
        {
            // Positive only in a last row that isn't full. With 10 keys in 3 columns, row 3 lacks
            // 2, so its one key moves right by a whole column into the middle.
            int row = s / columns, missing = Math.Max(0, (row + 1) * columns - keys.Length);
            slots.Add(new((s % columns + missing / 2f) * (width + gap), row * (height + gap)));
        }
    }
}
