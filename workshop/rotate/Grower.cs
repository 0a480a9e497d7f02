using static Velmora.MiniGames.Rotate.RotateGame;

namespace Workshop.Rotate;

/// <summary>Draws one circuit at random: the outline, the jumpers, a tree from each source, and last the screws.</summary>
sealed class Grower(TierPlan plan, int cols, int rows, Random random)
{
    readonly Circuit circuit = new(cols, rows);

    /// <summary>By colour: the cells from which its tree may still grow.</summary>
    readonly List<int>[] tips = [[], []];

    /// <summary>None when the trees leave a cell out or the circuit misses the plan.</summary>
    public Circuit? Draw()
    {
        CutOutline();
        for (int jumper = 0; jumper < plan.Jumpers; jumper++)
        {
            if (!Place('x', i => circuit.Around(i, "w") == 4, out int cell))
                return null;
            circuit.Masks[cell] = Circuit.Jumper;
        }
        for (int colour = 0; colour < plan.Sources; colour++)
        {
            if (!Place("PU"[colour], i => circuit.Around(i, "xPU") == 0, out int cell))
                return null;
            Take(cell, colour);
        }

        double bushy = 0.05 + 0.6 * random.NextDouble();
        while (tips[0].Count + tips[1].Count > 0)
            Grow(random.Next(plan.Sources), bushy);
        if (!circuit.Cells.All(IsSound))
            return null;

        foreach (int i in circuit.Cells.Where(i => circuit.Letters[i] == 'w' && Bits(circuit.Masks[i]) == 1))
            circuit.Letters[i] = "oc"[circuit.Colours[i]];
        int lamps = circuit.Count("oc");
        if (lamps < plan.Lamps.Least || lamps > plan.Lamps.Most || (plan.Sources == 2 && circuit.Letters.Count('c') < 2))
            return null;
        for (int screws = random.Next(plan.Screws.Least, plan.Screws.Most + 1); screws > 0; screws--)
        {
            if (!Place('s', i => circuit.Around(i, "sxPU") == 0, out _))
                return null;
        }
        return circuit.Letters.Count('o') >= 2 ? circuit : null;
    }

    /// <summary>Every wire is reached, and what crosses at a jumper is the two colours.</summary>
    bool IsSound(int i) => circuit.Letters[i] switch
    {
        '.' => true,
        'x' => circuit.Colours[circuit.Next(i, 0)] != circuit.Colours[circuit.Next(i, 1)],
        _ => circuit.Masks[i] is not (0 or Circuit.Jumper),
    };

    /// <summary>Cells go in pairs, mirrored or opposite, and mostly from the corners, so that the outline looks meant.</summary>
    void CutOutline()
    {
        int symmetry = random.Next(3);
        for (int pairs = random.Next(cols * rows / 14 + 2); pairs > 0; pairs--)
        {
            int openSides = random.Next(4) == 0 ? 1 : 2;
            if (!Place('.', i => circuit.Around(i, ".") >= openSides, out int cell))
                return;
            (int x, int y) = (cell % cols, cell / cols);
            circuit.Letters[(symmetry == 0 ? x : cols - 1 - x) + cols * (symmetry == 1 ? y : rows - 1 - y)] = '.';
        }
    }

    bool Place(char letter, Func<int, bool> suits, out int cell)
    {
        for (int tries = 0; tries < 40; tries++)
        {
            cell = random.Next(cols * rows);
            if (circuit.Letters[cell] != 'w' || !suits(cell))
                continue;
            circuit.Letters[cell] = letter;
            return true;
        }
        cell = -1;
        return false;
    }

    void Grow(int colour, double bushy)
    {
        var active = tips[colour];
        if (active is [])
            return;
        int k = random.NextDouble() < bushy ? random.Next(active.Count) : active.Count - 1;
        int cell = active[k];
        Span<int> ways = [0, 1, 2, 3];
        random.Shuffle(ways);
        bool full = Bits(circuit.Masks[cell]) >= (circuit.Letters[cell] == 'w' ? 3 : 1);
        foreach (int d in ways)
        {
            int next = circuit.Next(cell, d);
            if (full || next < 0 || circuit.Letters[next] != 'w' || circuit.Colours[next] >= 0)
                continue;
            Join(cell, d, next);
            return;
        }
        active.RemoveAt(k);
    }

    void Join(int cell, int d, int next)
    {
        circuit.Masks[cell] |= DIRS[d].bit;
        circuit.Masks[next] |= DIRS[d].back;
        Take(next, circuit.Colours[cell]);
    }

    /// <summary>A tree that comes to a jumper goes straight through it.</summary>
    void Take(int cell, int colour)
    {
        circuit.Colours[cell] = colour;
        tips[colour].Add(cell);
        for (int d = 0; d < 4; d++)
        {
            int next = circuit.Next(cell, d);
            if (next >= 0 && circuit.Letters[next] == 'x' && circuit.Colours[circuit.Next(next, d)] < 0)
                Join(cell, d, circuit.Next(next, d));
        }
    }
}
