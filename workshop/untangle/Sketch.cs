/*
 * Turns a picture's strokes into a graph of plugs and wires on the paper. The constructor scales
 * the strokes, draws them and keeps the closed ones as outlines; Fill must come after it, and adds
 * plugs and wires inside those outlines until the counts are met and all plugs hang together.
 * Spread then moves plugs apart and has the last word on whether the result is usable. Wires name
 * plugs by their index, so plugs are appended or moved but not removed or reordered. After a
 * failed Fill the sketch keeps what was added, so another try needs a new one.
 */
using Velmora.MiniGames;
using static Velmora.MiniGames.Untangle.UntangleGame;

namespace Workshop.Untangle;

/// <summary>One of the pictures in pictures.txt as plugs and wires, which can be filled in until it has as many as a tier needs.</summary>
sealed class Sketch
{
    /// <summary>The colour of wires that only fill the picture in: the palest, so that its own strokes stand out.</summary>
    const int Filling = 3;

    /// <summary>
    /// The paper's centre column, 76 + 238 / 2, so it has to change along with Paper.
    /// </summary>
    const float Middle = 195;

    static readonly Box Paper = new(76, 220, 238, 402);

    public readonly List<Pt> Plugs = [];
    public readonly List<(int a, int b, int line)> Wires = [];

    /// <summary>
    /// Closed shapes in paper coordinates, which Inside tests against. They stay as drawn when
    /// Spread moves the plugs.
    /// </summary>
    readonly List<Pt[]> outlines = [];

    /// <param name="stretch">From 0, as drawn, to 1, as tall and as wide as the paper.</param>
    public Sketch(string strokes, float stretch, int colours)
    {
        (char Kind, Vector2[] Points)[] read = [.. strokes.Split(',', StringSplitOptions.TrimEntries).Select(Read)];
        Vector2[] all =
            [.. read.SelectMany(stroke => stroke.Kind is 'm' or '=' ? stroke.Points.Concat(Mirrored(stroke.Points)) : stroke.Points)];
        Vector2 low = all.Aggregate(Vector2.Min), high = all.Aggregate(Vector2.Max);
        // At stretch 0 a grid of 8 by 13 fills the paper, at 1 the picture's own extent does. A
        // picture 6 wide gets 238 / 8 = 29.75 a unit at 0, 34 at 0.5 and about 39.7 at 1.
        var unit = new Vector2(Paper.w, Paper.h) / Vector2.Lerp(new(8, 13), high - low, stretch);
        int[] palette = [.. Enumerable.Range(0, colours).Where(line => line != Filling)];
        foreach ((int index, (char kind, var points)) in read.Index())
        {
            // The first stroke has colour 0 and the rest take turns with the others: with four
            // colours, 0, 1, 2, 1, 2 and so on, as 3 is kept for filling.
            int line = index == 0 ? 0 : palette[1 + (index - 1) % (palette.Length - 1)];
            // Kind m is half an outline: its points are followed by their mirror images in
            // reverse, and Union drops those on the axis that would come twice. (4,0), (7,3),
            // (4,6) becomes (4,0), (7,3), (4,6), (1,3).
            var path = Placed(kind == 'm' ? points.Union(Mirrored(points).Reverse()) : points);
            if (kind is 'o' or 'm' || path[0] == path[^1])
                outlines.Add(path);
            Draw(kind is 'o' or 'm' ? [.. path, path[0]] : path, line);
            if (kind == '=')
                Draw(Placed(Mirrored(points)), line);
        }
        // Waits until all strokes are drawn, so that a later stroke's plug can also split an
        // earlier wire.
        JoinWherePlugsLieOnWires();

        Pt[] Placed(IEnumerable<Vector2> points) => [.. points.Select(point => (Pt)(Paper.Centre + (point - (low + high) / 2) * unit))];
    }

    public (int a, int b)[] Edges => [.. Wires.Select(wire => (wire.a, wire.b))];

