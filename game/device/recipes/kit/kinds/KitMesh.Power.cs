/*
 * Builds round cells, coin cells, flat pouches and packs, with the text printed on them. Battery
 * takes plain values and returns a Build centred on the origin, whereas the other three read a
 * Ctx, add to the caller's Build and stand on y = 0. CellPack does not use Battery: it shows a
 * wrapped box with only the cell ends modelled. Print is held slightly off the surface below it,
 * by Proud or by a larger radius, because two faces in one place would flicker.
 */
namespace Velmora.Device;

// Cells, and the packs that they are sold in.
partial class KitMesh
{
    /// <summary>A cell along z, its plus end towards +z.</summary>
    public static Build Battery(float r, float len, KitMat wrap, int band)
    {
        // Heights along the cell are shares of len, measured from its middle. With len 5 the wrap
        // runs from -2.4 to 1.6, the coloured band from there to 2.3, and the plus tip ends at
        // 2.5.
        float rim = 0.12f * r, minus = -0.48f * len, step = 0.32f * len, shoulder = 0.46f * len;
        KitMat gold = KitMat.Mat(band, 0.35f, 0.3f), steel = KitMat.Metal();
        var o = new Build();
        void Add(KitGeo g, KitMat m) => o.Add(Laid(g, "z"), m);
        Add(Turned(32, (0.8f * r, minus, 0), (r, minus, rim), (r, step, 0)), wrap);
        Add(Turned(32, (r, step, 0), (1.01f * r, step, 0.01f * r), (1.01f * r, shoulder, rim), (0.62f * r, shoulder, 0)), gold);
        Add(Turned(32, (0.62f * r, shoulder, 0), (0.4f * r, shoulder - 0.01f * len, 0)), KitMat.Mat(0x2a2b2f, 0.6f));
        Add(Turned(24, (0.42f * r, shoulder - 0.02f * len, 0), (0.4f * r, 0.5f * len, 0.08f * r), (0, 0.5f * len, 0)), steel);
        Add(Turned(32, (0, minus - 0.02f, 0), (0.5f * r, minus - 0.02f, 0), (0.6f * r, minus, 0), (0.82f * r, minus, 0),
            (0.82f * r, minus + 0.02f, 0)), steel);
        // Two thin light rings, each 0.025 * len wide and slightly wider than the wrap. They lie
        // on either side of the print, which covers -0.33 to 0.17 of len.
        foreach (float line in (ReadOnlySpan<float>)[-0.4f, 0.27f])
            Add(Turned(32, (r, line * len, 0), (1.008f * r, line * len, 0), (1.008f * r, (line + 0.025f) * len, 0),
                (r, (line + 0.025f) * len, 0)), KitMat.Mat(0xf2f0ea, 0.4f));

        // Printed along the cell, on two sides.
        const float arc = 1.2f;
        // The picture is as wide as the print is long, and as high as the strip it covers round
        // the cell, arc * r, so that the letters are not stretched.
        var print = KitMat.Tex(LabelTex("1.5 V", 0.5f * len, arc * r, "#f2f0ea", null, 800), 0.4f);
        foreach (float side in (ReadOnlySpan<float>)[0, MathF.PI])
        {
            var patch = KitGeo.Cylinder(1.006f * r, 1.006f * r, 0.5f * len, 8, open: true, side - arc / 2, arc);
            // Swapping the two coordinates and flipping one turns the picture by a quarter, so the
            // text reads along the cell and not round it.
            for (int i = 0; i < patch.uv.Count; i++)
                patch.uv[i] = new(patch.uv[i].Y, 1 - patch.uv[i].X);
            o.Add(Laid(patch, "z"), print, At(0, 0, -0.08f * len));
        }
        return o;
    }

    static void CoinCell(Ctx c, Build o)
    {
        float r = c.F("r", 1, 0.2f, 10), h = c.F("h", 0.32f, 0.05f, 5), rim = 0.14f * h;
        var steel = c.Main(0xcfd3d8, 0.25f, 0.85f);
        // The profile goes up from the small bottom face, over the step to the wider can, and back
        // in to a top sunk below the rim. With h = 0.32 the rim is at 0.32 and the top at 0.304,
        // where the label goes.
        o.Add(Turned(48, (0, 0, 0), (0.84f * r, 0, rim), (0.84f * r, 0.16f * h, 0), (0.92f * r, 0.16f * h, 0), (r, 0.22f * h, rim),
            (r, h, 1.6f * rim), (0.9f * r, h, rim), (0.88f * r, 0.95f * h, 0), (0, 0.95f * h, 0)), steel);
        AddLabel(o, c.S("text", "+ CR2032"), 1.4f * r, 0.5f * r, At(0, 0.95f * h + Proud, 0), "#5b6068", null, 1, 700);
    }

