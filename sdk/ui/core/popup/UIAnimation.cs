namespace Tarvik.UI;

/// <summary>How a screen comes and goes. It lies on the screen's own node; this one does nothing.</summary>
public class UIAnimation : Component
{
    const float Usual = 0.275f;

    public float duration = Usual;

    /// <summary>Showing and hiding each have a duration of their own.</summary>
    public bool isOverrideDuration;

    public float durationShow = Usual, durationHide = Usual;

    public float ShowSeconds => isOverrideDuration ? durationShow : duration;
    public float HideSeconds => isOverrideDuration ? durationHide : duration;

    public virtual void Init(UIBase parentUIBase)
    {
    }

    public virtual void Show(UIBase parentUIBase)
    {
    }

    public virtual void Hide(UIBase parentUIBase)
    {
    }
}
