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
            if (Vector3.Dot(normal, toPlayer) > -0.8f && !(isRim && rimIsDirty))
                layer.Wiping.Thin(texel, 1);
        }
        layer.AmountChanged();
        Rig.Seconds(DirtySides.SaysAfter + 1);
        Assert.True(level.Cleaning is { On: true, Turning.Glows: true });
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
        const float Most = 0.0035f;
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
        foreach (int[] next in texels.Chunk(8).TakeWhile(_ => layer.Amount() > Most))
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
}
