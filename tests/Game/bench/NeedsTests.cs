/*
 * Checks the order in which parts may come out and go back: the links between parts, the chains,
 * the base that stays, and twins that may trade seats. Each test builds a level from simple boxes
 * and screws, mostly through Row, and then asks level.Order or level.Queries. Links come from the
 * record's after lists, checked against the seats, unless the plan has needs lines, which replace
 * them. Swapping two seats has to move the links and the poses together, and several tests follow
 * that through.
 */
namespace GameTests;

public class NeedsTests
{
    /// <summary>
    /// Puts the parts in a row along x, one unit apart in the order given. An id that starts with s
    /// becomes a screw, any other a unit cube.
    /// </summary>
    static Level Row(string plan, params string[] ids) => TestBench.Open(plan: plan, edit: record =>
    {
        record.parts = [.. ids.Select((id, i) => id[0] == 's' ? BoxDevice.Screw(id, new(i, 0, 0)) : BoxDevice.Part(id, new(i, 0, 0), new(1), Vector3.Up))];
    });

    [Fact]
    public void LinksSurviveOnlyWhereTheSeatsBackThem() => Rig.Run(() =>
    {
        var level = TestBench.Open(edit: record => record.parts =
        [
            BoxDevice.Part("cell", new(0, 0, 0), new(1), Vector3.Up, "far", "beside", "screw"),
            BoxDevice.Part("fussy", new(0, 0, 3), new(1), Vector3.Up, "far").With(part => part.strict = true),
            BoxDevice.Part("beside", new(1.1f, 0, 0), new(1), Vector3.Up),
            BoxDevice.Part("far", new(5, 0, 0), new(1), Vector3.Up, "between"),
            BoxDevice.Part("between", new(-5, 0, 0), new(1), Vector3.Up, "roof", "eave"),
            BoxDevice.Part("roof", new(0, 4, 0), new(1), Vector3.Up),
            BoxDevice.Part("eave", new(0.95f, 4, 0), new(1), Vector3.Up),
            BoxDevice.Screw("screw", new(0, 0, -5), "far"),
        ]);

        // "far" is dropped, being 5 units away, while "beside" is near enough to stay. The link to
        // the screw stays despite its distance. "roof" is added because it hangs over the cell on
        // its way up; "eave" overlaps the cell by only 0.05 and is not.
        Assert.Equal(["beside", "screw", "roof"], level.Queries.DebugNeeds["cell"]);
        Assert.Empty(level.Queries.DebugNeeds["far"]);
        // "fussy" keeps its link to the distant part because it is strict, and the screw keeps its
        // own. The cell is missing here, since its link was dropped.
        Assert.Equal("fussy,screw", level.Order.below[level.byId["far"]].Ids());
        // Gives the parts that can be taken now to get nearer to the cell. The screw itself is not
        // free, as it waits for "far", so "far" stands in its place.
        Assert.Equal("beside,far,roof", level.Order.FreeOnWay(level.byId["cell"]).Ids());
        Assert.Equal(3000 + MathF.Sqrt(3), level.Order.BaseScore(level.byId["cell"]), 0.01f);
        Assert.Empty(level.Order.LooseNeeds(wayOnly: false));
        // "beside" is a neighbour and not in the way, so its link is loose only when the way out
        // alone counts.
        Assert.Equal(["cell:beside"], level.Order.LooseNeeds(wayOnly: true));
    });

    /// <summary>
    /// The first row is tidied: spaces, the empty entry and the double s1 go. As its line is the
    /// whole graph, the board waits for nothing. In the other rows a single bad part throws out all
    /// the lines, even the good 'lid:s1', and the links are worked out from the device.
    /// </summary>
    [Theory]
    [InlineData("' lid : s1,, s1 '", "s1", "", null)]
    [InlineData("'lid:s1', 'board'", "s1,s2", "lid", "unknown part in 'board', the links worked out instead")]
    [InlineData("'lid:s1, s9'", "s1,s2", "lid", "unknown part 's9', the links worked out instead")]
    public void ThePlansLinesAreTheWholeGraphUnlessOneIsBad(string lines, string lid, string board, string? warning) => Rig.Run(() =>
    {
        var level = TestBench.Open(plan: $"needs: [{lines}]");
        Assert.Equal((lid, board), (level.Order.needs[level.byId["lid"]].Ids(), level.Order.needs[level.byId["board"]].Ids()));
        if (warning != null)
            Rig.ExpectLog(warning);
    });

