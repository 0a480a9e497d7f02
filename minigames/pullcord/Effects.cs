/*
 * Holds the short-lived sparks, words and confetti of a run, and the strengths of its shake and
 * flash. Events such as Failed, Clicked and Arrived add a batch at once, while Flows and Play add
 * by chance as time passes. Move carries the entries on and drops the spent ones; Fade lowers the
 * two strengths, so both must be called as time goes by. Every draw comes from one seeded Random,
 * so the order of calls shapes the result.
 */
namespace Velmora.MiniGames.PullCord;

/// <summary>What flies and floats in one run. Places are x and s on the board; only confetti falls in the picture's own units.</summary>
public sealed class Effects(int seed)
{
    public enum Says { Wire, Click, Done, Note, Notes }

    public record struct Spark(Vector2 At, Vector2 Speed, float Life, float R, Colour Col);

    public record struct FloatText(Says Kind, Vector2 At, float Size, float Life = 1);

    public record struct Confetto(Vector2 At, Vector2 Speed, float Rot, float Vr, float Life, Colour Col, Vector2 Size);

    static readonly Colour ZAP = Css.C("#9fe7ff"), VOLT = Css.C("#ffe27a"), SPARK_Y = Css.C("#ffe08a");
    static readonly string[] CONF = ["#f08a24", "#2f6fd6", "#3fae4a", "#d8342a", "#ffd36a", "#8e4ec6"];

    public readonly List<Spark> Sparks = new(128);
    public readonly List<FloatText> Floats = new(16);
    public readonly List<Confetto> Confetti = new(70);

    /// <summary>How far the picture shakes, and how strong a short circuit's flash is.</summary>
    public float Shake, FlashK;

    readonly Random rnd = new(seed);

    public void Failed(Why why, Vector2 head)
    {
        Shake = 9;
        if (why == Why.Wire)
        {
            // Below the plug: above it may be the port's name.
            Floats.Add(new(Says.Wire, head - new Vector2(0, 70), 22));
        }
        else if (why == Why.Live)
        {
            Burst(head, ZAP, 18);
            Burst(head, VOLT, 10);
            FlashK = 1;
        }
        else
        {
            Burst(head + new Vector2(0, 8), SPARK_Y, 16);
        }
    }

    public void Clicked(Vector2 port)
    {
        Burst(port, SPARK_Y, 18);
        Burst(port, ZAP, 10);
        Shake = 6;
        Floats.Add(new(Says.Click, port - new Vector2(0, 80), 30));
    }

    public void Flows(Vector2 front, double dt)
    {
        // About 48 sparks a second whatever the frame rate: at dt = 1/60 the chance is 0.8. A call
        // adds one at most, so beyond dt = 1/48 the rate falls behind.
        if (Any() < 0.8 * 60 * dt)
            Sparks.Add(new(front, new(Around(90), Around(90)), 0.35f, 2.5f, VOLT));
    }

    public void Arrived()
    {
        Burst(new((float)Level.TCX, (float)Level.DEV_S), VOLT, 22);
        Floats.Add(new(Says.Done, new(180, 2), 26));
        for (int i = 0; i < 70; i++)
        {
            // Here y grows downwards, so the speed of -180 to -500 throws a piece up first; at 520
            // a second of pull it rises 240 at most.
            Confetti.Add(new(
                new(180 + Around(60), 224), new(Around(420), -320 * Any() - 180), 6 * Any(), Around(14), 0.8f * Any() + 1.8f,
                Css.C(CONF[rnd.Next(CONF.Length)]), new(4 * Any() + 5, 5 * Any() + 8)));
        }
    }

    /// <summary>Now and then a note rises from the speaker.</summary>
    public void Play(double dt)
    {
        // Three notes a second on average: a chance of 0.05 at dt = 1/60.
        if (Any() < 3 * dt)
            Floats.Add(new(Any() < 0.5f ? Says.Note : Says.Notes, new(180 + Around(60), -44), 20));
    }

    /// <summary>
    /// Linear and stopped at 0: a shake of 9 is gone in 0.3 seconds, a full flash in 0.25.
    /// </summary>
    public void Fade(double dt) => (Shake, FlashK) = (MathF.Max(0, Shake - 30 * (float)dt), MathF.Max(0, FlashK - 4 * (float)dt));

    public void Move(float dt)
    {
        // The loop goes by reference because the entries are structs: a plain loop variable would
        // be a copy. The power of 60 * dt makes the drag the same at any frame rate.
        foreach (ref var spark in Sparks.AsSpan())
            spark = spark with
            {
                At = spark.At + spark.Speed * dt,
                Speed = spark.Speed * MathF.Pow(0.92f, 60 * dt),
                Life =
                spark.Life - dt
            };
        // Size also sets how long a text lasts: above 25 it stays 2 seconds, otherwise about 0.9.
        foreach (ref var text in Floats.AsSpan())
            text = text with { At = text.At + new Vector2(0, 40 * dt), Life = text.Life - dt * (text.Size > 25 ? 0.5f : 1.1f) };
        foreach (ref var piece in Confetti.AsSpan())
        {
            var speed = new Vector2(piece.Speed.X * MathF.Pow(0.99f, 60 * dt), piece.Speed.Y + 520 * dt);
            piece = piece with { At = piece.At + speed * dt, Speed = speed, Rot = piece.Rot + piece.Vr * dt, Life = piece.Life - dt };
        }
        // Removal waits until the loops are over, since a list must not change size while its span
        // is in use.
        Sparks.RemoveAll(spark => spark.Life <= 0);
        Floats.RemoveAll(text => text.Life <= 0);
        Confetti.RemoveAll(piece => piece.Life <= 0 || piece.At.Y >= 670);
    }

    float Any() => rnd.NextSingle();

    /// <summary>
    /// Spread is the full width: Around(60) gives -30 to 30.
    /// </summary>
    float Around(float spread) => (Any() - 0.5f) * spread;

    /// <summary>Mostly upwards.</summary>
    void Burst(Vector2 at, Colour colour, int count)
    {
        // The speed along s runs from -72 to 168, so some sparks still fall.
        for (int i = 0; i < count; i++)
            Sparks.Add(new(at, new(Around(240), (Any() - 0.3f) * 240), 0.3f * Any() + 0.45f, 2.5f * Any() + 2, colour));
    }
}
