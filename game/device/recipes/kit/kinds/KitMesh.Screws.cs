/*
 * Builds screws, bolts and nuts at unit size, then scales the finished part. Screw picks the head
 * by name: AddHead turns one from a profile and sinks a recess in it, and AddNut makes a hexagon
 * on a flange. AddThread adds the thread below in every case, and also the bolt end inside an open
 * nut. Cross and Star give recess outlines, which must run counter-clockwise, since the walls of
 * the recess are wound to face inwards.
 */
namespace Velmora.Device;

partial class KitMesh
{
    /// <summary>The head stands on y = 0, the thread hangs below it. A head of unknown name is a "phillips".</summary>
    public static Build Screw(string kind, float size, KitMat m)
    {
        var o = new Build();
        switch (kind)
        {
            case "flat":
                AddHead(o, m, Cross(0.4f), (0.2f, 0, 0), (0.3f, 0.08f, 0.012f), (0.28f, 0.105f, 0));
                break;
            case "button":
                AddHead(o, m, Cross(0.3f), (0.3f, 0, 0.015f), (0.3f, 0.05f, 0.03f), (0.25f, 0.13f, 0.06f), (0.17f, 0.16f, 0));
                break;
            case "slot":
                AddHead(o, m, [new(-0.24f, -0.035f), new(0.24f, -0.035f), new(0.24f, 0.035f), new(-0.24f, 0.035f)],
                    (0.3f, 0, 0.015f), (0.285f, 0.12f, 0.025f), (0.25f, 0.13f, 0));
                break;
            // Both names make a hexagon; "hex" has a closed socket, "nut" a round hole with a bolt
            // end in it.
            case "hex" or "nut":
                AddNut(o, m, socket: kind == "hex");
                break;
            default:
                AddHead(o, m, kind == "torx" ? Star(0.17f) : Cross(0.36f), (0.3f, 0, 0.015f), (0.295f, 0.06f, 0.03f), (0.22f, 0.105f, 0));
                break;
        }
        AddThread(o, m, -0.36f, 0.005f);
        if (KitGeo.Near(size, 1))
            return o;
        // Scaling is about the origin, so the underside of the head stays on y = 0.
        var scaled = new Build();
        scaled.Add(o, Matrix4x4.CreateScale(size));
        return scaled;
    }

    /// <summary>A turned head with a dark recess for the screwdriver in its flat top, where the profile ends.</summary>
    static void AddHead(Build o, KitMat m, List<Vector2> recess, params ReadOnlySpan<(float R, float Y, float Soft)> profile)
    {
        const int seg = 28;
        const float depth = 0.05f;
        float top = profile[^1].Y;
        // A point on the axis is put before the profile to close the underside. The profile's last
        // point stays off the axis, and the flat top with its cut-out fills that circle, so the
        // recess must fit inside the last radius: the "button" cross reaches about 0.155 of 0.17.
        o.Add(Turned(seg, [(0, 0, 0), .. profile]), m);
        // A circle gets its points per half, as the hexagon made with 3 shows, so seg / 2 matches
        // the 28 sides of the turned head.
        o.Add(Lying(KitGeo.ShapeFlat(KitOutline.Circle(0, 0, profile[^1].R, false).Points(seg / 2), [recess])), m, At(0, top, 0));

        var walls = new List<Vector3>();
        for (int i = 0; i < recess.Count; i++)
        {
            // Each edge becomes two triangles, and the index wraps to join the last point to the
            // first. Taking y as -z matches what Lying does to the flat pieces, so the walls meet
            // the edge of the cut-out.
            Vector2 from = recess[i], to = recess[(i + 1) % recess.Count];
            Vector3 a = new(from.X, top, -from.Y), b = new(to.X, top, -to.Y), down = new(0, -depth, 0);
            walls.AddRange([a, b, b + down, a, b + down, a + down]);
        }
        var dark = KitMat.Mat(0x1f2124, 0.6f);
        o.Add(KitGeo.FromSoup(walls, null, null, 40), dark);
        o.Add(Lying(KitGeo.ShapeFlat(recess)), dark, At(0, top - depth, 0));
    }

    /// <summary>A hexagon on its flange, with a socket for a key or the end of a bolt in it.</summary>
    static void AddNut(Build o, KitMat m, bool socket)
    {
        static KitOutline Hexagon(float r) => KitOutline.Circle(0, 0, r, false).Fixed(3);
        o.Add(Turned(28, (0, 0, 0), (0.34f, 0, 0.01f), (0.34f, 0.04f, 0.015f), (0, 0.045f, 0)), m);
        var hole = socket ? Hexagon(0.14f) : KitOutline.Circle(0, 0, 0.13f);
        o.Add(KitGeo.ExtrudeY(Hexagon(0.27f), [hole], 0.14f, 10, 0.018f), m, At(0, 0.04f, 0));
        // The dark floor is slightly wider than the socket, 0.15 against 0.14, so its edge is
        // hidden in the metal.
        if (socket)
            o.Add(Lying(KitGeo.ShapeFlat(Hexagon(0.15f).Points(3))), KitMat.Mat(0x1f2124, 0.6f), At(0, 0.1f, 0));
        else
            AddThread(o, m, 0.04f, 0.28f);
    }

    /// <summary>A pointed bolt end, or one that stands up out of its nut.</summary>
    static void AddThread(Build o, KitMat m, float from, float to)
    {
        const float crest = 0.12f, root = 0.088f, pitch = 0.06f;
        bool up = from > 0;
        // The thread is a stack of rings and not a spiral. From -0.36 to 0.005 is 6.08 pitches, so
        // 6 rings; from 0.04 to 0.28 it is 4.
        int turns = (int)MathF.Round((to - from) / pitch);
        var profile = new List<Vector2> { new(0, from), new(0.7f * root, from) };
        for (int turn = 0; turn < turns; turn++)
            profile.AddRange([new(crest, from + (turn + 0.6f) * pitch), new(root, from + (turn + 0.95f) * pitch)]);
        // Moves the last root to the exact end, which the rounded number of turns would miss. This
        // needs at least one turn, or it would replace a point of the tip.
        profile[^1] = new(root, to);
        // Only a bolt end that stands up needs a closed top; the hanging thread ends just inside
        // the head.
        if (up)
            profile.Add(new(0, to));
        o.Add(KitGeo.Turn(14, profile), m);
    }

    /// <summary>
    /// Twelve corners of a cross with arms 0.08 wide, so length has to be more than that.
    /// </summary>
    static List<Vector2> Cross(float length)
    {
        const float w = 0.04f;
        float l = length / 2;
        return
        [
            new(l, -w), new(l, w), new(w, w), new(w, l), new(-w, l), new(-w, w),
            new(-l, w), new(-l, -w), new(-w, -w), new(-w, -l), new(w, -l), new(w, -w),
        ];
    }

    /// <summary>
    /// The radius swings six times round the circle, between r and 0.72 * r: for 0.17 the lobes
    /// reach 0.17 and the hollows 0.122.
    /// </summary>
    static List<Vector2> Star(float r) => [.. Enumerable.Range(0, 36).Select(i =>
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * i / 36);
        return r * (0.86f + 0.14f * MathF.Cos(MathF.Tau * i / 6)) * new Vector2(cos, sin);
    })];

    /// <summary>Lays a flat shape on the floor, facing up.</summary>
    static KitGeo Lying(KitGeo upright) => upright.Apply(KitGeo.RotX(-MathF.PI / 2));
}
