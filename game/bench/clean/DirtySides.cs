namespace Velmora.Bench;

/// <summary>
/// Which side of the bench part is dirty, and turning it to the player. The layers give directions in the device file's space, in which
/// x is negated.
/// </summary>
public sealed class DirtySides(Level level) : CleaningTopic(level)
{
    /// <summary>A layer's six sides, in the file's space.</summary>
    public static readonly Vector3[] SideAxes = [new(0, 1, 0), new(0, -1, 0), new(1, 0, 0), new(-1, 0, 0), new(0, 0, 1), new(0, 0, -1)];

    /// <summary>Top, bottom, left, right, front, back.</summary>
    public static readonly string[] SideNames = ["trên", "dưới", "trái", "phải", "trước", "sau"];

    // In both lists the earlier axis wins a tie, and opposite sides are neighbours.
    static readonly Vector3[] EntryAxes = [new(0, 1, 0), new(0, -1, 0), new(-1, 0, 0), new(1, 0, 0), new(0, 0, 1), new(0, 0, -1)];
    static readonly Vector3[] TurnAxes = [new(1, 0, 0), new(-1, 0, 0), new(0, 1, 0), new(0, -1, 0), new(0, 0, 1), new(0, 0, -1)];

    /// <summary>With this share of the dirt of its opposite, a side looks as dirty.</summary>
    const float AsDirty = 0.75f;

    /// <summary>Seconds of rest, in the middle of the work, after which the player is shown where the rest is, and how long that takes.</summary>
    const float ShowsAfter = 3, GleamSeconds = 2.4f;

    /// <summary>Likewise where all that can be seen is clean: nobody can find out by looking. The words stay until the rest is seen, or so long.</summary>
    public const float SaysAfter = 1.7f;
    const float SaidFor = 20;

    /// <summary>
    /// There is nothing to clean here when hardly anything that shows of the part is dirty, and hardly any of its dirt lies on this side: at
    /// most these shares, or these of all that is left.
    /// </summary>
    const float Nothing = 0.01f, HardlyAny = 0.03f, NothingOfAll = 0.0075f, HardlyAnyOfAll = 0.05f;

    /// <summary>Of what shows of the part: whoever rests before more dirt than this sees it, and isn't stuck.</summary>
    const float PlainToSee = 0.2f;

    /// <summary>Of what shows: less is a rim or a lug, and who sees the rest shine takes the part for clean.</summary>
    const float Trace = 0.04f;

    /// <summary>Of what shows: this little, nobody sees, however little dirt there was.</summary>
    const float Unseen = 0.002f;

    /// <summary>Between these two shares of the part's dirt in view, the last of a side begins to stand out.</summary>
    const float LittleHere = 0.1f, HardlyAnyHere = 0.03f;

    /// <summary>Between these two shares that the meter lacks, what is left begins to glow.</summary>
    const float GlowsFrom = 0.155f, GlowsFully = 0.135f;

    /// <summary>Of the part's dirt: whoever were sent to another side for so little would find next to nothing there.</summary>
    const float HardlyWorthATurn = 0.004f;

    /// <summary>The cosine between two ways from which one sees the same of a part.</summary>
    const float SameView = 0.99f;

    /// <summary>So many rays across and down tell what is seen of a part.</summary>
    const int Side = 30;

    readonly Dictionary<Part, Vector3> faceAreas = [];
    int turnsStopped;

    /// <summary>The player's seconds. The job's own clock lags behind where pictures are slow, and nobody waits by that.</summary>
    float clock;

    /// <summary>When the player was last busy with the part.</summary>
    float cleanTouchAt;

    /// <summary>The part's way to the camera at the last stroke; none once it has been turned.</summary>
    Vector3 rubbedFrom;

    /// <summary>The player was told that the rest lies on another side, and it hasn't come into view since.</summary>
    Part? toldToTurn;

    /// <summary>Words have told so to who rests.</summary>
    bool said;

    /// <summary>The player looks for this part's rest, which glows clearly until he rubs on.</summary>
    Part? soughtOn;

