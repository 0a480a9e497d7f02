namespace Velmora.Bench;

/// <summary>
/// A finished device that waits under Done answers the hand: a key dips in, anything else is prodded, the device makes its sound, and what
/// the finale showed at that part shows once more.
/// </summary>
public sealed class Toy(Level level) : Topic(level)
{
    const float PressSeconds = 0.4f, LongestMotion = 1.5f;

    /// <summary>
    /// Of the device's size: a part as small as this is a key, a knob or a lever, and who presses it doesn't mean to turn the device. A
    /// larger one would show a gap if it gave way by itself.
    /// </summary>
    const float KnobShare = 0.3f;

    /// <summary>The beats that are small enough, and leave everything as it was.</summary>
    static readonly HashSet<string> Small = ["waves", "sparkle", "glow", "pulse", "pump", "jiggle", "turn", "twirl"];

    /// <summary>What a device says when it is touched; the others sound as what they are made of.</summary>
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

    /// <summary>Seconds between two glints, and of each.</summary>
    const float GlintEvery = 3.5f, GlintSeconds = 1.4f;

    /// <summary>
    /// The player's seconds for which a thing is pointed out; without a touch before the hand comes; and from one hand to the next.
    /// </summary>
    const float PointsFor = 5.5f, Moment = 2.5f, Pause = 7;

    readonly Prod prod = new(level);

    /// <summary>What the player has found out about.</summary>
    readonly HashSet<Node> tried = [];

    Node? invited;
    float nextGlint;
    double pointsUntil, nextInvitation;

    /// <summary>The job's own clock falls behind where pictures are slow, and the player would be gone before the hand came.</summary>
    static double Seconds => Level.Now / 1000;

    /// <summary>The job's time until which the last answer moves things: a second one would take them from where they then are.</summary>
    float movesUntil;

    /// <summary>Its owner has taken it along.</summary>
    public bool Gone { get; private set; }

    /// <summary>What its show or its script names, where nobody might look for it.</summary>
    IEnumerable<Node> Controls =>
        (level.Finale.Show?.Playthings ?? []).Select(level.Finale.ShowFind).Concat(level.Script.Playthings).OfType<Node>();

    public bool HasControls => Controls.Any();

    /// <summary>Nothing of its own is going on, and nobody works it.</summary>
    bool Waits => level.phase == Phase.Done && !level.Finale.ShowingOff && !level.Lock.InputLocked && !Gone;

    bool CanInvite => Waits && level.time >= movesUntil && level.View.untouched > 0 && level.Finale.Show?.InPlay != true;

    Timeline Timeline => level.Finale.Timeline;

    /// <summary>Where a hand should now show that something can be played with.</summary>
    public Vector2? InvitesAt => invited is { Alive: true } thing ? PlaceOf(thing) : null;

    public void NoteRest() => prod.NoteRest();

    /// <summary>Out of sight behind the counter, it would still answer clicks on the mat.</summary>
    public void GoHome() => Gone = true;

    /// <summary>What can be played with glints until it has been tried, and is pointed out, one thing after the other.</summary>
    public void Tick()
    {
        if (invited != null && (!CanInvite || Seconds >= pointsUntil || !InSight(invited)))
            InviteAfterPause();
        if (!CanInvite)
        {
            // The album's photo still flies, or a hand has only just let go.
            nextInvitation = Math.Max(nextInvitation, Seconds + Moment);
            nextGlint = MathF.Max(nextGlint, level.time + 1);
            return;
        }
        if (level.time >= nextGlint)
        {
            nextGlint = level.time + GlintEvery;
            foreach (var thing in Controls.Except(tried))
                Glint(thing);
        }
        if (invited != null || Seconds < nextInvitation || !level.View.RestsOnStand)
            return;
        (invited, pointsUntil) = (Controls.Except(tried).FirstOrDefault(InSight), Seconds + PointsFor);
        if (invited == null && level.View.StandsAsLeft && Controls.Except(tried).Any())
            TurnToControls();
    }

    /// <summary>The finale's own pose has them in sight. The device may have turned from it to show its stickers.</summary>
    void TurnToControls()
    {
        nextInvitation = Seconds + View.StandTurnSeconds;
        var pose = level.Finale.FinishRotation;
        if (level.View.Standing(pose, level.device.Position, () => Controls.Any(InSight)))
            level.View.ShowOnStand(pose, PointsFor + 2);
    }

