/*
 * Throws the particles and sounds that follow a cleaning tool over a part. Wake is called for a
 * stamp: FlyDirt lets the dirt just taken fly, then NewToolFx plays the effect of the air, wire,
 * vacuum, scraper or spray tool, and Puff serves the rest, with Suds on top for the sponge. The
 * last... fields hold the times of earlier effects and are compared with Now, so that effects come
 * at a limited rate however densely the stamps fall. OldCleanFeel switches between two sets of
 * effects, and several methods stay silent under one of them because another has already drawn the
 * same thing.
 */
using FlyKind = Velmora.Look.WorldFx.FlyKind;

namespace Velmora.Bench;

/// <summary>Wiped dirt has to go somewhere: which effect a contact throws, where, how large and how often.</summary>
public sealed class CleanEffects(Level level) : CleaningTopic(level)
{
    /// <summary>The size of a tool's wake, in radii.</summary>
    public const float WakeSize = 0.16f;

    /// <summary>With less dirt than this under it, a tool throws nothing.</summary>
    const float Bare = 0.04f;

    static readonly Colour Glint = Colour.FromBytes(255, 243, 214), RustBurst = new(0.78f, 0.42f, 0.2f);
    static readonly Colour WhiteSpark = new(1, 0.97f, 0.88f), OrangeSpark = new(1, 0.72f, 0.42f);
    static readonly Colour Droplet = new(0.95f, 0.98f, 1), BlueDroplet = new(0.82f, 0.93f, 0.98f);
    /// <summary>
    /// LookName indexes this with the number of the look, so the values of DirtLook must run from 0
    /// without gaps.
    /// </summary>
    static readonly string[] LookNames = Array.ConvertAll(Enum.GetValues<DirtLook>(), DirtTex.Key);

    /// <summary>Wiped dirt that has not flown yet, counted in bits.</summary>
    float flyCarry;
    Colour? lastFlyCol;
    /// <summary>
    /// The centre is kept in the part's own space, so it stays right while the part is turned, and
    /// is measured anew only when another part is on the bench.
    /// </summary>
    Part? flyCentreFor;
    Vector3 flyCentreLocal;
    /// <summary>
    /// These start in the past, so that the first effect of a kind isn't held back by its pause.
    /// </summary>
    float lastFlyAt = -99, lastFlyEmit = -99, lastFx2 = -99, lastDust = -99, lastSuds = -99;
    float lastWireTake = -9, lastWireFlake = -1, lastThup = -9;

    float SweepK => Cleaning.Feel.SweepK;
    float ScrubBuild => Cleaning.Feel.scrubBuild;
    float AirBuild => Cleaning.Motors.airBuild;

    /// <summary>
    /// The cast to uint turns a negative look into a huge number, so one comparison guards both
    /// ends of the array.
    /// </summary>
    public static string? LookName(Dirt? d) => d != null && (uint)d.look < LookNames.Length ? LookNames[(int)d.look] : null;

    /// <summary>All that follows one stamp.</summary>
    /// <param name="stroke">From the contact before to this one.</param>
    public void Wake(Dirt d, in RayHit hv, Vector3 stroke)
    {
        // This must come first: it notes the times and the colour that Grind and Puff go by within
        // the same stamp.
        FlyDirt(d, hv, stroke);
        float dirt = d.DirtAt(hv.Uv);
        // True also means "this tool's effect is resting", so that no puff steps in for it.
        if (!NewToolFx(d, hv, stroke, dirt))
            Puff(hv, stroke, dirt);
        if (Tool == "sponge" && !Cleaning.OldCleanFeel)
            Suds(hv, dirt);
    }

    /// <summary>Along the surface, away from the air duster's can.</summary>
    public Vector3 BlowDir(in RayHit hv)
    {
        var duster = Cleaning.Tools.RigOf("air");
        // Without a duster the direction is down, flattened onto the surface. On a level surface
        // that leaves nothing, and the fallbacks below decide.
        var away = Maths.ProjectOnPlane(duster == null ? Vector3.Down : hv.Point - duster.BodyCentre, hv.Normal);
        // The projection vanishes when the can is straight above the point, which would make
        // normalising meaningless.
        if (away.LengthSquared() < 1e-8f)
            away = Maths.ProjectOnPlane(duster?.outer.Forward ?? Vector3.Forward, hv.Normal);
        return away.LengthSquared() < 1e-8f ? Vector3.Forward : away.Normalised;
    }

