namespace Velmora.Device;

partial class KitGeo
{
    const float Tau = MathF.Tau;

    /// <summary>w by h by d. Each face is a grid with vertices of its own, and shows the whole texture.</summary>
    public static KitGeo Box(float w, float h, float d, int sx = 1, int sy = 1, int sz = 1)
    {
        const int x = 0, y = 1, z = 2;
        var g = new KitGeo();
        Plane(g, z, y, x, -1, -1, d, h, w, sz, sy);
        Plane(g, z, y, x, 1, -1, d, h, -w, sz, sy);
        Plane(g, x, z, y, 1, 1, w, d, h, sx, sz);
        Plane(g, x, z, y, 1, -1, w, d, -h, sx, sz);
        Plane(g, x, y, z, 1, -1, w, h, d, sx, sy);
        Plane(g, x, y, z, -1, -1, w, h, -d, sx, sy);
        return g;
    }

    /// <summary>Adds a grid across the axes u and v, half of <paramref name="depth"/> out along w. Axes are 0, 1 and 2.</summary>
    public static void Plane(KitGeo g, int u, int v, int w, float udir, float vdir, float width, float height, float depth, int gx, int gy)
    {
        int first = g.pos.Count;
        Vector3 normal = default;
        normal[w] = depth > 0 ? 1 : -1;
        for (int iy = 0; iy <= gy; iy++)
        {
            for (int ix = 0; ix <= gx; ix++)
            {
                Vector3 p = default;
                p[u] = (ix * width / gx - width / 2) * udir;
                p[v] = (iy * height / gy - height / 2) * vdir;
                p[w] = depth / 2;
                g.V(p, normal, new((float)ix / gx, 1 - (float)iy / gy));
            }
        }
        for (int iy = 0; iy < gy; iy++)
        {
            for (int ix = 0; ix < gx; ix++)
            {
                int a = first + ix + (gx + 1) * iy, b = a + gx + 1;
                g.T(a, b, a + 1);
                g.T(b, b + 1, a + 1);
            }
        }
    }

    /// <summary>A box whose edges and corners are round, in this many segments.</summary>
    public static KitGeo RoundedBox(float w, float h, float d, int segments, float radius)
    {
        float r = MathF.Min(MathF.Min(w / 2, h / 2), MathF.Min(d / 2, radius));
        int n = 2 * segments + 1;
        var g = Box(1, 1, 1, n, n, n);
        var core = new Vector3(w, h, d) / 2 - new Vector3(r);
        for (int i = 0; i < g.pos.Count; i++)
        {
            Vector3 p = g.pos[i], side = new(p.X >= 0 ? 1 : -1, p.Y >= 0 ? 1 : -1, p.Z >= 0 ? 1 : -1);
            // The two middle lines of each face's grid fall on the edges of its flat part.
            Vector3 normal = (p - side * (0.5f / n)).Normalised, moved = core * side + r * normal;
            // A picture keeps its proportions across the face.
            var spread = moved / new Vector3(w, h, d) / p;
            var (u, v) = g.nrm[i].X != 0 ? (spread.Z, spread.Y) : g.nrm[i].Y != 0 ? (spread.X, spread.Z) : (spread.X, spread.Y);
            g.uv[i] = new Vector2(0.5f) + (g.uv[i] - new Vector2(0.5f)) * new Vector2(u, v);
            (g.pos[i], g.nrm[i]) = (moved, normal);
        }
        return g;
    }

    /// <summary>Along y, and round the part of the circle that the angles give; 0 is at +z, and they grow towards +x.</summary>
    public static KitGeo Cylinder(
        float rTop, float rBottom, float h, int seg, bool open = false, float thetaStart = 0, float thetaLength = Tau)
    {
        int s = Math.Max(3, seg);
        float slope = (rBottom - rTop) / h;
        var g = new KitGeo();
        foreach (var (radius, y, v) in ((float, float, float)[])[(rTop, h / 2, 1), (rBottom, -h / 2, 0)])
        {
            for (int k = 0; k <= s; k++)
            {
                var (sin, cos) = MathF.SinCos(thetaStart + (float)k / s * thetaLength);
                g.V(new(radius * sin, y, radius * cos), new Vector3(sin, slope, cos).Normalised, new((float)k / s, v));
            }
        }
        for (int top = 0; top < s; top++)
        {
            int bottom = top + s + 1;
            g.T(top, bottom, top + 1);
            g.T(bottom, bottom + 1, top + 1);
        }
        if (!open && rTop > 0)
            Cap(g, true, rTop, h, s, thetaStart, thetaLength);
        if (!open && rBottom > 0)
            Cap(g, false, rBottom, h, s, thetaStart, thetaLength);
        return g;
    }