    Vector2 PlaceOf(Node thing) => world.Project(WorldFx.BoundsOf(thing).Centre);

    /// <summary>Nothing of the device lies before it.</summary>
    bool InSight(Node thing)
    {
        var (box, eye) = (WorldFx.BoundsOf(thing), world.cam.Node.Position);
        var at = world.Project(box.Centre);
        return !(level.Picking.DeviceHit(at.X, at.Y) is var (_, point)
            && Vector3.Distance(eye, point) < Vector3.Distance(eye, box.Centre) - box.Extents.Length());
    }

    void Glint(Node thing)
    {
        var (shown, box) = (thing.AllUnder<MeshRenderer>(), WorldFx.BoundsOf(thing));
        // As much light in all: what is large would be washed out.
        float strength = 1.1f * MathF.Min(1, KnobShare * world.radius / box.Extents.Length());
        tw.Run(GlintSeconds, k => level.Finale.Glow(shown, Warm.Linear.Rgb * (strength * MathF.Pow(MathF.Sin(MathF.Tau * k), 2))), Ease.Linear)
            .Then(() => level.Finale.Glow(shown, null));
        // A small knob on a large device sparkles as plainly as a lever.
        WorldFx.Sparkle(
            box.Centre, Warm, 14, Maths.Clamp(1.5f * box.Extents.Length(), 0.35f * world.radius, 0.7f * world.radius));
    }

    /// <summary>The player has found these out, and is let play.</summary>
    void Tried(IEnumerable<Node> things)
    {
        tried.UnionWith(things);
        InviteAfterPause();
    }

    void InviteAfterPause() => (invited, nextInvitation) = (null, Seconds + Pause);

    /// <summary>A key, a knob, a lever, and whatever else the show plays with, answers at once. True when one did.</summary>
    public bool Press(float x, float y)
    {
        if (!Waits)
            return false;
        var meant = Controls.MinBy(thing => Vector2.Distance(PlaceOf(thing), new(x, y)));
        var found = level.Script.Played(x, y);
        if (found is [] && level.Finale.Show?.Played(x, y) == true)
            found = [meant!];
        if (found is not [])
        {
            Tried(found);
            level.View.PlayedWith(onScreen: false);
            return true;
        }
        if (ControlAt(x, y) is not var (part, at) || BearsPlaything(part))
            return false;
        Answer(part, part.obj.PointToWorld(at));
        return true;
    }

    /// <summary>With the place on it that is touched, as seen from the part.</summary>
    public (Part part, Vector3 at)? ControlAt(float x, float y)
    {
        if (level.Picking.DeviceHit(x, y) is not var (part, point))
            return null;
        bool plays = PlaysWith(part) || level.Script.Playthings.Contains(part.obj);
        // A wheel is meant between its spokes too.
        if (!plays && level.Finale.Show?.Spoked is { } id && level.byId.GetValueOrDefault(id) is { } open
            && Rounds(open.obj, new(x, y)) && InSight(open.obj))
            return (open, open.obj.PointToLocal(WorldFx.BoundsOf(open.obj).Centre));
        return plays || BearsPlaything(part) || IsSmall(part) ? (part, part.obj.PointToLocal(point)) : null;
    }

    bool PlaysWith(Part part) => level.Finale.Show?.Playthings.Contains(part.Id) == true;

    /// <summary>
    /// What the show names is a piece of it, or its game is played there, too. One may also turn the device by such a part, so it answers
    /// when it is let go.
    /// </summary>
    bool BearsPlaything(Part part) => !PlaysWith(part) && level.Finale.Show is { } show
        && (show.TouchScreen == part.Id || show.Playthings.Any(name => level.Finale.ShowFind(name)?.IsUnder(part.obj) == true));

    /// <summary>The place lies in the oval that the thing fills on the stage.</summary>
    bool Rounds(Node thing, Vector2 place)
    {
        var area = level.StageRectOf(WorldFx.BoundsOf(thing));
        return (2 * (place - area.Centre) / Vector2.Max(area.Size, Vector2.One)).LengthSquared() < 1;
    }

    public void Tap(float x, float y)
    {
        if (!Waits || level.Finale.Show?.Tapped(new(x, y)) == true)
            return;
        if (level.Picking.DeviceHit(x, y) is var (part, point))
            Answer(part, point);
    }

