namespace Tarvik.UI;

/// <summary>A screen that lies over the others.</summary>
public class UIPopup : UIBase
{
    public bool isFullScreen, isHalfScreen;

    /// <summary>It has been opened before.</summary>
    public bool HasStarted { get; private set; }

    public void MarkStarted() => HasStarted = true;

    public override void ChangeVisibility(bool visible) => Turn(visible, activate: true);

    protected override void OnCopied()
    {
        base.OnCopied();
        HasStarted = false;
    }
}
