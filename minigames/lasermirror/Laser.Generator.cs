using System.Diagnostics;

namespace Velmora.MiniGames.LaserMirror;

// The stored boards are this generator's: every draw, and the order of every list drawn from, counts.
public static partial class Laser
{
    /// <summary>The board of a tier and a seed; null when the attempts or the time run out.</summary>
    /// <param name="limit">The most nodes of each solve.</param>
    /// <param name="budgetMs">Above 0: no further attempt begins after so long.</param>
    /// <param name="teachO">0 or 1: the turn of every piece in the solution.</param>
    /// <param name="why">Counts the reasons for which attempts failed.</param>
    public static Level? Generate(
        int tier, int seed, int attempts, int limit, int budgetMs = 0, int teachO = -1, Dictionary<string, int>? why = null)
    {
        var random = new XorShift(unchecked((uint)seed * 2654435761 + (uint)tier * 97 + 13));
        var watch = Stopwatch.StartNew();
        for (int attempt = 0; attempt < attempts; attempt++)
        {
            if (attempt > 0 && budgetMs > 0 && watch.ElapsedMilliseconds > budgetMs)
                break;
            if (new Attempt(Bare(tier, seed, random), random, limit, teachO, why).Run(attempt) is { } level)
                return level;
        }
        return null;
    }

    public static void StableSortByTray(List<List<Spot>> layouts)
    {
        List<Spot>[] sorted = [.. layouts.OrderBy(TrayUsed)];
        layouts.Clear();
        layouts.AddRange(sorted);
    }

    /// <summary>An empty board with the laser on one of its edges, but in no corner.</summary>
    static Level Bare(int tier, int seed, XorShift random)
    {
        (int w, int h) = (TIERS[tier].W, TIERS[tier].H);
        int side = random.Below(4);
        int along = 1 + random.Below((side < 2 ? h : w) - 2);
        (int x, int y, int d) = side switch { 0 => (0, along, 0), 1 => (w - 1, along, 2), 2 => (along, 0, 1), _ => (along, h - 1, 3) };
        var level = new Level(tier, seed, w, h, x, y, d, [.. Enumerable.Repeat('.', w * h)]);
        level.Cells[x + y * w] = 'S';
        return level;
    }

    /// <summary>One try at a board: a solution is laid first, and the board is built round it.</summary>
    sealed class Attempt(Level level, XorShift random, int limit, int teachO, Dictionary<string, int>? why)
    {
        const int KeptWins = 20;

        readonly Spec spec = TIERS[level.Tier];
        readonly char[] cells = level.Cells;
        readonly Piece[] pieces = new Piece[level.N];
        readonly List<Spot> sol = [];

        /// <summary>Cells that must stay clear: the solution's beam and pieces, and the cell before the laser.</summary>
        readonly HashSet<int> needed = [];

        int Blocks => CountOf(cells, '#');

        public Level? Run(int attempt)
        {
            if (!DrawTray().All(Lay) || !AddLenses() || Trace(level, pieces) is not { Win: true } beam)
                return null;
            needed.UnionWith(beam.Visits.Select(visit => visit.I).Concat(sol.Select(level.CellOf)));
            needed.Add(level.SrcX + DX[level.SrcD] + level.W * (level.SrcY + DY[level.SrcD]));
            if (!AddRedChips())
                return null;

            foreach (var bolted in sol.Where(spot => spot.K == 'b'))
                level.Bolt[level.CellOf(bolted)] = bolted.O ^ 1;
            (level.TrayM, level.TrayS) = (sol.Count(spot => spot.K == 'm'), sol.Count(spot => spot.K == 's'));
            int wantBlocks = Between(spec.K0, spec.K1);
            if (!Tighten())
                return null;
            Fill(wantBlocks);

            var last = Solve(level, limit, KeptWins, int.MaxValue);
            if (!IsSound(last))
                return null;
            level.Solution = sol;
            level.Stats = [last.WinCount, last.Leaves, last.Nodes, last.Near, last.RedTraps, TrayUsed(sol), MovesFor(level, sol), attempt];
            return level;
        }

        int Between(int a, int b) => a + random.Below(b - a + 1);

        T Pick<T>(List<T> list) => list[random.Below(list.Count)];

        bool FreeCell(int i) => cells[i] == '.' && !needed.Contains(i);

        IEnumerable<int> FreeCellsOn(Rays beam) => beam.Visits.Select(visit => visit.I).Where(FreeCell);

        bool Fail(params ReadOnlySpan<string> reasons)
        {
            foreach (string reason in reasons)
                why?[reason] = why.GetValueOrDefault(reason) + 1;
            return false;
        }

        /// <summary>The kinds in the order in which they are laid. A prism is never the first.</summary>
        char[] DrawTray()
        {
            string mirrors = new('m', Between(spec.M0, spec.M1)), bolted = new('b', Between(spec.B0, spec.B1));
            char[] kinds = random.Shuffled(mirrors + bolted + new string('s', spec.Splitters));
            if (kinds is ['s', _, ..])
            {
                int other = Between(1, kinds.Length - 1);
                (kinds[0], kinds[other]) = (kinds[other], kinds[0]);
            }
            return kinds;
        }

