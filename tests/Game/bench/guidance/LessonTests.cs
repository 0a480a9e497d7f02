/*
 * Checks the guidance that a player gets during a job: the pointing hand, the lesson words in the
 * headline, the screwdriver's demo and the idle hints. A test starts a job or opens a bench, lets
 * Rig advance the simulated time, acts through touches, mouse input or direct calls on the level,
 * and then reads the static Pointer together with Line. Where whole lessons are to be played, a
 * Pupil looks, follows the hand or goes on alone. Many of the waits sit just before and just after
 * a time limit, so changing a delay in the guidance means moving both sides here.
 */
namespace GameTests;

public class LessonTests
{
    /// <summary>
    /// Null stands for no lesson words on show, whatever the headline may still hold from before.
    /// </summary>
    static string? Line(Level level) => level.hud.TutLineOn ? level.hud.headline.Lesson : null;

    /// <summary>
    /// Call this while the hand is pointing, since HandRect has to have a value.
    /// </summary>
    static void AssertClearAndOnStage(Level level)
    {
        var (stage, hand, words) = (new Rect(0, 0, level.world.w, level.world.h), Pointer.HandRect!.Value, level.hud.headline.Area);
        Assert.True(stage.Contains(hand.Min) && stage.Contains(hand.Max), $"the hand at {hand}");
        // A drag is let off this rule; with other gestures the target must stay uncovered by the
        // hand.
        Assert.True(Pointer.Gesture == "drag" || !hand.Contains(Pointer.Target), $"the hand hides {Pointer.Target}");
        Assert.True(!level.hud.TutLineOn || (stage.Contains(words.Min) && stage.Contains(words.Max) && !words.Contains(Pointer.Target)));
    }

    /// <summary>
    /// The cases mix touch and mouse, narrow and wide stages and two languages, because the hand
    /// and the words must find room in each. The last argument lists the gestures that have to come
    /// up; their order does not count, as both sides are sorted before they are compared.
    /// </summary>
    [Theory]
    [InlineData(0, false, 475, 844, "en", "hold drag tap")]
    [InlineData(0, true, 1280, 720, "en", "hold drag tap")]
    [InlineData(0, false, 360, 800, "vi", "hold drag tap")]
    [InlineData(0, true, 768, 1024, "vi", "hold drag tap")]
    [InlineData(1, false, 475, 844, "vi", "doubletap tap drag")]
    [InlineData(1, true, 768, 1024, "en", "doubletap tap drag")]
    [InlineData(2, false, 360, 800, "en", "zoom")]
    [InlineData(2, true, 475, 844, "vi", "zoom")]
    public void WhoeverDoesWhatTheHandShowsGetsTheStepDone(int job, bool mouse, int width, int height, string language, string lessons) =>
        Rig.Run(new NoWindow(width, height), () =>
        {
            Lang.Set(language);
            var level = Pupil.Launch(job, mouse);
            var (pupil, met) = (new Pupil(level, mouse), new HashSet<string>());
            for (int moves = 0; level.phase != Phase.Done; moves++)
            {
                Assert.True(moves < 120, "the job doesn't end");
                pupil.Look();
                // With no lesson up, or with a repair task open, the pupil plays on unaided. Such
                // a move counts towards the 120 but adds no gesture to met.
                if (!Pupil.Taught || level.RepairBench.taskOpen)
                {
                    pupil.GoOnAlone();
                    continue;
                }
                if (Pointer.Pointing)
                    AssertClearAndOnStage(level);
                // A lesson that is on while no hand points is taken for the zoom lesson.
                string lesson = Pointer.Pointing ? Pointer.Gesture : "zoom";
                string before = Standing(lesson);
                // Put together before the pupil acts, so that a failure reports what the hand was
                // asking for and not what came after it.
                string asked = $"{lesson} at {Pointer.Target} by {Pointer.DragBy}: {Line(level)}";
                met.Add(lesson);
                pupil.Follow();
                Assert.True(Standing(lesson) != before, asked);
            }
            // A hand shows how to turn a part only if the rest of its dirt happens to be elsewhere.
            Assert.Equal(lessons.Split(' ').Order(), met.Except(["turn"]).Order());
            Assert.Equal(0, level.stats.mistakes);

            // Writes down, as text, the state that a gesture is meant to change; a lesson has
            // worked if the text differs after the pupil followed it. For "zoom" it is a plain
            // True or False. Hold, drag and tap share the last case, because they may move a part,
            // clean, paint or place a sticker, and a change in any of these will do.
            string Standing(string lesson) => lesson switch
            {
                "zoom" => $"{level.View.zoom > 0.85f && Pointer.PinchAt == null}",
                "doubletap" => $"{level.View.flipAt} {level.RepairBench.flipLessonDone}",
                "turn" => $"{level.RepairBench.Bench().Rotation}",
                _ => $"{level.parts.Where(part => part.inDevice).Ids()} {level.RepairBench.benchPart} {level.Cleaning.BenchDirt?.Amount()} "
                    + $"{level.Styling.paintPick} {level.Styling.stylePart?.style.coat?.Coverage()} {level.Styling.Sticking.PlacedStickers}",
            };
        });

