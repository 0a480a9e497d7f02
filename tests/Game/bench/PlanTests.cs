/*
 * Checks what a level plan does to a device: which small parts stay in, who gets dirt, which
 * repairs there are and which rules they teach. Most tests write short plans as text and open the
 * test device with them; others go through the shipped plans and look for mistakes in the data. A
 * plan's lines are read leniently, so a bad one is left out and listed in Lines.Bad. Whether a
 * rule is new depends on the plans of earlier levels, so the level numbers and the order of the
 * plans matter.
 */
using Velmora.MiniGames;
using Velmora.MiniGames.Radio;
using Velmora.MiniGames.Rotate;
using Velmora.MiniGames.Tape;

namespace GameTests;

public class PlanTests
{
    /// <summary>
    /// A chip of 1 by 0.5 stays in, one of 2 by 1 comes out although it is thinner. The plan can
    /// turn both round with keep and loose, and a task on the chip also makes it a part to take
    /// out. The numbers are given as x, z, y, while the box below is built from x, y, z.
    /// </summary>
    [Theory]
    [InlineData(1, 0.5f, 0.2f, "", true)]
    [InlineData(1.5f, 0.5f, 0.5f, "", true)]
    [InlineData(2, 1, 0.1f, "", false)]
    [InlineData(2, 1, 0.1f, "keep: ['chip']", true)]
    [InlineData(1, 0.5f, 0.2f, "loose: ['chip']", false)]
    [InlineData(1, 0.5f, 0.2f, "tasks: [{part: 'chip', tool: 'brush'}]", false)]
    public void ASmallPartStaysInOnItsHost(float x, float z, float y, string plan, bool staysIn) => Rig.Run(() =>
    {
        var level = TestBench.Open(plan: plan, edit: record =>
        {
            record.radius = 10;
            record.parts.Add(BoxDevice.Part("chip", new(0, 0.7f, 0), new(x, y, z), Vector3.Up, "lid", "s1")
                .With(chip => chip.dirtNodes = ["pins"]));
            // The board waits for the chip, which will not come out on its own if it stays in.
            // That link would then point to nothing, so it has to be replaced.
            record.Part("board").after = ["chip"];
        });
        var board = level.byId["board"];
        Assert.Equal(!staysIn, level.byId.ContainsKey("chip"));
        if (!staysIn)
            return;
        // The board takes over what the chip waited for, and its dirt nodes too. The chip's
        // collider must lead to the board, or a tap on the chip would find no part.
        Assert.Equal(["lid", "s1"], board.def.after);
        Assert.Equal(["pins"], board.def.dirtNodes);
        Assert.Equal(board, level.colliderPart[board.obj.Find("chip/chip mesh")!.Get<MeshCollider>()!]);
        Rig.ExpectLog("[testbox] level plan: chip stays in, on board");
    });

    /// <summary>
    /// Without a word from the plan only the lid is dusty; exact takes that away as well. The tool
    /// decides the kind: a sponge leaves grime, a brush or air leaves dust. The brush on the screw
    /// s1 adds nothing, and a null task is skipped.
    /// </summary>
    [Theory]
    [InlineData("", "lid=dust")]
    [InlineData("exact: true", "")]
    [InlineData("exact: true, tasks: null", "")]
    [InlineData("exact: true, tasks: [{part: 'base', tool: 'sponge'}, {part: 's1', tool: 'brush'}, null]", "base=grime")]
    [InlineData("tasks: [{part: 'lid', tool: 'air'}, {part: 'board', tool: 'brush'}]", "board=dust lid=dust")]
    public void WithAPlanOnlyOuterPartsAndTasksHaveDirt(string plan, string dirt) => Rig.Run(() =>
    {
        // Gives the board grime in the record. No row keeps it, which shows that the plan rules
        // over the record.
        var level = TestBench.Open(plan: plan, edit: record => record.Live("board")!.dirt = "grime");
        Assert.Equal(dirt, string.Join(" ", level.parts.Where(part => part.HasDirt).Select(part => $"{part}={part.dirt}")));
        Assert.DoesNotContain(level.parts, part => part.broken || part.wasBroken);
    });

