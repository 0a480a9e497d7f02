/*
 * Checks the solder boards in BOARDS, the choice of a board for a job, and the levels that
 * SolderLevel makes from a job and a seed. The table tests read each design through LinesOf and
 * compare it with pinned counts, limits and strokes, while VerifyBoards runs both on the real
 * table and on one broken design. Tests that use the table or the static settings run inside
 * Rig.Run; the SolderLevel tests call it directly.
 */
using static Velmora.MiniGames.Solder.SolderGame;

namespace MiniGameTests.Solder;

public class SolderTableTests
{
    [Fact]
    public void TheTableIsSoundAndNoBoardComesTwice() => Rig.Run(() =>
    {
        Assert.Empty(VerifyBoards());
        // Lines are sorted before they are compared, so a copy that merely lists its lines in
        // another order still counts as a duplicate.
        Assert.Equal(366, BOARDS.DistinctBy(d => (string.Join(' ', d.pts), string.Join(' ', LinesOf(d).Order()))).Count());
        Assert.Equal(118, BOARDS.DistinctBy(d => d.en.Split(" · ")[0]).Count());
        Assert.Equal(118, BOARDS.DistinctBy(d => d.vi.Split(" · ")[0]).Count());
        Assert.Equal(8, BOARDS.Count(d => d.en.StartsWith("crown")));
        Assert.Equal([8, 6, 2, 0, 1, 2, 3, 6, 8, 7, 5, 4, 7, 4], BOARDS[14].sol);
        Assert.Equal("0 2 1 2 3 0 4 3 7 10 5 6 5 3 6 10 11 12 8 11 8 7 10 9", string.Join(' ', BOARDS[136].sol));
        Assert.Equal("0 4 0 5 1 4 5 9 10 13 12 9 8 9 6 2 1 6 11 7 3 6 10 6 7", string.Join(' ', BOARDS[346].sol));
    });

    // Least and most joints, lines, diodes and doubles.
    [Theory]
    [InlineData(0, "1-6", "5-6 6-7 0-0 0-0", null)]
    [InlineData(1, "7-12 16-20 187-236", "6-9 8-12 0-0 0-0", null)]
    [InlineData(2, "32-36", "5-10 14-14 0-0 0-0", null)]
    [InlineData(2, "13-13 21-24 237-306", "5-10 9-15 1-2 0-0", "diodes")]
    [InlineData(3, "14-14 25-28 37-86 307-326", "5-12 9-18 0-0 2-3", "double lines")]
    [InlineData(4, "15-15 29-31 87-136 327-346", "5-13 9-22 2-3 2-3", "diodes + double lines")]
    [InlineData(5, "137-186 347-366", "12-16 19-27 3-5 3-4", "diodes + double lines")]
    public void EachRunHoldsItsKindOfBoard(int tier, string runs, string limits, string? suffix) => Rig.Run(() =>
    {
        // Runs are inclusive and count from 1: "7-12" becomes the range 6..12, which takes indexes
        // 6 to 11.
        foreach (var d in Spans(runs).SelectMany(run => BOARDS.Take((run[0] - 1)..run[1])))
        {
            var lines = LinesOf(d);
            int[] counts = [d.pts.Length / 2, lines.Count, lines.Count(l => l.k == Kind.Diode), lines.Count(l => l.k == Kind.Twice)];
            Assert.All(counts.Zip(Spans(limits)), pair => Assert.InRange(pair.First, pair.Second[0], pair.Second[1]));
            Assert.Equal((tier, suffix), (d.tier, d.en.Split(" · ").ElementAtOrDefault(1)));
            // The stroke must visit as many different joints as the board has, so none is left
            // out.
            Assert.Equal(counts[0], d.sol.Distinct().Count());
            // A pair of joints is joined by one line at most, whichever end is named first; a
            // double is one line of Kind.Twice, not two entries.
            Assert.Distinct(lines.Select(l => (Math.Min(l.a, l.b), Math.Max(l.a, l.b))));
        }

        static IEnumerable<int[]> Spans(string text) => text.Split(' ').Select(span => Array.ConvertAll(span.Split('-'), int.Parse));
    });