    /// <summary>The layer whose rest glows, and how much it does.</summary>
    (Dirt? layer, float strength) glow;

    /// <summary>How much the rest glows by itself, since there is so little of it; 0 to 1.</summary>
    float lastOfAll;

    /// <summary>A light that passes over all dirt has the say until then.</summary>
    float gleamsUntil;

    /// <summary>Of what the player sees of the part, the share that is dirty; after each measurement, none until somebody asks.</summary>
    float? dirtInSight;

    /// <summary>Something of what glows shows from here; after each measurement, none until somebody asks.</summary>
    bool? glowsHere;
    Func<Vector3, Vector3, bool>? showsRest;

    /// <summary>The places of the stage at which that was looked for, in steps, and at how many of them it shows.</summary>
    readonly HashSet<(int, int)> lookedAt = [];
    int glints;

    /// <summary>Of the part's dirt, the share that its layer finds on the side in view.</summary>
    float onThisSide;

    /// <summary>The side in view is clean, and another is not. What glows here is plain to see, however small.</summary>
    public bool NothingHere => HardlyAnythingHere && (lastOfAll == 0 || !GlowsHere(Cleaning.BenchDirt!));

    bool HardlyAnythingHere =>
        Cleaning.BenchDirt is { clean: false } layer && (DirtInSight(layer) < Unseen
            || (DirtInSight(layer) < MathF.Max(Nothing, HardlyAny * layer.Amount())
                && onThisSide < MathF.Max(NothingOfAll, HardlyAnyOfAll * layer.Amount())));

    /// <summary>
    /// Another side holds nearly all that is left. A trace that shows here glows, but doesn't tell whoever looks that the part is half dirty.
    /// </summary>
    public bool MostIsElsewhere =>
        NothingHere || (lastOfAll == 0 && Cleaning.BenchDirt is { clean: false } layer && FrontHoldsUnder(0.1f, leastElsewhere: 0)
            && DirtInSight(layer) < Trace);

    /// <summary>What is left glows.</summary>
    public bool Glows => lastOfAll > 0;

    /// <summary>
    /// The hand has just rubbed off the last that could be seen, and so little isn't worth a turn. Whoever has turned the part since looks for the
    /// rest, which mustn't go before his eyes, unless he looks from where it should show best, and can't see it: nobody will.
    /// </summary>
    public bool RestIsHidden()
    {
        const float LastOfAll = 0.02f, Squarely = 0.9f;
        if (Cleaning.BenchDirt is not { clean: false } layer || layer.Amount() is var left && left >= LastOfAll)
            return false;
        bool isTrace = left < HardlyWorthATurn;
        if (isTrace ? DirtInSight(layer) >= Unseen : GlowsHere(layer))
            return false;
        var toCamera = ToCamPart(level.RepairBench.benchPart!);
        return (isTrace && Vector3.Dot(rubbedFrom, toCamera) > SameView)
            || layer.DirtySide() is not { } side || Vector3.Dot(side, toCamera) > Squarely;
    }

    /// <summary>Whoever asks for the rest means the dirt on another side, and not the trace of it that may show here.</summary>
    bool LittleHereOfAll => NothingHere || FrontHoldsUnder(0.1f, leastElsewhere: 0)
        || (HardlyAnythingHere && Cleaning.BenchDirt is { } layer && onThisSide < 0.3f * layer.ShownToward(DirtiestView(layer)));

    /// <summary>Whoever rests now may take the part for clean.</summary>
    bool MissesTheRest => Cleaning.Verdict.Begun && !Told && Cleaning.BenchDirt is { clean: false } layer
        && (lastOfAll > 0 || NothingHere || DirtInSight(layer) < PlainToSee);

    public bool Told => toldToTurn != null && toldToTurn == level.RepairBench.benchPart;

    /// <summary>How near the side in view is to being clean, from 0 with more than a little on it to 1 with hardly any.</summary>
    public float LastOfSide { get; private set; }

