namespace Velmora.Base;

/// <summary>A slow wander between 0 and 1, made of three sines that never fall into step.</summary>
public sealed class Drift(Hiss rng, float baseHz)
{
    readonly float f1 = (0.8f + 0.4f * rng.U()) * baseHz, f2 = (1.9f + 0.6f * rng.U()) * baseHz, f3 = (3.7f + 0.9f * rng.U()) * baseHz;
    readonly float p1 = 6.28f * rng.U(), p2 = 6.28f * rng.U(), p3 = 6.28f * rng.U();

    public float At(float t) =>
        0.5f + 0.25f * MathF.Sin(p1 + 6.283f * f1 * t) + 0.15f * MathF.Sin(p2 + 6.283f * f2 * t) + 0.1f * MathF.Sin(p3 + 6.283f * f3 * t);
}
