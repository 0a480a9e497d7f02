/*
 * Sends Count child nodes outwards around a circle while they fade, and destroys each when its
 * fade completes. Play stops the running burst before it builds the next, and disabling the
 * component stops it too. The two lists hold what Stop has to cancel and destroy.
 */
namespace Tarvik.UI;

/// <summary>A burst of small pictures that fly apart and fade. It rests until it is played.</summary>
public sealed class ParticleEffect : CanvasPart
{
    public Sprite? Sprite;
    public Colour Colour = Colour.White;
    public int Count = 12;
    public float Seconds = 0.6f, Reach = 90, Size = 16;

    List<TweenHandle> motions = [];
    List<Node> bits = [];

    public int Plays { get; private set; }

    /// <summary>From the start, also while it plays.</summary>
    public void Play()
    {
        Stop();
        Plays++;
        for (int i = 0; i < Count; i++)
        {
            var bit = CanvasRect.Create("bit", Node);
            bits.Add(bit.Node);
            bit.Size = new Vector2(Size);
            bit.Node.Add<IgnoreLayout>();
            var picture = bit.Node.Add(new Picture { Sprite = Sprite, Colour = Colour });
            // Each bit has its own slice of the circle and a random place within it: for bit 3 of
            // 12, a chance of 0.5 gives 3.5 / 12 of a turn, or 105 degrees.
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + Chance.Value) / Count);
            var goal = new Vector2(cos, sin) * Reach * Chance.Between(0.6f, 1);
            motions.Add(bit.MoveAnchorPositionTo(goal, Seconds, MotionEase.OutCubic));
            motions.Add(picture.FadeAlpha(0, Seconds, MotionEase.InQuad, onComplete: bit.Node.Destroy));
        }
    }

    public void Stop()
    {
        // The tweens are cancelled first, so none is left to drive a node destroyed below.
        motions.CancelAllAndClear();
        bits.ForEach(static bit => bit.Destroy());
        bits.Clear();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Stop();
    }

    /// <summary>
    /// The copy gets new lists, so its Stop doesn't act on the original's tweens and bits.
    /// </summary>
    protected override void OnCopied()
    {
        base.OnCopied();
        (motions, bits, Plays) = ([], [], 0);
    }
}
