using FlyKind = Velmora.Look.WorldFx.FlyKind;

namespace Velmora.Bench;

/// <summary>What one contact of a skin wipes, by its mode, and what flies off.</summary>
public sealed class SkinStrokes(Level level) : CleaningTopic(level)
{
    /// <summary>With less dirt than this under it, a skin throws nothing.</summary>
    public const float Bare = 0.04f;

    /// <summary>After this many seconds without a contact, the next one is a new touch.</summary>
    const float NewTouch = 0.14f;

    static readonly Colour PlainDirt = new(0.6f, 0.55f, 0.5f), Smudge = new(0.45f, 0.43f, 0.4f);
    static readonly Colour Tarnish = new(0.14f, 0.14f, 0.15f), TarnishHaze = new(0.22f, 0.21f, 0.21f, 0.45f);
    static readonly Colour BladeGlint = new(1, 0.97f, 0.9f), ClothGlint = new(1, 0.97f, 0.85f);

    Vector3 skinDwellAt, skinDabPt, skinLastDir;
    float skinHitAt = -9, skinDabAt = -9, skinPryAt = -9, skinPuffAt = -9, tookAt = -9;
    float skinStrokeLen, skinTakeAt = -9, skinClothFxAt = -9, skinClothBlinkAt = -9, lastFlyEmit = -9;

    /// <summary>The last contact, its normal turned to the player.</summary>
    public Vector3 skinHit { get; private set; }

    public Vector3 skinHitN { get; private set; }
    public Vector2 skinUv { get; private set; }

    /// <summary>How much dirt the last contact met, before it took any.</summary>
    float metDirt;

    /// <summary>Degrees through which a cloth's strokes have turned.</summary>
    public float skinTurnAcc { get; private set; }

    /// <summary>Steam or heat that has built up on one spot, 0 to 1.6. It counts contacts, not seconds.</summary>
    public float skinDwell { get; private set; }

    /// <summary>How much dirt a cloth has soaked up, and its colour.</summary>
    public float skinAbsorb { get; private set; }

    public Colour skinAbsorbCol { get; private set; } = new(0.5f, 0.45f, 0.4f);

    /// <summary>This contact was a bite or a puff.</summary>
    public bool skinBurst { get; private set; }

    public bool Touching => Now - skinHitAt < 0.15f;

    /// <summary>It has just taken dirt off. A strong tool does so with its rim, and finds none left under its middle.</summary>
    public bool Biting => Now - tookAt < 0.1f;

    ToolSkin Skin => Cleaning.Skins.skinNow!;
    float SweepK => Cleaning.Feel.SweepK;

    public static Colour ColourOf(Dirt d) => d.TryLookPick(out var picked) ? picked.WithAlpha(1) : PlainDirt;

    /// <summary>A new part has come to the bench.</summary>
    public void Reset() => (skinTurnAcc, skinHitAt, skinDwell, skinAbsorb) = (0, -9, 0, 0);

    /// <param name="stroke">From the contact before to this one.</param>
    public void SkinScrub(Dirt d, in RayHit hv, Vector3 stroke)
    {
        (skinHit, skinHitN, skinUv, skinHitAt) = (hv.Point, level.NormalToCamera(hv), hv.Uv, Now);
        metDirt = d.DirtAt(hv.Uv);
        var (skin, held) = (Skin, Cleaning.Skins.skinHeld);
        var (radius, strength) = (Cleaning.Stamps.ScrubRadius(d, hv) * skin.rk, Cleaning.Feel.FeelStrength * skin.sk);
        float force = Maths.Clamp01(strength);
        if (skin.mode is "jet" or "laser" or "dwell" or "puff")
            Cleaning.Stamps.NoteBlow();
        if (skin.mode == "polish" && Maths.Clamp01(held / 0.35f) is > 0.01f and var rim)
            d.Scrub(hv.Uv, 1.35f * radius, 0.15f * rim);

        // How wide it wipes, in stroke radii, and how hard.
        var (wide, hard) = skin.mode switch
        {
            "steam" => Steam(d.TexelsPerUnit(hv) / radius, strength),
            "jet" => (1, 0.75f + 0.6f * force),
            "flick" => (1.3f, (0.8f + 0.56f * force) * 0.78f),
            "circle" => (1, MathF.Max(0.05f, strength * Circling(stroke))),
            "grind" => (1.1f, Maths.Clamp01(held / 0.2f) is > 0.01f and var spin ? (0.95f + 0.8f * force) * spin : 0),
            "polish" => (0.85f, Maths.Clamp01(held / 0.35f) is > 0.01f and var spin ? (0.6f + 0.6f * force) * spin : 0),
            "swipe" => (1, Maths.InverseLerp(0.15f, 0.75f, Cleaning.Feel.FlickK) is > 0.02f and var pace ? strength * (0.5f + 1.6f * pace) : 0),
            "roll" => (1.1f, Maths.InverseLerp(0.1f, 0.7f, Cleaning.Feel.FlickK) is > 0.02f and var pace ? strength * 0.6f * (pace + 0.5f) : 0),
            "laser" => (0.75f, MathF.Max(1.2f, 1.4f * strength)),
            "pick" => (1, Bites(spacing: 0.35f) ? MathF.Max(0.9f, skin.sk) : 0),
            "dab" => (1.15f, Bites(spacing: 0.6f) ? MathF.Max(0.9f, skin.sk) : 0),
            "pry" => Pries(d) ? (1.5f, 1.6f * skin.sk) : (0.65f, MathF.Max(0.3f, 0.7f * skin.sk)),
            "dwell" => Heat(),
            "puff" => Puffs() ? (1.4f, 1.3f * skin.sk) : (0.5f, 0.1f * skin.sk),
            _ => (1f, MathF.Max(0.1f, strength)),
        };
        if (hard > 0)
            d.Scrub(hv.Uv, wide * radius, hard);
        if (skin.mode == "jet" && Chance.Value < 0.2f && d.TexelsPerUnit(hv) is > 0.0001f and var texels)
            ToolStamps.RunOff(d, hv, texels, radius, 0.9f);
    }

