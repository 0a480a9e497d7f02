namespace Velmora.Bench;

/// <summary>The three tools that run by themselves for as long as they are held: air duster, vacuum and spray gun.</summary>
public sealed class ToolMotors(Level level) : CleaningTopic(level)
{
    const string Hiss = "SFX_Spray";

    bool sprayHiss;
    float sprayWet, lastAirMist = -1;
    float vacOnAt = -99, vacGulp;

    /// <summary>The body that swells with a gulp, and its size before.</summary>
    Node? vacBaseOf;
    Vector3 vacBase;

    /// <summary>How far the jet has built up, 0 to 1.</summary>
    public float airBuild { get; private set; }

    public bool vacRunning { get; private set; }

    bool Working => level.Hands.toolHeld && level.Hands.scrubMode && Cleaning.On;

    /// <summary>A new part has come to the bench.</summary>
    public void Rest() => airBuild = 0;

    /// <summary>The tool is picked up.</summary>
    public void NewToolStartSfx()
    {
        if (Cleaning.Skins.skinNow != null)
            return;
        if (Tool == "air")
            GameAudio.Play("air_on", 1);
        if (Tool != "vacuum")
            return;
        GameAudio.Play("vac_on", 1);
        (vacRunning, vacOnAt) = (true, Now);
    }

    public void VacOff()
    {
        vacRunning = false;
        if (Now - vacOnAt < GameAudio.MadeLengthOf("vac_on"))
            GameAudio.StopNow("vac_on");
        Cleaning.Sounds.Cut("vac_bed");
        if (!Cleaning.OldCleanFeel)
            GameAudio.Play("vac_off", 1);
    }

    public void SprayHiss(bool on)
    {
        if (on == sprayHiss)
            return;
        sprayHiss = on;
        if (on)
            GameAudio.PlayLoop(Hiss, 1);
        else
            GameAudio.Stop(Hiss);
    }

    public void TickAir(float dt)
    {
        if (Cleaning.Skins.skinNow != null)
        {
            Cleaning.Skins.SkinTick(dt);
            return;
        }
        if (Tool == "vacuum" && Working)
            Hum();
        else if (vacRunning)
            VacOff();
        WorldFx.Mouth = vacRunning ? Cleaning.CleanRig?.outer.Position : null;
        Gulp(dt);

        bool blowing = Tool is "air" or "spray" && Working;
        SprayHiss(blowing && Tool == "spray");
        if (Tool == "spray" && (blowing || sprayWet > 0))
            Wet(blowing ? 3 * dt : -0.8f * dt);
        Jet(blowing, dt);
        if (blowing)
            Blow();
    }

    /// <summary>A skin has the plain tools' jet, but none of their noises.</summary>
    public void RunSkin(bool blowing, float dt)
    {
        if (vacRunning)
            VacOff();
        SprayHiss(false);
        Jet(blowing, dt);
    }

    /// <summary>It builds up, and goes on working where the hand rests.</summary>
    void Jet(bool blowing, float dt)
    {
        airBuild = Maths.Clamp01(airBuild + (!blowing ? -2.5f * dt : dt / (Tool == "spray" ? 1.1f : 0.8f)));
        if (blowing && Now - Cleaning.Stamps.lastBlow > 0.05f)
            Cleaning.ScrubAt(Cleaning.lastTip.X, Cleaning.lastTip.Y, place: false, streak: true);
    }

    void Hum()
    {
        // The motor's bed joins just before its start has died away.
        if (Cleaning.OldCleanFeel || !GameAudio.Has("vac_bed"))
            RubSounds.FeelSfx(RubSounds.Or("vac", "dust"), 0.17f, 1);
        else if (Now - vacOnAt >= GameAudio.MadeLengthOf("vac_on") - 0.12f)
            Cleaning.Sounds.ToolBed("vac_bed", 1);
    }

    void Gulp(float dt)
    {
        if (WorldFx.Gulps > 0 && Tool == "vacuum")
            vacGulp = 1;
        WorldFx.Gulps = 0;
        if (vacGulp <= 0)
            return;
        vacGulp = MathF.Max(0, vacGulp - 7 * dt);
        if (Cleaning.CleanRig?.inner is not { } body)
            return;
        if (body != vacBaseOf)
            (vacBaseOf, vacBase) = (body, body.LocalScale);
        body.LocalScale = vacBase * (1 + 0.07f * MathF.Sin(MathF.PI * vacGulp));
    }

    void Wet(float more)
    {
        sprayWet = Maths.Clamp01(sprayWet + more);
        if (Cleaning.On)
            Cleaning.BenchDirt!.SetWet(0.75f * sprayWet);
    }

    void Blow()
    {
        var tip = Cleaning.lastTip;
        if (Tool == "air")
        {
            float force = 0.5f + 0.5f * airBuild;
            if (Cleaning.OldCleanFeel || !GameAudio.Has("air_bed"))
                RubSounds.FeelSfx(RubSounds.Or("air", "dust"), 0.16f, force);
            else
                Cleaning.Sounds.ToolBed("air_bed", force);
        }
        else if (Now - Cleaning.Stamps.lastBlow > 0.08f && Now - lastAirMist > 0.06f && Cleaning.CleanRig != null)
        {
            // The spray misses the part and falls on the mat.
            lastAirMist = Now;
            Cleaning.Effects.Spray(world.GroundAt(tip.X, tip.Y, BenchWorld.DeskTop), CleanEffects.WakeSize * R, null);
        }
    }
}
