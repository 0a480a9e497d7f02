/*
 * Makes two sorts of soap bubble and the drops that fly with them. Foam's plain bubbles follow
 * TickBubble; foam bubbles come from Rich, whose callers Suds, Bubble and FoamRich then set their
 * motion. Rich raises richCount up to RICH_MAX and Tick lowers it when such a bubble dies, so the
 * two must stay in balance.
 */
namespace Velmora.Look;

// Soap: the sponge's foam, the suds of scrubbing, and single bubbles.
public static partial class WorldFx
{
    /// <summary>Bubbles that drift back against a stroke, and drops that it throws ahead.</summary>
    public static void Foam(Vector3 at, Vector3 dir, float size, bool rich)
    {
        if (CleanFull)
            return;
        Load();
        if (rich)
        {
            FoamRich(at, dir, size);
            return;
        }

        var ahead = Flat(dir);
        for (int left = 1 + (int)(2 * R); left > 0; left--)
        {
            // The full width goes into bubble, from which TickBubble works out the scale in each
            // frame.
            var bubble = Fresh(bubbleTex, Colour.White, at);
            (bubble.scale, bubble.bubble) = (Unseen, (0.36f + 0.26f * R) * size);
            bubble.pos = at + Scatter(0.4f, 0.05f) * size;
            bubble.v = (Scatter(0.4f, 0.5f + 0.6f * R) - 0.3f * ahead) * size;
            Add(bubble, 0.7f + 0.6f * R);
        }
        for (int i = 0; i < 2; i++)
            Splash(at, ahead * (1 + 1.4f * R), size, 0.9f, side: 0.045f + 0.035f * R, life: 0.35f + 0.25f * R);
    }

    /// <summary>Up to <paramref name="n"/> bubbles that stand round a scrubbed spot.</summary>
    public static void Suds(Vector3 at, float size, int n)
    {
        if (CleanFull)
            return;
        Load();
        for (int i = 0; i < n; i++)
        {
            // A skipped turn isn't made up for, so n is a ceiling.
            if (R < 0.35f)
                continue;
            // The wide sort gets nearly three times the rise of the small one.
            var (width, rise) = R < 0.18f ? (0.5f + 0.3f * R, 0.35f) : (0.14f + 0.24f * R * R, 0.12f);
            var place = Heading(AnyAngle) * (0.5f + 0.9f * R) + Vector3.Up * (0.03f + 0.08f * R);
            // Nothing in this loop frees room, so after one refusal the rest would be refused too.
            if (Rich(at + place * size, width * size, 1.2f + 1.2f * R) is not { } bubble)
                return;
            (bubble.v, bubble.rise, bubble.wobAmp) = (Scatter(0.12f, 0.04f + 0.1f * R) * size, rise * size, (0.05f + 0.06f * R) * size);
        }
    }

    /// <summary>False when there is no room for another bubble.</summary>
    public static bool Bubble(Vector3 at, float size, Vector3 velocity, float life, float rise, float wobble, float drag)
    {
        // CleanFull isn't asked here, unlike in Foam and Suds; only the foam limit can refuse.
        if (Rich(at, size, life) is not { } bubble)
            return false;
        (bubble.v, bubble.drag, bubble.rise, bubble.wobAmp) = (velocity, drag, rise, wobble);
        return true;
    }

    /// <summary>All that float pop now.</summary>
    public static void BurstBubbles()
    {
        // Has to match the last tenth of life, in which TickRichBubble plays the burst. A bubble
        // with a max of 2 and 1.5 left drops to 0.2 and starts bursting at once; one already
        // nearer its end isn't prolonged.
        const float Bursting = 0.1f;
        foreach (var spark in sparks)
            spark.life = spark.rich ? MathF.Min(spark.life, Bursting * spark.max) : spark.life;
    }

    /// <summary>A foam bubble of width <paramref name="b"/>, at rest; none when there is no room for another.</summary>
    public static Spark? Rich(Vector3 at, float b, float life)
    {
        if (richCount >= RICH_MAX)
            return null;
        Load();
        // With no opacity and an unseen scale it stays hidden until its first Tick.
        var bubble = FromPool();
        (bubble.tex, bubble.opacityNow, bubble.pos, bubble.scale) = (glossTex.IfAlive() ?? bubbleTex, 0, at, Unseen);
        (bubble.bubble, bubble.rich, bubble.wobPh) = (b, true, AnyAngle);
        richCount++;
        return Add(bubble, life);
    }

    static void FoamRich(Vector3 at, Vector3 dir, float size)
    {
        var ahead = Flat(dir);
        for (int left = 2 + (int)(1.9f * R); left > 0; left--)
        {
            var (width, rise) = R switch
            {
                < 0.2f => (0.75f + 0.4f * R, 0.5f),
                < 0.55f => (0.14f + 0.12f * R, 0.3f),
                _ => (0.3f + 0.2f * R, 0.3f),
            };
            var place = Heading(AnyAngle) * (0.6f + 1.2f * R) + Vector3.Up * 0.08f;
            // Leaves only the loop, so the drop below still flies when the foam is full.
            if (Rich(at + place * size, width * size, 0.9f + R) is not { } bubble)
                break;
            bubble.v = (Scatter(0.45f, 0.25f + 0.45f * R) - ahead * (0.15f + 0.3f * R)) * size;
            (bubble.rise, bubble.wobAmp) = (rise * size, (0.06f + 0.08f * R) * size);
        }
        Splash(at, ahead * (1 + 1.2f * R), size, 0.85f, side: 0.04f + 0.03f * R, life: 0.3f + 0.2f * R);
    }

    /// <summary>
    /// Here ahead is a speed in lengths of size, not a unit direction; the callers have already
    /// multiplied it.
    /// </summary>
    static void Splash(Vector3 at, Vector3 ahead, float size, float opacity, float side, float life) =>
        Puff(Bytes(244, 248, 255), opacity, at, (ahead + Scatter(1, 0.8f + R)) * size, side * size, life, gravity: 8 * size).rotation = 0;
}
