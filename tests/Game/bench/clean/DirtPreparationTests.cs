/*
 * Checks how the dirt of a job is planned, built and looked over: in slices or at one go, passed
 * on between unseen runs, and given up where a build throws. Some tests open a job with a small
 * plan written in the test, others call DirtPlan's functions with nodes and tasks made by hand.
 * Where the build itself is under test, OpenLater opens the job with its dirt still unbuilt, and
 * the test drives it on by StepDirt, FinishDirt or asking for a layer. Several results are read
 * from the log, so a changed log text breaks tests here.
 */
using Newtonsoft.Json.Linq;

namespace GameTests;

public class DirtPreparationTests
{
    /// <summary>
    /// The order matters: tests rely on the board being task 0 and on its layer coming before the
    /// lid's.
    /// </summary>
    const string TwoDirty = "exact: true, tasks: [{part: 'board', tool: 'sponge'}, {part: 'lid', tool: 'scraper'}]";

    /// <summary>
    /// Call it inside Rig.Run. The job is index 2, which the log counts from one as job 3.
    /// </summary>
    static Level OpenLater(Action<DeviceData>? edit = null, string plan = TwoDirty)
    {
        // Must be set before the job opens, or there would be no unbuilt dirt left to step
        // through.
        DirtPreparation.DirtLater = true;
        return TestBench.Open(2, edit, plan);
    }

    [Fact]
    public void DirtIsBuiltInSlicesAndWhoeverWaitsIsTold() => Rig.Run(() =>
    {
        var cleaning = OpenLater().Cleaning;
        // Taken before any step, so that the same task can be watched from waiting to completed.
        var done = cleaning.Preparation.DirtDone();
        cleaning.Preparation.StepDirt(0);
        Rig.Frames(5);
        // A step of 0 builds nothing, however many frames pass, and a second caller gets the very
        // same task to wait for.
        Assert.True(cleaning.dirts.Count == 0 && !done.IsCompleted && done == cleaning.Preparation.DirtDone());

        Rig.UntilWorkersDo(() =>
        {
            cleaning.Preparation.StepDirt(4);
            return done.IsCompleted;
        });
        // The sponge stands for grime and the scraper for glue, in the order of the plan.
        Assert.Equal([DirtLook.Grime, DirtLook.Glue], cleaning.dirts.Values.Select(layer => layer.look));
        Assert.Equal(1, Rig.CountLogged("[perf] job 3 dirt: 2 parts in"));
    });

    [Fact]
    public void WhatWasCleanedBeforeIsLeftOutAndAskingForALayerFinishesTheRest() => Rig.Run(() =>
    {
        var level = OpenLater();
        level.Cleaning.SkipCleanDirt(JObject.Parse("{parts: [{id: 'board', done: ['clean']}]}"));
        // No step has been made: asking for the lid's layer has to build what is still pending.
        Assert.NotNull(level.Cleaning.DirtOf(level.byId["lid"]));
        Assert.Equal(1, Rig.CountLogged("dirt: 1 parts (1 cleaned before, left out)"));
    });

