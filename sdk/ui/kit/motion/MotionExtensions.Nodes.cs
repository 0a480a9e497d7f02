/*
 * Turns, moves and scales nodes by starting motions that write one property of the node. The
 * variants that take only a target read the node's present value when they are called, even if a
 * delay follows, and go on from there. Scaling by any overload ends in Rescale, which accepts the
 * easing as a function. CurveFlyTo differs in computing its own path from the progress it is
 * given, and ComputeCurveControlPoint can supply the point that bends it.
 */
namespace Tarvik.UI;

// Nodes of the world and elements of a canvas alike.
public static partial class MotionExtensions
{
    /// <summary>
    /// The angle fills a whole vector, of which only X is read back and written to Z. Angles are
    /// blended as plain numbers, not by the shorter way round: from 350 to 10 the node turns back
    /// through 180, while 350 to 370 goes on forwards.
    /// </summary>
    public static TweenHandle RotateZ(
        this Node transform, float start, float target, float duration, MotionEase ease = MotionEase.Linear, bool ignoreTimeScale = false,
        float delay = 0, Action? onComplete = null) =>
        Start(transform, transform, static (node, v) => ((Node)node).Angles = ((Node)node).Angles with { Z = v.X }, new Vector3(start),
            new Vector3(target), duration, ease, delay, ignoreTimeScale, onComplete);

    public static TweenHandle RotateZTo(
        this Node transform, float target, float duration, MotionEase ease = MotionEase.Linear, bool ignoreTimeScale = false,
        float delay = 0, Action? onComplete = null) =>
        transform.RotateZ(transform.Angles.Z, target, duration, ease, ignoreTimeScale, delay, onComplete);

    /// <summary>
    /// Works as RotateZ does, but replaces Y and leaves the node's other two angles as they are.
    /// </summary>
    public static TweenHandle RotateLocalY(
        this Node transform, float start, float target, float duration, MotionEase ease = MotionEase.Linear, bool ignoreTimeScale = false,
        float delay = 0, Action? onComplete = null) =>
        Start(transform, transform, static (node, v) => ((Node)node).Angles = ((Node)node).Angles with { Y = v.X }, new Vector3(start),
            new Vector3(target), duration, ease, delay, ignoreTimeScale, onComplete);

    public static TweenHandle RotateLocalYTo(
        this Node transform, float target, float duration, MotionEase ease = MotionEase.Linear, bool ignoreTimeScale = false,
        float delay = 0, Action? onComplete = null) =>
        transform.RotateLocalY(transform.Angles.Y, target, duration, ease, ignoreTimeScale, delay, onComplete);

    /// <summary>
    /// Writes the whole place at each step, so a motion that changes a single axis of the same node
    /// would be overwritten.
    /// </summary>
    public static TweenHandle MoveTo(
        this Node transform, Vector3 target, float duration, MotionEase ease = MotionEase.Linear, float delay = 0,
        bool ignoreTimeScale = false, Action? onComplete = null) =>
        Start(transform, transform, static (node, v) => ((Node)node).WorldPlace = v, transform.WorldPlace, target, duration, ease, delay,
            ignoreTimeScale, onComplete);

    public static TweenHandle CurveFlyTo(
        this Node transform, Vector3 target, Vector3 controlPoint, float duration, MotionEase ease = MotionEase.Linear, float delay = 0,
        Action? onComplete = null)
    {
        // Kept from the moment of the call: the path starts here even if the node is moved during
        // the delay.
        var start = transform.WorldPlace;
        return Steer(transform, duration, ease, Fly, delay, onComplete: onComplete);

        // A quadratic Bézier curve: it starts and ends on the outer points but is only drawn
        // towards the control point. Between (0, 0) and (10, 0) with the control point at (5, 4),
        // u = 0.5 gives (5, 2), half as high.
        void Fly(float u) =>
            transform.WorldPlace = (1 - u) * (1 - u) * start + 2 * (1 - u) * u * controlPoint + u * u * target;
    }

    /// <summary>A point to the left of the middle of the way, or to its right when the strength is negative.</summary>
    public static Vector3 ComputeCurveControlPoint(Vector3 start, Vector3 end, float strength)
    {
        var way = end - start;
        float length = way.Length();
        // Points that coincide have no direction, and dividing by their length would give no
        // usable number; the result is then their middle. The length includes Z, so a way that
        // runs partly in depth bends less: (3, 0, 4) has length 5 and leaves 0.6 of the strength.
        var ahead = length > Maths.NoLength ? way.XY / length : Vector2.Zero;
        // Swapping X and Y and negating one is a quarter turn to the left. From (0, 0, 0) to (10,
        // 0, 0) with strength 3 the point is (5, 3, 0).
        return (start + end) / 2 + new Vector3(-ahead.Y, ahead.X, 0) * strength;
    }

    public static TweenHandle Scale(
        this Node transform, float startScale, float targetScale, float duration, MotionEase ease = MotionEase.Linear,
        bool ignoreTimeScale = false, Action? onComplete = null) =>
        transform.Scale(new Vector3(startScale), new Vector3(targetScale), duration, ease, ignoreTimeScale, onComplete);

    public static TweenHandle Scale(
        this Node transform, Vector3 startScale, Vector3 targetScale, float duration, MotionEase ease = MotionEase.Linear,
        bool ignoreTimeScale = false, Action? onComplete = null) =>
        Rescale(transform, startScale, targetScale, duration, ease.Curve(), 0, ignoreTimeScale, onComplete);

    /// <summary>
    /// Without a duration, progress counts as 1 from the first showing, so the target scale is set
    /// in one step.
    /// </summary>
    public static TweenHandle ScaleTo(
        this Node transform, Vector3 targetScale, float duration = 0, MotionEase ease = MotionEase.Linear, float delay = 0,
        bool ignoreTimeScale = false, Action? onComplete = null) =>
        Rescale(transform, transform.OwnScale, targetScale, duration, ease.Curve(), delay, ignoreTimeScale, onComplete);

    public static TweenHandle ScaleTo(
        this Node transform, float targetScale, float duration = 0, MotionEase ease = MotionEase.Linear, float delay = 0,
        bool ignoreTimeScale = false, Action? onComplete = null) =>
        transform.ScaleTo(new Vector3(targetScale), duration, ease, delay, ignoreTimeScale, onComplete);

    /// <summary>
    /// The curve's value at 1 decides where the scale ends: from 1 to 3, a curve that finishes at
    /// 0.5 leaves the node at 2.
    /// </summary>
    public static TweenHandle ScaleTo(
        this Node transform, Vector3 targetScale, float duration, Curve curve, float delay = 0, bool ignoreTimeScale = false,
        Action? onComplete = null) =>
        Rescale(transform, transform.OwnScale, targetScale, duration, curve.At, delay, ignoreTimeScale, onComplete);

    /// <summary>
    /// Custom by itself stands for a straight line in the table of curves, so the function has to
    /// be passed along with it.
    /// </summary>
    static TweenHandle Rescale(
        Node node, Vector3 from, Vector3 to, float duration, Func<float, float> curve, float delay, bool unscaled, Action? onComplete) =>
        Start(node, node, static (scaled, v) => ((Node)scaled).OwnScale = v, from, to, duration, MotionEase.Custom, delay, unscaled,
            onComplete, curve);
}
