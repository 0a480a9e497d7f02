/*
 * Pins the text keys by which kit materials are told apart, and the rule that a shape is alive
 * only while its mesh and its textures are.
 */
namespace GameTests;

public class KitMatTests
{
    [Fact]
    public void AKeyTellsLooksApart()
    {
        Texture one = new(1, 1), other = new(1, 1);
        Assert.Equal("#c77b45|0.32|0.9|1|0|False", KitMat.Copper().Key);
        Assert.Equal("slot", KitMat.Slot.Key);
        Assert.Equal("#ffffff|0.6|0|1|0|False", KitMat.Tex(null).Key);
        Assert.Equal(KitMat.Mat(0x102030, 0.45f).Key, KitMat.Plastic(0x102030).Key);
        // Plastic has a roughness of 0.45, which isn't the default of Mat, so the same colour
        // gives two keys.
        Assert.NotEqual(KitMat.Mat(0).Key, KitMat.Plastic(0).Key);
        Assert.NotEqual(KitMat.Tex(one).Key, KitMat.Tex(other).Key);
        Assert.Equal(KitMat.Tex(one).Key, KitMat.Tex(one).Key);
        // The results fit 0.85 * opacity with a floor of 0.18: 0.3 gives 0.255, and 0 gives 0.18.
        Assert.Equal([0.18f, 0.255f, 0.85f], new[] { 0, 0.3f, 1 }.Select(opacity => MathF.Round(KitMat.Glass(0, opacity).alpha, 4)));
    }

    [Fact]
    public void AShapeDiesWithItsMeshOrItsTexture()
    {
        Texture print = new(1, 1);
        KitShape plain = new() { mesh = new Mesh(), mats = [KitMat.Slot, KitMat.Tex(null)] };
        KitShape printed = new() { mesh = new Mesh(), mats = [KitMat.Plastic(0), KitMat.Tex(print)] };
        Assert.True(plain.Alive && printed.Alive);
        // One shape loses its texture, the other its mesh; either loss must be enough.
        print.Destroy();
        plain.mesh.Destroy();
        Assert.False(plain.Alive || printed.Alive);
    }
}