    /// <summary>Adds the disc that closes a cylinder at its top or bottom.</summary>
    public static void Cap(KitGeo g, bool top, float r, float h, int seg, float thetaStart, float thetaLength)
    {
        int sign = top ? 1 : -1, centre = g.pos.Count, rim = centre + seg;
        float y = sign * h / 2;
        for (int k = 0; k < seg; k++)
            g.V(new(0, y, 0), new(0, sign, 0), new(0.5f, 0.5f));
        for (int k = 0; k <= seg; k++)
        {
            var (sin, cos) = MathF.SinCos(thetaStart + (float)k / seg * thetaLength);
            g.V(new(r * sin, y, r * cos), new(0, sign, 0), new(0.5f + 0.5f * cos, 0.5f + sign * 0.5f * sin));
        }
        for (int k = 0; k < seg; k++)
            g.T(top ? rim + k : rim + k + 1, top ? rim + k + 1 : rim + k, centre + k);
    }

    /// <summary>phi goes round the y axis, theta down from the upper pole.</summary>
    public static KitGeo Sphere(
        float r, int wSeg, int hSeg, float phiStart = 0, float phiLength = Tau, float thetaStart = 0, float thetaLength = MathF.PI)
    {
        int ws = Math.Max(3, wSeg), hs = Math.Max(2, hSeg);
        var g = new KitGeo();
        for (int iy = 0; iy <= hs; iy++)
        {
            for (int ix = 0; ix <= ws; ix++)
            {
                var (sinPhi, cosPhi) = MathF.SinCos(phiStart + (float)ix / ws * phiLength);
                var (sinTheta, cosTheta) = MathF.SinCos(thetaStart + (float)iy / hs * thetaLength);
                Vector3 p = new(-r * cosPhi * sinTheta, r * cosTheta, r * sinPhi * sinTheta);
                g.V(p, p == Vector3.Zero ? Vector3.UnitY : p.Normalised, new((float)ix / ws, 1 - (float)iy / hs));
            }
        }
        for (int iy = 0; iy < hs; iy++)
        {
            for (int ix = 0; ix < ws; ix++)
            {
                int b = (ws + 1) * iy + ix, a = b + 1, c = b + ws + 1, d = c + 1;
                // At a pole, half of each cell has no area.
                if (iy > 0 || thetaStart > 0)
                    g.T(a, b, d);
                if (iy < hs - 1 || thetaStart + thetaLength < MathF.PI)
                    g.T(b, c, d);
            }
        }
        return g;
    }

    /// <summary>A ring round the z axis, or a closed arc of one from +x towards +y.</summary>
    public static KitGeo Torus(float r, float tube, int radialSeg, int tubularSeg, float arc = Tau)
    {
        var g = new KitGeo();
        for (int j = 0; j <= radialSeg; j++)
        {
            float across = radialSeg == 0 ? 0 : (float)j / radialSeg;
            var (sinV, cosV) = MathF.SinCos(across * Tau);
            for (int i = 0; i <= tubularSeg; i++)
            {
                float along = (float)i / tubularSeg;
                var (sinU, cosU) = MathF.SinCos(along * arc);
                float reach = r + tube * cosV;
                Vector3 p = new(reach * cosU, reach * sinU, tube * sinV);
                g.V(p, (p - new Vector3(r * cosU, r * sinU, 0)).Normalised, new(along, across));
            }
        }
        for (int j = 1; j <= radialSeg; j++)
        {
            for (int i = 1; i <= tubularSeg; i++)
            {
                int a = (tubularSeg + 1) * j + i - 1, b = a - tubularSeg - 1;
                g.T(a, b, a + 1);
                g.T(b, b + 1, a + 1);
            }
        }
        if (Near(arc, Tau))
            return g;
        var (sin, cos) = MathF.SinCos(arc);
        g.Close(0, tubularSeg + 1, radialSeg, new(r, 0, 0), -Vector3.UnitY);
        g.Close(tubularSeg, tubularSeg + 1, radialSeg, new(r * cos, r * sin, 0), new(-sin, cos, 0));
        return g;
    }