    [Fact]
    public void TheCheckNamesWhatIsWrong() => Rig.Run(() =>
    {
        var faults = VerifyBoards([new Design(6, "", "", [0, 0, 0.89, 0, 3, 0], "0-2  1>1", [0, 1])]);
        Assert.Equal(("solder boards: tier 0 count or order", "solder boards: a tier out of 0..5"), (faults[0], faults[11]));
        Assert.Equal("solder boards: playtest tier 5 has 0 boards, wanted 70", faults[10]);
        Assert.Equal(
            ["the stored stroke is not whole", "the stored stroke is not the solver's",
            "joint 1 on line 0-2", "line 1-1", "joints 0,1 too close"],
            faults[12..].Select(fault => fault["solder board 1: ".Length..]));
    });

    /// <summary>
    /// A forced board wins over the tier, but 367 is past the 366 boards and falls back to job 8.
    /// Tier 4 counts from board 137: job 20 gives 137 + 19 = 156, and job 71 wraps to 137 after 70
    /// boards.
    /// </summary>
    [Theory]
    [InlineData(0, 4, 3, 5, 1)]
    [InlineData(0, 0, 7, -2, 7)]
    [InlineData(367, 0, 8, 0, 8)]
    [InlineData(0, 0, 10, 3, 15)]
    [InlineData(0, 4, 20, 0, 156)]
    [InlineData(0, 4, 71, 0, 137)]
    [InlineData(200, 4, 3, 0, 200)]
    public void AJobGetsItsBoard(int forced, int tier, int job, int variant, int board) => Rig.Run(() =>
    {
        (MiniGames.Board, MiniGames.Tier) = (forced, tier);
        Assert.Equal(board, PickBoard(job, variant));
    });

    [Theory]
    [InlineData(2, -1, "0-2 0-1 2-3 1-3", "0 2 3 1 0")]
    [InlineData(3, -1, "1-3 0-3 2-3 0-2", "1 3 0 2 3")]
    [InlineData(2, 5, "0-1 0-2 2-3 1-3", "0 1 3 2 0")]
    [InlineData(10, -1, "5-8 4-5 1-5 8-10 1-2 3-4 4-6 6-7 0-3 6-9 8-11 7-8 10-11 1-3 1-4 7-9 2-5 7-10 3-6",
        "0 3 4 5 8 10 11 8 7 6 4 1 5 2 1 3 6 9 7 10")]
    public void ASeedAlwaysGivesItsLevel(int job, long seed, string lines, string order)
    {
        var level = SolderLevel(job, seed);
        Assert.Equal((lines, order), (string.Join(' ', level.edges.Select(e => $"{e.a}-{e.b}")), string.Join(' ', level.order)));
        Assert.Equal(job == 10 ? new SolderGrid(61.666668f, 192, 133.33333f, 3, 4) : new SolderGrid(105, 302, 180, 2, 2), level.grid);
        // The last joint is the grid's origin plus its steps: 105 + 180 = 285 across and 302 + 180
        // = 482 down.
        Assert.Equal(job == 10 ? new Pt(328, 592) : new Pt(285, 482), level.pts[^1]);
    }

    [Fact]
    public void EveryJobHasALevelWithRoomToSolder()
    {
        foreach (int job in Enumerable.Range(1, Tiers.JOBS))
        {
            (var pts, var edges, var order, _) = SolderLevel(job, -1);
            Assert.True(StrokeIsWhole(edges.ConvertAll(e => (e.a, e.b, Kind.Once)), order));
            Assert.True(Tiers.Variant("solder", job) > 0 || edges.Count == SolderLines(job));
            foreach ((int j, var p) in pts.Index())
            {
                Assert.All(pts.Skip(j + 1), q => Assert.True(Vector2.Distance(p, q) >= JointGap, $"job {job}"));
                // Lines that end at the joint are left out, as their distance to it is zero.
                Assert.All(edges.Where(e => e.a != j && e.b != j),
                    e => Assert.True(Vector2.Distance(p, NearestOn(pts[e.a], pts[e.b], p)) >= LineGap, $"job {job}"));
            }
        }
        Assert.Equal([10, 4, 16, 13, 14, 11, 18, 21], ((int[])[1, 3, 5, 13, 27, 31, 39, 60]).Select(SolderLines));
        Assert.Equal((9, 11, 14), (SolderLevel(6, -1).pts.Count, SolderLevel(24, -1).pts.Count, SolderLevel(60, -1).edges.Count));
        // In two separate triangles each joint has two lines, yet no single stroke can reach both,
        // so the result is null.
        Assert.Null(EulerPath(6, [(0, 1), (1, 2), (2, 0), (3, 4), (4, 5), (5, 3)]));
    }
}
