/*
 * Checks the light on the desk and the frame rate that goes with it. LookPreset holds the chosen
 * look and time slot, LookScene turns them into an hour, a sun and a window, and LookPost into
 * exposure and warmth; the shaders get the result through global values, which the tests read
 * back. The last three tests cover ThermalCap and PanelRate, whose sensor and request are replaced
 * by delegates.
 */
namespace GameTests;

public class DaylightTests
{
    /// <summary>
    /// The first values are read before anything is set. Then -3 and 12 are stored as the nearest
    /// allowed values, which the restart shows by reading them again: the look is off and the slot
    /// is 5.
    /// </summary>
    [Fact]
    public void APresetIsClampedStoredAndNeutralAtZero() => Rig.Run(() =>
    {
        Assert.Equal((7, (8f, 13f), (14f, 17f)), (LookPreset.Pick, LookPreset.Hours(3), LookPreset.Hours(2)));
        Assert.Equal(new Vector4(0.2f, 0.19f, 0.3f, 1), LookPreset.ShadeTintAt(6));
        Assert.Equal(0.29f, LookPreset.ShadeTintAt(13.75f).X, 0.001f);
        Assert.Equal(0.22f, LookPreset.Vignette(2), 0.001f);
        LookPreset.Set(-3);
        LookPreset.SetSlot(12);

        Rig.Restart();
        Assert.Equal((false, 5, 0f, false), (LookPreset.On, LookPreset.TimeSlot, LookPreset.Vignette(1), LookPreset.IsNight(22)));
        Assert.Equal((12f, 18.5f), LookScene.ShiftHours(2));
    });

    /// <summary>
    /// Hours outside the day are clamped, 5 to 7 and 23 to 20. Between keys the power is blended,
    /// but with preset 7 nothing lies between dusk and night: 19.1 still gives the light of 18.5,
    /// and 19.2 the night's.
    /// </summary>
    [Theory]
    [InlineData(0, 8.5f, 8.5f, 2.45f), InlineData(0, 5, 7, 2.4f), InlineData(0, 23, 20, 1.8f)]
    [InlineData(7, 19.1f, 18.5f, 2.6f), InlineData(7, 19.2f, 19.2f, 3.4f), InlineData(1, 11.5f, 11.5f, 2.825f)]
    public void TheLightLiesBetweenItsKeysButNightFallsAtOnce(int preset, float asked, float hour, float power) => Rig.Run(() =>
    {
        LookPreset.Set(preset);
        Assert.Equal(hour, LookScene.DaylightAt(asked).hour);
        Assert.Equal(power, LookScene.DaylightAt(asked).sunPower, 0.001f);
    });

    [Fact]
    public void SomeDaysAreRainy() => Assert.Equal([5, 6, 10, 13, 14], Enumerable.Range(1, 20).Where(LookScene.IsRainy));

    [Fact]
    public void TheHourMovesThroughAJobWhileTheSunKeepsItsPlace() => Rig.Run(() =>
    {
        TestBench.Open(index: 1);
        Rig.Frames();
        var desk = LookScene.Instance!;
        var (toSun, colour) = (Shader.Globals.GetVector("_LookSunDir").AsVector3(), desk.sun!.Colour);
        Assert.True(toSun is { X: > 0.3f, Z: < -0.3f }, "The light comes from the upper left.");
        // The global vector points to the sun, against the direction in which the light shines.
        Assert.True(Vector3.Dot(toSun, -desk.sun.Node.Forward) > 0.9999f);

        float hour = desk.dayHour;
        desk.Tick(1);
        // A job crosses the slot's 3 hours in 120 seconds, and one tick counts for at most 0.05
        // seconds. Tick(1) therefore adds 0.00125 hours.
        Assert.Equal(hour + 0.05f * 3 / 120, desk.dayHour, 1e-5f);
        // These are 150 seconds, more than the 120 needed, so the hour must stop at 17.
        for (int step = 0; step < 3000; step++)
            desk.Tick(0.05f);
        Assert.Equal((17, toSun), (desk.dayHour, Shader.Globals.GetVector("_LookSunDir").AsVector3()));
        Assert.True(desk.sun.Colour.B < colour.B - 0.1f);

        (LookPreset.AtCounter, LookPreset.CounterStreet) = (true, "evening");
        for (int step = 0; step < 20; step++)
            desk.Tick(0.05f);
        Assert.Equal(18.3f, desk.dayHour);
    });