    /// <summary>Adds plugs where there is most room, then the shortest wires inside the picture; false when they don't fit.</summary>
    public bool Fill(int plugs, int mostPlugs, int wires)
    {
        while (Plugs.Count < plugs && AddPlug(mostPlugs))
            continue;
        while (true)
        {
            int drawn = Wires.Count;
            while ((Wires.Count < wires || Loose() != null) && AddWire())
                continue;
            if (Wires.Count >= wires && Loose() == null)
                return Plugs.Count >= plugs && Spread();
            // AddWire only appends, so the tail is just this round's wires. They go before a plug
            // is added, which needs the room and may reorder the list by splitting wires.
            Wires.RemoveRange(drawn, Wires.Count - drawn);
            if (Plugs.Count >= mostPlugs || !AddPlug(mostPlugs))
                return false;
        }
    }

    /// <summary>
    /// A point is one digit for the column and a hexadecimal row: 4c is column 4, row 12.
    /// </summary>
    static (char, Vector2[]) Read(string stroke) =>
        (stroke[0], [.. stroke.Split(' ').Skip(1).Select(point => new Vector2(point[0] - '0', Convert.ToInt32(point[1..], 16)))]);

    static IEnumerable<Vector2> Mirrored(Vector2[] points) => points.Select(point => point with { X = 8 - point.X });

    static Pt Mirrored(Pt point) => point with { x = 2 * Middle - point.x };

    int PlugAt(Pt point) => Plugs.FindIndex(plug => plug.DistanceTo(point) < 1);

    void Draw(Pt[] path, int line)
    {
        // The filter runs lazily, point by point, so a point that comes again in the same path
        // finds the plug just added and makes no second one.
        foreach (var point in path.Where(point => PlugAt(point) < 0))
            Plugs.Add(point);
        foreach ((var from, var to) in path.Zip(path.Skip(1)))
            Join(PlugAt(from), PlugAt(to), line);
    }

    bool Joined(int a, int b) => Wires.Exists(wire => (wire.a, wire.b) == (a, b) || (wire.a, wire.b) == (b, a));

    /// <summary>
    /// A wire that two strokes share keeps the colour of the first.
    /// </summary>
    void Join(int a, int b, int line)
    {
        if (!Joined(a, b))
            Wires.Add((a, b, line));
    }

    void JoinWherePlugsLieOnWires()
    {
        for (int plug = 0; plug < Plugs.Count; plug++)
        {
            // FindAll returns a list of its own, so wires can be removed and added meanwhile. The
            // halves are appended, and later plugs can split them again.
            foreach (var wire in Wires.FindAll(wire => wire.a != plug && wire.b != plug && DistanceTo(wire, Plugs[plug]) < 8))
            {
                Wires.Remove(wire);
                Join(wire.a, plug, wire.line);
                Join(plug, wire.b, wire.line);
            }
        }
    }

    double DistanceTo((int a, int b, int line) wire, Pt point) => SegDist(point, Plugs[wire.a], Plugs[wire.b]);

    /// <summary>
    /// Counts how often a line to a point far off the paper crosses each outline; an odd count
    /// means inside. Being inside one outline is enough, so an outline within another makes no
    /// hole.
    /// </summary>
    bool Inside(Pt point) => outlines.Exists(outline =>
        outline.Zip([.. outline.Skip(1), outline[0]]).Count(side => Cross(point, new(1000, 1001.5f), side.First, side.Second)) % 2 == 1);

