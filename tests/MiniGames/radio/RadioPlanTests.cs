/*
 * Checks the plans behind the radio boards without playing them: which sources a job or pinned
 * board gets, how far apart they lie, where the needle starts, and which rules and description
 * follow. Known plans are compared as short text made by Told. The rest are checked by limits over
 * whole ranges of jobs, seeds and pinned boards.
 */
using static Velmora.MiniGames.Radio.RadioGame;

namespace MiniGameTests;

public class RadioPlanTests
{
    /// <summary>
    /// Gives text such as "97.2a 103.0n 103.9s 100.5w from 90.4", with one decimal, so smaller
    /// shifts in frequency can pass unseen.
    /// </summary>
    static string Told(Plan g) => string.Join(' ', g.src.Select(s => F1(s.f) + Mark(s))) + $" from {F1(g.start)}";

    /// <summary>
    /// The first flag that fits wins, so a source with two flags shows only the earlier letter.
    /// </summary>
    static string Mark(Source s) => s.antenna ? "a" : s.weakNear ? "n" : s.strong ? "s" : s.whistle ? "w" : "";

    [Fact]
    public void KnownPlansComeOutExactly()
    {
        var first = MakePlan(1, antenna: true);
        Assert.Equal("90.3 97.2 from 102.3", Told(first));
        Assert.Equal(0.902, first.src[1].amp, 0.001);

        var teaching = MakePlan(Tiers.TEACH, antenna: true);
        Assert.Equal("100.5 from 91.5", Told(teaching));
        // The teaching plan has no antenna station even though antennas are allowed, and antBest
        // is then -1.
        Assert.Equal((true, 0.62f, 0.35f, 4, -1), (teaching.teach, teaching.src[0].w, teaching.magnet, teaching.ant0, teaching.antBest));

        var pinned = BoardPlan(5);
        Assert.Equal("97.2a 103.0n 103.9s 100.5w from 90.4", Told(pinned));
        Assert.Equal((3, 0, 4), (pinned.n, pinned.ant0, pinned.antBest));
        // A board number below the range gives the first pinned plan and one above it the last.
        Assert.Equal([Told(BoardPlan(1)), Told(BoardPlan(9))], [Told(BoardPlan(-5)), Told(BoardPlan(12))]);
    }

    /// <summary>
    /// The count leaves out the whistle, which is a source but not a station.
    /// </summary>
    [Theory]
    [InlineData(1, 2, false)]
    [InlineData(4, 2, true)]
    [InlineData(7, 3, false)]
    [InlineData(26, 3, true)]
    [InlineData(13, 4, true)]
    [InlineData(10, 4, true)]
    [InlineData(30, 5, true)]
    public void VariantsAndRoundJobsAddSources(int job, int stations, bool whistle)
    {
        var g = MakePlan(job, antenna: true);
        Assert.Equal((stations, whistle), (g.n, g.Whistle != null));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void EveryJobsPlanIsSortedSpacedAndStartsOffTheGreen(bool antenna) => Assert.All(Enumerable.Range(1, Tiers.JOBS), job =>
    {
        var g = MakePlan(job, antenna);
        // Compares each station with the next one up. A weak and strong pair lies 0.8 to 1.0 MHz
        // apart, others at least 2.2, with 0.01 to spare for rounding. A plan out of order gives a
        // negative gap and fails too.
        foreach (var (low, high) in g.Stations.Zip(g.Stations.Skip(1)))
            Assert.InRange(high.f - low.f, low.InPair && high.InPair ? 0.79 : 2.19, low.InPair && high.InPair ? 1.01 : 20);
        Assert.InRange(LevelOf(g, g.start, g.ant0, out _), FLOOR, 0.2);
        if (g.Whistle is { } whistle)
            Assert.InRange(LevelOf(g, whistle.f, g.ant0, out _), 0.55, 0.62);

        Assert.Equal(antenna && Tiers.TierOf(job) >= 2, g.src.Exists(s => s.antenna));
        // The player must have 3 to 5 steps to turn. Plans without an antenna station are skipped.
        if (g.antBest >= 0)
            Assert.InRange(Math.Abs(g.antBest - g.ant0), 3, 5);
    });

    [Fact]
    public void OneStationPlansStartAWalkAwayAndEveryThirdVariantHasASecond() => Assert.All(Enumerable.Range(1, 60), seed =>
    {
        // The variant is the last digit of the seed, so 60 seeds go through all ten variants six
        // times.
        int v = seed % 10;
        var g = Build(seed * 7919, tier: 0, teach: false, v, plus: false, antenna: false);
        Assert.Equal((v is 3 or 6 or 9 ? 2 : 1, 0.35f), (g.n, g.magnet));
        Assert.InRange(g.start, 88.4f, 107.6f);
        Assert.InRange(MathF.Abs(g.src.MinBy(s => s.w)!.f - g.start), 4.45, 8.05);
    });

    /// <summary>
    /// At the best antenna step, a needle 0.186 MHz off a pinned station must still read green.
    /// </summary>
    [Fact]
    public void PinnedStationsHaveAFairGreen() => Assert.All(Enumerable.Range(1, PINS.Length).Select(BoardPlan), g =>
        Assert.All(g.Stations, s => Assert.True(LevelOf(g, s.f + 0.186f, g.antBest, out _) >= GREEN)));

    /// <summary>
    /// Board 0 means no pinned board, so the tier decides. Otherwise the board does: tier 3 alone
    /// has four rules, but with board 1 only "two" is left.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "two")]
    [InlineData(1, 0, "near two whistle")]
    [InlineData(3, 10, "antenna near two whistle")]
    [InlineData(3, 1, "two")]
    [InlineData(0, 3, "near two whistle")]
    [InlineData(0, 5, "antenna near two whistle")]
    public void RulesFollowThePinnedBoardOrElseTheTier(int tier, int board, string rules) =>
        Assert.Equal(rules, string.Join(' ', PlanRules(tier, board).Order()));

    /// <summary>
    /// In the patterns # stands for any frequency with one decimal. Job 10 uses lookaheads because
    /// its antenna station and its weak one may come in either order.
    /// </summary>
    [Theory]
    [InlineData(1, @"2 đài, sóng hẹp, không tự hút; 90\.3 và 97\.2 \(97\.2 yếu hơn\)")]
    [InlineData(103, @"bài dạy: 1 đài, sóng rất rộng, kim tự hút; đài 100\.5, kim từ 91\.5 \(cách 9\.0 MHz\)")]
    [InlineData(14, "3 đài, có đài yếu sát đài mạnh, có tiếng rít nhiễu; # mạnh, # yếu sát bên, #; rít ở #")]
    [InlineData(25, @"3 đài, một đài chỉ lên xanh khi xoay ăng-ten, .*; # mạnh, # yếu sát bên, # cần ăng-ten \(xoay [345] nấc\); rít ở #")]
    [InlineData(10, @"4 đài: (?=.*# \(cần ăng-ten\))(?=.*# \(yếu, sát đài mạnh\)).*; rít ở #; kim từ #")]
    public void APlanIsDescribed(int job, string pattern) => Assert.Matches($"^{pattern.Replace("#", @"\d+\.\d")}$", Describe(job));
}
