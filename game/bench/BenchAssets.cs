namespace Velmora.Bench;

/// <summary>The texts and models that the bench is given. Whatever is missing is done without.</summary>
public sealed class BenchAssets
{
    /// <summary>JSON with an "order" of device keys, for a bench without a level list.</summary>
    public string? levels;

    /// <summary>JSON with the bench's layout; "phone"."screwBox" is the dish's box in its own model, the rest the HUD's.</summary>
    public string? bench;

    public Node? screwdriver;

    /// <summary>The names of the badge pictures that there are.</summary>
    public List<string> badges = [.. BadgeArt.Names];
}