    /// <summary>On a wire or in the open, with its mirror image where the picture has one.</summary>
    bool AddPlug(int most)
    {
        var onWires =
            Wires.SelectMany(wire => ((float[])[0.5f, 1 / 3f, 2 / 3f]).Select(t => (Pt)Vector2.Lerp(Plugs[wire.a], Plugs[wire.b], t)));
        var inTheOpen =
            from column in Enumerable.Range(-7, 15)
            from row in Enumerable.Range(0, 27)
            select new Pt(Middle + 15 * column, Paper.y + 15 * row);
        Pt[] places = [.. onWires.Concat(inTheOpen.Where(place => Inside(place) && Wires.All(wire => DistanceTo(wire, place) > 26)))];
        // The 12 favours the axis, and the 100 keeps crowded places from winning by it: 40 of room
        // on the axis would score 52, beat a fitting place with 50 and make the method give up.
        var best = places.MaxBy(place => Room(place) + (MathF.Abs(place.x - Middle) < 1 ? 12 : 0) - (Room(place) < 42 ? 100 : 0));
        if (Room(best) < 42)
            return false;
        Plugs.Add(best);
        // Room now counts the plug just added, so one on the axis, being its own mirror image,
        // isn't added twice.
        if (Plugs.Count < most && Room(Mirrored(best)) >= 42 && places.Any(place => place.DistanceTo(Mirrored(best)) < 1))
            Plugs.Add(Mirrored(best));
        JoinWherePlugsLieOnWires();
        return true;

        float Room(Pt place) => Plugs.Min(place.DistanceTo);
    }

    /// <summary>The plugs that the first one's wires don't reach; null when there are none.</summary>
    HashSet<int>? Loose()
    {
        HashSet<int> loose = [.. Enumerable.Range(1, Plugs.Count - 1)];
        // Each pass finds a wire from a reached plug to a loose one and takes both ends out, so
        // the set shrinks until no such wire is left.
        while (Wires.FindIndex(wire => loose.Contains(wire.a) != loose.Contains(wire.b)) is >= 0 and var index)
            loose.ExceptWith([Wires[index].a, Wires[index].b]);
        return loose.Count > 0 ? loose : null;
    }

    bool AddWire()
    {
        var loose = Loose() ?? [];
        // False sorts before true, so wires that tie a loose plug to the rest come first, then
        // those to a plug with at most one wire, then those that mirror a wire already there, then
        // the shortest. Crossings are counted over the whole picture, so strokes that already
        // cross leave no candidate.
        var open =
            from a in Enumerable.Range(0, Plugs.Count)
            from b in Enumerable.Range(0, a)
            where !Joined(a, b) && Inside(Vector2.Lerp(Plugs[a], Plugs[b], 0.5f))
                && CountX([.. Plugs], [.. Edges, (a, b)]) == 0
                && Plugs.Where((_, other) => other != a && other != b).All(plug => SegDist(plug, Plugs[a], Plugs[b]) > 19)
            let mirrors = Wires.Exists(wire => wire.line == Filling && PlugAt(Mirrored(Plugs[a])) is var m && (m == wire.a || m == wire.b))
                && Joined(PlugAt(Mirrored(Plugs[a])), PlugAt(Mirrored(Plugs[b])))
            orderby loose.Contains(a) == loose.Contains(b), Math.Min(Degree(a), Degree(b)) > 1, !mirrors, Plugs[a].DistanceTo(Plugs[b])
            select (a, b, Filling);
        int before = Wires.Count;
        Wires.AddRange([.. open.Take(1)]);
        return Wires.Count > before;

        int Degree(int plug) => Wires.Count(wire => wire.a == plug || wire.b == plug);
    }

    /// <summary>Nudges plugs that lie too near each other apart.</summary>
    bool Spread()
    {
        for (int round = 0; round < 400; round++)
        {
            Pt[] was = [.. Plugs];
            for (int plug = 0; plug < was.Length; plug++)
            {
                Vector2 at = was[plug];
                // Pushes are worked out from the round's starting positions, so the order of the
                // plugs doesn't matter. They begin one unit before the spacing that the final
                // check asks for.
                foreach (var other in was.Where(other => other != was[plug] && other.DistanceTo(was[plug]) < Spacing + 1))
                    at += 0.3f * Vector2.Normalize((Vector2)was[plug] - other);
                at = Vector2.Clamp(at, new(Paper.x, Paper.y), new(Paper.Right, Paper.Bottom));
                Plugs[plug] = new(MathF.Round(at.X, 1), MathF.Round(at.Y, 1));
            }
        }
        // Nudging may have made wires cross or left plugs too close, and then Fill fails as a
        // whole.
        return Plugs.Index().All(plug => ClearOf([.. Plugs], plug.Item, plug.Index, Spacing)) && CountX([.. Plugs], Edges) == 0;
    }
}
