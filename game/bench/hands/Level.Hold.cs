namespace Velmora.Bench;

// Turning a screw out, under a finger or the screwdriver.
public sealed partial class Level
{
    /// <summary>Milliseconds that a finger rests before the screw turns, so that the start of a swipe never loosens one.</summary>
    const float HoldWaitMs = 200;

    const float HoldSeconds = 0.55f;
    const string Ratchet = "SFX_Screwdiver_Ratchet";
    public static readonly Colour SoftGlowCol = new(1, 0.86f, 0.6f);

    public Hold? hold;

    /// <summary>Whoever keeps the ratchet's sound going.</summary>
    readonly HashSet<object> turning = [];
    readonly Dictionary<Part, MeshRenderer[]> softGlowRs = [];

    /// <summary>Two turns, while the screw rises a quarter of its way; then it comes out by itself.</summary>
    void TickHold()
    {
        if (hold is not { p: var screw })
            return;
        if (!screw.inDevice || screw.busy || lost || phase != Phase.Work)
        {
            CancelHold();
            return;
        }

        float now = Now;
        float step = hold.live ? MathF.Min((now - hold.at) / 1000, 0.2f) : 0;
        hold.at = now;
        if (!hold.live && now - hold.since < (hold.back ? BackDwellMs : HoldWaitMs))
            return;
        if (!hold.live)
            Bite(hold);

        float before = hold.t / HoldSeconds;
        hold.t += step;
        float k = MathF.Min(hold.t / HoldSeconds, 1);
        Loosen(screw, k);
        if (k >= 1)
            Unscrew(screw);
        else if ((int)(4 * k) > (int)(4 * before))
            HapticFeel.Buzz(5);
    }

    /// <summary>One moment of the first two turns.</summary>
    void Loosen(Part screw, float k)
    {
        Turn(screw, screw.homePos + screw.outDir * screw.dist * 0.25f * k, -720 * k);
        SoftGlow(screw, k);
    }

    void Bite(Hold on)
    {
        on.live = true;
        Turning(on.p, true);
        HapticUtility.Play(HapticCode.H1);
    }

    void Unscrew(Part screw)
    {
        hold = null;
        if (drv.on)
            drv.rest = DRIVER_REST;
        if (g.mode == Mode.Hold)
            g.mode = Mode.None;
        ComeOut(screw, withTool: driver != null);
    }

    void ComeOut(Part screw, bool withTool)
    {
        SoftGlow(screw, 0);
        if (withTool)
            drv.follow = new Follow(screw, screw.obj.Position, WorldAxis(screw, screw.obj));
        _ = Remove(screw);
    }

    /// <summary>Places a seated part turned about its way out, through its own middle.</summary>
    public static void Turn(Part part, Vector3 position, float degrees)
    {
        var turn = Maths.AngleAxis(degrees, part.outDir);
        var middle = part.homeQuat * (part.obj.LocalScale * part.mid);
        part.obj.LocalRotation = turn * part.homeQuat;
        part.obj.LocalPosition = position + middle - turn * middle;
    }

    /// <summary>The ratchet sounds for as long as anybody turns.</summary>
    public void Turning(object who, bool on)
    {
        if (on && turning.Add(who) && turning.Count == 1)
            GameAudio.Play(Ratchet);
        else if (!on && turning.Remove(who) && turning.Count == 0)
            GameAudio.Stop(Ratchet);
    }

    /// <summary>The warmth of a part that is being worked, on its largest pieces; 0 takes it off.</summary>
    public void SoftGlow(Part part, float k)
    {
        if (!softGlowRs.TryGetValue(part, out var pieces))
        {
            var largestFirst = part.renderers.Where(piece => piece.Alive).OrderByDescending(piece => piece.Bounds.Size.LengthSquared());
            softGlowRs[part] = pieces = [.. largestFirst.Take(8)];
        }
        foreach (var renderer in pieces)
        {
            if (k > 0)
                renderer.Overrides.Set(EmissiveFactorId, SoftGlowCol.Linear.Rgba * 0.32f * k * k);
            else
                renderer.Overrides.Remove(EmissiveFactorId);
        }
    }
}
