using Newtonsoft.Json.Linq;

namespace Velmora.Shop;

/// <summary>A picture of somebody of the cast, with the place and the size of the face in it.</summary>
public sealed record CastFace(Texture Picture, Vector2 Size, Vector2 Face, float FaceSize)
{
    static JObject? cast;

    static CastFace() => App.Stopped += () => cast = null;

    /// <summary>In the wanted pose or mood, else in a neutral one; none for somebody without a picture.</summary>
    public static CastFace? Of(string? id, string want)
    {
        if (string.IsNullOrEmpty(id))
            return null;
        cast ??= UiKit.Json("Counter/cast") is { } root ? root["cast"] as JObject ?? root : null;
        if (cast?[id] is not JObject entry || entry["poses"] is not JObject poses)
            return null;

        static string? First(JToken? value) => (value is JArray several ? several.First : value)?.ToString();
        string?[] candidates = [want, First(entry["expr"]?[want]), First(entry["expr"]?["neutral"]), "neutral", First(entry["fallback"])];
        foreach (string name in candidates.OfType<string>())
        {
            if (poses[name] is not JObject pose || Resources.Load<Texture>($"Counter/Tex/cast/{id}/{name}") is not { } picture)
                continue;
            var face = new Vector2(Number(pose["face"]?[0]) + Number(pose["dx"]), Number(pose["face"]?[1]) + Number(pose["dy"]));
            return new CastFace(picture, new Vector2(Number(pose["w"]), Number(pose["h"])), face, MathF.Max(1, Number(entry["face"])));
        }
        return null;
    }

    static float Number(JToken? value) => (float?)value ?? 0;
}
