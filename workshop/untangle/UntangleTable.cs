/*
 * Turns the drawn pictures into a table of untangle deals. Make lays the runs out as one row of
 * slots, and DealAt works on each by itself: it finds the picture, has Fitted make a Sketch of it,
 * pins some plugs with FarApart and lets Tangled move the others. A deal carries the sketch's
 * positions as its solution and the shaken ones as its start. The slot's place seeds the random
 * numbers and is the key to the hand-made deals, so inserting or reordering runs changes both.
 */
using Velmora.MiniGames;
using static Velmora.MiniGames.Untangle.UntangleGame;

namespace Workshop.Untangle;

/// <summary>
/// Makes the untangle puzzle's table: fills each picture in to its tier's size, screws down plugs that lie far apart, and shakes the
/// rest until the wanted number of wires cross, which rises through each run, and no plug hides a wire.
/// </summary>
public static class UntangleTable
{
    /// <summary>
    /// The fewest shakes a deal gets; Tangled goes on after them until the crossings are right.
    /// </summary>
    const int Shakes = 9000;

    /// <summary>Each tier's pictures, in the order of its boards.</summary>
    static readonly string[] Pictures =
    [
        "kite",
        """
        pine heart pentagon door boat bolt dice plane cake necktie bowtie letterT letterL skyscraper grapes gnome parallelogram card
        spoon pizza heptagon basket thermometer king paperplane broom fox drum cupcake cone handbag crown chevron flask tag
        kettlebell microphone volcano plum shovel pitcher wineglass magnifier gift shaker screwdriver watermelon saucepan lollipop
        stool trapezoid axe
        """,
        """
        ladder star tulip rabbit mango spray helmet tower birdhouse beetle pawn tent bird feather anchor seal stairs lampshade onion
        pencil backpack owlet duck pineapple teacup pumpkin dress beet cactuspot gourd lantern footprint flame torch barn shell corn
        hairdryer turnip popsicle cypress glove chili spinningtop bear tooth babybottle bush submarine plantpot mortar jar
        """,
        """
        web bell sock octagon drill phone arrow trophy carrot house bus pot heart2 camera oval boot watch battery magnet kettle
        rocket mushroom bucket gem speaker plug egg butterfly bell2 eggplant owl snowman lamp house2 penguin radio drop wheel6 cat
        star6 vase strawberry bottle pear keyhole hourglass plus blender shield acorn tshirt diamondk
        """,
        """
        turtle flower hat mushroom lighthouse ghost heart2 magnet crab star6 castle triangle teapot frog vacuum carrot trophy cherry
        cactus bulb umbrella cup mountain lemon hexagon mitten windmill cloud truck snail octagon toaster tv apple pot nut fan iron
        moon butterfly cat mixer church guitar pine2 mailbox robot gem tree leaf headphones bowl
        """,
        """
        hourglass vase drop boot bottle radio vacuum keyhole sock ghost pear fan shield tshirt battery camera plug bucket bell2
        hexagon castle guitar plus blender church eggplant acorn watch toaster windmill egg owl diamondk speaker drill bus arrow
        kettle apple snowman mitten penguin rocket phone house tv house2 strawberry robot oval
        """,
    ];

    static readonly (int Tier, int Count, int LeastSparks, int MostSparks)[] Runs =
    [
        (0, 1, 5, 5), (1, 2, 8, 8), (2, 2, 11, 11), (3, 2, 13, 13), (4, 2, 14, 14),
        (3, 50, 12, 21), (4, 50, 15, 29), (5, 50, 34, 42), (1, 50, 6, 10), (2, 50, 10, 13),
    ];

    /// <summary>The least and the most of each, by tier.</summary>
    static readonly ((int, int) Plugs, (int, int) Wires, (int, int) Pins, int Colours)[] Sizes =
    [
        default, ((7, 9), (9, 12), (2, 2), 4), ((10, 11), (13, 15), (3, 3), 4), ((12, 15), (16, 26), (3, 4), 5),
        ((12, 18), (18, 33), (4, 5), 6), ((18, 21), (36, 42), (5, 6), 4),
    ];

