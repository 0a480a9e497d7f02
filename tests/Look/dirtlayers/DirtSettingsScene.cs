/*
 * Shows one block for each row of a table of layer settings. Show lays the row's look on a fresh
 * block, lets the row change the layer, and then has it built, stroked and photographed. The block
 * goes before the next row starts, so the blocks share nothing but the camera, the caption and
 * static state.
 */
using GameTests;

namespace Look;

/// <summary>What a plan can ask of a layer besides its look, and the older dust, each on a block with a stroke over its top.</summary>
sealed class DirtSettingsScene : DirtExhibit
{
    /// <summary>
    /// Set runs on a layer that is not yet built. Keep the older dust last: its flag is static and
    /// nothing here switches it off again.
    /// </summary>
    static readonly (string Name, string Look, Action<Dirt> Set)[] Settings =
    [
        ("one face", "Dust", dirt => dirt.faceCell = 0),
        ("spill", "Sand", dirt => dirt.faceCell = 0),
        ("light spots", "Rust", dirt => (dirt.faceCell, dirt.lightRest, dirt.lightAmount, dirt.lightWidth) = (0, true, 0.9f, 0.6f)),
        ("spread", "Soot", dirt => (dirt.faceCell, dirt.spread, dirt.spreadWidth) = (0, 1, 1)),
        ("texture", "Rust", dirt => dirt.Texture.texName = DirtTex.SampleName),
        ("tinted", "Rust", dirt => (dirt.Texture.texName, dirt.Texture.texTint, dirt.Texture.texRand) = (DirtTex.SampleName, Moss, 1)),
        ("depth split", "Coffee", dirt => (dirt.faceCell, dirt.depthSplit) = (0, true)),
        ("older dust", "Dust3D", _ => Dirt.OldDustArg = true),
    ];

    public override (int Width, int Height) Size => (400, 400);
    protected override int StripColumns => 4;

    static Colour Moss => Colour.Hex(0x4F7A3A);

    protected override void Show()
    {
        SetUp(halfHeight: 3);
        var label = Caption(height: 0.06f);
        foreach (var (name, look, set) in Settings)
        {
            label.Text = name;
            var part = DirtRig.Part(Primitives.Cube, new Vector3(3.2f, 2.4f, 3.2f), Colour.Hex(0x7FB5AC));
            (part.Position, part.Rotation) = (Stage, Maths.Euler(-25, 0, 0) * Maths.Euler(0, -35, 0));
            var dirt = DirtRig.On(part, look);
            dirt.resWanted = 512;
            set(dirt);
            // Built comes after all settings. The block is 2.4 high, so a centre one unit above
            // its middle puts the stroke near the top.
            Swath(DirtRig.Built(dirt), Stage + Vector3.Up, 2.5f, 0.4f, until: 0);
            AddToStrip();
            dirt.Dispose();
            part.DestroyNow();
        }
    }
}