    public static bool OldEntryBox => Switches.Has("-oldentrybox");

    /// <summary>The second job leaves the turning to the player, who is to learn it there.</summary>
    public bool FlipLessonHolds => level.index == 1 && !level.RepairBench.flipLessonDone && !level.replay;

    /// <summary>The side in view holds far less dirt than another.</summary>
    public bool FrontSideDone => FrontHoldsUnder(0.25f, leastElsewhere: 0);

    /// <summary>The way from the part to the camera, as its layer reckons.</summary>
    public Vector3 ToCamPart(Part part) => Maths.Mirror(part.obj.DirectionToLocal(level.ToCamera(part.obj.Position)));

    /// <summary>The screen's up as the part knew it in the device, in its own frame.</summary>
    public Vector3 NaturalUp(Part part) =>
        ((level.View.startQuat * level.inner.LocalRotation * part.homeQuat).Inverted * Eye.Up).Normalised;

    /// <summary>What is drawn or written on that side of the part is the right way up as it stands, as it would be on the device.</summary>
    public bool StandsUpright(Part part, Vector3 side)
    {
        var inDevice = level.inner.LocalRotation * part.homeQuat;
        return Vector3.Dot(InWorld(part, inDevice.Inverted * level.View.UpperEdge(inDevice * side)), Eye.Up) > 0;
    }

