namespace Velmora.Bench;

/// <summary>A tool sounds like what it does, and only while it does it: contacts keep a looping bed alive.</summary>
public sealed class RubSounds(Level level) : CleaningTopic(level)
{
    /// <summary>A tool that has not moved for this long doesn't rub.</summary>
    const float RUB_HOLD = 0.15f;

    const float GRAIN_GAP = 0.025f, GRAIN_K = 0.5f;

    /// <summary>All tools share one gap between their single sounds.</summary>
    static double lastScrubSfx = -9;

    Vector2 rubFrom;
    float rubMovedAt = -99;

    /// <summary>Stage units rubbed towards the next grain, and how many it takes.</summary>
    float rubTravel, grainNext;
    float grainAt = -99, lastWireTick = -1;

    string? bedName;
    float bedTarget, bedCur, bedAt = -99;
    bool bedCut;

    Part? scrapeFor;
    bool scrapeMetal;

    static RubSounds() => App.Stopped += () => lastScrubSfx = -9;

    public FlowBed Flow { get; } = new(level);

    static StrokeKnobs SpongeKnobs => Strokes.Of("sponge")!;

    float SweepK => Cleaning.Feel.SweepK;
    float ScrubBuild => Cleaning.Feel.scrubBuild;

    /// <summary>The sound of that name, if there is one.</summary>
    public static string Or(string name, string otherwise) => GameAudio.Has(name) ? name : otherwise;

    /// <summary>A single sound, unless another came less than <paramref name="gap"/> seconds ago.</summary>
    public static void FeelSfx(string name, float gap, float k = 1, float? pitch = null)
    {
        double now = Level.Now / 1000;
        if (now - lastScrubSfx < gap)
            return;
        lastScrubSfx = now;
        if (pitch is { } given)
            GameAudio.Play(name, k, given);
        else
            GameAudio.Play(name, k);
    }

    /// <param name="fresh">The tool has only just been picked up, which is no rub.</param>
    public void NoteRub(Vector2 tip, bool fresh)
    {
        if (fresh)
        {
            (rubFrom, rubTravel, grainNext, rubMovedAt) = (tip, 0, 0, -99);
        }
        else if (Vector2.Distance(tip, rubFrom) is >= ToolFeel.FEEL_STEP and var moved)
        {
            rubTravel = MathF.Min(rubTravel + moved, grainNext + MathF.Max(SpongeKnobs.StepSlow, SpongeKnobs.StepFast));
            (rubFrom, rubMovedAt) = (tip, Now);
        }
    }

    /// <summary>The sound of one contact. The tools with a motor are heard from <see cref="ToolMotors"/>.</summary>
    public void Rub(Dirt d, in RayHit hv)
    {
        if (Cleaning.OldCleanFeel)
        {
            FeelSfx(Tool == "sponge" ? "scrub" : "dust", Tool == "sponge" ? 0.07f : 0.11f);
            return;
        }
        switch (Tool)
        {
            case "vacuum" or "air" or "spray":
                break;
            case "sponge" when GameAudio.Has("sponge"):
                float soapy = (0.68f + 0.08f * ScrubBuild + 0.06f * SweepK) / 0.82f;
                RubSfx("sponge", 0.09f, soapy * (d.DirtAt(hv.Uv) <= 0.03f ? 0.85f : 1), Chance.Between(0.92f, 1.08f));
                break;
            case "sponge":
                RubSfx("scrub", 0.07f, 0.8f + 0.2f * ScrubBuild, 1);
                break;
            case "wire":
                RubSfx(Or("wire", "scrub"), 0.05f, (0.42f + 0.25f * ScrubBuild) / 0.67f, Chance.Between(0.98f, 1.12f));
                Rasp(d, hv);
                break;
            case "scraper":
                if (level.RepairBench.benchPart != scrapeFor)
                    (scrapeFor, scrapeMetal) = (level.RepairBench.benchPart, PartSounds.Of(level.RepairBench.benchPart!) == "fit_metal");
                RubSfx(Or("scrape", "scrub"), 0.09f, 0.5f + 0.5f * SweepK, 1);
                break;
            default:
                BrushRub();
                break;
        }
    }

    public void BrushRub()
    {
        if (GameAudio.Has("brush"))
            RubSfx("brush", 0.13f, (0.16f + 0.22f * SweepK) / 0.38f, Chance.Between(0.94f, 1.06f));
        else
            RubSfx("dust", 0.13f, 0.45f + 0.55f * SweepK, 1);
    }

    public void SandRub(float k, Vector2 tip)
    {
        if (Cleaning.OldCleanFeel || !GameAudio.Has("sand") || Strokes.Of("sand") is not { Mode: StrokeKnobs.Kind.Flow })
            FeelSfx(Or("sand", "scrub"), 0.08f, k);
        else if (Now - rubMovedAt < RUB_HOLD)
            Flow.StrokeFlow("sand", "sand", k, SweepK, tip);
    }

