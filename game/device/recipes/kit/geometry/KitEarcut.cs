using System.Runtime.CompilerServices;

namespace Velmora.Device;

/// <summary>
/// Cuts a flat shape with holes into triangles, one ear after another. Bad shapes give fewer or overlapping triangles, never a fault.
/// </summary>
public static partial class KitEarcut
{
    /// <summary>Ear tests in one walk round a ring.</summary>
    const int MostTests = 1_000_000;

    /// <summary>
    /// Indices into the outer points followed by those of each hole, three a triangle, each counter-clockwise. Either way round is right
    /// for any ring.
    /// </summary>
    public static List<int> Triangulate(List<Vector2> outer, List<List<Vector2>> holes)
    {
        var triangles = new List<int>();
        var ring = Link(outer, 0, true);
        if (ring == null || ring.next == ring.prev)
            return triangles;
        ring = BridgeHoles(ring, outer.Count, holes);
        var budget = new Budget();

        // Rings still to cut, each with the pass it is in.
        var waiting = new Stack<(Node Ring, int Pass)>([(ring, 0)]);
        while (waiting.TryPop(out var next) && !budget.Spent)
        {
            var left = CutEars(next.Ring, triangles, budget);
            if (left == null)
                continue;
            if (next.Pass == 0)
                waiting.Push((Filter(left), 1));
            else if (next.Pass == 1)
                waiting.Push((CureCrossings(Filter(left), triangles), 2));
            else if (SplitRing(left, budget) is var (one, other))
            {
                waiting.Push((other, 0));
                waiting.Push((one, 0));
            }
        }
        return triangles;
    }

    /// <summary>Gives the ring that is left when a whole walk round it finds no ear; none when there is nothing more to cut.</summary>
    static Node? CutEars(Node ear, List<int> triangles, Budget budget)
    {
        var stop = ear;
        var near = new Grid(ear);
        for (int tests = 0; ear.prev != ear.next; tests++)
        {
            if (tests == MostTests || budget.Spent)
                return null;
            var next = ear.next;
            if (IsEar(ear, near, budget))
            {
                triangles.Add(ear.prev.i);
                triangles.Add(ear.i);
                triangles.Add(next.i);
                Remove(ear);
                // Leaving out the next corner makes fewer thin triangles.
                ear = stop = next.next;
                continue;
            }
            ear = next;
            if (ear == stop)
                return ear;
        }
        return null;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static bool IsEar(Node ear, Grid near, Budget budget)
    {
        Node a = ear.prev, b = ear, c = ear.next;
        if (Area(a, b, c) >= 0)
            return false;
        double left = Math.Min(a.x, Math.Min(b.x, c.x)), right = Math.Max(a.x, Math.Max(b.x, c.x));
        double bottom = Math.Min(a.y, Math.Min(b.y, c.y)), top = Math.Max(a.y, Math.Max(b.y, c.y));
        foreach (var cell in near.Cells(left, bottom, right, top))
        {
            foreach (var p in cell)
            {
                budget.steps++;
                if (p.x >= left && p.x <= right && p.y >= bottom && p.y <= top && !p.removed && p != a && p != b && p != c &&
                    InTriangle(a.x, a.y, b.x, b.y, c.x, c.y, p) && Area(p.prev, p, p.next) >= 0)
                    return false;
            }
        }
        return true;
    }

    /// <summary>Cuts off the places where two edges that are one apart cross.</summary>
    static Node CureCrossings(Node start, List<int> triangles)
    {
        var p = start;
        do
        {
            Node a = p.prev, b = p.next.next;
            if (!Equal(a, b) && Cross(a, p, p.next, b) && LocallyInside(a, b) && LocallyInside(b, a))
            {
                triangles.Add(a.i);
                triangles.Add(p.i);
                triangles.Add(b.i);
                Remove(p);
                Remove(p.next);
                p = start = b;
            }
            p = p.next;
        }
        while (p != start);
        return Filter(p);
    }

    /// <summary>Divides a ring without ears along the first diagonal that lies inside it.</summary>
    static (Node One, Node Other)? SplitRing(Node start, Budget budget)
    {
        var a = start;
        do
        {
            for (var b = a.next.next; b != a.prev; b = b.next)
            {
                if (budget.Spent)
                    return null;
                if (a.i == b.i || !IsDiagonal(a, b, budget))
                    continue;
                var c = Split(a, b);
                return (Filter(a, a.next), Filter(c, c.next));
            }
            a = a.next;
        }
        while (a != start);
        return null;
    }

    /// <summary>
    /// Corners looked at. Thousands of holes that overlap would keep it busy for hours; as many well-made ones need half of this.
    /// </summary>
    sealed class Budget
    {
        public long steps;

        public bool Spent => steps > 5_000_000;
    }
}