    /// <summary>
    /// Right after the switch to night the exposure is 0.3 of what it settles at. The window is
    /// resized during the flicker, which must neither upset the final exposure nor cause a second
    /// tick.
    /// </summary>
    [Fact]
    public void AtNightTheLampFlickersOnAndTheWindowIsDark() => Rig.Run(() =>
    {
        var bench = TestBench.Boot();
        bench.StartJob(0);
        Rig.Frames();
        List<string> heard = [];
        GameAudio.Heard += heard.Add;
        Assert.Equal(1, Shader.Globals.GetFloat("_LookWinOn"));

        LookPreset.SetSlot(5);
        float dipped = LookPost.Exposure;
        Screen.Resize(600, 844);
        Rig.Seconds(1);
        Assert.Equal(0.3f * LookPost.Exposure, dipped, 0.001f);
        Assert.Equal((0, null), (Shader.Globals.GetFloat("_LookWinOn"), LookScene.Instance!.sun!.Panes));
        Assert.Single(heard, "tick");

        LookScene.Instance.SetLampLevel(-4);
        // The default of 1 tells a stored 0 from nothing stored.
        Assert.Equal((0, 0.55f), (Preferences.GetInt(LookScene.LampKey, 1), LookPost.Warm));
    });

    [Theory]
    [InlineData(true), InlineData(false)]
    public void TheWindowFollowsTheStageUnlessItIsTheOldOne(bool old) => Rig.Run(() =>
    {
        TestBench.Open();
        Rig.Frames();
        var before = Shader.Globals.GetVector("_LookWinA");
        Screen.Resize(700, 844);
        Rig.Frames(2);
        var (a, b) = (Shader.Globals.GetVector("_LookWinA"), Shader.Globals.GetVector("_LookWinB"));
        Assert.Equal(old, a == before);
        // The cross product of two neighbouring edges is positive only if the corners turn
        // anticlockwise.
        Assert.True((a.Z - a.X) * (b.Y - a.W) - (a.W - a.Y) * (b.X - a.Z) > 0, "The corners run anticlockwise.");
    }, old ? ["-oldwindow"] : []);

    /// <summary>
    /// The cap is the panel's rate divided by a whole number: 90 / 2 = 45, 144 / 4 = 36. A wish
    /// already below it, such as 40 or 24, is left alone.
    /// </summary>
    [Theory]
    [InlineData(60, 1, 60, 60), InlineData(90, 1, 60, 45), InlineData(90, 1, 40, 40), InlineData(144, 1, 60, 36)]
    [InlineData(60, 2, 60, 30), InlineData(60, 2, 24, 24)]
    public void AWarmPhoneGetsARateThatItsPanelShowsEvenly(float panel, int status, int want, int capped) => Rig.Run(() =>
    {
        Screen.RefreshRate = panel;
        ThermalCap.Sensor = () => (status, float.NaN);
        Assert.Equal(capped, ThermalCap.Cap(want));
    });

    /// <summary>
    /// The cool time begins at 2, is thrown away by the hot reading at 20 and begins again at 22.
    /// At 41 only 19 seconds have passed, at 42 the level falls to 1, and 20 seconds later to 0.
    /// </summary>
    [Fact]
    public void HeatFallsOneLevelInTwentyCoolSecondsAndABrokenSensorIsAskedOnce() => Rig.Run(() =>
    {
        int After(int reading, float now)
        {
            ThermalCap.Step(reading, now);
            return ThermalCap.Level;
        }
        Assert.Equal(
            [2, 2, 2, 2, 2, 1, 0], [After(2, 0), After(0, 2), After(2, 20), After(0, 22), After(0, 41), After(0, 42), After(0, 62)]);

        Rig.ExpectLog("[thermal] no reading");
        ThermalCap.Sensor = () => throw new IOException("gone");
        Assert.Equal((0, 0, 1), (ThermalCap.Read(), ThermalCap.Read(), Rig.CountLogged("no reading")));
    });

    /// <summary>
    /// A panel at 119.9 counts as 120, which shows 60 evenly. It is asked for 50 once, the repeat
    /// is dropped, 0 is passed on, and 144, above the panel's own rate, asks for nothing.
    /// </summary>
    [Fact]
    public void ThePanelIsAskedOnlyForARateThatItsOwnIsNoMultipleOf() => Rig.Run(() =>
    {
        List<int> asked = [];
        (Screen.RefreshRate, PanelRate.Request) = (119.9f, asked.Add);
        foreach (int fps in (int[])[60, 50, 50, 0, 144])
            PanelRate.For(fps);
        Assert.Equal([50, 0], asked);
    });
}
