/*
 * Assembles one fastener from cylinders, boxes and a squashed half sphere. The kind picks the
 * head, then every kind gets the same shank from 0 down to -0.36. The size is applied last to the
 * finished whole, so all numbers before that are for size 1.
 */
namespace Velmora.Studio;

partial class KitMesh
{
    /// <summary>The head stands on y = 0, the shank points down. A head of unknown name is a "phillips".</summary>
    public static Build Screw(string kind, float size, KitMat m)
    {
        // Nothing is cut out of a head. Its recess is made of dark bars that rise about 0.015
        // above the top; set any deeper, they would vanish inside it.
        KitMat dark = KitMat.Mat(0x1f2124, 0.6f);
        var o = new Build();
        void Turned(float r, float h, int seg, float y, float? top = null, KitMat? mat = null) =>
            o.Add(Cyl(r, h, "y", seg, top), mat ?? m, At(0, y, 0));
        void CrossMark(float y, float l)
        {
            o.Add(Box(l, 0.04f, 0.036f), dark, At(0, y, 0));
            o.Add(Box(0.036f, 0.04f, l), dark, At(0, y, 0));
        }

        switch (kind)
        {
            case "flat":
                Turned(0.2f, 0.08f, 24, 0.04f, 0.3f);
                Turned(0.3f, 0.02f, 24, 0.09f, 0.29f);
                CrossMark(0.095f, 0.4f);
                break;
            case "button":
                Turned(0.3f, 0.06f, 22, 0.03f, 0.29f);
                o.Add(KitGeo.Sphere(0.29f, 20, 10, thetaLength: MathF.PI / 2), m, KitGeo.M(0, 0.06f, 0, sy: 0.34f));
                CrossMark(0.155f, 0.3f);
                break;
            case "slot":
                Turned(0.3f, 0.12f, 22, 0.06f, 0.28f);
                o.Add(Box(0.48f, 0.05f, 0.042f), dark, At(0, 0.11f, 0));
                break;
            case "hex" or "nut":
                Turned(0.34f, 0.04f, 24, 0.02f);
                Turned(0.27f, 0.14f, 6, 0.11f);
                if (kind == "nut") Turned(0.13f, 0.1f, 12, 0.23f);
                else Turned(0.12f, 0.01f, 6, 0.185f, mat: dark);
                break;
            default:
                Turned(0.3f, 0.09f, 20, 0.045f, 0.27f);
                if (kind != "torx") CrossMark(0.085f, 0.36f);
                else
                {
                    // Each bar crosses the middle, so three of them 60° apart make a star with six
                    // points.
                    for (int i = 0; i < 3; i++)
                        o.Add(Box(0.28f, 0.04f, 0.045f), dark, At(0, 0.085f, 0, 0, i * MathF.PI / 3));
                }
                break;
        }
        Turned(0.12f, 0.36f, 10, -0.18f);
        if (KitGeo.Near(size, 1)) return o;
        // Scaling about the origin keeps the underside of the head on y = 0.
        var scaled = new Build();
        scaled.Add(o, Matrix4x4.CreateScale(size));
        return scaled;
    }
}
