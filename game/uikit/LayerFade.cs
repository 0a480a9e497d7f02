/*
 * Moves the opacity of a node's group towards a value in unscaled time, then destroys the whole
 * node if that value is 0, or else only itself.
 */
namespace Velmora.UIKit;

/// <summary>Fades a layer in, or out and then destroys it.</summary>
sealed class LayerFade(OpacityGroup group, float to) : Component
{
    const float Seconds = 0.15f;

    public static void Begin(Node root, float from, float to)
    {
        var group = root.GetOrAdd<OpacityGroup>();
        group.Opacity = from;
        // An earlier fade has to go first, or both would pull at the same opacity.
        root.Get<LayerFade>()?.DestroyNow();
        root.Add(new LayerFade(group, to));
    }

    protected override void OnTick()
    {
        group.Opacity = Maths.MoveTowards(group.Opacity, to, Clock.UnscaledDelta / Seconds);
        if (group.Opacity != to)
            return;
        if (to == 0)
            Node.Destroy();
        else
            DestroyNow();
    }
}
