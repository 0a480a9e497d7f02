namespace Tarvik.UI;

/// <summary>One of the screens of which one is shown at a time.</summary>
public class UIMenu : UIBase
{
    /// <summary>The one from which this one was opened.</summary>
    public UIMenu? previousMenu;

    public UIMenu? nextMenu;

    /// <summary>Whoever shows it has activated its node.</summary>
    public override void ChangeVisibility(bool visible) => Turn(visible, activate: false);
}
