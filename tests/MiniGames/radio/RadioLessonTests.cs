/*
 * Checks what the radio game teaches: the rule cards, the hand that points at the antenna or the
 * dial, and the demo that plays the puzzle. A Listener is given a list of lessons, then time and
 * touches decide which card or hand is up. Many waits come in pairs just before and just after a
 * moment, so a changed delay in the game breaks them. HandOf lets game time pass too, and that
 * counts towards later waits.
 */
using static Velmora.MiniGames.Radio.RadioGame;

namespace MiniGameTests;

public class RadioLessonTests
{
    /// <summary>
    /// These four index the sources of Listener.FullBoard, in the order its plan lists them.
    /// </summary>
    const int Far = 0;
    const int Weak = 1;
    const int Strong = 2;
    const int Whistle = 3;

    [Fact]
    public void TheOpeningCardsFollowEachOtherAndNotAgainAfterARestart() => Rig.Run(() =>
    {
        // The list is untidy on purpose of the check: a space, an empty entry and a word that
        // brings no card. The cards still come in the game's order, "two" before "antenna".
        var player = new Listener(lesson: "antenna, two,,post");
        // A tap on the meter doesn't send the card away.
        player.Drag(MeterB.Centre, 0);
        Assert.Equal("3 stations: [CATCH] all 3", player.Game.card.Text);
        player.Wait(4.4);
        Assert.Equal((R_TWO, false), (player.Game.cardRule, player.Game.AntHandNow));
        player.Wait(0.5);
        Assert.Null(player.Game.cardRule);
        player.Wait(0.2);
        Assert.Equal((R_ANT, true), (player.Game.cardRule, player.Game.AntHandNow));
        player.TapAntenna(+1);
        Assert.Null(player.Game.cardRule);

        player.Restart();
        player.Wait(1);
        Assert.Null(player.Game.cardRule);
        // Board 1 has only the rule "two", so lessons for rules it lacks bring nothing.
        Assert.Null(new Listener(board: 1, lesson: "antenna,whistle").Game.cardRule);
    });

    [Theory]
    [InlineData(Weak, R_NEAR)]
    [InlineData(Strong, R_NEAR)]
    [InlineData(Far, null)]
    public void EitherOfThePairBringsTheNearCard(int station, string? card) => Rig.Run(() =>
    {
        var player = new Listener(lesson: R_NEAR);
        // Four steps reach the best antenna position, so the far station can be caught as well and
        // the null case isn't just a failed catch.
        player.TapAntenna(+1, 4);
        player.StayOn(station, 1.1);
        Assert.Equal(card, player.Game.cardRule);
        if (card != null)
            Assert.Equal(FX(player.Game.src[station].f), player.Game.card.Box.Centre.x, 0.01);
    });

    [Fact]
    public void APairCaughtBehindAnotherCardNeedsNoLesson() => Rig.Run(() =>
    {
        var player = new Listener(lesson: "two,near");
        // One press holds through both catches, so each Move is measured from the plan's start and
        // not from the present needle. The catches take 2.2 s, while the first card is still up.
        // The wait below outlasts it, and the near card must not follow.
        player.Game.Down(DialB.Centre);
        foreach (int station in (int[])[Strong, Weak])
        {
            player.Game.Move(DialB.Centre + new Vector2((player.Game.src[station].f - player.Game.plan.start) / GEAR, 0));
            player.Wait(1.1);
        }
        player.Wait(4);
        Assert.Equal((2, null), (player.Game.Caught, player.Game.cardRule));
    });

    [Theory]
    [InlineData("whistle", 0.6)]
    [InlineData("two,whistle", 5.1)]
    public void TheWhistleCardTakesThePlaceOfTheNote(string lesson, double comesAfter) => Rig.Run(() =>
    {
        var player = new Listener(lesson: lesson);
        player.StayOn(Whistle, comesAfter);
        Assert.Equal(R_WHISTLE, player.Game.cardRule);
        // Without the lesson, lingering this long on the whistle would bring a note.
        player.Wait(9);
        Assert.Empty(player.Notes);
    });