    /// <summary>
    /// The vector is the way the hand drags, with y growing downwards: (0, 110) is down, (-110, 0)
    /// is left. A zero vector goes with a plain click.
    /// </summary>
    [Theory]
    [InlineData("shell", "DRAG left to take the shell off", -110, 0)]
    [InlineData("movement", "DRAG down to lift the movement out", 0, 110)]
    [InlineData("coil", "DRAG it left", -110, 0)]
    [InlineData("battery", "CLICK the battery", 0, 0)]
    public void EachPartOfTheFirstJobHasItsGesture(string id, string words, float x, float y) => Rig.Run(() =>
        Assert.Equal((new Vector2(x, y), words), Lessons.SwipeFor(MatBench.Open("bellclock", 475, 844).byId[id])));

    [Fact]
    public void TheScrewdriverShowsItsWayOnceAndLeavesTheScrewIn() => Rig.Run(() =>
    {
        Shop.ByHand().StartLevel(0);
        var level = Shop.Flow.Level!;
        // While the demo is on the screw its words stand alone, without the hand. The hand's
        // "hold" comes after the demo has ended, and AllHomeStill proves that the demo took
        // nothing out.
        Rig.Until(() => level.Hints.demo.onScrew != null);
        Assert.Equal(("DRAG the screwdriver to a screw", false), (Line(level), Pointer.Pointing));
        Rig.Until(() => !level.Hints.DemoOn);
        Rig.Seconds(10);
        Assert.Equal((false, true, "hold"), (level.Hints.DemoOn, level.AllHomeStill, Pointer.Pointing ? Pointer.Gesture : null));

        level.TakeOut("s1");
        Rig.Frames(2);
        Assert.False(Pointer.Pointing);
    });

    /// <summary>The first thing that a player does must not be in vain.</summary>
    [Fact]
    public void WhoHoldsTheButtonOnAScrewNeedsNoMoreShowing() => Rig.Run(() =>
    {
        Shop.ByHand().StartLevel(0);
        var level = Shop.Flow.Level!;
        Rig.Until(() => level.Hints.demo.onScrew != null);
        // The press has to come while the demo is at the screw. Holding for 1.5 seconds must take
        // the screw out, end the demo and leave the driver unheld.
        MouseTests.Move(level.At("s1"));
        MouseTests.Button(pressed: true);
        Rig.Seconds(1.5);
        MouseTests.Button(pressed: false);
        Rig.Seconds(1);
        Assert.Equal((false, false, false), (level.byId["s1"].inDevice, level.Hints.DemoOn, level.driver!.held));
    });

    /// <summary>
    /// Both a narrow and a wide stage start with the mouse's words, so the width does not decide
    /// the wording.
    /// </summary>
    [Theory]
    [InlineData(475)]
    [InlineData(1500)]
    public void TheWordsAreTheMousesUntilAFingerTouches(int width) => Rig.Run(new NoWindow(width, 844), () =>
    {
        Shop.ByHand().StartLevel(0);
        var level = Shop.Flow.Level!;
        Rig.Seconds(1.2);
        Assert.Equal("HOLD the mouse button on a screw", Words());

        // Press and release each get their own frame. The finger is up again when the words are
        // read, so the touch wording outlasts the touch, until the mouse moves.
        Input.ReportTouch(1, Vector2.One, true);
        Rig.Frames();
        Input.ReportTouch(1, Vector2.One, false);
        Rig.Frames();
        Assert.Equal("HOLD to unscrew", Words());
        Input.ReportMouseMove(Vector2.One);
        Rig.Frames();
        Assert.Equal("HOLD the mouse button on a screw", Words());

        string? Words()
        {
            // With the driver hidden, a tick of zero seconds brings the words up to date with the
            // latest input without moving the lesson's time on.
            level.driver!.Shown = false;
            Shop.Flow.lessons.Tick(0);
            return Line(level);
        }
    });

