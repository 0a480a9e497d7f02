/*
 * Tests the checks of devices and stories by spoiling something sound. FaultsAfter builds a fresh
 * Box, applies one change and returns what DeviceCheck finds. Each key of Spoilings is both a test
 * case and a piece of the single fault expected, so a spoiling that causes a second fault fails
 * too. The passing cases are near misses of the spoilings and keep the check from growing too
 * strict. The story tests at the end need no box.
 */
namespace WorkshopTests;

public class DeviceCheckTests
{
    /// <summary>A sound little device to spoil: a tray, a board in it, a lid, one screw. Its radius of 5 allows overlaps of 0.05.</summary>
    sealed class Box
    {
        public readonly Node Model = new("box");
        public readonly DeviceData Data = new() { key = "box", job = 1, radius = 5, name = "Box", nameVi = "Hộp", tip = "t", tipVi = "t" };
        public readonly LevelPlan.Entry Plan =
            new() { lv = 1, tasks = [new() { part = "lid", tool = "brush" }, new() { part = "board", game = "tape" }] };

        public Box()
        {
            Add("tray", "board");
            // The tray is a floor with its top at y 0 and a wall whose inner face is at x 2. The
            // board below lies flush against both, and the spoilings measure their overlaps from
            // that wall.
            Block("tray", new(-3, -0.2f, -3), new(3, 0, 3));
            Block("tray", new(2, 0, -3), new(3, 2, 3));
            Add("board", "lid");
            Block("board", new(-2, 0, -2), new(2, 0.3f, 2));
            Add("lid", "s0");
            Block("lid", new(-3, 2, -3), new(3, 2.2f, 3));
            Add("s0");
            Block("s0", new(-0.2f, 2.2f, -0.2f), new(0.2f, 2.35f, 0.2f));
            Block("s0", new(-0.2f, 2.2f, -0.2f), new(0.2f, 2.35f, 0.2f)).LocalRotation = Maths.Euler(0, 45, 0);
            // The shank goes through the lid, which spans y 2 to 2.2, and ends at 1.6, well above
            // the board.
            Block("s0", new(-0.08f, 1.6f, -0.08f), new(0.08f, 2.2f, 0.08f));
            (this["s0"].screw, this["s0"].holds, Data.partCount, Data.screwCount) = (true, "lid", 3, 1);
        }

        public PartData this[string id] => Data.parts.Find(part => part.id == id)!;

        /// <summary>
        /// Turns two corners into the place and size of a cube: the lid's y from 2 to 2.2 gives a
        /// centre of 2.1 and a scale of 0.2. The part must have been added before, since its node
        /// is looked up by name.
        /// </summary>
        public Node Block(string part, Vector3 min, Vector3 max, string name = "block") =>
            new Node(name, Model.Find(part)) { LocalPosition = (min + max) / 2, LocalScale = max - min }
                .Add(new MeshRenderer(Primitives.Cube)).Node;

        /// <summary>A block of its own colour, with these triangles instead of all the cube's.</summary>
        public Material Patch(string part, Vector3 min, Vector3 max, Colour colour, int[]? corners = null)
        {
            var renderer = Block(part, min, max, "patch").Get<MeshRenderer>()!;
            // The cube's mesh is shared by all blocks, so the indices are changed on a copy.
            renderer.Mesh = Primitives.Cube.Copy();
            renderer.Mesh.SetIndices(corners ?? Primitives.Cube.Indices);
            return renderer.Material = Material.Lit(colour);
        }

        public void Move(string part, float x, float y) => Model.Find(part)!.LocalPosition += new Vector3(x, y, 0);

        /// <summary>
        /// Every part leaves straight upwards by 3 once those in "after" are gone.
        /// </summary>
        public void Add(string id, params string[] after)
        {
            Data.parts.Add(new PartData { id = id, name = id, nameVi = id, after = [.. after], outDir = [0, 1, 0], dist = 3 });
            // Counts the screw as well, so the constructor sets the count back from 4 to 3. Parts
            // added by a test are no screws, and for them the count stays right.
            Data.partCount++;
            _ = new Node(id, Model);
        }
    }

