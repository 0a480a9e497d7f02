namespace Velmora.Bench;

/// <summary>
/// Which side of the bench part is dirty, and the turn that shows it to the player. The layers give directions in the device file's space, in
/// which x is negated.
/// </summary>
public sealed class DirtySides(Level level) : CleaningTopic(level)
{
    /// <summary>A layer's six sides, in the file's space.</summary>
    public static readonly Vector3[] SideAxes = [new(0, 1, 0), new(0, -1, 0), new(1, 0, 0), new(-1, 0, 0), new(0, 0, 1), new(0, 0, -1)];

    /// <summary>Top, bottom, left, right, front, back.</summary>
    static readonly string[] SideNames = ["trên", "dưới", "trái", "phải", "trước", "sau"];

    // The layer's, and the part's own. In both lists the earlier axis wins a tie, and opposite sides are neighbours: i ^ 1 is that of i.
    static readonly Vector3[] EntryAxes = [new(0, 1, 0), new(0, -1, 0), new(-1, 0, 0), new(1, 0, 0), new(0, 0, 1), new(0, 0, -1)];
    static readonly Vector3[] TurnAxes = [new(1, 0, 0), new(-1, 0, 0), new(0, 1, 0), new(0, -1, 0), new(0, 0, 1), new(0, 0, -1)];

    readonly Dictionary<Part, Vector3> faceAreas = [];
    int turnsStopped;

    /// <summary>The second job leaves the turning to the player, who is to learn it there.</summary>
    public bool FlipLessonHolds => level.index == 1 && !level.RepairBench.flipLessonDone && !level.replay;

    static bool OldEntryBox => Switches.Has("-oldentrybox");

    /// <summary>Where most of the bench part's dirt shows that the player hasn't before him, in the part's own frame.</summary>
    Vector3 RestSide => Maths.Mirror(DirtiestElsewhere(Cleaning.BenchDirt!));

    /// <summary>The way from the part to the camera, as its layer reckons.</summary>
    public Vector3 ToCamPart(Part part) => Maths.Mirror(part.obj.DirectionToLocal(level.ToCamera(part.obj.Position)));

    /// <summary>Each dirty side with the share of its dirt that is left, and how squarely it faces the camera.</summary>
    public List<(int side, float left, string name, float facing)> SidesNow(Part part)
    {
        var toCamera = ToCamPart(part);
        var sides = Cleaning.DirtOf(part)?.SidesLeft().Where(side => side.side is >= 0 and <= 5) ?? [];
        return [.. sides.Select(side => (side.side, side.left, SideNames[side.side], Vector3.Dot(SideAxes[side.side], toCamera)))];
    }

    /// <summary>The dirtiest of the sides that the player can see.</summary>
    public (float left, string name) DirtSeen(Part part)
    {
        if (Cleaning.DirtOf(part) is not { clean: false } layer)
            return (0, "");
        var sides = layer.SidesLeft();
        if (sides.Count == 0)
            return (layer.WorstLeft(), "chính");
        // With a larger one, sides that are seen at a slant no longer count.
        const float Seen = 0.25f;
        // The verdict asks in the middle of a stroke, which must not allocate.
        var (toCamera, most, name) = (ToCamPart(part), -1f, "");
        foreach (var side in sides)
        {
            if (side.side is >= 0 and <= 5 && side.left > most && Vector3.Dot(SideAxes[side.side], toCamera) >= Seen)
                (most, name) = (side.left, SideNames[side.side]);
        }
        return (MathF.Max(most, 0), name);
    }

    /// <summary>The way from which most of the dirt shows, of those that the player hasn't before him.</summary>
    public Vector3 DirtiestElsewhere(Dirt layer)
    {
        // With a larger one, views nearer to the present one count, too.
        const float Present = 0.9f;
        var present = ToCamPart(level.RepairBench.benchPart!);
        return DirtView.Views.Where(view => Vector3.Dot(view.Way, present) < Present)
            .MaxBy(view => view.Weight * layer.ShownToward(view.Way)).Way;
    }

    /// <summary>How the bench stands when a part that comes to it shows its <see cref="EntrySide"/>; none for a clean one.</summary>
    public Quaternion? EntryTurn(Part part) => EntrySide(part) is { } side ? SquareTurn(part, part.homeQuat, side) : null;