    /// <summary>A mist of water where the gun points, and a fan of droplets on their way there.</summary>
    public void Spray(Vector3 at, float mistSize, string? look)
    {
        float jetSize = WakeSize * R * 2.4f;
        // Used only without a rig in hand: the jet then falls from straight above the point.
        var nose = at + Vector3.Up * 3 * jetSize;
        // The gun follows the hand a little late. The water flies where it points, or it would come out behind it.
        if (Cleaning.CleanRig is { } gun)
            (at, nose) = (gun.outer.Position, gun.outer.PointToWorld(new Vector3(0.8f, 0.9f, 0)));
        WorldFx.Mist(at, nose, mistSize * (1 + 0.3f * AirBuild), look);
        SprayJet(nose, at, jetSize);
    }

    static void SprayJet(Vector3 nose, Vector3 at, float size)
    {
        var way = at - nose;
        if (way.Length() < 1e-4f)
            return;
        // For a vertical jet the cross product is zero, as with the nose straight above, so any
        // level axis will do as the side.
        var side = Vector3.Cross(way.Normalised, Vector3.Up);
        side = side.LengthSquared() < 1e-6f ? Vector3.Right : side.Normalised;
        var up = Vector3.Cross(side, way.Normalised);
        for (int i = 0; i < 5; i++)
        {
            var end = at + (side * Chance.Between(-0.45f, 0.45f) + up * Chance.Between(-0.25f, 0.25f)) * size;
            float life = Chance.Between(0.09f, 0.14f);
            // Up to 15% of the way is skipped, so the droplets don't leave the nose in one clump.
            // The speed below is the remaining way over the life: with a life of 0.1 s, ten times
            // that way per second.
            var start = nose + way * Chance.Between(0, 0.15f);
            var colour = Chance.Value < 0.5f ? Droplet : BlueDroplet;
            WorldFx.Wisp(start, Chance.Between(0.1f, 0.16f) * size, 4.2f, colour, life, 0.62f, (end - start) / life, size * 0.5f, 0, 0);
        }
    }

    /// <summary>One puff from a tool to a point.</summary>
    public static void Jet(ToolRig? rig, Vector3 at, float size, Colour c)
    {
        const float Life = 0.16f;
        if (rig == null)
            return;
        var speed = (at - rig.outer.Position) / Life;
        // With the rig already at the point there is no direction to fly in, so the puff sinks by
        // its own size per second.
        if (speed.LengthSquared() < 1e-6f)
            speed = Vector3.Down * size;
        WorldFx.Wisp(rig.outer.Position, size * 0.22f, 2.6f, c, Life, 0.32f, speed, size * 0.4f, 0, 0);
    }

    void FlyDirt(Dirt d, in RayHit hv, Vector3 stroke)
    {
        // TakeFly stands before the test of OldCleanFeel, so it is called under both feels.
        if (!d.TakeFly(out float amount, out var colour) || Cleaning.OldCleanFeel)
            return;
        lastFlyCol = colour;
        if (!DustQuality.Fly)
            return;
        // The wire brush goes no further than the next test. Grind throws its flakes, and this
        // time tells it that dirt is coming off.
        if (Tool == "wire")
            lastWireTake = Now;
        // SpendCarry runs only for the tools listed here. When it gives 0, nothing flies now and
        // the carry waits for a later stamp.
        if (Tool is not ("brush" or "sponge" or "air" or "scraper" or "spray" or "vacuum") || SpendCarry(amount) is not (> 0 and var bits))
            return;
        if (Tool == "vacuum")
        {
            WorldFx.Suck(hv.Point, hv.Point + hv.Normal * 0.03f * R, WakeSize * R * 1.8f, LookName(d), 1, colour);
            return;
        }

        // The "or" belongs to the pattern, so TryLookPick is asked for both tools, and for no
        // other.
        if (Tool is "scraper" or "sponge" && d.TryLookPick(out var picked))
            colour = picked;
        var (kind, count) = Flying(WorldFx.FlyOf(LookName(d)), bits);
        bool blown = Tool is "air" or "spray";
        WorldFx.DirtFly(hv.Point + hv.Normal * 0.01f * R, blown ? BlowDir(hv) : stroke, 0.2f * R, colour, kind, count, blown,
            force: Tool == "spray" ? 1 : SweepK, outward: hv.Point - PartCentre());
        // A rare reward: only where a large amount came off at once and the spot is now almost
        // bare.
        if (amount > 120 && Chance.Value < 0.18f && d.DirtAt(hv.Uv) < 0.03f)
            WorldFx.Sparkle(hv.Point + hv.Normal * 0.02f * R, Glint, 2, 0.05f * R);
    }

