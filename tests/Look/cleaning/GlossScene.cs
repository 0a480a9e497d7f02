/*
 * Builds two dirty balls for each of five looks, a light one and a dark one side by side, and adds
 * one picture per look to the strip. The two variants run the same scene and differ in their name
 * and in the "-oldgloss" argument.
 */
using GameTests;

namespace Look;

/// <summary>The wet kinds of dirt on a light and a dark ball, as they shine now and with "-oldgloss".</summary>
sealed class GlossScene(bool old) : DirtExhibit
{
    public GlossScene() : this(false) { }

    public override string Name => old ? "dirt-gloss-old" : "dirt-gloss";
    public override IEnumerable<Exhibit> Variants => [this, new GlossScene(true)];
    public override string[] Arguments => old ? ["-oldgloss"] : [];
    public override (int Width, int Height) Size => (240, 440);

    protected override void Show()
    {
        SetUp(halfHeight: 4.1f);
        foreach (string look in (string[])["spongegrime", "oil", "coffee", "glue", "burnt"])
        {
            Dirt[] layers = [Ball(look, 0xD2C8B4, -2.2f), Ball(look, 0x24394F, 2.2f)];
            AddToStrip();
            foreach (var dirt in layers)
            {
                // Both the dirt and its root go before the next look, whose balls stand in the
                // same two places.
                dirt.Dispose();
                dirt.root.DestroyNow();
            }
        }
    }

    static Dirt Ball(string look, int colour, float z)
    {
        var part = DirtRig.Part(Primitives.Sphere, new Vector3(3.4f), Colour.Hex(colour));
        part.Position = Stage + new Vector3(0, 0, z);
        var dirt = DirtRig.On(part, look, seed: 3);
        DirtRig.Built(dirt);
        // The turn needs the finished dirt, as it asks where the dirty side lies and brings that
        // side round to the eye.
        part.Rotation = Maths.FromTo(Dirt.T3(dirt.DirtySide()!.Value), TowardsEye);
        return dirt;
    }
}
