using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

/// <summary>
/// All that the game knows of a device beyond its geometry. Positions and directions are right-handed: read them through
/// <see cref="ToEngine"/>. A level changes its record, so two jobs never share one.
/// </summary>
public sealed class DeviceData
{
    public string key = null!;

    /// <summary>The device whose model and look this one reuses; empty for a device of its own.</summary>
    public string? baseKey;

    public string? glbHash;

    /// <summary>The job number that the device was made for.</summary>
    public int job;

    public string? name, nameVi;
    public string? tip, tipVi;

    /// <summary>Without a <see cref="finishRot"/>, the finale ends half a turn about z.</summary>
    public bool showFront;

    public float startTurnZ;

    /// <summary>A quaternion that is in engine space already.</summary>
    public float[]? startRot, finishRot;

    /// <summary>Free settings; those of <see cref="game"/> win.</summary>
    public JObject? tasks;

    public string? style, stylePart;
    public float dirtStrength = 1;
    public float wear = 1;
    public string? wearUp = "+y";
    public string? paintColor;
    public bool paintWhole;
    public JObject? screw;
    public float viewScale = 1;
    public float screwScale = 1;
    public bool stickerOnPaintSide;
    public string? stickerFace;
    public Dictionary<string, string>? palette;

    /// <summary>Of the bounding sphere.</summary>
    public float radius;

    public float[]? center;
    public Box3Data? bounds;

    /// <summary>Screws not counted.</summary>
    public int partCount;

    public int screwCount;
    public List<PartData> parts = [];
    public JobState? game;

    /// <summary>The key that model files, look tables and finale checks go by.</summary>
    [JsonIgnore]
    public string AssetKey => string.IsNullOrEmpty(baseKey) ? key : baseKey;

    [JsonIgnore]
    public Vector3 CenterEngine => ToEngine(center);

    /// <exception cref="JsonException">The text is no device record.</exception>
    public static DeviceData Parse(string json)
    {
        var device = JsonConvert.DeserializeObject<DeviceData>(json) ?? throw new JsonSerializationException("no device record");
        device.game?.parts?.RemoveAll(static part => part is null);
        PaintPlan.Apply(device);
        return device;
    }

    /// <summary>The one place where a record's right-handed vector becomes the engine's. Too short an array is the zero vector.</summary>
    public static Vector3 ToEngine(float[]? v) => v is [var x, var y, var z, ..] ? Maths.Mirror(new Vector3(x, y, z)) : default;

    /// <summary>What this job changes of a part, if anything.</summary>
    public LivePart? Live(string? id)
    {
        if (game?.parts == null)
            return null;
        foreach (var part in game.parts)
        {
            if (part.id == id)
                return part;
        }
        return null;
    }
}

public sealed class Box3Data
{
    public float[]? min, max;
}
