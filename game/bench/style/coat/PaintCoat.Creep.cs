namespace Velmora.Bench;

// How paint runs on by itself after the brush: from painted samples to their neighbours, each of which it covers with a growing blot.
public sealed partial class PaintCoat
{
    /// <summary>
    /// How far paint creeps from where the brush was, in spacings of the samples; round an edge, no farther than half a brush. With a larger
    /// one, a stroke would cover most of a small part.
    /// </summary>
    const float Creeps = 3;

    /// <summary>Once the brush rests, paint creeps to one in so many samples at most. With a larger number, more gaps stay open.</summary>
    const int CreepsToOneIn = 10;

    /// <summary>To how many samples it creeps at a time. With a larger number, a wide gap closes sooner.</summary>
    const int MostFilledAtOnce = 40;

    readonly List<Blot> growing = [];

    /// <summary>How many samples the paint may still creep to, until the brush paints on.</summary>
    int mayCreep;

    /// <summary>The way from the coat to the eye at the last stamp.</summary>
    Vector3 brushedFrom;

    /// <summary>
    /// Lets the pen's paint creep a little beyond what was brushed, and answers how many samples it reached: into gaps, where most of what is
    /// near has paint, and round edges, onto rims and slopes. What lies plainly before the player waits for the brush, and so does all that is
    /// farther from where that was, whatever way the paint might take: it would cover most of a small part after one stroke.
    /// </summary>
    public int AutoFill()
    {
        const float Seconds = 0.25f, Apart = 0.012f;
        if (near == null || !Live)
            return 0;
        int filled = 0;
        for (int i = 0; i < samples.Length && filled < MostFilledAtOnce && mayCreep > 0; i++)
        {
            if (!IsBare(samples[i]) || CreepsFrom(i) is not var (from, round))
                continue;
            ref var sample = ref samples[i];
            Mark(ref sample, byItself: pen);
            (sample.from, sample.round) = (from, round);
            Patch(sample, PenColour, Seconds, Apart * filled++);
            mayCreep--;
        }
        return filled;
    }

    /// <summary>The nearest brushed place from which the pen's paint creeps to a bare sample, and whether it comes round an edge.</summary>
    (Vector3 from, bool round)? CreepsFrom(int bare)
    {
        // What looks to the eye by this much lies plainly before the player. With a larger one, paint would run round edges onto more of that.
        const float Plainly = 0.5f;
        ref readonly var sample = ref samples[bare];
        bool turnsAway = Vector3.Dot(SideDirs[sample.side], brushedFrom) < Plainly;
        float reach = MathF.Min(Creeps * step3[sample.side], turnsAway ? HeadHalf * Reach(sample.side) + step3[sample.side] / 2 : float.PositiveInfinity);
        var (painted, round, from, nearest) = (0, false, (Vector3?)null, reach);
        foreach (int i in near![bare])
        {
            ref readonly var other = ref samples[i];
            painted += IsBare(other) ? 0 : 1;
            if (other.c != pen || other.from is not { } brushed || Vector3.Distance(brushed, sample.at) is var way && way > reach)
                continue;
            round |= other.round || other.side != sample.side;
            (nearest, from) = way <= nearest ? (way, brushed) : (nearest, from);
        }
        return from is { } place && ((turnsAway && round) || 2 * painted > near[bare].Count) ? (place, round) : null;
    }

    /// <summary>Covers what a sample stands for.</summary>
    void Patch(in Sample q, Colour col, float dur, float delay) =>
        growing.Add(new Blot(q.tile, InPicture(q.tile, q.uv), MathF.Max(0.6f * stepPx[q.side], 2), col, clock + delay, dur));

    /// <summary>In the end a blot is larger than its radius, so that it meets those beside it.</summary>
    void Grow()
    {
        for (int i = 0; i < growing.Count; i++)
        {
            var blot = growing[i];
            if (blot.Start > clock)
                continue;
            float left = 1 - Maths.Clamp01((clock - blot.Start) / blot.Seconds);
            // It closes what is bare, and leaves what lies beside that its colour.
            Load(ctx, blot.Tile, blot.Colour, Comp.DestinationOver);
            Disc(ctx, blot.At, 1.35f * blot.Radius * (1 - left * left), alpha: 1);
            dirty = anyPaint = true;
            if (left <= 0)
                growing.RemoveAt(i--);
        }
    }

    readonly record struct Blot(int Tile, Vector2 At, float Radius, Colour Colour, float Start, float Seconds);
}
