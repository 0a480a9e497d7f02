/*
 * Checks how the radio game answers its controls: holds and catches, notes, antenna, dial, knob,
 * wheel and sound. Most tests tune a Listener to a source of the full board for a set time, then
 * read the game's state or the recorded notes, buzzes and sounds. A catch needs one second in the
 * green, so many waits are a little under or over that. Device names choose between a radio and a
 * power supply, which share the rules but differ in words, controls and sounds.
 */
using static Velmora.MiniGames.Radio.RadioGame;

namespace MiniGameTests;

public class RadioTuningTests
{
    const int Far = 0;
    const int Weak = 1;
    const int Strong = 2;
    const int Whistle = 3;
    /// <summary>
    /// The nearest source of the full board is at 97.2, more than 5 MHz away.
    /// </summary>
    const float Empty = 92;

    /// <summary>
    /// A hold drains twice as fast as it fills. After 0.6 s in the green, 0.2 s away leaves 0.2, so
    /// 0.8 s more is needed, and 0.4 s away leaves nothing. Another station starts from zero even
    /// with no time between.
    /// </summary>
    [Theory]
    [InlineData(0.2, Strong, 0.8)]
    [InlineData(0.4, Strong, 1)]
    [InlineData(0, Weak, 1)]
    public void AHoldDrainsOutOfTheGreenAndBelongsToOneStation(double away, int then, double needs) => Rig.Run(() =>
    {
        var player = new Listener();
        player.StayOn(Strong, 0.6);
        player.Tune(Empty, away);
        player.StayOn(then, needs - 0.03);
        Assert.Equal(0, player.Game.Caught);
        player.Wait(0.06);
        Assert.True(player.Game.caught[then]);
    });

    [Theory]
    [InlineData(Listener.Tuner, "Got 103.9 MHz! 2 to go", "Already caught: find another", "1/3 stations", "The stations come in clear")]
    [InlineData(null, "Circuit set at 9.5 V! 2 to go", "Already set: find another", "1/3 circuits", "The voltage holds steady")]
    public void CatchesAreAnnouncedButForTheLast(string? device, string got, string already, string status, string won) => Rig.Run(() =>
    {
        var player = new Listener(device: device);
        player.Tune(104.4f, 1);
        player.StayOn(Strong, 1.5);
        Assert.Equal([got], player.Notes);
        Assert.Equal((status, 1f / 3), (player.Game.BoardStatus, player.Game.Progress()));
        // Staying on a caught station brings the reminder only after a while, and then just once
        // in these 5 s.
        player.Wait(5);
        Assert.Equal([got, already], player.Notes);

        player.Restart();
        player.TapAntenna(+1, 4);
        player.StayOn(Strong, 1.1);
        player.StayOn(Far, 1.1);
        // Two stations are caught by now. Clearing their notes lets the last check show that the
        // third catch adds none: the winning text is in BoardHint instead.
        player.Notes.Clear();
        player.Tune(102.7f, 1);
        player.StayOn(Weak, 4);
        Assert.Equal((true, won, null), (player.Game.Won, player.Game.BoardHint, player.Game.BoardStatus));
        Assert.Empty(player.Notes);
    });

    [Fact]
    public void ACaughtStationStaysOnTheAirAndItsNeighbourCanStillBeCaught() => Rig.Run(() =>
    {
        var jobs = Enumerable.Range(1, Tiers.JOBS).Select(job => (job, board: 0));
        foreach (var (job, board) in jobs.Concat(Enumerable.Range(1, PINS.Length).Select(board => (job: 7, board))))
        {
            var player = new Listener(board, job: job);
            // Only plans with a weak station beside a strong one matter here.
            if (!player.Game.BoardHas(R_NEAR))
                continue;
            int strong = player.Game.src.FindIndex(source => source.strong);
            int weak = player.Game.src.FindIndex(source => source.weakNear);
            // Two seconds are one for the catch and one more, in which the station must stay
            // green.
            player.StayOn(strong, 2);
            Assert.True(player.Game.caught[strong] && player.Game.lvl >= GREEN, $"job {job}, board {board}");
            player.StayOn(weak, 1.1);
            Assert.True(player.Game.caught[weak], $"job {job}, board {board}");
        }
    });

