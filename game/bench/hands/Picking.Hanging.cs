namespace Velmora.Bench;

// What hangs out of a broken part, such as a tangle of its tape, is pulled like the part itself.
public sealed partial class Picking
{
    readonly Dictionary<MeshCollider, Part> hanging = [];

    /// <summary>The part from which a hit thing hangs. When all is out, the parts are mended, and nothing hangs any more.</summary>
    Part? HangsFrom(in RayHit hit) =>
        !level.Order.tearDone && hanging.GetValueOrDefault(hit.Collider) is { inDevice: true } part ? part : null;

    /// <summary>It is met beside the parts, so that no tool that works on a part comes across it.</summary>
    public void NoteHanging()
    {
        foreach (var part in level.parts.Where(static part => part.broken))
        {
            foreach (var shown in part.obj.Children.Where(Damage.IsMark).SelectMany(static mark => mark.AllUnder<MeshRenderer>()).ToList())
            {
                var place = new Node("hanging", level.inner)
                {
                    Position = shown.Node.Position,
                    Rotation = shown.Node.Rotation,
                    LocalScale = shown.Node.WorldScale / level.inner.WorldScale,
                };
                hanging[place.Add(new MeshCollider { Mesh = shown.Mesh })] = part;
            }
        }
    }
}
