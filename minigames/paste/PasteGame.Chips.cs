namespace Velmora.MiniGames.Paste;

// The chips of a job, and how well paste covers one.
public sealed partial class PasteGame
{
    /// <param name="cell">The side of a cell, which a dab of amount 1 covers when pressed.</param>
    /// <param name="zone">The side that another part sits close to: 0 left, 1 right, 2 top, 3 bottom; -1 for none.</param>
    public readonly record struct ChipSpec(int cols, int rows, float cell, int zone = -1, bool dark = false)
    {
        /// <summary>From the chip towards that part.</summary>
        public Vector2 Side =>
            zone switch { 0 => -Vector2.UnitX, 1 => Vector2.UnitX, 2 => -Vector2.UnitY, 3 => Vector2.UnitY, _ => default };
    }

    /// <summary>How far paste may pass the chip's edge towards the part beside it.</summary>
    const float ZTOL = 2;

    const float Slack = 0.0001f;

    static readonly Box AREA = new(Board.PANEL.x + 66, Board.PANEL.y + 52, Board.PANEL.w - 80, 403);

    /// <summary>By tier: the share of a chip that must be covered, and the cells' worth that one dab may spill.</summary>
    static readonly (float Cover, float Spill)[] Limits = [(0.8f, 0.22f), (0.84f, 0.16f), (0.88f, 0.1f), (0.9f, 0.08f)];

    /// <param name="t">0 for the teaching job, else its tier + 1.</param>
    public static List<ChipSpec> MakeChips(int jj, int t)
    {
        var rand = new Seeded(jj * 2311 + 5);
        List<ChipSpec> chips = t switch { 0 => [new(2, 2, R(92, 104))], 1 => [Sq(92, 124), Long(2, Coin())], _ => [] };
        if (t >= 2)
        {
            bool even = jj / 10 % 2 == 0, upright = Coin() ^ (t > 2 && even);
            chips.Add(Long(t == 2 ? 2 : 3, upright));
            if (t > 2)
                chips.Add((Coin() == even ? Pair(Coin()) : Sq(84, 104)) with { zone = jj / 10 % 4 });
            List<Func<ChipSpec>> pool = [() => Sq(72, 88), () => new(2, 2, R(82, 100)), () => Long(2, !upright)];
            for (int picks = t == 3 ? 1 : 2; picks > 0; picks--)
            {
                var make = pool[rand.Below(pool.Count)];
                pool.Remove(make);
                chips.Add(make());
            }
        }
        return [.. rand.Shuffled(chips.ConvertAll(chip => chip with { dark = rand.Next() < 0.3 }))];

        float R(float least, float most) => least + (most - least) * (float)rand.Next();

        bool Coin() => rand.Next() < 0.5;

        ChipSpec Sq(float least, float most) => new(1, 1, R(least, most));

        ChipSpec Pair(bool upright) => new(upright ? 1 : 2, upright ? 2 : 1, R(88, 100));

        ChipSpec Long(int n, bool upright) =>
            upright ? new(1, n, n == 2 ? R(96, 124) : R(84, 104)) : new(n, 1, n == 2 ? R(92, 114) : R(70, 82));
    }

    public static Box BoxOf(ChipSpec spec)
    {
        Vector2 size = new Vector2(spec.cols, spec.rows) * spec.cell, corner = AREA.Centre - 23 * spec.Side - size / 2;
        return new(corner.X, corner.Y, size.X, size.Y);
    }

    /// <summary>For designers.</summary>
    public static string Describe(int job)
    {
        var game = new PasteGame();
        game.Start(job, 0);
        return game.chips is [var only]
            ? $"1 chip {Name(only)}, cạnh {only.cell:0} px"
            : $"{game.chips.Count} chip: {string.Join(" → ", game.chips.Select(Name))}";

        static string Name(ChipSpec chip) => (chip.cols, chip.rows) switch
        {
            (1, 1) => "vuông " + (chip.cell < 86 ? "nhỏ" : chip.cell >= 118 ? "to" : "vừa"),
            (2, 2) => "vuông lớn 2×2 ô",
            _ => $"dài {Math.Max(chip.cols, chip.rows)} ô nằm {(chip.rows > chip.cols ? "dọc" : "ngang")}",
        }
            + (chip.zone < 0 ? "" : " có linh kiện sát cạnh " + ((string[])["trái", "phải", "trên", "dưới"])[chip.zone])
            + (chip.dark ? " (lõi đen)" : "");
    }

