/*
 * Cuts a device's paint requests down to the first and rewrites that one in place from a small
 * JSON plan. Apply finds the plan and picks the part, then Recolour sets the colour and its names.
 * The built-in plans are read on first use and kept until the app stops.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

/// <summary>Turns a listed device's paint requests into one for a whole part, in the plan's colour.</summary>
public static class PaintPlan
{
    static JObject? builtIn;

    static PaintPlan() => App.Stopped += () => builtIn = null;

    public static void Apply(DeviceData? device)
    {
        if (device?.game?.paint is not [var request, ..] requests)
            return;
        builtIn ??= Resources.Text("Paint/paintplan") is { } text ? JObject.Parse(text) : [];
        // A downloaded plan goes before the built-in one; with neither, the requests stay as they
        // are.
        if ((LevelPacks.Extra(device.AssetKey, "paint") ?? builtIn[device.key ?? ""]) is not JObject plan)
            return;

        // An id that the device lacks leaves the request's own part.
        string? part = (string?)plan["part"];
        if (!string.IsNullOrEmpty(part) && device.parts.Exists(candidate => candidate.id == part))
            request.part = part;
        Recolour(request, (string?)plan["color"], device.game.paints);
        request.whole = true;
        requests.RemoveRange(1, requests.Count - 1);
    }

    static void Recolour(PaintRequest request, string? colour, List<PaintColor>? offered)
    {
        bool Is(string? other) => string.Equals(other, colour, StringComparison.OrdinalIgnoreCase);
        if (string.IsNullOrEmpty(colour) || Is(request.color))
            return;
        request.color = colour;
        if (offered?.Find(paint => Is(paint.color)) is { } named)
            (request.nameEn, request.nameVi) = (named.nameEn, named.nameVi);
    }
}
