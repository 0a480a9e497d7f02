using static Velmora.Bench.StampTuning;

namespace Velmora.Bench;

/// <summary>What one contact of each tool wipes. Most lay their working face as it shows on the screen; what blows, lays dots.</summary>
public sealed class ToolStamps(Level level) : CleaningTopic(level)
{
    /// <summary>Strong enough to take all that it touches.</summary>
    const float FullStrength = 10;

    const float WidestStep = 18;

    /// <summary>
    /// On a slanted face, a stamp is at most so many times as long as it shows. Laid on one that is seen from its edge, it would else span
    /// the whole part.
    /// </summary>
    const float Stretch = 1.5f;

    /// <summary>How far the vacuum takes dirt across its mouth, as a share of its breadth.</summary>
    const float DrawsInBeside = 0.85f;

    /// <summary>The narrow way of the last shaped stamp, in stage units.</summary>
    float footNarrowPx = 2 * WidestStep;

    /// <summary>Where the scraper's blade last stood.</summary>
    Vector3 bladeAt;
    float bladeLogAt;

    /// <summary>When a tool that blows or sprays last stamped.</summary>
    public float lastBlow { get; private set; } = -99;

    float Strength => Cleaning.Feel.FeelStrength;

    public static Vector2 FaceOf(string? tool) => ToolKind.Of(tool).Face * (tool == "sponge" ? SPONGE_PAD : 1);

    public static float ScrubReachK(string? tool, float spongeK) => ToolKind.Of(tool).Reach * (tool == "sponge" ? spongeK : 1);

    /// <summary>A reach in the world as a radius in texels.</summary>
    public static float ScrubTexels(Dirt d, in RayHit hit, float reach, bool sponge)
    {
        float fine = d.S / 256f;
        return reach > 0 && d.TexelsPerUnit(hit) is { } texels
            ? MathF.Max(18, MathF.Min(110 * fine, texels * reach))
            : (sponge ? 28 : 26) * fine;
    }

    public void NoteBlow() => lastBlow = Now;

    public float ToolSizeK(ToolRig? b) =>
        b == null ? 1
        : b.Kind == null ? Cleaning.Skins.SizeOf(b)
        : b.Kind == ToolKind.Scraper ? SCRAPER_SIZE
        : b.Kind == ToolKind.Sponge && Cleaning.OldCleanFeel ? 1
        : b.Kind.Size;

    public float ScrubRadius(Dirt d, in RayHit hit) =>
        ScrubTexels(d, hit, ToolKind.Unit * R * ScrubReachK(Tool, ToolSizeK(Cleaning.Tools.RigOf("sponge"))), Tool == "sponge");

    /// <summary>How far round a contact a stamp may wipe, in the world.</summary>
    public float ToolReach()
    {
        var face = FaceOf(Tool);
        float half = Cleaning.CleanRig is { } rig ? Cleaning.Pose.SizeAtWork(rig) * MathF.Max(face.X, face.Y) : 0;
        return 1.3f * (half > 0 ? half : 0.2f * R);
    }

    /// <summary>The stage units between two stamps of a stroke: half the narrow way, so that they overlap.</summary>
    public float ScrubStepPx() => Cleaning.OldCleanFeel ? WidestStep : Maths.Clamp(footNarrowPx / 2, 4, WidestStep);

    /// <summary>The half axes of a rig's face, on the stage.</summary>
    public (Vector2 along, Vector2 across) OnScreen(ToolRig rig, Vector2 face)
    {
        var (turn, size, middle) = (Cleaning.Pose.TurnAtWork(rig), Cleaning.Pose.SizeAtWork(rig), world.Project(rig.outer.Position));
        return (ToStage(new Vector3(face.X, 0, 0)), ToStage(new Vector3(0, 0, face.Y)));

        Vector2 ToStage(Vector3 half) => world.Project(rig.outer.Position + turn * half * size) - middle;
    }

    /// <param name="share">How much of the tool's face lies there.</param>
    public void Stamp(Dirt d, in RayHit hv, float share = 1)
    {
        if (!ScrubNewTool(d, hv, share) && (Cleaning.OldCleanFeel || !ScrubShaped(d, hv, share)))
            d.Scrub(hv.Uv, ScrubRadius(d, hv), Strength);
    }

