/*
 * Sends nodes and canvas elements along hopping paths. Jump and LocalJump split the way into four
 * motions: X, Z, the change of height from start to end, and the hops. The last two meet in a
 * state object, which adds their heights to the starting one and writes Y. The caller receives the
 * hop's handle with the other three as partners, so cancelling it stops them as well. JumpAnchored
 * needs no state, because a single function works out the whole position.
 */
namespace Tarvik.UI;

// Two motions lift a jumping node, its rise and its hops. What one has found the other needs: they share a state.
public static partial class MotionExtensions
{
    /// <param name="avoidGc">For jumps that come often: the state is used again.</param>
    public static TweenHandle Jump(
        this Node target, Vector3 endValue, float jumpPower, float duration, int numJumps = 1, MotionEase ease = MotionEase.OutQuad,
        bool avoidGc = false)
    {
        var start = target.WorldPlace;
        var state = avoidGc
            ? JumpState.Get(target, start.Y, 0)
            : new JumpState { Target = target, StartPosY = start.Y };
        // Replaces X alone in the place as it is now, since other motions write Y and Z of the
        // same node meanwhile.
        var x = Start(target, target, static (node, v) => ((Node)node).WorldPlace = ((Node)node).WorldPlace with { X = v.X }, start,
            endValue, duration, MotionEase.Linear);
        var z = Start(target, target, static (node, v) => ((Node)node).WorldPlace = ((Node)node).WorldPlace with { Z = v.Z }, start,
            endValue, duration, MotionEase.Linear);
        // Only notes the height gained; the hop writes Y. From height 1 to 3 with a jumpPower of 2
        // and one jump, halfway gives 1 + 2 + 1 = 4.
        var rise = Start(target, state, static (jump, v) => ((JumpState)jump).OffsetY = v.Y, default, endValue - start, duration,
            MotionEase.Linear);
        // Two swings make one jump, up and down again. The even count ends the last swing at 0, so
        // the node lands at its end height: two jumps are four swings, with tops at progress 0.25
        // and 0.75 and the ground at 0.5 and 1.
        var hop = Start(target, state, static (jump, v) => ((JumpState)jump).Lift(v.Y), default, new Vector3(jumpPower),
            duration, ease, swings: 2 * Math.Max(1, numJumps));
        // Runs on completion only, so a cancelled jump does not return its state to the pool.
        if (avoidGc)
            hop.OnCompleted(() => JumpState.Release(state));
        return hop.With(x, z, rise);
    }

    /// <inheritdoc cref="Jump"/>
    public static TweenHandle LocalJump(
        this Node target, Vector3 endValue, float jumpPower, float duration, int numJumps = 1, MotionEase ease = MotionEase.OutQuad,
        bool avoidGc = false)
    {
        var start = target.LocalPlace;
        var state = avoidGc
            ? LocalJumpState.Get(target, start.Y)
            : new LocalJumpState { Target = target, StartPosY = start.Y };
        var x = Start(target, target, static (node, v) => ((Node)node).LocalPlace = ((Node)node).LocalPlace with { X = v.X }, start,
            endValue, duration, MotionEase.Linear);
        var z = Start(target, target, static (node, v) => ((Node)node).LocalPlace = ((Node)node).LocalPlace with { Z = v.Z }, start,
            endValue, duration, MotionEase.Linear);
        // Eased out, unlike the even rise in Jump: halfway through the time, three quarters of the
        // height is gained.
        var rise = Start(target, state, static (jump, v) => ((LocalJumpState)jump).Lift(offsetY: v.Y), default, endValue - start,
            duration, MotionEase.OutQuad);
        var hop = Start(target, state, static (jump, v) => ((LocalJumpState)jump).Lift(jumpY: v.Y), default, new Vector3(jumpPower),
            duration, ease, swings: 2 * Math.Max(1, numJumps));
        if (avoidGc)
            hop.OnCompleted(() => LocalJumpState.Release(state));
        return hop.With(x, z, rise);
    }

    public static TweenHandle JumpAnchored(
        this CanvasRect target, Vector2 endAnchoredPos, float jumpPower, float duration, int numJumps = 1, float delay = 0,
        bool ignoreTimeScale = false, Action? onComplete = null)
    {
        var start = target.Position;
        int jumps = Math.Max(1, numJumps);
        return Steer(target, duration, MotionEase.Linear, Hop, delay, ignoreTimeScale, onComplete);

        void Hop(float u)
        {
            // The fraction is the way through the current hop, and 4 * hop * (1 - hop) is a
            // parabola that peaks at 1. With two jumps, u = 0.25 gives 0.5 and the full jumpPower;
            // u = 0.5 and u = 1 give 0, on the straight line.
            float hop = jumps * u % 1;
            target.Position = Vector2.Lerp(start, endAnchoredPos, u) + new Vector2(0, jumpPower * 4 * hop * (1 - hop));
        }
    }

    public sealed class JumpState
    {
        static readonly Stack<JumpState> pool = new();

        public Node? Target;
        public float StartPosY, OffsetY;

        public static JumpState Get(Node target, float startPosY, float offsetY)
        {
            var state = pool.TryPop(out var idle) ? idle : new JumpState();
            (state.Target, state.StartPosY, state.OffsetY) = (target, startPosY, offsetY);
            return state;
        }

        public static void Release(JumpState state)
        {
            state.Target = null;
            // A state pushed twice would later be handed to two jumps at once.
            if (!pool.Contains(state))
                pool.Push(state);
        }

        internal void Lift(float hop)
        {
            if (Target.Exists())
                Target.WorldPlace = Target.WorldPlace with { Y = StartPosY + hop + OffsetY };
        }
    }

    public sealed class LocalJumpState
    {
        static readonly Stack<LocalJumpState> pool = new();

        public Node? Target;
        public float StartPosY, JumpY, OffsetY;

        public static LocalJumpState Get(Node target, float startPosY)
        {
            var state = pool.TryPop(out var idle) ? idle : new LocalJumpState();
            (state.Target, state.StartPosY, state.JumpY, state.OffsetY) = (target, startPosY, 0, 0);
            return state;
        }

        public static void Release(LocalJumpState state)
        {
            state.Target = null;
            if (!pool.Contains(state))
                pool.Push(state);
        }

        /// <summary>
        /// A height left out keeps its last value, so either motion can write the full sum without
        /// knowing the other's.
        /// </summary>
        internal void Lift(float? jumpY = null, float? offsetY = null)
        {
            (JumpY, OffsetY) = (jumpY ?? JumpY, offsetY ?? OffsetY);
            if (Target.Exists())
                Target.LocalPlace = Target.LocalPlace with { Y = StartPosY + JumpY + OffsetY };
        }
    }
}
