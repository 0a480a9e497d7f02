/*
 * Shakes nodes and canvas elements around a resting value that is read at the call. The turning
 * shake is a sine wave and the others follow smooth noise, but in all of them the strength falls
 * evenly to zero, so that they finish exactly at rest or at the end of their move. Steer drives
 * them with linear progress, and they do their own shaping.
 */
namespace Tarvik.UI;

/// <summary>
/// The side of the first swing for a positive angle: LeftFirst begins towards greater Z. A negative
/// angle swaps the sides.
/// </summary>
public enum ShakeDirection
{
    Random,
    LeftFirst,
    RightFirst,
}

public static partial class MotionExtensions
{
    public static TweenHandle ShakeRotation(
        this Node target, float angle, float duration, int vibrato = 2, float delay = 0, bool ignoreTimeScale = false,
        ShakeDirection direction = ShakeDirection.Random, Action? onComplete = null)
    {
        float rest = target.Angles.Z;
        bool leftFirst = direction == ShakeDirection.LeftFirst || (direction == ShakeDirection.Random && Chance.Value < 0.5f);
        float reach = leftFirst ? angle : -angle;
        return Steer(target, duration, MotionEase.Linear, Swing, delay, ignoreTimeScale, onComplete);

        // Vibrato counts half waves. With an angle of 10, left first and a vibrato of 2, u = 0.25
        // adds 7.5, u = 0.75 takes away 2.5, and u = 1 is back at rest.
        void Swing(float u) => target.Angles = target.Angles with { Z = rest + (1 - u) * reach * MathF.Sin(u * MathF.PI * vibrato) };
    }

    public static TweenHandle ShakeAnchoredPosition(
        this CanvasRect target, float strength, float duration, int vibrato = 16, float delay = 0, bool ignoreTimeScale = false,
        Action? onComplete = null)
    {
        Vector2 rest = target.Position, seed = NewSeed();
        return Steer(target, duration, MotionEase.Linear, Shake, delay, ignoreTimeScale, onComplete);

        void Shake(float u) => target.Position = rest + Jitter(seed, vibrato * u) * (1 - u) * strength;
    }

    /// <summary>The shake begins at once, also while the move still waits.</summary>
    public static TweenHandle MoveAnchoredWithShake(
        this CanvasRect target, Vector2 endPos, float moveDuration, MotionEase moveEase, float shakeStrength, float shakeDuration,
        int shakeVibrato = 16, float moveDelay = 0, bool ignoreTimeScale = false, Action? onComplete = null)
    {
        Vector2 start = target.Position, seed = NewSeed();
        float total = MathF.Max(moveDelay + moveDuration, shakeDuration);
        return Steer(target, total, MotionEase.Linear, Step, ignoreTimeScale: ignoreTimeScale, onComplete: onComplete);

        void Step(float u)
        {
            // Back to seconds, as move and shake have separate lengths. A delay of 0.2, a move of
            // 0.5 and a shake of 0.3 last 0.7 in all; at u = 0.5, t is 0.35, the move is at 0.3
            // and the shake is over.
            float t = total * u;
            float moved = moveDuration > 0 ? Maths.Clamp01((t - moveDelay) / moveDuration) : t >= moveDelay ? 1 : 0;
            var position = Vector2.Lerp(start, endPos, moveEase.Curve()(moved));
            if (shakeStrength > 0 && t < shakeDuration)
                position += Jitter(seed, t / shakeDuration * shakeVibrato) * (1 - t / shakeDuration) * shakeStrength;
            target.Position = position;
        }
    }

    /// <summary>
    /// Each axis reads the noise along its own random line, so the two do not sway in step.
    /// </summary>
    static Vector2 NewSeed() => 100 * new Vector2(Chance.Value, Chance.Value);

    /// <summary>From -1 to 1 each way.</summary>
    static Vector2 Jitter(Vector2 seed, float along) =>
        2 * new Vector2(Noise.Perlin(seed.X, along), Noise.Perlin(seed.Y, along)) - Vector2.One;
}