    public void SkinRubSfx(ToolSkin skin, Dirt d, in RayHit hv)
    {
        string? sound = skin.gameSfx is { Length: > 0 } named && GameAudio.Has(named) ? named : null;
        if (sound != null && skin.mode is "circle" or "swipe" or "pick")
            RubSfx(sound, 0.09f, 0.75f, skin.mode == "circle" ? 1.3f : 1);
        else if (sound != null && Cleaning.Skins.Strokes.skinBurst)
            GameAudio.Play(sound, 0.8f);
        else if (skin.mode == "grind" && Cleaning.Skins.skinHeld > 0.25f)
            Rasp(d, hv);
    }

    /// <summary>Wire on rust is felt in the hand.</summary>
    void Rasp(Dirt d, in RayHit hv)
    {
        if (d.DirtAt(hv.Uv) <= 0.05f || Now - lastWireTick <= 0.11f)
            return;
        lastWireTick = Now;
        HapticUtility.Play(HapticCode.H1);
    }

    /// <summary>One rub of a stroke sound; the gap and the pitch count only where it has no bed.</summary>
    public void RubSfx(string name, float gap, float k, float pitch)
    {
        if (Now - rubMovedAt >= RUB_HOLD)
            return;
        var knobs = Strokes.Of(name);
        if (Cleaning.OldCleanFeel || BedOf(name) is not { } bed || !GameAudio.Has(bed))
            FeelSfx(name, gap, k, pitch);
        else if (knobs is { Held: true })
            Flow.StrokeFlow(name, bed, k, SweepK, rubFrom);
        else if (knobs is { Mode: StrokeKnobs.Kind.Pieces, Tool: "sponge" })
            SpongeGrain(bed, k);
        else
            ToolBed(bed, k);
    }

    string? BedOf(string name) => name switch
    {
        "sponge" => "sponge_bed",
        "brush" => "brush_bed",
        "wire" => "wire_bed",
        "scrape" => scrapeMetal ? "scrape_bed" : Or("scrape_bed_plastic", "scrape_bed"),
        _ => null,
    };

    void SpongeGrain(string bed, float k)
    {
        if (rubTravel < grainNext || Now - grainAt < GRAIN_GAP)
            return;
        var (knobs, speed) = (SpongeKnobs, SweepK);
        rubTravel -= grainNext;
        grainAt = Now;
        grainNext = Chance.Between(0.7f, 1.3f) * MathF.Max(4, Maths.Lerp(knobs.StepSlow, knobs.StepFast, speed));
        (Strokes.Tool, Strokes.Speed, Strokes.Sweep) = (knobs.Tool, Cleaning.Feel.sweepSpeed, speed);
        Strokes.K = Maths.Lerp(knobs.LevelSlow, knobs.LevelFast, speed) * GRAIN_K * k;
        Strokes.Pitch = Maths.Lerp(knobs.PitchSlow, knobs.PitchFast, speed) * Chance.Between(0.97f, 1.03f);
        Strokes.Len = Maths.Lerp(knobs.LenSlow, knobs.LenFast, speed);
        Strokes.Rise = Maths.Lerp(knobs.RiseSlow, knobs.RiseFast, speed);
        Strokes.NoteGrain();
        GameAudio.Grain(bed, Strokes.K, Strokes.Pitch, Strokes.Len, Strokes.Rise);
    }

    /// <summary>Tops a plain bed up; it dies away when nobody does.</summary>
    public void ToolBed(string name, float k)
    {
        if (name != bedName)
            StopBed();
        (bedName, bedAt, bedCut, bedTarget) = (name, Now, false, MathF.Max(0.6f * bedTarget, k));
    }

    /// <summary>Ends that bed quickly, if it is playing.</summary>
    public void Cut(string name) => bedCut |= bedName == name;

    public void Tick(float dt)
    {
        if (dt <= 0)
            return;
        TickBed(dt);
        Flow.TickFlow(dt);
    }

    /// <summary>For when nothing will tick the beds down any more.</summary>
    public void Silence()
    {
        StopBed();
        Flow.Stop();
        Cleaning.Skins.Voice.Stop();
    }

    void TickBed(float dt)
    {
        if (bedName == null)
            return;
        bool sponge = bedName == "sponge_bed";
        if (bedCut || Now - bedAt >= (sponge ? 0.26f : 0.14f))
            bedTarget = 0;
        bedCur += (bedTarget - bedCur) * Closing(bedTarget > bedCur ? 16 : bedCut ? 40 : 6, dt);
        if (bedTarget <= 0 && bedCur < FlowBed.Silent)
            StopBed();
        else
            GameAudio.Bed(bedName, bedCur, bedName == "vac_bed" ? 1 : 0.96f + 0.08f * SweepK, !sponge && GameAudio.HeldStroke(bedName));
    }

    void StopBed()
    {
        if (bedName != null)
            GameAudio.Bed(bedName, 0, 1, false);
        (bedName, bedCur) = (null, 0);
    }
}
