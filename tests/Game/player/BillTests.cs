/*
 * Checks the sums of the economy: fees, repair pay, tips, half pay and fines. Most tests vary the
 * record Plain, let Economy.Invoice work out the bill and compare it as the one line of text that
 * Read makes, so labels, order, amounts and total are pinned together.
 */
using Ask = Velmora.Player.Economy.Ask;

namespace GameTests;

public class BillTests
{
    /// <summary>The tenth job with 30 parts: its fee is 14.</summary>
    static readonly Economy.Job Plain = new() { index = 9, parts = 30, seconds = 50, parSeconds = 60, mistakes = 2 };

    /// <summary>
    /// Headings show only their label, other lines add the amount, and a ! marks a bad one. A bill
    /// with a single fee reads "Services|Teardown &amp; cleaning 14=14".
    /// </summary>
    static string Read(Economy.Job job)
    {
        var (lines, total) = Economy.Invoice(job);
        return string.Join("|", lines.Select(line => line.head ? line.label : $"{line.label} {line.amount}{(line.bad ? "!" : "")}")) + $"={total}";
    }

    [Fact]
    public void PayGrowsWithJobSizeAndTier()
    {
        Assert.Equal([8, 8, 12, 30], ((int[])[0, 1, 9, 49]).Select(Economy.BasePay));
        // At 21 parts the fee equals the base pay of 30. Size moves it only within limits: 400
        // parts bring 41, one more than 39 parts.
        Assert.Equal([23, 24, 30, 40, 41], ((int[])[7, 10, 21, 39, 400]).Select(parts => Economy.Fee(49, parts)));
        // The tiers run from -1 to 4, and -1 is paid like 0.
        Assert.Equal([3, 3, 5, 6, 8, 11], Enumerable.Range(-1, 6).Select(tier => Economy.RepairPay(49, tier)));
        Assert.Equal([2, 5], ((int[])[3, 4]).Select(tier => Economy.RepairPay(0, tier)));
    }

    /// <summary>
    /// Plain is quick and careful enough for both tips, yet only the first row gets them, because
    /// any unmet wish withholds them. Its total is 14 + 4 + 1 + 1 + 1 = 21; patchy paint gives 14 +
    /// 4 - 2 = 16.
    /// </summary>
    [Theory]
    [InlineData(Ask.Right, Ask.Right, "|Painting 4|Sticker placement 1|Tips|Quick service 1|Careful work 1=21")]
    [InlineData(Ask.Bad, Ask.None, "|Painting 4|Paint not as requested -4!=14")]
    [InlineData(Ask.Patchy, Ask.Little, "|Painting 4|Paint not as requested -2!=16")]
    [InlineData(Ask.Skipped, Ask.Skipped, "|Not painted -4!|Stickers not applied -1!=9")]
    [InlineData(Ask.None, Ask.Bad, "|Sticker placement 1|Wrong placement -1!=14")]
    public void WishesDecideTheLinesAndTheTips(Ask paint, Ask sticker, string rest) => Rig.Run(() =>
        Assert.Equal("Services|Teardown & cleaning 14" + rest, Read(Plain with { paint = paint, sticker = sticker })));

    /// <summary>
    /// Both limits are inclusive: 60 seconds equals the par and 2 mistakes still count as careful.
    /// With neither tip the heading goes too.
    /// </summary>
    [Theory]
    [InlineData(60, 2, "|Tips|Quick service 1|Careful work 1=11")]
    [InlineData(61, 2, "|Tips|Careful work 1=10")]
    [InlineData(60, 3, "|Tips|Quick service 1=10")]
    [InlineData(61, 3, "=9")]
    public void FromTheFirstJobOnTipsAreEarned(int seconds, int mistakes, string rest) => Rig.Run(() => Assert.Equal(
        "Services|Teardown & cleaning 9" + rest, Read(Plain with { index = 0, seconds = seconds, mistakes = mistakes })));

    [Fact]
    public void ASecondGoPaysHalfAndAReplayNoBonus() => Rig.Run(() =>
    {
        var slow = Plain with { seconds = 61, mistakes = 3, repairs = [1, 4], bonus = ("Old photo", 5) };
        const string Work = "Services|Teardown & cleaning 14|Part repairs ×2 8";
        // Of 14 + 8 + 5 = 27 the deduction is 14, so the odd coin is lost. A replay drops the
        // photo's 5 and halves 22.
        Assert.Equal(Work + "|Tips|Old photo 5|Restart: half pay -14!=13", Read(slow with { restarted = true }));
        Assert.Equal(Work + "|Redo: half pay -11=11", Read(slow with { restarted = true, replay = true }));
    });

    [Fact]
    public void AFineHasAFloorAndStopsAtTheCash() => Rig.Run(() =>
    {
        Assert.Equal(0, Economy.ReturnPenalty(9));
        RemoteValuesTests.Send("{skipFinePercent: 50}");
        // Half of the base pay 8 would be 4, so the 5 is the floor; 12 and 30 give 6 and 15.
        Assert.Equal([5, 6, 15], ((int[])[0, 9, 49]).Select(Economy.ReturnPenalty));
        Economy.Set(4);
        Assert.Equal((4, 0), (Economy.Fine(6, "box"), Economy.Cash));
    });
}