    [Fact]
    public void AWhistleIsNeverCaughtAndIsNamedOnce() => Rig.Run(() =>
    {
        var player = new Listener();
        player.StayOn(Whistle, 1.9);
        Assert.Empty(player.Notes);
        // Almost 11 s on the whistle in all, and the note must not repeat.
        player.Wait(9);
        Assert.Equal(["Just a whistle, not a station"], player.Notes);
        Assert.Equal(0, player.Game.Caught);
    });

    [Fact]
    public void AnAntennaStationNeedsTheBestStep() => Rig.Run(() =>
    {
        var player = new Listener();
        // The antenna starts at step 0, so this tap meets the end and gives the long buzz of 15.
        // The three real steps give 8 each.
        player.TapAntenna(-1);
        player.TapAntenna(+1, 3);
        Assert.Equal([15, 8, 8, 8], player.Buzzes);
        player.StayOn(Far, 7.4);
        // Step 3 is one short of the best, and the level stops at 0.6, which isn't enough to begin
        // a catch.
        Assert.Equal((0.6f, 0), (MathF.Round(player.Game.lvl, 3), player.Game.Caught));
        Assert.Equal(["Too weak: try turning the antenna"], player.Notes);
        Assert.True(player.Game.FlashY > KnobC.y, "it covers the antenna's buttons");
        // Unlike the whistle's note, this one returns while the player lingers.
        player.Wait(0.2);
        Assert.Equal(2, player.Notes.Count);

        player.TapAntenna(+1);
        player.Wait(1.05);
        Assert.True(player.Game.caught[Far]);
        player.TapAntenna(+1, 9);
        Assert.Equal(ANT_STEPS - 1, player.Game.ant);
    });