    /// <summary>Runs that nobody sees hand the dirt of a job on to the next one. It must be the dirt that a player finds.</summary>
    [Fact]
    public void AJobThatComesAgainHasTheSameDirt()
    {
        var painted = Dirt(unseen: false);
        // Without this, four empty lists would pass for equal dirt.
        Assert.NotEmpty(painted);
        Assert.Equal(painted, Dirt(unseen: true));
        // The second unseen run can take over what the first one left. Story has wiped those
        // layers all over, so wipes that were passed on would show up here.
        Assert.Equal(painted, Dirt(unseen: true));
        // Another tool brings dirt of its own.
        Assert.NotEqual(painted, Dirt(unseen: true, tool: "scraper"));

        // Plays a whole run of the game and keeps only strings, which can be compared after the
        // run has ended.
        static List<string> Dirt(bool unseen, string? tool = null)
        {
            List<string> found = [];
            Rig.Run(new NoWindow { Unseen = unseen }, () => found.AddRange(CleanBench.Open(3, tool).Cleaning.dirts.Values.Select(Story)));
            return found;
        }

        // As it was painted, and after wipes all over it.
        static string Story(Dirt dirt)
        {
            string before = Measured(dirt);
            // One wipe in the middle of each cell of an 8 by 8 grid, ever stronger: i = 9 wipes at
            // (0.1875, 0.1875) with strength 0.14.
            for (int i = 0; i < 64; i++)
                dirt.Scrub(new Vector2(i % 8 + 0.5f, i / 8 + 0.5f) / 8, strength: i / 64f);
            return $"{dirt.Name} {dirt.look} {before} then {Measured(dirt)}";
        }

        static string Measured(Dirt dirt)
        {
            var texels = new Fingerprint();
            texels.Add<Vector4>(dirt.Texels);
            // The sum covers the texels themselves, the rest what is measured from them, so that a
            // stale measure on equal texels is noticed too.
            return $"{texels.Sum} {dirt.MeanLeft()} {dirt.ZoneWorst()} {dirt.LeftToward(Vector3.UnitY)} {string.Join(',', dirt.sides ?? [])}";
        }
    }

    [Fact]
    public void AJobThatEndsInTheMiddleOfItsPreparationLeavesNothingRunning() => Rig.Run(() =>
    {
        var level = OpenLater();
        // Starts the build without waiting for it, so that Dispose meets work under way.
        level.Cleaning.Preparation.StepDirt(1000);
        level.Dispose();
        Assert.False(level.Cleaning.Preparation.Pending);
    });

    [Fact]
    public void ALayerWhoseBuildThrowsCostsOnlyItself() => Rig.Run(() =>
    {
        var level = OpenLater();
        var (board, lid) = (level.byId["board"], level.byId["lid"]);
        // A null among the node names makes the build of the board, the first task, throw.
        level.plan!.tasks[0].nodes = [null!];
        Rig.ExpectLog("board: its dirt can't be built");
        level.Cleaning.Preparation.FinishDirt();
        Assert.Equal((false, true), (board.HasDirt, level.Cleaning.dirts.ContainsKey(lid)));
        // The board's failure is the one error; trouble with the lid would add a second.
        Assert.Single(Rig.Lines, line => line.Level == LogLevel.Error);
    });

    [Fact]
    public void AJobWhoseOnlyDirtLiesOnABrokenMeshStillEnds() => Rig.Run(() =>
    {
        // With the board no longer broken, the lid's dirt is the only work in this job.
        var level = OpenLater(record => record.Live("board")!.broken = false, "exact: true, tasks: [{part: 'lid', tool: 'brush'}]");
        var skin = level.byId["lid"].renderers[0];
        // The mesh is copied first, so that the damage stays off anything else that shows the same
        // mesh.
        skin.Mesh = skin.Mesh!.Copy();
        skin.Mesh.SetPositions(new Vector3[1]);
        Rig.ExpectLog("lid: its dirt can't be built");
        level.Cleaning.Preparation.FinishDirt();
        Assert.False(level.byId["lid"].HasDirt);
        // A layer that can't be built must not count as work left, or the job could never be
        // finished.
        Assert.Equal(Phase.Done, level.phase);
    });

    /// <summary>
    /// The lid has no task and no dirt of its own. Facing straight up (0, 1, 0) it takes the
    /// board's wire; leaning (0.5, 0.5, 0), or under an exact plan, it stays clean.
    /// </summary>
    [Theory]
    [InlineData(false, 1, "wire", "wire")]
    [InlineData(true, 1, null, null)]
    [InlineData(false, 0.5f, null, null)]
    public void APlainLidIsAsDirtyAsWhatItCovers(bool exact, float upward, string? tool, string? aged) => Rig.Run(() =>
    {
        var cleaning = TestBench.Open(2, record =>
        {
            record.Live("lid")!.dirt = null;
            record.Part("lid").outDir = [1 - upward, upward, 0];
        }, $"exact: {(exact ? "true" : "false")}, tasks: [{{part: 'board', tool: 'wire'}}, {{part: 'gone', tool: 'air'}}]").Cleaning;
        var lid = cleaning.dirts.Keys.FirstOrDefault(part => part.Id == "lid");
        Assert.Equal((tool, aged), (lid == null ? null : cleaning.ToolFor(lid), cleaning.OldLookTasks().GetValueOrDefault("lid")));
        Assert.Equal(1, Rig.CountLogged("board (board): tool \"wire\" means rust"));
        Assert.Equal(1, Rig.CountLogged("tools pack: no part \"gone\""));
    });

