/*
 * Takes whole devices apart and rebuilds them, sampling each moving part as the frames go by.
 * TakeApartAndRebuild starts every move and hands its unfinished task to a Watch function, which
 * must run the game until the move is over. One Watch measures how much of a part cuts through
 * seated parts, another how far it leaves the picture. Both gather their findings in a list, so
 * that a failure names all the offending parts at once.
 */
namespace GameTests;

/// <summary>The ways of parts between the device and the mat.</summary>
public class FlightTests
{
    /// <summary>So much of a part may graze the device as it leaves its seat.</summary>
    const float Graze = 0.05f;

    [Theory, InlineData("toaster2"), InlineData("gamingpc"), InlineData("reelrecorder"), InlineData("y2kkeyboard")]
    public void APartFliesPastTheDeviceAndNotThroughIt(string key) => Rig.Run(() =>
    {
        var level = MatBench.Open(key, Screen.DefaultWidth, Screen.DefaultHeight);
        var through = new List<string>();
        TakeApartAndRebuild(level, Watch);
        Assert.True(through.Count == 0, string.Join('\n', through));

        void Watch(Part part, TweenTask move)
        {
            // Screws get no edges and so are never measured.
            var (edges, most) = (part.screw ? [] : EdgesOf(part), 0f);
            Rig.Until(() =>
            {
                // Only a part that is under way and hangs in the loose group counts. In its seat
                // it touches its neighbours anyway.
                if (part.busy && part.obj.Parent == level.loose && edges.Count > 0)
                    most = MathF.Max(most, ShareInDevice(level, part, edges));
                return move.IsCompleted && !level.AnyBusy;
            });
            if (most > Graze)
                through.Add($"{part}, {(part.inDevice ? "in" : "out")}: {most:P0}");
        }
    });

    [Theory, InlineData("dinorobot"), InlineData("jukebox"), InlineData("gachapon")]
    public void APartStaysInThePictureOnItsWayOutAndIn(string key) => Rig.Run(() =>
    {
        var level = MatBench.Open(key, 1280, 800);
        const float Most = 12;
        var cut = new List<string>();
        TakeApartAndRebuild(level, Watch);
        Assert.True(cut.Count == 0, string.Join('\n', cut));

        void Watch(Part part, TweenTask move)
        {
            // A part may already lie over the edge where it starts or ends, so only what exceeds
            // the larger of the two by more than 12 is a fault. One that starts 5 over and ends
            // inside may reach 17.
            float before = MathF.Max(0, Over(part)), most = 0;
            Rig.Until(() =>
            {
                most = MathF.Max(most, Over(part));
                return move.IsCompleted && !level.AnyBusy;
            });
            if (most > MathF.Max(before, Over(part)) + Most)
                cut.Add($"{part}, {(part.inDevice ? "in" : "out")}: {most:0} units over the edge");
        }

        // The largest overhang on any of the four sides, negative while the part is wholly inside.
        // In a picture 1280 wide, a right end at 1290 gives 10.
        float Over(Part part)
        {
            var shown = MatAudit.Points(part.obj).Aggregate(ScrBox.Empty, (box, point) => box.With(level.world.Project(point)));
            return MathF.Max(MathF.Max(-shown.x0, shown.x1 - level.world.w), MathF.Max(-shown.y0, shown.y1 - level.world.h));
        }
    });

    [Theory, InlineData("toaster2"), InlineData("gpu"), InlineData("dinorobot")]
    public void ADeviceThatHasGrownOverThePicturesEdgeComesBackWhileTheHandRests(string key) => Rig.Run(() =>
    {
        var level = MatBench.Open(key, Screen.DefaultWidth, Screen.DefaultHeight);
        level.TornDown().Mended();
        while (level.Hints.HintPart() is { inDevice: false } next)
        {
            level.Moves.Fit(next).Play();
            Rig.Seconds(2);
            // Once everything is home and still the filter leaves no parts, so the finished device
            // isn't checked. Before that, only the left and right edges are.
            Assert.All(level.parts.Where(part => part.inDevice && !level.AllHomeStill), part =>
            {
                var shown = MatAudit.Points(part.obj).Aggregate(ScrBox.Empty, (box, point) => box.With(level.world.Project(point)));
                Assert.True(shown.x0 > 0 && shown.x1 < level.world.w, $"after {next}, {part} shows from {shown.x0} to {shown.x1}");
            });
        }
    });

