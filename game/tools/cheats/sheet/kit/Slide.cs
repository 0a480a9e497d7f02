/*
 * To takes the present position as the start, so a call in mid-slide goes on from there, and
 * OnTick eases to the goal on unscaled time.
 */
namespace Velmora.Tools;

/// <summary>Takes a rectangle to a new place in a given time.</summary>
public sealed class Slide : Component
{
    Vector2 from, to;
    float age, seconds;

    public Slide() => Enabled = false;

    public void To(Vector2 place, float seconds)
    {
        var rect = Node.Get<CanvasRect>()!;
        (from, to, age, this.seconds) = (rect.Position, place, 0, seconds);
        // Zero seconds places it at once, so OnTick never divides by zero.
        Enabled = seconds > 0;
        if (!Enabled)
            rect.Position = place;
    }

    protected override void OnTick()
    {
        age += Clock.UnscaledDelta;
        float k = Maths.Clamp01(age / seconds);
        Node.Get<CanvasRect>()!.Position = Vector2.Lerp(from, to, Ease.OutCubic(k));
        Enabled = k < 1;
    }
}
