/*
 * Plays the radio game through the opened view, so touches, mouse, session and closing all take
 * part. Open sets the device, opens the request and collects its results. Finish lets the
 * automatic player end the game and waits for the view to close. The tests then check that exactly
 * one result was reported. The last test watches allocations instead, and uses a Listener with a
 * session and canvas of its own.
 */
using System.Collections;
using Velmora.MiniGames.Radio;

namespace MiniGameTests;

/// <summary>Whole games through the screen: the view, the session and the simulated finger or the mouse.</summary>
public class RadioPlayTests
{
    [Theory]
    [InlineData(Listener.Tuner)]
    [InlineData(Listener.Supply)]
    public void TheSolverWinsEveryPlanByTouch(string device) => Rig.Run(() =>
    {
        var jobs = Enumerable.Range(1, Tiers.JOBS).Select(job => (job, board: 0));
        // Jobs come with board 0, which leaves the plan to the job. The pinned boards follow, all
        // under job 7.
        foreach (var (job, board) in jobs.Concat(Enumerable.Range(1, RadioGame.PINS.Length).Select(board => (job: 7, board))))
        {
            List<MiniGameResult> results = [];
            Finish(Open(device, job, board, results));
            Assert.True(results is [MiniGameResult.Fixed], $"job {job}, board {board}");
        }
    });

    [Fact]
    public void AMouseWinsOnTheKnobByWatchingTheMeter() => Rig.Run(() =>
    {
        List<MiniGameResult> results = [];
        var view = Open(Listener.Supply, 7, 6, results);
        var game = (RadioGame)view.Session.Game;
        float angle = 0;
        float step = 0.05f;
        // The mouse is brought onto the knob before the button goes down, so that the press lands
        // there.
        MouseTo(angle);
        Input.ReportMouseButton(MouseButton.Left, true);
        for (int frame = 0; frame < 2000 && !game.Won; frame++)
        {
            // At the top of the band the turn reverses, and it stays reversed until the knob
            // reaches that end again.
            step = game.ptr >= RadioGame.BAND_HI ? -0.05f : step;
            // While a hold is counting the mouse stays still, otherwise it turns 0.05 radians a
            // frame.
            MouseTo(game.holdT > 0 ? angle : angle += step);
        }
        Input.ReportMouseButton(MouseButton.Left, false);
        Rig.Until(() => !MiniGames.IsOpen);
        Assert.Equal([MiniGameResult.Fixed], results);

        void MouseTo(float at)
        {
            Input.ReportMouseMove(view.ScreenPointOfGame(RadioGame.KnobC + 60 * new Vector2(MathF.Cos(at), MathF.Sin(at))));
            Rig.Frames();
        }
    });

    [Theory]
    [InlineData(Listener.Tuner, Tiers.TEACH, 0, "play")]
    [InlineData(Listener.Tuner, 30, 0, "demo")]
    [InlineData(Listener.Tuner, 7, 8, "close")]
    [InlineData(Listener.Supply, 7, 7, "play")]
    public void WildTouchesLeaveAGameThatEndsOnce(string device, int job, int board, string ending) => Rig.Run(() =>
    {
        List<MiniGameResult> results = [];
        var view = Open(device, job, board, results);
        var game = (RadioGame)view.Session.Game;
        // A seed from the case's own numbers makes a failing run repeat exactly.
        var random = new Random(job + board);
        for (int touch = 0; touch < 150 && !game.Won; touch++)
        {
            var finger = TouchScreen.Press(AnyPoint());
            for (int moves = random.Next(4); moves >= 0; moves--)
            {
                Rig.Frames(random.Next(1, 8));
                // One move in six goes to the very middle of the knob, where the finger has no
                // angle round it.
                finger.MoveTo(random.Next(6) == 0 ? view.ScreenPointOfGame(RadioGame.KnobC) : AnyPoint());
            }
            // Now and then the game begins again while the finger is still down.
            if (random.Next(25) == 0)
                view.Session.Begin();
            // One touch in ten loses the focus before the finger lifts. The drag must be over
            // after that as well.
            App.SetFocus(random.Next(10) > 0);
            Rig.Frames();
            App.SetFocus(true);
            finger.Lift();
            Rig.Frames(2);
            Assert.False(game.dragging);
            Assert.InRange(game.ptr, RadioGame.PTR_LO, RadioGame.PTR_HI);
        }
        // Shows that the touches really moved the needle, without which the checks above would
        // prove little.
        Assert.NotEqual(game.plan.start, game.ptr);

        if (ending == "demo")
            view.Session.AutoSolve();
        if (ending == "close")
            MiniGames.Close();
        Finish(view);
        Assert.Equal([ending == "close" ? MiniGameResult.Cancelled : MiniGameResult.Fixed], results);

        Vector2 AnyPoint() => view.ScreenPointOfGame(new Pt(random.Next(-30, 420), random.Next(80, 710)));
    });

    [Theory]
    [InlineData(Listener.Tuner, Tiers.TEACH, 0, "en")]
    [InlineData(Listener.Tuner, 7, Listener.FullBoard, "fr")]
    [InlineData(Listener.Supply, 7, 6, "vi")]
    public void ASteadyFrameAllocatesNothing(string device, int job, int board, string language) => Rig.Run(() =>
    {
        L.Id = language;
        var player = new Listener(board, RadioGame.R_TWO, device, job);
        // The Listener's hook adds to a list, which could allocate during the measured frames.
        MiniAudio.Played = null;
        // The pool makes its voices when it first needs them.
        for (int voice = 0; voice < MiniAudio.MaxSources; voice++)
            MiniAudio.Play("beep");
        Rig.Seconds(1);
        var session = new MiniSession(player.Game, job, job, 0, () => "Fix it");
        using var ctx = new VCanvas(new MiniFonts());
        AssertSteady("at the start");
        foreach (var source in player.Game.src)
        {
            // Moves the needle without letting time pass, so measuring starts right on the source.
            player.Tune(source.f, 0);
            AssertSteady($"at {source.f}");
        }

        void AssertSteady(string when) =>
            SteadyFrames.AllocateNothing(session, ctx, when, mayAllocate: 1, before: () => Rig.Frames());
    });

    static MiniGameView Open(string device, int job, int board, List<MiniGameResult> results)
    {
        // The device isn't part of the request, so it has to be set before the view opens.
        MiniGames.DeviceKey = device;
        const string lessons = "two,near,whistle,antenna";
        MiniGames.Open(new MiniGameRequest { Game = "radio", Puzzle = job, Board = board, RuleLesson = lessons, Done = results.Add });
        return MiniGameView.Current!;
    }

    static void Finish(MiniGameView view)
    {
        var player = AutoPlayer.Play(view, dragFrames: 3);
        // The player's routine is stepped until it ends. The view closes later, hence the second
        // wait.
        Rig.Until(() => !player.MoveNext());
        Rig.Until(() => !MiniGames.IsOpen);
    }
}
