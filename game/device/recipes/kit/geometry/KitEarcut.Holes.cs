using System.Runtime.CompilerServices;

namespace Velmora.Device;

partial class KitEarcut
{
    /// <summary>Joins each hole to the outer ring by a bridge, from left to right, so that one ring is left.</summary>
    static Node BridgeHoles(Node ring, int firstIndex, List<List<Vector2>> holes)
    {
        var starts = new List<Node>();
        foreach (var hole in holes)
        {
            if (Link(hole, firstIndex, false) is { } linked)
            {
                linked.steiner = linked == linked.next;
                starts.Add(Leftmost(linked));
            }
            firstIndex += hole.Count;
        }
        starts.Sort((one, other) => one.x.CompareTo(other.x));
        foreach (var hole in starts)
        {
            if (FindBridge(hole, ring) is not { } bridge)
                continue;
            var back = Split(bridge, hole);
            Filter(back, back.next);
            ring = Filter(bridge, bridge.next);
        }
        return ring;
    }

    static Node Leftmost(Node start)
    {
        var best = start;
        for (var p = start.next; p != start; p = p.next)
            if (p.x < best.x || p.x == best.x && p.y < best.y)
                best = p;
        return best;
    }

    /// <summary>A corner of the ring that a hole's leftmost point can see; none when the hole lies outside.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static Node? FindBridge(Node hole, Node ring)
    {
        // The nearest edge to the left, at the hole's height.
        Node? m = null;
        double qx = double.NegativeInfinity;
        var p = ring;
        do
        {
            if (hole.y <= p.y && hole.y >= p.next.y && p.next.y != p.y)
            {
                double x = p.x + (hole.y - p.y) * (p.next.x - p.x) / (p.next.y - p.y);
                if (x <= hole.x && x > qx)
                {
                    qx = x;
                    m = p.x < p.next.x ? p : p.next;
                    if (x == hole.x)
                        return m;
                }
            }
            p = p.next;
        }
        while (p != ring);
        if (m == null)
            return null;

        // Corners in the triangle of hole, edge and its end may hide that end: the one at the least angle is seen.
        var stop = m;
        double mx = m.x, my = m.y, least = double.PositiveInfinity;
        p = m;
        do
        {
            if (hole.x >= p.x && p.x >= mx && hole.x != p.x &&
                InTriangle(hole.y < my ? hole.x : qx, hole.y, mx, my, hole.y < my ? qx : hole.x, hole.y, p))
            {
                double tan = Math.Abs(hole.y - p.y) / (hole.x - p.x);
                if (LocallyInside(p, hole) &&
                    (tan < least || tan == least && (p.x > m.x || p.x == m.x && SectorContainsSector(m, p))))
                    (m, least) = (p, tan);
            }
            p = p.next;
        }
        while (p != stop);
        return m;
    }

    static bool SectorContainsSector(Node m, Node p) => Area(m.prev, m, p.prev) < 0 && Area(p.next, m, m.next) < 0;
}
