namespace Velmora.Shop;

/// <summary>The daylight in the shop, which its own shader reads. The numbers that balance the picture are here.</summary>
public static class ShopLight
{
    /// <summary>The parcel goes on to the bench, which is never as dim as the shop in rain.</summary>
    internal const float ParcelGlow = 0.16f;

    internal static readonly PropertyId BaseColour = "baseColorFactor", BasePicture = "baseColorTexture", Roughness = "roughnessFactor";
    internal static readonly PropertyId Glow = "_Glow";

    /// <param name="dimmed">From 0 to 1, for what shines in the shop by itself.</param>
    public static void Shine(string street, float dimmed = 0)
    {
        // The panes: where their middle falls on the wall, how they slant, and their blur.
        var (sun, air, panes) = street switch
        {
            "afternoon" => (new Vector3(0.92f, 0.66f, 0.42f), new Vector3(0.50f, 0.50f, 0.55f), new Vector4(-1.8f, 10.6f, 0.42f, 0.34f)),
            "evening" or "night" => (new(0.86f, 0.40f, 0.18f), new(0.38f, 0.35f, 0.43f), new(-8.4f, 15.5f, 0.1f, 0.6f)),
            "rain" => (new(0.20f, 0.26f, 0.36f), new(0.43f, 0.48f, 0.60f), new(2.5f, 12, 0.3f, 2.2f)),
            _ => (new(0.86f, 0.76f, 0.64f), new(0.54f, 0.54f, 0.60f), new(5.2f, 9.6f, 0.28f, 0.3f)),
        };
        Shader.Globals.Set("_ShopSun", sun * (1 - 0.75f * dimmed));
        Shader.Globals.Set("_ShopAir", air * (1 - 0.5f * dimmed));
        Shader.Globals.Set("_ShopPanes", panes);
    }

    /// <param name="dapple">How much of the sun the window's bars take from it.</param>
    internal static Material NewMaterial(string name, Colour colour, Texture? picture, float roughness, float dapple)
    {
        var material = new Material("Velmora/ShopLit") { Name = name, Colour = colour };
        if (picture != null)
            material.Texture = picture;
        material.Set(Roughness, roughness);
        material.Set("_Dapple", dapple);
        return material;
    }
}
