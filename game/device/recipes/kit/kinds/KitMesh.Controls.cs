/*
 * Builds controls from turned profiles, toothed rings and boxes. Knob returns a Build of its own
 * for callers to place, while Thumbstick and KeycapGrid read a recipe and add to the Build they
 * are given. KeycapGrid gets one key shape from Key and places it repeatedly.
 */
namespace Velmora.Device;

// What fingers turn, press and push.
partial class KitMesh
{
    /// <summary>A fluted grip that stands on y = 0 with a pointer on top, or lies along "z" with its cap towards -z.</summary>
    public static Build Knob(float r, float h, KitMat body, int indicator, string axis)
    {
        // The cap rises above the grip, whose flutes end at 0.22h + 0.78h = h; the cap starts at
        // 0.9h, so the two overlap.
        float top = h + 0.06f * h;
        var o = new Build();
        o.Add(Turned(40, (0, 0, 0), (r, 0, 0.03f * r), (r, 0.16f * h, 0.06f * r), (0.84f * r, 0.26f * h, 0), (0, 0.26f * h, 0)), body);
        o.Add(Toothed(0.88f * r, 0.07f * r, 20, 0, 0.78f * h, bevel: MathF.Min(0.06f * r, 0.1f * h)), body, At(0, 0.22f * h, 0));
        o.Add(Turned(40, (0.72f * r, 0.9f * h, 0), (0.72f * r, top, 0.04f * r), (0.6f * r, top, 0.02f * r),
            (0.56f * r, top - 0.02f * h, 0.02f * r), (0, top - 0.02f * h, 0)), KitMat.Alu());
        if (axis == "z")
        {
            // The move comes first, so the knob turns about its middle and h is centred on the
            // origin. This branch returns before the pointer is added, so a lying knob has none.
            var lying = new Build();
            lying.Add(o, KitGeo.Move(0, -h / 2, 0) * KitGeo.RotX(-MathF.PI / 2));
            return lying;
        }
        o.Add(Block(0.12f * r, 0.04f * r + 0.02f, 0.62f * r), KitMat.Plastic(indicator), At(0, top, -0.4f * r));
        return o;
    }

    /// <summary>Hangs down from its base.</summary>
    static void Thumbstick(Ctx c, Build o)
    {
        // Only widths follow r; the heights are fixed, so a larger stick gets wider but not
        // taller.
        float r = c.F("r", 0.95f, 0.1f, 10);
        KitMat cap = c.Main(0x2a2b2f, 0.85f, 0), grey = KitMat.Plastic(0x3a3b40), gold = KitMat.Metal(0xd9b65a);
        // The thumb rests in a hollow with a raised, ribbed rim.
        o.Add(Turned(40, (0, -0.52f, 0), (0.62f * r, -0.54f, 0.1f * r), (0.8f * r, -0.64f, 0.06f * r), (r, -0.6f, 0.08f * r),
            (r, -0.34f, 0.1f * r), (0.5f * r, -0.2f, 0.1f * r), (0, -0.2f, 0)), cap);
        o.Add(Toothed(1.02f * r, 0.05f * r, 30, 0, 0.16f, bevel: 0), KitMat.Rubber(0x3a3b40), At(0, -0.54f, 0));
        o.Add(Rod(0.28f * r, 0.9f), grey);
        o.Add(Turned(40, (0.3f * r, 0, 0), (0.62f * r, 0.12f, 0.1f * r), (0.84f * r, 0.3f, 0), (0, 0.3f, 0)), grey);
        o.Add(RBox(2.1f * r, 0.62f, 2.1f * r, 0.08f), KitMat.Mat(0x2a2a2a, 0.5f), At(0, 0.6f, 0));
        for (int side = 0; side < 2; side++)
        {
            // The turn is applied after the move outwards, which carries the second box and its
            // three pins round to the next side of the housing.
            var turn = KitGeo.RotY(side * MathF.PI / 2);
            o.Add(Block(0.34f, 0.5f, 1.2f * r), KitMat.Plastic(0x3e7a52), At(1.05f * r, 0.62f, 0) * turn);
            for (int pin = -1; pin <= 1; pin++)
                o.Add(Block(0.06f, 0.3f, 0.1f * r), gold, At(1.05f * r, 0.98f, 0.36f * r * pin) * turn);
        }
    }

    /// <summary>Keys that narrow towards a hollow top, each with its sign.</summary>
    static void KeycapGrid(Ctx c, Build o)
    {
        int cols = c.I("cols", 3, 1, 24), rows = c.I("rows", 3, 1, 10);
        float pitch = c.F("pitch", 1.2f, 0.3f, 6), h = c.F("h", 0.7f, 0.05f, 4);
        KitMat cap = c.Main(0xe9e6df, 0.45f, 0), legend = KitMat.Plastic(c.Col("legend", 0x444444));
        // One key and one mark serve the whole grid. From 25 keys on, the edges get one segment
        // instead of two.
        KitGeo key = Key(pitch, h, cols * rows < 25 ? 2 : 1), mark = Box(0.2f * pitch, 0.02f, 0.06f * pitch);
        for (int i = 0; i < rows; i++)
        {
            for (int j = 0; j < cols; j++)
            {
                // Centres the grid on the origin. The 2f matters: four columns need an offset of
                // 1.5, which integer division would make 1.
                float x = pitch * (j - (cols - 1) / 2f), z = pitch * (i - (rows - 1) / 2f);
                o.Add(key, cap, At(x, 0, z));
                o.Add(mark, legend, At(x - 0.16f * pitch, h + 0.004f, z - 0.18f * pitch));
            }
        }
    }

    static KitGeo Key(float pitch, float h, int segments)
    {
        const float narrowing = 0.16f;
        var key = RBoxSeg(0.9f * pitch, h, 0.9f * pitch, 0.1f * pitch, segments);
        for (int i = 0; i < key.pos.Count; i++)
        {
            // Runs from 0 at the bottom to 1 at the top, as the box is centred on y = 0. It has to
            // be read before the position is replaced. The top ends up 0.9 * 0.84 = 0.756 of the
            // pitch wide.
            float up = key.pos[i].Y / h + 0.5f;
            key.pos[i] = new Vector3(key.pos[i].X * (1 - narrowing * up), key.pos[i].Y + h / 2, key.pos[i].Z * (1 - narrowing * up));
            // Tilts the side normals upwards to match the slope, by 0.45 * 0.16 * 1.2 / 0.7 = 0.12
            // at the default sizes. Normals that point straight up or down stay as they are.
            key.nrm[i] = (key.nrm[i] + new Vector3(0, 0.45f * narrowing * pitch / h * (1 - MathF.Abs(key.nrm[i].Y)), 0)).Normalised;
        }
        return key;
    }
}