    /// <summary>
    /// A full turn at radius 80 moves the needle 10.3 MHz. At radius 35 it moves half as far,
    /// though the knob still turns fully with the finger. A press at radius 110 misses the knob and
    /// does nothing.
    /// </summary>
    [Theory]
    [InlineData(80, 1, 10.3)]
    [InlineData(35, 1, 5.15)]
    [InlineData(80, -0.1, -1.03)]
    [InlineData(110, 0.1, 0)]
    public void TheKnobFollowsTheFingerRoundIt(float radius, float turns, float megahertz) => Rig.Run(() =>
    {
        var player = new Listener(device: Listener.Supply, board: 0, job: Tiers.TEACH);
        player.Game.Down(KnobC + new Vector2(radius, 0));
        // The circle is cut into 200 small moves, as the angle between two points can't tell a
        // long way round from a short one.
        for (int step = 1; step <= 200; step++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * turns * step / 200);
            player.Game.Move(KnobC + radius * new Vector2(cos, sin));
        }
        Assert.Equal(megahertz, player.Game.ptr - player.Game.plan.start, 0.01);
        Assert.Equal(radius > 100 ? 0 : MathF.Tau * turns, player.Game.knobAng, 0.01);
    });

    [Fact]
    public void TheKnobTurnsWithTheNeedleWhateverMovesThat() => Rig.Run(() =>
    {
        var player = new Listener(device: Listener.Supply);
        var game = player.Game;
        player.Drag(DialB.Centre, 37);
        AssertTogether();
        for (float length = game.DemoStart(), now = 0; !game.Won; now += 0.01f)
        {
            game.Demo(now / length);
            AssertTogether();
        }

        void AssertTogether() => Assert.Equal((game.ptr - game.plan.start) / KNOB_GEAR, game.knobAng, 0.001);
    });

    [Fact]
    public void TheKnobTurnsAlongWhileAStationDrawsTheNeedle() => Rig.Run(() =>
    {
        var game = new Listener(device: Listener.Supply, board: 0, job: Tiers.TEACH).Game;
        // Puts the needle inside the magnet's reach without a drag, so the knob is still at angle
        // 0 and the tick alone accounts for its turn.
        float start = game.ptr = game.plan.src[0].f - 0.8f * game.plan.magnet;
        game.Tick(0.1f, 0);
        Assert.True(game.ptr > start);
        Assert.Equal((game.ptr - start) / KNOB_GEAR, game.knobAng, 0.001);
    });

    [Fact]
    public void TheMousesWheelTurnsTheKnobUnderIt() => Rig.Run(() =>
    {
        var player = new Listener(device: Listener.Supply);
        var game = player.Game;
        // Over the dial the wheel does nothing. On the knob a notch is 0.1 MHz, and a huge turn
        // stops at the lower end.
        game.Scroll(DialB.Centre, 3);
        Assert.Equal(game.plan.start, game.ptr);
        game.Scroll(KnobC.Moved(30, 0), 3);
        Assert.Equal(0.3, game.ptr - game.plan.start, 0.001);
        game.Scroll(KnobC, -1000);
        Assert.Equal(PTR_LO, game.ptr);
    });

    [Fact]
    public void TheKnobSlowsOnAStation() => Rig.Run(() =>
    {
        var player = new Listener();
        player.StayOn(Strong, 0.1);
        player.Drag(KnobC + new Vector2(0, 80), -4);
        // Moving 4 across at radius 80 is about 0.05 radians. Near a station only 0.8 of the usual
        // movement comes through.
        Assert.Equal(0.8 * 0.05 * KNOB_GEAR, player.Game.ptr - 103.9, 0.001);
    });

    [Fact]
    public void TheDialStopsAtItsEndsAndBuzzesOnceADrag() => Rig.Run(() =>
    {
        var player = new Listener();
        player.Drag(DialB.Centre, 37);
        // A drag on the meter leaves the needle at 91.4, where 37 units on the dial brought it
        // from 90.4.
        player.Drag(MeterB.Centre, 37);
        Assert.Equal(91.4, player.Game.ptr, 0.001);

        player.Game.Down(DialB.Centre);
        player.Game.Move(new Pt(0, 0));
        // A second move past the same end in one drag adds no buzz. The next drag, to the other
        // end, brings its own.
        player.Game.Move(new Pt(-50, 0));
        Assert.Equal(PTR_LO, player.Game.ptr);
        player.Drag(DialB.Centre, 900);
        Assert.Equal(PTR_HI, player.Game.ptr);
        Assert.Equal([15, 15], player.Buzzes);
        Assert.Equal(1, player.Heard("tick"));
    });

    /// <summary>
    /// The magnet reaches 0.35 MHz, so a needle 0.3 off is drawn onto the station and one 0.4 off
    /// stays put.
    /// </summary>
    [Theory]
    [InlineData(0.3f, 0)]
    [InlineData(0.4f, 0.4f)]
    public void TheTeachingStationPullsThePointerIn(float off, float left) => Rig.Run(() =>
    {
        var player = new Listener(board: 0, job: Tiers.TEACH);
        player.Tune(100.5f + off, 0.9);
        Assert.Equal(left, player.Game.ptr - 100.5f, 0.01);
    });

    [Theory]
    [InlineData(Listener.Tuner, true)]
    [InlineData(Listener.Supply, false)]
    public void OnlyARadioPlaysATuneAndHasAntennasInItsJobs(string device, bool radio) => Rig.Run(() =>
    {
        var player = new Listener(device: device);
        player.StayOn(Strong, 0.9);
        Assert.Equal(radio ? 4 : 0, player.Heard("beep"));
        player.Wait(0.4);
        // The catch itself adds three beeps on either device. The six others are the tune, which
        // only the radio plays.
        Assert.Equal(radio ? 6 + 3 : 3, player.Heard("beep"));
        Assert.Equal(radio, new Listener(board: 0, device: device, job: 25).Game.hasAnt);
    });

    [Theory]
    [InlineData(Empty, "mg_static 0.76")]
    [InlineData(103.9f, "mg_carrier 0.4, mg_static 0.06")]
    [InlineData(100.5f, "mg_carrier 1, mg_static 0.38")]
    public void TheHissGivesWayToWhatComesIn(float f, string loops) => Rig.Run(() =>
    {
        new Listener().Tune(f, 0.1);
        List<(string Name, string Kind, float Volume, float Mix, float Level, float SecondsLeft)> live = [];
        MiniAudio.Live(live);
        // A negative SecondsLeft marks the sounds that loop, which leaves out short effects.
        var heard = live.Where(sound => sound.SecondsLeft < 0)
            .Select(loop => FormattableString.Invariant($"{loop.Name} {loop.Volume:0.##}"));
        Assert.Equal(loops, string.Join(", ", heard.Order()));
    });
}
