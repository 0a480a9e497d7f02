/*
 * Plays the finale of a mended device from a list of beats read from JSON. StartFinale builds that
 * list, copies it to pending and hands out two tasks; TickFinale then moves the clock finaleT on,
 * fires what is due, steps the running effects, and resolves the celebration and the end at their
 * times. A beat's handler is looked up by its kind and can leave an effect behind through Run.
 * SkipFinale jumps the clock forward but still fires the beats whose results must stay. TickTune
 * repeats the waves on a timer of its own, and DisposeFinale drops it all.
 */
using Newtonsoft.Json.Linq;
using static System.FormattableString;

namespace Velmora.Bench;

/// <summary>The beats that bring a mended device to life, each fired at its time, and the effects that they leave running.</summary>
public sealed class Timeline : Topic
{
    const float EarliestSkip = 0.25f, TuneWavesEvery = 1.9f;

    /// <summary>Whatever a file says, the player gets the bench back.</summary>
    const float Longest = 30;

    /// <summary>What a skip drops.</summary>
    readonly Dictionary<string, Action<Beat>> passing;

    /// <summary>What leaves something behind. A skip fires these too, and they go straight to their end, without sound or halo.</summary>
    readonly Dictionary<string, Action<Beat, bool>> lasting;

    readonly List<Beat> pending = [];
    /// <summary>
    /// Kept in the order of starting, which EndEffects relies on when it walks the list backwards.
    /// </summary>
    readonly List<(Beat beat, Func<float, bool> step, Action? end)> finaleFx = [];
    TweenTask finaleCelebrate = TweenTask.Done(), finaleEnd = TweenTask.Done();
    List<Beat> tuneWaves = [];
    /// <summary>
    /// Set just before a handler runs, because Run stores it with the new effect and a later
    /// failure is then logged under the right beat.
    /// </summary>
    Beat firing;
    Voice? sequence;
    float tuneWaveAt, stingAt;
    bool finaleSkipped;

    /// <summary>
    /// The topics come before the tables, since a method group such as Motions.Shake binds to its
    /// object at once. "hop" is a lambda instead, so level.Finale.Revive is looked up only when the
    /// beat fires.
    /// </summary>
    public Timeline(Level level) : base(level)
    {
        (Motions, Sprites, Lamps, Pictures, Evening, Cats) = (new(level), new(level), new(level), new(level), new(level), new(level));
        passing = new()
        {
            ["spinup"] = Motions.SpinUp,
            ["shake"] = Motions.Shake,
            ["slide"] = Motions.Slide,
            ["turn"] = Motions.Turn,
            ["hover"] = Motions.Hover,
            ["round"] = Motions.Round,
            ["twirl"] = Motions.Twirl,
            ["jiggle"] = Motions.Jiggle,
            ["pump"] = Motions.Pump,
            ["hop"] = beat => level.Finale.Revive.Hop(beat),
            ["sound"] = Sprites.Sound,
            ["sparkle"] = Sprites.Sparkle,
            ["glow"] = Sprites.Glow,
            ["burst"] = Sprites.Burst,
            ["bloom"] = Sprites.Bloom,
            ["sweep"] = Sprites.Sweep,
            ["waves"] = Sprites.Waves,
            ["flash"] = Sprites.Flash,
            ["pulse"] = Lamps.Pulse,
            ["leds"] = Lamps.Leds,
            ["tint"] = Lamps.Tint,
        };
        lasting = new()
        {
            ["spin"] = (beat, _) => Motions.Spin(beat),
            ["swing"] = Motions.Swing,
            ["screen"] = Pictures.Screen,
            ["face"] = Pictures.Face,
            ["eject"] = Pictures.Eject,
            ["led"] = Lamps.Led,
            ["warm"] = Lamps.Warm,
            ["pool"] = Lamps.Pool,
            ["evening"] = Evening.Fall,
            ["cats"] = Cats.Throw,
            ["glowon"] = Lamps.GlowOn,
        };
    }

    public MotionBeats Motions { get; }
    public SpriteBeats Sprites { get; }
    public LampBeats Lamps { get; }
    public PictureBeats Pictures { get; }
    public Evening Evening { get; }
    public ThrownCats Cats { get; }

    public IEnumerable<string> Kinds => passing.Keys.Concat(lasting.Keys);
    public IReadOnlyList<Beat> finaleBeats { get; private set; } = [];
    public bool finaleOn { get; private set; }

    /// <summary>The mixed win sequence plays, and the beats keep their own small sounds to themselves.</summary>
    public bool finaleSeqOn => sequence != null;
    public float finaleT { get; private set; }
    public float finaleLen { get; private set; }
    public float finaleCelebrateAt { get; private set; }

