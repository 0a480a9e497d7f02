namespace Velmora.Device;

partial class KitGeo
{
    /// <summary>
    /// A solid turned on a lathe, round y. The profile gives radius and height, from the middle of the bottom outwards and up to the
    /// middle of the top. Narrow slopes between wide faces are shaded as rounded edges.
    /// </summary>
    public static KitGeo Turn(int seg, params IReadOnlyList<Vector2> profile)
    {
        float smooth = MathF.Cos(1.2f * Crease * Maths.DegToRad);
        int last = profile.Count - 1;
        var faces = new (Vector2 Normal, float Length)[last];
        for (int i = 0; i < last; i++)
        {
            var way = profile[i + 1] - profile[i];
            faces[i] = (new Vector2(way.Y, -way.X).Normalised, way.Length());
        }

        var g = new KitGeo();
        float whole = MathF.Max(faces.Sum(face => face.Length), 1e-6f), done = 0, widest = MathF.Max(profile.Max(p => p.X), 1e-6f);
        for (int i = 0; i < last; i++)
        {
            int first = g.pos.Count;
            Ring(i, profile[i], i > 0 ? Joined(faces[i], faces[i - 1]) : faces[i].Normal);
            done += faces[i].Length;
            Ring(i, profile[i + 1], i + 1 < last ? Joined(faces[i], faces[i + 1]) : faces[i].Normal);
            for (int k = first; k < first + seg; k++)
            {
                int above = k + seg + 1;
                if (profile[i + 1].X > 0)
                    g.T(above, k, above + 1);
                if (profile[i].X > 0)
                    g.T(k, k + 1, above + 1);
            }
        }
        return g;

        // A picture goes round the sides, and lies straight on the ends.
        void Ring(int face, Vector2 p, Vector2 n)
        {
            float lies = faces[face].Normal.Y;
            for (int k = 0; k <= seg; k++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * k / seg);
                var uv = MathF.Abs(lies) > 0.9f
                    ? new Vector2(0.5f) + p.X / (2 * widest) * new Vector2(sin, lies > 0 ? -cos : cos)
                    : new((float)k / seg, done / whole);
                g.V(new(p.X * sin, p.Y, p.X * cos), new(n.X * sin, n.Y, n.X * cos), uv);
            }
        }

        // A wide face stays flat to its rim, and the narrow one beside it bends.
        Vector2 Joined((Vector2 Normal, float Length) face, (Vector2 Normal, float Length) next)
        {
            if (Vector2.Dot(face.Normal, next.Normal) < smooth || face.Length > 3 * next.Length)
                return face.Normal;
            return next.Length > 3 * face.Length ? next.Normal : (face.Normal + next.Normal).Normalised;
        }
    }

    /// <summary>
    /// A thin blade along +x from one radius to another. Its width and its pitch, in radians, change evenly on the way; it is a little
    /// hollow, and its tip is round.
    /// </summary>
    public static KitGeo Vane(
        float from, float to, float width, float tipWidth, float pitch, float tipPitch, float thickness, float sweep = 0)
    {
        const int along = 6, across = 4;
        Vector3 At(int i, int j, float side)
        {
            float t = (float)i / along, s = (float)j / across - 0.5f;
            float tip = t < 0.75f ? 1 : MathF.Sqrt(MathF.Max(0.06f, 1 - MathF.Pow((t - 0.75f) / 0.25f, 2) * 0.94f));
            float w = Maths.Lerp(width, tipWidth, t) * tip, hollow = w * 0.12f * (1 - 4 * s * s);
            float edge = j is 0 or across ? 0.35f : 1;
            var (sin, cos) = MathF.SinCos(Maths.Lerp(pitch, tipPitch, t));
            float y = hollow + side * edge * thickness / 2, z = s * w;
            return new(Maths.Lerp(from, to, t), y * cos - z * sin, y * sin + z * cos + sweep * t * t);
        }

        var soup = new List<Vector3>();
        var uvs = new List<Vector2>();
        void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float up = 1)
        {
            foreach (var p in (ReadOnlySpan<Vector3>)[a, b, c, a, c, d])
            {
                soup.Add(p);
                uvs.Add(new(p.X / to, 0.5f - up * p.Z / to));
            }
        }
        for (int i = 0; i < along; i++)
        {
            for (int j = 0; j < across; j++)
            {
                Quad(At(i, j, 1), At(i, j + 1, 1), At(i + 1, j + 1, 1), At(i + 1, j, 1));
                Quad(At(i, j, -1), At(i + 1, j, -1), At(i + 1, j + 1, -1), At(i, j + 1, -1), -1);
            }
            Quad(At(i, 0, -1), At(i, 0, 1), At(i + 1, 0, 1), At(i + 1, 0, -1));
            Quad(At(i, across, 1), At(i, across, -1), At(i + 1, across, -1), At(i + 1, across, 1));
        }
        for (int j = 0; j < across; j++)
        {
            Quad(At(0, j, 1), At(0, j, -1), At(0, j + 1, -1), At(0, j + 1, 1));
            Quad(At(along, j, -1), At(along, j, 1), At(along, j + 1, 1), At(along, j + 1, -1));
        }
        return FromSoup(soup, uvs, null, Crease);
    }
}