    /// <summary>False for the tools that touch the part.</summary>
    bool ScrubNewTool(Dirt d, in RayHit hv, float share)
    {
        if (Tool is not ("air" or "spray"))
            return false;
        NoteBlow();
        float radius = ScrubRadius(d, hv);
        if (Tool == "air")
            Blow(d, hv, radius * (1.2f + 0.4f * Cleaning.Motors.airBuild));
        else if (!SprayOval)
            Spray(d, hv, 1.6f * share * radius);
        else if (!ScrubShaped(d, hv, share))
            d.Scrub(hv.Uv, 1.5f * share * radius, Strength);
        return true;
    }

    void Blow(Dirt d, in RayHit hv, float radius)
    {
        d.Scrub(hv.Uv, radius, Strength);
        if (d.TexelsPerUnit(hv) is > 0.0001f and var texels)
            Dot(d, hv, Cleaning.Effects.BlowDir(hv) * 0.9f * radius / texels, 0.7f * radius, 0.5f * Strength);
    }

    /// <summary>A core, droplets round it, and now and then a run down the surface.</summary>
    void Spray(Dirt d, in RayHit hv, float radius)
    {
        float strength = Strength;
        if (d.TexelsPerUnit(hv) is not (> 0.0001f and var texels))
        {
            d.Scrub(hv.Uv, radius, strength);
            return;
        }
        var tangent = TangentAt(hv);
        var across = Vector3.Cross(hv.Normal, tangent);
        d.Scrub(hv.Uv, 0.35f * radius, 1.2f * strength);
        for (int droplet = 0; droplet < 7; droplet++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * Chance.Value);
            float far = 1.1f * MathF.Pow(Chance.Value, 2) + 0.08f;
            float size = (1.2f - 0.6f * far) * radius * Chance.Between(0.12f, 0.3f);
            Dot(d, hv, (tangent * cos + across * sin) * radius * far / texels, size, strength * (1.1f - 0.5f * far));
        }