    public static void Make(string file)
    {
        // Fields are the key, the name and the strokes. A key that comes twice throws.
        var drawings = File.ReadLines(Path.Join(Resources.ContentFolder, "../workshop/untangle/pictures.txt"))
            .Where(line => !line.StartsWith('#')).Select(line => line.Split(';', StringSplitOptions.TrimEntries))
            .ToDictionary(fields => fields[0]);
        // The rank is the place within the run as a share, from 0 to just below 1: 0, 0.02 and so
        // on to 0.98 in a run of 50.
        var slots = Runs.SelectMany(run => Enumerable.Range(0, run.Count).Select(place => (run, Rank: (float)place / run.Count))).ToArray();
        Deal?[] made = [.. slots.Index().AsParallel().AsOrdered().Select(slot => DealAt(slot.Index))];
        // Checked after all slots are done, so each picture that doesn't fit has been reported by
        // then, and nothing is written.
        if (made.Contains(null))
            throw new WorkshopException("Draw those pictures anew.");

        Deal[] table = [.. made.OfType<Deal>()];
        BoardTables.Write(file, table.Select(deal => new object[]
        {
            deal.Tier, deal.Index, deal.Pic, deal.Name, Flat(deal.Sol),
            deal.Edges.SelectMany((wire, k) => new[] { wire.a, wire.b, deal.Line[k] }), deal.Pins, Flat(deal.From),
        }), Verify(table));

        Deal? DealAt(int place)
        {
            (var run, float rank) = slots[place];
            // Counts the tier's earlier slots over all runs, so a tier's second run goes on in its
            // picture list where the first stopped. Place 9, the first of the long tier 3 run, has
            // index 2, which is "sock".
            int index = slots.Take(place).Count(slot => slot.run.Tier == run.Tier);
            string pic = Pictures[run.Tier].Split([' ', '\n'])[index];
            // Hand-made deals are keyed from 1, while places count from 0.
            if (HandMadeDeals.All.TryGetValue(place + 1, out var given))
                return given;
            // The short runs ask for the smallest size, whatever their rank.
            if (Fitted(drawings[pic][2], run.Tier, run.Count > 2 ? rank : 0) is not { } sketch)
            {
                Console.Error.WriteLine($"{pic} doesn't fit tier {run.Tier}");
                return null;
            }
            var random = new Random(place);
            int[] pins = FarApart(sketch.Plugs, Rising(Sizes[run.Tier].Pins, rank), random);
            return new(
                run.Tier, index, pic, drawings[pic][1], Flat(sketch.Plugs),
                [.. sketch.Wires.SelectMany(wire => new[] { wire.a, wire.b, wire.line })],
                pins, Flat(Tangled(sketch, pins, Rising((run.LeastSparks, run.MostSparks), rank), random)));
        }
    }

    static float[] Flat(IEnumerable<Pt> points) => [.. points.SelectMany(point => new[] { point.x, point.y })];

    /// <summary>
    /// Spreads ranks evenly over the range, both ends included: 12 to 21 gives 12 at rank 0, 17 at
    /// 0.5 and 21 at 0.98. The rank must stay below 1, which would give 22.
    /// </summary>
    static int Rising((int Least, int Most) range, float rank) => range.Least + (int)(rank * (range.Most - range.Least + 1));

    /// <summary>As near to its rank's size, and to its drawn shape, as the picture allows.</summary>
    static Sketch? Fitted(string strokes, int tier, float rank)
    {
        ((int Least, int Most) plugs, (int Least, int Most) wires, _, int colours) = Sizes[tier];
        // Gives up size before shape is given up for good: all three stretches are tried at one
        // share before the next lower one.
        foreach (float share in (float[])[0.8f, 0.4f, 0])
        {
            foreach (float stretch in (float[])[0, 0.5f, 1])
            {
                // Fill changes the sketch even when it fails, so each try starts from a fresh one.
                var sketch = new Sketch(strokes, stretch, colours);
                // Only tiers 3 and 4 grow with the rank. In tier 3, rank 0.5 at share 0.8 makes
                // 0.4, which asks for 13 plugs and 20 wires.
                float wanted = tier is 3 or 4 ? share * rank : 0;
                // Fill sees to the least; the upper limits are checked here, since the strokes
                // alone, or the wires that tie loose plugs in, can exceed them.
                if (sketch.Fill(Rising(plugs, wanted), plugs.Most, Rising(wires, wanted)) && sketch.Plugs.Count <= plugs.Most
                    && sketch.Wires.Count <= wires.Most)
                    return sketch;
            }
        }
        return null;
    }

