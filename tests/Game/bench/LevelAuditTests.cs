/*
 * Runs LevelAudit on shipped devices and on small ones made of boxes, and checks its text reports.
 * The audit compares the links between parts with their shapes: who waits for whom, what covers
 * what, and what can be seen when its turn comes. AuditLevel looks at the level as it is and moves
 * screws only when told to fix, while AuditPlanLines tries links and screw places given as text.
 * An empty report means that nothing was found.
 */
namespace GameTests;

public class LevelAuditTests
{
    /// <summary>
    /// A plate of 6 by 6, half a unit thick, that comes out upwards. Two slabs whose y differs by
    /// 0.5 therefore lie face to face.
    /// </summary>
    static PartData Slab(string id, float y, params string[] after) => BoxDevice.Part(id, new(0, y, 0), new(6, 0.5f, 6), Vector3.Up, after);

    /// <summary>
    /// Replaces the parts of the test device altogether, so a test sees only those it names.
    /// </summary>
    static Level Open(params PartData[] parts) => TestBench.Open(edit: record => record.parts = [.. parts]);

    /// <summary>The lid's screw lies under a label, which waits for the lid.</summary>
    static Level WithCoveredScrew() => Open(
        Slab("base", 0, "lid"), Slab("lid", 0.5f, "s"), BoxDevice.Screw("s", new(2, 0.8f, 0)),
        BoxDevice.Part("label", new(2, 1.4f, 0), new(1.2f, 0.1f, 1.2f), Vector3.Up, "lid").With(part => part.strict = true));

    [Theory]
    [MemberData(nameof(LaidOutDeviceTests.Devices), MemberType = typeof(LaidOutDeviceTests))]
    public void EveryPartOfAShippedDeviceShowsWhenItsTurnComes(string key) => Rig.Run(() =>
    {
        var audit = new LevelAudit(MatBench.Open(key, Screen.Width, Screen.Height));
        // The pattern looks at the start of each line, so one bad line anywhere in the two joined
        // reports fails the device. Other kinds of lines are allowed.
        Assert.DoesNotMatch("(?m)^(STUCK|RSTUCK|COVER|HIDE) ", audit.AuditLevel(fix: false) + audit.AuditRemoval(null, null));
    });

    [Fact]
    public void TheShapesAddAndDropLinksWithoutChangingTheLevel() => Rig.Run(() =>
    {
        // "beside" stands next to the base, 0.05 from its edge, so it blocks nothing on the way up
        // and the link is dropped. The lid covers the whole base, hence 121 of 121, and the
        // missing link is added.
        var level = Open(Slab("base", 0, "beside"), Slab("lid", 0.5f), BoxDevice.Part("beside", new(3.55f, 0, 0), new(1), Vector3.Up));
        Assert.Equal("DROP base needs beside\nADD base needs lid (121/121)\nNEEDS base:lid\n", new LevelAudit(level)
            .AuditLevel(fix: false));
        // The new links exist only in the report. The level keeps the old one in both directions,
        // needs and below, and no collider may be left switched off.
        Assert.Equal(("beside", "base"), (level.Order.needs[level.byId["base"]].Ids(), level.Order.below[level.byId["beside"]].Ids()));
        Assert.All(level.colliderPart.Keys, collider => Assert.True(collider.Enabled));
    });

    [Fact]
    public void ACoveredScrewIsReportedOrMovedOntoOpenSurface() => Rig.Run(() =>
    {
        var level = WithCoveredScrew();
        var audit = new LevelAudit(level);
        // The loop is label waits for lid, lid for s, and s lies behind the label. The (?s) lets
        // the pattern run over the lines between the two reports.
        Assert.Matches(@"(?s)LOOP s is behind label .*COVER s r1 seen 0\.00 by label\n", audit.AuditLevel(fix: false));

        string report = audit.AuditLevel(fix: true);
        Assert.Contains("MOVED s (was under label)\n", report);
        Assert.DoesNotContain("COVER", report);
        // The label reaches 0.6 from its middle, right above the old place, so a screw that is to
        // show has to move by more than that. The upper bound of 1.4 keeps it from wandering far
        // off.
        Assert.InRange(Vector3.Distance(level.byId["s"].homePos, new(2, 0.8f, 0)), 0.8f, 1.4f);
        // Feeds the suggested place back as a plan line, with the links written out, on a new
        // audit. The empty answer shows that the suggestion can be used as it is printed.
        Assert.Equal("", new LevelAudit(level).AuditPlanLines("lid:s base:lid label:lid", report.Split("SCREWAT ")[1].Trim()));
    });

    /// <summary>
    /// In the second row base and lid wait for each other and core waits for lid, so all three are
    /// stuck. In the third the core must come first while the lid still hides it. The others are
    /// lines that can't be read: a missing colon, an unknown part, two numbers instead of three, or
    /// a letter among them.
    /// </summary>
    [Theory]
    [InlineData("", "", "")]
    [InlineData("lid:base base:lid core:lid", "", "STUCK base<lid>,lid<base>,core<lid>\nRSTUCK base,lid\n")]
    [InlineData("lid:core base:core", "", "HIDE core r1 seen 0.00 by lid\n")]
    [InlineData("lid", "", "BADNAME lid\n")]
    [InlineData("lid:base,hat", "", "BADNAME hat\n")]
    [InlineData("", "lid:1,2", "BADNAME lid:1,2\n")]
    [InlineData("", "lid:1,2,x", "BADNAME lid:1,2,x\n")]
    public void APlansLinesCanBeTried(string needs, string screws, string report) => Rig.Run(() =>
    {
        // The core is a small cube at the very seat of the lid, so it lies wholly inside and can't
        // be seen until the lid is gone.
        var level = Open(Slab("base", 0), Slab("lid", 0.5f), BoxDevice.Part("core", new(0, 0.5f, 0), new(0.2f), Vector3.Up));
        Assert.Equal(report, new LevelAudit(level).AuditPlanLines(needs, screws));
    });

    [Fact]
    public void TheOutsideIsSharedByWhatShows() => Rig.Run(() =>
    {
        var audit =
            new LevelAudit(Open(Slab("base", 0), Slab("lid", 0.5f), BoxDevice.Part("core", new(0, 0.5f, 0), new(0.2f), Vector3.Up)));
        // Two equal slabs take about half of the outside each, and the core inside the lid gets
        // nothing. There is no screw in this device, so the list of screw sizes is empty.
        Assert.Matches(@"^base:0\.(49|50)\d:0\.875 lid:0\.(49|50)\d:0\.875 core:0\.000:0\.00\d$", audit.ExteriorShares());
        Assert.Equal("", audit.ScrewSizes());
    });
}
