namespace Tarvik.UI;

/// <summary>Fades everything on its node and below, and says whether it answers presses.</summary>
public sealed class CanvasGroup : CanvasPart
{
    OpacityGroup? opacity;

    public float Alpha
    {
        get => Group.Opacity;
        set => Group.Opacity = value;
    }

    /// <summary>When not, what lies under it still keeps presses from what lies behind.</summary>
    public bool Interactable { get; set; } = true;

    OpacityGroup Group => opacity.IfAlive() ?? (opacity = Node.GetOrAdd<OpacityGroup>());

    protected override void OnCopied()
    {
        base.OnCopied();
        opacity = null;
    }
}
