namespace Engine;

/// <summary>Fades everything on its node and below. Groups inside groups multiply.</summary>
public sealed class OpacityGroup : CanvasPart
{
    public float Opacity { get; set => Change(ref field, value); } = 1;
}
