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

    /// <summary>A part as small as this is a key, a knob or a lever: who presses it doesn't mean to turn the device.</summary>
    const float KnobShare = 0.3f;

    /// <summary>The beats that are small enough, and leave everything as it was.</summary>
    static readonly HashSet<string> Small = ["waves", "sparkle", "glow", "pulse", "pump", "jiggle", "turn", "twirl"];

    /// <summary>What a device says when it is touched; the others click.</summary>
    static readonly Dictionary<string, string> Voices = new()
    {
        ["bellclock"] = "bell",
        ["yellowphone"] = "bell",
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

    /// <summary>Seconds between two invitations, and of each.</summary>
    const float InviteEvery = 3.5f, InviteSeconds = 1.2f;

    /// <summary>The player has found out that the device can be played with.</summary>
    bool known;
    float nextInvitation;

    /// <summary>The job's time until which the last answer moves things: a second one would take them from where they then are.</summary>
    float movesUntil;

    /// <summary>What its show or its script names, where nobody might look for it.</summary>
    IEnumerable<Node> Controls =>
        (level.Finale.Show?.Playthings ?? []).Select(level.Finale.ShowFind).Concat(level.Script.Playthings).OfType<Node>();

    public bool HasControls => Controls.Any();

    /// <summary>Nothing of its own is going on, and nobody works it.</summary>
    bool Waits => level.phase == Phase.Done && !level.Finale.ShowingOff && !level.Lock.InputLocked;

    Timeline Timeline => level.Finale.Timeline;

    /// <summary>What can be played with glints until it has been tried.</summary>
    public void Tick()
    {
        if (known || !Waits || level.time < nextInvitation)
            return;
        nextInvitation = level.time + InviteEvery;
        foreach (var thing in Controls)
            Invite(thing);
    }

    void Invite(Node thing)
    {
        var shown = thing.AllUnder<MeshRenderer>();
        tw.Run(InviteSeconds, k => level.Finale.Glow(shown, Warm.Linear.Rgb * (0.6f * MathF.Pow(MathF.Sin(MathF.Tau * k), 2))), Ease.Linear)
            .Then(() => level.Finale.Glow(shown, null));
        var box = WorldFx.BoundsOf(thing);
        // A small knob on a large device sparkles as plainly as a lever.
        WorldFx.Sparkle(box.Centre, Warm, 6, MathF.Max(1.2f * box.Extents.Length(), 0.25f * world.radius));
    }

    /// <summary>A key, a knob, a lever, and whatever else the show plays with, answers at once. True when one did.</summary>
    public bool Press(float x, float y)
    {
        if (!Waits)
            return false;
        if (level.Script.Played(x, y) || level.Finale.Show?.Played(x, y) == true)
        {
            known = true;
            level.View.PlayedWith(onScreen: false);
            return true;
        }
        if ((level.View.AsAimed(() => ControlAt(x, y)) ?? ControlAt(x, y)) is not var (part, at))
            return false;
        Answer(part, part.obj.PointToWorld(at));
        return true;
    }

    /// <summary>With the place on it that is touched, as seen from the part.</summary>
    public (Part part, Vector3 at)? ControlAt(float x, float y) =>
        level.Picking.DeviceHit(x, y) is var (part, point) && !part.screw
            && (SizeOf(part).Largest <= KnobShare * 2 * level.radius || level.Finale.Show?.Playthings.Contains(part.Id) == true)
            ? (part, part.obj.PointToLocal(point)) : null;

    public void Tap(float x, float y)
    {
        if (Waits && level.Picking.DeviceHit(x, y) is var (part, point))
            Answer(part, point);
    }

    void Answer(Part part, Vector3 point)
    {
        var show = level.Finale.Show;
        bool plays = show?.Playthings.Contains(part.Id) == true;
        known |= plays;
        level.View.PlayedWith(onScreen: plays && show!.OnScreen);
        // A game counts each key at once, also while the last one still comes up.
        show?.Keyed(part, point);
        if (level.time < movesUntil)
            return;
        float shows = show?.Touched(part) ?? 0;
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
        shown.Add(motion.Json != null ? motion : GivesWay(part));
        movesUntil = level.time + shown[^1].F("dur", 0.8f) + 0.05f;
        shown.ForEach(Timeline.Again);
    }

    static Vector3 SizeOf(Part part) => part.box.Size * part.scale;

    static bool IsMotion(Beat beat) => beat.Kind is "pump" or "jiggle" or "turn" or "twirl";

    bool IsAt(Beat beat, Part part) => beat.Text("node") is { } node
        ? part.obj.FindDeep(node) != null : beat.PartIds.Contains(part.Id);

    /// <summary>A key or a lid dips in and comes back; the body gives a little start.</summary>
    Beat GivesWay(Part part)
    {
        var size = SizeOf(part);
        if (size.Largest > BodyShare * 2 * level.radius)
            return Beat.Of("shake", 0, new() { ["amp"] = 0.015f, ["dur"] = PressSeconds, ["hz"] = 12 });
        float thick = Vector3.Dot(Vector3.Abs(part.outDir), size);
        float depth = MathF.Min(0.45f * thick, 0.07f * level.radius);
        return Beat.Of("pump", 0, new() { ["part"] = part.Id, ["out"] = -depth, ["hz"] = 1 / PressSeconds, ["dur"] = PressSeconds });
    }
}
