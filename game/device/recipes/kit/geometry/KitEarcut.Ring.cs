/*
 * Keeps an outline as a doubly linked ring of corners, so that cutting an ear or joining a hole
 * only rewires neighbours. Link builds a ring, Remove and Split rewire it, and Filter tidies it
 * afterwards. The tests below them judge by the sign of Area and expect the outer ring to run
 * counter-clockwise, where a convex corner has a negative area. Walks that check a diagonal add
 * their steps to the Budget shared by the whole triangulation.
 */
namespace Velmora.Device;

partial class KitEarcut
{
    /// <summary>A corner in a closed ring.</summary>
    sealed class Node(int i, double x, double y)
    {
        /// <summary>Its place among all points.</summary>
        public readonly int i = i;

        public readonly double x = x, y = y;
        public Node prev = null!, next = null!;

        /// <summary>A hole of a single point, which is never filtered out.</summary>
        public bool steiner;

        public bool removed;
    }

    /// <summary>Makes a ring that runs counter-clockwise when <paramref name="outer"/> is set, else clockwise.</summary>
    static Node? Link(List<Vector2> points, int firstIndex, bool outer)
    {
        // Positive for counter-clockwise points: the unit square (0,0), (1,0), (1,1), (0,1) gives
        // 2.
        double twiceArea = 0;
        for (int i = 0, j = points.Count - 1; i < points.Count; j = i++)
            twiceArea += ((double)points[j].X - points[i].X) * ((double)points[i].Y + points[j].Y);

        Node? last = null;
        for (int k = 0; k < points.Count; k++)
        {
            // Points that run the wrong way are taken from the back, but keep their own index, so
            // triangles still refer to the caller's lists.
            int i = twiceArea > 0 == outer ? k : points.Count - 1 - k;
            var node = new Node(firstIndex + i, points[i].X, points[i].Y);
            if (last == null)
                node.prev = node.next = node;
            else
            {
                (node.prev, node.next) = (last, last.next);
                last.next.prev = node;
                last.next = node;
            }
            last = node;
        }
        // A closing point that repeats the first is dropped. An empty list gives null, a single
        // point a node linked to itself.
        if (last == null || last == last.next || !Equal(last, last.next))
            return last;
        Remove(last);
        return last.next;
    }

    /// <summary>
    /// The node keeps its own links, and callers step on from it after the removal. The flag tells
    /// IsEar to pass over it in the grid.
    /// </summary>
    static void Remove(Node p)
    {
        p.next.prev = p.prev;
        p.prev.next = p.next;
        p.removed = true;
    }

    /// <summary>Joins two corners there and back: of one ring it makes two, of two rings one. Gives the second corner's copy.</summary>
    static Node Split(Node a, Node b)
    {
        // Both old neighbours are read before the links change. The copies keep the index of their
        // corner, so one point can stand in two rings.
        Node a2 = new(a.i, a.x, a.y), b2 = new(b.i, b.x, b.y), afterA = a.next, beforeB = b.prev;
        (a.next, b.prev) = (b, a);
        (a2.next, afterA.prev) = (afterA, a2);
        (b2.next, a2.prev) = (a2, b2);
        (beforeB.next, b2.prev) = (b2, beforeB);
        return b2;
    }

    /// <summary>Removes repeated points and those in the middle of a straight edge.</summary>
    static Node Filter(Node start, Node? end = null)
    {
        end ??= start;
        var p = start;
        while (true)
        {
            if (!p.steiner && (Equal(p, p.next) || Area(p.prev, p, p.next) == 0))
            {
                Remove(p);
                // A removal can put the corner before it on a straight line, so the check steps
                // back and the end moves there too. The start may be gone by then: callers must go
                // on with the returned node.
                p = end = p.prev;
                if (p == p.next)
                    return end;
                continue;
            }
            p = p.next;
            if (p == end)
                return end;
        }
    }

    /// <summary>Twice the triangle's area, negative when it runs counter-clockwise.</summary>
    static double Area(Node p, Node q, Node r) => (q.y - p.y) * (r.x - q.x) - (q.x - p.x) * (r.y - q.y);

