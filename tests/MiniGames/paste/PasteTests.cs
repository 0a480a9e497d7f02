using Velmora.MiniGames.Paste;

namespace MiniGameTests.Paste;

public class PasteTests : PuzzleTrials<PasteGame>
{
    static readonly Pt Button = new(195, 627);

    /// <summary>It has no table: its chips follow from the job.</summary>
    protected override int BoardCount => 0;

    protected override int[] Samples => [0, 0, 0];

    [Theory]
    [InlineData(20)]
    [InlineData(144)]
    public void EveryJobsChipsFitTheBoardAndAreWonAtAnyFrameRate(int rate) => Rig.Run(() =>
    {
        for (int job = 1; job <= Tiers.JOBS; job++)
        {
            var hands = new Hands<PasteGame>(job: job);
            var chips = hands.Game.chips;
            Assert.Equal(job == Tiers.TEACH ? 1 : ((int[])[2, 3, 3, 4])[Tiers.TierOf(job)], chips.Count);
            Assert.Equal(Tiers.TierOf(job) >= 2 ? 1 : 0, chips.Count(chip => chip.zone == job / 10 % 4));
            Assert.All(chips.Select(PasteGame.BoxOf), box =>
                Assert.True(box.x >= 76 && box.Right <= 366 && box.y >= 170 && box.Bottom <= 573));
            Assert.True(hands.Solve(rate) && hands.Said is [], $"job {job} isn't won at the first try");
            // Each dab takes a second and a quarter, the very first twice that, each chip 2.1 s more, and each touch a frame or two.
            double first = job == Tiers.TEACH ? 1.25 : 0;
            Assert.InRange(hands.Seconds - first - chips.Sum(chip => 1.25 * chip.cols * chip.rows + 2.1), -0.2, 0.1 + 30.0 / rate);
        }
    });

    [Theory]
    [InlineData(0.03, 0, "soft: Hold on the chip to squeeze paste|soft: Squeeze some paste on first", 0)]
    [InlineData(1.2, 0, "soft: Not enough: add a dab", 1)]
    [InlineData(2.5, 0, null, 1)]
    [InlineData(2.5, 40, "Too much: paste ran off the chip", 0)]
    [InlineData(9, 0, "Too much: paste ran off the chip", 0)]
    public void ThePressJudgesThePaste(double held, float slid, string? said, int dabsLeft) => Rig.Run(() =>
    {
        var hands = OneCell();
        Squeeze(hands, hands.Game.Chip.Centre, held, new(slid, 0));
        Assert.Equal(said == null, hands.Sounds.Contains("tick"));
        hands.Tap(Button);
        hands.Wait(3.4);
        Assert.Equal((said, said == null, dabsLeft), (hands.Said is [] ? null : string.Join('|', hands.Said), hands.Game.Won, hands.Game.dabs.Count));
    });

    [Fact]
    public void TooMuchPasteIsWipedOffByItself() => Rig.Run(() =>
    {
        var hands = OneCell();
        Squeeze(hands, hands.Game.Chip.Centre, 9);
        hands.Wait(2.3);
        Assert.Equal((1, null), (hands.Game.dabs.Count, hands.Hand));
        hands.Wait(0.2);
        Assert.Empty(hands.Game.dabs);
        Squeeze(hands, hands.Game.Chip.Centre, 2.5);
        hands.Tap(Button);
        hands.Wait(2.2);
        Assert.Equal((true, 1), (hands.Game.Won, hands.Said.Count));
    });

    [Fact]
    public void ADabCanBeToppedUpBeforeAndAfterItIsPressed() => Rig.Run(() =>
    {
        var hands = OneCell();
        var game = hands.Game;
        Squeeze(hands, game.Chip.Centre, 0.5);
        Squeeze(hands, game.Chip.Centre.Moved(20, 0), 0.5);
        Assert.Equal(0.4f, game.dabs.Single().m, 0.001f);
        hands.Tap(Button);
        hands.Wait(2);
        hands.Tap(Button);
        Assert.Equal("soft: Add paste to the bare spots first", hands.Said[^1]);
        // However little it is, and wherever on the flat paste, it adds; and it spreads to where there is room.
        Squeeze(hands, game.Chip.Centre.Moved(-20, 10), 0.5);
        hands.Tap(Button);
        hands.Wait(2);
        Assert.Equal(("soft: Not enough: add a dab", 0.6f), (hands.Said[^1], MathF.Round(game.dabs.Single().m, 3)));
        Squeeze(hands, game.Chip.Centre.Moved(30, 30), 1);
        hands.Tap(Button);
        hands.Wait(2.2);
        Assert.Equal((1, true, "it runs"), (game.dabs.Count, game.Won, game.BoardStatus));
        Assert.Matches(@"^1 chip vuông lớn 2×2 ô.*, cạnh (9|10)\d px$", PasteGame.Describe(3));
    });

    [Fact]
    public void TheFirstChipsHandHoldsOnEachBareCellAndThenPressesTheButton() => Rig.Run(() =>
    {
        var hands = new Hands<PasteGame>(job: Tiers.TEACH);
        var chip = hands.Game.Chip;
        hands.Wait(1);
        // A dab in the middle leaves all four bare.
        Squeeze(hands, chip.Centre, 1);
        hands.Wait(3);
        Assert.Equal((chip.Corner(0, chip.w / 4), 0), (hands.Hand?.Point, hands.Game.Headway));
        hands.Game.Start(Tiers.TEACH, 0);
        for (int corner = 0; corner < 4; corner++)
            Squeeze(hands, chip.Corner(corner, chip.w / 4), corner == 0 ? 2.5 : 1.25);
        Assert.Equal((null, 1), (hands.Hand, hands.Game.Headway));
        hands.Wait(13);
        Assert.Equal(Button, hands.Hand?.Point);
        hands.Tap(Button);
        Assert.Null(hands.Hand);
    });

    [Theory]
    [InlineData(1.9f, "soft: Not enough: add a dab")]
    [InlineData(2.5f, "Paste got on the part next to it")]
    public void PasteMayHardlyPassTheEdgeBesideAnotherPart(float past, string said) => Rig.Run(() =>
    {
        var hands = new Hands<PasteGame>(job: 10);
        var game = hands.Game;
        game.round = game.chips.FindIndex(chip => chip.zone == 1);
        Squeeze(hands, game.Chip.Centre with { x = game.Chip.Right + past - MathF.Sqrt(0.2f) * game.Spec.cell / 2 }, 0.25);
        hands.Tap(Button);
        hands.Wait(1);
        Assert.Equal(said, hands.Said[0]);
    });

    static Hands<PasteGame> OneCell()
    {
        var hands = new Hands<PasteGame>(job: Tiers.TEACH);
        hands.Game.chips = [new(1, 1, 126)];
        return hands;
    }

    static void Squeeze(Hands<PasteGame> hands, Pt at, double seconds, Vector2 slide = default)
    {
        hands.Game.Down(at);
        hands.Wait(seconds);
        hands.Game.Move(at + slide);
        hands.Game.Up(at + slide);
    }
}
