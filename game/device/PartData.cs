using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

/// <summary>One removable part or screw of a device.</summary>
public sealed class PartData
{
    /// <summary>Also the name of the part's node.</summary>
    public string id = null!;

    public string? name, nameVi;
    public bool screw;

    /// <summary>The part that a screw fastens.</summary>
    public string? holds;

    public ScrewLookData? screwLook;

    /// <summary>The parts that must be off before this one comes off.</summary>
    public List<string> after = [];

    /// <summary>The bench keeps <see cref="after"/> exactly as written.</summary>
    public bool strict;

    [JsonProperty("out")]
    public float[]? outDir;

    public bool outGiven;

    /// <summary>How far the part travels along its way out.</summary>
    public float dist;

    public bool twist;
    public bool faceToFit;
    public float[]? pos, rot, quat;
    public float scale = 1;
    public Box3Data? box;

    public bool dirt;

    /// <summary>True for inside only, "both" for both faces; anything else is the outside.</summary>
    public JToken? dirtInside;

    /// <summary>"grime"; anything else is dust.</summary>
    public string? dirtKind;

    public float? dirtFade;
    public bool dirtSides;
    public string? dirtLook;
    public string? dirtBase, dirtBase2;
    public bool dirtAll;
    public bool dirtFront;
    public List<string> dirtNodes = [];

    /// <summary>What is broken, in words.</summary>
    public string? breaks, breaksVi;

    public bool housing;
    public FoundData? found;
    public List<WearData>? wear;
    public List<string> merged = [];
    public List<GlowData> glow = [];
    public List<SpinData> spin = [];
    public JobFlags? job;
    public List<string> faultGames = [];
    public List<string> faultHints = [];
    public int turns;
    public float outSeconds;

    /// <summary>The tip of a screw's head.</summary>
    public float[]? headTop;

    [JsonIgnore]
    public Vector3 PosEngine => DeviceData.ToEngine(pos);

    /// <summary>Not normalised.</summary>
    [JsonIgnore]
    public Vector3 OutEngine => DeviceData.ToEngine(outDir);
}

/// <summary>A node that lights up at power-on.</summary>
public sealed class GlowData
{
    public string? node, color;
}

/// <summary>A node that spins at power-on. In engine space it turns at +speed about x, and at -speed about y or z.</summary>
public sealed class SpinData
{
    public string? node, axis;
    public float speed;
}

public sealed class JobFlags
{
    public bool broken, dirty, grime;
}

public sealed class ScrewLookData
{
    public float? size;
    public string? color, head;
    public bool? painted;
}

/// <summary>Something that was left inside the device. It counts when it has a name in either language.</summary>
public sealed class FoundData
{
    public string? vi, en;
    public string? noteVi, noteEn;
}

public sealed class WearData
{
    public string? kind;
    public float amount = 0.8f;
    public string? where;

    /// <summary>The surface that it lies on: "paint", "plastic", "wood".</summary>
    public string? on;
}
