/*
 * Squeezes paste onto chips for measured times, taps the press button and checks the verdict, the
 * dabs left and the guiding hand. The tests share two helpers: Squeeze makes one timed touch, and
 * OneCell sets up a chip that a single full dab covers. Paste comes at 0.8 a second, so the usual
 * hold of 1.25 s gives a dab of 1.0, and the expected amounts follow from that. Nothing is judged
 * until the button is tapped, and the verdict then takes time to play out, so the waits after a
 * tap decide which stage a test sees.
 */
using Velmora.MiniGames.Paste;

namespace MiniGameTests.Paste;

public class PasteTests : PuzzleTrials<PasteGame>
{
    /// <summary>
    /// The middle of the press button, in the game's own coordinates; it must move with the button,
    /// or the taps miss and no verdict comes.
    /// </summary>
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
            // From tier 2 up, just one chip lies in a zone picked by the job's tens: job 37 gives
            // 37 / 10 % 4 = 3.
            Assert.Equal(Tiers.TierOf(job) >= 2 ? 1 : 0, chips.Count(chip => chip.zone == job / 10 % 4));
            Assert.All(chips.Select(PasteGame.BoxOf), box =>
                Assert.True(box.x >= 76 && box.Right <= 366 && box.y >= 170 && box.Bottom <= 573));
            Assert.True(hands.Solve(rate) && hands.Said is [], $"job {job} isn't won at the first try");
            // Each dab takes a second and a quarter, each chip 2.1 s more, and each touch a frame or two.
            Assert.InRange(hands.Seconds - chips.Sum(chip => 1.25 * chip.cols * chip.rows + 2.1), -0.2, 0.1 + 30.0 / rate);
        }
    });

    [Theory]
    [InlineData(0.03, 0, "soft: Hold on the chip to squeeze paste|soft: Squeeze some paste on first", 0)]
    [InlineData(0.6, 0, "soft: Not enough: add a dab", 1)]
    [InlineData(1.25, 0, null, 1)]
    [InlineData(1.25, 40, "Paste ran off the chip", 0)]
    [InlineData(9, 0, "Paste ran off the chip", 0)]
    public void ThePressJudgesThePaste(double held, float slid, string? said, int dabsLeft) => Rig.Run(() =>
    {
        var hands = OneCell();
        Squeeze(hands, hands.Game.Chip.Centre, held, new(slid, 0));
        // The tick comes before the press, and just for a dab that will pass. A full dab slid 40
        // off the centre stays silent, like one that is too small or too big.
        Assert.Equal(said == null, hands.Sounds.Contains("tick"));
        hands.Tap(Button);
        // Long enough for the verdict to finish, so that run-off paste has been wiped and a good
        // chip has won.
        hands.Wait(3.4);
        Assert.Equal((said, said == null, dabsLeft), (hands.Said is [] ? null : string.Join('|', hands.Said), hands.Game.Won, hands.Game.dabs.Count));
        Assert.Equal("chip 1/1", hands.Game.BoardStatus);
    });

    [Fact]
    public void NothingIsJudgedBeforeThePressAndTooMuchWipesTheChip() => Rig.Run(() =>
    {
        var hands = new Hands<PasteGame>(job: Tiers.TEACH);
        (var game, var chip) = (hands.Game, hands.Game.Chip);
        // A quarter of the width in from a corner is the middle of a cell on this 2×2 chip.
        Squeeze(hands, chip.Corner(0, chip.w / 4), 1.25);
        Squeeze(hands, chip.Corner(1, chip.w / 4), 9);
        hands.Wait(3);
        Assert.Equal((2, 0, true), (game.dabs.Count, hands.Said.Count, game.CanPress));
        hands.Tap(Button);
        hands.Wait(2);
        Assert.Equal((2, "Paste ran off the chip"), (game.dabs.Count, hands.Said.Single()));
        // The ruined dabs stay in view for the verdict: both are still there 2 s after the tap and
        // gone by 2.3 s. Solve then has to win from a bare chip.
        hands.Wait(0.3);
        Assert.Empty(game.dabs);
        Assert.True(hands.Solve());
    });

    [Fact]
    public void AnyMessCanBeFinished() => Rig.Run(() =>
    {
        for (int seed = 0; seed < 300; seed++)
        {
            var rand = new Seeded(seed);
            // One stray factor, up to 0.3, scales both the aim and the timing of a seed's touches,
            // so seeds range from careful to clumsy. At 0.3 a hold lasts between 0.65 and 1.85 s.
            var hands = new Hands<PasteGame>(job: seed % 3 == 0 ? Tiers.TEACH : seed);
            (var game, float stray) = (hands.Game, 0.3f * (float)rand.Next());
            for (int touch = rand.Below(9); touch >= 0 && !game.Won; touch--)
            {
                (var chip, float cell) = (game.Chip, game.Spec.cell);
                // Walks the cells row by row and wraps round when there are more touches than
                // cells: on a 2×2 chip, touch 5 goes to column 1, row 0.
                Vector2 place = new(touch % game.Spec.cols + 0.5f, touch / game.Spec.cols % game.Spec.rows + 0.5f);
                place += stray * new Vector2((float)rand.Next() - 0.5f, (float)rand.Next() - 0.5f);
                Squeeze(hands, chip.Corner(0, 0).Moved(cell * place.X, cell * place.Y), 1.25 + stray * 4 * (rand.Next() - 0.5));
                if (rand.Next() < 0.6)
                    continue;
                hands.Tap(Button);
                hands.Wait(2.5);
            }
            Assert.True(game.Won || hands.Solve(), $"{seed} isn't finished");
        }
    });

    [Fact]
    public void ADabCanBeToppedUpBeforeAndAfterItIsPressed() => Rig.Run(() =>
    {
        var hands = OneCell();
        var game = hands.Game;
        Squeeze(hands, game.Chip.Centre, 0.25);
        Squeeze(hands, game.Chip.Centre.Moved(20, 0), 0.25);
        // Two holds of 0.25 s at 0.8 a second make 0.4, in one dab, since the second touch lands
        // near enough to join the first.
        Assert.Equal(0.4f, game.dabs.Single().m, 0.001f);
        hands.Tap(Button);
        hands.Wait(2);
        hands.Tap(Button);
        Assert.Equal("soft: Add paste to the bare spots first", hands.Said[^1]);
        // However little it is, and wherever on the flat paste, it adds; and it spreads to where there is room.
        Squeeze(hands, game.Chip.Centre.Moved(-20, 10), 0.25);
        hands.Tap(Button);
        hands.Wait(2);
        Assert.Equal(("soft: Not enough: add a dab", 0.6f), (hands.Said[^1], MathF.Round(game.dabs.Single().m, 3)));
        // Brings the dab from 0.6 to 1.0, which is enough to win.
        Squeeze(hands, game.Chip.Centre.Moved(30, 30), 0.5);
        hands.Tap(Button);
        hands.Wait(2.2);
        Assert.Equal((1, true), (game.dabs.Count, game.Won));
        Assert.Matches(@"^1 chip vuông lớn 2×2 ô.*, cạnh (9|10)\d px$", PasteGame.Describe(3));
    });

    [Fact]
    public void TheFirstChipsHandHoldsOnEachBareCellAndThenPressesTheButton() => Rig.Run(() =>
    {
        var hands = new Hands<PasteGame>(job: Tiers.TEACH);
        var chip = hands.Game.Chip;
        hands.Wait(1);
        // A dab in the middle serves none of the four.
        Squeeze(hands, chip.Centre, 0.5);
        hands.Wait(3);
        Assert.Equal((chip.Corner(0, chip.w / 4), 0), (hands.Hand?.Point, hands.Game.Headway));
        // Starting again clears the useless middle dab, so the four good ones make up the whole
        // headway.
        hands.Game.Start(Tiers.TEACH, 0);
        for (int corner = 0; corner < 4; corner++)
            Squeeze(hands, chip.Corner(corner, chip.w / 4), 1.25);
        Assert.Equal((null, 1), (hands.Hand, hands.Game.Headway));
        hands.Wait(13);
        Assert.Equal(Button, hands.Hand?.Point);
        hands.Tap(Button);
        Assert.Null(hands.Hand);
    });

    [Fact]
    public void TheHandTopsUpWhatIsTooThinBeforeAndAfterThePress() => Rig.Run(() =>
    {
        var hands = new Hands<PasteGame>(job: Tiers.TEACH);
        var chip = hands.Game.Chip;
        // The first two dabs are full and the last two have 0.4, so the hand should choose corner
        // 2, the first thin one, both times.
        for (int corner = 0; corner < 4; corner++)
            Squeeze(hands, chip.Corner(corner, chip.w / 4), corner < 2 ? 1.25 : 0.5);
        foreach (bool pressed in (bool[])[false, true])
        {
            if (pressed)
                hands.Tap(Button);
            // Polls for the hand rather than assuming its delay; the 20 s limit makes a hand that
            // never comes fail the check below instead of hanging the test.
            for (double until = hands.Seconds + 20; hands.Hand == null && hands.Seconds < until;)
                hands.Wait(0.1);
            Assert.Equal((chip.Corner(2, chip.w / 4), pressed), (hands.Hand?.Point, hands.Said is ["soft: Not enough: add a dab"]));
        }
        // It holds no longer than the dab still needs: 0.6 at 0.8 a second.
        int held = 0;
        // Samples one whole cycle of the hand at 60 steps a second: 0.75 s of pressing is 45
        // samples, and 42 to 48 pass.
        for (double until = hands.Seconds + HandMotion.Cycle(0.75f); hands.Seconds < until; hands.Wait(1 / 60.0))
            held += hands.Hand?.Press == 1 ? 1 : 0;
        Assert.InRange(held / 60f, 0.7f, 0.8f);
    });

    [Fact]
    public void AHoldBegunDuringTheVerdictSqueezesAtOnce() => Rig.Run(() =>
    {
        var hands = OneCell();
        var centre = hands.Game.Chip.Centre;
        Squeeze(hands, centre, 0.5);
        hands.Tap(Button);
        hands.Wait(1);
        Squeeze(hands, centre, 0.5);
        // The second hold counts in full although the verdict was still playing: 0.4 + 0.4 = 0.8.
        Assert.Equal(0.8f, hands.Game.dabs.Single().m, 0.001f);
        Squeeze(hands, centre, 2);
        hands.Tap(Button);
        hands.Wait(1);
        Assert.Equal("Paste ran off the chip", hands.Said[^1]);
        Squeeze(hands, centre, 0.5);
        // Here the hold falls in a run-off verdict, so the old paste must go first: 0.4 is the new
        // dab alone.
        Assert.Equal(0.4f, hands.Game.dabs.Single().m, 0.001f);
    });

    [Theory]
    [InlineData(1.9f, "soft: Not enough: add a dab")]
    [InlineData(2.5f, "Paste got on the part next to it")]
    public void PasteMayHardlyPassTheEdgeBesideAnotherPart(float past, string said) => Rig.Run(() =>
    {
        var hands = new Hands<PasteGame>(job: 10);
        var game = hands.Game;
        game.round = game.chips.FindIndex(chip => chip.zone == 1);
        // A hold of 0.25 s gives 0.2 of a cell, a square with sides of √0.2 cells once flat.
        // Taking half a side off the x puts its edge exactly past px beyond the chip, so the limit
        // lies between 1.9 and 2.5 px.
        Squeeze(hands, game.Chip.Centre with { x = game.Chip.Right + past - MathF.Sqrt(0.2f) * game.Spec.cell / 2 }, 0.25);
        hands.Tap(Button);
        hands.Wait(1);
        Assert.Equal(said, hands.Said[0]);
    });

    static Hands<PasteGame> OneCell()
    {
        var hands = new Hands<PasteGame>(job: Tiers.TEACH);
        // Replaces the job's chips before any touch, so that one dab decides the whole game.
        hands.Game.chips = [new(1, 1, 126)];
        return hands;
    }

    /// <summary>
    /// Time passes between Down and Move alone, so the slide happens at the end, after the paste is
    /// out, and shifts the dab without adding to it.
    /// </summary>
    static void Squeeze(Hands<PasteGame> hands, Pt at, double seconds, Vector2 slide = default)
    {
        hands.Game.Down(at);
        hands.Wait(seconds);
        hands.Game.Move(at + slide);
        hands.Game.Up(at + slide);
    }
}
