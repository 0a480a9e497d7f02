/*
 * Sweeps a circle along a Catmull-Rom curve to make a bar. It samples places and tangents first,
 * then carries a sideways direction from sample to sample, and only then lays rings of vertices
 * and joins neighbours with triangles. A closed curve has its leftover twist evened out before the
 * rings are laid; an open one gets a disc at each end through Close.
 */
namespace Velmora.Device;

partial class KitGeo
{
    /// <summary>A round bar along a smooth curve through the points.</summary>
    public static KitGeo Tube(
        List<Vector3> points, int tubular, float radius, int radial, bool closed, string type = "centripetal", float tension = 0.5f)
    {
        var curve = new CatmullRom(points, closed, type, tension);
        var places = new Vector3[tubular + 1];
        var along = new Vector3[tubular + 1];
        var across = new Vector3[tubular + 1];
        for (int i = 0; i <= tubular; i++)
        {
            float u = (float)i / tubular;
            (places[i], along[i]) = (curve.PointAt(u), curve.TangentAt(u));
        }

        // The first frame lies any way round; each next one is turned no more than the curve itself.
        var size = Vector3.Abs(along[0]);
        // The axis least in line with the tangent keeps the cross product below well away from
        // zero.
        var least = size.Z <= size.X && size.Z <= size.Y ? Vector3.UnitZ : size.Y <= size.X ? Vector3.UnitY : Vector3.UnitX;
        across[0] = Vector3.Cross(along[0], Vector3.Cross(along[0], least).Normalised);
        for (int i = 1; i <= tubular; i++)
        {
            var bend = Vector3.Cross(along[i - 1], along[i]);
            // On a straight stretch the bend is zero and has no direction to normalise, so the
            // frame carries over.
            across[i] = bend.Length() > float.Epsilon
                ? Turned(across[i - 1], Vector3.Normalize(bend), MathF.Atan2(bend.Length(), Vector3.Dot(along[i - 1], along[i])))
                : across[i - 1];
        }
        if (closed)
        {
            // What the ends are twisted against each other is spread over the whole ring.
            float twist = MathF.Acos(Math.Clamp(Vector3.Dot(across[0], across[tubular]), -1, 1)) / tubular;
            if (Vector3.Dot(along[0], Vector3.Cross(across[0], across[tubular])) > 0)
                twist = -twist;
            // With a twist of 0.4 over 8 steps, ring 1 turns by 0.05 and ring 8 by 0.4, which
            // brings it onto ring 0.
            for (int i = 1; i <= tubular; i++)
                across[i] = Turned(across[i], along[i], twist * i);
        }

        var g = new KitGeo();
        for (int i = 0; i <= tubular; i++)
        {
            // The last ring repeats the first one's place and frame, but needs its own vertices
            // for texture coordinate 1.
            int f = closed && i == tubular ? 0 : i;
            var third = Vector3.Cross(along[f], across[f]);
            for (int j = 0; j <= radial; j++)
            {
                var (sin, cos) = MathF.SinCos((float)j / radial * MathF.Tau);
                var normal = (sin * third - cos * across[f]).Normalised;
                g.V(places[f] + radius * normal, normal, new((float)i / tubular, (float)j / radial));
            }
        }
        for (int i = 1; i <= tubular; i++)
        {
            for (int j = 1; j <= radial; j++)
            {
                // With radial 8 a ring has 9 vertices, so i = 2, j = 3 gives a = 11, b = 20.
                int a = (radial + 1) * (i - 1) + j - 1, b = a + radial + 1;
                g.T(a, b, a + 1);
                g.T(b, b + 1, a + 1);
            }
        }
        if (closed)
            return g;
        g.Close(0, 1, radial, places[0], -along[0]);
        g.Close(tubular * (radial + 1), 1, radial, places[tubular], along[tubular]);
        return g;
    }

    static Vector3 Turned(Vector3 vector, Vector3 axis, float angle) =>
        Vector3.Transform(vector, Quaternion.CreateFromAxisAngle(axis, angle));
}