        /// <summary>Puts a piece on the beam, mostly on its newest stretch, where it has room to send the beam on.</summary>
        bool Lay(char kind)
        {
            for (int tries = 0; tries < 14; tries++)
            {
                var beam = Trace(level, pieces);
                var candidates = beam.Visits.FindAll(v => FromStart(beam.Segs[v.Seg], v.I) >= (v.Depth == 0 ? 1 : 1.5));
                if (candidates.Count == 0)
                    break;
                int deepest = candidates.Max(visit => visit.Depth);
                if (random.Next() < 0.85)
                    candidates.RemoveAll(visit => visit.Depth < deepest);

                int cell = Pick(candidates).I;
                pieces[cell] = new(kind, teachO >= 0 ? teachO : random.Below(2));
                var leaving = Trace(level, pieces).Segs.FindAll(seg => FromStart(seg, cell) == 0);
                if (leaving.Count > 0 && leaving.All(seg => seg.Length >= 2))
                {
                    cells[cell] = kind == 'b' ? 'B' : '.';
                    sol.Add(new(cell % level.W, cell / level.W, kind, pieces[cell].O));
                    return true;
                }
                pieces[cell] = default;
            }
            return Fail("place");
        }

        double FromStart(Seg seg, int cell) => Math.Abs(seg.X0 - (cell % level.W + 0.5)) + Math.Abs(seg.Y0 - (cell / level.W + 0.5));

        /// <summary>A lens on every last stretch, so that each piece is needed; the rest mostly between pieces.</summary>
        bool AddLenses()
        {
            var beam = Trace(level, pieces);
            int wanted = Between(spec.L0, spec.L1);
            var bySeg = beam.Visits.Where(visit => visit.Depth > 0).ToLookup(visit => visit.Seg, visit => visit.I);
            List<int> stretches = [.. bySeg.Select(stretch => stretch.Key)];
            List<int> mids = stretches.FindAll(s => beam.Segs[s].Piece == 1), finals = stretches.FindAll(s => beam.Segs[s].Piece == 0);
            if (finals.Count == 0)
                return Fail("finals");

            finals.ForEach(LensOn);
            for (int count = 0; CountOf(cells, 'L') < wanted; count++)
            {
                if (count == 40)
                    return Fail("lens");
                var open = mids.FindAll(s => Lensless(s).Count > 0);
                LensOn(Pick(open.Count == 0 || random.Next() >= 0.8 ? [.. finals, .. mids] : open));
            }
            return CountOf(cells, 'L') <= wanted + 1 || Fail("lens");

            List<int> Lensless(int s) => [.. bySeg[s].Where(cell => cells[cell] != 'L')];

            void LensOn(int s)
            {
                if (Lensless(s) is [_, ..] free)
                    cells[Pick(free)] = 'L';
            }
        }

        /// <summary>Where the beam would go if one piece were turned wrongly or left out.</summary>
        bool AddRedChips()
        {
            if (spec.Red == 0)
                return true;
            List<int> candidates = [];
            foreach (int cell in sol.Select(level.CellOf).Order())
            {
                var right = pieces[cell];
                foreach (var wrong in (Piece[])(right.Loose ? [right.Turned, default] : [right.Turned]))
                {
                    pieces[cell] = wrong;
                    candidates = [.. candidates.Union(FreeCellsOn(Trace(level, pieces)))];
                }
                pieces[cell] = right;
            }
            if (candidates.Count < spec.Red)
                return Fail("red");
            for (int chip = 0; chip < spec.Red; chip++)
                cells[Pick(candidates.FindAll(FreeCell))] = 'X';
            return true;
        }

        /// <summary>Blocks other solutions until few enough are left, and none that spares a piece.</summary>
        bool Tighten()
        {
            string key = KeyOf(sol, level.W);
            for (int round = 1; ; round++)
            {
                var found = Solve(level, limit, KeptWins, spec.MaxSols + 4);
                if (!found.Complete && !found.Stopped)
                    return Fail("t-limit", "tight");
                if (found.Complete && found.WinCount <= spec.MaxSols && found.Fewest == TrayUsed(sol))
                    return true;

                var others = found.Wins.FindAll(layout => KeyOf(layout, level.W) != key);
                StableSortByTray(others);
                int blocked = 0;
                foreach (var other in others)
                    blocked += blocked <= 2 && Block(other) ? 1 : 0;
                if (blocked == 0)
                    return Fail("t-pool", "tight");
                if (Blocks > spec.K1 + 3)
                    return Fail("t-many", "tight");
                if (round == 14)
                    return Fail(found.Complete ? "sols" : "tight");
            }
        }

        /// <summary>Spoils a layout that still wins: on the cell of one of its pieces if possible, else on its beam.</summary>
        bool Block(List<Spot> layout)
        {
            if (Trace(level, PiecesOf(level, layout)) is not { Win: true } beam)
                return false;
            List<int> pool = [.. layout.Select(level.CellOf).Where(FreeCell)];
            if (pool.Count == 0)
                pool.AddRange(FreeCellsOn(beam));
            if (pool.Count > 0)
                cells[Pick(pool)] = '#';
            return pool.Count > 0;
        }

        void Fill(int wantBlocks)
        {
            for (int draw = 0; draw < 60 && Blocks < wantBlocks; draw++)
            {
                int cell = random.Below(level.N);
                if (FreeCell(cell))
                    cells[cell] = '#';
            }
        }

        bool IsSound(Solved found)
        {
            if (!found.Complete || found.WinCount < 1 || found.WinCount > spec.MaxSols)
                return Fail("fill");
            return Trace(level, null).Win ? Fail("start") : Trace(level, PiecesOf(level, sol)).Win;
        }
    }
}