    /// <summary>
    /// Places in the complaints use other axes than the blocks: x is negated and the height y is
    /// called z, so a screw moved by x -4 is reported at x 4.00. The sizes lie around the allowance
    /// of 0.05: a board that reaches x 2.08 is 0.08 inside the tray's wall. Things in the way may
    /// be very thin, such as the strip 0.008 wide, and must still be hit.
    /// </summary>
    static readonly Dictionary<string, Action<Box>> Spoilings = new()
    {
        ["Two parts have the id \"lid\""] = box => (box.Data.parts, box.Data.partCount) = ([.. box.Data.parts, box["lid"]], 4),
        ["lid has no node with a mesh"] = box => box.Model.Find("lid/block")!.DestroyNow(),
        ["a node \"loose\" that is no part"] = box => _ = new Node("loose", box.Model),
        ["lid waits for \"s9\""] = box => box["lid"].after.Add("s9"),
        ["in a circle: board, lid"] = box => box.Plan.link.Add("lid:board"),
        ["Screw s0 holds \"board\""] = box => box["s0"].holds = "board",
        ["names the node \"bulb\""] = box => box["board"].glow.Add(new() { node = "bulb" }),
        ["board and tray cut into each other"] = box => box.Block("board", new(0, 0.5f, 0), new(2.08f, 1, 1)),
        ["board runs into tray"] = box => box.Block("tray", new(1.9f, 1, -1), new(2, 1.01f, 1)),
        ["board runs into tray on its way out, at x 0.00"] = box => box.Block("tray", new(-0.004f, 1, 0.5f), new(0.004f, 1.5f, 0.51f)),
        ["lid runs into tray"] = box => (box["lid"].outDir, box["lid"].dist) = ([0, -1, 0], 1),
        ["board runs into lid"] = box => (box["board"].after, box["tray"].after) = (["s0"], ["board", "lid"]),
        ["screw s0 does not sit on lid, at x 0.00, y 0.00, z 0.10"] = box => box.Move("s0", 0, 0.1f),
        ["screw s0 does not sit on lid, at x 0.00, y 0.00, z -0.30"] = box => box.Move("s0", 0, -0.3f),
        ["screw s0 does not sit on lid, at x 4.00"] = box => box.Move("s0", -4, 0),
        ["s0 waits for knob, which neither covers it nor"] = box =>
        {
            // The knob stands on the lid, so the lid rightly waits for it. It begins at x 1 and z
            // 1, while the screw's head reaches less than 0.3 from the middle, so the screw has no
            // reason to wait.
            box.Add("knob");
            box.Block("knob", new(1, 2.2f, 1), new(2, 3, 2));
            box["lid"].after.Add("knob");
            box["s0"].after.Add("knob");
        },
        ["of the dirt on lid"] = box => box["lid"].dirtNodes.Add(box.Block("lid", new(0, 2.05f, 1), new(1, 2.15f, 2), "hidden").Name),
        ["z 2.20: faces of block and patch lie in one plane"] = box => box.Patch("lid", new(1, 2.1f, 1), new(2, 2.2f, 2), Colour.Black),
        ["lid is torn at x -2.0"] = box => box.Patch("lid", new(1, 2.2f, 1), new(2, 3, 2), Colour.White, WithoutASide),
        ["names the game \"chess\""] = box => box.Plan.tasks[1].game = "chess",
        ["The plan has no task"] = box => box.Plan.tasks.Clear(),
        ["The plan names \"top\""] = box => box.Plan.tasks[0].part = "top",
        ["The name of lid is missing in Vietnamese"] = box => box["lid"].nameVi = " ",
        ["pin is so small"] = box =>
        {
            // The lid waits for the pin that stands on it, which leaves the pin's size as the only
            // fault.
            box.Add("pin");
            box.Block("pin", new(1, 2.2f, 1), new(1.2f, 2.4f, 1.2f));
            box["lid"].after.Add("pin");
        },
    };

    public static TheoryData<string> Complaints => [.. Spoilings.Keys];

    /// <summary>
    /// Six indices are two triangles, one side of the cube.
    /// </summary>
    static int[] WithoutASide => [.. Primitives.Cube.Indices[6..]];
    static int[] TopOnly => [.. Primitives.Cube.Indices[12..18]];

    static List<string> FaultsAfter(Action<Box> change)
    {
        var box = new Box();
        change(box);
        return DeviceCheck.FaultsOf(new Specimen(box.Data, box.Plan, box.Model));
    }

    [Theory]
    [MemberData(nameof(Complaints))]
    public void EachFaultIsFoundAndNothingElse(string complaint) =>
        Rig.Run(() => Assert.Contains(complaint, Assert.Single(FaultsAfter(Spoilings[complaint]))));

