/*
 * Checks the lock game on its whole table of boards and on each kind of lock: phone, keypad, door
 * lock, suitcase and safe. The table tests compare the mix, the order and the faults that
 * `VerifyBoards` finds. The play tests ask the game for `NextStroke` or give their own touches
 * through `Hands`, then compare the lock's state with the messages and sounds so far. Two wheel
 * tests go through the real view and input instead, because frames and mouse events matter there.
 * An empty `Said` means that the lock found nothing to object to.
 */
using Velmora.MiniGames.Manifold;
using static Velmora.MiniGames.Manifold.ManifoldGame;

namespace MiniGameTests.Manifold;

public class ManifoldTests : PuzzleTrials<ManifoldGame>
{
    protected override int BoardCount => ManifoldGame.BoardCount;

    protected override int[] Samples => [12, 113, 115];

    /// <summary>
    /// The trials of the base class get the rules as one text, separated by commas.
    /// </summary>
    protected override string Rules => string.Join(',', RULES);

    [Fact]
    public void TheTableIsSoundAndHasItsMixOfLocks() => Rig.Run(() =>
    {
        Assert.Empty(VerifyBoards());
        // One line for each tier, in the order in which the tiers first appear in the table. The
        // counts come to 1 + 2 + 3 + 54 + 52 + 50 = 162 boards.
        string[] mix =
        [
            "Phone Jam 1",
            "Pad Look 1, Phone Call 1",
            "Lock Set 1, Phone Log 1, Vali Feel 1",
            "Lock Set 9, Pad Look 12, Phone Log 15, Safe Card 9, Vali Feel 9",
            "Pad Look 14, Phone Log 18, Safe Feel 9, Safe Feel mark 10, Safe Feel slow 1",
            "Pad Look 15, Phone Log 20, Safe Feel slow 15",
        ];
        // Sorts by character code, so that the order within a line does not depend on the
        // machine's language.
        Assert.Equal(mix, BOARDS.GroupBy(board => board.tier).Select(tier =>
            string.Join(", ", tier.CountBy(KindOf).Select(kind => $"{kind.Key} {kind.Value}").Order(StringComparer.Ordinal))));
        Assert.Equal([14, 19, 24, 26, 31, 36], BOARDS.NumbersOf(board => board.tier == 3 && board.keys.Length == 9));
        Assert.Equal([63, 67, 69, 73, 74, 78, 80, 84, 86, 89], BOARDS.NumbersOf(board => board.tier == 4 && board.stuck == 3));
        Assert.Equal([113, 116, 119, 122, 123, 126], BOARDS.NumbersOf(board => board.stuck == 4));
        Assert.Equal([13, 0, 7, 1, 10, 9, 12, 3, 4, 5, 14, 2, 11, 8, 15, 6], BOARDS.Numbered(115).order);
        Assert.Equal("MỚI · gọi thử · Gọi thử sau khi sửa", Describe(1));

        static string KindOf(Def board) => $"{board.dev} {board.kind}{(board.mark ? " mark" : "")}{(board.slow ? " slow" : "")}";
    });