    /// <param name="perUnit">Stroke radii to a unit of the world.</param>
    (float, float) Steam(float? perUnit, float strength)
    {
        float built = Maths.Clamp01(Dwell(step: 0.04f, keptOnMoving: 0.6f) / 1.1f);
        float wide = perUnit is > 0 and var scale ? Skin.rk * (0.1f + 0.05f * built) * R * scale * 2.2f : 0.8f;
        return (Maths.Clamp(wide, 0.5f, 1.2f), MathF.Max(0.12f, strength * (0.35f + 0.75f * built)));
    }

    (float, float) Heat()
    {
        float heat = Maths.Clamp01(Dwell(step: 0.06f, keptOnMoving: 0.4f) / 1.2f);
        return (0.6f + 0.6f * heat, MathF.Max(0.08f, (0.25f + 1.2f * heat * heat) * Skin.sk));
    }

    float Dwell(float step, float keptOnMoving)
    {
        if (Vector3.Distance(skinHit, skinDwellAt) > 0.12f * R)
            (skinDwellAt, skinDwell) = (skinHit, skinDwell * keptOnMoving);
        return skinDwell = MathF.Min(1.6f, skinDwell + step);
    }

    /// <summary>A cloth works at a quarter in a straight line, and much harder in circles.</summary>
    float Circling(Vector3 stroke)
    {
        if (stroke.Normalised is var way && way == Vector3.Zero)
            return 0.25f;
        float turn = Maths.SignedAngle(skinLastDir, way, skinHitN);
        (skinTurnAcc, skinLastDir) = (skinTurnAcc + turn, way);
        return 0.25f + 1.4f * MathF.Min(1, MathF.Abs(turn) / 25);
    }

    /// <summary>Once a touch, and again whenever it has moved on by so many of its widths.</summary>
    bool Bites(float spacing) => Bite(FromLastBite >= spacing);

    bool Pries(Dirt d)
    {
        bool bites = Bite(d.DirtAt(skinUv) > 0.2f && Now - skinPryAt > 0.3f && FromLastBite > 0.9f);
        if (bites)
            skinPryAt = Now;
        return bites;
    }

    float FromLastBite => Vector3.Distance(skinHit, skinDabPt) / (Skin.rk * R * ToolKind.Unit);

    bool Bite(bool withinTouch)
    {
        bool bites = withinTouch || Now - skinDabAt > NewTouch;
        skinDabAt = Now;
        if (bites)
            (skinDabPt, skinBurst) = (skinHit, true);
        return bites;
    }

    bool Puffs()
    {
        if (Now - skinPuffAt <= 0.34f)
            return false;
        (skinPuffAt, skinBurst) = (Now, true);
        return true;
    }

