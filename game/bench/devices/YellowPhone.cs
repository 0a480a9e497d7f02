/*
 * Switches the telephone's board and lead to their mended look, and makes it ring. Prepare sets up
 * the playthings, then shows the mended look at once if no task names the board; otherwise Mended
 * does so when the board is done. Both go through PhoneBoardFixed and PhoneLeadOn, and PowerOn
 * starts the bells, the light and the shaking.
 */
namespace Velmora.Bench;

/// <summary>
/// The telephone: its board and lead show their repair, and it rings when it is mended. Then its owner can dial: somebody rings back, and
/// talks when the handset is lifted.
/// </summary>
public sealed partial class YellowPhone(Level level) : DeviceScript(level)
{
    /// <summary>
    /// PhoneBoardFixed also recognises the board's picture by this size, so it must match the
    /// model's texture.
    /// </summary>
    const int BoardWidth = 256, BoardHeight = 280;

    /// <summary>The copper traces of the sound board, in pixels from its top left.</summary>
    static readonly (int x0, int y0, int x1, int y1)[] BoardTraces =
        [(24, 30, 232, 30), (232, 30, 232, 250), (24, 250, 150, 250), (24, 30, 24, 250), (80, 140, 200, 140), (150, 30, 150, 140)];

    /// <summary>The lead's way from the bells to its pad, as the device's record would give it.</summary>
    static readonly Vector3[] LeadWay = [new(-0.6f, 1.05f, -4.6f), new(-0.85f, 0.9f, -3.4f), new(-1, 0.7f, -2), new(-0.8f, 0.42f, -0.6f)];

    static readonly Colour Scorched = Colour.FromBytes(58, 42, 20), Brass = Colour.FromBytes(201, 162, 78);

    [Lasts(As.Cache)] static Texture? boardClean;

    /// <summary>
    /// One texture serves every caller, and is painted again only when the last is no longer alive.
    /// </summary>
    public static Texture BoardClean => boardClean.IfAlive() ?? (boardClean = PaintCleanBoard());

    static Texture PaintCleanBoard()
    {
        var board = new Texture(BoardWidth, BoardHeight, mips: true) { Name = "phone board (fixed)" };
        Fill(0, 0, BoardWidth - 1, BoardHeight - 1, Colour.FromBytes(47, 143, 78));
        foreach (var (x0, y0, x1, y1) in BoardTraces)
        {
            // A trace is widened across its run only: the one at y 30 fills rows 28 to 32, five
            // pixels.
            var (padX, padY) = y0 == y1 ? (0, 2) : (2, 0);
            Fill(x0 - padX, y0 - padY, x1 + padX, y1 + padY, Colour.FromBytes(216, 180, 83));
        }
        return board;

        // Both corners are included, and must be given top left first or nothing is drawn. Rows
        // are flipped for SetPixel: y 30 becomes 249.
        void Fill(int left, int top, int right, int bottom, Colour colour)
        {
            for (int y = top; y <= bottom; y++)
            {
                for (int x = left; x <= right; x++)
                    board.SetPixel(x, BoardHeight - 1 - y, colour);
            }
        }
    }

    /// <summary>The model shows the board burnt; a job that doesn't ask for its repair starts with a sound one.</summary>
    public override void Prepare()
    {
        // This comes before the early return, so that a job with a burnt board can be played with
        // too.
        PrepareToPlay();
        bool tasked = level.plan?.tasks?.Exists(task => task?.part == "board") == true;
        if (tasked || !level.byId.TryGetValue("board", out var board))
            return;
        PhoneBoardFixed(board.obj);
        PhoneLeadOn();
    }

    public static void PhoneBoardFixed(Node board)
    {
        foreach (var material in Level.MaterialsUnder(board))
        {
            // The picture is tested first, so a material that fits both cases gets the texture and
            // keeps its colour.
            if (material.Texture is { Width: BoardWidth, Height: BoardHeight } || Named(material, "board.m1"))
            {
                material.Texture = BoardClean;
            }
            else if (Named(material, "board.m3") || Near(material.Colour, Scorched) || Near(material.Colour, Scorched.Linear))
            {
                material.Colour = Brass;
                material.Set(LookIds.Metallic, 0.85f);
                material.Set(LookIds.Roughness, 0.3f);
            }
        }

        static bool Named(Material material, string start) => material.Name.StartsWith(start, StringComparison.Ordinal);
        // The three channels' differences are added up: 0.01 in each passes, 0.03 in each doesn't.
        // The caller tries the scorched colour both as written and in linear form.
        static bool Near(Colour a, Colour b) => Vector3.Sum(Vector3.Abs(a.Rgb - b.Rgb)) < 0.06f;
    }

    /// <summary>
    /// If the bells, the lead or its renderer is absent, the assignment is skipped and no mesh is
    /// built. Otherwise each call makes a new one and hands it to the level.
    /// </summary>
    public void PhoneLeadOn() =>
        level.byId.GetValueOrDefault("bells")?.obj.FindDeep("yp-lead")?.GetUnder<MeshRenderer>(inactiveToo: true)?.Mesh =
            level.Own(LeadMesh([.. LeadWay.Select(Maths.Mirror)], 0.08f, 8));

    public static Mesh LeadMesh(IReadOnlyList<Vector3> points, float r, int seg) => Tube.Through(points, r, seg, "yp-lead (on its pad)");

    public override void PowerOn() => PhoneRings();

    void PhoneRings()
    {
        RingBell(from: 0, strokes: 7, every: 0.12f);
        RingBell(from: 1.3f, strokes: 7, every: 0.12f);
        foreach (var material in level.Finale.GlowMaterials("yp-light"))
            material.Set(LookIds.EmissionColor, 2 * Colour.FromBytes(255, 58, 42).Linear.Rgba);
        // The sine is zero at both ends, so the wheel finishes where it began.
        Rock(level.device.FindDeep("yp-wheel"), 1.2f, t => -1.6f * MathF.Sin(MathF.PI * Ease.InOutCubic(t)), Vector3.Up);

        if (level.byId.GetValueOrDefault("handset")?.obj is not { } handset)
            return;
        // Each hop is measured from this position, so they don't add up, and the last step puts
        // the handset back on it.
        var rest = handset.LocalPosition;
        Rock(handset, 2.6f, t => -0.025f * Ringing(t) * MathF.Sin(34 * MathF.PI * t), Vector3.Forward);
        tw.Run(2.6f, t =>
            handset.LocalPosition = rest + Vector3.Up * Ringing(t) * MathF.Abs(MathF.Sin(28 * MathF.PI * t)) * 0.07f, Ease.Linear);

        // Of 2.6 seconds it shakes until 1.04, then from 1.3 to 2.34; the second bell's start at
        // 1.3 matches. Changing one means changing the other.
        static float Ringing(float t) => t is < 0.4f or (> 0.5f and < 0.9f) ? 1 : 0;
    }

    public override void Mended(Part part)
    {
        if (part.Id != "board")
            return;
        PhoneBoardFixed(part.obj);
        PhoneLeadOn();
    }
}
