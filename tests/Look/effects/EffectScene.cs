/*
 * Plays a named effect on a device on the bench and photographs it at four moments. The table
 * pairs a name with a spawning action and a pace, and Variants makes an exhibit of each key. Show
 * waits for the level, then steps through the frames; TouchAt finds the point under an imagined
 * tool, and the resulting Touch gives the action its position, size and directions.
 */
using Testing;
using static Velmora.Look.WorldFx;

namespace Look;

/// <summary>"effect-NAME": one effect on the first job's device, at the size and pace at which the game asks for it.</summary>
sealed class EffectScene(string name) : Exhibit
{
    static readonly Colour Cream = Colour.Hex(0xFFF6CF), Rust = Colour.Hex(0x8A4A22), Grey = Colour.Hex(0xBDB8B0);

    /// <summary>How many frames lie between two calls while a tool strokes the device; 0 for what happens once.</summary>
    static readonly Dictionary<string, (int Every, Action<Touch> Spawn)> Effects = new()
    {
        ["sparkle"] = (0, t => Sparkle(t.Middle, Cream, 14, 1.1f * t.Radius)),
        ["sparkle-ring"] = (0, t => Sparkle(t.Middle, Cream, 16, 0.8f * t.Radius, ring: true)),
        ["burst"] = (0, t => Burst(t.Middle, 0.75f * t.Radius, Cream, big: true)),
        ["peanuts"] = (0, t => Peanuts(t.At, 0.9f * t.Radius, 26, 1.5f)),
        ["halo"] = (20, t => Halo(t.At, 0.3f * t.Radius, Colour.Hex(0xFF5A7A), 1.2f, tex: HeartTex, v: t.Rising)),
        ["notes"] = (11, t => Note(t.At, 0.3f * t.Radius, Colour.Hex(0xFFD76B), 1.8f, 2 * t.Rising, Chance.Below(4), 0.2f, 0.8f)),
        ["wisp"] = (5, t => Wisp(t.At, 0.3f * t.Radius, 2.5f, Colour.White, 1.2f, 0.5f, 3 * t.Rising, 0.4f, 0.15f, 0.9f)),
        ["foam"] = (4, t => Foam(t.At, t.Stroke, 0.144f * t.Radius, rich: true)),
        ["foam-plain"] = (4, t => Foam(t.At, t.Stroke, 0.16f * t.Radius, rich: false)),
        ["suds"] = (3, t => Suds(t.At, 0.176f * t.Radius, 3)),
        ["dust"] = (5, t => Dust(t.At, t.Stroke, 0.16f * t.Radius, 1.5f)),
        ["fly-dust"] = Flying(FlyKind.Dust, Grey),
        ["fly-lint"] = Flying(FlyKind.Lint, Colour.Hex(0xD9D2C0)),
        ["fly-wet"] = Flying(FlyKind.Wet, Colour.Hex(0x8A5A33)),
        ["fly-rust"] = Flying(FlyKind.Rust, Rust),
        ["fly-soot"] = Flying(FlyKind.Soot, Colour.Hex(0x2B2622)),
        ["fly-suds"] = Flying(FlyKind.Suds, Colour.Hex(0x8F8368)),
        ["fly-flake"] = Flying(FlyKind.Flake, Colour.Hex(0x8A9468)),
        ["fly-peel"] = Flying(FlyKind.Peel, Colour.Hex(0xE9DCBF)),
        ["suck"] = (2, t => Suck(t.At, t.Nozzle, 0.25f * t.Radius, "debris", 1, Colour.Hex(0x8A6A40))),
        ["suck-plain"] = (4, t => Suck(t.At, t.Nozzle, 0.25f * t.Radius, "debris", 1)),
        ["blow"] = (5, t => Blow(t.At, t.Stroke + 0.5f * Vector3.Up, 0.18f * t.Radius, 2.2f)),
        ["mist"] = (3, t => Mist(t.At, t.Nozzle, 0.16f * t.Radius, "rust")),
        ["aerosol"] = (2, t => Aerosol(t.At, t.Nozzle, 0.4f * t.Radius, Colour.Hex(0x3F9A8F), 1)),
        ["sand"] = (3, t => SandDust(t.At, t.Stroke, 0.3f * t.Radius, Colour.Hex(0xEE7416), 1)),
        ["flakes"] = (7, t => Flakes(t.At, t.Stroke, 0.16f * t.Radius, 1, Rust)),
        ["peel"] = (3, t => Peel(t.At, t.Stroke, 0.3f * t.Radius, "mold", 1.6f)),
    };

    public EffectScene() : this("") { }

    public override string Name => "effect-" + name;

    public override IEnumerable<Exhibit> Variants => Effects.Keys.Select(each => new EffectScene(each));

    protected override void Show()
    {
        var bench = BenchScene.Build();
        // The bench has no level at first, and the touches need its world. The four seconds after
        // that pass before the first effect.
        Rig.Until(() => bench.Level is not null);
        Rig.Seconds(4);

        var (every, spawn) = Effects[name];
        // A single effect is caught early, from frame 7 to 42. A repeated one needs longer, as its
        // last picture, at frame 66, comes after the spawning has ended.
        int[] shots = every == 0 ? [7, 15, 27, 42] : [10, 26, 44, 66];
        for (int frame = 0; frame <= shots[^1]; frame++)
        {
            // Repeats stop before frame 45. With a pace of 20 the calls fall on frames 0, 20 and
            // 40. The offset 3 * frame - 66 carries the touch from 66 left of the anchor at frame
            // 0, over it at frame 22, to 66 right at frame 44.
            if (frame == 0 || (every > 0 && frame % every == 0 && frame < 45))
                spawn(TouchAt(bench.World, every == 0 ? 0 : 3 * frame - 66));
            Rig.Frames();
            if (shots.Contains(frame))
                AddToStrip();
        }
    }

    /// <summary>
    /// All flying kinds share a pace of 5 and a size; they differ in kind and colour. Outward
    /// points from the device's middle to the touched spot.
    /// </summary>
    static (int, Action<Touch>) Flying(FlyKind kind, Colour colour) =>
        (5, t => DirtFly(t.At, t.Stroke, 0.2f * t.Radius, colour, kind, 2, outward: t.At - t.Middle));

    static Touch TouchAt(BenchWorld world, float toTheRight)
    {
        // The shift is made on the screen, and picking there brings the point back onto the
        // surface. Where the pick hits nothing, the anchor itself serves as the point.
        var place = world.Project(world.anchor) + new Vector2(toTheRight, 0);
        var at = world.Pick(place.X, place.Y) is [var hit, ..] ? hit.Point : world.anchor;
        return new Touch(at, world.anchor, world.radius, world.cam.Node);
    }

    /// <summary>
    /// Directions are taken from the camera, so strokes run across the picture whatever the angle
    /// of view.
    /// </summary>
    sealed record Touch(Vector3 At, Vector3 Middle, float Radius, Node Eye)
    {
        public Vector3 Stroke => Eye.Right;
        public Vector3 Rising => Eye.Up * (0.4f * Radius);
        /// <summary>
        /// Lengths grow with the device: at a radius of 10 the nozzle lies 2.5 to the right, 3.5
        /// down and 2 back against the camera's forward direction.
        /// </summary>
        public Vector3 Nozzle => At + (0.25f * Eye.Right - 0.35f * Eye.Up - 0.2f * Eye.Forward) * Radius;
    }
}
