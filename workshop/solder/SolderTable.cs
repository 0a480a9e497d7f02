/*
 * Builds the table by pooling runs of the same sort, drafting boards from every drawing that fits,
 * and taking the cheapest draft for each open number. The picks of all sorts gather in one list,
 * so each choice counts against later ones and the order of the runs matters. Only then are a
 * sort's picks rated by effort and dealt out to board numbers. The file is written once the whole
 * table has passed its checks.
 */
using Newtonsoft.Json;
using static Velmora.MiniGames.Solder.SolderGame;

namespace Workshop.Solder;

/// <summary>Makes the solder puzzle's table: many drafts of each drawing, the clearest kept. It always makes the same table.</summary>
public static class SolderTable
{
    const int Tries = 1500;
    const int DraftsKept = 24;

    // What counts against a draft beside its clutter.
    const double DrawingSeenInTier = 4;
    /// <summary>
    /// Counts on every tier, on top of the charge above: one earlier board in this tier and one
    /// elsewhere cost 4 + 2 * 0.7 = 5.4.
    /// </summary>
    const double DrawingSeen = 0.7;
    const double FigureSeen = 0.8;
    const double NoChoice = 2.5;

    /// <summary>The shop's favourite: it comes twice in each tier that it fits.</summary>
    const string Favourite = "crown";

    public static void Make(string file)
    {
        Drawing[] drawings =
        [
            .. File.ReadLines(Path.Join(Resources.ContentFolder, "../workshop/solder/drawings.txt"))
                .Where(row => !row.StartsWith('#')).Select(row => new Drawing(row)),
        ];
        // Hand-made boards go in first; open numbers leave out their keys, so dealing can't add
        // the same key again.
        var boards = new SortedDictionary<int, Design>(HandMadeBoards.All);
        List<(int Tier, Draft Draft)> kept = [];
        foreach (var runs in Run.All.GroupBy(run => run.Sort))
        {
            var sort = runs.Key;
            // AsOrdered keeps the drafts in the order of the drawings, whichever thread ends
            // first, so that ties in cost fall the same way each time.
            List<Draft> drafts = [.. drawings.AsParallel().AsOrdered().SelectMany(drawing => Drafts(drawing, sort))];
            int before = kept.Count;
            foreach (int _ in runs.SelectMany(run => run.OpenNumbers))
                kept.Add((sort.Tier, TakeBest(drafts, sort, kept)));
            Deal([.. kept.Skip(before).Select(board => board.Draft)], [.. runs], boards);
        }

        Design[] table = [.. boards.Values];
        var faults = VerifyBoards(table);
        // Hand-made boards don't count here: each drawing must have been picked at least once.
        faults.AddRange(drawings.Except(kept.Select(board => board.Draft.Drawing)).Select(drawing => $"{drawing.En} is on no board"));
        if (faults is [_, ..])
            throw new WorkshopException(string.Join('\n', faults));
        // Fields are stored by position and the board number isn't stored at all, so both the
        // order of fields and the order of rows carry meaning.
        var rows = table.Select(d => JsonConvert.SerializeObject(new object[] { d.tier, d.vi, d.en, d.pts, d.lines, d.sol }));
        File.WriteAllText(file, $"[\n{string.Join(",\n", rows)}\n]\n");
        Console.WriteLine($"{file}: {table.Length} boards");
    }

    /// <summary>The board with its stroke, and with its rules after its name.</summary>
    internal static Design Finished(Design d)
    {
        (string vi, string en) = (d.lines.Contains('>'), d.lines.Contains('=')) switch
        {
            (true, true) => (" · đi-ốt + đường đôi", " · diodes + double lines"),
            (true, false) => (" · đi-ốt", " · diodes"),
            (false, true) => (" · đường đôi", " · double lines"),
            _ => ("", ""),
        };
        // Call it once for each board, as a second call would add the rules to the names again.
        return d with { vi = d.vi + vi, en = d.en + en, sol = [.. Solve(d)] };
    }

    /// <summary>
    /// Identical boards are dropped, and at most three with the same lines but other diodes or
    /// doubles stay, so one figure can't fill the drawing's share. Enumerate the result once: a
    /// second pass would go on with the same random generator and give other drafts.
    /// </summary>
    static IEnumerable<Draft> Drafts(Drawing drawing, Run run)
    {
        var random = new Random(run.Tier);
        return Enumerable.Range(0, run.Joints.Holds(drawing.Joints.Count) ? Tries : 0)
            .Select(_ => Draft.Draw(drawing, run, random)).OfType<Draft>().DistinctBy(draft => draft.Text)
            .GroupBy(draft => draft.Figure).SelectMany(same => same.Take(3))
            .OrderBy(draft => draft.Clutter).Take(DraftsKept);
    }

    /// <summary>
    /// Removes its pick from the drafts, so the same one can't be taken twice.
    /// </summary>
    static Draft TakeBest(List<Draft> drafts, Run run, List<(int Tier, Draft Draft)> kept)
    {
        var seen = kept.ToLookup(board => board.Draft.Drawing);
        var best = drafts.MinBy(Cost) ?? throw new WorkshopException($"No drawing meets {run}");
        drafts.Remove(best);
        return best;

        double Cost(Draft draft)
        {
            (int Tier, Draft Draft)[] before = [.. seen[draft.Drawing]];
            int inTier = before.Count(board => board.Tier == run.Tier);
            // The favourite leads until the tier has two, then becomes a last resort. Sorts that
            // share a tier share this count. Any other drawing gets a head start of 10 until its
            // first use.
            double turn = draft.Drawing.En == Favourite ? (inTier < 2 ? -100 : 100)
                : before is [] ? -10
                : DrawingSeenInTier * inTier + DrawingSeen * before.Length;
            // Higher tiers favour more lines: at tier 5 each takes off 0.45, so 20 lines make up
            // for 9 points of clutter.
            double size = run.Tier >= 3 ? 0.15 * (run.Tier - 2) * draft.Lines.Count : 0;
            double dull = draft.Lines.Count <= draft.Drawing.Joints.Count ? NoChoice : 0;
            return turn - size + dull + draft.Clutter + FigureSeen * before.Count(board => board.Draft.Figure == draft.Figure);
        }
    }

    /// <summary>Each run gets its share of easy and hard boards, in rising order.</summary>
    static void Deal(Draft[] drafts, Run[] runs, SortedDictionary<int, Design> boards)
    {
        // A share is the middle of the number's slot in its run, which merges runs of unequal
        // length evenly: in 16 to 20, number 16 has 0.5 / 5 = 0.1 and falls between 191 (0.09) and
        // 192 (0.11) of the run 187 to 236.
        var numbers = runs
            .SelectMany(run => run.OpenNumbers.Select(number => (number, Share: (number - run.First + 0.5) / (run.Last - run.First + 1))))
            .OrderBy(place => place.Share).Select(place => place.number);
        (Draft Draft, double Effort)[] rising = [.. drafts.Select(draft => (draft, draft.Effort())).OrderBy(rated => rated.Item2)];
        // Both sides have the same length, because one draft was taken for each open number.
        foreach ((int number, (var draft, _)) in numbers.Zip(rising))
            boards.Add(number, draft.ToBoard(runs[0].Tier));
        Console.WriteLine(
            $"tier {runs[0].Tier - 1}: {drafts.Length} boards of {drafts.DistinctBy(draft => draft.Drawing).Count()} drawings; " +
            $"effort {rising[0].Effort:0.0} to {rising[^1].Effort:0.0}, median {rising[rising.Length / 2].Effort:0.0}");
    }
}
