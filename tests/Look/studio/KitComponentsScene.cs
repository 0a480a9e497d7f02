/*
 * Builds each kit component as a device with a single part and photographs it twice on the desk
 * mat. Show sets up light, mat and camera once, then Add builds, sizes, places, films and removes
 * one component at a time. Pieces of very different size thus fill the picture alike.
 */
using Newtonsoft.Json.Linq;
using Testing;

namespace Look;

/// <summary>
/// Every component of the kit as the part of a device in a late job: as it comes, worn, and with other settings from behind and below.
/// </summary>
sealed class KitComponentsScene : Exhibit
{
    const float Radius = 3.6f;
    const int KindsPerSheet = 12, LateJob = 12;

    Camera camera = null!;

    public override (int Width, int Height) Size => (340, 320);

    protected override int StripColumns => 6;

    protected override void Show()
    {
        (camera, _) = DeskLight.SetUp();
        Props.Load("desk");
        var mat = Props.Load("mat")!;
        camera.Node.Position = new Vector3(0, 21, 19);
        camera.Node.LookAt(Vector3.Zero);
        camera.FieldOfView = 17;
        (mat.Position, mat.LocalScale) = (new Vector3(0, DeskLight.DeskTop, 0), new Vector3(24, 1, 20));
        // Starts at "knob", passing over the kinds listed before it. A full sheet holds 12 kinds
        // with two pictures each, so 4 rows of 6.
        foreach (var (sheet, shown) in KitPieces.Kinds.SkipWhile(entry => entry.Kind != "knob").Chunk(KindsPerSheet).Index())
        {
            foreach (var (kind, settings) in shown)
            {
                Add(kind, "{}", Maths.Euler(0, 25, 0));
                Add(kind, settings, Maths.Euler(-60, 0, 0) * Maths.Euler(0, 215, 0));
            }
            SaveStrip($"{sheet + 1}");
        }
    }

    void Add(string kind, string settings, Quaternion turn)
    {
        RecipePiece component = new() { kind = kind, p = JObject.Parse(settings) };
        Recipe recipe = new() { key = "device", parts = [new() { id = "part", name = kind, pieces = [component] }] };
        var built = RecipeBuilder.Build(recipe, null);
        var device = built.keyNode.Clone();
        DeviceLook.Apply(device, JobBaker.Bake(built), LateJob);

        // Single demands exactly one mesh under the device. Its bounding diagonal is scaled to
        // 7.2: a piece with a diagonal of 0.9 grows eightfold.
        var piece = device.AllUnder<MeshRenderer>().Single();
        (device.LocalScale, device.Rotation) = (new(2 * Radius / piece.Mesh!.Bounds.Size.Length()), turn);
        // Measured from the vertices after scaling and turning, so the lowest point is the true
        // one for this pose and can be set just 0.02 above the desk.
        var box = Bounds.Of([.. piece.Mesh.Positions.ToArray().Select(piece.Node.PointToWorld)]);
        device.Position = new Vector3(-box.Centre.X, DeskLight.DeskTop + 0.02f - box.Min.Y, -box.Centre.Z);
        // Rises by half the piece's height while the angle stays as Show set it: a piece 4 high
        // puts the camera at 23.
        camera.Node.Position = new Vector3(0, 21 + box.Size.Y / 2, 19);
        Rig.Frames();
        AddToStrip();
        device.DestroyNow();
        RecipeBuilder.Release(built);
    }
}