    [Fact]
    public void TheBrushsWordsStayWhileAMouseHasNotTakenIt() => Rig.Run(() =>
    {
        Shop.ByHand().StartLevel(0);
        var level = Shop.Flow.Level!.TornDown();
        Input.ReportMouseMove(Vector2.One);
        level.RepairBench.ToBench(level.byId["lid"]).Play();
        // Twelve seconds without taking the brush do not wear the lesson out; taking it clears
        // words and hand within a tenth of a second.
        Rig.Seconds(12);
        Assert.Equal(("DRAG the brush over the dirt", true), (Line(level), Pointer.Pointing));
        level.TakeTool();
        Rig.Seconds(0.1);
        Assert.Equal((null, false), (Line(level), Pointer.Pointing));
    });

    [Theory]
    [InlineData(1, 10)]
    [InlineData(2, 13)]
    public void AnIgnoredLessonEndsAndAJobBegunAnewTeachesItAgain(int job, float seconds) => Rig.Run(() =>
    {
        var flow = Shop.ByHand();
        // The second round starts the same job over. The lesson ended unheeded in the first, so it
        // has to come up again with the same timing.
        for (int round = 0; round < 2; round++)
        {
            flow.StartLevel(job);
            var level = flow.Level!;
            Rig.Until(() => Pupil.Taught, seconds: 3);
            Assert.Equal((job == 1, job == 2), (level.View.TurnLocked, level.Hints.lessonHoldStill));
            // least keeps the zoom at the start, while the loop below raises most frame by frame.
            // Their ratio shows how far the view moved in during the lesson: up to 1.22 in job 2,
            // not at all in job 1.
            var (least, most) = (level.View.zoom, level.View.zoom);
            // Stops 0.1 seconds short of the lesson's end, at 12.9 of 13 seconds in job 2, where
            // the lesson must still be on. The 0.3 seconds further down carry it past the end, and
            // the zoom must then be exactly 1 again.
            for (float until = level.time + seconds - 0.1f; level.time < until; most = MathF.Max(most, level.View.zoom))
                Rig.Frames();
            Assert.Equal((true, null), (Pupil.Taught, level.Hints.idleHinted));
            Assert.Equal(job == 2 ? 1.22f : 1, most / least, 0.01f);

            Rig.Seconds(0.3);
            Assert.Equal((false, false, false, 1), (Pupil.Taught, level.View.TurnLocked, level.Hints.lessonHoldStill, level.View.zoom));
        }
    });

    [Fact]
    public void WhoTurnsTheDeviceByHandIsNotToldHowToTurnItOver() => Rig.Run(() =>
    {
        var level = Pupil.Launch(1, mouse: true);
        Rig.Until(() => Pointer.Pointing && Pointer.Gesture == "doubletap");
        // A sideways drag that starts on the bare mat turns the device. That ends the lesson, and
        // four seconds later it must not have come back.
        MouseTests.Drag(Touches.BareMat, new Vector2(170, 0));
        Rig.Seconds(0.3);
        Assert.Equal((false, false), (Pointer.Pointing, level.hud.TutLineOn));
        Rig.Seconds(4);
        Assert.False(Pointer.Pointing && Pointer.Gesture == "doubletap");
    });

    [Fact]
    public void AJobLeftInTheMiddleOfALessonLeavesNothingOnTheStage() => Rig.Run(() =>
    {
        var flow = Shop.ByHand();
        flow.StartLevel(2);
        Input.ReportMouseMove(Vector2.One);
        Rig.Seconds(1);
        Assert.Equal("SCROLL the mouse wheel to zoom", Line(flow.Level!));
        // Two jobs are broken off in a row, one in its zoom lesson and one in the screwdriver's
        // demo. Job 3 must then start without lesson, words or changed zoom, and a hold on its
        // screw must still work.
        flow.StartLevel(0);
        Rig.Until(() => flow.Level!.Hints.demo.onScrew != null);
        flow.StartLevel(3);
        Rig.Seconds(1);
        Assert.Equal((false, null, 1), (Pupil.Taught, Line(flow.Level!), flow.Level!.View.zoom));
        Touches.Press(flow.Level.At("s1")).Rest(1.5).Up();
        Assert.False(flow.Level.byId["s1"].inDevice);
    });

