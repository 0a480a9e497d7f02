using Newtonsoft.Json.Linq;

namespace Velmora.Device;

/// <summary>What the customer of a recipe's device wants done.</summary>
public sealed class RecipeJob
{
    public JObject? tasks;
    public RecipeSpice spice = new();
    public List<string> brokenIds = [];
    public List<RecipeRepair> repairs = [];
    public List<string> dirtyIds = [];
    public List<string> grimeIds = [];
    public List<RecipePaint> paint = [];
    public List<StickerRequest> sticker = [];
}

public sealed class RecipeSpice
{
    /// <summary>How aged the device looks.</summary>
    public float? d;

    /// <summary>The number of wrong moves allowed.</summary>
    public int slips = 10;

    public JObject? wires;
}

public sealed class RecipeRepair
{
    public string? id;
    public string? game, fallback;
    public int tier, slot;

    /// <summary>None means the part's own words.</summary>
    public string? fault, faultVi;

    public int? puzzle;
}

public sealed class RecipePaint
{
    public string? part, color, face;
}