    void Answer(Part part, Vector3 point)
    {
        var show = level.Finale.Show;
        bool plays = PlaysWith(part), bears = BearsPlaything(part);
        if (plays || bears)
            Tried(Controls.Where(thing => thing.IsUnder(part.obj)));
        level.View.PlayedWith(onScreen: (plays || bears) && show!.OnScreen);
        // A game counts each key at once, also while the last one still comes up.
        show?.Keyed(part, point);
        if (show?.TouchScreen == part.Id)
            return;
        bool busy = level.time < movesUntil;
        if (busy && (plays || bears || IsSmall(part)))
            return;
        float shows = busy ? 0 : show?.Touched(part) ?? 0;
        Sound(part, shows > 0);
        HapticUtility.Play(HapticCode.H1);
        if (part.screw)
            level.Hints.Glints.ScrewSparkle(part);
        else if (plays || IsSmall(part))
            level.Finale.GlowPulse(part, Warm, 0.5f, pulses: 1, strength: 0.3f);
        if (shows > 0)
            movesUntil = level.time + shows + 0.1f;
        else if (busy || !Replays(part, point))
            Prodded(point);
    }

    void Sound(Part part, bool shows)
    {
        if (part.screw || shows)
            GameAudio.Play("tick");
        else if (Voices.GetValueOrDefault(level.data.AssetKey) is { } voice)
            GameAudio.Play(voice);
        else
            GameAudio.Play(PartSounds.Of(part), 0.6f);
    }

    public void Prodded(Vector3 point)
    {
        prod.At(point);
        WorldFx.Sparkle(point, Warm, 6, 0.25f * world.radius);
    }

    /// <summary>Plays once more what the finale showed at that part. False when the part itself stays where it is.</summary>
    bool Replays(Part part, Vector3 point)
    {
        var shown = Timeline.finaleBeats.Where(beat => Small.Contains(beat.Kind ?? "") && IsAt(beat, part)).ToList();
        // One motion a part, or the later would end where the earlier had just brought it.
        var motion = shown.Find(beat => IsMotion(beat) && beat.F("dur", 0.8f) <= LongestMotion);
        shown.RemoveAll(IsMotion);
        if (motion.Json == null && IsSmall(part))
            motion = DipsIn(part, point) ?? default;
        if (motion.Json != null)
            shown.Add(motion);
        movesUntil = level.time + (motion.Json != null ? motion.F("dur", 0.8f) : PressSeconds) + 0.05f;
        shown.ForEach(Timeline.Again);
        return motion.Json != null;
    }

    bool IsSmall(Part part) => !part.screw && SizeOf(part).Largest <= KnobShare * 2 * level.radius;

    static Vector3 SizeOf(Part part) => part.box.Size * part.scale;

    static bool IsMotion(Beat beat) => beat.Kind is "pump" or "jiggle" or "turn" or "twirl";

    bool IsAt(Beat beat, Part part) => beat.Text("node") is { } node
        ? part.obj.FindDeep(node) != null : beat.PartIds.Contains(part.Id);

    /// <summary>
    /// By less than what lies under it would hide. None where that is next to nothing, as for a dial on its plate, nor where screws hold the part:
    /// they would be left in the air.
    /// </summary>
    Beat? DipsIn(Part part, Vector3 point)
    {
        const float LeastDepth = 0.015f;
        if (level.parts.Exists(screw => screw.screw && part.def.after.Contains(screw.Id)))
            return null;
        var (at, way) = (world.Project(point), level.inner.DirectionToWorld(part.outDir));
        float thick = Vector3.Dot(Vector3.Abs(part.outDir), SizeOf(part));
        float depth = MathF.Min(0.45f * thick, 0.07f * level.radius);
        if (level.Picking.FirstHit(at.X, at.Y, under => under.inDevice && under != part) is { } hit)
            depth = MathF.Min(depth, 0.4f * Vector3.Dot(point - hit.Point, way) / level.inner.WorldScale.X);
        return depth < LeastDepth * level.radius ? null
            : Beat.Of("pump", 0, new() { ["part"] = part.Id, ["out"] = -depth, ["hz"] = 1 / PressSeconds, ["dur"] = PressSeconds });
    }
}