    /// <summary>
    /// With no names, index 0 takes the part's own mesh and index 5 the trim as well. A minus takes
    /// a mesh away, and the star brings in the pane, yet "damage 1" is chosen in no case.
    /// </summary>
    [Theory]
    [InlineData(0, "", "skin")]
    [InlineData(5, "", "skin trim")]
    [InlineData(5, "-skin", "trim")]
    [InlineData(5, "marked", "skin")]
    [InlineData(5, "trim", "")]
    [InlineData(0, "* -trim", "skin pane")]
    public void ThePlanChoosesTheDirtyMeshes(int index, string nodes, string chosen) => Rig.Run(() =>
    {
        var part = new Node("part");
        var model = Array.ConvertAll(["skin", "trim", "pane", "damage 1"], name =>
            new Node(name, part).Add(new MeshRenderer(Primitives.Cube, new Material(DeviceLook.Shader))));
        // Apart from its name, this is all that sets the pane apart from the trim.
        model[2].Material!.Set(LookIds.Surface, 1);
        var task = new LevelPlan.Task { nodes = [.. nodes.Split(' ', StringSplitOptions.RemoveEmptyEntries)] };
        // The first list holds the skin alone, the second the whole model.
        var meshes = DirtPlan.DirtMeshesFor(part, model[..1], model, task, index);
        Assert.Equal(chosen, string.Join(" ", meshes.Select(shown => shown.Node.Name)));
    });

    /// <summary>
    /// From index 4 to 5 a strength of 0.8 goes from 1.2 to 1.8. At index 5 a 2 becomes 2.4, but
    /// 2.6 is kept, not lowered. A planned strength of 3 replaces the file's 2; a planned 0 leaves
    /// the choice to the file.
    /// </summary>
    [Theory]
    [InlineData(0.8f, 0, 4, 1.2f)]
    [InlineData(0.8f, 0, 5, 1.8f)]
    [InlineData(2, 0, 5, 2.4f)]
    [InlineData(2.6f, 0, 5, 2.6f)]
    [InlineData(2, 3, 0, 3)]
    public void LaterJobsAreDirtier(float file, float planned, int index, float strength) =>
        Rig.Run(() => Assert.Equal(strength, DirtPlan.Strength(file, new LevelPlan.Task { strength = planned }, index), 0.001f));

    /// <summary>
    /// Order in the plan doesn't decide: "refinish mend" gives mend though refinish comes first.
    /// Refinish is taken only where nothing else is left.
    /// </summary>
    [Theory]
    [InlineData("mend brush", "brush")]
    [InlineData("refinish mend brush", "brush")]
    [InlineData("refinish mend", "mend")]
    [InlineData("refinish", "refinish")]
    public void AmongAPartsTasksTheOneThatCleansDescribesItsDirt(string tasks, string chosen) => Rig.Run(() =>
    {
        var plan = new LevelPlan.Entry();
        foreach (string name in tasks.Split(' '))
            plan.tasks.Add(new LevelPlan.Task { part = "lid", tool = name, game = name == "mend" ? "tape" : null });
        Assert.Equal(chosen, DirtPlan.DirtPlanTask(plan, new Part(new PartData { id = "lid" }, new Node("lid")))!.tool);
    });