    [Fact]
    public void TasksBecomeRepairsAndAPuzzleTeachesItselfOnlyOnce() => Rig.Run(() =>
    {
        // The tape appears in level 1 and again here, the solder here and then only in level 9.
        // Later levels don't count, so the tape is met for the second time and the solder for the
        // first.
        TestBench.SetPlans(
            "{lv: 1, key: 'other', tasks: [{part: 'x', game: 'tape'}]}",
            """
            {lv: 3, key: 'testbox', role: 'ramp', tasks: [
              {part: 'board', game: 'tape', tier: 7, teach: true, puzzle: 2}, {part: 'lid', game: 'solder', tier: 3, puzzle: 5, board: 4, fault: 'loose'}]}
            """,
            "{lv: 9, key: 'later', tasks: [{part: 'x', game: 'solder'}]}");
        var level = TestBench.Open(2, record => record.game!.repairs[0].fault = "burnt");

        // The board's task names no fault, so it keeps "burnt" from the record. The lid had its
        // fault named by the plan.
        Assert.Equal([("board", 4, 0, "burnt", "Dán cách điện"), ("lid", 0, 1, "loose", "Hàn một nét")],
            level.data.game!.repairs.Select(repair => (repair.id, repair.tier, repair.slot, repair.fault!, repair.gameVi!)));
        var (tape, solder) = (level.RepairBench.RepairRequest(level.byId["board"]), level.RepairBench.RepairRequest(level.byId["lid"]));
        Assert.Equal(("tape", 4, 2, 2), (tape.Game, tape.Job, tape.Puzzle, tape.Meeting));
        Assert.Equal(("solder", 3, 0, 1, 4), (solder.Game, solder.Job, solder.Puzzle, solder.Meeting, solder.Board));
        Rig.ExpectLog("[mini] testbox/board: tape was met before, its teach flag is left out");
        Rig.ExpectLog("[testbox] level plan 3 (ramp): board=tape t7, lid=solder t3");
    });

    /// <summary>
    /// Tier 1 brings the diode, tier 2 the double, tier 3 both; noLesson or a fixed puzzle silences
    /// them. An earlier first meeting with the game uses up no rule, so both are still new after a
    /// single tier 1. With noTeach that meeting does count, and only the double is left. With two
    /// earlier tasks the second counts, and the diode is left.
    /// </summary>
    [Theory]
    [InlineData("", 0, "", null)]
    [InlineData("", 1, "", "diode")]
    [InlineData("", 2, "", "double")]
    [InlineData("", 3, "", "diode,double")]
    [InlineData("", 3, "noLesson: true", null)]
    [InlineData("", 3, "puzzle: 1", null)]
    [InlineData("{game: 'solder', tier: 1}", 3, "", "diode,double")]
    [InlineData("{game: 'solder', tier: 1, noTeach: true}", 3, "", "double")]
    [InlineData("{game: 'solder', tier: 1}, {game: 'solder', tier: 2}", 3, "", "diode")]
    public void ARepairTeachesTheRulesThatNoEarlierLevelShowed(string earlier, int tier, string more, string? lesson) => Rig.Run(() =>
    {
        // An empty extra leaves a comma before the closing brace, which the reader of the plans
        // accepts.
        TestBench.SetPlans(
            $"{{lv: 1, key: 'other', tasks: [{earlier}]}}",
            $"{{lv: 2, key: 'testbox', tasks: [{{part: 'board', game: 'solder', tier: {tier}, {more}}}]}}");
        Assert.Equal(lesson, TestBench.Open(1).RepairBench.NewRules("solder", "board"));
    });

    [Theory]
    [InlineData("easycube", "jump")]
    [InlineData("y2kdigicam", "pad")]
    public void TheTracesTeachingBoardUsesUpNoRule(string key, string? lesson) => Rig.Run(() =>
    {
        // Single fails if a shipped key is missing or stands in two plans.
        var plan = LevelPlan.All().Single(plan => plan.key == key);
        Assert.Equal(lesson, RepairBench.NewRules(plan, plan.lv, "traces", "board"));
    });

    [Fact]
    public void ANumberLockTeachesOnlyWhatAnEarlierOneDidNot() => Rig.Run(() =>
    {
        TestBench.SetPlans(
            "{lv: 1, key: 'other', tasks: [{game: 'manifold', board: 7}]}",
            "{lv: 2, key: 'testbox', tasks: [{part: 'board', game: 'manifold', board: 11}]}");
        // Only what board 11 has beyond the earlier board 7 is named. The earlier task stands in
        // another device's plan, so what was taught holds for the whole game.
        Assert.Equal("oldsafe", TestBench.Open(1).RepairBench.NewRules("manifold", "board"));
    });

    /// <summary>
    /// Gathers the bad lines of all plans with their keys, so a failure names each of them at once.
    /// </summary>
    [Fact]
    public void EveryLineOfOurPlansCanBeRead() => Rig.Run(() =>
        Assert.Empty(LevelPlan.All().SelectMany(plan => plan.Lines.Bad.Select(line => $"{plan.key}: {line}"))));