    static void PouchCell(Ctx c, Build o)
    {
        // The welded edge takes 4 percent of the width, but at most 0.1. The cap keeps the body's
        // length above zero even for the shortest l of 0.3.
        float w = c.F("w", 4, 0.3f, 40), l = c.F("l", 6, 0.3f, 40), h = c.F("h", 0.5f, 0.05f, 5), rim = MathF.Min(0.04f * w, 0.1f);
        var foil = c.Main(0xc7ccd3, 0.35f, 0.5f);
        o.Add(RBox(w - 2 * rim, h, l - 2 * rim, MathF.Min(0.45f * h, 0.2f)), foil, At(0, h / 2, 0));
        o.Add(Block(w, 0.12f * h, l), foil, At(0, h / 2, 0));
        string text = c.S("text", "Li-Po 3.85V");
        AddLabel(o, text, 0.8f * w, MathF.Min(0.3f * l, 0.25f * w), At(0, h + Proud, 0), "#f2f2ee", "#2b2f36", 1, 700);

        // Tape over the welded edge, and the two tabs that come out under it.
        o.Add(Block(0.9f * w, 0.3f * h, 0.3f), KitMat.Mat(0xe0a63a, 0.35f), At(0, h / 2, -l / 2 + 0.08f));
        // The tabs reach from 0.05 inside the edge to 0.55 outside it, so their roots stay hidden
        // under the tape. The sign gives each its place and its metal.
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            o.Add(Block(0.14f * w, 0.05f, 0.6f), KitMat.Metal(side < 0 ? 0xd9b65a : 0xc9ced4), At(0.2f * w * side, h / 2, -l / 2 - 0.25f));
    }

    /// <summary>Cells side by side in one wrap; their ends show towards +z.</summary>
    static void CellPack(Ctx c, Build o)
    {
        int cols = c.I("cols", 2, 1, 12), rows = c.I("rows", 1, 1, 6);
        float r = c.F("r", 0.9f, 0.1f, 5), len = c.F("len", 6.5f, 0.5f, 40);
        float w = 2 * r * cols, h = 2 * r * rows, end = len / 2;
        o.Add(RBox(w + 0.15f, h + 0.15f, len, 0.5f * r), c.Main(0x2a5db0, 0.35f, 0.1f, "wrap"), At(0, (h + 0.15f) / 2, 0));
        o.Add(Block(w - 0.3f * r, h - 0.3f * r, 0.04f), KitMat.Mat(0x2b2f36, 0.6f), At(0, (h + 0.15f) / 2, end));
        // Only the cap of a cell, which starts 0.02 behind the end of the pack and is added again
        // for each place in the grid.
        var cell = Laid(Turned(24, (0.8f * r, -0.02f, 0), (0.8f * r, 0.04f, 0.03f), (0.42f * r, 0.04f, 0), (0.38f * r, 0.1f, 0.03f),
            (0, 0.1f, 0)), "z");
        // The first column is centred one radius in from the side: with two columns and r = 0.9
        // the caps lie at x = -0.9 and 0.9.
        for (int i = 0; i < cols; i++)
            for (int j = 0; j < rows; j++)
                o.Add(cell, KitMat.Metal(0xc9ced4), At(r - w / 2 + 2 * r * i, r + 0.07f + 2 * r * j, end));
        // Strips join the cells in pairs.
        for (int i = 0; i + 1 < cols; i += 2)
            for (int j = 0; j < rows; j++)
                o.Add(Block(2.4f * r, 0.34f * r, 0.02f), KitMat.Metal(0xd9b65a),
                    At(2 * r - w / 2 + 2 * r * i, r + 0.07f + 2 * r * j, end + 0.11f));
        AddLabel(o, c.S("text", "48V  13Ah"), MathF.Min(0.7f * w, 6), 1.2f, At(0, h + 0.15f + Proud, 0), "#ffffff", null, 1, 700);
    }
}
