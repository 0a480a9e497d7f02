namespace Velmora.Bench;

/// <summary>One of the matters that <see cref="Bench.Cleaning"/> is made of, or that works with its tools.</summary>
public abstract class CleaningTopic(Level level) : Topic(level)
{
    protected Cleaning Cleaning => level.Cleaning;

    /// <summary>The device's radius in the world; every size of a tool and its wake is a share of it.</summary>
    protected float R => world.radius;

    /// <summary>The job's clock.</summary>
    protected float Now => level.time;

    /// <summary>What the frame took of the player's time. A stall counts for little.</summary>
    protected static float Seconds => MathF.Min(Engine.Clock.UnscaledDelta, 0.5f);

    protected string Tool => Cleaning.cleanTool;

    protected Node Eye => world.cam.Node;

    /// <summary>The share of a gap that closes in a frame, at this rate a second.</summary>
    protected static float Closing(float rate, float dt) => Maths.Clamp01(1 - MathF.Exp(-rate * dt));
}