    /// <summary>
    /// Adds a disc that closes an open end, on which a ring of vertices lies: each <paramref name="step"/> after the one before.
    /// </summary>
    public void Close(int first, int step, int count, Vector3 centre, Vector3 normal)
    {
        Vector3 right = (pos[first] - centre).Normalised, up = Vector3.Cross(normal, right);
        float r = Vector3.Distance(pos[first], centre);
        bool turnsRight = count > 2 && Vector3.Dot(pos[first + step] - centre, up) < 0;
        int middle = V(centre, normal, new(0.5f));
        for (int i = 0; i <= count; i++)
        {
            var reach = (pos[first + i * step] - centre) / (2 * r);
            int here = V(pos[first + i * step], normal, new(0.5f + Vector3.Dot(reach, right), 0.5f + Vector3.Dot(reach, up)));
            if (i > 0)
                T(middle, turnsRight ? here : here - 1, turnsRight ? here - 1 : here);
        }
    }

    /// <summary>An upright quad that faces the viewer.</summary>
    public static KitGeo PlaneXY(float w, float h)
    {
        var g = new KitGeo();
        g.V(new(-w / 2, h / 2, 0), Vector3.UnitZ, new(0, 1));
        g.V(new(w / 2, h / 2, 0), Vector3.UnitZ, new(1, 1));
        g.V(new(-w / 2, -h / 2, 0), Vector3.UnitZ, new(0, 0));
        g.V(new(w / 2, -h / 2, 0), Vector3.UnitZ, new(1, 0));
        g.T(0, 2, 1);
        g.T(2, 3, 1);
        return g;
    }

    /// <summary>A quad on the floor that faces up, or down when <paramref name="face"/> is below 1.</summary>
    public static KitGeo FacePlane(float w, float l, float face) =>
        PlaneXY(w, l).Apply(face < 1 ? RotX(MathF.PI / 2) * RotY(MathF.PI) : RotX(-MathF.PI / 2));

    /// <summary>An upright flat shape that faces the viewer. Its texture coordinates are the points themselves.</summary>
    public static KitGeo ShapeFlat(List<Vector2> outer, List<List<Vector2>>? holes = null)
    {
        var ring = Area(outer) < 0 ? Reversed(outer) : outer;
        List<List<Vector2>> cut = [.. (holes ?? []).Select(hole => Area(hole) > 0 ? Reversed(hole) : hole)];
        var g = new KitGeo();
        foreach (var p in cut.Prepend(ring).SelectMany(points => points))
            g.V(new(p, 0), Vector3.UnitZ, p);
        g.tri.AddRange(KitEarcut.Triangulate(ring, cut));
        return g;
    }

    /// <summary>Signed: positive when the ring runs counter-clockwise.</summary>
    public static float Area(List<Vector2> ring)
    {
        float sum = 0;
        for (int i = 0; i < ring.Count; i++)
        {
            Vector2 before = ring[i == 0 ? ring.Count - 1 : i - 1], p = ring[i];
            sum += before.X * p.Y - p.X * before.Y;
        }
        return sum / 2;
    }

    /// <summary>A plate without thickness on the floor, with round corners, that faces up.</summary>
    public static KitGeo RoundPlane(float w, float l, float r)
    {
        float corner = MathF.Max(0.01f, MathF.Min(r, MathF.Min(w, l) / 2 - 0.01f));
        var g = ShapeFlat(KitOutline.RR(w, l, corner).Points(12));
        for (int i = 0; i < g.uv.Count; i++)
            g.uv[i] = new((w / 2 + g.pos[i].X) / w, (l / 2 + g.pos[i].Y) / l);
        return g.Apply(RotX(-MathF.PI / 2));
    }

    static List<Vector2> Reversed(List<Vector2> ring)
    {
        List<Vector2> reversed = [.. ring];
        reversed.Reverse();
        return reversed;
    }
}