    /// <summary>
    /// The face that the part shows when it comes to the bench, in its own frame: a large one among the dirty ones. Of two opposite ones
    /// that are about as dirty it is the one that lies up on the mat, which is seldom a hollow back.
    /// </summary>
    Vector3? EntrySide(Part part)
    {
        // Of the dirt on the dirtiest side, and on the opposite one. With larger shares, a large face and the one that lies up are passed over
        // unless they are dirtier.
        const float DirtyEnough = 0.25f, AsDirty = 0.75f;
        // With a larger one, a dirtier face wins over a larger one.
        const float DirtCounts = 0.3f;
        if (Cleaning.DirtOf(part) is not { clean: false } layer || layer.DirtySide() is not { } dirty)
            return null;
        // What is seen from its edge doesn't make a side look dirty.
        bool isMeasured = layer.LeftToward(dirty) is (_, > 0);
        float[] dirt = Array.ConvertAll(EntryAxes, axis => isMeasured ? layer.ShownToward(axis) : MathF.Max(Vector3.Dot(axis, dirty), 0));
        float most = dirt.Max();
        if (layer.viewDir != null || most <= 0)
            return Maths.Mirror(dirty);

        var areas = !OldEntryBox && FaceAreas(part) is var measured && Vector3.Sum(measured) > 0 ? measured : BoxAreas(PartSize(part));
        int best = Enumerable.Range(0, EntryAxes.Length).Where(i => dirt[i] >= DirtyEnough * most)
            .MaxBy(i => Vector3.Dot(Vector3.Abs(EntryAxes[i]), areas) * (1 + DirtCounts * dirt[i] / most));
        int opposite = best ^ 1;
        return Maths.Mirror(EntryAxes[dirt[opposite] >= AsDirty * dirt[best] && LiesUp(opposite) ? opposite : best]);

        bool LiesUp(int i) => (level.Mat.RestPoses.Lay(part).q * part.homeQuat * Maths.Mirror(EntryAxes[i])).Y > 0.5f;
    }

    /// <summary>About the area of the part's outline, seen along each of its own axes. A hollow's walls count, too.</summary>
    Vector3 FaceAreas(Part part)
    {
        if (faceAreas.TryGetValue(part, out var known))
            return known;
        var sum = Vector3.Zero;
        foreach (var renderer in part.obj.AllUnder<MeshRenderer>(inactiveToo: true))
        {
            if (renderer.Mesh is not { } mesh || !renderer.Enabled || !renderer.Node.Active || DirtPlan.IsOverlay(renderer))
                continue;
            var toPart = renderer.Node.LocalToWorld * part.obj.WorldToLocal;
            var points = mesh.Positions;
            var corners = mesh.Indices;
            for (int i = 0; i + 2 < corners.Length; i += 3)
            {
                var first = Vector3.TransformNormal(points[corners[i + 1]] - points[corners[i]], toPart);
                sum += Vector3.Abs(Vector3.Cross(first, Vector3.TransformNormal(points[corners[i + 2]] - points[corners[i]], toPart)));
            }
        }
        return faceAreas[part] = sum / 4;
    }

    /// <summary>Along the part's own axes.</summary>
    static Vector3 PartSize(Part part)
    {
        return OldEntryBox ? part.box.Size : new Vector3(Along(Vector3.UnitX), Along(Vector3.UnitY), Along(Vector3.UnitZ));

        float Along(Vector3 axis) => Vector3.Dot(Vector3.Abs(part.homeQuat * axis), part.box.Size);
    }

    static Vector3 BoxAreas(Vector3 size) => new(size.Y * size.Z, size.X * size.Z, size.X * size.Y);

    /// <summary>Turns a dirty side to the player: the one that the plan asks for, while it has dirt, or else the dirtiest.</summary>
    /// <param name="first">The part has just come to the bench.</param>
    public void FaceDirtySide(bool first = false)
    {
        if (FlipLessonHolds || level.RepairBench.benchPart is not { } part
            || Cleaning.DirtOf(part) is not { } layer || layer.DirtySide() is not { } dirty)
            return;
        var side = (first ? EntrySide(part) : null) ?? Maths.Mirror(dirty);
        // A view that the plan asks for may look into a hollow, whose walls hide behind its rim when seen at a slant.
        if (Vector3.Dot(InWorld(part, side), level.ToCamera(level.RepairBench.Bench().Position)) > (layer.viewDir != null ? 0.99f : 0.9f))
            return;
        TurnTo(layer.viewDir != null ? TurnShowing(part, side) : SquareTurn(part, part.obj.LocalRotation, side), 0.55f);
    }

    /// <summary>Turns the part to where most of the dirt shows that the player hasn't before him.</summary>
    public TweenTask TurnToRest() => TurnTo(TurnShowing(level.RepairBench.benchPart!, RestSide), 0.7f);

    /// <summary>The drag that does the same, in stage units.</summary>
    public Vector2 DragToRest() => level.View.DragFor(InWorld(level.RepairBench.benchPart!, RestSide));

    /// <summary>
    /// How the bench stands when what is left of the dirt shows, for a mouse that turns a clean side away: it can lie under a rim, or on a third
    /// side. Null where this side has enough of it.
    /// </summary>
    /// <param name="turnedOver">How it stands when the part is just turned over.</param>
    public Quaternion? ShowingRest(Quaternion turnedOver)
    {
        const float Opposite = -0.9f;
        if (!Input.ByMouse || !Cleaning.InView.LittleHere)
            return null;
        var (part, bench) = (level.RepairBench.benchPart!, level.RepairBench.Bench());
        var (side, toCamera) = (RestSide, level.ToCamera(bench.Position));
        var rest = InWorld(part, side);
        if (Vector3.Dot(rest, toCamera) >= Opposite)
            return Righted(part, Level.ThreeFromTo(rest, toCamera) * bench.Rotation, toCamera);
        // Seen at a slant, it could still hide in a hollow.
        return Level.ThreeFromTo((turnedOver * part.obj.LocalRotation * side).Normalised, toCamera) * turnedOver;
    }

