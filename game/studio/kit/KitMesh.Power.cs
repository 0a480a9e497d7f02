/*
 * Builds batteries from a recipe's sizes: a body with a printed label on top and, where the kind
 * has them, a metal tab or cell ends. Labels float 0.002 to 0.005 above the surface, since two
 * faces at the same height would flicker.
 */
namespace Velmora.Studio;

// Cells and the packs that they are sold in.
partial class KitMesh
{
    static void CoinCell(Ctx c, Build o)
    {
        float r = c.F("r", 1, 0.2f, 10), h = c.F("h", 0.32f, 0.05f, 5);
        o.Add(Cyl(r, h, "y", 28), c.Main(0xcfd3d8, 0.25f, 0.85f), At(0, h / 2, 0));
        AddLabel(o, c.S("text", "+ CR2032"), 1.4f * r, 0.5f * r, At(0, h + 0.002f, 0), "#5b6068", null, 1, 700);
    }

    static void PouchCell(Ctx c, Build o)
    {
        float w = c.F("w", 4, 0.3f, 40), l = c.F("l", 6, 0.3f, 40), h = c.F("h", 0.5f, 0.05f, 5);
        // The rounding stays below half the height: a cell 0.5 high gets 0.2, one 0.2 high gets
        // 0.09.
        o.Add(RBox(w, h, l, MathF.Min(0.45f * h, 0.2f)), c.Main(0xc7ccd3, 0.35f, 0.5f), At(0, h / 2, 0));
        AddLabel(o, c.S("text", "Li-Po 3.85V"), 0.8f * w, MathF.Min(0.3f * l, 0.25f * w), At(0, h + 0.003f, 0), "#f2f2ee", "#2b2f36", 1, 700);
        // Reaches 0.05 into the cell, so no gap shows, and 0.55 out of it.
        o.Add(Box(0.3f * w, 0.05f, 0.6f), KitMat.Metal(0xd9b65a), At(0, h / 2, -l / 2 - 0.25f));
    }

    /// <summary>Cells side by side in one wrap; their ends show towards +z.</summary>
    static void CellPack(Ctx c, Build o)
    {
        int cols = c.I("cols", 2, 1, 12), rows = c.I("rows", 1, 1, 6);
        float r = c.F("r", 0.9f, 0.1f, 5), len = c.F("len", 6.5f, 0.5f, 40);
        float w = 2 * r * cols, h = 2 * r * rows;
        o.Add(RBox(w + 0.15f, h + 0.15f, len, 0.9f * r), c.Main(0x2a5db0, 0.35f, 0.1f, "wrap"), At(0, (h + 0.15f) / 2, 0));
        KitGeo end = Cyl(0.85f * r, 0.05f, "z", 18);
        // Two columns with r = 0.9 put their ends at x = -0.9 and 0.9.
        for (int i = 0; i < cols; i++)
            for (int j = 0; j < rows; j++)
                o.Add(end, KitMat.Metal(0xc9ced4), At(r - w / 2 + 2 * r * i, r + 0.07f + 2 * r * j, len / 2 + 0.02f));
        AddLabel(o, c.S("text", "48V  13Ah"), MathF.Min(0.7f * w, 6), 1.2f, At(0, h + 0.155f, 0), "#ffffff", null, 1, 700);
    }
}
