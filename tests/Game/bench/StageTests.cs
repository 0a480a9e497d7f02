/*
 * Checks how BenchWorld fits its stage to a screen and where it puts the device, mat, dish, slots
 * and tools on it, and that picking returns hits in order. Rig.Run sets the screen size, Fitted
 * builds a world for that size, and the checks compare positions in stage units, mostly through
 * Project.
 */
namespace GameTests;

public class StageTests
{
    /// <summary>
    /// Reads the size from Screen, so it must be called inside Rig.Run and after any insets or
    /// banner are set.
    /// </summary>
    static BenchWorld Fitted(bool forcePc = false)
    {
        var world = new BenchWorld(new Node().Add<Camera>());
        world.Fit(Screen.Width, Screen.Height, forcePc);
        return world;
    }

    /// <summary>
    /// The scale is pixels per stage unit. Tall screens get more height: 2400 / 2.27488 is 1055.
    /// Very wide ones are capped: 3440 / 1.70616 would be about 2016 units, but the stage takes
    /// 1690. The forced stage stays 390 by 844.
    /// </summary>
    [Theory]
    [InlineData(1080, 2400, 2.27488f, 475, 1055, false)]
    [InlineData(1536, 2048, 2.42654f, 633, 844, false)]
    [InlineData(1080, 1920, 2.27488f, 475, 844, false)]
    [InlineData(900, 900, 1.06635f, 844, 844, false)]
    [InlineData(1920, 1080, 1.27962f, 1500, 844, false)]
    [InlineData(3440, 1440, 1.70616f, 1690, 844, false)]
    [InlineData(1920, 1080, 1.27962f, 390, 844, true)]
    public void TheStageFitsTheScreenAndTheDeskFitsTheStage(int width, int height, float scale, float w, float h, bool pc) => Rig.Run(width, height, () =>
    {
        var world = Fitted(pc);
        Assert.Equal(scale, world.pxPerStage, 1e-4f);
        // StageH is static, so it tells of the latest fit, while the width belongs to this world.
        Near.Equal(new Vector2(w, h), new Vector2(world.w, BenchWorld.StageH), 0.05f);
        Assert.Equal(pc, world.pcStage);
        Near.Equal(new Vector2(w, h) / 2, world.ToStage(Screen.Size / 2), 0.05f);
        Near.Equal(new Vector2(30, 700), world.Project(world.GroundAt(30, 700, 2)), 0.05f);
        // The anchor and its point on the mat lie on one line of sight, so they fall on the same
        // stage point.
        Near.Equal(world.Project(world.anchorOnMat), world.Project(world.anchor), 0.05f);

        var (area, matCentre) = (world.matArea, BenchWorld.T(world.matPos));
        Assert.InRange(area.maxX - area.minX, 6, world.matW);
        Assert.InRange(area.minZ, matCentre.Z - world.matD / 2, 0);
        var (dish, slot) = (world.Project(world.ScrewBoxCentre), world.Project(world.boosterSlots[0].centre));
        // Together these fix the order from left to right: middle of the stage, dish, slot, right
        // edge.
        Assert.InRange(dish.X, w / 2, slot.X);
        Assert.InRange(dish.Y, world.toolRect.y, h);
        Assert.InRange(slot.X, dish.X, w);
    });

    [Theory, InlineData(1280, 800), InlineData(1366, 768), InlineData(3440, 1440)]
    public void OnAWideStageTheToolsStayByTheDevice(int width, int height) => Rig.Run(width, height, () =>
    {
        var world = Fitted();
        float device = world.Project(world.anchorOnMat).X;
        // The dish lies to the right of the device and the hint to its left; the limits keep both
        // from drifting to the far edges of a wide stage.
        Assert.InRange(world.Project(world.ScrewBoxCentre).X - device, 180, 300);
        Assert.InRange(device - world.Project(world.hintSpot).X, 250, 400);
    });

    [Fact]
    public void InsetsAndTheBannerTakeRoomAndOnTheFixedStageOnlyTheBannerDoes() => Rig.Run(950, 1688, () =>
    {
        (BenchWorld.SimInsets, BenchWorld.BannerPx) = ((60, 40), 100);
        var world = Fitted();
        // 1688 pixels on 844 units make 2 pixels a unit: 60 / 2 is 30 at the top, and (40 + 100) /
        // 2 is 70 at the bottom.
        Assert.Equal((30, 70), (world.safeTop, world.safeBottom));
        Assert.Equal(844 - 70, world.toolRect.y + world.toolRect.h, 0.01f);
        Assert.Equal(172.8165f, world.playRect.y, 0.01f);

        world = Fitted(forcePc: true);
        // Here the insets don't count, which leaves 100 / 2 for the banner.
        Assert.Equal((0, 50), (world.safeTop, world.safeBottom));
    });

    [Fact]
    public void APickGivesEveryHitNearestFirst() => Rig.Run(() =>
    {
        var world = Fitted();
        var ray = world.RayAt(200, 300);
        // 7 and 150 share no factor, so i * 7 % 150 takes each value from 0 to 149 once, out of
        // order. The cubes thus stand at 150 different distances from 5 to 34.8, and creation
        // order can't pass for sorted order.
        for (int i = 0; i < 150; i++)
            new Node { Position = ray.At(5 + i * 7 % 150 * 0.2f), LocalScale = new Vector3(0.1f) }.Add(new MeshCollider { Mesh = Primitives.Cube });

        Assert.Equal(150, world.PickShared(200, 300, out var hits));
        Assert.Equal(hits.OrderBy(hit => hit.Distance), world.Pick(200, 300));
    });
}
