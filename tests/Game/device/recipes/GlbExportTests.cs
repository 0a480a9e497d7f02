/*
 * Checks the export of a device to a GLB file by a round trip. Export starts GlbExport.Write, lets
 * the rig wait for the workers and gives the complaint, or an empty text on success. The first
 * test validates the file, loads a recipe whose parts are that file's nodes, and compares the
 * result with the device it came from. The second looks at exports that must fail with a message.
 */
using Newtonsoft.Json.Linq;
using SharpGLTF.Validation;
using ModelRoot = SharpGLTF.Schema2.ModelRoot;

namespace GameTests;

public class GlbExportTests
{
    static string Export(Node root, string path)
    {
        // Waiting for IsCompleted first means that Result has its value at once and doesn't block
        // the test's thread.
        var written = GlbExport.Write(root, path);
        Rig.UntilWorkersDo(() => written.IsCompleted);
        return written.Result ?? "";
    }

    /// <summary>Written to a file, and built again from a recipe with that file's nodes for pieces.</summary>
    [Theory]
    [InlineData("cdboombox")]
    [InlineData("starprojector")]
    public void AnExportedDeviceComesBackTheSame(string key) => Rig.Run(60, 60, () =>
    {
        var device = DeviceLoader.Load(key)!;
        // The folder is that of the recipe's key, "copy", because the pieces below name the file
        // without a folder.
        string path = Path.Join(Directory.CreateDirectory(StudioDir.Of("official", "copy")).FullName, "device.glb");
        Assert.Equal("", Export(device.template!, path));
        ModelRoot.Load(path, ValidationMode.Strict);

        // The hash is taken from the bytes on disk, so it must come after the export.
        string hash = RecipeMeshes.Hash(File.ReadAllBytes(path));
        var copy = Recipes.Load(new JObject
        {
            ["format"] = Recipe.Format,
            ["key"] = "copy",
            ["parts"] = new JArray(device.data.parts.Select(part => new JObject
            {
                ["id"] = part.id,
                ["pos"] = new JArray(part.pos!),
                ["out"] = new JArray(part.outDir!),
                ["distAuto"] = true,
                ["screw"] = part.screw ? new JObject() : null,
                ["pieces"] = new JArray(JObject.Parse($"{{'kind':'mesh','p':{{'file':'device.glb','hash':'{hash}','node':'{part.id}'}}}}")),
            })),
        })!;

        // Sizes and distances are worked out anew from the mesh (distAuto), so they get some
        // slack; indices and positions below must match exactly.
        Assert.Equal(device.data.radius, copy.data.radius, 1e-2f);
        foreach ((var old, var made) in device.data.parts.Zip(copy.data.parts))
        {
            Assert.Equal([.. old.box!.min!, .. old.box.max!], [.. made.box!.min!, .. made.box.max!], (a, b) => Math.Abs(a - b) < 2e-3f);
            Assert.Equal(old.dist, made.dist, 2e-2f);
            foreach ((var before, var after) in Shown(device, old.id).Zip(Shown(copy, old.id)))
            {
                Assert.Equal(before.Mesh!.Indices.ToArray(), after.Mesh!.Indices.ToArray());
                Assert.Equal(before.Mesh.Positions.ToArray(), after.Mesh.Positions.ToArray());
                // As hex texts, colours may differ by less than a hex step.
                Assert.Equal(RecipeBuilder.Hex(RecipeBuilder.SrgbOf(before.Material!)), RecipeBuilder.Hex(RecipeBuilder.SrgbOf(after.Material!)));
                Assert.Equal(before.Material!.Texture?.Width, after.Material!.Texture?.Width);
            }
        }

        static List<MeshRenderer> Shown(LoadedDevice device, string part) =>
            device.template!.FindDeep(part)!.AllUnder<MeshRenderer>(inactiveToo: true);
    });

    [Fact]
    public void AFailureIsToldAndNotThrown() => Rig.Run(() =>
    {
        var node = new Node("empty");
        // A node without meshes still exports. The file this leaves is needed next: a path below a
        // file can't be created, so that export has to fail.
        Assert.Equal("", Export(node, Files.InData("empty.glb")));
        Assert.NotEqual("", Export(node, Files.InData("empty.glb", "below a file")));
        node.DestroyNow();
        Assert.Contains("no model", Export(node, Files.InData("gone.glb")));
    });
}
