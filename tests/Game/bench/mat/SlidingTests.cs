/*
 * Checks that parts on the mat follow a window whose width changes over many frames, and end where
 * a single change would have put them. AtOnce produces the expected result in a run of its own;
 * the test then builds the same level again with Apart, moves the edge with Drag and compares.
 * Some tests let the window rest first, others act straight after the last frame.
 */
using static GameTests.MouseTests;
using static GameTests.Touches;

namespace GameTests;

/// <summary>The parts on the mat while the window's edge is dragged.</summary>
public class SlidingTests
{
    /// <summary>
    /// Both are widths; the height stays 844, so 1500 is a landscape window and 475 a portrait one.
    /// </summary>
    const int Wide = 1500, Tall = 475;

    /// <summary>
    /// Seven slabs are made but "g" stays in the device. The fixed order of laying down matters, as
    /// the results of two runs are compared.
    /// </summary>
    static Level Apart(int width)
    {
        Screen.Resize(width, 844);
        var level = Slabs.Open(count: 7);
        foreach (string id in new[] { "a", "b", "c", "d", "e", "f", "s1", "s2" })
            level.Put(id, level.Mat.FindSpot);
        Rig.Seconds(1);
        return level;
    }

    static void Drag(int from, int to, int frames, Action? eachFrame = null)
    {
        for (int frame = 1; frame <= frames; frame++)
        {
            // Multiplying before the integer division makes the last frame land exactly on the
            // target: 1500 to 475 in 10 frames starts with 1398 and ends with 475.
            Screen.Resize(from + (to - from) * frame / frames, 844);
            Rig.Frames();
            eachFrame?.Invoke();
        }
    }

    /// <summary>What holds after the window has changed in one go.</summary>
    static T AtOnce<T>(int from, int to, Func<Level, T> result)
    {
        T found = default!;
        Rig.Run(() =>
        {
            var level = Apart(from);
            Screen.Resize(to, 844);
            Rig.Seconds(0.5);
            found = result(level);
        });
        return found;
    }

    /// <summary>
    /// Listed in desk order, so that two runs can be paired by index.
    /// </summary>
    static List<(Vector3 at, float scale)> Places(Level level) =>
        level.Mat.deskOrder.ConvertAll(part => (part.obj.Position, part.obj.LocalScale.X));

    [Theory]
    [InlineData(Wide, 1200, 30)]
    [InlineData(Wide, Tall, 10)]
    [InlineData(Wide, Tall, 60)]
    [InlineData(Tall, Wide, 60)]
    public void HoweverSlowlyTheEdgeIsDraggedThePartsEndWhereOneChangePutsThem(int from, int to, int frames)
    {
        var expected = AtOnce(from, to, Places);
        Rig.Run(() =>
        {
            var level = Apart(from);
            Drag(from, to, frames, () => Assert.All(level.Mat.deskOrder, part =>
                Assert.True(new Rect(0, 0, level.world.w, level.world.h).Contains(level.world.Project(level.PartCentre(part))))));
            Rig.Seconds(0.5);
            foreach (var (place, now) in expected.Zip(Places(level)))
            {
                Near.Equal(place.at, now.at, tolerance: 1e-3f);
                Assert.Equal(place.scale, now.scale, 1e-4f);
            }
        });
    }

    [Fact]
    public void NothingIsLaidOutAnewBeforeTheEdgeRests() => Rig.Run(() =>
    {
        var level = Apart(Wide);
        var before = Shares();
        // A part's place is taken as a share of the window's width. During the drag the shares
        // hold to within 0.01; after the rest at least one must differ by more.
        Drag(Wide, 1300, 30, () => Assert.All(before.Zip(Shares()), each => Assert.Equal(each.First, each.Second, 0.01f)));
        Rig.Seconds(0.5);
        Assert.Contains(before.Zip(Shares()), each => MathF.Abs(each.First - each.Second) > 0.01f);

        List<float> Shares() => level.parts.FindAll(Mat.LiesOnMat).ConvertAll(part => level.world.Project(part.spot!.At).X / level.world.w);
    });

    [Fact]
    public void APressInTheMiddleOfADragTakesThePartThatIsThere()
    {
        // The point comes from a window that has settled at 900, yet the press comes right after
        // the drag, with no rest between.
        var at = AtOnce(Wide, 900, level => level.At("b"));
        Rig.Run(() =>
        {
            var level = Apart(Wide);
            Drag(Wide, 900, 5);
            Move(at, rest: 0);
            Button(pressed: true);
            Assert.Equal((Touched.Loose, "b"), (level.Hands.g.aim.on, level.Hands.g.aim.part?.Id));
            Move(at + new Vector2(0, 30));
            Assert.Same(level.byId["b"], level.Carrying.dragging);
        });
    }

    [Fact]
    public void AJobThatIsRememberedInTheMiddleOfADragHasItsPartsWhereTheyWillLie()
    {
        string expected = AtOnce(Wide, 900, Spots);
        Rig.Run(() =>
        {
            var level = Apart(Wide);
            Drag(Wide, 900, 5);
            Assert.Equal(expected, Spots(level));
        });

        static string Spots(Level level) => $"{level.Memory.MemoryNow()["mat"]}";
    }
}
