using Newtonsoft.Json.Linq;

namespace Velmora.Shop;

/// <summary>A pose's picture, in its pixels: its size, and the standing point from its top left, shifted by dx and dy.</summary>
public readonly record struct PoseArt(float w, float h, float ax, float ay, float dx, float dy);

/// <summary>One customer of the cast.</summary>
/// <param name="ref">So many pixels of a picture are the customer's whole height.</param>
/// <param name="stature">1 is an adult.</param>
/// <param name="expr">The poses that show each expression.</param>
/// <param name="files">The poses that have a picture.</param>
public sealed record CastDef(
    float @ref, float stature, string? fallback, Dictionary<string, PoseArt> poses, Dictionary<string, string[]> expr,
    HashSet<string> files)
{
    internal static CastDef Parse(JToken entry, JToken? files) => new(
        (float)entry["ref"]!, (float)entry["stature"]!, (string?)entry["fallback"],
        ((JObject)entry["poses"]!).Properties().ToDictionary(pose => pose.Name, pose => ArtOf(pose.Value)),
        ((JObject)entry["expr"]!).Properties().ToDictionary(mood => mood.Name, mood => Strings(mood.Value)),
        files == null ? [] : [.. Strings(files)]);

    static PoseArt ArtOf(JToken pose) => new(
        (float)pose["w"]!, (float)pose["h"]!, (float)pose["anchor"]![0]!, (float)pose["anchor"]![1]!,
        (float?)pose["dx"] ?? 0, (float?)pose["dy"] ?? 0);

    static string[] Strings(JToken value) => value is JArray list ? [.. list.Select(item => (string)item!)] : [(string)value!];
}
