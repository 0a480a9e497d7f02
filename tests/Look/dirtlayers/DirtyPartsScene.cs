/*
 * Makes one exhibit for each device key and shows that device's dirty parts one after another.
 * Show builds a part's dirt, measures it, and hangs the part on a stand that scales and turns it
 * to fit the view. Four pictures follow, after which dirt and stand are destroyed.
 */
using GameTests;

namespace Look;

/// <summary>Each dirty part of a device, turned to its dirty side: as it comes, after one stroke, from behind, and clean.</summary>
sealed class DirtyPartsScene(string key) : DirtExhibit
{
    public DirtyPartsScene() : this("") { }

    public override string Name => $"dirty-{key}";
    public override IEnumerable<Exhibit> Variants => GameLevels.Keys.Select(each => new DirtyPartsScene(each));
    public override (int Width, int Height) Size => (460, 460);
    protected override int StripColumns => 4;

    protected override void Show()
    {
        const float shown = 2.6f;
        SetUp(halfHeight: shown);
        foreach (var (part, record) in DirtRig.DirtyParts(key))
        {
            part.Active = true;
            var dirt = DirtRig.Built(DirtRig.On(part, record, key));
            // The scale comes from the dirt's own meshes: an extent of 1.3 gives 0.85 * 2.6 / 1.3
            // = 1.7, which leaves a margin inside the view.
            float size = dirt.meshes.Aggregate(Bounds.Empty, (box, mesh) => box.With(mesh.Bounds)).Extents.Largest;
            var stand = new Node("Stand");
            part.SetParent(stand);
            (stand.Position, stand.LocalScale) = (Stage, new Vector3(0.85f * shown / size));
            stand.Rotation = Maths.FromTo(part.DirectionToWorld(Dirt.T3(dirt.DirtySide()!.Value)), (TowardsEye + Vector3.Up).Normalised);
            AddToStrip();
            Swath(dirt, Stage, shown, 0.6f, until: 0.4f);
            AddToStrip();
            Turn(stand);
            AddToStrip();
            // A second half turn brings the dirty side back to the front.
            Turn(stand);
            dirt.Finish(1);
            dirt.Update();
            AddToStrip();
            dirt.Dispose();
            stand.DestroyNow();
        }
    }

    static void Turn(Node stand) => stand.Rotation = Maths.Euler(180, 0, 0) * stand.Rotation;
}
