/*
 * Plays sounds and short-lived lights for a beat, with places taken from the beat and sizes given
 * in device radii. The simple beats make their calls to WorldFx or GameAudio at once. Waves and
 * Flash spread theirs over time: each gives Timeline.Run a step that returns whether it goes on.
 * Waves calls Emit for each light, and Flash ends in Pop.
 */
namespace Velmora.Bench;

/// <summary>The beats that leave nothing behind: sounds, and lights that rise from the device.</summary>
public sealed class SpriteBeats(Level level) : Beats(level)
{
    public void Sound(Beat b)
    {
        string? name = b.Text("sfx");
        // The "tune" sound is left out when the timeline has a tune of its own.
        if (name == "tune" && Timeline.HasTune)
            return;
        if (b.Has("pitch"))
            GameAudio.Play(name, 1, b.F("pitch", 1));
        else
            GameAudio.Play(name);
    }

    public void Sparkle(Beat b)
    {
        Timeline.FinSfx("sparkle");
        WorldFx.Sparkle(InFront(Where(b)), b.Col("color", "#fff1c8"), b.Whole("count", 12), b.F("spread", 0.5f) * DevR);
    }

    public void Glow(Beat b)
    {
        Timeline.FinSfx("glow");
        WorldFx.Halo(InFront(Where(b)), b.F("size", 0.2f) * DevR, b.Col("color"), b.F("life", 0.7f), b.F("peak", 0.9f), 0.12f);
    }

    public void Burst(Beat b) => WorldFx.Burst(Where(b), b.F("size", 0.6f) * DevR, b.Col("color", "#fff3d6"), big: false);

    public void Sweep(Beat b) => Finale.SweepOver(level.device, b.F("dur", 0.8f));

    public void Bloom(Beat b)
    {
        var (at, colour, size) = (InFront(Where(b)), b.Col("color", "#fff0cf"), b.F("size", 1) * DevR);
        // A wide, whitened halo of 1.5 sizes lies round a smaller one in the pure colour, and a
        // ring of sparkles finishes it.
        WorldFx.Halo(at, 1.5f * size, Colour.Lerp(colour, Colour.White, 0.3f), 1.5f, 0.2f, 0.3f);
        WorldFx.Halo(at, 0.55f * size, colour, 0.8f, 0.4f, 0.12f);
        WorldFx.Sparkle(at, colour, 10, 0.5f * size, ring: true);
    }

    /// <summary>
    /// The bounds are cumulative: an even draw from 0 to 1 gives the four shapes 38, 30, 18 and 14%
    /// of the time.
    /// </summary>
    public static int NoteShape() => Chance.Value switch { < 0.38f => 0, < 0.68f => 1, < 0.86f => 2, _ => 3 };

    /// <summary>Rings, glows, notes, hearts, stars or wisps, one after another.</summary>
    public void Waves(Beat b)
    {
        var at = Where(b);
        // A given direction is in the device's axes and turns with it; the default is straight up
        // in the world.
        var dir = Beat.Vector(b.Json["dir"]) is { } given ? level.device.DirectionToWorld(given).Normalised : Vector3.Up;
        var (left, every, next) = (Math.Min(b.Whole("count", 3), WorldFx.FinaleCap), b.F("every", 0.18f), 0f);
        Timeline.Run(t =>
        {
            // A loop and not a single test, so a long frame catches up. At every 0.18 three lights
            // are due at 0, 0.18 and 0.36 s, and a frame that jumps from 0.1 to 0.4 s emits the
            // last two.
            for (; left > 0 && next <= t; left--)
            {
                Emit(b, at, dir);
                // Notes come at uneven gaps, from 0.55 to 1.45 times every.
                next += every * (b.Text("tex") == "note" ? Chance.Between(0.55f, 1.45f) : 1);
            }
            return left > 0;
        });
    }

