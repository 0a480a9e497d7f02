/*
 * Answers questions about a running job and starts moves in it by forwarding to the level's
 * topics, such as Order, Sight, Picking, Moves and View. It keeps no state of its own, so an
 * answer holds only for the moment of the call. A caller typically asks first, for instance
 * whether a part can be removed, then starts the matching move and awaits its TweenTask. When a
 * part can't be taken, WhyNot puts the relevant answers into a single line of text.
 */
using System.Text;

namespace Velmora.Bench;

/// <summary>
/// For automatic players, probes and lessons. Each goes the road of the player's own hands, so a bot meets exactly the player's rules.
/// </summary>
public sealed class Queries(Level level) : Topic(level)
{
    /// <summary>
    /// The needs are keyed by part, the result by id. DistinctBy keeps the first entry of an id,
    /// because ToDictionary throws on a repeated key.
    /// </summary>
    public Dictionary<string, List<string>> DebugNeeds =>
        level.Order.needs.DistinctBy(entry => entry.Key.Id)
            .ToDictionary(entry => entry.Key.Id, entry => entry.Value.ConvertAll(part => part.Id));

    public bool PartHasIssue(Part part) => Level.HasIssue(part);
    public bool PartCanRemove(Part part) => level.Order.CanRemove(part);
    public bool PartCanInstall(Part part) => level.Order.CanInstall(part);
    public bool PartFacesCamera(Part part) => level.Sight.FacesCamera(part);
    public bool PartScrewVisible(Part part) => level.Sight.ScrewVisible(part);
    public bool HoleFacing(Part part) => level.Marks.Ghosts.HoleFaces(part);
    public bool FitFacingNow(Part part) => level.Sight.FitFacing(part);
    /// <summary>
    /// Takes the same picking as a touch at this point of the stage, so a part covered there by
    /// another is not the one to expect.
    /// </summary>
    public Part? PartAt(float x, float y) => level.Picking.PickPart(x, y);
    public Bounds PartBounds(Part part) => Level.WorldBounds(part);
    public (List<Vector3> directions, List<float> shares) DebugFaces(Part part) => level.Sight.FaceOrder(part);

    public TweenTask AutoRemove(Part part) => level.Moves.Remove(part);
    public TweenTask AutoInstall(Part part) => level.Moves.Install(part);
    public TweenTask AutoFlipOnMat(Part part) => level.Moves.FlipOnMat(part);
    public TweenTask AutoTurnToFaceWeb(Part part, float seconds) => level.View.TurnToFace(part, seconds, 0);
    public TweenTask AutoTurnToHole(Part part, float seconds) => level.View.TurnToHole(part, seconds);

    /// <summary>One line for a bot's log on why it could not take a part, touching at the given stage point.</summary>
    public string WhyNot(Part part, Vector2? at)
    {
        // The colliders read as active out of total: 0/3 means that the part has colliders but no
        // ray can meet them now.
        var report = new StringBuilder(
            $"in {part.inDevice} busy {part.busy} active {part.obj.ActiveInScene} canRemove {level.Order.CanRemove(part)} "
            + $"faces {level.Sight.FacesCamera(part)} "
            + $"colliders {part.colliders.Count(collider => collider.Active)}/{part.colliders.Count}");
        // Only screws get their visibility and the parts that block them; the brackets stay empty
        // when nothing blocks.
        if (part.screw)
            report.Append($" screwVisible {level.Sight.ScrewVisible(part)} needs [{string.Join(",", level.Order.Blockers(part))}]");
        // The hits under the actual touch come with their distances, which show what lies in front
        // of the part. Without a touch this section is left out.
        if (at is { } touch)
            report.Append($" hits at {Point(touch)}: [{Hits(touch, hit => $"{Owner(hit)}@{hit.Distance:0.00}")}]");
        // The middle of the part's box is probed as well, whatever the touch was. If the part
        // shows up here but not under the touch, the touch was off the mark; if another owner
        // comes first, something covers the middle.
        var centre = world.Project(Level.WorldBounds(part).Centre);
        report.Append($" centre {Point(centre)} hits [{Hits(centre, Owner)}]");
        // The y here is the lift above the resting surface and leaves out baseY, so a part on the
        // bare mat reads 0 wherever the mat is.
        if (part.spot is { } spot)
            report.Append($" spot ({spot.x:0.00},{spot.z:0.00}) y {spot.y:0.00} h {spot.h:0.00}");
        return report.ToString();

        static string Point(Vector2 point) => $"({point.X:0.00}, {point.Y:0.00})";
        // A collider that belongs to no part prints "?" before its node's name, which still tells
        // what was hit.
        string Owner(RayHit hit) => $"{level.colliderPart.GetValueOrDefault(hit.Collider)?.Id ?? "?"}:{hit.Collider.Node.Name}";
        // Four hits at most keep the report to a readable line.
        string Hits(Vector2 point, Func<RayHit, string> word) => string.Join(" ", world.Pick(point.X, point.Y).Take(4).Select(word));
    }

    public float Idle => level.idle;

    public float InputLockedUntil => level.Lock.inputLockedUntil;

    public float SheetTipUntil => level.Hints.sheetTipUntil;

    public bool Lost => level.lost;

    public bool Alive => level.alive;

    public bool Assembling2 => level.Assembling;

    public Node BenchTransform => level.RepairBench.Bench();

    public Part? Hint => level.Hints.HintPart();

    public Part? LastIssue => level.RepairBench.LastWithIssue();

    public string? Need(Part part) => Level.NextNeed(part);

    /// <summary>
    /// Null is a possible answer, so a caller must check it before it drags along the direction.
    /// </summary>
    public Vector2? OutDirOnScreen(Part part) => level.Sight.OutOnScreen(part);

    public bool CanInstallNow(Part part) => level.Order.CanInstall(part);

    public Part? PickAt(float x, float y) => level.Picking.PickPart(x, y);

    /// <summary>What of the bench must not be in the album's photo.</summary>
    public IEnumerable<Node> PhotoHide() =>
        level.Cleaning.Tools.AllRigs().Select(rig => rig?.outer)
            .Concat(level.Marks.Ghosts.ghosts.Values.Select(ghost => ghost.node))
            .Concat(level.Hints.btnHints.Select(hint => hint.ghost))
            .Append(level.Styling.Sticking.stickerDrag)
            .OfType<Node>().Where(node => node.Alive);

    public int PointerCount => level.Hands.ptrs.Count;

    public bool lessonDemoOn => level.Hints.demo.on;

    public bool IsAssembling => level.Assembling;

    public bool HasStyleStep => level.StyleLeft;

    public bool TaskOpen => level.RepairBench.taskOpen;

    public bool BenchBusy => level.RepairBench.benchBusy;

    public void MissedFit() => level.Screwdriver.DriverRemind(strong: false);

    public TweenTask LessonTurnToFace(Part part, float seconds) => level.View.TurnToFace(part, seconds, 0);

    public void LessonZoom(float z) => level.View.SetZoom(z, soft: false);
}
