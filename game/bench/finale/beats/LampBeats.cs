/*
 * Makes lamps, parts and the desk glow when a finale's beats fire. LEDs and LED shows go into
 * lists that `Tick` advances frame by frame, while the other beats drive themselves through
 * `Timeline.Run`, `Tween` or a delayed call. Where a beat takes `skip`, it jumps straight to its
 * lasting state, without the flash or the fade. `Clear` ends only what `Tick` drives; light pools
 * are kept apart so that `GoHome` can hide them.
 */
namespace Velmora.Bench;

/// <summary>The beats that make lamps and parts shine.</summary>
public sealed class LampBeats(Level level) : Beats(level)
{
    /// <summary>
    /// The colour is linear, `blink` is in flashes per second with 0 for steady, and `start` is in
    /// level time.
    /// </summary>
    readonly List<(Material material, Colour colour, float blink, float start)> liveLeds = [];
    readonly List<LedShow> ledShows = [];
    readonly List<Node> pools = [];

    /// <summary>How far the lamps have warmed up; 1 at rest.</summary>
    public float reviveLampK { get; private set; } = 1;

    public void Tick(float dt)
    {
        for (int i = 0; i < ledShows.Count; i++)
        {
            // A show whose `Tick` returns false is over. Stepping `i` back keeps the show that
            // slides into its place from missing this frame.
            if (!ledShows[i].Tick(level.time, dt))
                ledShows.RemoveAt(i--);
        }
        foreach (var (material, colour, blink, start) in liveLeds)
        {
            // Fades in over a quarter of a second. The sine stays below -0.2 for about 44% of a
            // cycle: at 2 flashes per second the lamp is dim from about 0.27 s to 0.48 s of each
            // half second.
            float age = level.time - start;
            bool dimmed = blink > 0 && MathF.Sin(MathF.Tau * blink * age) <= -0.2f;
            material.Set(LookIds.EmissionColor, colour * (Maths.Clamp01(4 * age) * (dimmed ? 0.15f : 1) * Power.LampStrength));
        }
    }

    /// <summary>
    /// Ends the updates only; the lamps' nodes and materials are left as they are.
    /// </summary>
    public void Clear()
    {
        liveLeds.Clear();
        ledShows.Clear();
    }

    /// <summary>One part after the other; one that is missing keeps its turn.</summary>
    public void Pulse(Beat b)
    {
        var (colour, every, dur) = (b.Col("color", "#ffe08a"), b.F("every", 0.08f), b.F("dur", 0.6f));
        var (pulses, strength) = (b.Whole("pulses", 2), b.F("strength", 0.6f));
        Timeline.FinSfx("glow", 1, 1.2f);
        foreach (var (i, id) in b.PartIds.Index())
        {
            // The part is looked up when its turn comes, so one that has gone by then is passed
            // over. With `every` at 0.08 the third part starts after 0.16 s.
            tw.Wait(every * i).Then(() =>
            {
                if (level.alive && PartOf(id) is { } part)
                    Finale.GlowPulse(part, colour, dur, pulses, strength);
            });
        }
    }

    /// <summary>A small lamp where the model has none.</summary>
    public void Led(Beat b, bool skip)
    {
        var (at, colour, blink) = (Where(b), b.Col("color", "#ff5a4a"), b.F("blink", 0));
        // `V3` mirrors what it reads, as for a position; the outer `Mirror` undoes that, since a
        // size has no handedness. The default is mirrored beforehand to come out as one.
        var size = Maths.Mirror(b.V3("squash", Maths.Mirror(Vector3.One))) * 2 * b.F("r", 0.2f);
        var material = Finale.GlowMat(colour);
        var lamp = Piece("finale lamp", PartOf(b)?.obj ?? level.device, Primitives.Sphere, material);
        (lamp.Position, lamp.LocalScale) = (at, size);
        // Started a second ago, a skipped lamp is already past its fade-in.
        liveLeds.Add((material, colour.Linear, blink, skip ? level.time - 1 : level.time));
        if (!skip)
            WorldFx.Halo(InFront(at), b.F("halo", 0.22f) * DevR, colour, 0.6f, 0.95f, 0.15f);
    }