    void Emit(Beat b, Vector3 from, Vector3 dir)
    {
        var (eye, radius) = (world.cam.Node, DevR);
        var across = Vector3.Cross(eye.Forward, dir);
        // The jitter goes sideways as the camera sees it. If the lights fly along the line of
        // sight the cross product is almost zero and cannot be normalised, so the camera's right
        // is used.
        var aside = (across.LengthSquared() > 0.0001f ? across.Normalised : eye.Right) * (Chance.Value - 0.5f) * b.F("jitter", 0);
        // The same offset moves the start and bends the flight, so the lights fan outwards.
        var (at, velocity) = (from + aside * 0.3f * radius, (dir + aside).Normalised * b.F("speed", 1.2f) * radius);
        var (size, life, peak, grow) = (b.F("size", 0.25f) * radius, b.F("life", 0.8f), b.F("peak", 0.8f), b.F("grow", 0.6f) * radius);
        switch (b.Text("tex"))
        {
            case "note":
                var palette = b.Palette();
                WorldFx.Note(at, Chance.Between(0.75f, 1.35f) * size, palette[Chance.Below(palette.Count)],
                    life * Chance.Between(0.85f, 1.15f), velocity, NoteShape(), b.F("sway", 0.1f) * radius * Chance.Between(0.5f, 1.5f),
                    Chance.Between(0.3f, 0.9f), b.F("glow", 0.35f));
                break;
            case "wisp":
                WorldFx.Wisp(at, size, b.F("stretch", 3), b.Col("color"), life, peak, velocity, grow, b.F("swirl", 0.06f) * radius,
                    b.F("swirlHz", 1.6f));
                break;
            // Catches a missing name as well as an unknown one; both get the ring.
            case var name:
                var shape = name switch
                {
                    "glow" => WorldFx.GlowTex,
                    "heart" => WorldFx.HeartTex,
                    "star" => WorldFx.StarTex,
                    _ => WorldFx.RingTex,
                };
                WorldFx.Halo(at, size, b.Col("color"), life, peak, 0.2f, shape, velocity, grow);
                break;
        }
    }

    /// <summary>A camera's flash: it charges with a rising whine, and pops.</summary>
    public void Flash(Beat b)
    {
        var (at, colour, charge) = (InFront(Where(b)), b.Col("color", "#fff6e0"), b.F("charge", 0.7f));
        var (size, wash, nextSpark) = (b.F("size", 1.6f) * DevR, b.F("wash", 1), 0f);
        if (b.Flag("whine", true))
            Timeline.FinSfx("whine");
        WorldFx.Halo(at, 0.4f * DevR, colour, charge, 0.9f, 0.97f);
        Timeline.Run(t =>
        {
            // Tested before the division below, so a charge of 0 pops on the first step.
            if (t >= charge)
            {
                Pop(at, colour, size, wash);
                return false;
            }
            if (t >= nextSpark)
            {
                float charged = t / charge;
                WorldFx.Halo(at, (0.15f + 0.25f * charged) * DevR, colour, 0.2f, 0.5f + 0.5f * charged, 0.3f);
                // The gap between sparks shrinks from 0.14 s to 0.04 s as the charge fills.
                nextSpark = t + 0.14f - 0.1f * charged;
            }
            return true;
        });
    }

    void Pop(Vector3 at, Colour colour, float size, float wash)
    {
        Timeline.FinSfx("pop");
        Timeline.FinSfx("shutter");
        HapticUtility.Play(HapticCode.H3);
        WorldFx.Halo(at, size, Colour.White, 0.5f, 1, 0.06f);
        WorldFx.Halo(at, 0.45f * size, colour, 0.3f, 1, 0.05f);
        // Without a wash the flash ends here, with no wide halo, no pulse on the parts and no
        // sparkles.
        if (wash <= 0)
            return;
        WorldFx.Halo(at, 5 * size, new Colour(1, 0.98f, 0.92f), 0.4f, 0.55f * wash, 0.04f);
        var bodies = level.parts.Where(part => part is { inDevice: true, screw: false, obj.Alive: true });
        // Only the six largest bodies pulse, judged by the diagonal of their bounds; the squared
        // length gives the same order as the length.
        foreach (var part in bodies.OrderByDescending(part => WorldFx.BoundsOf(part.obj).Size.LengthSquared()).Take(6))
            Finale.GlowPulse(part, Colour.White, 0.4f, 1, 0.45f * wash);
        WorldFx.Sparkle(at, Colour.White, 10, 0.5f * DevR);
    }
}