    [Fact]
    public void TightFitsAndPartsThatStayOnOthersPass() => Rig.Run(() =>
    {
        // The unspoiled box has to pass, or the single faults above would prove nothing about
        // their spoilings.
        Assert.Empty(FaultsAfter(_ => { }));
        // The board now reaches 0.04 into the wall, just under the allowance; in the next case a
        // ledge juts out 0.03 over it.
        Assert.Empty(FaultsAfter(box => box.Move("board", 0.04f, 0)));
        Assert.Empty(FaultsAfter(box => box.Block("tray", new(1.97f, 1, -1), new(2, 1.2f, 1))));
        Assert.Empty(FaultsAfter(box =>
        {
            box.Add("knob");
            // It sticks through the lid, from y 1.5 to 2.6, and passes with the plan keeping it
            // on.
            box.Block("knob", new(1, 1.5f, 1), new(1.4f, 2.6f, 1.4f));
            box["lid"].after.Add("knob");
            box.Plan.keep.Add("knob");
        }));
        Assert.Empty(FaultsAfter(box =>
        {
            box.Add("cap");
            // Unlike the knob in the spoilings, the cap lies over the screw's head, 0.05 above it,
            // so the screw may wait for it.
            box.Block("cap", new(-1, 2.4f, -1), new(1, 3, 1));
            box["s0"].after.Add("cap");
        }));
    });

    [Fact]
    public void SurfacesThatLookWholePass() => Rig.Run(() =>
    {
        // The same faces in one plane as in the spoiling, but of one colour; in the next case the
        // colours differ and the patch lies 0.004 higher.
        Assert.Empty(FaultsAfter(box => box.Patch("lid", new(1, 2.1f, 1), new(2, 2.2f, 2), Colour.White)));
        Assert.Empty(FaultsAfter(box => box.Patch("lid", new(1, 2.1f, 1), new(2, 2.204f, 2), Colour.Black, TopOnly)));
        Assert.Empty(FaultsAfter(box =>
        {
            box.Patch("lid", new(1, 2.1f, 1), new(2, 2.2f, 2), Colour.Black);
            // Encloses the black patch, so its clash with the lid can't be seen.
            box.Block("lid", new(0.9f, 2, 0.9f), new(2.1f, 3, 2.1f));
        }));
        Assert.Empty(FaultsAfter(box =>
        {
            box.Patch("lid", new(1, 2.2f, 1), new(2, 3, 2), Colour.Black).MakeTransparent();
            box.Patch("lid", new(1, 2.2f, 1), new(2, 3, 2), Colour.White).MakeTransparent();
        }));
        // The same open patch that counts as torn above, but without culling its inner sides are
        // drawn as well.
        Assert.Empty(FaultsAfter(box => box.Patch("lid", new(1, 2.2f, 1), new(2, 3, 2), Colour.White, WithoutASide).Cull = Cull.Off));
        Assert.Empty(FaultsAfter(box =>
        {
            // Reversed indices turn the triangles round, so this sheet at y 2.5 shows from both
            // sides. It lies under the one-sided patch at 2.6 and reaches beyond it, hiding the
            // open underside.
            box.Patch("lid", new(0, 2.4f, 0.5f), new(2.5f, 2.5f, 2.5f), Colour.White, [.. TopOnly.Reverse(), .. TopOnly]);
            box.Patch("lid", new(1, 2.5f, 1), new(2, 2.6f, 2), Colour.White, TopOnly);
        }));
    });

    [Fact]
    public void AStoryNeedsBothLanguagesAndAShortTicket()
    {
        var words = new Words { en = "Bell alarm clock", vi = "Đồng hồ" };
        var story = new JobInfo
        {
            who = "zoe",
            name = words,
            device = words,
            open = [new() { en = "Hi", vi = "Chào" }],
            after = [new() { en = "Bye" }]
        };
        Assert.Equal(
            ["\"Bell alarm clock\" is too long for the ticket: two words at most.", "Line 2 of the story is missing in Vietnamese."],
            StoryCheck.Faults(story, words));
    }

    [Theory]
    [InlineData(true, null, false)]
    [InlineData(true, "#f5c518", false)]
    [InlineData(true, "#30a46c", true)]
    [InlineData(false, null, true)]
    public void AColourThatTheStoryNamesIsThePlans(bool asks, string? planned, bool passes)
    {
        // The lid is painted #30a46c. A story that asks for a colour passes only if the plan names
        // that very one; a story that doesn't ask needs none.
        var data = new DeviceData { game = new() { paint = [new() { part = "lid", color = "#30a46c" }] } };
        Assert.Equal(passes, !StoryCheck.ColourFaults(new() { asks = asks }, data, new() { paintColor = planned }).Any());
    }
}