        if (Chance.Value < 0.18f)
            RunOff(d, hv, texels, radius, 0.9f * strength);
    }

    static Vector3 TangentAt(in RayHit hv) =>
        Vector3.Cross(hv.Normal, MathF.Abs(hv.Normal.Y) < 0.9f ? Vector3.Up : Vector3.Right).Normalised;

    /// <summary>A thin streak from the contact down the surface, which has so many <paramref name="texels"/> to a unit.</summary>
    public static void RunOff(Dirt d, in RayHit hv, float texels, float radius, float strength)
    {
        var down = Maths.ProjectOnPlane(Vector3.Down + TangentAt(hv) * Chance.Between(-0.3f, 0.3f), hv.Normal);
        if (down.LengthSquared() <= 0.0001f)
            return;
        var run = down.Normalised * radius * Chance.Between(1.2f, 2.6f) / texels;
        for (int i = 1; i <= 6; i++)
            Dot(d, hv, run * i / 6, 0.09f * radius * (1.2f - 0.1f * i), strength);
    }

    /// <summary>A round stamp at an offset in the world from the contact.</summary>
    static void Dot(Dirt d, in RayHit hv, Vector3 offset, float radius, float strength)
    {
        if (d.TexelOffset(hv, offset) is { } texels)
            d.Scrub(hv.Uv + new Vector2(texels.X, -texels.Y) / d.S, radius, strength);
    }

    /// <summary>False when the tool's face can't be laid on the surface.</summary>
    public bool ScrubShaped(Dirt d, in RayHit hv, float share = 1)
    {
        if (Tool == "air" || Cleaning.CleanRig is not { } rig)
            return false;
        var face = ToolKind.Of(Tool).Face;
        var (along, across) = OnScreen(rig, face);
        if (along.LengthSquared() < 1 || across.LengthSquared() < 1)
            return false;
        // Its mouth doesn't turn with the stroke, but draws in what lies beside it: whichever way it goes, it leaves no bands.
        if (Tool == "vacuum")
            across *= MathF.Max(1, DrawsInBeside * along.Length() / across.Length());
        footNarrowPx = 2 * MathF.Min(along.Length(), across.Length());
        if (Tool == "vacuum")
            share *= Cleaning.Verdict.Suction;
        if (Lay(d, hv, share * along) is not { } u || Lay(d, hv, share * across) is not { } v)
            return false;

        float cap = 2.5f * ScrubRadius(d, hv);
        if (Tool == "scraper")
            Scrape(d, hv, face * Cleaning.Pose.SizeAtWork(rig), u, v, cap);
        else
            Press(d, hv.Uv, u.Within(Stretch * u.Shown).Capped(cap), v.Within(Stretch * v.Shown).Capped(cap));
        return true;
    }

    void Press(Dirt d, Vector2 uv, Vector2 u, Vector2 v)
    {
        float share = Cleaning.stampShare;
        switch (Tool)
        {
            case "vacuum":
                d.ScrubShape(uv, u, v, 0.6f, 0.7f, 0, Strength * SPONGE_K * 2.6f, share, false);
                d.ScrubShape(uv, 0.6f * u, 0.6f * v, 0.6f, 0.35f, 0, FullStrength, share, false);
                break;
            case "spray":
                d.ScrubShape(uv, u, v, 1, 0.55f, 0, Strength * SPONGE_K * 1.45f, 1, false);
                break;
            case "sponge":
                d.ScrubShape(uv, SPONGE_PAD * u, SPONGE_PAD * v, 0.45f, SPONGE_SOFT, 0, Strength * SPONGE_K, share, false);
                break;
            default:
                d.ScrubShape(uv, u, v, 1, BRUSH_SOFT, BRUSH_STREAK, Strength * BRUSH_K, MathF.Pow(share, BRUSH_SHARE), false);
                break;
        }
    }

    /// <param name="blade">Its half sizes in the world.</param>
    void Scrape(Dirt d, in RayHit hv, Vector2 blade, Axis u, Axis v, float cap)
    {
        var (laidU, laidV) = (u.Capped(cap), v.Capped(cap));
        if (!Dirt.OldScraper)
            (laidU, laidV) = (laidU * u.ShareWithin(blade.X * BLADE_STRETCH), laidV * v.ShareWithin(blade.Y * BLADE_STRETCH));
        if (BladeLog && Now - bladeLogAt > 0.25f)
        {
            bladeLogAt = Now;
            Log.Info($"[blade] {level.RepairBench.benchPart?.Id}: on the part half {u.Length / R:0.###}R x {v.Length / R:0.###}R "
                + $"(tool {blade.X / R:0.###}R x {blade.Y / R:0.###}R), screen long way ({u.Stage.X:0},{u.Stage.Y:0}) "
                + $"short way ({v.Stage.X:0},{v.Stage.Y:0}) px, texels {u.Texels.Length():0.#} x {v.Texels.Length():0.#} "
                + $"laid {laidU.Length():0.#} x {laidV.Length():0.#}, cap {cap:0.#}, "
                + $"face to eye {Maths.Angle(hv.Normal, Eye.Position - hv.Point):0}deg, "
                + $"tool to eye {Vector3.Distance(Eye.Position, Cleaning.CleanRig!.outer.Position) / R:0.##}R "
                + $"part to eye {Vector3.Distance(Eye.Position, hv.Point) / R:0.##}R, amount {d.Amount():0.###}");
        }

        // Only a push scrapes: neither a blade at rest nor one that is set down. Tiny moves add up, or a slow hand would take nothing.
        float pushed = Vector3.Distance(hv.Point, bladeAt);
        if (pushed < 0.004f * R)
            return;
        bladeAt = hv.Point;
        if (pushed > 0.5f * R)
            return;
        var (strength, share) = SCRAPER_K > 0 && !Dirt.OldScraper ? (Strength * SCRAPER_K, Cleaning.stampShare) : (FullStrength, 1);
        d.ScrubShape(hv.Uv, laidU, laidV, 0.12f, 0.04f, 0, strength, share, !Dirt.OldScraper);
    }

    /// <summary>Casts a half axis from the stage onto the plane of the contact.</summary>
    Axis? Lay(Dirt d, in RayHit hv, Vector2 stage)
    {
        var end = world.Project(hv.Point) + stage;
        var ray = world.RayAt(end.X, end.Y);
        float slope = Vector3.Dot(ray.Direction, hv.Normal);
        if (MathF.Abs(slope) < 1e-6f || Vector3.Dot(hv.Point - ray.Origin, hv.Normal) / slope is not (> 0 and var distance))
            return null;
        var onPart = ray.At(distance) - hv.Point;
        return d.TexelOffset(hv, onPart) is { } texels
            ? new Axis(stage, onPart.Length(), Vector3.Cross(onPart, ray.Direction).Length(), texels) : null;
    }

    /// <summary>A half axis of a tool's face: on the stage, as a length on the part and as it shows of that, and on the layer.</summary>
    readonly record struct Axis(Vector2 Stage, float Length, float Shown, Vector2 Texels)
    {
        public Vector2 Capped(float longest) => Texels.Length() > longest ? Texels.Normalised * longest : Texels;

        public Axis Within(float longest) => this with { Texels = Texels * ShareWithin(longest) };

        public float ShareWithin(float longest) => Length > MathF.Max(longest, 1e-6f) ? longest / Length : 1;
    }
}