    /// <summary>Slow wiping gives a bit now and then, fast wiping a steady stream.</summary>
    int SpendCarry(float amount)
    {
        // Set even if nothing flies yet: Puff holds back the dust of the brush for 0.35 s after
        // it.
        lastFlyAt = Now;
        // A brush that takes 100 adds 2.5 bits. At a SweepK of 0.6 or less two of them fly and 0.5
        // stays for the next stamp. The cap of 6 keeps a long wait from ending in a long stream.
        flyCarry = MathF.Min(6, flyCarry + amount / (Tool == "brush" ? 40 : 60));
        if (flyCarry < 1 || Now - lastFlyEmit < Tool switch { "scraper" => 0.08f, "vacuum" => 0.045f, _ => 0.03f })
            return 0;
        lastFlyEmit = Now;
        int bits = Tool == "scraper" ? 1 : Math.Min((int)flyCarry, SweepK > 0.6f ? 3 : 2);
        flyCarry -= bits;
        return bits;
    }

    (FlyKind, int) Flying(FlyKind kind, int bits) => Tool switch
    {
        "sponge" => (kind is FlyKind.Rust or FlyKind.Flake ? kind : FlyKind.Suds, bits),
        "scraper" => (kind == FlyKind.Rust ? kind : FlyKind.Peel, 1),
        "spray" => (kind is FlyKind.Dust or FlyKind.Lint ? FlyKind.Soot : kind, Math.Max(1, bits - 1)),
        "air" => (FlyKind.Dust, Math.Min(bits + 1, 4)),
        _ => (kind, Math.Min(bits + 1, 4)),
    };

    Vector3 PartCentre()
    {
        // There must be a part on the bench here, as a null would fail below.
        var part = level.RepairBench.benchPart!;
        if (part != flyCentreFor)
            (flyCentreFor, flyCentreLocal) = (part, part.obj.PointToLocal(WorldFx.BoundsOf(part.obj).Centre));
        return part.obj.PointToWorld(flyCentreLocal);
    }

    /// <summary>False for the tools that have no effect of their own.</summary>
    bool NewToolFx(Dirt d, in RayHit hv, Vector3 stroke, float dirt)
    {
        if (Tool is not ("air" or "wire" or "vacuum" or "scraper" or "spray"))
            return false;
        // The wire brush and the spray work on bare spots too. The pause is shared by the five
        // tools, and a skipped effect still returns true.
        if ((dirt < Bare && Tool is not ("wire" or "spray")) || Now - lastFx2 < (Tool == "air" ? 0.04f : 0.035f))
            return true;
        lastFx2 = Now;
        float size = WakeSize * R;
        // A wire brush or scraper that rests on the spot matches no case below, for its effects
        // need the direction of the stroke.
        bool moved = stroke.LengthSquared() >= 1e-7f;
        switch (Tool)
        {
            case "air":
                Blow(hv, size * 1.75f);
                break;
            case "spray":
                Spray(hv.Point, size * 2.4f, LookName(d));
                break;
            case "vacuum":
                Suck(d, hv, size * 1.8f, dirt);
                break;
            case "wire" when moved:
                Grind(hv, stroke, size);
                break;
            case "scraper" when moved:
                Scrape(d, hv, stroke, size);
                break;
        }
        return true;
    }

    void Blow(in RayHit hv, float size)
    {
        // Mostly along the surface, with a little lift so that the dust rises off it.
        var way = BlowDir(hv) + 0.35f * hv.Normal + 0.15f * Vector3.Up;
        WorldFx.Blow(hv.Point, way, size * (1.1f + 0.4f * AirBuild), 1.6f + 1.4f * AirBuild);
        Jet(Cleaning.CleanRig, hv.Point, size, Colour.White);
    }