    /// <summary>The code has two digits twice running.</summary>
    [Fact]
    public void ADoorCodeIsSetByAHandThatClicksEveryKeyTwice() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(10);
        // Goes on while the next stroke is a single point. The limit of 20 ends the loop if the
        // lock does not open.
        for (int keys = 0; keys < 20 && hands.Game.NextStroke() is [var key]; keys++)
            ClickTwice(hands, key);
        Assert.True(hands.Game.Won && hands.Said is []);
    });

    /// <summary>The admin code ends with the digit with which the new one begins.</summary>
    [Fact]
    public void TheSecondClickOnACodesLastKeyBeginsNoOther() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(28);
        hands.Tap(hands.Game.NextStroke()![0]);
        Type(hands, "44459");
        // Key 2 carries the digit 3, which ends the admin code and also begins the new one,
        // 303580. The second click must not be taken as that first digit, or the code typed next
        // would be out of step.
        ClickTwice(hands, hands.Game.KeyAt(2));
        Type(hands, "303580 303580");
        Assert.True(hands.Game.Won && hands.Said is []);
    });

    [Fact]
    public void ASuitcaseIsOpenedByAHandThatClicksEveryDigitTwice() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(5);
        for (int clicks = 0; clicks < 40 && hands.Game.NextStroke() is [var at, ..] stroke; clicks++)
            ClickTwice(hands, stroke is [_] ? at : at.Moved(0, ManifoldGame.RollPitch));
        Assert.True(hands.Game.Won);
    });

    [Fact]
    public void TheCheckNamesBadBoards() => Rig.Run(() =>
    {
        // `with` makes changed copies, so the table itself stays as it is. The closest numbers of
        // the safe, 17 and 30, are 13 apart. The last board below is board 3 under another number,
        // and the fault is laid to the later one.
        var log = BOARDS.Numbered(6) with { no = 1, lines = [([6, 0, 2], true), ([5, 0, 2], false), ([2, 7, 8], false)] };
        var safe = BOARDS.Numbered(7) with { no = 2, code = [57, 17, 30] };
        Assert.Equal(
            ["manifold 1: the log hasn't this one answer", "manifold 2: numbers too near", "manifold 4: the same as board 3"],
            VerifyBoards([log, safe, BOARDS.Numbered(3), BOARDS.Numbered(3) with { no = 4 }]));
    });

    [Fact]
    public void EveryBoardIsOpenedWithoutASlipByItsDemoAndByTouches() => Rig.Run(() =>
    {
        foreach (var board in BOARDS)
        {
            var hands = new Hands<ManifoldGame>(board.no);
            // First solves by touches, then calls the demo on the lock that is already open, which
            // must still succeed and leave nothing running.
            Assert.True(hands.Solve() && hands.Game.PlaySolution() && !hands.Game.Busy, $"board {board.no}");
            Assert.Empty(hands.Said);
        }
    });

    [Theory]
    [InlineData(20)]
    [InlineData(144)]
    public void EveryDemoOpensItsLockWhileTheClockRuns(int rate) => Rig.Run(() =>
    {
        foreach (var board in BOARDS)
        {
            var hands = new Hands<ManifoldGame>(board.no);
            // `DemoStart` gives the length in seconds, and `Demo` gets the share of it that has
            // passed. Each turn waits one frame, so the rates try both coarse and fine steps.
            for (float length = hands.Game.DemoStart(); hands.Seconds < length; hands.Wait(1.0 / rate, rate))
                hands.Game.Demo((float)hands.Seconds / length);
            Assert.True(hands.Game.Won && hands.Said is [], $"board {board.no}");
        }
    });

    [Theory]
    [InlineData(2)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(7)]
    [InlineData(11)]
    public void NoKindOfLockAllocatesInASteadyFrame(int board) => Rig.Run(() => AssertSteadyFrames(board, job: 7));

    [Theory]
    [InlineData(2)]
    [InlineData(10)]
    [InlineData(9)]
    [InlineData(7)]
    [InlineData(11)]
    public void NoFumblingLeavesALockThatCannotBeOpened(int board) => Rig.Run(() =>
    {
        for (int seed = 0; seed < 20; seed++)
        {
            // A fixed seed makes a failing run repeatable. The draws share one `Random`, so
            // changing their order changes all later touches.
            var (hands, random) = (new Hands<ManifoldGame>(board), new Random(seed));
            var device = hands.Game.DevBox;
            for (int touch = 0; touch < 30; touch++, hands.Wait(random.NextDouble()))
                hands.Drag(random.Next(3) == 0 && hands.Game.NextStroke() is { } right ? right : [Any(), Any(), Any()]);
            Assert.True(hands.Solve(), $"seed {seed}");

            Pt Any() => new(device.x + device.w * random.NextSingle(), device.y + device.h * random.NextSingle());
        }
    });

    /// <summary>
    /// A number above the table is brought down to the last board, so 500 gives 162. Zero or less
    /// forces nothing and leaves the choice to job and tier.
    /// </summary>
    [Theory]
    [InlineData(500, 7, -1, 162)]
    [InlineData(0, 3, 4, 1)]
    [InlineData(-1, 2, -1, 3)]
    [InlineData(0, 14, -1, 5)]
    [InlineData(0, 10, -1, 70)]
    [InlineData(0, 52, 4, 114)]
    public void AJobFindsItsBoard(int forced, int job, int tier, int board) =>
        Rig.Run(() => Assert.Equal(board, new Hands<ManifoldGame>(forced, job: job, tier: tier).Game.BoardNo));

    /// <summary>
    /// The doors differ in size but share the centre (195, 408): for board 3, 56 + 278 / 2 = 195
    /// and 234.48 + 347.04 / 2 = 408.
    /// </summary>
    [Theory]
    [InlineData(3, "(56,234.48 278x347.04)")]
    [InlineData(115, "(43.24,200.28 303.52x415.44)")]
    [InlineData(4, "(27,199 336x418)")]
    public void TheDoorFitsItsLock(int board, string door) =>
        Rig.Run(() => Assert.Equal(door, $"{new Hands<ManifoldGame>(board).Game.Door}"));

    [Fact]
    public void AWrongKeyCostsOnePin() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(3);
        // Key 6 is wrong with no pin set, so it costs nothing. Keys 0 and 3 are right and set two
        // pins, and 0 again does nothing. The last 6 then takes one pin back and leaves 1 of 9.
        foreach (int key in (int[])[6, 0, 3, 0, 6])
            hands.Tap(hands.Game.KeyAt(key));
        Assert.Equal(["soft: Wrong number: find the smallest", "soft: Wrong number: 1 pin popped up"], hands.Said);
        Assert.Equal(["error", "tap", "beep", "tap", "beep", "error"], hands.Sounds);
        Assert.Equal("1/9 pins", hands.Game.BoardStatus);
        hands.Wait(1, rate: 5);
        Assert.Equal((1, 0), (MathF.Round(hands.Game.Pins[0], 2), MathF.Round(hands.Game.Pins[1], 2)));
    });

    [Fact]
    public void StuckHolesAreFreedSmallestFirstAndOnlyAtTheStop() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(1);
        var game = hands.Game;
        // In turn: a stuck hole that is not the smallest, one that is not stuck, the right one let
        // go too early, the right one in full, and the same once more, which changes nothing.
        foreach (var stroke in (Pt[][])[game.Dialling(7), game.Dialling(4), game.Dialling(3)[..2], game.Dialling(3), game.Dialling(3)])
        {
            hands.Drag(stroke);
            hands.Wait(1);
        }
        Assert.Equal(["soft: Free the smaller first", "soft: This one isn't stuck", "soft: Drag to the finger stop"], hands.Said);
        Assert.Equal("1/3 bolts open", game.BoardStatus);

        hands.Sounds.Clear();
        // The finger goes on past the stop, but the dial stays at 104.
        hands.Drag([.. game.Dialling(2), game.HoleAt(2, 150)]);
        Assert.Equal(104, game.theta);
        hands.Tap(game.DialC);
        hands.Wait(0.33);
        Assert.Equal(["snap", "tick", "tick", "tick", "tick"], hands.Sounds);
        // Hole 2 is not stuck, so turning it fully leaves `next` at 1.
        Assert.Equal((false, 1), (game.Busy, game.next));
    });

    [Theory]
    [InlineData(5, true)]
    [InlineData(6, false)]
    public void OnlyAStuckHoleOfALogGratesOnItsWay(int digit, bool grates) => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(6);
        hands.Drag(hands.Game.Dialling(digit));
        Assert.Equal(grates, hands.Sounds.Contains("tick"));
    });

    [Fact]
    public void WrongNumbersLockThePhoneForLongerEachTime() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(2);
        var game = hands.Game;
        // The wait grows by half a second each time and stays at 3.5. The message shows it rounded
        // to the even number at a half, so 2.5 reads 2 and 3.5 reads 4.
        foreach ((float seconds, int said) in (ReadOnlySpan<(float, int)>)[(2, 2), (2.5f, 2), (3, 3), (3.5f, 4), (3.5f, 4)])
        {
            hands.Said.Clear();
            for (int digit = 0; digit < 4; digit++)
            {
                hands.Wait(1);
                hands.Drag(game.Dialling(1));
            }
            Assert.Equal(seconds, game.lockT);
            hands.Tap(game.DispBox.Centre);
            Assert.Equal([$"soft: Wrong number · wait {said} s", "soft: Locked · wait"], hands.Said);
            Assert.Equal("4/4 digits", game.BoardStatus);
            hands.Wait(seconds);
            // The wrong number stays on the display while the phone is locked and is cleared when
            // the wait is over.
            Assert.Empty(game.typed);
        }
    });

    [Fact]
    public void APressOnAHoleEndsTheDialsRunBack() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(2);
        foreach (int digit in hands.Game.B.code)
        {
            hands.Drag(hands.Game.Dialling(digit));
            // Too short for the dial to run back, so each new drag begins while it is still
            // moving, and no digit may be lost.
            hands.Wait(0.05);
        }
        Assert.Equal((true, 0), (hands.Game.Won, hands.Said.Count));
    });

    [Fact]
    public void AKeypadTakesACodeAndItsDisplayErases() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>();
        var game = hands.Game;
        // Makes a keypad out of the door lock of board 4, whose code is 7941. The wrong 5 is
        // erased by a tap on the display, and 941 then completes the code.
        game.Start(BOARDS.Numbered(4) with { dev = Dev.Pad, kind = Kind.Call }, 7);
        Type(hands, "75");
        hands.Tap(game.DispBox.Centre);
        Assert.Equal([7], game.typed);
        Type(hands, "941");
        Assert.True(game.Won && game.PlaySolution());
    });

    [Fact]
    public void TheDoorLockPointsToItsLidAndNeverLosesAStep() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(4);
        // The second wrong admin code points to the lid. Once the lid has been tapped, a wrong
        // code gets the plain message again.
        Type(hands, "7941 7941");
        hands.Tap(hands.Game.CoverBox.Centre);
        // In turn: a wrong admin code, the right one, the admin code where the new code belongs,
        // the new code, and a repeat that does not match. None of the mistakes sends the lock back
        // a step.
        Type(hands, "7941 9379 9379 7941 7942");
        string[] said =
        [
            "Wrong admin code", "Admin code: see the battery lid", "Wrong admin code", "New code as on the ticket", "No match · type again",
        ];
        Assert.Equal(said.Select(text => $"soft: {text}"), hands.Said);
        Assert.Equal(("step 3/3", 2 / 3f), (hands.Game.BoardStatus, hands.Game.Progress()));

        Type(hands, "7941");
        // Keeps the last two sounds, from before the wait; the other three come during it.
        hands.Sounds.RemoveRange(0, hands.Sounds.Count - 2);
        hands.Wait(2);
        Assert.Equal(["beep", "switch", "beep", "snap", "lift"], hands.Sounds);
    });

    [Fact]
    public void AWheelClicksOnItsDigitAndRollsOnAndAWrongCodeLocksTheButton() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(5);
        var game = hands.Game;
        // From 5 past 8 to 9, and back onto 8.
        Pull(0, 4);
        Assert.Equal(9, game.wheel[0]);
        Pull(0, -1);
        Assert.Equal(["tick", "tick"], hands.Sounds);

        // The button locks after this wrong code, but the wheels still turn: 9 goes down 4 to 5,
        // and 2 goes down past 0 to 8.
        hands.Tap(game.ValiBtn.Centre);
        Pull(1, -4);
        Pull(2, -4);
        hands.Tap(game.ValiBtn.Centre);
        Assert.Equal(["soft: Wrong code · wait 2 s", "soft: Locked · wait"], hands.Said);
        hands.Wait(2.1);
        Assert.Equal([8, 5, 8], game.wheel);
        // The right digits alone open nothing; the button has to be pressed once the wait is over.
        Assert.Equal((false, 0), (game.Won, game.Pins[0]));
        hands.Tap(game.ValiBtn.Centre);
        Assert.True(game.Won);

        void Pull(int wheel, int digits) =>
            hands.Drag(game.WheelBox(wheel).Centre, game.WheelBox(wheel).Centre.Moved(0, -ManifoldGame.RollPitch * digits));
    });

    /// <summary>In slow frames a whole drag is seen at once, and the mouse has gone on by the time that its release is.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(8)]
    public void AWheelStandsOnTheDigitThatWasDraggedIntoItsWindow(int movesInAFrame) => Rig.Run(() =>
    {
        MiniGames.Open(new MiniGameRequest { Game = "manifold", Job = 7, Board = 5, Done = _ => { } });
        var view = MiniGameView.Current!;
        var game = (ManifoldGame)view.Session.Game;
        Rig.Frames(3);
        var window = game.WheelBox(1).Centre;
        int moves = 0;
        for (int rows = -1; rows <= 1; rows++)
        {
            // Far from its right digit, 5.
            game.wheel[1] = 0;
            int digit = (rows + 10) % 10;
            // The digits are 34 apart, the higher ones below.
            float from = 50 * Math.Sign(rows), to = from - 34 * rows;
            Move(from);
            Input.ReportMouseButton(MouseButton.Left, true);
            for (int step = 1; step <= 6; step++)
                Move(from + (to - from) * step / 6);
            Input.ReportMouseButton(MouseButton.Left, false);
            // This move is reported after the release but before the next frame, and must not roll
            // the wheel further.
            Move(to - 60);
            Rig.Frames(3);
            Assert.Equal((rows, digit), (rows, game.wheel[1]));
        }

        void Move(float down)
        {
            Input.ReportMouseMove(view.ScreenPointOfGame(window.Moved(0, down)));
            // A gesture makes 8 moves: one to the start, six while dragging, and one after the
            // release. With 8 to a frame, the game therefore first looks when the whole gesture is
            // over.
            if (++moves % movesInAFrame == 0)
                Rig.Frames();
        }
    });

    /// <summary>A click above or below the middle, and a notch of the mouse's wheel, are one digit.</summary>
    [Fact]
    public void AWheelIsClickedAndScrolledByOneDigit() => Rig.Run(() =>
    {
        MiniGames.Open(new MiniGameRequest { Game = "manifold", Job = 7, Board = 5, Done = _ => { } });
        var view = MiniGameView.Current!;
        var game = (ManifoldGame)view.Session.Game;
        Rig.Frames(3);
        int[] start = [5, 9, 2];
        Assert.Equal(start, game.wheel);
        // 34 is one row: below the middle is one digit more, above it one less, and the middle
        // itself changes nothing.
        foreach ((float down, int digit) in new[] { (34f, 6), (-34f, 5), (0f, 5), (-34f, 4) })
        {
            TouchScreen.Tap(view.ScreenPointOfGame(game.WheelBox(0).Centre.Moved(0, down)));
            Rig.Frames(3);
            Assert.Equal(digit, game.wheel[0]);
        }

        // The pointer has to be over the wheel that is to scroll.
        Input.ReportMouseMove(view.ScreenPointOfGame(game.WheelBox(2).Centre));
        // Half notches add up: the first 0.5 changes nothing and the second takes one digit off.
        // Three notches from 1 go past 0 to 8, and five back end at 3.
        foreach ((float notches, int digit) in new[] { (-1f, 3), (0.5f, 3), (0.5f, 2), (1f, 1), (3f, 8), (-5f, 3) })
        {
            Input.ReportWheel(notches);
            Rig.Frames(2);
            Assert.Equal(digit, game.wheel[2]);
        }
    });

    /// <summary>
    /// The clicks are 0.2 seconds apart, as in a double click, and the longer wait afterwards sets
    /// them apart from the next one.
    /// </summary>
    static void ClickTwice(Hands<ManifoldGame> hands, Pt at)
    {
        hands.Tap(at);
        hands.Wait(0.2);
        hands.Tap(at);
        hands.Wait(0.5);
    }

    /// <summary>
    /// Spaces separate codes, and there is a pause of 0.4 seconds before each code.
    /// </summary>
    static void Type(Hands<ManifoldGame> hands, string digits)
    {
        foreach (string code in digits.Split(' '))
        {
            hands.Wait(0.4);
            // The keys run from 1 to 9 and end with 0, so digit 1 is key 0 and digit 0 is key 9.
            foreach (char digit in code)
                hands.Tap(hands.Game.KeyAt((digit - '0' + 9) % 10));
        }
    }
}