    string Key => level.data.key;

    public void StartFinale(out TweenTask celebrate, out TweenTask end)
    {
        (celebrate, end) = (finaleCelebrate, finaleEnd) = (new TweenTask(), new TweenTask());
        // The device's own key wins; the asset key is the fallback, here and for the revive entry.
        var recipe = FinaleBook.FinaleRecipe(Key) ?? FinaleBook.FinaleRecipe(level.data.AssetKey);
        try
        {
            Gather(recipe, FinaleBook.ReviveEntry(Key) ?? FinaleBook.ReviveEntry(level.data.AssetKey));
        }
        catch (Exception fault) when (fault is FormatException or ArgumentException or InvalidCastException or OverflowException)
        {
            Log.Warn($"[finale] {Key}: its recipe can't be read: {fault.Message}");
            // Falls back to the automatic beats, overwriting whatever length the failed attempt
            // had set. Nulling recipe also makes the log line below say "auto".
            Gather(recipe = null, null);
        }
        pending.Clear();
        // A copy, as pending shrinks while beats fire and finaleBeats keeps the whole list.
        pending.AddRange(finaleBeats);
        (finaleT, finaleOn, finaleSkipped) = (0, true, false);
        // The sting waits for whichever is later: with the celebration at 0.5 and Show20Left at
        // 0.8 it falls at 0.8. SkipFinale needs the value again to wind the mix on.
        stingAt = MathF.Max(finaleCelebrateAt, level.Finale.Show20Left);
        sequence = GameAudio.PlayOwnClip(WinMix.MixFinaleSeq(stingAt), WinMix.Name);
        Log.Info($"[finale] {Key}: {(recipe != null ? "recipe" : "auto")}, {finaleBeats.Count} beats, "
            + Invariant($"{level.Finale.Screens.litScreens.Count} screens lit, length {finaleLen:0.0} s"));

        // The waves are picked out next, while pending still holds them all. Without a tune the
        // list stays empty, and TickTune returns at once.
        WinTunes.Play(level.plan?.winTune);
        (tuneWaves, tuneWaveAt) = (HasTune ? pending.FindAll(beat => beat.Kind == "waves") : [], TuneWavesEvery);
    }

    public bool HasTune => !string.IsNullOrEmpty(level.plan?.winTune);

    /// <summary>
    /// A missing object counts as an empty one, so its settings fall through: revive first, then
    /// recipe, then the default.
    /// </summary>
    void Gather(JObject? recipeJson, JObject? reviveJson)
    {
        var (recipe, revive) = (new Beat(recipeJson ?? []), new Beat(reviveJson ?? []));
        List<Beat> beats = [.. Beat.In(recipe.Json["beats"]), .. recipeJson == null || recipe.Flag("auto") ? AutoBeats() : []];
        // The default looks only at the beats gathered so far, before the revive entry replaces or
        // adds any. A length of 45 in the file becomes 30.
        finaleLen = Maths.Clamp(revive.F("length", recipe.F("length", beats.Count > 0 ? 2 : 1.8f)), 0, Longest);
        // Held within the length, so that the celebration can't come after the end.
        finaleCelebrateAt = Maths.Clamp(revive.F("celebrate", recipe.F("celebrate", 0.5f)), 0, finaleLen);
        if (revive.Flag("replace"))
            beats = revive.Flag("auto") ? [.. AutoBeats()] : [];
        beats.AddRange(Beat.In(revive.Json["beats"]));
        level.Finale.Revive.ApplyRevive(revive, beats);
        finaleBeats = beats;
    }

    /// <summary>For a device without a recipe: made of what the power has lit and set turning.</summary>
    public IEnumerable<Beat> AutoBeats()
    {
        var screens = level.Finale.Screens;
        foreach (var lit in screens.litScreens.Where(lit => !screens.claimedScreens.Contains(lit.Material)))
            yield return Beat.Of("screen", 0.05f, new() { ["part"] = lit.Part, ["item"] = lit.Item, ["anim"] = "picture", ["boot"] = 0.4 });
        // Counts claimed screens too, unlike the loop above.
        if (screens.litScreens.Count > 0)
            yield return Beat.Of("sound", 0.15f, new() { ["sfx"] = "chime" });
        // Twelve at most, 0.07 s apart: the first comes at 0.05 s, the twelfth at 0.82 s.
        foreach (var (i, glow) in level.Finale.Power.Glows.Take(12).Index())
        {
            yield return Beat.Of(
                "glow", 0.05f + 0.07f * i, new() { ["node"] = glow.node, ["color"] = glow.color, ["size"] = 0.16, ["life"] = 0.7 });
        }
        if (!level.data.parts.Exists(part => part.spin.Count > 0))
            yield break;
        yield return Beat.Of("spinup", 0, new() { ["mult"] = 3, ["dur"] = 1.6 });
        yield return Beat.Of("sound", 0, new() { ["sfx"] = "hum" });
    }

