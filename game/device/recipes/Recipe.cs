using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

/// <summary>
/// A device described by its pieces instead of a finished model. Positions are right-handed, as in a device record;
/// rotations are radians about x, y and z; a colour is "#rrggbb" or "$" and a name of the palette.
/// </summary>
public sealed class Recipe
{
    public const string Format = "velmora.recipe/1";

    static readonly JsonSerializerSettings Writing = new() { NullValueHandling = NullValueHandling.Ignore };

    [JsonProperty("$schema")]
    public string? schema;

    public string? format;

    /// <summary>Above 1, the recipe is played instead of the model of the same key.</summary>
    public int version = 1;

    public string? key;

    /// <summary>The job number.</summary>
    public int? slot;

    [JsonProperty("base")]
    public RecipeBase? baseGlb;

    public string? name, nameVi, tip, tipVi;
    public Dictionary<string, string?>? palette = [];
    public RecipeDevice device = new();
    public List<RecipePart> parts = [];
    public RecipeJob? job;
    public RecipeDerived? derived;
    public JObject? story;
    public JObject? plan;

    /// <exception cref="JsonException">The text is malformed.</exception>
    public static Recipe? Parse(string json) => JsonConvert.DeserializeObject<Recipe>(json, LevelTxt.Verbatim);

    public string ToJson() => JsonConvert.SerializeObject(this, Formatting.Indented, Writing);

    public RecipePart? Part(string? id) => parts.Find(part => part.id == id);

    /// <summary>A colour in lower case, looked up in the palette when it is a name.</summary>
    public string? Resolve(string? colour) => colour switch
    {
        null or "" => null,
        ['$', .. var entry] => palette?.GetValueOrDefault(entry)?.ToLowerInvariant(),
        _ => colour.ToLowerInvariant(),
    };
}

/// <summary>The model whose nodes a recipe may copy.</summary>
public sealed class RecipeBase
{
    /// <summary>A file whose name, without folder and extension, is the key of the base device.</summary>
    public string? glb;

    public string? hash, json;

    /// <summary>The recipe's own model, which replaces the base device's.</summary>
    public string? own, ownHash;
}

/// <summary>Settings that go to the fields of the same names in <see cref="DeviceData"/>.</summary>
public sealed class RecipeDevice
{
    public bool showFront;
    public float startTurnZ;
    public float[]? startRot, finishRot;
    public string? style, stylePart;
    public float dirtStrength = 1, wear = 1;
    public string? wearUp;
    public string? paintColor;
    public bool paintWhole;
    public JObject? screw;
    public float viewScale = 1, screwScale = 1;
    public bool fullDetail, colourMerge;
    public bool stickerOnPaintSide;
    public string? stickerFace;
    public bool mergeMeshes = true;
    public JObject? tasks;
    public string? paintMain;
    public float? stickerScale;
}

/// <summary>Values that the editing tool worked out ahead of time.</summary>
public sealed class RecipeDerived
{
    public float radius;
    public float[]? center;
    public Box3Data? bounds;
    public DerivedGame? game;
}

public sealed class DerivedGame
{
    public float radius;
    public float[]? innerOffset, devicePos;
    public float deviceScale;
    public int[]? viewport;
    public string? paintMain;
    public float stickerScale = 1;
}
