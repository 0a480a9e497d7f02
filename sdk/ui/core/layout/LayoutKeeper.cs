namespace Tarvik.UI;

/// <summary>Has its element laid out anew when it comes or goes, and whenever what it arranges has changed.</summary>
public abstract class LayoutKeeper : CanvasPart, ILayoutController
{
    int arrangedFor;

    public abstract void SetLayoutHorizontal();
    public abstract void SetLayoutVertical();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Layouts.Mark(Rect);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Layouts.Mark(Rect);
    }

    protected override void OnLateTick()
    {
        int state = State();
        if (state != arrangedFor)
            Layouts.Mark(Rect);
        arrangedFor = state;
    }

    /// <summary>A hash of all that the layout depends on.</summary>
    protected abstract int State();
}