    [Fact]
    public void TheFirstTwoPartsBackAreNamedAtOnceAndTheRestAfterAPause() => Rig.Run(() =>
    {
        Shop.ByHand().StartLevel(2);
        Rig.Frames(2);
        // Job 2 begins with the zoom lesson, so the wheel is turned before the job is moved on to
        // its refit.
        Shop.Flow.Level!.View.Wheel(1);
        var level = Shop.Flow.Level.TornDown();
        level.Mended();
        Rig.Until(() => Line(level) == "DRAG the board back in", seconds: 5);
        level.Moves.Install(level.byId["board"]).Play();
        Rig.Frames(2);
        Assert.Equal("DRAG the lid back in", Line(level));
        level.Moves.Install(level.byId["lid"]).Play();
        // The pause before the third part is named must end between 4 and 5.2 seconds after the
        // lid went in.
        Rig.Seconds(4);
        Assert.Null(Line(level));
        Rig.Seconds(1.2);
        Assert.Equal("DRAG the screwdriver to the hole", Line(level));
    });

    [Fact]
    public void TheFirstJobNamesTheNextPartToWhoeverHesitatesOnceTheHandHasGone() => Rig.Run(() =>
    {
        var level = Pupil.Launch(0);
        var pupil = new Pupil(level, mouse: true);
        // The pupil works on until three parts are back in. Seven idle seconds later the next part
        // is named in words, without the hand; the pattern leaves open which part it is.
        while (level.Moves.Refits < 3)
        {
            pupil.Look();
            pupil.GoOnAlone();
        }
        Rig.Seconds(7);
        Assert.False(Pointer.Pointing);
        Assert.Matches("^DRAG the [a-z ]+ back in$", Line(level));
    });

    [Fact]
    public void TheLampAsksForItsSwitchWhenItDoesNotGoOffByItself() => Rig.Run(() =>
    {
        // The setting is static, so the finally block puts it back for the tests that run
        // afterwards.
        OldLamp.LampAutoOff = false;
        try
        {
            var level = Pupil.Launch(2);
            Rig.Until(() => Pointer.Pointing);
            Rig.Seconds(0.5);
            Assert.StartsWith("CLICK the button", Line(level));
            new Pupil(level, mouse: false).Follow();
            Assert.False(Pointer.Pointing);
            Rig.Until(() => Line(level) == "TAP the bulb to unscrew it", seconds: 6);
        }
        finally
        {
            OldLamp.LampAutoOff = true;
        }
    });

