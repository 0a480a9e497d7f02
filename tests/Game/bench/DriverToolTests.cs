/*
 * Checks the screwdriver as a tool that eases to its target, shakes, wiggles for attention and can
 * be grabbed. Docked gives a shown driver that has settled at its dock, and Pass ticks it by hand
 * in frames of a sixtieth, so times are exact. Only the drag test runs the driver within an open
 * level, with the mouse.
 */
namespace GameTests;

public class DriverToolTests
{
    const float Frame = 1f / 60;

    static DriverTool Docked(out BenchWorld world)
    {
        var bench = TestBench.Boot();
        world = bench.World;
        bench.Driver.Shown = true;
        bench.Driver.Tick(Frame);
        return bench.Driver;
    }

    static void Pass(DriverTool driver, float seconds)
    {
        // Rounding keeps a float error from adding or losing a frame: 0.7 seconds are 42 ticks.
        for (int i = 0; i < MathF.Round(seconds / Frame); i++)
            driver.Tick(Frame);
    }

    [Fact]
    public void ItEasesWhileShownAndAppearsAtItsTargetWhenShownAgain() => Rig.Run(() =>
    {
        var driver = Docked(out _);
        var (docked, screw) = (driver.pos, new Vector3(1, 6, 0));
        Assert.True(driver.spinner.Children.Count >= 8);
        Near.Equal(driver.DockLine()!.Value.end, driver.AlongTool(1));

        driver.OnScrew(screw, new Vector3(0, 2, 0), turning: 1);
        driver.Tick(Frame);
        // One frame covers 1 - e^(-20/60) = 0.2835 of the way.
        Near.Equal(Vector3.Lerp(docked, screw, 0.2835f), driver.pos, 0.01f);

        (driver.Shown, driver.Shown) = (false, true);
        driver.Tick(Frame);
        Near.Equal(screw, driver.AlongTool(0));
        Near.Equal(screw + Vector3.Up * driver.len, driver.AlongTool(1));
        // One frame at 32 radians a second is about 30.6 degrees.
        Near.Equal(Maths.AngleAxis(-32 * Frame * Maths.RadToDeg, Vector3.Up), driver.spinner.LocalRotation);
    });

    /// <summary>A cursor beside it means the mat.</summary>
    [Theory]
    [InlineData(10, false)]
    [InlineData(28, true)]
    public void ADragBesideItTurnsTheDevice(float beside, bool turns) => Rig.Run(1280, 800, () =>
    {
        var level = TestBench.Open(3);
        Rig.Seconds(1);
        var (tip, end) = (level.world.Project(level.driver!.AlongTool(0)), level.world.Project(level.driver.AlongTool(1)));
        var (shaft, before) = ((end - tip).Normalised, level.device.LocalRotation);
        // The offset is at right angles to the shaft as seen on the stage. At 28 the mouse misses
        // the tool, though a finger would still take it at 33.
        MouseTests.Drag((tip + end) / 2 + beside * new Vector2(shaft.Y, -shaft.X), new Vector2(150, 0));
        Assert.Equal(turns, Maths.Angle(before, level.device.LocalRotation) > 20);
    });

    /// <summary>
    /// A beat lasts 0.55 seconds and a count of 0 still gives one. The second Shake comes while the
    /// first is running and is ignored.
    /// </summary>
    [Theory]
    [InlineData(0, 0.55f)]
    [InlineData(2, 1.1f)]
    public void AShakeLastsItsBeatsAndIsNotProlonged(int times, float seconds) => Rig.Run(() =>
    {
        var driver = Docked(out _);
        driver.Shake(times);
        Pass(driver, seconds - 0.05f);
        Assert.True(driver.Shaking);
        driver.Shake(5);
        Pass(driver, 0.1f);
        Assert.False(driver.Shaking);

        // A driver in the hand does not start to shake.
        driver.Hand(Vector3.Zero);
        driver.Shake(1);
        Assert.False(driver.Shaking);
    });

    [Fact]
    public void ItWigglesEveryNineSecondsAfterTwelveOfWaiting() => Rig.Run(() =>
    {
        var driver = Docked(out _);
        driver.nudge = true;
        // The times add up to 11.9, 12.6, 13.6 and 21.6, so the wiggles begin at 12 and 21 and are
        // over within 1.6 seconds. Only root is lifted; pos stays where it was.
        foreach (var (seconds, wiggling) in new[] { (11.9f, false), (0.7f, true), (1, false), (8, true) })
        {
            Pass(driver, seconds);
            Assert.Equal(wiggling, driver.Wiggling);
            Assert.Equal(wiggling, driver.root.Position.Y > driver.pos.Y + 0.01f);
        }
    });

    [Fact]
    public void AFingerTakesItWithin34UnitsOfItsShaft() => Rig.Run(() =>
    {
        var driver = Docked(out var world);
        var middle = world.Project(driver.AlongTool(0.5f));
        var along = (world.Project(driver.AlongTool(0.9f)) - middle).Normalised;
        bool HitAt(float away) => driver.Hit(middle.X - along.Y * away, middle.Y + along.X * away);

        Assert.True(HitAt(33));
        Assert.False(HitAt(34.5f));
        driver.Shown = false;
        // A hidden driver cannot be taken, even right on its shaft.
        Assert.False(HitAt(0));
    });
}