    static bool Equal(Node p, Node q) => p.x == q.x && p.y == q.y;

    /// <summary>Its edges count as inside.</summary>
    static bool InTriangle(double ax, double ay, double bx, double by, double cx, double cy, Node p) =>
        (cx - p.x) * (ay - p.y) >= (ax - p.x) * (cy - p.y) &&
        (ax - p.x) * (by - p.y) >= (bx - p.x) * (ay - p.y) &&
        (bx - p.x) * (cy - p.y) >= (cx - p.x) * (by - p.y);

    /// <summary>
    /// Two edges cross when the ends of each lie on different sides of the other. A sign of 0 means
    /// an end in line with the other edge, so touching counts as well.
    /// </summary>
    static bool Cross(Node p1, Node q1, Node p2, Node q2)
    {
        int o1 = Math.Sign(Area(p1, q1, p2)), o2 = Math.Sign(Area(p1, q1, q2));
        int o3 = Math.Sign(Area(p2, q2, p1)), o4 = Math.Sign(Area(p2, q2, q1));
        return o1 != o2 && o3 != o4 ||
            o1 == 0 && OnSegment(p1, p2, q1) || o2 == 0 && OnSegment(p1, q2, q1) ||
            o3 == 0 && OnSegment(p2, p1, q2) || o4 == 0 && OnSegment(p2, q1, q2);
    }

    /// <summary>
    /// Looks only at the box around p and r, which is enough just because Cross has found the three
    /// in line.
    /// </summary>
    static bool OnSegment(Node p, Node q, Node r) =>
        q.x <= Math.Max(p.x, r.x) && q.x >= Math.Min(p.x, r.x) && q.y <= Math.Max(p.y, r.y) && q.y >= Math.Min(p.y, r.y);

    /// <summary>Whether the way from a to b begins inside the ring.</summary>
    static bool LocallyInside(Node a, Node b) => Area(a.prev, a, a.next) < 0
        ? Area(a, b, a.next) >= 0 && Area(a, a.prev, b) >= 0
        : Area(a, b, a.prev) < 0 || Area(a, a.next, b) < 0;

    static bool IsDiagonal(Node a, Node b, Budget budget)
    {
        // Neighbours are known by index, since Split leaves several nodes for one point.
        if (a.next.i == b.i || a.prev.i == b.i || CrossesRing(a, b, budget))
            return false;
        // Two corners at the same place also pass when both are reflex, which parts a ring where
        // it touches itself.
        return LocallyInside(a, b) && LocallyInside(b, a) && MiddleInside(a, b, budget) &&
            (Area(a.prev, a, b.prev) != 0 || Area(a, b.prev, b) != 0) ||
            Equal(a, b) && Area(a.prev, a, a.next) > 0 && Area(b.prev, b, b.next) > 0;
    }

    static bool CrossesRing(Node a, Node b, Budget budget)
    {
        var p = a;
        do
        {
            budget.steps++;
            // Edges that end at a or b touch the diagonal there and would count as crossings, so
            // they are left out.
            if (p.i != a.i && p.next.i != a.i && p.i != b.i && p.next.i != b.i && Cross(p, p.next, a, b))
                return true;
            p = p.next;
        }
        while (p != a);
        return false;
    }

    /// <summary>
    /// One point can speak for the whole diagonal because IsDiagonal has already ruled out
    /// crossings.
    /// </summary>
    static bool MiddleInside(Node a, Node b, Budget budget)
    {
        double x = (a.x + b.x) / 2, y = (a.y + b.y) / 2;
        bool inside = false;
        var p = a;
        do
        {
            budget.steps++;
            // Each edge that passes to the right of the point flips the answer. In a square from 0
            // to 2, the point (1,1) has one such edge, so it is inside.
            if (p.y > y != p.next.y > y && p.next.y != p.y && x < (p.next.x - p.x) * (y - p.y) / (p.next.y - p.y) + p.x)
                inside = !inside;
            p = p.next;
        }
        while (p != a);
        return inside;
    }
}