    /// <summary>
    /// A part is allowed when the joints before it are complete. With a, b and s1 seated, c is
    /// refused because s2 is missing; with s2 in as well it may come. Null means that the chain has
    /// no say, as for s3 when no joint names it, or when the line b-c-d is no joint.
    /// </summary>
    [Theory]
    [InlineData("b-c:s3", "", "c", true)]
    [InlineData("b-c:s3", "a", "c", false)]
    [InlineData("b-c:s3", "a b s1 s2", "c", true)]
    [InlineData("b-c:s3", "a b s1", "c", false)]
    [InlineData("b - c", "a b s1", "c", true)]
    [InlineData("b-c:s3", "a b", "s2", true)]
    [InlineData("b-c:s3", "a b", "s3", false)]
    [InlineData("b-c", "a b", "s3", null)]
    [InlineData("b-c-d", "a", "d", null)]
    public void AChainIsRebuiltOneJointAtATime(string joint, string seated, string next, bool? allowed) => Rig.Run(() =>
    {
        var level = Row($"chain: ['a-b:s1,s2', '{joint}']", "a", "b", "c", "d", "s1", "s2", "s3");
        // An empty text splits into one empty entry, which matches no id, so nothing is seated in
        // the first row.
        level.parts.ForEach(part => part.inDevice = seated.Split(' ').Contains(part.Id));
        Assert.Equal(allowed, level.Order.ChainAllows(level.byId[next]));
    });

    /// <summary>
    /// With two bodies and no word from the plan, a is the base and stays. A '-' means that there
    /// is no base. An unknown name is passed over, and then b stays, as it waits for a. A single
    /// body is no base and has to come out.
    /// </summary>
    [Theory]
    [InlineData("a b", "", "b,s1")]
    [InlineData("a b", "basePart: 'b'", "a,s1")]
    [InlineData("a b", "basePart: '-'", "a,b,s1")]
    [InlineData("a b", "basePart: 'nothing', needs: ['b:a']", "a,s1")]
    [InlineData("a", "", "a,s1")]
    public void AllButTheBaseMustComeOut(string bodies, string plan, string tearSet) => Rig.Run(() =>
    {
        var level = Row(plan, [.. bodies.Split(' '), "s1"]);
        Assert.Equal(tearSet, level.parts.Where(level.Order.TearSet.Contains).Ids());
    });

    /// <summary>
    /// A length of 10.2 against 10 is 2 percent off and passes; a width of 2.2 against 2 is 10
    /// percent off and does not. Knobs need the plan's word to be twins, AA batteries don't. A link
    /// that only one of the two has makes them different.
    /// </summary>
    [Theory]
    [InlineData("knob", 10.2f, 2, "twins: true", true)]
    [InlineData("knob", 10, 2.2f, "twins: true", false)]
    [InlineData("knob", 10, 2, "", false)]
    [InlineData("AA Battery", 10.2f, 2, "", true)]
    [InlineData("AA Battery", 10.2f, 2, "link: ['b:lid']", false)]
    public void TwinsAreAlikeInNameAndSize(string name, float length, float width, string plan, bool twins) => Rig.Run(() =>
    {
        var level = TestBench.Open(plan: plan, edit: record => record.parts.AddRange(
            BoxDevice.Part("a", new(0, 0, 9), new(10, 2, 2), Vector3.Up).With(part => part.name = name),
            BoxDevice.Part("b", new(0, 0, -9), new(length, width, width), Vector3.Up).With(part => part.name = name)));
        Assert.Equal(twins, level.Order.Twins(level.byId["a"], level.byId["b"]));
    });

