namespace Velmora.MiniGames.Tape;

public sealed partial class TapeGame
{
    /// <summary>The electronic part that a piece is drawn as. Custom puzzles store these names.</summary>
    public enum Kind { chip, res, cap, bat, led, header, term, coil }

    /// <summary>One square of a shape. h: it is punched. id: its place in the shape's definition, kept through every turn.</summary>
    public readonly record struct Sq(int x, int y, bool h, int id);

    /// <summary>One piece of a board's tray.</summary>
    public sealed class TrayDef
    {
        /// <summary>A key of <see cref="SHAPES"/>, or "custom".</summary>
        public string n = "";

        /// <summary>Which square of the definition is punched; -1 for none.</summary>
        public int hole = -1;

        // Only custom puzzles give their own squares (as x, y pairs), starting turns and look.
        public int[]? cells;
        public int turns = -1;
        public Kind? kind;
    }

    /// <summary>Where tray piece i lies in the solution, and which of those cells is under its punched square.</summary>
    public sealed record SolDef(int i, int[] cells, int[] holes);

    /// <summary>A board. The table's are shared by all games and never changed.</summary>
    public sealed record BoardDef
    {
        /// <summary>0 for the teaching boards; 1 to 5 are the difficulty tiers 0 to 4.</summary>
        public int tier;

        /// <summary>Long and low, like a length of cable.</summary>
        public bool wire;

        public int W;
        public int H;
        public int[] patch = [];
        public int[] posts = [];
        public int[] dbl = [];
        public TrayDef[] tray = [];

        /// <summary>In the order in which the hand and the demo lay the pieces.</summary>
        public SolDef[] sol = [];

        /// <summary>The designer's note. One that begins with "MỚI" marks a board that brings in a rule.</summary>
        public string note = "";

        public string? spotVi;
        public string? spotEn;

        /// <summary>The hand teaches only the first piece.</summary>
        public bool teach1;

        /// <summary>Every piece starts in its solution turn, but for the first, which is one tap away.</summary>
        public bool fixedTray;
    }

    /// <summary>A piece of the running game.</summary>
    internal sealed class Piece
    {
        public string name = "";
        public Kind kind;
        public int slot;

        /// <summary>In its present turn, normalised.</summary>
        public Sq[] shape = [];

        /// <summary>The board cell under the shape's corner; none in the tray and in the hand.</summary>
        public Cell? at;

        /// <summary>Larger for a piece that was laid later.</summary>
        public int order;

        public bool drag;

        /// <summary>Where the finger holds it, in squares from its corner.</summary>
        public Pt grab;

        /// <summary>Where its corner is drawn.</summary>
        public Pt pos;

        /// <summary>The drawn side of a square.</summary>
        public float k;

        /// <summary>What is left to draw of a turn just made, in radians.</summary>
        public float spin;

        /// <summary>0 at rest, 1 in the hand.</summary>
        public float lift;

        // Its weight, which only shows and never counts: the height dips below 0 as it is pressed home, and the tilt swings out.
        public Spring height;
        public Spring tilt;
    }

    /// <summary>A piece of the throw-away copy on which the hand's gestures are planned.</summary>
    internal sealed class SimPiece(Piece piece)
    {
        public Sq[] shape = piece.shape;
        public Cell? at = piece.at;
        public readonly int slot = piece.slot;
    }

    /// <summary>A step of a planned touch. t is one of the four letters; s is the length of a wait in seconds.</summary>
    internal readonly record struct Step(char t, float x, float y, float s = 0)
    {
        public const char Press = 'd';
        public const char Move = 'm';
        public const char Release = 'u';
        public const char Wait = 'w';

        public Step(char t, Pt p) : this(t, p.x, p.y)
        {
        }

        public Pt Point => new(x, y);
    }

    /// <summary>A gesture of the tutorial hand: a drag of length len along pts in move seconds, or taps at the first point.</summary>
    internal sealed record HandMove(Pt[] pts, float len, float move, bool drag, int taps = 1);

    /// <summary>What one piece still needs: so many taps at press, then a drag from there to drop. Nothing when it is placed.</summary>
    public readonly record struct BotStep(int taps, Pt press, Pt drop, bool placed);

    /// <summary>A shape of the level generator, which uses it from this shape tier on.</summary>
    public readonly record struct ShapeDef(Kind kind, Cell[] shape, int tier);

    /// <summary>A piece of a generated or custom level: its cells and place in the solution, and its quarter turns in the tray.</summary>
    public readonly record struct TapePiece(Kind kind, Cell[] @base, Cell at, int trayRot)
    {
        public IEnumerable<Cell> Covered => Moved(@base, at);
    }
}
