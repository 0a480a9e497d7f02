/*
 * Switches a screen between shown and hidden. Derived classes go through Turn, which initialises
 * on first use, drops a pending deactivation and then shows or hides. Showing starts the
 * animation, calls onShow and, at the end of the frame, onShowLayoutCompleted. Hiding starts the
 * animation, calls onHide and then deactivates the node, at once or after hidingTime.
 */
using System.Collections;

namespace Tarvik.UI;

/// <summary>A screen: a <see cref="UIMenu"/> or a <see cref="UIPopup"/>.</summary>
public abstract class UIBase : CanvasPart
{
    public Action? onShow, onHide;

    /// <summary>At the end of the frame in which it was shown, when its layout is done.</summary>
    public Action? onShowLayoutCompleted;

    /// <summary>A hidden screen's node goes inactive, after <see cref="hidingTime"/>.</summary>
    public bool deactivateWhileInvisible = true;

    public float hidingTime;
    public bool visible;
    public CanvasGroup? canvasGroup;
    public UIAnimation? uiAnimation;

    bool _initialized;
    Routine? deactivation;

    public void InitializeElements()
    {
        canvasGroup = Node.GetOrAdd<CanvasGroup>();
        uiAnimation = Node.Get<UIAnimation>();
        if (uiAnimation != null)
        {
            uiAnimation.Init(this);
            // Copied here, so a later change of the animation's duration has no effect on it until
            // this runs again.
            hidingTime = uiAnimation.HideSeconds;
        }
        _initialized = true;
    }

    public void ShowAnimation()
    {
        canvasGroup!.Interactable = true;
        uiAnimation.IfAlive()?.Show(this);
    }

    public void HideAnimation()
    {
        canvasGroup!.Interactable = false;
        uiAnimation.IfAlive()?.Hide(this);
    }

    public abstract void ChangeVisibility(bool visible);

    public virtual void SwitchVisibility() => ChangeVisibility(!visible);

    public void DeactivateMe()
    {
        deactivation = null;
        Node.Active = false;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Node.GetOrAdd<CanvasGroup>();
    }

    protected override void OnCopied()
    {
        // A copy forgets the template's parts, so that its first Turn looks up its own.
        base.OnCopied();
        (canvasGroup, uiAnimation, _initialized, deactivation) = (null, null, false, null);
    }

    private protected void Turn(bool visible, bool activate)
    {
        if (!_initialized)
            InitializeElements();
        this.visible = visible;
        // Otherwise a screen shown again within hidingTime would still be switched off by the
        // earlier hide.
        deactivation?.Stop();
        deactivation = null;
        if (visible)
            Show(activate);
        else
            Hide();
    }

    void Show(bool activate)
    {
        // Comes before the animation, because UIAnimationLightPopup jumps to its end state while
        // it isn't active.
        if (activate)
            Node.Active = true;
        ShowAnimation();
        onShow?.Invoke();
        StartRoutine(TellWhenLaidOut());
    }

    void Hide()
    {
        HideAnimation();
        onHide?.Invoke();
        // Whoever was told may have shown it again.
        if (!deactivateWhileInvisible || visible)
            return;
        // With no hiding time, or under an inactive parent, the node is switched off at once.
        if (hidingTime > 0 && Node.ActiveInScene)
            deactivation = StartRoutine(DeactivateLater());
        else
            DeactivateMe();
    }

    IEnumerator TellWhenLaidOut()
    {
        yield return Wait.EndOfFrame;
        onShowLayoutCompleted?.Invoke();
    }

    IEnumerator DeactivateLater()
    {
        yield return Wait.Seconds(hidingTime);
        DeactivateMe();
    }
}
