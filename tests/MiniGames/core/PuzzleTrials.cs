/*
 * Gives the play tests of a game a common set of trials: its boards can be won, it stands mouse,
 * wild touches and lost focus, its demo solves the board and its steady frames allocate nothing.
 * There are two ways in: Hands feeds the game directly, while Open goes through MiniGames and a
 * real view, with input passing through the Rig's frames. The moves come from the game's own
 * NextPointer and NextStroke. Results reach one list, and AssertEnds demands exactly one of them.
 */
using System.Collections;

namespace MiniGameTests;

/// <summary>What every puzzle must stand. A game's play tests derive from this and name the boards to try.</summary>
public abstract class PuzzleTrials<T> where T : MiniGame, new()
{
    /// <summary>
    /// The test framework makes a new object for each test case, so this starts empty every time.
    /// </summary>
    readonly List<MiniGameResult> results = [];

    /// <summary>
    /// Boards are numbered from 1 up to and including this; with board 0 the puzzle follows from
    /// the job and the tier.
    /// </summary>
    protected abstract int BoardCount { get; }

    /// <summary>A light board, one between, and the heaviest.</summary>
    protected abstract int[] Samples { get; }

    /// <summary>Every rule word that the game can teach.</summary>
    protected virtual string? Rules => null;

    [Fact]
    public void EveryBoardIsWonByTouches() => Rig.Run(() =>
    {
        for (int board = 1; board <= BoardCount; board++)
        {
            var hands = new Hands<T>(board);
            // Solve returns at once with true on a won game, so without this check such a board
            // would pass unplayed.
            Assert.False(hands.Game.Won, $"board {board} starts won");
            Assert.True(hands.Solve(), $"board {board} isn't won");
            // A message that isn't soft is a refusal, and the solver's own moves must not earn one
            // unless the game declares it fair.
            Assert.All(hands.Said.Where(text => !IsFairWarning(text)), text => Assert.StartsWith("soft: ", text));
            // The strip moves to the height that the game asks for, or else stands 62 above the
            // panel's lower edge.
            var message = Board.MessageStrip with { y = hands.Game.FlashY ?? Board.PANEL.Bottom - 62 };
            Assert.False(hands.Touched.Exists(message.Holds), $"board {board}: a message covers what is played");
        }
    });

    [Fact]
    public void ThePuzzleOfEveryJobAndTierIsWonByTouches() => Rig.Run(() =>
    {
        for (int tier = 0; tier <= Tiers.MAX; tier++)
        {
            // The teaching job is added to each tier's list, and job % 4 spreads the meetings from
            // 0 to 3 over the jobs.
            foreach (int job in Tiers.Boards(new T().Key, tier).Append(Tiers.TEACH))
                Assert.True(new Hands<T>(0, Rules, job, tier, meeting: job % 4).Solve(), $"job {job} at tier {tier} isn't won");
        }
    });

    /// <param name="strays">How far the mouse wanders while a click holds its button.</param>
    /// <param name="again">Seconds until each click comes once more, as from a hand that always clicks twice; 0: it doesn't.</param>
    [Theory]
    [InlineData(0, 0), InlineData(10, 0), InlineData(16, 0), InlineData(0, 0.1), InlineData(0, 0.3)]
    public void ItIsWonWithTheMouse(float strays, double again) => Rig.Run(() =>
    {
        var view = Open(Samples[0]);
        bool held = false;
        int clicks = 0;
        for (int frame = 0; frame < 6000 && !view.Session.Won; frame++, Rig.Frames())
        {
            if (view.Session.Game.NextPointer(1f / 60) is var (at, down))
            {
                Input.ReportMouseMove(view.ScreenPointOfGame(at));
                // The mouse moves on every step, but the button is reported only when it changes.
                if (down != held)
                    Input.ReportMouseButton(MouseButton.Left, held = down);
            }
            if (view.Session.Game.NextStroke() is not { } stroke)
                continue;
            // Where the game can be played by clicks they are used, since they are what strays and
            // repeats; any other stroke is dragged.
            if (ClicksFor(stroke) is { } places)
            {
                foreach (var place in places)
                {
                    Click(place);
                    if (again > 0 && !view.Session.Won)
                    {
                        // Two frames are taken off because Click runs frames of its own; 0.1
                        // leaves about 0.067 seconds of waiting.
                        Rig.Seconds(again - 2 / 60.0);
                        Click(place);
                    }
                    Rig.Seconds(0.5);
                }
                continue;
            }
            Input.ReportMouseMove(view.ScreenPointOfGame(stroke[0]));
            Input.ReportMouseButton(MouseButton.Left, true);
            Rig.Frames();
            foreach ((var from, var to) in stroke.Zip(stroke.Skip(1)))
            {
                // Six moves on separate frames for each leg, so the game sees a path and not a
                // jump.
                for (int step = 1; step <= 6; step++, Rig.Frames())
                    Input.ReportMouseMove(view.ScreenPointOfGame(Vector2.Lerp(from, to, step / 6f)));
            }
            Input.ReportMouseButton(MouseButton.Left, false);
        }
        AssertEnds(MiniGameResult.Fixed);

        void Click(Pt at)
        {
            Input.ReportMouseMove(view.ScreenPointOfGame(at));
            Input.ReportMouseButton(MouseButton.Left, true);
            Rig.Frames();
            // The count changes the argument from click to click, so the hand doesn't slip the
            // same way each time.
            Input.ReportMouseMove(view.ScreenPointOfGame(at.Toward(2.4f * ++clicks, strays)));
            Rig.Frames();
            Input.ReportMouseButton(MouseButton.Left, false);
            Rig.Frames();
        }
    });

