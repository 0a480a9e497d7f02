using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

/// <summary>The job layer of a device record: what this customer wants done.</summary>
public sealed class JobState
{
    public int job;
    public string? key;
    public JObject? tasks;
    public int mistakeLimit;

    /// <summary>0 or less means the device's own.</summary>
    public float radius;

    /// <summary>None puts the device's centre at the origin.</summary>
    public float[]? innerOffset;

    public float[]? devicePos;
    public float deviceScale;
    public int[]? viewport;

    /// <summary>Right-handed, unlike <see cref="DeviceData.startRot"/>.</summary>
    public float[]? startQuat;

    public string? paintMain;
    public float stickerScale;
    public List<RepairState> repairs = [];
    public List<PaintRequest> paint = [];
    public List<StickerRequest> sticker = [];

    /// <summary>The colours on offer.</summary>
    public List<PaintColor> paints = [];

    public List<LivePart> parts = [];
}

public sealed class RepairState
{
    /// <summary>The broken part.</summary>
    public string id = null!;

    /// <summary>The mini-game, and the one to play when that cannot run.</summary>
    public string? game, fallback;

    public int tier;
    public int slot;
    public string? gameVi, tierVi;
    public string? fault, faultVi;
    public int puzzle;
    public int board;
}

public sealed class PaintRequest
{
    public string? part, color;
    public string? nameEn, nameVi;

    /// <summary>A sign and an axis letter, as "+y".</summary>
    public string? face;

    public bool whole;
}

public sealed class StickerRequest
{
    public string? part, face;
}

public sealed class PaintColor
{
    public string? color;
    public string? nameEn, nameVi;
}

/// <summary>What one job changes of a part.</summary>
public sealed class LivePart
{
    public string id = null!;
    public bool screw;

    [JsonProperty("out")]
    public float[]? outDir;

    /// <summary>How far the part's way out is. None leaves it as the device has it.</summary>
    public float? dist;

    public float scale;
    public bool broken;

    /// <summary>The kind of dirt that the part starts with.</summary>
    public string? dirt;
}