    public void FinSfx(string name, float k = 1, float pitch = 1)
    {
        if (!finaleSeqOn)
            GameAudio.Play(name, k, pitch);
    }

    /// <summary>Starts an effect of the beat that is being fired.</summary>
    /// <param name="step">Gets the seconds since it began, and says whether it goes on.</param>
    /// <param name="end">Puts things in their place when it is cut short.</param>
    public void Run(Func<float, bool> step, Action? end = null)
    {
        // Each effect has a clock of its own, captured by the lambda. Its first step already gets
        // a whole dt rather than 0, because StepEffects follows the firing in the same tick.
        float t = 0;
        finaleFx.Add((firing, dt => step(t += dt), end));
    }

    /// <summary>An effect of a fixed length, which ends as it would if it were cut short.</summary>
    public void Run(float seconds, Action<float> pose, Action end) => Run(t =>
    {
        // The pose never sees the full length: with 0.5 s and ticks of 0.3 s it gets 0.3, and then
        // end runs. So end itself must set the final state. Returning false takes the effect off
        // the list, which keeps EndEffects from ending it again.
        if (t < seconds)
            pose(t);
        else
            end();
        return t < seconds;
    }, end);

    public void TickFinale(float dt)
    {
        // These run whether or not the finale is on, so that what the beats left behind lives on
        // after it.
        Pictures.TickScreens(dt);
        Lamps.Tick(dt);
        Evening.Tick();
        Cats.Tick(dt);
        level.Finale.Revive.TickRevive(dt);
        if (finaleOn)
        {
            finaleT += dt;
            FireWhatIsDue();
        }
        // Outside the check as well, since Again can start effects when the finale is over.
        StepEffects(dt);
        if (finaleOn && finaleT >= finaleCelebrateAt)
            finaleCelebrate.Resolve();
        if (!finaleOn || finaleT < finaleLen)
            return;
        // Effects are put to rest before the end is resolved, so whoever waits for it finds things
        // in place. The celebration has been resolved by now, as its time is never past the
        // length.
        finaleOn = false;
        EndEffects();
        finaleEnd.Resolve();
    }

    void FireWhatIsDue()
    {
        // Goes by list order, not by time: after a long frame, all beats that have come due fire
        // in one tick, in the order they were listed.
        for (int i = 0; i < pending.Count; i++)
        {
            var beat = pending[i];
            try
            {
                // Read inside the try, so an unreadable time costs only this beat. A failed beat
                // is removed like a fired one, or it would fail again on the next tick.
                if (beat.F("at", 0) > finaleT)
                    continue;
                FireBeat(beat, skip: false);
            }
            catch (Exception fault)
            {
                Failed(beat, fault);
            }
            pending.RemoveAt(i--);
        }
    }

    void StepEffects(float dt)
    {
        for (int i = 0; i < finaleFx.Count; i++)
        {
            var (beat, step, end) = finaleFx[i];
            try
            {
                // A step that returns false must have tidied up itself; end is called here only
                // when the step throws.
                if (step(dt))
                    continue;
            }
            catch (Exception fault)
            {
                Failed(beat, fault);
                Guarded(beat, end);
            }
            finaleFx.RemoveAt(i--);
        }
    }

    /// <summary>The latest first: of two that move one thing, the earlier knows where it really rests.</summary>
    void EndEffects()
    {
        for (int i = finaleFx.Count - 1; i >= 0; i--)
            Guarded(finaleFx[i].beat, finaleFx[i].end);
        finaleFx.Clear();
    }

    void Guarded(Beat beat, Action? action)
    {
        try
        {
            action?.Invoke();
        }
        catch (Exception fault)
        {
            Failed(beat, fault);
        }
    }

    void Failed(Beat beat, Exception fault) => Log.Warn($"[finale] {Key}: beat {beat} failed: {fault.Message}");

