/*
 * Turns one text row into a picture for the puzzle: its strokes become numbered joints and lines,
 * the whole is scaled to the stage, and joints are pushed clear of each other and of lines they
 * don't belong to. The spare lines are worked out last, because they are judged by the final
 * positions. A joint's index is its identity throughout, while its position still moves during
 * construction.
 */
using System.Globalization;
using static Velmora.MiniGames.Solder.SolderGame;

namespace Workshop.Solder;

/// <summary>A picture of joints, in stage units: the lines that make it, and the spare ones that fit inside its faces.</summary>
sealed class Drawing
{
    /// <summary>Beyond the game's own gaps, so that rounding can't close them.</summary>
    const float Margin = 1.5f;

    static readonly Vector2 Room = new(300, 340);

    public readonly string En;
    public readonly string Vi;
    public readonly List<Vector2> Joints = [];
    public readonly List<(int a, int b)> Lines = [];
    public readonly List<(int a, int b)> Spares;

    /// <summary>
    /// Closed strokes as joint indexes, the first repeated at the end so that neighbouring pairs
    /// give every side.
    /// </summary>
    readonly List<int[]> faces = [];

    /// <summary>From a row of drawings.txt.</summary>
    public Drawing(string row)
    {
        string[] fields = row.Split('|', StringSplitOptions.TrimEntries);
        (En, Vi) = (fields[0], fields[1]);
        foreach (string stroke in fields[2].Split(';'))
            AddStroke(stroke);
        Fit();
        EaseApart();
        int[] all = [.. Enumerable.Range(0, Joints.Count)];
        Spares = [.. from a in all from b in all where a < b && IsSpare((a, b)) select (a, b)];
    }

    public static double[] Numbers(string text) =>
        [.. text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(n => double.Parse(n, CultureInfo.InvariantCulture))];

    public float Length((int a, int b) line) => Vector2.Distance(Joints[line.a], Joints[line.b]);

    /// <summary>The line's mirror image from left to right; where a joint has none, the line names joint -1.</summary>
    public (int a, int b) Mirrored((int a, int b) line)
    {
        // Leftmost plus rightmost x, so width - x reflects about the middle: for joints from 20 to
        // 280 it is 300, and a joint at x = 100 looks for its twin near 200.
        float width = Joints.Min(p => p.X) + Joints.Max(p => p.X);
        return Sorted(Twin(Joints[line.a]), Twin(Joints[line.b]));

        int Twin(Vector2 p) => Joints.FindIndex(q => Vector2.Distance(q, p with { X = width - p.X }) < 12);
    }

    static (int a, int b) Sorted(int a, int b) => (Math.Min(a, b), Math.Max(a, b));

    void AddStroke(string stroke)
    {
        Vector2[] points = [.. Numbers(stroke.TrimEnd('z')).Chunk(2).Select(p => new Vector2((float)p[0], (float)p[1]))];
        // Strokes share a joint only where their coordinates are exactly equal.
        Joints.AddRange([.. points.Except(Joints)]);
        int[] path = [.. points.Select(point => Joints.IndexOf(point))];
        if (stroke.EndsWith('z'))
            faces.Add(path = [.. path, path[0]]);
        // With the lower index first, a line drawn again in either direction is dropped: path 0,
        // 1, 2, 0 gives (0, 1), (1, 2) and (0, 2).
        Lines.AddRange([.. path.Zip(path.Skip(1), Sorted).Except(Lines)]);
    }

    void Fit()
    {
        var least = Joints.Aggregate(Vector2.Min);
        var size = Joints.Aggregate(Vector2.Max) - least;
        // The smaller ratio keeps the proportions: 100 by 170 is scaled by min(3, 2) = 2 and
        // centred.
        float scale = MathF.Min(Room.X / size.X, Room.Y / size.Y);
        for (int i = 0; i < Joints.Count; i++)
            Joints[i] = Room / 2 + (Joints[i] - least - size / 2) * scale;
    }

    /// <summary>All joints move at once, so that a symmetric drawing stays so.</summary>
    void EaseApart()
    {
        for (int round = 0; round < 400; round++)
        {
            var push = new Vector2[Joints.Count];
            foreach ((int j, var joint) in Joints.Index())
            {
                // The joint itself must be left out, since normalizing a zero vector gives NaN.
                foreach (var other in Joints.Where(other => other != joint))
                    push[j] += Shortfall(joint - other, JointGap);
                foreach ((int a, int b) in Lines.Where(line => line.a != j && line.b != j))
                {
                    // The line's ends share the opposite push, so the three pushes sum to zero.
                    var away = Shortfall(joint - NearestOn(Joints[a], Joints[b], joint), LineGap);
                    push[j] += away;
                    push[a] -= away / 2;
                    push[b] -= away / 2;
                }
            }
            // Small steps settle gradually: two joints 10 short of their gap move 2 each, which
            // leaves 6.
            for (int j = 0; j < Joints.Count; j++)
                Joints[j] = Vector2.Clamp(Joints[j] + 0.2f * push[j], Vector2.Zero, Room);
        }

        static Vector2 Shortfall(Vector2 apart, float gap) => Vector2.Normalize(apart) * MathF.Max(0, gap + Margin - apart.Length());
    }

    bool IsSpare((int a, int b) line)
    {
        (var a, var b) = (Joints[line.a], Joints[line.b]);
        return !Lines.Contains(line)
            && !Lines.Exists(other => Cross(Joints, line, other))
            && Joints.TrueForAll(p => p == a || p == b || Vector2.Distance(p, NearestOn(a, b, p)) >= LineGap + Margin)
            && faces.Exists(face => Holds(face, (a + b) / 2));
    }

    /// <summary>
    /// Counts the sides that a ray from p to the right crosses; an odd count means inside. Level
    /// sides fail the first test, so the division never meets a zero height.
    /// </summary>
    bool Holds(int[] face, Vector2 p) => face.Zip(face.Skip(1), (a, b) => (A: Joints[a], B: Joints[b]))
        .Count(side => side.A.Y > p.Y != side.B.Y > p.Y && p.X < float.Lerp(side.A.X, side.B.X, (p.Y - side.A.Y) / (side.B.Y - side.A.Y)))
        % 2 == 1;
}
