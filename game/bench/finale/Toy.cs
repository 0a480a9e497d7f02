namespace Velmora.Bench;

/// <summary>
/// A finished device that waits under Done answers the hand: what is tapped gives way and glows, the device makes its sound, and what the
/// finale showed at that part shows once more.
/// </summary>
public sealed class Toy(Level level) : Topic(level)
{
    const float PressSeconds = 0.26f, LongestMotion = 1.5f;

    /// <summary>Of the device's size: a part as large as this is its body, which can't be pressed in.</summary>
    const float BodyShare = 0.7f;

    /// <summary>The beats that are small enough, and leave everything as it was.</summary>
    static readonly HashSet<string> Small = ["waves", "sparkle", "glow", "pulse", "pump", "jiggle", "turn", "twirl"];

    /// <summary>What a device says when it is touched; the others click.</summary>
    static readonly Dictionary<string, string> Voices = new()
    {
        ["bellclock"] = "bell",
        ["yellowphone"] = "bell",
        ["oldlamp"] = "lampSwitch",
        ["toaster2"] = "bell",
        ["starprojector"] = "chime",
        ["bubblemachine"] = "bubble",
        ["gachapon"] = "coin",
        ["musicbox"] = "chime",
        ["cottoncandy"] = "hum",
        ["pinball"] = "bell",
        ["jukebox"] = "coin",
        ["airfryer"] = "sizzle",
        ["miniarcade"] = "coin",
        ["deskfan"] = "hum",
    };

    static readonly Colour Warm = Colour.Hex(0xFFE08A);

    /// <summary>The job's time until which the last answer moves things: a second one would take them from where they then are.</summary>
    float movesUntil;

    Timeline Timeline => level.Finale.Timeline;

    public void Tap(float x, float y)
    {
        if (level.Finale.ShowingOff || level.Lock.InputLocked || level.time < movesUntil
            || level.Picking.DeviceHit(x, y) is not var (part, _))
            return;
        GameAudio.Play(part.screw ? "tick" : Voices.GetValueOrDefault(level.data.AssetKey, "click"));
        HapticUtility.Play(HapticCode.H1);
        if (part.screw)
        {
            level.Hints.Glints.ScrewSparkle(part);
            return;
        }

        level.Finale.GlowPulse(part, Warm, 0.5f, pulses: 1, strength: 0.3f);
        var shown = Timeline.finaleBeats.Where(beat => Small.Contains(beat.Kind ?? "") && IsAt(beat, part)).ToList();
        // One motion a part, or the later would end where the earlier had just brought it.
        var motion = shown.Find(beat => IsMotion(beat) && beat.F("dur", 0.8f) <= LongestMotion);
        shown.RemoveAll(IsMotion);
        shown.Add(motion.Json != null ? motion : Press(part));
        movesUntil = level.time + shown[^1].F("dur", 0.8f) + 0.05f;
        shown.ForEach(Timeline.Again);
    }

    static bool IsMotion(Beat beat) => beat.Kind is "pump" or "jiggle" or "turn" or "twirl";

    bool IsAt(Beat beat, Part part) => beat.Text("node") is { } node
        ? part.obj.FindDeep(node) != null : beat.PartIds.Contains(part.Id);

    /// <summary>A key or a lid dips in and comes back; the body gives a little start.</summary>
    Beat Press(Part part)
    {
        var size = part.box.Size * part.scale;
        if (size.Largest > BodyShare * 2 * level.radius)
            return Beat.Of("shake", 0, new() { ["amp"] = 0.008f, ["dur"] = PressSeconds, ["hz"] = 12 });
        float thick = Vector3.Dot(Vector3.Abs(part.outDir), size);
        float depth = MathF.Min(0.3f * thick, 0.04f * level.radius);
        return Beat.Of("pump", 0, new() { ["part"] = part.Id, ["out"] = -depth, ["hz"] = 1 / PressSeconds, ["dur"] = PressSeconds });
    }
}
