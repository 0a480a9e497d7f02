namespace Workshop.Tape;

/// <summary>The shape of a burn: a rectangle with bites taken out of it, often in mirrored pairs.</summary>
public sealed record Damage(Area Area, ulong Cells)
{
    /// <summary>A tear that one piece fills is no puzzle.</summary>
    const int SmallestTear = 6;

    public int Size => Area.Count(Cells);

    /// <summary>The corners of its outline: the fewer, the easier it is to take in.</summary>
    public int Corners => Junctions().Count(burnt => int.PopCount(burnt) % 2 == 1);

    /// <summary>Cells that hang on by one side.</summary>
    public int Spurs => Area.Bits(Cells).Count(bit => Area.Count(Area.Beside(1UL << bit) & Cells) == 1);

    /// <summary>Cells in no full block of two by two: tails and thin rings, in which a piece leaves nothing to think about.</summary>
    public int ThinCells => Area.Count(Area.Bits(Cells)
        .Select(bit => Area.Block(bit % Area.W, bit / Area.W, 2, 2))
        .Where(block => Area.Count(block & Cells) == 4)
        .Aggregate(Cells, (thin, block) => thin & ~block));

    public bool Symmetric => Images().Skip(1).Contains(Cells) || (Area.W == Area.H && Images().Contains(Area.Transposed(Cells)));

    /// <summary>The same for all turns and mirror images of a shape.</summary>
    public (int Width, ulong Cells) Likeness =>
        Images().Select(image => (Area.W, image)).Concat(Images().Select(image => (Area.H, Area.Transposed(image)))).Min();

    /// <summary>None when the bites left something that the order can't use.</summary>
    public static Damage? Draw(BoardOrder order, Random random)
    {
        var area = order.Area;
        ulong cells = area.All;
        if (order.TwoTears)
            cells &= ~area.Block(random.Next(2, area.W - 2), 0, random.Next(1, 3), area.H);

        // Pieces of three to four squares make the best trays.
        int most = Math.Min(order.Cells.Most, 4 * order.Pieces - order.Doubles);
        int wanted = random.Next(Math.Max(order.Cells.Least, most - 3), most + 1);
        (bool across, bool down) = (random.Next(2) == 0, random.Next(2) == 0);
        while (Area.Count(cells) > wanted || cells == area.All)
        {
            ulong bite = Bite(area, random);
            cells &= ~(bite | area.Mirrored(bite, across, down));
        }

        var damage = new Damage(area, cells);
        if (damage.Size < order.Cells.Least || !damage.SpansArea())
            return null;
        var tears = damage.TearSizes();
        return tears.Count == (order.TwoTears ? 2 : 1) && tears.Min() >= SmallestTear && !damage.Pinched() ? damage : null;
    }

    /// <summary>A small block, mostly at a corner or an edge.</summary>
    static ulong Bite(Area area, Random random)
    {
        (int w, int h) = (Length(area.W), Length(area.H));
        return area.Block(Place(area.W - w), Place(area.H - h), w, h);

        int Length(int side) => random.Next(1, side / 2 + 1);

        int Place(int room) => random.Next(3) switch { 0 => 0, 1 => room, _ => random.Next(room + 1) };
    }

    ulong[] Images() =>
        [Cells, Area.Mirrored(Cells, true, false), Area.Mirrored(Cells, false, true), Area.Mirrored(Cells, true, true)];

    bool SpansArea() =>
        Burnt(Area.Block(0, 0, Area.W, 1)) && Burnt(Area.Block(0, Area.H - 1, Area.W, 1)) &&
        Burnt(Area.Block(0, 0, 1, Area.H)) && Burnt(Area.Block(Area.W - 1, 0, 1, Area.H));

    bool Burnt(ulong any) => (Cells & any) != 0;

    List<int> TearSizes()
    {
        List<int> sizes = [];
        for (ulong left = Cells; left != 0;)
        {
            int before = Area.Count(left);
            for (ulong front = 1UL << Area.First(left); front != 0; front = Area.Beside(front) & left)
                left &= ~front;
            sizes.Add(before - Area.Count(left));
        }
        return sizes;
    }

    /// <summary>Somewhere two burnt cells touch by their corners alone.</summary>
    bool Pinched() => Junctions().Any(burnt => burnt is 0b1001 or 0b0110);

    /// <summary>For each crossing of the grid's lines, which of the four cells around it are burnt.</summary>
    IEnumerable<int> Junctions() =>
        from y in Enumerable.Range(0, Area.H + 1)
        from x in Enumerable.Range(0, Area.W + 1)
        select Flag(x - 1, y - 1) | Flag(x, y - 1) << 1 | Flag(x - 1, y) << 2 | Flag(x, y) << 3;

    int Flag(int x, int y) => Burnt(Area.At(x, y)) ? 1 : 0;
}
