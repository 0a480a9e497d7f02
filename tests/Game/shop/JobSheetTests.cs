/*
 * Checks the job sheet: which rows it reads from a level, what brings its paper out or sends it
 * back, and how its pictures and its return question behave. Each test body runs inside Rig.Run,
 * and most get their bench and sheet from Start, which makes the sheet's Tick the bench's frame
 * callback. The tests then act through Screens as a player would, let frames or seconds pass
 * through Rig, and compare the sheet's own state with where the paper lies on the screen.
 */
namespace GameTests;

public class JobSheetTests
{
    const string Layer = "Job Sheet";

    /// <summary>
    /// Enabled is static, so it is set on every call and a test cannot inherit the choice of the
    /// one before. Tick has to be hooked up before the frames run, since those frames are what lay
    /// the sheet out for the first look at it.
    /// </summary>
    static (BenchGame Bench, JobSheet Sheet) Start(int job, bool enabled = true)
    {
        JobSheet.Enabled = enabled;
        var bench = Screens.Bench(job);
        var sheet = new JobSheet(bench);
        bench.onFrame = sheet.Tick;
        sheet.SetJob(job);
        Rig.Frames();
        return (bench, sheet);
    }

    /// <summary>How much of the paper hangs out.</summary>
    static float Showing => Screens.BoxOf(Layer, "paper").YMax - Screens.BoxOf(Layer, "clip").Y;

    static Vector2 OnTicket => Screens.BoxOf("HUD", "step").Centre;

    [Fact]
    public void TheRowsFollowTheJobAndTurnRoundForTheRebuild() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var whole = JobSheet.Read(level);
        var order = JobSheet.RemovalOrder(level);
        // A part may only come off once everything in its "after" list is off, so those ids must
        // stand earlier in the order.
        Assert.All(order, part => Assert.All(part.def.after ?? [], id => Assert.True(order.IndexOf(level.byId[id]) < order.IndexOf(part))));
        Assert.Equal(order.Where(part => !part.screw), whole.parts.Select(row => row.part));
        // Screws get no row of their own; they are counted on the rows of other parts, and the sum
        // shows that none is lost or counted twice.
        Assert.Equal(("apart", level.parts.Count(part => part.screw)), (whole.phase, whole.parts.Sum(row => row.screws)));

        var apart = JobSheet.Read(level.TornDown());
        Assert.Equal(("fix", true), (apart.phase, apart.tasks[0].done));
        Assert.Equal("broken", apart.parts.Single(row => row.part.Id == "board").issue);
        Assert.NotEqual(JobSheet.Key(whole), JobSheet.Key(apart));