    [Theory]
    [InlineData(-1, MiniGameResult.Fixed)]
    [InlineData(0, MiniGameResult.Cancelled)]
    [InlineData(1, MiniGameResult.Fixed)]
    [InlineData(2, MiniGameResult.Bought)]
    public void ItSurvivesWildTouchesRestartsAndLostFocus(int sample, MiniGameResult ending) => Rig.Run(() =>
    {
        var view = sample < 0 ? Open(0, Tiers.TEACH) : Open(Samples[sample]);
        // A fixed seed for each sample, so a failure can be repeated.
        var random = new Random(sample + 7);
        for (int touch = 0; touch < 80 && !view.Session.Won; touch++)
        {
            var finger = TouchScreen.Press(AnyPoint());
            Rig.Frames();
            finger.MoveTo(AnyPoint());
            // Focus is lost in about one turn of ten while the finger is down, and it is back
            // before the finger lifts.
            App.SetFocus(random.Next(10) > 0);
            if (random.Next(30) == 0)
                view.Session.Begin();
            Rig.Frames();
            App.SetFocus(true);
            finger.Lift();
            Rig.Frames(random.Next(1, 6));
        }

        // Wild touches may have solved the board by chance. It is begun again, so that the wanted
        // ending decides the result and not that win.
        if (view.Session.Won)
            view.Session.Begin();
        if (ending == MiniGameResult.Bought)
            view.Session.Skip();
        else if (ending == MiniGameResult.Cancelled)
            MiniGames.Close();
        var player = AutoPlayer.Play(view, dragFrames: 4);
        // MoveNext stands last in the condition, so the player makes no move when the game is to
        // be bought or closed.
        for (int frame = 0; frame < 20000 && ending == MiniGameResult.Fixed && player.MoveNext(); frame++)
            Rig.Frames();
        AssertEnds(ending);

        // The range goes past the board's sides, to try touches that miss it.
        Vector2 AnyPoint() => view.ScreenPointOfGame(new Pt(random.Next(-30, 420), random.Next(100, 700)));
    });

    [Fact]
    public void TheDemoEndsOnASolvedBoardFromAnyPointOfThePlay() => Rig.Run(() =>
    {
        // The index is the number of moves made first: the light board is untouched, the next has
        // had up to one stroke and the heaviest up to two.
        foreach ((int touches, int board) in Samples.Index())
        {
            var hands = new Hands<T>(board);
            for (int touch = 0; touch < touches; touch++)
            {
                hands.Wait(2);
                if (hands.Game.NextStroke() is { } stroke)
                    hands.Drag(stroke);
            }
            float seconds = hands.Game.DemoStart();
            // A tap makes a demo jump to its end.
            int frames = touches == 1 ? 1 : (int)(60 * seconds);
            for (int frame = 1; frame <= frames; frame++, hands.Wait(1 / 60.0))
                hands.Game.Demo((float)frame / frames);
            Assert.True(IsSolved(hands.Game), $"board {board} isn't solved");
        }
    });

    [Theory]
    [InlineData(-1, "en")]
    [InlineData(1, "fr")]
    [InlineData(2, "vi")]
    public void ASteadyFrameAllocatesNothing(int sample, string language) => Rig.Run(() =>
    {
        L.Id = language;
        AssertSteadyFrames(sample < 0 ? 0 : Samples[sample], sample < 0 ? Tiers.TEACH : 7);
    });

    /// <summary>At the board's start and after its win.</summary>
    protected void AssertSteadyFrames(int board, int job)
    {
        var hands = new Hands<T>(board, Rules, job);
        // The session wraps the game that Hands has already started, so Hands can solve it while
        // the session draws it.
        var session = new MiniSession(hands.Game, job, job, 0, () => "Fix it");
        using var ctx = new VCanvas(new MiniFonts());
        AssertSteady();
        hands.Solve();
        AssertSteady();

        void AssertSteady()
        {
            // Lets opening and winning movements run out, so that only the frames of a game at
            // rest are measured.
            hands.Wait(2);
            SteadyFrames.AllocateNothing(session, ctx);
        }
    }

    /// <summary>By the game's own state: the session sets <see cref="MiniGame.Won"/> after a demo whatever it has done.</summary>
    protected virtual bool IsSolved(T game) => game.Progress() == 1;

    /// <summary>Where a mouse may click instead of making that stroke; null when it can't.</summary>
    protected virtual IReadOnlyList<Pt>? ClicksFor(IReadOnlyList<Pt> stroke) => stroke is [_] ? stroke : null;

    /// <summary>Whether even the right moves may bring this message, which is then no refusal.</summary>
    protected virtual bool IsFairWarning(string text) => false;

    MiniGameView Open(int board, int job = 7)
    {
        MiniGames.Open(new MiniGameRequest { Game = new T().Key, Job = job, Board = board, RuleLesson = Rules, Done = results.Add });
        Assert.IsType<T>(MiniGameView.Current!.Session.Game);
        return MiniGameView.Current;
    }

    void AssertEnds(MiniGameResult result)
    {
        Rig.Until(() => !MiniGames.IsOpen);
        // Compares the whole list, so a result that was reported twice fails as well.
        Assert.Equal([result], results);
    }
}