    [Fact]
    public void ThePlanMakesPartsMatteAndHidesWhatGoesWithTheDirt() => Rig.Run(() =>
    {
        // Only the lid's entry takes effect: the others have a value of 0.01, no number, or one
        // colon too many. The lid's first task is a game, so cleanHides has to be found on its
        // second.
        var level = TestBench.Open(2, plan: "matte: ['lid:0.93', 'base:0.01', 'board:x', 'a:b:c'], "
            + "tasks: [{part: 'lid', game: 'tape'}, {part: 'lid', tool: 'brush', cleanHides: ['lid mesh']}]");
        var matte = level.parts.Where(part => part.renderers[0].Material!.Name.Contains(" (matte)"));
        Assert.Equal("lid", matte.Ids());
        // Puts the lid into its cleaned state without a single wipe, and that must hide the mesh
        // too.
        level.Cleaning.RecallClean(level.byId["lid"]);
        Assert.False(level.byId["lid"].renderers[0].Node.Active);
    });

    [Fact]
    public void TheAuditFindsAMeshThatTheDirtForgot() => Rig.Run(() =>
    {
        var level = TestBench.Open(2, plan: "exact: true, tasks: [{part: 'lid', tool: 'brush'}]");
        var (lid, audit) = (level.byId["lid"], level.Cleaning.Audit);
        // Even at a threshold of 0 the untouched lid has no finds, so what is found below comes
        // from the knob.
        Assert.Empty(audit.PatchyDirt(0));
        var knob = new Node("knob", lid.obj) { LocalPosition = new Vector3(0, 2, 0), LocalScale = new Vector3(3) };
        // Joins the renderers after the dirt was built, so no dirt was made for it.
        lid.renderers.Add(knob.Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.Hex(0xAB12CD)))));

        var find = Assert.Single(audit.PatchyDirt(0.03f));
        Assert.Equal(("lid", "knob", "#ab12cd"), (find.part, find.mesh, find.colour));
        Assert.InRange(find.share, 0.15f, 0.5f);
        // The audit must leave no collider behind on the mesh it examined.
        Assert.Null(knob.Get<MeshCollider>());
        Assert.Equal("lid", Assert.Single(audit.SharedTexelReport()).part);

        audit.PatchyMark([find]);
        // Marking twice must still give a single mark.
        audit.PatchyMark([find]);
        var mark = Assert.Single(knob.Children).Get<MeshRenderer>()!;
        Assert.Equal((Primitives.Cube, new Colour(1, 0.1f, 0.85f)), (mark.Mesh, mark.Material!.GetColour("_Color")));
        audit.PatchyUnmark();
        Assert.Empty(knob.Children);
    });

    [Fact]
    public void ABandOfLightCrossesTheMatOnceWhenAllIsFixed() => Rig.Run(() =>
    {
        // What is made new carries the light itself.
        Shine.RestoreFx = false;
        var level = TestBench.Open().TornDown();
        _ = level.Shortcuts.CheatSkipStep();
        Rig.Until(() => Twins() > 0);
        Rig.Until(() => Twins() == 0);
        // Ten frames more, to catch a band that would start a second time.
        Rig.Frames(10);
        Assert.Equal(0, Twins());

        int Twins() => level.root.Tree().Count(node => node.Name == "sweep twin");
    });

    [Fact]
    public void AToolRubsAPrintOutUnderItselfOnly() => Rig.Run(() =>
    {
        var lid = new Part(new PartData(), new Node("lid"));
        var print = new MountMark(lid, lid) { tex = new Texture(20, 20), a = new Vector3(2, 0, 0), b = new Vector3(0, 0, 4) };
        print.tex.Edit().Fill(255);
        print.Wipe(new Vector3(0.55f, 3, 3.1f), radius: 0.6f);
        // Reads the alpha bytes, four bytes to a texel and 20 texels to a row. Texel (5, 15) has
        // its middle at x 0.55, z 3.1, right under the tool, and goes to 0. (10, 15) is 0.5 away,
        // inside the radius of 0.6, and fades to 159. (12, 15) at 0.7 and (5, 11) at 0.8 keep 255.
        // The tool's height of 3 plays no part.
        byte[] alphas = [.. new[] { (5, 15), (10, 15), (12, 15), (5, 11) }.Select(at => print.px![4 * (at.Item2 * 20 + at.Item1) + 3])];
        Assert.Equal([0, 159, 255, 255], alphas);
    });
}