    public void FireBeat(Beat b, bool skip)
    {
        string kind = b.Kind ?? "";
        if (Finale.FinaleDebug)
            Log.Info(Invariant($"[finale] {Key} t {finaleT:0.00}: {kind} {(skip ? "(skip)" : "")}"));
        if (MissingTarget(b) is { } missing)
        {
            Log.Warn($"[finale] {Key}: {kind} beat skipped, {missing} not on the device");
            return;
        }
        // Only a warning: the beat still fires, with its list of ids unchanged.
        foreach (string? id in b.Texts("parts")?.Where(id => !level.byId.ContainsKey(id)) ?? [])
            Log.Warn($"[finale] {Key}: {kind} beat: part {id} not on the device, left out");

        firing = b;
        // A passing beat does nothing on a skip, while a kind in neither table is logged.
        if (lasting.TryGetValue(kind, out var leave))
            leave(b, skip);
        else if (!passing.TryGetValue(kind, out var play))
            Log.Warn($"[finale] {Key}: no beat \"{kind}\"");
        else if (!skip)
            play(b);
    }

    /// <summary>Plays a beat at once, after the finale.</summary>
    public void Again(Beat beat) => Guarded(beat, () => FireBeat(beat, skip: false));

    string? MissingTarget(Beat b)
    {
        if (b.Text("node") is { } node && level.device.FindDeep(node) == null)
            return $"node {node}";
        // A screen beat may also name a part that is known only from the lit screens.
        return b.Text("part") is not { } part || level.byId.ContainsKey(part)
            || (b.Kind == "screen" && level.Finale.Screens.litScreens.Exists(lit => lit.Part == part)) ? null : $"part {part}";
    }

    /// <summary>Who has skipped the exploded view doesn't want the beats either.</summary>
    public void SkipFromTheStart()
    {
        // Lifts the clock to the threshold, which SkipFinale would otherwise refuse to act below.
        finaleT = MathF.Max(finaleT, EarliestSkip);
        SkipFinale();
    }

    public void SkipFinale()
    {
        if (!finaleOn || finaleSkipped || finaleT < EarliestSkip)
            return;
        finaleSkipped = true;
        // Includes beats whose time is still far off. Their effects join the list first, so that
        // the EndEffects below finishes them too.
        foreach (var beat in pending.Where(beat => lasting.ContainsKey(beat.Kind ?? "")))
            Guarded(beat, () => FireBeat(beat, skip: true));
        pending.Clear();
        EndEffects();
        Pictures.SkipBoots();

        // The celebration comes sooner now, and the win sting belongs to it.
        if (finaleT < finaleCelebrateAt)
            WinMix.WindOn(sequence, stingAt - level.Finale.Show20Left - WinMix.ChimeLead);
        // Must follow the check above, which compares the old time. Skipping at 1 s with the
        // celebration at 3 and a length of 6 gives time 3 and length 3.55: the next tick
        // celebrates, and the end comes about half a second later.
        finaleT = MathF.Max(finaleT, finaleCelebrateAt);
        finaleLen = MathF.Min(finaleLen, finaleT + 0.55f);
        Log.Info(Invariant($"[finale] {Key}: skipped at {finaleT:0.00} s"));
    }

    /// <summary>The device sends out its waves again and again while the tune plays and it is on its stand.</summary>
    public void TickTune(float dt)
    {
        if (tuneWaves.Count == 0)
            return;
        // Clearing the list stops the waves for good, until StartFinale fills it again.
        if (!WinTunes.Playing || !level.device.ActiveInScene || level.device.Parent != level.root)
        {
            tuneWaves.Clear();
            return;
        }
        tuneWaveAt -= dt;
        if (tuneWaveAt > 0)
            return;
        // Starts over from the full interval, so a long frame sends one round of waves and none to
        // catch up.
        tuneWaveAt = TuneWavesEvery;
        try
        {
            foreach (var beat in tuneWaves)
                Sprites.Waves(firing = beat);
        }
        catch (Exception fault)
        {
            Log.Warn($"[finale] {Key}: tune notes: {fault.Message}");
            // One failure ends the repeats, instead of a warning at each interval.
            tuneWaves.Clear();
        }
    }

    /// <summary>The device leaves its stand: no wave may be sent out of the parcel, and it is day again.</summary>
    public void EndTuneWaves()
    {
        Evening.GoHome();
        Lamps.GoHome();
        Cats.End();
        tuneWaves.Clear();
        EndEffects();
    }

    public void DisposeFinale()
    {
        finaleOn = false;
        WinMix.Stop(sequence);
        // Dropped without calling their ends, unlike in EndTuneWaves.
        finaleFx.Clear();
        tuneWaves.Clear();
        Pictures.Dispose();
        Lamps.Clear();
        Evening.End();
        Cats.End();
    }
}
