using System.Runtime.CompilerServices;

namespace Velmora.Device;

partial class KitGeo
{
    /// <summary>A place on a grid of <paramref name="k"/> steps a unit, as a key.</summary>
    public static (long X, long Y, long Z) Q(Vector3 p, float k) => (Step(p.X, k), Step(p.Y, k), Step(p.Z, k));

    /// <summary>
    /// Welds loose triangles, three positions each. Normals are smoothed, by area, across faces whose planes meet at no more than
    /// <paramref name="crease"/> degrees. A triangle marked flat keeps its own normal and bends no other.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static KitGeo FromSoup(List<Vector3> p, List<Vector2>? t, List<bool>? flat, float crease)
    {
        int triangles = p.Count / 3;
        var faces = new Vector3[triangles];
        for (int i = 0; i < triangles; i++)
            faces[i] = Vector3.Cross(p[3 * i + 1] - p[3 * i], p[3 * i + 2] - p[3 * i]);
        bool Degenerate(int i) => faces[i].LengthSquared() < 1e-16f;
        bool Flat(int i) => flat != null && flat[i];

        // Which smooth faces meet at each point: those of point i are listed from ends[i - 1] to ends[i].
        int[] pointOf = NumberPoints(p, triangles * 3, out int points);
        int[] ends = new int[points + 1];
        for (int corner = 0; corner < pointOf.Length; corner++)
            if (!Degenerate(corner / 3) && !Flat(corner / 3))
                ends[pointOf[corner] + 1]++;
        for (int i = 1; i < ends.Length; i++)
            ends[i] += ends[i - 1];
        int[] meeting = new int[ends[^1]];
        for (int corner = 0; corner < pointOf.Length; corner++)
            if (!Degenerate(corner / 3) && !Flat(corner / 3))
                meeting[ends[pointOf[corner]]++] = corner / 3;

        float cosLimit = MathF.Cos(crease * Maths.DegToRad);
        // Not Normalised: the faces of a thin plate's rim have areas that would count as zero there.
        var units = Array.ConvertAll(faces, Vector3.Normalize);
        var geo = new KitGeo();
        // The vertices made at each point, as a chain from the latest to the first.
        int[] latest = new int[points];
        Array.Fill(latest, -1);
        var before = new List<int>();
        Span<int> corners = stackalloc int[3];
        for (int i = 0; i < triangles; i++)
        {
            if (Degenerate(i))
                continue;
            for (int j = 0; j < 3; j++)
            {
                int corner = 3 * i + j, point = pointOf[corner];
                var normal = units[i];
                if (!Flat(i))
                {
                    Vector3 sum = default;
                    foreach (int other in meeting.AsSpan((point == 0 ? 0 : ends[point - 1])..ends[point]))
                        if (Vector3.Dot(units[i], units[other]) >= cosLimit)
                            sum += faces[other];
                    if (sum.LengthSquared() > 1e-20f)
                        normal = Vector3.Normalize(sum);
                }
                var uv = t == null ? default : t[corner];
                int vertex = latest[point];
                while (vertex >= 0 && !(Q(geo.nrm[vertex], 1000) == Q(normal, 1000) && SameUv(geo.uv[vertex], uv)))
                    vertex = before[vertex];
                if (vertex < 0)
                {
                    vertex = geo.V(p[corner], normal, uv);
                    before.Add(latest[point]);
                    latest[point] = vertex;
                }
                corners[j] = vertex;
            }
            geo.T(corners[0], corners[1], corners[2]);
        }
        return geo;
    }

    /// <summary>
    /// Gives every corner the number of its place. A dictionary would do the same, but is slow while a program is young, and that is when
    /// the first device is built.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static int[] NumberPoints(List<Vector3> p, int corners, out int count)
    {
        int[] numbers = new int[corners];
        var places = new (long X, long Y, long Z)[corners];
        int[] slots = new int[BitOperations.RoundUpToPowerOf2((uint)corners * 2 + 1)];
        count = 0;
        for (int corner = 0; corner < corners; corner++)
        {
            var place = Q(p[corner], 10000);
            ulong hash = (ulong)(place.X * 73856093 ^ place.Y * 19349663 ^ place.Z * 83492791) * 0x9E3779B97F4A7C15;
            int slot = (int)(hash >> 33) & slots.Length - 1;
            while (slots[slot] > 0 && places[slots[slot] - 1] != place)
                slot = slot + 1 & slots.Length - 1;
            if (slots[slot] == 0)
            {
                places[count] = place;
                slots[slot] = ++count;
            }
            numbers[corner] = slots[slot] - 1;
        }
        return numbers;
    }

    static bool SameUv(Vector2 a, Vector2 b) => Step(a.X, 10000) == Step(b.X, 10000) && Step(a.Y, 10000) == Step(b.Y, 10000);

    static long Step(float value, float k) => (long)Math.Round((double)(value * k));
}