    /// <summary>Where the dab's paste goes when it is pressed.</summary>
    Box Spread(Dab dab) => Spread(dab.At, dab.m);

    Box Spread(Pt at, float amount) => new Box(at.x, at.y, 0, 0).Grown(MathF.Sqrt(amount) * Spec.cell / 2);

    /// <summary>Paste that is added to a flat dab spreads to where the chip still has room.</summary>
    Pt Roomiest(Pt at, float amount)
    {
        (var chip, float half) = (Chip, Spread(at, amount).w / 2);
        Vector2 slack = new(MathF.Max(0, chip.w / 2 - half), MathF.Max(0, chip.h / 2 - half));
        return Vector2.Clamp(at, chip.Centre - slack, chip.Centre + slack);
    }

    /// <summary>The cell's own, or the biggest of them. One on the line between two cells is neither's.</summary>
    Dab? DabIn(int cell)
    {
        var square = new Box(CellCentre(cell).x, CellCentre(cell).y, 0, 0).Grown(0.45f * Spec.cell);
        Dab? biggest = null;
        foreach (var dab in dabs)
        {
            if (square.Holds(dab.At) && !(dab.m <= biggest?.m))
                biggest = dab;
        }
        return biggest;
    }

    /// <summary>The paste that would run off the chip, in cells.</summary>
    float Off(Box paste)
    {
        var chip = Chip;
        var overlap = (Vector2)chip.Clamp(paste.Corner(3, 0)) - chip.Clamp(paste.Corner(0, 0));
        return (paste.w * paste.h - overlap.X * overlap.Y) / (Spec.cell * Spec.cell);
    }

    bool ZoneHit(Box paste) => Spec.zone >= 0 && Reach(paste) > Reach(Chip) + ZTOL;

    float Reach(Box box) => Vector2.Dot(box.Centre, Spec.Side) + Vector2.Dot(new(box.w / 2, box.h / 2), Vector2.Abs(Spec.Side));

    bool DabOk(Dab dab) => Off(Spread(dab)) <= maxSpill + Slack && !ZoneHit(Spread(dab));

    bool Covers() => Evaluate() >= needCover - Slack;

    /// <summary>Cuts the chip along the dabs' edges, notes the bare strips, and gives the share that is covered.</summary>
    float Evaluate()
    {
        var chip = Chip;
        Box[] squares = [.. dabs.Select(dab => Spread(dab))];
        Pt[] corners = [.. squares.Append(chip).SelectMany(box => new[] { chip.Clamp(box.Corner(0, 0)), chip.Clamp(box.Corner(3, 0)) })];
        bare.Clear();
        foreach ((float top, float bottom) in Spans(corners.Select(corner => corner.y)))
        {
            bool open = false;
            foreach ((float left, float right) in Spans(corners.Select(corner => corner.x)))
            {
                var piece = new Box(left, top, right - left, bottom - top);
                bool covered = squares.Any(square => square.Holds(piece.Centre));
                if (!covered && open)
                    bare[^1] = bare[^1] with { w = right - bare[^1].x };
                else if (!covered)
                    bare.Add(piece);
                open = !covered;
            }
        }
        return 1 - bare.Sum(strip => strip.w * strip.h) / (chip.w * chip.h);

        static IEnumerable<(float, float)> Spans(IEnumerable<float> edges) =>
            edges.Order().Zip(edges.Order().Skip(1)).Where(span => span.Second - span.First >= 0.001f);
    }
}
