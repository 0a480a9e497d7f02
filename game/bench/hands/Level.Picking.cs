/*
 * Answers which part lies under a stage point and which parts may move, for the gestures, nudges
 * and refusals that ask before they act.
 */
namespace Velmora.Gameplay;

// What is under a finger, and which parts may come out or go in.
public sealed partial class Level
{
    public bool Assembling => benchPart == null && !AnyIssue;

    public Part? PickPart(float x, float y)
    {
        world.PickShared(x, y, out var hits);
        foreach (var hit in hits)
        {
            // A collider that belongs to no part is passed over, so a part behind it can still be
            // picked.
            if (colliderPart.TryGetValue(hit.Collider, out var part))
                return part;
        }
        return null;
    }

    /// <summary>
    /// Hitting no part at all counts as visible; only a different part picked at that point hides
    /// the screw.
    /// </summary>
    public bool ScrewVisible(Part screw) => world.Project(screw.obj.Position) is var at && (PickPart(at.X, at.Y) ?? screw) == screw;

    /// <summary>
    /// During work, nothing comes out once reassembly has begun, even a part without blockers.
    /// </summary>
    public bool CanRemove(Part part) => !(phase == Phase.Work && Assembling) && part.inDevice && !part.busy && Blockers(part).Count == 0;

    public bool CanInstall(Part part) => !part.inDevice && !part.busy && part != benchPart && NoneMissingBelow(part);

    public bool FacesCamera(Part part) => Vector3.Dot(device.Rotation * part.outDir, ToCamera(part.obj.Position)) > 0.12f;
}