    /// <summary>
    /// The second value is the rest in seconds after which the hint appears, or null if none may
    /// come; that case is watched for about 45 seconds.
    /// </summary>
    [Theory]
    [InlineData(0, null)]
    [InlineData(2, 7f)]
    [InlineData(3, 40f)]
    public void APlayerWhoRestsIsShownTheNextPart(int job, float? after) => Rig.Run(() =>
    {
        Shop.ByHand().StartLevel(job);
        var level = Shop.Flow.Level!;
        Rig.Seconds(0.5);
        level.View.Wheel(90);
        // The hand still lies on a touch pad.
        for (int stir = 1; stir < 5 * (after ?? 45); stir++)
        {
            level.View.Wheel(stir % 2 == 0 ? 2 : -2);
            Rig.Seconds(0.2);
        }
        Assert.Null(level.Hints.idleHinted);
        Rig.Seconds(1);
        Assert.Equal(after != null ? "s1" : null, level.Hints.idleHinted?.Id);
        Rig.Seconds(1);
        // Another second on, job 2 still shows its hint while job 3's has gone again. A big turn
        // of the wheel then counts as play and clears the hint at once.
        Assert.Equal(job == 2, level.Hints.idleHinted != null);
        level.View.Wheel(90);
        Assert.Null(level.Hints.idleHinted);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnAutomaticPlayerGetsIdleHintsOnlyWhenAsked(bool asked) => Rig.Run(() =>
    {
        Shop.ByHand().StartLevel(2);
        var level = Shop.Flow.Level!;
        Rig.Seconds(0.5);
        level.View.Wheel(1);
        (level.autoMode, Lessons.IdleInAuto) = (true, asked);
        // Eight seconds are more than the 7 after which job 2 hints to a resting player, so a
        // missing hint is due to the automatic mode.
        Rig.Seconds(8);
        Assert.Equal(asked, level.Hints.idleHinted != null);
    });

    /// <summary>
    /// Zero seconds in the plan means no flashing at all; two seconds fit inside the three that are
    /// watched.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(2, true)]
    public void ALaterJobFlashesItsNextScrewOnlyIfThePlanAsks(float seconds, bool flashes) => Rig.Run(() =>
    {
        var level = TestBench.Open(3, plan: $"screwBlink: {seconds}");
        var (lessons, seen) = (new Lessons(BenchGame.Instance!), false);
        for (float until = level.time + 3; level.time < until; Rig.Frames())
        {
            lessons.Tick(Clock.Delta);
            // Gathered over the frames, since a flash may be over by the time the loop ends.
            seen |= level.byId["s1"].Glows();
        }
        Assert.Equal(flashes, seen);
    });

    /// <summary>It is enough that the screws show at a slant.</summary>
    [Fact]
    public void TheHandAsksForATurnUntilWhatIsSoughtShowsButNotBesideOtherWords() => Rig.Run(() =>
    {
        var level = TestBench.Open(3, plan: "basePart: 'base'");
        // Hooked into the bench's frames, the lessons run along with Rig.Seconds and Rig.Until
        // below.
        BenchGame.Instance!.onFrame = new Lessons(BenchGame.Instance).Tick;
        float turned = 180;
        level.device.LocalRotation = Maths.Euler(0, 0, turned);
        // The lid is still screwed on, so this try is refused, and the refusal brings up the words
        // and the hand.
        level.Moves.TryRemove(level.byId["lid"]);
        Rig.Seconds(1);
        Assert.Equal(("Screws first, on another side", true), (level.hud.headline.Words, Pointer.Pointing));
        // The hand belongs to the earlier words. It has to step back while others stand there, and
        // return with "DRAG to turn" once they have gone.
        level.hud.Answer("Something else", 1);
        Rig.Seconds(0.2);
        Assert.False(Pointer.Pointing);
        Rig.Until(() => Pointer.Pointing, seconds: 5);
        Assert.Equal("DRAG to turn", Line(level));

        // Turns the device back by 2 degrees a frame and stops at the first angle at which the
        // screw counts as in view. The hand must go there already, not just when the side lies
        // flat.
        for (; !level.Sight.InView(level.byId["s1"]); Rig.Frames())
            level.device.LocalRotation = Maths.Euler(0, 0, turned -= 2);
        Rig.Seconds(0.2);
        Assert.False(Pointer.Pointing);
    });

    /// <summary>
    /// The switch goes to Rig.Run and selects the older behaviour. One second after the stroke the
    /// hint is still held back without the switch and already there with it; after 3.1 seconds both
    /// forms give it.
    /// </summary>
    [Theory]
    [InlineData]
    [InlineData("-oldtutrub")]
    public void TheBenchHintKeepsAwayFromAStrokeButNotInItsOlderForm(params string[] switches) => Rig.Run(() =>
    {
        var level = TestBench.Open(3).TornDown();
        level.Fetch();
        var finger = level.TakeTool();
        Rig.Seconds(0.3);
        Assert.True(level.Hands.scrubMode);
        level.Hints.TutorialBenchHint(out _);
        finger.LetGo();
        Rig.Seconds(1);
        Assert.Equal(switches.Length > 0, level.Hints.TutorialBenchHint(out _) != null);
        Rig.Seconds(2.1);
        Assert.NotNull(level.Hints.TutorialBenchHint(out _));
    }, switches);

    /// <summary>The bells' other side is dirtier than the one that shows.</summary>
    [Fact]
    public void APupilTurnsAPartOverOnlyOnceTheSideThatShowsIsClean() => Rig.Run(() =>
    {
        var level = MatBench.Open("yellowphone", 475, 844).TornDown();
        _ = level.Moves.Remove(level.byId["base"]);
        Rig.Until(() => level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        Rig.Seconds(0.5);
        Assert.Equal("drag", Asked());
        var hand = level.TakeTool();
        // Sweeps from edge to edge, each row 0.1 higher, and starts again at the bottom after 20
        // rows: row 5 aims at (1.2, -0.5), row 20 at (-1.2, -1). It ends when no dirt is left on
        // the side in view.
        for (int row = 0; !level.Cleaning.InView.NothingHere; row++)
            hand.Sweep(level.OnPart(row % 2 == 0 ? -1.2f : 1.2f, row % 20 / 10f - 1), 12);
        hand.LetGo();
        // Longer than the quiet time that the bench hint keeps after a stroke; asked sooner, it
        // might give nothing.
        Rig.Seconds(3.2);
        Assert.Equal("doubletap", Asked());

        string? Asked() => level.Hints.TutorialBenchHint(out _)?.gesture;
    });

    [Fact]
    public void AToolCountsAsLearntAfterAMomentOfScrubbing() => Rig.Run(() =>
    {
        Shop.ByHand().StartLevel(3);
        var level = Shop.Flow.Level!.TornDown();
        level.Fetch();
        level.TakeTool();
        // The tool has to be in use for somewhere between 0.3 and 0.5 seconds before the tip is
        // saved as learnt.
        Rig.Seconds(0.3);
        Assert.False(Save.Tip("mendry.toolTaught.brush"));
        Rig.Seconds(0.2);
        Assert.True(Save.Tip("mendry.toolTaught.brush"));
    });

    [Fact]
    public void TheLineOfTheFirstStickerStaysInItsPlaceUntilItGoes() => Rig.Run(() =>
    {
        var level = StyleBench.Open(StyleBench.StickerJob);
        Rig.Until(() => Pointer.Pointing);
        Assert.Equal("DRAG a sticker onto it", Line(level));
        // Collects the places where the line was seen, from the first sight through carrying and
        // letting go. A single entry at the end means that it never shifted while it was on show.
        var places = new HashSet<Vector2> { level.hud.headline.Area.Min };
        var hand = StyleBench.Carry(0, level.StickerSpot(level.OnStylePart(0, 0.4f)));
        Watch();
        hand.Release();
        Watch();
        Assert.Equal((1, null), (level.Styling.Sticking.PlacedStickers, Line(level)));
        Assert.Single(places);

        void Watch()
        {
            for (int frame = 0; frame < 90; frame++, Rig.Frames())
            {
                if (Line(level) != null)
                    places.Add(level.hud.headline.Area.Min);
            }
        }
    });

    [Theory]
    [InlineData(StyleBench.PaintJob, false, "CLICK a colour|DRAG the brush up to paint")]
    [InlineData(StyleBench.StickerJob, false, "DRAG a sticker onto it")]
    [InlineData(StyleBench.StickerJob, true, "DRAG a sticker onto it")]
    public void TheStyleTipsWorkAndDoNotReturnOnceLearnt(int job, bool mouse, string tips) => Rig.Run(() =>
    {
        var level = Pupil.Launch(job, mouse).ToStyleStep();
        var (pupil, met) = (new Pupil(level, mouse), new List<string?>());
        // Ends when the hand stays away, or after four tips if it keeps returning. The tips are
        // compared in their order, so the colour has to come before the brush.
        for (; Pointer.Pointing && met.Count < 4; Rig.Seconds(1))
        {
            met.Add(Line(level));
            AssertClearAndOnStage(level);
            pupil.Follow();
        }
        Assert.Equal(tips, string.Join("|", met));
        Assert.True(level.Styling.Sticking.PlacedStickers > 0 || level.Styling.stylePart!.style.coat!.Coverage() > 0);

        // The same job is started again. What was learnt in the first run must keep the hand away,
        // even after a colour is picked, the step that led on to the brush's tip before.
        Shop.Flow.StartLevel(job);
        level = Shop.Flow.Level!.ToStyleStep();
        Assert.False(Pointer.Pointing);
        level.Styling.PickColor(0);
        Rig.Seconds(1.5);
        Assert.False(Pointer.Pointing);
    });

    [Fact]
    public void TheHandWaitsWhileThePartItPointsAtMovesAside() => Rig.Run(() =>
    {
        Shop.ByHand().StartLevel(0);
        var level = Shop.Flow.Level!.TornDown();
        level.Mended();
        Rig.Until(() => Pointer.Pointing, seconds: 10);
        var board = level.byId["board"];
        var lay = Pointer.Target;
        Assert.Equal(board, level.Picking.PickPart(lay));

        // Turning the board over makes it busy, so the hand has to leave within two frames. It may
        // come back when the board lies still, and must then point at where the board is now.
        _ = level.Moves.FlipOnMat(board);
        Rig.Frames(2);
        Assert.Equal((true, false), (board.busy, Pointer.Pointing));
        Rig.Until(() => Pointer.Pointing, seconds: 10);
        Assert.Equal((false, board), (board.busy, level.Picking.PickPart(Pointer.Target)));
    });
}
