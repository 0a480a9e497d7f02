namespace Velmora.Bench;

/// <summary>How a part answers: it shines, flashes or shakes.</summary>
public sealed class Cues(Level level) : Topic(level)
{
    readonly Dictionary<Part, (Vector3 rest, int generation)> stirring = [];
    readonly Dictionary<Part, List<MeshRenderer>> softGlowRs = [];
    readonly HashSet<Part> flashing = [];
    static readonly Colour SoftGlowCol = new(1, 0.86f, 0.6f);
    public static readonly PropertyId EmissiveId = "emissiveFactor", EmissiveFactorId = EmissiveId;
    public static readonly Colour Gold = new(1, 209 / 255f, 0.4f);

    /// <summary>Hears of each part that flashes or shakes, which is how the bench answers a hand. For probes.</summary>
    public event Action<Part>? Answered;

    public void FlashGold(Part part) => Flash(part, Gold, 1, 1, 0.35f);

    /// <summary>Pulses the part's glow, and the ghost of its hole when that shows.</summary>
    public void Flash(Part part, Colour colour, float seconds, int pulses, float strength)
    {
        Answered?.Invoke(part);
        flashing.Add(part);
        tw.Run(seconds, k =>
        {
            if (!flashing.Contains(part))
                return;
            FlashAt(part, colour, k, pulses, strength);
            if (k >= 1)
                flashing.Remove(part);
        }, Ease.Linear);
    }

    /// <summary>The show begins with nothing alight.</summary>
    public void EndFlashes()
    {
        foreach (var part in flashing)
            FlashAt(part, Gold, 1, 1, 0);
        flashing.Clear();
    }

    /// <summary>One moment of a flash; at 1 it is over.</summary>
    public void FlashAt(Part part, Colour colour, float k, int pulses, float strength)
    {
        float pulse = k < 1 ? MathF.Pow(MathF.Sin(MathF.PI * pulses * k), 2) : 0;
        Glow(part, colour, strength * (1 - 0.4f * k) * pulse);
        if (level.Marks.Ghosts.ghosts.TryGetValue(part, out var ghost) && ghost.node.Alive
            && (k >= 1 || level.Marks.Ghosts.HoleShown(part)))
            ghost.node.LocalScale = new Vector3(HoleGhosts.GhostScale(part) * (1 + 0.6f * pulse));
    }

    /// <summary>Makes all of a part shine in a colour, without touching its materials; a strength of 0 ends that.</summary>
    public static void Glow(Part part, Colour colour, float strength) => Glow(part.renderers, colour, strength);

    static void Glow(List<MeshRenderer> pieces, Colour colour, float strength)
    {
        foreach (var renderer in pieces)
        {
            if (strength > 0)
                renderer.Overrides.Set(EmissiveId, colour.Linear.Rgb * strength);
            else
                renderer.Overrides.Remove(EmissiveId);
        }
    }

    /// <summary>The warmth of a part that is being worked, on its largest pieces; 0 takes it off.</summary>
    public void SoftGlow(Part part, float k)
    {
        if (!softGlowRs.TryGetValue(part, out var pieces))
        {
            var largestFirst = part.renderers.Where(piece => piece.Alive).OrderByDescending(piece => piece.Bounds.Size.LengthSquared());
            softGlowRs[part] = pieces = [.. largestFirst.Take(8)];
        }
        Glow(pieces, SoftGlowCol, 0.32f * k * k);
    }

    /// <summary>Two and a half swings across the screen that fade.</summary>
    public void Shake(Part part)
    {
        Answered?.Invoke(part);
        Stir(part, 0.42f, k => 0.032f * MathF.Sin(5 * MathF.PI * k) * MathF.Pow(1 - k, 1.5f) * View.Smooth(k, 0, 0.15f) * world.cam.Node.Right);
    }

    /// <summary>It gives under the button that presses it, as a key does.</summary>
    public void Dip(Part part) => Stir(part, 0.18f, k => 0.02f * float.SinPi(k) * (world.cam.Node.Forward - world.cam.Node.Up));

    /// <summary>A new stir takes over from the same rest, so parts never drift.</summary>
    /// <param name="away">How far from its rest it is at that share of the time, in radii of the device.</param>
    void Stir(Part part, float seconds, Func<float, Vector3> away)
    {
        if (part.obj.IfAlive()?.Parent is not { } parent)
            return;
        var (rest, generation) = stirring.GetValueOrDefault(part, (part.obj.LocalPosition, 0));
        var mine = stirring[part] = (rest, generation + 1);
        tw.Run(seconds, k =>
        {
            if (!stirring.TryGetValue(part, out var newest) || newest != mine)
                return;
            bool taken = !part.obj.Alive || part.obj.Parent != parent || level.Hands.InHand(part);
            if (k >= 1 || taken)
                stirring.Remove(part);
            if (!taken)
                part.obj.LocalPosition = rest + parent.VectorToLocal(world.radius * away(k));
        }, Ease.Linear);
    }
}
