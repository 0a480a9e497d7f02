namespace Velmora.Bench;

/// <summary>
/// A finished device that waits under Done answers the hand: what is tapped gives way and glows, the device makes its sound, and what the
/// finale showed at that part shows once more.
/// </summary>
public sealed class Toy(Level level) : Topic(level)
{
    const float PressSeconds = 0.4f, LongestMotion = 1.5f;

    /// <summary>Of the device's size: a part as large as this is its body, which can't be pressed in.</summary>
    const float BodyShare = 0.7f;

    /// <summary>A part as small as this is a key, a knob or a lever: who drags it doesn't mean to turn the device.</summary>
    const float KnobShare = 0.3f;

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
            || level.Picking.DeviceHit(x, y) is not var (part, point))
            return;
        float shows = level.Finale.Show?.Touched(part, point) ?? 0;
        GameAudio.Play(part.screw || shows > 0 ? "tick" : Voices.GetValueOrDefault(level.data.AssetKey, "click"));
        HapticUtility.Play(HapticCode.H1);
        if (part.screw)
        {
            level.Hints.Glints.ScrewSparkle(part);
            return;
        }

        level.Finale.GlowPulse(part, Warm, 0.5f, pulses: 1, strength: 0.3f);
        if (shows > 0)
        {
            movesUntil = level.time + shows + 0.1f;
            return;
        }
        var shown = Timeline.finaleBeats.Where(beat => Small.Contains(beat.Kind ?? "") && IsAt(beat, part)).ToList();
        // One motion a part, or the later would end where the earlier had just brought it.
        var motion = shown.Find(beat => IsMotion(beat) && beat.F("dur", 0.8f) <= LongestMotion);
        shown.RemoveAll(IsMotion);
        shown.Add(motion.Json != null ? motion : Press(part));
        movesUntil = level.time + shown[^1].F("dur", 0.8f) + 0.05f;
        shown.ForEach(Timeline.Again);
    }

    /// <summary>A drag that begins on a key, a knob or a lever works it like a tap.</summary>
    public bool TakesDrag(Vector2 from)
    {
        if (level.phase != Phase.Done || level.Finale.ShowingOff || level.Picking.DeviceHit(from.X, from.Y) is not var (part, _)
            || part.screw || SizeOf(part).Largest > KnobShare * 2 * level.radius)
            return false;
        Tap(from.X, from.Y);
        return true;
    }

    static Vector3 SizeOf(Part part) => part.box.Size * part.scale;

    static bool IsMotion(Beat beat) => beat.Kind is "pump" or "jiggle" or "turn" or "twirl";

    bool IsAt(Beat beat, Part part) => beat.Text("node") is { } node
        ? part.obj.FindDeep(node) != null : beat.PartIds.Contains(part.Id);

    /// <summary>A key or a lid dips in and comes back; the body gives a little start.</summary>
    Beat Press(Part part)
    {
        var size = SizeOf(part);
        if (size.Largest > BodyShare * 2 * level.radius)
            return Beat.Of("shake", 0, new() { ["amp"] = 0.015f, ["dur"] = PressSeconds, ["hz"] = 12 });
        float thick = Vector3.Dot(Vector3.Abs(part.outDir), size);
        float depth = MathF.Min(0.45f * thick, 0.07f * level.radius);
        return Beat.Of("pump", 0, new() { ["part"] = part.Id, ["out"] = -depth, ["hz"] = 1 / PressSeconds, ["dur"] = PressSeconds });
    }
}