    [Fact]
    public void TwinsTakeTheirPlaceInTheOrderWithTheSeat() => Rig.Run(() =>
    {
        var level = Row("needs: ['a:s1', 'c:a']", "a", "b", "c", "s1");
        level.Order.SwapSeats(level.byId["a"], level.byId["b"]);
        // The links belong to the seats. Part a now sits where b was and waits for nothing, b has
        // taken over s1, and c waits for b because b fills the seat it waited for.
        Assert.Equal("a: b:s1 c:b s1:", string.Join(" ", level.parts.Select(part => $"{part}:{level.Order.needs[part].Ids()}")));
        Assert.Equal(("c", 1), (level.Order.below[level.byId["b"]].Ids(), level.byId["a"].homePos.X));
    });

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void ASwappedBatteryPointsItsPlusEndAsItsSeatWants(int plusOfSecond) => Rig.Run(() =>
    {
        var level = Row("", "a", "b");
        var (a, b) = (level.byId["a"], level.byId["b"]);
        // Makes each cube a body 4 long in z, from -2 to 2, with a small nub at 2.1 on the plus
        // side. The nub reaches 0.25 beyond the end, and this shape is what shows the pole.
        foreach (var (battery, plus) in new[] { (a, 1), (b, plusOfSecond) })
        {
            battery.def.nameVi = "Pin AA";
            battery.obj.Children[0].LocalScale = new Vector3(1, 1, 4);
            new Node("nub", battery.obj) { LocalPosition = new Vector3(0, 0, 2.1f * plus), LocalScale = new Vector3(0.3f) }.Add(new MeshRenderer(Primitives.Cube));
        }
        // The first number is the axis, 2 for z, and the second the end on which the nub sits.
        Assert.Equal(((2, 1), (2, plusOfSecond)), (level.Order.PoleOf(a), level.Order.PoleOf(b)));

        level.Order.SwapSeats(a, b);
        // Part a has its plus end at +z, so its new turn must send +z to where b's plus end
        // pointed. For -1 that is half a turn, for 1 none. The next line checks the same for b in
        // the seat of a.
        Near.Equal(Vector3.Forward * plusOfSecond, a.homeQuat * Vector3.Forward);
        Near.Equal(Vector3.Forward, b.homeQuat * (Vector3.Forward * plusOfSecond));
        Near.Equal(Vector3.Right, a.homePos);
    });

    [Fact]
    public void ABatteryFillsItsTwinsSeatAsTheTwinDid() => Rig.Run(() =>
    {
        List<string> wrong = [], tried = [];
        foreach (string key in GameLevels.Keys)
        {
            var level = MatBench.Open(key, Screen.DefaultWidth, Screen.DefaultHeight);
            var batteries = level.parts.FindAll(Order.IsBattery);
            // On an empty list Find never calls the test, so batteries[0] is not read in a device
            // without batteries. Such a device is passed over, as is one without twins.
            if (batteries.Find(other => level.Order.Twins(batteries[0], other)) is not { } twin)
                continue;
            tried.Add(key);
            // Has to be taken before the swap, while the twin's home is still the seat in
            // question.
            var filled = Seated(twin);
            level.Order.SwapSeats(batteries[0], twin);
            // Each point of the first battery must lie near some point the twin had there, within
            // 2 percent of the twin's diagonal. A battery put in the wrong way round leaves its
            // nub without a match.
            if (Seated(batteries[0]).Exists(point => !filled.Exists(other => Vector3.Distance(point, other) < 0.02f * twin.box.Size.Length())))
                wrong.Add(key);
        }
        // Guards against a loop that skipped all devices, which would leave the list of wrong ones
        // empty too.
        Assert.Contains("brickgame", tried);
        Assert.Empty(wrong);

        // Works out the points from the seat and not from the scene, by scale, then turn, then
        // place. It therefore holds right after a swap, before anything has moved.
        static List<Vector3> Seated(Part part) =>
            Level.OwnVertices(part.obj, withHidden: false, _ => 1).ConvertAll(point => part.homePos + part.homeQuat * (point * part.scale));
    });
}