    /// <summary>Along the part's own axes.</summary>
    public static Vector3 PartSize(Part part)
    {
        return OldEntryBox ? part.box.Size : new Vector3(Along(Vector3.UnitX), Along(Vector3.UnitY), Along(Vector3.UnitZ));

        float Along(Vector3 axis) => Vector3.Dot(Vector3.Abs(part.homeQuat * axis), part.box.Size);
    }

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
        // The verdict asks in the middle of a stroke, which must not allocate.
        var (toCamera, most, name) = (ToCamPart(part), -1f, "");
        foreach (var side in sides)
        {
            if (side.side is >= 0 and <= 5 && side.left > most && Vector3.Dot(SideAxes[side.side], toCamera) >= 0.25f)
                (most, name) = (side.left, SideNames[side.side]);
        }
        return (MathF.Max(most, 0), name);
    }

    /// <summary>The area of the part's outline, seen along each of its own axes.</summary>
    public Vector3 FaceAreas(Part part)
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

    /// <summary>
    /// The face that the part shows when it comes to the bench, in its own frame: a large one among the dirty ones. Of two opposite ones
    /// that are about as dirty it is the one that lies up on the mat, which is seldom a hollow back.
    /// </summary>
    public Vector3? EntrySide(Part part)
    {
        if (Cleaning.DirtOf(part) is not { clean: false } layer || layer.DirtySide() is not { } dirty)
            return null;
        // What is seen from its edge doesn't make a side look dirty.
        float[] dirt = Array.ConvertAll(EntryAxes, axis =>
            layer.LeftToward(axis) is (_, > 0) ? layer.ShownToward(axis) : MathF.Max(Vector3.Dot(axis, dirty), 0));
        float most = dirt.Max();
        if (layer.viewDir != null || most <= 0)
            return Maths.Mirror(dirty);

        var areas = !OldEntryBox && FaceAreas(part) is var measured && Vector3.Sum(measured) > 0 ? measured : BoxAreas(PartSize(part));
        int best = Enumerable.Range(0, EntryAxes.Length).Where(i => dirt[i] >= 0.25f * most)
            .MaxBy(i => Vector3.Dot(Vector3.Abs(EntryAxes[i]), areas) * (1 + 0.3f * dirt[i] / most));
        int opposite = best ^ 1;
        return Maths.Mirror(EntryAxes[dirt[opposite] >= AsDirty * dirt[best] && LiesUp(opposite) ? opposite : best]);

        bool LiesUp(int i) => (level.Mat.RestPoses.Lay(part).q * part.homeQuat * Maths.Mirror(EntryAxes[i])).Y > 0.5f;
    }

    /// <summary>The turn of the bench that shows the large face nearest to a direction of the part, with its top up.</summary>
    public Quaternion SquareTurn(Quaternion partQ, Vector3 dir, Vector3? size, Vector3? natUp)
    {
        var areas = size is { } known ? Vector3.Max(BoxAreas(known), new Vector3(0.0001f)) : Vector3.One;
        var face = TurnAxes.MaxBy(axis => MathF.Max(Vector3.Dot(axis, dir) + 0.05f, 0) * MathF.Sqrt(Vector3.Dot(Vector3.Abs(axis), areas)));
        var toCamera = level.ToCamera(level.RepairBench.Bench().Position);
        var facing = Level.ThreeFromTo((partQ * face).Normalised, toCamera);

        var screenUp = Maths.ProjectOnPlane(Eye.Up, toCamera).Normalised;
        var up = natUp is { } natural && MathF.Abs(Vector3.Dot(face, natural)) < 0.8f ? natural : (facing * partQ).Inverted * screenUp;
        var top = TurnAxes.Where(axis => MathF.Abs(Vector3.Dot(axis, face)) <= 0.5f).MaxBy(axis => Vector3.Dot(axis, up));
        // A roll about the line of sight: the shortest arc between opposite directions could turn the face away again.
        return Maths.AngleAxis(Maths.SignedAngle(facing * partQ * top, screenUp, toCamera), toCamera) * facing;
    }

    /// <param name="first">The part has just come to the bench.</param>
    public void FaceDirtySide(Part part, bool byPlayer, bool first)
    {
        if ((!byPlayer && FlipLessonHolds) || part != level.RepairBench.benchPart
            || Cleaning.DirtOf(part) is not { } layer || layer.DirtySide() is not { } dirty)
            return;
        var side = (first ? EntrySide(part) : null) ?? Maths.Mirror(dirty);
        // A view that the plan asks for may look into a hollow, whose walls hide behind its rim when seen at a slant.
        if (Vector3.Dot(InWorld(part, side), level.ToCamera(level.RepairBench.Bench().Position)) > (layer.viewDir != null ? 0.99f : 0.9f))
            return;
        TurnTo(layer.viewDir != null ? TurnShowing(part, side) : Squared(part, side), 0.55f);
    }

    Quaternion Squared(Part part, Vector3 side) => SquareTurn(part.obj.LocalRotation, side, PartSize(part), NaturalUp(part));

    /// <summary>Square to the camera, where that still shows the side.</summary>
    Quaternion TurnShowing(Part part, Vector3 side)
    {
        var (bench, square) = (level.RepairBench.Bench(), Squared(part, side));
        var toCamera = level.ToCamera(bench.Position);
        bool shows = Vector3.Dot(square * part.obj.LocalRotation * side, toCamera) > 0.9f;
        return shows ? square : Level.ThreeFromTo(InWorld(part, side), toCamera) * bench.Rotation;
    }

    /// <summary>The part may have turned since somebody looked, or some of its dirt has gone.</summary>
    public void LookAnew() => (dirtInSight, glowsHere) = (null, null);

    float DirtInSight(Dirt layer) => dirtInSight ??= LookForDirt(level.RepairBench.benchPart!, layer);

    /// <summary>By rays: a layer knows only fourteen views, and from none of them all the walls of a hollow into which one looks.</summary>
    float LookForDirt(Part part, Dirt layer)
    {
        var frame = level.StageRectOf(Level.WorldBounds(part));
        int seen = 0, dirty = 0;
        for (int i = 0; i < Side * Side; i++)
        {
            var at = frame.Min + frame.Size * new Vector2(i % Side + 0.5f, i / Side + 0.5f) / Side;
            world.PickShared(at.X, at.Y, out var hits);
            if (hits.Count == 0 || !part.colliders.Contains(hits[0].Collider))
                continue;
            seen++;
            dirty += IsDirty(layer, hits[0]) ? 1 : 0;
        }
        return dirty / MathF.Max(1, seen);
    }

    static bool IsDirty(Dirt layer, in RayHit hit, float films = 2) =>
        layer.Colliders.Contains(hit.Collider) && layer.DirtAt(hit.Uv) > films * layer.Film && Cleaning.CanWipe(layer, hit);

    /// <summary>The rays pass by what is as thin as a rim.</summary>
    bool GlowsHere(Dirt layer)
    {
        if (glowsHere is { } known)
            return known;
        lookedAt.Clear();
        glints = 0;
        glowsHere = DirtInSight(layer) >= Unseen || layer.RestIsSeen(showsRest ??= ShowsRest);
        return glowsHere.Value;
    }

    /// <summary>A glint catches the eye, with what shows at this place of the bench part and just beside it.</summary>
    bool ShowsRest(Vector3 place, Vector3 normal)
    {
        // At an edge, the faces of one place look several ways.
        const float Step = 4, Away = -0.35f;
        const int Enough = 2;
        var (part, layer) = (level.RepairBench.benchPart!.obj, Cleaning.BenchDirt!);
        var point = part.PointToWorld(place);
        if (Vector3.Dot(part.DirectionToWorld(normal), (world.cam.Node.Position - point).Normalised) < Away)
            return false;
        var at = Vector2.Round(world.Project(point) / Step);
        for (int i = 0; i < 9 && glints < Enough; i++)
        {
            var (x, y) = ((int)at.X + i % 3 - 1, (int)at.Y + i / 3 - 1);
            if (!lookedAt.Add((x, y)))
                continue;
            world.PickShared(Step * x, Step * y, out var hits);
            glints += hits.Count > 0 && IsDirty(layer, hits[0], films: 1) ? 1 : 0;
        }
        return glints >= Enough;
    }

    /// <summary>Notes whether the player still sees what he saw at his last stroke.</summary>
    public void WatchView()
    {
        if (level.RepairBench.benchPart is not { } part)
            return;
        var toCamera = ToCamPart(part);
        if (level.Hands.scrubMode)
            rubbedFrom = toCamera;
        else if (Vector3.Dot(rubbedFrom, toCamera) < SameView)
            rubbedFrom = default;
    }

    /// <summary>How much there still is to clean in view, as the verdict measures it.</summary>
    public void LookAtFront(Dirt layer)
    {
        onThisSide = layer.ShownToward(ToCamPart(level.RepairBench.benchPart!));
        lastOfAll = Maths.InverseLerp(GlowsFrom, GlowsFully, Cleaning.ShownLeft(layer));
        if (toldToTurn != null && !(lastOfAll > 0 ? NothingHere : LittleHereOfAll))
            toldToTurn = null;
        LastOfSide = Cleaning.Verdict.Begun ? Maths.Clamp01((LittleHere - onThisSide) / (LittleHere - HardlyAnyHere)) : 0;
    }

    /// <summary>
    /// Only in the first job the bench turns by itself, as soon as the side in view is clean and the player has let go. In any job, whoever
    /// rubs in vain or rests in the middle of the work is shown where the rest is.
    /// </summary>
    public void TickTurnTip()
    {
        clock += Seconds;
        TickGlow();
        bool ready = Cleaning.On && !level.RepairBench.taskOpen && !level.lost && !level.Lock.InputLocked;
        bool turns = level.View.TurnsByHand, rests = ready && !turns && !level.Hands.Touching;
        if (!rests)
            (cleanTouchAt, said) = (clock, false);
        if (turns)
            Cleaning.Verdict.TurnedByPlayer();
        if (rests && level.index == 0 && clock - cleanTouchAt > 0.45f && (FrontHoldsUnder(0.12f, leastElsewhere: 0.02f) || NothingHere))
        {
            cleanTouchAt = clock + 0.6f;
            FaceDirtySide(level.RepairBench.benchPart!, byPlayer: false, first: false);
        }
        else if (ready && !Cleaning.Verdict.IsFull && (Cleaning.Verdict.turnAsk || (rests && MissesTheRest && clock - cleanTouchAt > ShowsAfter)))
        {
            ShowRest();
        }
        else if (rests && !said && MissesTheRest && MostIsElsewhere && clock - cleanTouchAt > SaysAfter)
        {
            SayElsewhere();
        }
    }

    /// <summary>
    /// The drag that brings round what shows most of the dirt, a side or a corner, in stage units: for who was told of it, and rests.
    /// </summary>
    public Vector2? DragToRest()
    {
        const float Calm = 0.8f;
        return Told && clock - cleanTouchAt >= Calm && LittleHereOfAll && Cleaning.BenchDirt is { } layer
            ? level.View.DragFor(InWorld(toldToTurn!, Maths.Mirror(DirtiestView(layer)))) : null;
    }

    /// <summary>
    /// How the bench stands when what is left of the dirt shows, for a mouse that turns a clean side away: it can lie under a rim, or on a third
    /// side. Null where this side has enough of it.
    /// </summary>
    /// <param name="turnedOver">How it stands when the part is just turned over.</param>
    public Quaternion? ShowingRest(Quaternion turnedOver)
    {
        const float Opposite = -0.9f;
        if (!Input.ByMouse || !LittleHereOfAll)
            return null;
        var (part, bench) = (level.RepairBench.benchPart!, level.RepairBench.Bench());
        var (side, toCamera) = (Maths.Mirror(DirtiestView(Cleaning.BenchDirt!)), level.ToCamera(bench.Position));
        var rest = InWorld(part, side);
        if (Vector3.Dot(rest, toCamera) >= Opposite)
            return Righted(part, Level.ThreeFromTo(rest, toCamera) * bench.Rotation, toCamera);
        // Seen at a slant, it could still hide in a hollow.
        return Level.ThreeFromTo((turnedOver * part.obj.LocalRotation * side).Normalised, toCamera) * turnedOver;
    }

    /// <summary>The last of the dirt glows clearly until the player rubs on.</summary>
    public void SeekRest() => soughtOn = lastOfAll > 0 ? level.RepairBench.benchPart : null;

    /// <summary>The turn of the bench in which the same side shows, and isn't on its head.</summary>
    Quaternion Righted(Part part, Quaternion turn, Vector3 toCamera)
    {
        var up = turn * part.obj.LocalRotation * NaturalUp(part);
        return Vector3.Dot(up, Eye.Up) > -0.5f ? turn : Maths.AngleAxis(180, toCamera) * turn;
    }

    /// <summary>Of those that the player hasn't before him.</summary>
    Vector3 DirtiestView(Dirt layer)
    {
        var present = ToCamPart(level.RepairBench.benchPart!);
        return DirtView.Views.Where(view => Vector3.Dot(view.Way, present) < 0.9f)
            .MaxBy(view => view.Weight * layer.ShownToward(view.Way)).Way;
    }

    /// <summary>
    /// The last of the dirt glows softly until it is rubbed off, and clearly for who asks or rests. It breathes, or it would pass for the colour of
    /// the part.
    /// </summary>
    void TickGlow()
    {
        const float Softly = 1.3f, Clearly = 2.2f, InSeconds = 0.6f, Breath = 1.8f, Ebbs = 0.75f;
        var (part, layer) = (level.RepairBench.benchPart, Cleaning.On ? Cleaning.BenchDirt : null);
        if (level.Hands.scrubMode || part != soughtOn)
            soughtOn = null;
        if (layer == null || clock < gleamsUntil)
            return;
        float goal = soughtOn != null ? Clearly : Softly * lastOfAll, before = glow.layer == layer ? glow.strength : 0;
        if (goal == 0 && before == 0)
            return;
        glow = (layer, Maths.MoveTowards(before, goal, Clearly * Seconds / InSeconds));
        float breath = 1 - Ebbs * (0.5f + 0.5f * MathF.Sin(MathF.Tau * clock / Breath));
        layer.Glint(glow.strength * breath, Vector3.Zero, 0, 1);
    }

    /// <summary>
    /// A warm light passes over all dirt that is left, twice. Where none can be seen from here, words say so; the lesson on flipping has its
    /// own. For who has asked, the part turns to its dirt, and the last of that glows.
    /// </summary>
    /// <param name="asked">The player did so.</param>
    /// <returns>Resolves when the part has turned.</returns>
    public TweenTask ShowRest(bool asked = false)
    {
        const float Passes = 2, Breadth = 1.2f, Little = 0.05f, TurnSeconds = 0.7f;
        var (part, layer) = (level.RepairBench.benchPart!, Cleaning.BenchDirt!);
        cleanTouchAt = clock;
        Cleaning.Verdict.TurnedByPlayer();
        if (asked && (lastOfAll > 0 || (!FlipLessonHolds && LittleHereOfAll)))
        {
            // Much of it is plain to see, and would pass for gold.
            toldToTurn = null;
            SeekRest();
            return LittleHereOfAll ? TurnTo(TurnShowing(part, Maths.Mirror(DirtiestView(layer))), TurnSeconds) : TweenTask.Done();
        }

        // What glows already needs no light to pass over it.
        if (!NothingHere && lastOfAll > 0)
        {
            soughtOn = part;
            return TweenTask.Done();
        }
        // A thin rim of dust would pass for metal that shines.
        float strength = 1 + 2 * Maths.InverseLerp(PlainToSee, Little, DirtInSight(layer));
        if (!MostIsElsewhere)
        {
            (cleanTouchAt, gleamsUntil, glow) = (clock + GleamSeconds, clock + GleamSeconds, default);
            tw.Run(GleamSeconds, Gleam, Ease.Linear);
        }
        else if (SayElsewhere() && !FlipLessonHolds)
        {
            toldToTurn = part;
        }
        return TweenTask.Done();

        void Gleam(float k)
        {
            if (Cleaning.Shine.StreakOf(part.obj) is { } streak)
                layer.Glint(strength * Maths.Clamp01(5 * MathF.Min(k, 1 - k)), streak.Dir, streak.At(Passes * k % 1), Breadth * streak.Width);
        }
    }

    /// <summary>The words stay until the rest shows. While the lesson on flipping is due, its hand comes to who rests, and its words to who rubs on.</summary>
    /// <returns>False where something else tells the player, or nothing need be said.</returns>
    bool SayElsewhere()
    {
        var part = level.RepairBench.benchPart!;
        if ((FlipLessonHolds && !level.Hands.Touching) || Cleaning.Verdict.IsFull || Cleaning.Verdict.ReadsFull(part, Cleaning.BenchDirt!))
            return false;
        string words = FlipLessonHolds ? Lang.T("Teach/Double_Tap_To_Flip_The_Part", "DOUBLE-TAP to flip the part")
            : Lang.T("Clean/Another_Side_Is_Still_Dirty", "Another side is still dirty");
        if (!said && !(hud.HeadlineShown && hud.headline.Words == words))
        {
            hud.Headline(words, SaidFor,
                holds: () => part == level.RepairBench.benchPart && MostIsElsewhere && !Cleaning.Verdict.IsFull);
        }
        return said = true;
    }

    /// <summary>Ends a turn of the bench that is under way.</summary>
    public void StopTurning() => turnsStopped++;

    public void AutoFaceDirty()
    {
        if (level.RepairBench.benchPart is { } part)
            FaceDirtySide(part, byPlayer: false, first: false);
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

    static Vector3 BoxAreas(Vector3 size) => new(size.Y * size.Z, size.X * size.Z, size.X * size.Y);

    Vector3 InWorld(Part part, Vector3 side) => (level.RepairBench.Bench().Rotation * part.obj.LocalRotation * side).Normalised;

    bool FrontHoldsUnder(float share, float leastElsewhere) =>
        Cleaning.BenchDirt?.LeftToward(ToCamPart(level.RepairBench.benchPart!)) is var (front, most) && most > leastElsewhere
            && front < share * most;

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
}