    /// <param name="watch">Waits for a part's way out or in.</param>
    static void TakeApartAndRebuild(Level level, Action<Part, TweenTask> watch)
    {
        // The pattern ends the loop when nothing can be removed, and otherwise keeps both the
        // first part and the whole list. A part in plain view is preferred; failing that, the
        // device is turned to the first one's hole.
        while (level.parts.FindAll(part => level.Order.TearSet.Contains(part) && level.Order.CanRemove(part)) is [var first, ..] free)
        {
            var part = free.Find(level.Sight.InPlainView) ?? first;
            if (!level.Sight.InPlainView(part))
                level.View.TurnToHole(part, 0.45f).Play();
            // The removal is only begun here. If the watcher returned before its end, the next
            // round would find the part not yet out.
            watch(part, level.Moves.Remove(part));
        }
        level.Mended();
        while (level.Hints.HintPart() is { inDevice: false } next)
            watch(next, level.Moves.Fit(next));
    }

    /// <summary>Some of the part's edges, in its own frame.</summary>
    static List<(Vector3 from, Vector3 to)> EdgesOf(Part part)
    {
        // Thins the mesh so that measuring in every frame stays cheap. With 1000 triangles every
        // fifth is taken, about 200 edges; below 250 all are. Each triangle gives one edge,
        // between its first two corners, and counting starts anew in each mesh.
        const int Enough = 250;
        var meshes = Level.MeshesUnder(part.obj, withHidden: false).ToList();
        int every = 1 + meshes.Sum(each => each.mesh.Indices.Length) / 3 / Enough;
        return [.. meshes.SelectMany(each => Enumerable.Range(0, each.mesh.Indices.Length / 3).Where(i => i % every == 0)
            .Select(i => (Corner(each, 3 * i), Corner(each, 3 * i + 1))))];

        Vector3 Corner((Node node, Mesh mesh) each, int i) =>
            part.obj.PointToLocal(each.node.PointToWorld(each.mesh.Positions[each.mesh.Indices[i]]));
    }

    /// <summary>How much of the length of its edges passes through parts that are in the device.</summary>
    static float ShareInDevice(Level level, Part part, List<(Vector3 from, Vector3 to)> edges)
    {
        // Only parts hanging in the device's inner node are obstacles, and never the moving part
        // itself.
        var seated = level.parts.FindAll(other => other.inDevice && other != part && other.obj.Parent == level.inner)
            .ConvertAll(other => (other.colliders, box: Level.WorldBounds(other)));
        var now = edges.ConvertAll(edge => (from: part.obj.PointToWorld(edge.from), to: part.obj.PointToWorld(edge.to)));
        // An edge that meets a seated part counts with its whole length, not just the piece
        // inside. There must be at least one edge, as the sum of none would make this 0 / 0.
        return now.Where(edge => seated.Exists(other => Cuts(edge, other.box, other.colliders))).Sum(Length) / now.Sum(Length);

        static float Length((Vector3 from, Vector3 to) edge) => Vector3.Distance(edge.from, edge.to);

        // An edge without length has no direction to cast along. The boxes rule out most pairs
        // before the costlier ray, which reaches no further than the edge's end.
        static bool Cuts((Vector3 from, Vector3 to) edge, Bounds box, List<MeshCollider> colliders) =>
            edge.from != edge.to && box.Overlaps(new Bounds(Vector3.Min(edge.from, edge.to), Vector3.Max(edge.from, edge.to)))
            && colliders.Exists(each => each.Cast(new Ray(edge.from, (edge.to - edge.from).Normalised), out _, Length(edge)));
    }
}