    [Theory]
    [InlineData(null, 3)]
    [InlineData(R_ANT, 1.5)]
    public void TheAntennaHandComesToWhoeverLingers(string? lesson, double after) => Rig.Run(() =>
    {
        var player = new Listener(lesson: lesson);
        player.Wait(5);
        // The hand is due after 3 s of lingering, or 1.5 s when the antenna is being taught. The
        // checks fall 0.1 s to either side.
        player.StayOn(Far, after - 0.1);
        Assert.False(player.Game.AntHandNow);
        player.Wait(0.2);
        Assert.Equal(new Pt(AntBtnX(+1), AntBtnY), HandOf(player));
        // Six taps go past the best step, 4, so the next hand has to point at the other button.
        player.TapAntenna(+1, 6);
        player.Wait(2.9);
        Assert.False(player.Game.AntHandNow);
        player.Wait(0.2);
        Assert.Equal(new Pt(AntBtnX(-1), AntBtnY), HandOf(player));
    });

    [Fact]
    public void CopyingTheTeachingHandTurnsTowardsTheStationAndSendsItAway() => Rig.Run(() =>
    {
        var player = new Listener(board: 0, lesson: R_TWO, job: Tiers.TEACH);
        player.Wait(0.7);
        List<Pt> way = [];
        // Samples the moving hand twelve times, then replays those points as a real drag. The
        // station lies above the start, 100.5 against 91.5, so the needle must rise.
        for (int i = 0; i < 12; i++, player.Wait(0.1))
            way.Add(HandOf(player));
        player.Game.Down(way[0]);
        way.ForEach(player.Game.Move);
        player.Game.Up(way[^1]);
        Assert.InRange(player.Game.ptr - player.Game.plan.start, 1.5, 2);
        Assert.Equal((false, null), (player.Game.ShowHand, player.Game.cardRule));
    });

    [Theory]
    [InlineData(90, "0 1 2")]
    [InlineData(107, "2 1 0")]
    public void TheDemoHoldsEachStationInTheGreenFromTheNearerEnd(float from, string order) => Rig.Run(() =>
    {
        var player = new Listener(lesson: R_TWO);
        player.Tune(from, 0);
        Assert.InRange(player.Game.DemoStart(), 2, 4.2f);
        List<int> held = [];
        for (int frame = 0; frame <= 240; frame++)
        {
            Assert.False(player.Game.Won);
            player.Game.Demo(frame / 240f);
            // A drag in the middle of the demo must not disturb it.
            player.Drag(DialB.Centre, 50);
            player.Wait(0.01);
            if (player.Game.holdSrc < 0)
                continue;
            held.Add(player.Game.holdSrc);
            Assert.True(player.Game.lvl >= GREEN && player.Game.dom == held[^1]);
        }
        Assert.Equal((order, true, 3), (string.Join(' ', held.Distinct()), player.Game.Won, player.Game.Caught));
        // A step of the antenna buzzes for 8 ms, and the demo turns it from 0 to the best step, 4.
        Assert.Equal(4, player.Buzzes.Count(ms => ms == 8));
        Assert.Empty(player.Notes);
    });

    [Fact]
    public void ADemoCutShortCatchesTheRest() => Rig.Run(() =>
    {
        var player = new Listener();
        player.StayOn(Weak, 1.1);
        // Jumps straight to the end of the demo, which must still turn the antenna and catch the
        // two stations left.
        player.Game.Demo(1);
        Assert.Equal((true, 3, 4), (player.Game.Won, player.Game.Caught, player.Game.ant));
        Assert.Equal(3, player.Heard("switch"));
    });

    /// <summary>Where the hand is when it next shows.</summary>
    static Pt HandOf(Listener player)
    {
        using var ctx = new VCanvas(new MiniFonts());
        // The field is static, so an old hand is cleared first or it would be taken for a new one.
        MiniGame.TutHand = null;
        // Tries ten draws with 0.1 s between them, since the hand isn't drawn at all moments. If
        // the first draw shows it, no time passes.
        for (int tries = 0; tries < 10; tries++, player.Wait(0.1))
        {
            ctx.Reset();
            player.Game.Draw(ctx, 0);
            if (MiniGame.TutHand is { } hand)
                return hand.Point;
        }
        throw new InvalidOperationException("no hand shows");
    }
}