    /// <summary>
    /// Takes the "nodes" in the order given, else the device's own lamps whose names start with the
    /// prefix, by number so that 2 comes before 10. An empty prefix matches every lamp.
    /// </summary>
    public void Leds(Beat b)
    {
        string prefix = b.Text("prefix") ?? "";
        var lamps = new List<List<MeshRenderer>>();
        var own = Finale.Power.Glows.Select(glow => glow.node!).Where(name => name.StartsWith(prefix, StringComparison.Ordinal));
        foreach (string name in b.Texts("nodes") ?? [.. own.OrderBy(NumberAtEnd)])
        {
            if (level.device.FindDeep(name) is { } node)
                lamps.Add(node.AllUnder<MeshRenderer>());
            else
                Log.Warn($"[finale] {level.data.key}: leds: node {name} not on the device, left out");
        }
        if (lamps.Count > 0)
            ledShows.Add(new LedShow(lamps, b, level.time));
    }

    /// <summary>
    /// "led12" gives 12; a name without digits at its end, or with too many for an int, gives 0.
    /// </summary>
    public static int NumberAtEnd(string name) =>
        int.TryParse(name.AsSpan(name.AsSpan().LastIndexOfAnyExceptInRange('0', '9') + 1), out int number) ? number : 0;

    /// <summary>Filaments flash, go dark, and come up with a stutter. With a reach as "light", the first lights what is round it.</summary>
    public void Warm(Beat b, bool skip)
    {
        var (dur, strength, flicker) = (b.F("dur", 0.9f), b.F("strength", Power.LampStrength), b.Whole("flicker", 2));
        var names = BeatNodes(b);
        // Nodes may share a material; it is then set once, in the colour of the first node.
        var lamps = names.SelectMany(name => Finale.GlowMaterials(name).Select(material => (material, colour: ColourOf(name).Linear)))
            .DistinctBy(lamp => lamp.material).ToList();
        float reach = b.F("light", 0);
        var light = reach > 0 && level.device.FindDeep(names.FirstOrDefault("")) is { } lit ? Finale.LightIn(lit, ColourOf(names[0])) : null;
        if (skip)
        {
            Set(1);
            return;
        }
        var first = names.SelectMany(name => LookUtil.RenderersUnder(level.device.FindDeep(name))).FirstOrDefault();
        if (first != null && b.F("halo", 0.4f) is > 0 and var halo)
            WorldFx.Halo(first.Bounds.Centre, halo * DevR, b.Col("color", "#ffd9a0"), dur + 0.9f, 0.7f, 0.55f);
        // The closing call sets exactly 1, as the last step may fall short of the end or inside a
        // dropout.
        Timeline.Run(dur, t => Set(WarmCurve(t / dur, flicker)), () => Set(1));

        Colour ColourOf(string name) =>
            b.Col("color", Finale.Power.Glows.FirstOrDefault(glow => glow.node == name)?.color ?? "#ffd9a0");

        void Set(float k)
        {
            reviveLampK = k;
            if (light.Exists())
                Finale.Brighten(light, reach, strength * k);
            foreach (var (material, colour) in lamps)
                material.Set(LookIds.EmissionColor, colour * (strength * k));
        }
    }

    /// <summary>
    /// For `x` from 0 to 1: a flash that peaks at 0.65 when `x` is 0.05, near darkness until 0.18,
    /// then a climb from 0.15 to 1. Dropouts to a tenth are centred on 0.38, 0.58 and so on, each
    /// 0.07 wide.
    /// </summary>
    public static float WarmCurve(float x, int flicker)
    {
        if (x < 0.18f)
            return x < 0.1f ? 0.65f * float.SinPi(x / 0.1f) : 0.02f;
        // The nearest dropout: `x` = 0.6 gives 1, whose centre 0.58 is within 0.035, so the light
        // drops if `flicker` is at least 2.
        int dropout = Maths.RoundEven((x - 0.38f) / 0.2f);
        bool dropped = dropout >= 0 && dropout < flicker && MathF.Abs(x - (0.38f + 0.2f * dropout)) < 0.035f;
        return (0.15f + 0.85f * Maths.Smooth((x - 0.18f) / 0.82f)) * (dropped ? 0.1f : 1);
    }

