using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>One object of a finale file, read by key. A value of the wrong kind throws; whoever fires the beat catches that.</summary>
public readonly record struct Beat(JObject Json)
{
    public string? Kind => Json["do"] is JValue { Value: string kind } ? kind : null;

    /// <summary>The parts that it names: its "parts", else its one "part".</summary>
    public List<string> PartIds => Texts("parts") ?? [Text("part") ?? ""];

    /// <summary>Makes a beat of the keys given.</summary>
    public static Beat Of(string kind, float at, JObject keys)
    {
        (keys["do"], keys["at"]) = (kind, at);
        return new Beat(keys);
    }

    /// <summary>The objects of an array.</summary>
    public static IEnumerable<Beat> In(JToken? array) => (array as JArray)?.OfType<JObject>().Select(json => new Beat(json)) ?? [];

    /// <summary>The files are right-handed, like the devices' records.</summary>
    public static Vector3? Vector(JToken? numbers) =>
        numbers is JArray { Count: >= 3 } v ? Maths.Mirror(new Vector3((float)v[0], (float)v[1], (float)v[2])) : null;

    public bool Has(string key) => Json[key] is { Type: not JTokenType.Null };

    public float F(string key, float or) => (float?)Json[key] is not { } number ? or
        : float.IsFinite(number) ? number : throw new FormatException($"\"{key}\" is no number");

    public int Whole(string key, int or) => (int)F(key, or);

    public bool Flag(string key, bool or = false) => (bool?)Json[key] ?? or;

    public string? Text(string key) => (string?)Json[key];

    public List<string>? Texts(string key) => (Json[key] as JArray)?.Select(text => (string?)text ?? "").ToList();

    public Colour Col(string key, string or = "#ffffff") => DeviceShow.Hex(Text(key) ?? or);

    /// <summary>Its "colors", else its one "color".</summary>
    public List<Colour> Palette(string or = "#ffffff") =>
        Texts("colors") is [_, ..] colours ? colours.ConvertAll(DeviceShow.Hex) : [Col("color", or)];

    public Vector3 V3(string key, Vector3 or = default) => Vector(Json[key]) ?? or;

    public (Vector3 axis, float sense) Axis(string or) => Power.Axis(Text("axis") ?? or);

    public override string ToString() => Json.ToString(Formatting.None);
}
