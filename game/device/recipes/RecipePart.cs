using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

/// <summary>A part in a recipe: its pieces, and the fields of the same names in <see cref="PartData"/>.</summary>
public sealed class RecipePart
{
    public string? id;
    public string? name, nameVi;
    public List<RecipePiece> pieces = [];
    public float[]? pos, rot;

    /// <summary>One number, or one for each axis.</summary>
    public JToken? scale;

    public List<RecipeMat> mats = [];
    public List<string> after = [];

    /// <summary>None means straight up.</summary>
    [JsonProperty("out")]
    public float[]? outDir;

    public bool outGiven;

    /// <summary>Below 0, the level works it out.</summary>
    public float dist = -1;

    public bool? distAuto;
    public bool twist, strict, faceToFit;
    public RecipeScrew? screw;
    public bool dirt;
    public JToken? dirtInside;
    public string? dirtKind;
    public float? dirtFade;
    public bool dirtSides;
    public string? dirtLook, dirtBase, dirtBase2;

    [JsonProperty(DefaultValueHandling = DefaultValueHandling.Ignore)]
    public bool dirtAll, dirtFront;

    public List<string> dirtNodes = [];
    public string? breaks, breaksVi;
    public bool housing;
    public List<string> merged = [];
    public List<GlowData> glow = [];
    public List<SpinData> spin = [];
    public FoundData? found;
    public List<WearData>? wear;
    public PartDerived? derived;

    [JsonIgnore]
    public bool IsScrew => screw != null;

    [JsonIgnore]
    public Vector3 Scale3 => ScaleOf(scale);

    /// <summary>One number for all axes, or one for each. Anything else leaves the size as it is.</summary>
    public static Vector3 ScaleOf(JToken? scale) => scale switch
    {
        JArray { Count: >= 3 } axes => new((float)axes[0], (float)axes[1], (float)axes[2]),
        { Type: JTokenType.Integer or JTokenType.Float } => new((float)scale),
        _ => Vector3.One,
    };
}

/// <summary>Some of a part's geometry: a node of the base model, a mesh file or a kit piece.</summary>
public sealed class RecipePiece
{
    [JsonProperty("base")]
    public string? baseId;

    /// <summary>"mesh", or the name of a kit piece.</summary>
    public string? kind;

    /// <summary>The parameters of that kind.</summary>
    public JObject? p;

    public float[]? at, rot;
    public JToken? scale;

    /// <summary>The material slot that colours a kit piece.</summary>
    public int? mat;

    [JsonIgnore]
    public bool IsBase => !string.IsNullOrEmpty(baseId);

    /// <summary>A scale of JSON null counts too.</summary>
    [JsonIgnore]
    public bool Placed => at != null || rot != null || scale != null;
}

/// <summary>What a part wants changed in one of its material slots.</summary>
public sealed class RecipeMat
{
    public int slot;
    public string? color;

    /// <summary>A name of <see cref="RecipeBuilder.Presets"/>; <see cref="rough"/> and <see cref="metal"/> override it.</summary>
    public string? preset;

    public float? rough, metal, alpha;
    public string? glow;
    public bool map;
}

public sealed class RecipeScrew
{
    public string? holds;
    public ScrewLookData? look;
    public float scale = 1;
}

/// <summary>Values that the editing tool worked out ahead of time.</summary>
public sealed class PartDerived
{
    public float[]? quat;
    public Box3Data? box;
    public float[]? headTop;
    public float? dist0, scale0;
    public JobFlags? job0;
}
