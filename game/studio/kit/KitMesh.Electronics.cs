/*
 * Turns a recipe's named sizes and colours into parts for a board, each a few shapes added to the
 * Build it is given. Shapes that touch overlap a little or stand slightly proud, which keeps their
 * faces from coinciding; keep such small differences when changing a size. Anything that follows a
 * course takes its points from one helper, which falls back to a usual line.
 */
namespace Velmora.Studio;

// What is soldered, plugged or pressed on a board.
partial class KitMesh
{
    static void CameraModule(Ctx c, Build o)
    {
        float r = c.F("r", 0.45f, 0.05f, 10);
        // A face below 0 puts the lens under the body: the barrel then spans -0.245 to 0.005
        // instead of 0.345 to 0.595, and bites 0.005 into the body either way.
        bool down = c.F("face", 1) < 0;
        o.Add(RBox(2.4f * r, 0.35f, 2.4f * r, 0.06f), c.Main(0x1b1c1f, 0.5f, 0), At(0, 0.175f, 0));
        o.Add(Cyl(r, 0.25f, "y", 28), KitMat.Alu(0x8d939a), At(0, down ? -0.12f : 0.47f, 0));
        o.Add(Cyl(0.7f * r, 0.02f, "y", 28), KitMat.Mat(0x14203a, 0.05f, 0.8f), At(0, down ? -0.25f : 0.6f, 0));
    }

    /// <summary>Hangs down from its base.</summary>
    static void Thumbstick(Ctx c, Build o)
    {
        float r = c.F("r", 0.95f, 0.1f, 10);
        o.Add(Cyl(r, 0.4f, "y", 32), c.Main(0x2a2b2f, 0.85f, 0), At(0, -0.4f, 0));
        o.Add(Cyl(1.02f * r, 0.1f, "y", 32), KitMat.Rubber(0x3a3b40), At(0, -0.62f, 0));
        o.Add(Cyl(0.28f * r, 0.9f, "y", 28), KitMat.Plastic(0x3a3b40));
        o.Add(RBox(2.1f * r, 0.62f, 2.1f * r, 0.08f), KitMat.Mat(0x2a2a2a, 0.5f), At(0, 0.6f, 0));
    }

    static void KeycapGrid(Ctx c, Build o)
    {
        int cols = c.I("cols", 3, 1, 24), rows = c.I("rows", 3, 1, 10);
        float pitch = c.F("pitch", 1.2f, 0.3f, 6), h = c.F("h", 0.7f, 0.05f, 4);
        KitMat cap = c.Main(0xe9e6df, 0.45f, 0), legend = KitMat.Plastic(c.Col("legend", 0x444444));
        // One mesh serves every key. From 25 keys on it gets 2 segments instead of 3, which limits
        // the cost of a full keyboard.
        KitGeo key = RBoxSeg(0.86f * pitch, h, 0.86f * pitch, 0.12f * pitch, cols * rows < 25 ? 3 : 2);
        KitGeo mark = Box(0.18f * pitch, 0.02f, 0.06f * pitch);
        for (int i = 0; i < rows; i++)
        {
            for (int j = 0; j < cols; j++)
            {
                // Centres the grid on the origin: three columns with a pitch of 1.2 stand at -1.2,
                // 0 and 1.2.
                float x = pitch * (j - (cols - 1) / 2f), z = pitch * (i - (rows - 1) / 2f);
                o.Add(key, cap, At(x, h / 2, z));
                o.Add(mark, legend, At(x - 0.2f * pitch, h + 0.005f, z - 0.2f * pitch));
            }
        }
    }

    /// <summary>Stands on its contacts, along z.</summary>
    static void MemoryStick(Ctx c, Build o)
    {
        float l = c.F("l", 13, 1, 40), h = c.F("h", 3.2f, 0.3f, 10);
        o.Add(Box(0.12f, h, l), KitMat.Mat(0x234a2f, 0.6f), At(0, h / 2, 0));
        o.Add(RBox(0.5f, 0.75f * h, 0.96f * l, 0.08f), c.Main(0x1e2228, 0.4f, 0.9f), At(0, 0.55f * h, 0));
        o.Add(Box(0.52f, 0.18f, 0.9f * l), KitMat.Plastic(c.Col("accent", 0xd94c4c)), At(0, h + 0.02f, 0));
        // Slightly thicker than the board's 0.12, so the metal shows on both faces.
        o.Add(Box(0.14f, 0.3f, 0.9f * l), KitMat.Metal(0xd9b65a), At(0, 0.15f, 0));
    }

    /// <summary>Flat along z, its plug at the +z end.</summary>
    static void Ribbon(Ctx c, Build o)
    {
        float w = c.F("w", 1.2f, 0.1f, 20), l = c.F("l", 4, 0.3f, 60);
        o.Add(Box(w, 0.03f, l), c.Main(0xd9a441, 0.4f, 0.2f), At(0, 0.015f, 0));
        o.Add(Box(1.1f * w, 0.12f, 0.35f), KitMat.Mat(0x1d1f22, 0.5f), At(0, 0.06f, l / 2 - 0.17f));
    }

    static void Cable(Ctx c, Build o)
    {
        // A recipe with no points, or only one, gets this low arch.
        List<Vector3> points = Line(c, new(-2, 0.12f, 0), new(0, 0.6f, 0), new(2, 0.12f, 0));
        // Ten segments a point, so a longer course stays as smooth: the three usual points give
        // 30.
        KitGeo tube = KitGeo.Tube(points, Math.Max(12, 10 * points.Count), c.F("r", 0.12f, 0.02f, 3), 8, false);
        o.Add(tube, c.Main(0x222326, 0.6f, 0));
    }

    /// <summary>The points that a recipe gives, or these when they make no line.</summary>
    static List<Vector3> Line(Ctx c, params Vector3[] usual) => Points(c, "points") is { Count: >= 2 } points ? points : [.. usual];
}