    [Fact]
    public void ALineThatCantBeReadIsLeftOutAndNamed()
    {
        // Each kind has at least one good line and one bad. The bad swings lack the third group or
        // have an axis of length zero, the joint "c:s3" lacks its second part, a hole can't be
        // scaled by -1, and the others have too few pieces. No level is needed to read them.
        var lines = new LevelPlan.Entry
        {
            swing = ["lid:1,0,0:90:0,0,1", "lid:1,0,0:90", "lid:0,0,0:90:0,0,1"],
            sameMat = ["a > b", "a"],
            chain = ["a-b:s1,s2", "b-c", "c:s3"],
            screwAt = ["s1:1,2,3", "s1:1,2"],
            holeScale = ["s1:2", "s1:-1"],
            paintSkip = ["1,2,3,4", "1,2,3"],
            needs = ["lid: s1, s2", "lid"],
        }.Lines;
        Assert.Equal((1, 1, 2, 1, 1, 1, 1), (lines.Swing.Length, lines.SameMat.Length, lines.ChainJoints.Length, lines.ScrewAt.Length,
            lines.HoleScales.Count, lines.PaintSkip.Length, lines.Needs.Length));
        // The bad lines come in a fixed order of kinds, not in the order written above: needs is
        // set last and reported first.
        Assert.Equal(["needs: \"lid\"", "sameMat: \"a\"", "swing: \"lid:1,0,0:90\"", "swing: \"lid:0,0,0:90:0,0,1\"", "chain: \"c:s3\"",
            "screwAt: \"s1:1,2\"", "holeScale: \"s1:-1\"", "paintSkip: \"1,2,3\""], lines.Bad);
        Assert.Equal((("a", "b"), "s1,s2"), (lines.SameMat[0], string.Join(',', lines.Needs[0].WaitsFor)));
    }

    [Fact]
    public void WhoeverMendsATunerLooksForStations() => Rig.Run(() =>
    {
        // Reads as a rule for radio tasks alone: the part is the tuner exactly when the device is
        // one of the radios. The first == is worked out before the second, so two truth values are
        // compared.
        foreach (var (key, task) in LevelPlan.All().SelectMany(plan => (plan.tasks ?? []).Select(task => (plan.key, task))))
            Assert.True(task.game != "radio" || task.part == "tuner" == RadioGame.RadioDevices.Contains(key!), $"{key}'s {task.part}");
    });

    /// <summary>A tier teaches what all its boards have. A job that may deal another rule first must name its board.</summary>
    [Fact]
    public void NoShippedJobDealsARuleThatNobodyTaught() => Rig.Run(() =>
    {
        // Grows from job to job in the order of the plans. What one job teaches is known to all
        // that follow.
        var taught = new HashSet<string>();
        foreach (var (job, task) in LevelPlan.All().SelectMany(plan => (plan.tasks ?? []).Select(task => (plan.lv, task))))
        {
            // The boards that may turn up: the named one if there is one, else all boards of the
            // tier for tape and rotate. Other games give none, so nothing is checked for them.
            IEnumerable<int> boards = task switch
            {
                { board: > 0 } => [task.board],
                { game: "tape" } => TapeGame.BoardsOfTier(task.tier),
                { game: "rotate" } => RotateGame.TierBoards(task.tier),
                _ => [],
            };
            // A job's own rules are added before its boards are checked, so it may teach and use a
            // rule at once. The game's name stands before each rule, as two games may use the same
            // word.
            taught.UnionWith(RepairBench.RulesOf(task).Select(rule => $"{task.game} {rule}"));
            var rules = MiniGames.Kinds.GetValueOrDefault(task.game ?? "")?.PlanRules;
            var dealt = boards.SelectMany(board => rules?.Invoke(task.tier, board) ?? []).Select(rule => $"{task.game} {rule}");
            Assert.True(dealt.All(taught.Contains), $"job {job}: {string.Join(", ", dealt.Except(taught))}");
        }
    });

    [Theory]
    [InlineData("")]
    [InlineData("needs: ['lid:s1,s2', 'board: lid', 'base:board']")]
    public void AnUnlinkHoldsOnlyWhileTheDeviceComesApart(string needs) => Rig.Run(() =>
    {
        // Takes the lid's wait for s2 away and makes s2 wait for s1. The line 'a:b:c' can't be
        // read and must do no harm. The second row gives the links as needs lines, and the unlink
        // has to work on those as well.
        var level = TestBench.Open(plan: $"unlink: ['lid:s2', 'a:b:c'], link: ['s2:s1'], tasks: [{{part: 'lid', tool: 'brush'}}], {needs}");
        Rig.Frames(2);
        Assert.Equal(["s1"], level.Queries.DebugNeeds["lid"]);
        Assert.Equal(["s1"], level.byId["s2"].def.after);
        level.TornDown();
        // Once the device lies apart the link is back, so going together the lid and both screws
        // are tied again.
        Assert.Equal(["s1", "s2"], level.Queries.DebugNeeds["lid"]);
    });
}
