namespace Velmora.MiniGames.Solder;

public sealed partial class SolderGame
{
    public enum Kind { Once, Diode, Twice }

    /// <summary>A board of the table, in drawing units. Its stored tier is the play tier plus one; 0 teaches.</summary>
    public sealed record Design(int tier, string vi, string en, double[] pts, string lines, int[] sol)
    {
        public string Name => L.Tr(vi, en);
    }

    /// <summary>Where drawing unit (0, 0) lies on the stage, how long a unit is, and how many the drawing spans.</summary>
    public readonly record struct SolderGrid(float ox, float oy, float sp, int cols, int rows);

    /// <summary>A generated or custom level: joints on the stage, plain lines, and a stroke that runs them all.</summary>
    public sealed record Level(List<Pt> pts, List<(int a, int b)> edges, List<int> order, SolderGrid grid);

    /// <summary>A diode runs from a to b.</summary>
    public sealed class Line(int a, int b, Kind k)
    {
        public readonly int a = a;
        public readonly int b = b;
        public readonly Kind k = k;
        public int done;
        public float heat;

        public int Need => k == Kind.Twice ? 2 : 1;

        public int Other(int joint) => joint == a ? b : a;

        /// <summary>Whether a pass may still start at this joint.</summary>
        public bool Leaves(int joint) => done < Need && (a == joint || (b == joint && k != Kind.Diode));
    }

    /// <summary>One pass over line i; lane 1 is the second pass of a double line.</summary>
    public readonly record struct Step(int i, int from, int to, int lane);

    /// <summary>The joints of the solution, a point at which to take the resting iron, and the way from finger to tip.</summary>
    public readonly record struct BotPlan(List<Pt> order, Pt stand, Pt tip);

    /// <summary>A pass of an undone stroke, fading.</summary>
    public sealed class Ghost(Pt a, Pt b, float off)
    {
        public readonly Pt a = a;
        public readonly Pt b = b;
        public readonly float off = off;
        public float k = 1;
    }

    public struct Spark
    {
        public float x, y, vx, vy, life, max;
    }

    public struct Puff
    {
        public float x, y, vx, vy, life, max, r;
    }
}
