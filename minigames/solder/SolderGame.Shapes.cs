/*
 * Builds the figures of the level generator as points plus the lines that may join them; the
 * generator picks a subset, so these lines may cross. Most figures join the points that lie within
 * a reach, while the wheel, the star and the peaks add lines by index. A line knows its points by
 * their position in the list, so once lines exist, points may only be appended.
 */
using Shape = (System.Collections.Generic.List<System.Numerics.Vector2> Points, System.Collections.Generic.List<(int a, int b)> Lines);

namespace Velmora.MiniGames.Solder;

// The figures from which seeded levels take their lines.
public sealed partial class SolderGame
{
    /// <summary>The names of the generator's variants.</summary>
    public static readonly string[] SHAPES =
    [
        "lưới vuông", "vòng tròn có tâm", "ngôi sao", "tam giác", "lục giác",
        "kim cương", "ngôi nhà", "chữ thập", "con thuyền", "bậc thang",
    ];

    /// <summary>The points of variant v at size step t (0 to 3), in drawing units, and the lines that may join them.</summary>
    public static Shape Shapes(int v, int t) => v switch
    {
        1 => Wheel(t switch { 0 => 5, 1 => 6, 2 => 8, _ => 10 }),
        2 => Star(Math.Min(3 + t, 5), t switch { 0 => 1.3f, 1 => 1.5f, _ => 1.6f }),
        3 => Joined(TrianglePoints(t < 2 ? 3 : 4), 1.05f),
        4 => Joined([Vector2.Zero, .. RingPoints(6, 1), .. RingPoints(6, 1.732f, 0.5f).Where((_, i) => t == 3 && i % 2 == 0)], 1.05f),
        6 => House(t < 2 ? 2 : 3, t switch { 0 => 2, 3 => 4, _ => 3 }),
        7 => Plus(t == 0 ? 3 : 4, t < 2 ? 3 : 4),
        8 => Boat(t),
        _ => Joined(GridPoints(t < 2 ? 3 : 4, t < 2 ? 3 : 4).FindAll(p => p.Y + t % 2 >= p.X), 1.5f),
    };

    /// <summary>
    /// The hub is point 0 and the rim is 1 to m. The remainder closes the rim: with m = 5, point 5
    /// joins 1.
    /// </summary>
    static Shape Wheel(int m) =>
        ([Vector2.Zero, .. RingPoints(m, 1.3f)], [.. Enumerable.Range(1, m).SelectMany(i => ((int, int)[])[(i, i % m + 1), (0, i)])]);

    /// <summary>
    /// The first radius makes the sides of the inner ring 1 long. Tip m + i stands half a step on,
    /// between i and the next inner point, and joins both.
    /// </summary>
    static Shape Star(int m, float reach) => (
        [.. RingPoints(m, 0.5f / MathF.Sin(MathF.PI / m)), .. RingPoints(m, reach, 0.5f)],
        [.. Enumerable.Range(0, m).SelectMany(i => ((int, int)[])[(i, (i + 1) % m), (m + i, i), (m + i, (i + 1) % m)])]);

    static Shape House(int cols, int rows)
    {
        var house = Joined(GridPoints(cols, rows), 1.5f);
        AddPeak(house, new Vector2((cols - 1) / 2f, -0.95f), cols, 1.6f);
        return house;
    }

    static Shape Plus(int cols, int rows) =>
        Joined(GridPoints(cols, rows).FindAll(p => (p.X > 0 && p.X < cols - 1) || (p.Y > 0 && p.Y < rows - 1)), 1.5f);

    static Shape Boat(int t)
    {
        int hull = t == 0 ? 2 : 3;
        Vector2[] keel = t == 3 ? [new(1, 1.8f), new(2, 1.8f)] : [];
        var boat = Joined([.. GridPoints(hull + 1, 1), .. GridPoints(hull, 1).Select(p => p + new Vector2(0.5f, 0.9f)), .. keel], 1.1f);
        // A hull of 2 has its whole deck in reach. With 3 the outer ends are about 1.83 away, so
        // only the middle two join.
        AddPeak(boat, new Vector2(hull / 2f, -1.05f), hull + 1, 1.7f);
        if (t >= 2)
        {
            // AddPeak appended the peak last, so it is Count - 1, and Count is the index that the
            // next point takes.
            boat.Lines.Add((boat.Points.Count - 1, boat.Points.Count));
            boat.Points.Add(new Vector2(hull / 2f, -2.05f));
        }
        return boat;
    }

    /// <summary>A point above the shape, joined to those of its top row that are within reach.</summary>
    static void AddPeak(Shape shape, Vector2 peak, int topRow, float reach)
    {
        // The top row must come first in Points. The tuple holds references to the lists, so
        // adding here changes the caller's shape.
        for (int i = 0; i < topRow; i++)
        {
            if (Vector2.Distance(shape.Points[i], peak) <= reach)
                shape.Lines.Add((i, shape.Points.Count));
        }
        shape.Points.Add(peak);
    }

    static Shape Joined(List<Vector2> points, float reach) => (points, Near(points, reach));

    /// <summary>
    /// Pairs come out by i, then j, once each. ChooseLines picks by position, so another order
    /// would give a seed another level.
    /// </summary>
    static List<(int a, int b)> Near(List<Vector2> points, float reach) =>
    [
        .. from i in Enumerable.Range(0, points.Count)
           from j in Enumerable.Range(0, points.Count)
           where i < j && Vector2.Distance(points[i], points[j]) <= reach
           select (i, j),
    ];

    static List<Vector2> GridPoints(int cols, int rows) =>
        [.. Enumerable.Range(0, cols * rows).Select(i => new Vector2(i % cols, i / cols))];

    /// <summary>
    /// Row k starts k / 2 to the left and rows are 0.866 apart, which puts neighbours 1 apart,
    /// within the reach of 1.05.
    /// </summary>
    static List<Vector2> TrianglePoints(int rows) =>
        [.. Enumerable.Range(0, rows).SelectMany(k => Enumerable.Range(0, k + 1).Select(i => new Vector2(i - k / 2f, 0.866f * k)))];

    /// <summary>Clockwise from the top, shifted by a share of one step.</summary>
    static IEnumerable<Vector2> RingPoints(int m, float radius, float shift = 0) => Enumerable.Range(0, m)
        .Select(i => (i + shift) * 2 * MathF.PI / m - MathF.PI / 2)
        .Select(angle => new Vector2(radius * MathF.Cos(angle), radius * MathF.Sin(angle)));
}