    static int[] FarApart(List<Pt> plugs, int count, Random random)
    {
        List<int> pins = [random.Next(plugs.Count)];
        // Takes the plug whose nearest pin is farthest away, with a random factor from 1 to 2 for
        // variety. A plug already pinned is at distance 0 and so loses to any other.
        while (pins.Count < count)
            pins.Add(Enumerable.Range(0, plugs.Count)
                .MaxBy(plug => pins.Min(pin => Dist(plugs[pin], plugs[plug])) * (1 + random.NextDouble())));
        return [.. pins];
    }

    static Pt[] Tangled(Sketch sketch, int[] pins, int sparks, Random random)
    {
        Pt[] now = [.. sketch.Plugs];
        var wires = sketch.Edges;
        int[] free = [.. Enumerable.Range(0, now.Length).Except(pins)];
        var room = AREA.Grown(-30);
        double cost = Cost(now);
        // Ends after the full number of shakes and only on the exact count of crossings. Nothing
        // else stops it, so that count must be within reach of the plugs that aren't pinned.
        for (int shake = 0; shake < Shakes || CountX(now, wires) != sparks; shake++)
        {
            Pt[] next = [.. now];
            int plug = free[random.Next(free.Length)], other = free[random.Next(free.Length)];
            float reach = shake % 3 == 0 ? 30 : 250;
            // Every fifth shake swaps two free plugs, which can change the crossings without
            // needing new room; the others move one plug, by up to 30 or 250 each way.
            if (shake % 5 == 0)
                (next[plug], next[other]) = (next[other], next[plug]);
            else
                next[plug] = new(Shaken(next[plug].x, room.x, room.Right, reach), Shaken(next[plug].y, room.y, room.Bottom, reach));
            // One plug is enough to test, as a swap leaves the set of occupied places as it was.
            if (!ClearOf(next, next[plug], plug, Spacing + 0.5))
                continue;
            // Simulated annealing: the heat falls from 3 to 0.15 at shake 7125 and stays there,
            // also past the planned number, so that the search can still leave a dead end.
            double nextCost = Cost(next), heat = 3 * Math.Max(0.05, 1 - 1.2 * shake / Shakes);
            // The logarithm is negative, so a better or equal cost passes and a worse one passes
            // by chance. For a draw of 0.5 the cost may rise by about 2.08 at heat 3, but by 0.10
            // at 0.15.
            if (nextCost <= cost - heat * Math.Log(random.NextDouble()))
                (now, cost) = (next, nextCost);
        }
        return now;

        float Shaken(float value, float low, float high, float reach) =>
            MathF.Round(Math.Clamp(value + reach * (2 * random.NextSingle() - 1), low, high), 1);

        double Cost(Pt[] at)
        {
            // Each crossing too many or too few costs 3, as much as a plug lying right on a wire
            // that isn't its own; that cost fades to nothing at a distance of 24.
            double sum = 3 * Math.Abs(CountX(at, wires) - sparks);
            for (int plug = 0; plug < at.Length; plug++)
            {
                foreach ((int a, int b) in wires)
                    sum += a == plug || b == plug ? 0 : Math.Max(0, 24 - SegDist(at[plug], at[a], at[b])) / 8;
            }
            // Keeps free plugs from starting near their solved places: one still there costs 7.5,
            // one 15 away costs 5, and from 45 on it is free.
            return sum + free.Sum(plug => Math.Max(0, 45 - Dist(at[plug], sketch.Plugs[plug])) / 6);
        }
    }
}