    /// <summary>
    /// The array has to be tried first, because reading an array as text throws. No key at all
    /// gives an empty list.
    /// </summary>
    List<string> BeatNodes(Beat b) => b.Texts("nodes")
        ?? (b.Text("nodes") == "*" ? [.. Finale.Power.Glows.Select(glow => glow.node!)] : b.Text("node") is { } name ? [name] : []);

    /// <summary>A pool of light on the desk under a point.</summary>
    public void Pool(Beat b, bool skip)
    {
        var (colour, size, alpha) = (b.Col("color", "#ffe2a8"), b.F("size", 1.1f) * DevR, b.F("alpha", 0.42f));
        // Raised a little, so that the pool does not fight with the floor for the same depth.
        var at = Where(b) with { Y = Finale.Revive.reviveFloorY + 0.006f * DevR };
        var material = Finale.Made(new Material("Sprites/Default") { Name = "finale light pool", Texture = WorldFx.GlowTex, Queue = 3010 });
        var pool = Piece("finale light pool", level.root, Primitives.Quad, material);
        (pool.Position, pool.Rotation, pool.LocalScale) = (at, Maths.Euler(90, 0, 0), new Vector3(size));
        pools.Add(pool);
        Rise(b.F("rise", 0.7f), skip, k => material.Colour = colour.WithAlpha(alpha * k));
    }

    /// <summary>A closed parcel lights nothing.</summary>
    public void GoHome() => pools.ForEach(static pool => pool.IfAlive()?.Active = false);

    /// <summary>
    /// The glow stays on after the rise, unlike that of `Tint`.
    /// </summary>
    public void GlowOn(Beat b, bool skip)
    {
        var (renderers, light) = (RenderersOf(b), b.Col("color", "#ffe6a8").Linear.Rgb * b.F("strength", 0.35f));
        if (renderers.Count > 0)
            Rise(b.F("rise", 0.5f), skip, k => Finale.KeepGlowing(renderers, light * k));
    }

    /// <summary>
    /// Sets the start value at once, so that nothing shows at full strength before the tween's
    /// first step.
    /// </summary>
    void Rise(float seconds, bool skip, Action<float> set)
    {
        set(skip ? 1 : 0);
        if (!skip)
            Tween(seconds, set, Ease.InOutCubic);
    }

    /// <summary>Parts glow through a round of colours.</summary>
    public void Tint(Beat b)
    {
        var (renderers, palette) = (RenderersOf(b), b.Palette("#ffb347").ConvertAll(colour => colour.Linear.Rgb));
        // The lowest float lets the first step through; later ones are held to about 15 a second.
        var (hz, strength, dur, setAt) = (b.F("hz", 1.5f), b.F("strength", 0.6f), b.F("dur", 1.6f), float.MinValue);
        Timeline.Run(dur, t =>
        {
            if (t - setAt < 1 / 15f)
                return;
            setAt = t;
            // At 1.5 Hz, `t` = 1 gives 1.5: halfway from colour 1 to colour 2, wrapped round the
            // palette. A single colour just stays.
            int step = (int)MathF.Floor(t * hz);
            var colour = Vector3.Lerp(At(step), At(step + 1), Maths.Smooth(t * hz - step));
            Finale.Glow(renderers, colour * Maths.Smooth(t / 0.2f) * Maths.Smooth((dur - t) / 0.4f) * strength);
        }, () => Finale.Glow(renderers, null));

        Vector3 At(int step) => palette[PixelScreen.Mod(step, palette.Count)];
    }

    /// <summary>
    /// Missing parts come back null and are dropped by `OfType`, so the list may be empty.
    /// </summary>
    List<MeshRenderer> RenderersOf(Beat b) => [.. b.PartIds.Select(PartOf).OfType<Part>().SelectMany(Finale.LargestRenderers)];
}
