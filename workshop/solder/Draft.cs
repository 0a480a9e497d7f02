using static Velmora.MiniGames.Solder.SolderGame;

namespace Workshop.Solder;

/// <summary>A drawing with its lines, diodes and doubles chosen so that one stroke runs them all.</summary>
sealed record Draft(Drawing Drawing, List<Line> Lines)
{
    const int CarelessStrokes = 400;

    /// <summary>How much the added lines blur the picture: each by its length, and more when it has no mirror image.</summary>
    public double Clutter { get; } = ClutterOf(Drawing, [.. Lines.Skip(Drawing.Lines.Count).Select(line => Ends(line))]);

    /// <summary>The same for two drafts that have the same lines, of whatever kinds.</summary>
    public string Figure { get; } = $"{Drawing.En} {string.Join(' ', Lines.Select(Ends).Order())}";

    public string Text => string.Join(' ', Lines.OrderBy(Ends).Select(line => $"{line.a}{"->="[(int)line.k]}{line.b}"));

    /// <summary>One random try; null when it gives no board for this run.</summary>
    public static Draft? Draw(Drawing drawing, Run run, Random random)
    {
        List<(int a, int b)> lines = [.. drawing.Lines];
        int wanted = Math.Max(run.Lines.Least, lines.Count) + random.Next(5);
        foreach (var spare in Shuffled(drawing.Spares, random))
        {
            if (lines.Count < wanted && !lines.Exists(line => Cross(drawing.Joints, line, spare)))
                lines.Add(spare);
        }
        if (!run.Lines.Holds(lines.Count) || lines.SelectMany(line => (int[])[line.a, line.b]).Distinct().Count() < drawing.Joints.Count)
            return null;

        var doubles = Doubles(lines, drawing.Joints.Count, run.Doubles.Any(random), random);
        if (EulerPath(drawing.Joints.Count, Shuffled([.. lines, .. doubles], random)) is not { } stroke)
            return null;
        if (random.Next(2) == 0)
            stroke.Reverse();

        // Diodes point the way that this stroke runs, so it stays possible.
        (int a, int b)[] singles = [.. stroke.Zip(stroke.Skip(1)).Where(pass => !doubles.Contains(Ends(pass)))];
        var diodes = Shuffled(singles, random).Take(run.Diodes.Any(random)).ToDictionary(Ends);
        return new Draft(drawing, lines.ConvertAll(line => diodes.TryGetValue(line, out var pass)
            ? new Line(pass.a, pass.b, Kind.Diode)
            : new Line(line.a, line.b, doubles.Contains(line) ? Kind.Twice : Kind.Once)));
    }

    /// <summary>In bits: how rarely a stroke wins that starts and turns at random; and a little for every pass.</summary>
    public double Effort()
    {
        var random = new Random(1);
        int passes = Lines.Sum(line => line.Need);
        int wins = Enumerable.Range(0, CarelessStrokes).Count(_ => Wander(random) == passes);
        return Math.Log2((CarelessStrokes + 1.0) / (wins + 1)) + 0.15 * passes;
    }

    public Design ToBoard(int tier)
    {
        var least = Drawing.Joints.Aggregate(Vector2.Min);
        var onStage = Drawing.Joints.SelectMany(p => (float[])[p.X - least.X, p.Y - least.Y]);
        double[] points = [.. onStage.Select(n => Math.Round(n / 100.0, 3))];
        return SolderTable.Finished(new Design(tier, Drawing.Vi, Drawing.En, points, Text, []));
    }

    static (int a, int b) Ends(Line line) => Ends((line.a, line.b));

    static (int a, int b) Ends((int a, int b) line) => (Math.Min(line.a, line.b), Math.Max(line.a, line.b));

    static double ClutterOf(Drawing drawing, List<(int a, int b)> added) =>
        added.Sum(line => drawing.Length(line) / 150 + (added.Contains(drawing.Mirrored(line)) ? 0 : 0.8));

    static (int a, int b)[] Shuffled(IReadOnlyList<(int a, int b)> lines, Random random)
    {
        (int a, int b)[] copy = [.. lines];
        random.Shuffle(copy);
        return copy;
    }

    /// <summary>While too many joints are odd, a double line goes where it evens two of them out.</summary>
    static List<(int a, int b)> Doubles(List<(int a, int b)> lines, int joints, int count, Random random)
    {
        bool[] odd = new bool[joints];
        lines.ForEach(Flip);
        List<(int a, int b)> doubles = [];
        while (doubles.Count < count)
        {
            double urge = odd.Count(isOdd => isOdd) > 2 ? 0.7 : 0;
            doubles.Add(lines.Except(doubles).MaxBy(line => random.NextDouble() + (odd[line.a] ? urge : 0) + (odd[line.b] ? urge : 0)));
            Flip(doubles[^1]);
        }
        return doubles;

        void Flip((int a, int b) line) => (odd[line.a], odd[line.b]) = (!odd[line.a], !odd[line.b]);
    }

    int Wander(Random random)
    {
        int passes = 0;
        for (int at = random.Next(Drawing.Joints.Count); Avail(Lines, at) is [_, ..] ways; passes++)
        {
            (int line, at) = ways[random.Next(ways.Count)];
            Lines[line].done++;
        }
        Lines.ForEach(line => line.done = 0);
        return passes;
    }
}