    /// <summary>Turns the dirtiest view straight to the camera, square or not.</summary>
    public void AutoTurnDirty()
    {
        if (Cleaning.BenchDirt is not { } layer
            || (layer.DirtySide() ?? layer.WayToWorst(ToCamPart(level.RepairBench.benchPart!))) is not { } dirty)
            return;
        var bench = level.RepairBench.Bench();
        TurnTo(Level.ThreeFromTo(InWorld(level.RepairBench.benchPart!, Maths.Mirror(dirty)),
            level.ToCamera(bench.Position)) * bench.Rotation, 0.5f);
    }

    public void AutoTurnOver()
    {
        if (level.RepairBench.benchPart != null)
            TurnTo(Maths.AngleAxis(180, Eye.Right) * level.RepairBench.Bench().Rotation, 0.5f);
    }

    TweenTask TurnTo(Quaternion goal, float seconds)
    {
        var from = level.RepairBench.Bench().Rotation;
        return Turn(seconds, k => Maths.Slerp(from, goal, k));
    }

    /// <summary>Turns the bench until another turn begins.</summary>
    public TweenTask Turn(float seconds, Func<float, Quaternion> way)
    {
        StopTurning();
        var (bench, stops) = (level.RepairBench.Bench(), turnsStopped);
        return tw.Run(seconds, k =>
        {
            if (stops == turnsStopped)
                bench.Rotation = way(k);
        }, Ease.InOutCubic);
    }

    /// <summary>Ends a turn of the bench that is under way.</summary>
    public void StopTurning() => turnsStopped++;

    /// <summary>Square to the camera, where that still shows the side.</summary>
    Quaternion TurnShowing(Part part, Vector3 side)
    {
        var (bench, square) = (level.RepairBench.Bench(), SquareTurn(part, part.obj.LocalRotation, side));
        var toCamera = level.ToCamera(bench.Position);
        bool shows = Vector3.Dot(square * part.obj.LocalRotation * side, toCamera) > 0.9f;
        return shows ? square : Level.ThreeFromTo(InWorld(part, side), toCamera) * bench.Rotation;
    }

    /// <summary>The turn of the bench that shows the large face nearest to a side of the part, with its top up.</summary>
    /// <param name="partQ">How the part lies on the bench.</param>
    Quaternion SquareTurn(Part part, Quaternion partQ, Vector3 side)
    {
        var (areas, natural) = (Vector3.Max(BoxAreas(PartSize(part)), new Vector3(0.0001f)), NaturalUp(part));
        var face = TurnAxes.MaxBy(axis => MathF.Max(Vector3.Dot(axis, side) + 0.05f, 0) * MathF.Sqrt(Vector3.Dot(Vector3.Abs(axis), areas)));
        var toCamera = level.ToCamera(level.RepairBench.Bench().Position);
        var facing = Level.ThreeFromTo((partQ * face).Normalised, toCamera);

        var screenUp = Maths.ProjectOnPlane(Eye.Up, toCamera).Normalised;
        var up = MathF.Abs(Vector3.Dot(face, natural)) < 0.8f ? natural : (facing * partQ).Inverted * screenUp;
        var top = TurnAxes.Where(axis => MathF.Abs(Vector3.Dot(axis, face)) <= 0.5f).MaxBy(axis => Vector3.Dot(axis, up));
        // A roll about the line of sight: the shortest arc between opposite directions could turn the face away again.
        return Maths.AngleAxis(Maths.SignedAngle(facing * partQ * top, screenUp, toCamera), toCamera) * facing;
    }

    /// <summary>The turn of the bench in which the same side shows, and isn't on its head.</summary>
    Quaternion Righted(Part part, Quaternion turn, Vector3 toCamera)
    {
        var up = turn * part.obj.LocalRotation * NaturalUp(part);
        return Vector3.Dot(up, Eye.Up) > -0.5f ? turn : Maths.AngleAxis(180, toCamera) * turn;
    }

    /// <summary>What is drawn or written on that side of the part is the right way up as it stands, as it would be on the device.</summary>
    public bool StandsUpright(Part part, Vector3 side)
    {
        var inDevice = level.inner.LocalRotation * part.homeQuat;
        return Vector3.Dot(InWorld(part, inDevice.Inverted * level.View.UpperEdge(inDevice * side)), Eye.Up) > 0;
    }

    /// <summary>The screen's up as the part knew it in the device, in its own frame.</summary>
    Vector3 NaturalUp(Part part) =>
        ((level.View.startQuat * level.inner.LocalRotation * part.homeQuat).Inverted * Eye.Up).Normalised;

    Vector3 InWorld(Part part, Vector3 side) => (level.RepairBench.Bench().Rotation * part.obj.LocalRotation * side).Normalised;
}