    /// <summary>The takes and the wake of the contact that has just wiped.</summary>
    public void SkinStampFx(Dirt d, Vector3 stroke)
    {
        var (skin, burst) = (Skin, skinBurst);
        skinBurst = false;
        if (d.TakeFly(out float taken, out _) && taken > 1)
            tookAt = Now;
        skinStrokeLen += stroke.Length();
        if (skin.takes != null && skinStrokeLen > 0.25f * R && Now - skinTakeAt > skin.takeGap)
        {
            (skinStrokeLen, skinTakeAt) = (0, Now);
            Cleaning.Skins.Voice.SkinTake(skin, 0.6f + 0.4f * SweepK, Chance.Between(0.92f, 1.08f));
        }
        if (!DustQuality.Fly)
            return;

        var (dirt, colour, n) = (metDirt, ColourOf(d), skinHitN);
        if (burst)
            Burst(skin.mode, colour, stroke);
        if (skin.mode == "circle")
            Buff(dirt, colour, stroke);
        if (dirt <= Bare)
            return;
        if (skin.mode == "swipe" && SweepK > 0.2f && Due(ref skinClothBlinkAt, 0.12f))
            WorldFx.Sparkle(Above(0.03f) - stroke.Normalised * 0.2f * R, BladeGlint, 2, 0.25f * R);
        else if (skin.mode == "roll" && Due(ref lastFlyEmit, 0.08f))
            WorldFx.DirtFly(Above(0.01f), n, 0.08f * R, colour, FlyKind.Lint, 1, blown: false, 0.3f, n);
        else if (skin.mode == "flick" && Due(ref lastFlyEmit, 0.05f))
            WorldFx.DirtFly(Above(0.01f), stroke, 0.2f * R, colour, FlyKind.Dust, 2, blown: false, SweepK, n);
    }

    Vector3 Above(float radii) => skinHit + skinHitN * radii * R;

    bool Due(ref float last, float gap)
    {
        if (Now - last < gap)
            return false;
        last = Now;
        return true;
    }

    /// <summary>Its direction; some direction along the surface for a stroke that has none.</summary>
    Vector3 WayOf(Vector3 stroke) => (stroke.LengthSquared() > 1e-10f ? stroke : Vector3.Cross(skinHitN, Vector3.Right)).Normalised;

    void Burst(string mode, Colour dirt, Vector3 stroke)
    {
        var (at, n) = (Above(0.02f), skinHitN);
        switch (mode)
        {
            case "pry":
                var way = WayOf(stroke);
                WorldFx.Peel(at, way, 0.3f * R, "glue", 1.6f);
                WorldFx.Flakes(at, way, 0.16f * R, 1.4f, dirt);
                WorldFx.DirtFly(at, way + n / 2, 0.12f * R, dirt, FlyKind.Peel, 3, blown: false, 0.8f, n);
                break;
            case "puff":
                WorldFx.DirtFly(at, n, 0.18f * R, dirt, FlyKind.Dust, 4, blown: true, 1, n);
                break;
            case "pick":
                WorldFx.DirtFly(at, n, 0.05f * R, dirt, FlyKind.Lint, 1, blown: false, 0.3f, n);
                break;
            default:
                WorldFx.DirtFly(at, n, 0.07f * R, Colour.Lerp(dirt, Colour.White, 0.5f), FlyKind.Dust, 3, blown: false, 0.4f, n);
                break;
        }
    }

    /// <summary>A cloth pushes a smudge ahead of it, soaks dirt up, and leaves glints behind.</summary>
    void Buff(float dirt, Colour colour, Vector3 stroke)
    {
        if (dirt > Bare && Skin.id == "metalpolish" && Cleaning.Skins.GlowDue(0.12f))
        {
            WorldFx.Halo(Above(0.02f), 0.28f * R, TarnishHaze, 0.8f, 0.8f, 0.02f);
            (skinAbsorb, skinAbsorbCol) = (MathF.Min(0.7f, skinAbsorb + 0.015f), Tarnish);
        }

        var (n, reach) = (skinHitN, MathF.Max(0.12f * R, 0.8f * Cleaning.Stamps.ToolReach()));
        var ahead = WayOf(Maths.ProjectOnPlane(stroke, n));
        var aside = Vector3.Cross(n, ahead).Normalised;
        if (dirt > Bare)
            (skinAbsorb, skinAbsorbCol) = (MathF.Min(0.75f, skinAbsorb + 0.006f), Colour.Lerp(skinAbsorbCol, colour, 0.25f));
        if (dirt > Bare && Due(ref skinClothFxAt, 0.09f))
        {
            var (smudge, at) = (Colour.Lerp(colour, Smudge, 0.4f), Above(0.03f) + reach * (ahead + aside * Chance.Between(-0.7f, 0.7f)));
            WorldFx.Halo(at, 0.2f * R, smudge.WithAlpha(0.55f), 0.6f, 0.7f, 0.08f, v: (0.4f * n + 0.6f * ahead) * R / 2, grow: 1.3f);
            WorldFx.DirtFly(at, 0.3f * n + ahead, 0.07f * R, smudge, FlyKind.Dust, 3, blown: false, 0.5f + 0.6f * SweepK, n);
        }

        bool clean = dirt < 0.05f;
        if (!Due(ref skinClothBlinkAt, clean ? 0.1f : 0.16f))
            return;
        WorldFx.Sparkle(Above(0.04f) + reach * (aside * Chance.Between(-0.6f, 0.6f) - 1.2f * ahead), ClothGlint, clean ? 3 : 2, 0.3f * R);
    }
}