        // TornDown changed the level itself, so clearing the faults here is enough to move the
        // same level from "fix" to "build".
        level.parts.ForEach(part => (part.broken, part.dirtClean) = (false, true));
        var build = JobSheet.Read(level);
        Assert.Equal(whole.parts.Select(row => row.part).Reverse(), build.parts.Select(row => row.part));
        // The row still says what was wrong with the board although its broken flag is now off.
        Assert.Equal(("build", "broken"), (build.phase, build.parts.Single(row => row.part.Id == "board").@fixed));
        // Single also proves that just one row is marked Next.
        Assert.True(level.Queries.PartCanInstall(build.parts.Single(row => row.state == JobSheet.PartState.Next).part));
        Assert.Equal("||en", JobSheet.Key(JobSheet.Read(null)));
    });

    [Theory]
    [InlineData(3, false, false)]
    [InlineData(2, true, false)]
    [InlineData(3, true, true)]
    public void ATapOnTheTicketOpensItOnlyWithItsSwitchOnAndFromTheFourthJob(int job, bool enabled, bool opens) => Rig.Run(() =>
    {
        // Jobs count from zero, so 3 is the fourth job and 2 is one too early.
        var sheet = Start(job, enabled).Sheet;
        Screens.Click(OnTicket);
        Rig.Seconds(0.5);
        Assert.Equal((opens, opens, opens), (sheet.IsOpen, Save.Tip("mendry.sheetTaught"), Showing > 100));
        // A click beside the sheet closes it; in the rows where it never opened, this checks that
        // the click does not open it.
        Screens.Click(new Vector2(20, 700));
        Assert.False(sheet.IsOpen);
    });

    /// <param name="strays">How far the mouse wanders while it holds the button.</param>
    [Theory]
    [InlineData(0, 2), InlineData(12, 1), InlineData(12, 2)]
    public void AnUnsteadyOrDoubleClickOnTheTicketOpensIt(float strays, int clicks) => Rig.Run(() =>
    {
        var sheet = Start(3).Sheet;
        for (int click = 0; click < clicks; click++)
        {
            // The mouse goes down, strays up to 12 units within one frame and comes up. That must
            // still count as a click, and a second one 0.3 seconds later must not shut the sheet
            // again.
            Screens.Drag(OnTicket, strays, frames: 1);
            Rig.Seconds(0.3);
        }
        Assert.True(sheet.IsOpen);
    });

    [Theory]
    [InlineData(false, 0.1f, false)]
    [InlineData(false, 0.25f, true)]
    [InlineData(true, -0.1f, true)]
    [InlineData(true, -0.25f, false)]
    public void AFifthOfThePaperDecidesADrag(bool open, float share, bool endsOpen) => Rig.Run(() =>
    {
        var sheet = Start(3).Sheet;
        // The sheet is opened first only to measure the paper, and then put into the state the row
        // asks for.
        sheet.SetOpen(true);
        float height = Screens.BoxOf(Layer, "paper").Height;
        sheet.SetOpen(open);
        Rig.Seconds(0.5);
        // With a paper 400 high the limit is 80: a pull of 0.25 is 100 and opens it, one of 0.1 is
        // 40 and lets it fall back. Negative shares push an open paper up from a heading inside
        // it.
        Screens.Drag(open ? Screens.BoxOf(Layer, "st build").Centre : OnTicket, share * height);
        Rig.Seconds(0.5);
        Assert.Equal((endsOpen, endsOpen), (sheet.IsOpen, Showing > 0));
    });

    [Fact]
    public void ALongListScrollsByDragAndWheelWithoutClosingTheSheet() => Rig.Run(() =>
    {
        JobSheet.Enabled = true;
        var bench = Look.ScreenStates.Boot("en", withDesk: false);
        var sheet = new JobSheet(bench);
        bench.onFrame = sheet.Tick;
        bench.StartJob(3);
        sheet.SetOpen(true);
        Rig.Seconds(0.5);
        Screens.Drag(sheet.ListStageRect!.Value.Centre, -30);
        Rig.Seconds(2);
        float glided = sheet.ScrollNow;
        // The finger moved only 30, so the rest of the way is the glide after the release.
        Assert.InRange(glided, 80, 105);
        Input.ReportWheel(1);
        Screens.Click(sheet.ListStageRect.Value.Centre);
        // One wheel notch goes back 90 and stops at the top: 100 would become 10, and 85 would
        // become 0.
        Assert.Equal((true, MathF.Max(0, glided - 90)), (sheet.IsOpen, sheet.ScrollNow));
    });

    [Fact]
    public void TheSheetShowsTheCustomerWhosePicturesGoByTheirOwnIdAndItsHeadIsClearOfTheTicket() => Rig.Run(() =>
    {
        var (bench, sheet) = Start(3);
        (JobInfo.At(3)!.who, JobInfo.At(3)!.cast) = ("walter", null);
        // Start has already set this job with its former customer, so it is set again for the
        // changed record to be read.
        sheet.SetJob(3);
        sheet.SetOpen(true);
        Rig.Seconds(0.6);
        Assert.NotNull(Screens.Find("Job Sheet", "pic")?.Get<Picture>()!.Texture);
        Assert.InRange(Screens.BoxOf("Job Sheet", "st apart").Y - bench.Hud.TicketBottom, 16, 24);
    });

    [Fact]
    public void ACustomersFaceIsTheFirstPoseThatHasAPicture() => Rig.Run(() =>
    {
        Directory.CreateDirectory(Files.InData("Counter/Tex/cast/nobody"));
        File.WriteAllBytes(Files.InData("Counter/Tex/cast/nobody/calm.png"), new Texture(4, 4).EncodePng());
        File.WriteAllText(Files.InData("Counter/cast.json"), """
            {cast: {nobody: {face: 80, expr: {neutral: ['calm', 'other']}, poses: {glad: {}, calm: {w: 300, h: 500, face: [150, 90], dx: 4}}}}}
            """);
        Resources.Folders = [Files.DataFolder];
        var face = CastFace.Of("nobody", "glad")!;
        // "glad" is a known pose without a picture file, so the neutral list is tried and its
        // "calm" has one. The face is at 150 plus the pose's dx of 4, which makes 154.
        Assert.Equal((new Vector2(300, 500), new Vector2(154, 90), 80), (face.Size, face.Face, face.FaceSize));
        Assert.Null(CastFace.Of("stranger", "neutral"));
    });

    [Theory]
    [InlineData(3, "www", true)]
    [InlineData(3, "wwrw", false)]
    [InlineData(3, "ww.w", false)]
    [InlineData(5, "www", false)]
    public void ThreeWrongMovesInARowNudgeInTheFirstJobs(int job, string moves, bool nudges) => Rig.Run(() =>
    {
        var sheet = Start(job).Sheet;
        foreach (char move in moves)
        {
            // A dot is 21 idle seconds, after which earlier mistakes no longer count. A right move
            // clears them too, so "wwrw" ends with one in a row and not three.
            if (move == '.')
                sheet.Tick(21);
            else
                sheet.Misstep(wrong: move == 'w', can: true);
        }
        Rig.Seconds(1.5);
        Assert.Equal((nudges, nudges), (sheet.Nudging, Showing > 70));
        Rig.Seconds(1.5);
        // Where a nudge has been given, one more wrong move must not bring another; in the fifth
        // job and later a fourth mistake does nothing either.
        sheet.Misstep(wrong: job > 3 || nudges, can: true);
        Assert.Equal((false, false), (sheet.Nudging, Showing > 0));
    });

    [Fact]
    public void ItPeeksAtAFinishedStepAndBobsForAPlayerWhoIsStuck() => Rig.Run(() =>
    {
        var sheet = Start(5).Sheet;
        sheet.Peek(5);
        sheet.Peek(3);
        Rig.Seconds(1);
        Assert.Equal(["Rebuild"], Screens.Words(Screens.Find(Layer, "body")));
        Assert.Equal(87, Showing, 0.1f);
        Rig.Seconds(22.5);
        // Below zero the paper ends before the clip begins, so nothing of it can be seen.
        Assert.True(Showing < 0);
        // The bob comes about 24 seconds after the peek, and 30 seconds later the paper must be
        // away again.
        Rig.Until(() => Showing > 39, seconds: 1);
        Rig.Seconds(30);
        Assert.True(Showing < 0);
    });

    [Fact]
    public void APartsPictureIsDrawnAndOneThatComesOutEmptyGetsATokenAndFourTries() => Rig.Run(475, 844, () =>
    {
        var (bench, sheet) = Start(3);
        Part lid = bench.Level!.byId["lid"], board = bench.Level.byId["board"];
        Rig.Picture();
        var sun = Shader.Globals.GetVector("_LookSunColor");
        var picture = sheet.IconNow(lid);
        Assert.Equal((1, 0, 0), (picture.GetPixel(72, 72).A, picture.GetPixel(1, 1).A, Rig.CountLogged("[sheet]")));
        // Drawing a part's picture must leave the scene's sun colour as it was.
        Assert.Equal(sun, Shader.Globals.GetVector("_LookSunColor"));

        // With its renderers off the board draws nothing, which forces the empty case.
        board.obj.AllUnder<MeshRenderer>().ForEach(renderer => renderer.ForcedOff = true);
        for (int i = 0; i < 20; i++)
        {
            Assert.Equal(1, sheet.IconNow(board).GetPixel(72, 72).A);
            sheet.Tick(0.5f);
        }
        // Ten seconds of asking log four failures and no more, while each call still returns a
        // token that is opaque in the middle.
        Assert.Equal(4, Rig.CountLogged("came out empty"));
        sheet.SetJob(4);
        // A new job drops the pictures of the last one and destroys their textures, so both halves
        // must be false.
        Assert.False(sheet.IconMade(lid) || picture.Alive);
    });

    [Theory]
    [InlineData(0, 0, 0, 5, 1)]
    [InlineData(15, 20, 20, 6, 1)]
    [InlineData(15, 20, 5, 6, 0)]
    [InlineData(15, 5, 5, 5, 0)]
    public void AJobIsReturnedOnlyWhileTheFineCanBePaid(int penalty, int cash, int cashAtYes, int texts, int returns) => Rig.Run(() =>
    {
        var sheet = Start(0, enabled: false).Sheet;
        int returned = 0, till = cash;
        (sheet.returnInfo, sheet.onReturn) = (() => (penalty, till, true), () => returned++);
        sheet.AskReturn();
        // The question about returning is already up, so this one must not take its place;
        // otherwise "yes" would not count as a return.
        sheet.AskRestart(null);
        Screens.Settle();
        Screens.Click("Ask", "t");
        Assert.Equal(texts, Screens.Words(Screens.Layer("Ask")!.root).Length);
        // The cash changes while the question is open. In the third row it falls from 20 to 5
        // against a fine of 15, so "yes" has to look at it again and refuse.
        till = cashAtYes;
        Screens.Click("Ask", cash < penalty ? "no" : "yes");
        Assert.Equal((returns, false, null), (returned, sheet.Asking, Screens.Layer("Ask")));
    });
}