    void Suck(Dirt d, in RayHit hv, float size, float dirt)
    {
        // Under the new feel FlyDirt draws the suction, in the colour of the dirt taken.
        if (Cleaning.OldCleanFeel)
            WorldFx.Suck(hv.Point, Cleaning.CleanRig?.outer.Position ?? hv.Point + Vector3.Up * size, size, LookName(d), dirt);
        // A sound only for thick dirt, at least 0.3 s apart and then by chance, or it would rattle
        // on with the stamps.
        if (dirt <= 0.35f || Now - lastThup <= 0.3f || Chance.Value >= 0.35f)
            return;
        lastThup = Now;
        GameAudio.Play(RubSounds.Or("thup", "pop"), (0.35f + 0.3f * dirt) / 0.65f, Chance.Between(0.9f, 1.15f));
    }

    void Grind(in RayHit hv, Vector3 stroke, float size)
    {
        var (above, force) = (hv.Point + hv.Normal * 0.05f * size, 0.6f + 0.5f * ScrubBuild);
        var spark = Chance.Value < 0.6f ? WhiteSpark : OrangeSpark;
        // Dirt came off under the wire within the last 0.15 s. Sparks may fly without it, flakes
        // of the new feel and rust bursts may not.
        bool bites = Now - lastWireTake < 0.15f;
        if (Cleaning.OldCleanFeel)
        {
            WorldFx.Flakes(hv.Point, stroke, size, force);
            if (Chance.Value < 0.3f)
                GameAudio.Play("flake", 0.6f + 0.4f * ScrubBuild);
            // The cast drops the fraction: a ScrubBuild below 0.5 gives 2, from 0.5 on 3, and 1
            // gives 4.
            WorldFx.Sparkle(above, spark, 2 + (int)(2 * ScrubBuild), 0.35f * size);
        }
        else
        {
            if (bites && Now - lastWireFlake > 0.07f)
            {
                lastWireFlake = Now;
                WorldFx.Flakes(hv.Point, stroke, size, force, lastFlyCol);
            }
            if (Chance.Value < 0.15f)
                WorldFx.Sparkle(above, spark, 1, size * Chance.Between(0.12f, 0.52f));
        }
        if (bites && Chance.Value < 0.35f)
            WorldFx.Burst(hv.Point, 0.3f * size, RustBurst, big: false);
    }

    void Scrape(Dirt d, in RayHit hv, Vector3 stroke, float size)
    {
        // Under the new feel the peelings come from FlyDirt, by way of Flying, and only the sound
        // is left to do here.
        if (Cleaning.OldCleanFeel)
            WorldFx.Peel(hv.Point, stroke, size, LookName(d), 0.4f + 0.6f * SweepK);
        if (Chance.Value < 0.25f)
            GameAudio.Play("peel", (0.5f + 0.4f * SweepK) / 0.9f);
    }

    void Puff(in RayHit hv, Vector3 stroke, float dirt)
    {
        // The sponge of the new feel foams on thinner dirt than the others, but with a longer
        // pause between.
        bool rich = Tool == "sponge" && !Cleaning.OldCleanFeel;
        if (dirt <= (rich ? 0.02f : 0.05f) || Now - lastDust <= (rich ? 0.05f : 0.02f) || stroke.LengthSquared() <= 1e-6f)
            return;
        lastDust = Now;
        if (Tool == "sponge")
            WorldFx.Foam(hv.Point, stroke, WakeSize * R * (rich ? 0.9f : 1), rich);
        else if (Now - lastFlyAt > 0.35f)
            WorldFx.Dust(hv.Point, stroke, WakeSize * R, Cleaning.OldCleanFeel ? 1 : 0.8f + 1.3f * SweepK);
    }

    void Suds(in RayHit hv, float dirt)
    {
        // The harder the scrubbing, the shorter the pause: 0.075 s at a ScrubBuild of 0.5, and
        // 0.05 s at 1.
        if (ScrubBuild <= 0.15f || Now - lastSuds <= 0.1f - 0.05f * ScrubBuild || dirt <= 0.03f)
            return;
        lastSuds = Now;
        WorldFx.Suds(hv.Point, 0.176f * R, ScrubBuild switch { > 0.75f => 3, > 0.4f => 2, _ => 1 });
        if (Chance.Value < 0.35f)
            GameAudio.Play("bubble", 0.5f + 0.5f * ScrubBuild, Chance.Between(GameAudio.IsTake("bubble") ? 0.95f : 0.65f, 1.05f));
    }
}
