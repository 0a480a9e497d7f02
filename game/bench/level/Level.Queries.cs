/*
 * Opens the level's own checks and moves to outside callers, mostly by passing the call straight
 * on, so the answers follow the rules used in play. The Auto methods start a move and hand back
 * its task to wait on. The hole queries rest on the ghosts made for screws, and WhyNot gathers the
 * checks and the ray hits into one line of text.
 */
using System.Text;

namespace Velmora.Bench;

// For automatic players, probes and lessons. Each goes the road of the player's own hands, so a bot meets exactly the player's rules.
public sealed partial class Level
{
    /// <summary>
    /// Keys become ids here. Of several parts with one id only the first is kept, since
    /// ToDictionary would throw on a repeated key.
    /// </summary>
    public Dictionary<string, List<string>> DebugNeeds =>
        needs.DistinctBy(entry => entry.Key.Id).ToDictionary(entry => entry.Key.Id, entry => entry.Value.ConvertAll(part => part.Id));

    public bool PartHasIssue(Part part) => HasIssue(part);
    public bool PartCanRemove(Part part) => CanRemove(part);
    public bool PartCanInstall(Part part) => CanInstall(part);
    public bool PartFacesCamera(Part part) => FacesCamera(part);
    public bool PartScrewVisible(Part part) => ScrewVisible(part);
    public bool HoleFacing(Part part) => HoleFaces(part);
    public bool FitFacingNow(Part part) => FitFacing(part);
    public Part? PartAt(float x, float y) => PickPart(x, y);
    public Bounds PartBounds(Part part) => WorldBounds(part);
    public (List<Vector3> directions, List<float> shares) DebugFaces(Part part) => FaceOrder(part);

    public TweenTask AutoRemove(Part part) => Remove(part);
    public TweenTask AutoInstall(Part part) => Install(part);
    public TweenTask AutoFlipOnMat(Part part) => FlipOnMat(part);
    public TweenTask AutoTurnToFaceWeb(Part part, float seconds) => TurnToFace(part, seconds, 0);
    public TweenTask AutoTurnToHole(Part part, float seconds) => TurnToHole(part, seconds);

    /// <summary>Where in the world the screw's hole is; for any other part, its seat.</summary>
    public Vector3 HoleAt(Part part) => ghosts.TryGetValue(part, out var ghost) ? ghost.node.Position : DeviceXf(part, approach: false).pos;

    public bool HoleReachable(Part part)
    {
        // Ghosts are made for screws only, so any other part gets false, and HoleAt below never
        // falls back to a seat.
        if (!ghosts.ContainsKey(part))
            return false;
        var hole = HoleAt(part);
        // At index 0 every hole counts as reachable. Later the hole must lean towards the camera,
        // by less than about 83 degrees off if both directions have length 1, or else its seat
        // must be in view.
        return index == 0 || Vector3.Dot(device.Rotation * part.outDir, ToCamera(hole)) > 0.12f || SeatInView(hole);
    }

    /// <summary>One line for a bot's log on why it could not take a part, touching at the given stage point.</summary>
    public string WhyNot(Part part, Vector2? at)
    {
        var report = new StringBuilder(
            $"in {part.inDevice} busy {part.busy} active {part.obj.ActiveInScene} canRemove {CanRemove(part)} faces {FacesCamera(part)} "
            + $"colliders {part.colliders.Count(collider => collider.Active)}/{part.colliders.Count}");
        if (part.screw)
            report.Append($" screwVisible {ScrewVisible(part)} needs [{string.Join(",", Blockers(part))}]");
        if (at is { } touch)
            report.Append($" hits at {Point(touch)}: [{Hits(touch, hit => $"{Owner(hit)}@{hit.Distance:0.00}")}]");
        // Picking at the part's projected centre shows what a touch aimed there would meet, such
        // as another part lying in front.
        var centre = world.Project(WorldBounds(part).Centre);
        report.Append($" centre {Point(centre)} hits [{Hits(centre, Owner)}]");
        if (part.spot is { } spot)
            report.Append($" spot ({spot.x:0.00},{spot.z:0.00}) y {spot.y:0.00} h {spot.h:0.00}");
        return report.ToString();

        static string Point(Vector2 point) => $"({point.X:0.00}, {point.Y:0.00})";
        // A collider without a part prints "?". One taken over in a merge prints its host's id,
        // while the node name still tells the piece.
        string Owner(RayHit hit) => $"{colliderPart.GetValueOrDefault(hit.Collider)?.Id ?? "?"}:{hit.Collider.Node.Name}";
        string Hits(Vector2 point, Func<RayHit, string> word) => string.Join(" ", world.Pick(point.X, point.Y).Take(4).Select(word));
    }
}
