namespace GameTests;

/// <summary>What is left of the dirt glows. Whoever sees some of it isn't sent to another side.</summary>
public class LastGlowTests
{
    /// <summary>Bells that are still dirty from below, and on a thin piece of a rim that shows from above, or not even there.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WordsTellOfAnotherSideOnlyWhereNothingGlows(bool rimIsDirty) => Rig.Run(new NoWindow(1280, 800), () =>
    {
        var task = FinishBench.TasksOf(1).Single(task => task.part == "bells");
        (task.face, task.view, task.faces) = (null, null, ["+y", "-y"]);
        task.nodes = ["*", "-bells.iron", "-bells.steel", "-bells.copper", "-bells.cream-plastic", "-yp-lead.cord"];
        var level = CleanBench.Open(job: 1);
        level.RepairBench.flipLessonDone = true;
        var part = level.Fetch("bells");
        var (layer, toPlayer) = (level.Cleaning.BenchDirt!, part.obj.DirectionToLocal(level.ToCamera(part.obj.Position)));
        var patches = layer.Measures.Zones.PreparePatches()!;
        foreach (int texel in Enumerable.Range(0, DirtMeasures.Count).Where(patches.LiesOnThePart))
        {
            var normal = patches.NormalOf(texel);
            bool isRim = Vector3.Dot(normal, toPlayer) is > 0.6f and < 0.75f && normal.X > 0.4f;
            if (Vector3.Dot(normal, toPlayer) > (rimIsDirty ? -0.8f : -0.5f) && !(isRim && rimIsDirty))
                layer.Wiping.Thin(texel, 1);
        }
        layer.AmountChanged();
        Rig.Seconds(DirtTips.SaysAfter + 1);
        Assert.True(level.Cleaning is { On: true, Glow.On: true });
        Assert.Equal(!rimIsDirty, level.hud.HeadlineShown);
    });

    /// <summary>
    /// A last smear under the telephone's base goes as the hand rubs off what it sees, but never before the eyes of whoever turns the part to find
    /// it.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhatLiesHiddenGoesUnderTheHandOrStaysToBeRubbed(bool rubs) => Rig.Run(new NoWindow(1280, 800), () =>
    {
        float most = rubs ? 0.0035f : 0.018f;
        var level = CleanBench.Open(job: 1);
        level.RepairBench.flipLessonDone = true;
        _ = level.RepairBench.ToBench(level.byId["base"]);
        Rig.Until(() => level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        var (part, layer) = (level.byId["base"], level.Cleaning.BenchDirt!);
        var toPlayer = part.obj.DirectionToLocal(level.ToCamera(part.obj.Position));
        var patches = layer.Measures.Zones.PreparePatches()!;
        var texels = Enumerable.Range(0, DirtMeasures.Count).Where(patches.LiesOnThePart)
            .OrderByDescending(texel => Vector3.Dot(patches.NormalOf(texel), toPlayer) > -0.8f)
            .ThenByDescending(texel => patches.PlaceOf(texel).Length());
        foreach (int[] next in texels.Chunk(8).TakeWhile(_ => layer.Amount() > most))
        {
            foreach (int texel in next)
                layer.Wiping.Thin(texel, 1);
            layer.AmountChanged();
        }
        float left = layer.Amount();
        if (rubs)
        {
            var hand = level.TakeTool();
            hand.Sweep(level.OnPart(0.3f, 0), 30);
            hand.LetGo();
        }
        Rig.Seconds(1);
        if (level.Cleaning.On)
            level.Cleaning.Turning.AutoTurnDirty();
        Rig.Seconds(2);
        Assert.Equal(!rubs, level.Cleaning.On);
        Assert.InRange(layer.Amount(), rubs ? 0 : 0.5f * left, rubs ? 0 : left);
    });

    /// <summary>It glows: nobody is sent round, a press on clean plastic rubs, and the magnifier shows the rest, also before the lesson on flipping.</summary>
    [Fact]
    public void AGlintOfTheRestIsHereAndTheMagnifierShowsAllOfIt() => Rig.Run(new NoWindow(1440, 900) { Unseen = true }, () =>
    {
        const int Little = 9;
        var level = OpenShellWithARestBelow();
        var (bench, cleaning) = (level.RepairBench.Bench(), level.Cleaning);
        while (Glints(level) > Little)
            bench.Rotation = Maths.AngleAxis(-1, level.world.cam.Node.Right) * bench.Rotation;
        Assert.InRange(Glints(level), 4, Little);
        Rig.Seconds(DirtTips.SaysAfter + 1);
        Assert.Equal((true, true, false, false), (cleaning.Turning.FlipLessonHolds, cleaning.Glow.On, cleaning.InView.NothingHere, level.hud.HeadlineShown));

        var (stood, hand) = (bench.Rotation, new Fingertip(mouse: true));
        hand.Press(level.world.ToScreen(level.OnPart(0.6f, -0.6f))).MoveNext();
        Rig.Frames();
        hand.Sweep(level.OnPart(0.3f, -0.6f), 12);
        Assert.Equal((true, stood), (level.Hands.Scrubbing, bench.Rotation));
        hand.LetGo();
        Rig.Seconds(1);

        level.Hints.ShowWork();
        Rig.Seconds(1);
        Assert.InRange(Glints(level), 5 * Little, int.MaxValue);
    });

    /// <summary>The hand that asks for it points at the middle of the part, which may be a hole.</summary>
    [Fact]
    public void ADoubleClickInAHoleOfThePartShowsTheRest() => Rig.Run(new NoWindow(1440, 900) { Unseen = true }, () =>
    {
        var level = OpenShellWithARestBelow();
        var bench = level.RepairBench.Bench();
        while (Glints(level) > 0)
            bench.Rotation = Maths.AngleAxis(-3, level.world.cam.Node.Right) * bench.Rotation;
        Rig.Seconds(0.5);
        Assert.True(level.Cleaning.InView.NothingHere);
        var hole = Enumerable.Range(0, 20).Select(step => level.OnPart(0, step / 20f)).First(at => level.Picking.PickPart(at) == null);
        SureHandsTests.DoubleClick(hole);
        Rig.Seconds(1);
        Assert.InRange(Glints(level), 40, int.MaxValue);
    });

    /// <summary>The telephone's shell, clean but for some of the wall below its dial.</summary>
    static Level OpenShellWithARestBelow()
    {
        const float Left = 0.08f;
        var level = CleanBench.Open(job: 1);
        var part = level.byId["shell"];
        _ = level.RepairBench.ToBench(part);
        Rig.Until(() => level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        var (layer, below) = (level.Cleaning.BenchDirt!, level.OnPart(0, 0.9f));
        var (patches, down) = (layer.Measures.Zones.PreparePatches()!, part.obj.DirectionToLocal(-level.world.cam.Node.Up));
        var farthestFirst = Enumerable.Range(0, DirtMeasures.Count).Where(patches.LiesOnThePart)
            .OrderBy(texel => Vector3.Dot(patches.NormalOf(texel), down) > 0.4f)
            .ThenByDescending(texel => Vector2.Distance(level.world.Project(part.obj.PointToWorld(patches.PlaceOf(texel))), below));
        foreach (int[] next in farthestFirst.Chunk(8).TakeWhile(_ => Cleaning.ShownLeft(layer) > Left))
        {
            foreach (int texel in next)
                layer.Wiping.Thin(texel, 1);
            layer.AmountChanged();
        }
        MouseTests.Move(Touches.BareMat);
        Rig.Seconds(0.5);
        return level;
    }

    /// <summary>At how many places of the stage, three units apart, a tool would meet dirt.</summary>
    static int Glints(Level level)
    {
        const float Apart = 3;
        var (outline, layer) = (level.StageRectOf(Level.WorldBounds(level.RepairBench.benchPart!)), level.Cleaning.BenchDirt!);
        return (from row in Enumerable.Range(0, (int)(outline.Height / Apart))
                from column in Enumerable.Range(0, (int)(outline.Width / Apart))
                select outline.Min + Apart * new Vector2(column, row)).Count(IsDirty);

        bool IsDirty(Vector2 at) => Cleaning.FirstOnLayer(level.world.Pick(at.X, at.Y), layer) is { } hit && layer.DirtAt(hit.Uv) > 2 * layer.Film;
    }
}
