namespace Velmora.Device;

// Solids whose edges catch the light: nothing that was ever touched is as sharp as a plain box. They fill the same room as one.
partial class KitMesh
{
    /// <summary>A box with rounded edges, centred on the origin.</summary>
    static KitGeo Block(float w, float h, float d, float? soft = null) =>
        RBoxSeg(w, h, d, soft ?? MathF.Min(0.16f * new Vector3(w, h, d).Smallest, 0.05f), 1);

    /// <summary>A cylinder with rounded rims, centred on the origin.</summary>
    static KitGeo Rod(float r, float h, string axis = "y", float? soft = null, int seg = 32)
    {
        float rim = soft ?? MathF.Min(0.16f * MathF.Min(r, h), 0.05f);
        return Laid(Turned(seg, (0, -h / 2, 0), (r, -h / 2, rim), (r, h / 2, rim), (0, h / 2, 0)), axis);
    }

    /// <summary>A flat ring that lies round y from <paramref name="y"/> upwards.</summary>
    static KitGeo Washer(float inner, float outer, float y, float h, float soft, int seg = 40) => Turned(
        seg, (inner, y + h / 2, 0), (inner, y, soft), (outer, y, soft), (outer, y + h, soft), (inner, y + h, soft), (inner, y + h / 2, 0));

    /// <summary>
    /// Turned round y by the corners of its profile, from the middle of the bottom outwards and up. Each tells how far it is rounded off.
    /// </summary>
    static KitGeo Turned(int seg, params ReadOnlySpan<(float R, float Y, float Soft)> corners)
    {
        var profile = new List<Vector2>();
        for (int i = 0; i < corners.Length; i++)
        {
            Vector2 p = new(corners[i].R, corners[i].Y);
            if (corners[i].Soft <= 0 || i == 0 || i == corners.Length - 1)
            {
                profile.Add(p);
                continue;
            }
            Vector2 a = Towards(p, corners[i - 1], corners[i].Soft), b = Towards(p, corners[i + 1], corners[i].Soft);
            profile.AddRange([a, 0.2929f * (a + b) + 0.4142f * p, b]);
        }
        return KitGeo.Turn(seg, profile);

        static Vector2 Towards(Vector2 p, (float R, float Y, float) corner, float by)
        {
            var way = new Vector2(corner.R, corner.Y) - p;
            float length = way.Length();
            return length > 0 ? p + way * MathF.Min(by / length, 0.49f) : p;
        }
    }

    /// <summary>A lying plate that stands on y = 0, its edges cut off at 45°. Its curves are as fine as the outlines were made.</summary>
    static KitGeo Plate(KitOutline outer, List<KitOutline>? holes, float h, float bevel = 0) =>
        KitGeo.Extrude(outer.Points(6), holes?.ConvertAll(hole => hole.Points(6)), h - 2 * bevel, bevel, bevel, -bevel, bevel > 0 ? 1 : 0)
            .Apply(KitGeo.RotX(-MathF.PI / 2) * KitGeo.Move(0, bevel, 0));

    /// <summary>Turns what stands on y so that its top points along the axis: "x", "z", and else up.</summary>
    static KitGeo Laid(KitGeo g, string axis) => axis switch
    {
        "x" => g.Apply(KitGeo.RotZ(-MathF.PI / 2)),
        "z" => g.Apply(KitGeo.RotX(MathF.PI / 2)),
        _ => g,
    };

    /// <summary>A tube with round ends.</summary>
    static KitGeo Wire(List<Vector3> points, int steps, float r, int sides = 8, string type = "centripetal", float tension = 0.5f)
    {
        KitGeo tube = KitGeo.Tube(points, steps, r, sides, false, type, tension), end = KitGeo.Sphere(r, sides, 4);
        return tube.Append(end, Matrix4x4.CreateTranslation(points[0])).Append(end, Matrix4x4.CreateTranslation(points[^1]));
    }

    /// <summary>A lying plate with teeth or grooves round its rim.</summary>
    /// <param name="depth">How much smaller its radius is between two teeth.</param>
    /// <param name="square">0 swings like a wave; towards 1 it becomes steps.</param>
    static KitGeo Toothed(float r, float depth, int n, float square, float h, float hole = 0, float bevel = 0.02f)
    {
        const int perTooth = 6;
        List<Vector2> rim =
        [
            .. Enumerable.Range(0, n * perTooth).Select(i =>
            {
                float wave = MathF.Cos(MathF.Tau * i / perTooth);
                float swing = Maths.Lerp(wave, MathF.Tanh(4 * wave), square);
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / (n * perTooth));
                return (r + depth * (swing - 1) / 2) * new Vector2(cos, sin);
            }),
        ];
        List<KitOutline>? holes = hole > 0 ? [KitOutline.Circle(0, 0, hole)] : null;
        return Plate(new KitOutline(_ => rim), holes, h, bevel);
    }
}
