namespace Velmora.Look;

/// <summary>Gives the camera on its node the look's passes, whose grade takes the place of the camera's own.</summary>
public sealed class LookCamera : Component
{
    LookFeature? feature;

    protected override void OnEnabled() => feature = Node.Get<Camera>() is { } camera ? LookFeature.Create(camera) : null;

    protected override void OnDisabled() => feature?.Dispose();
}
