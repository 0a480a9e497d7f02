/*
 * Opens a text bubble at a target, which either Open or a later SetUp can give; SetUp has to
 * follow Open, whose MarkOpened forgets the tracked target.
 */
namespace Tarvik.UI;

/// <summary>A bubble with a text.</summary>
public sealed class UIQuickBubbleMessage : UIBubbleView
{
    public UIQuickBubbleMessage() => _closeOnClickOutside = true;

    public void Open(Node? target = null)
    {
        Node.Active = true;
        MarkOpened();
        RebuildLayout();
        _bubble.IfAlive()?.Open();
        if (!target.Exists())
            return;
        TrackRoot(target);
        _bubble.IfAlive()?.SetPosition(target);
    }

    public void SetUp(string text, Node? target)
    {
        TrackRoot(target);
        // Even without a target this picks the active container, which the next line needs to find
        // the text.
        _bubble.IfAlive()?.SetPosition(target);
        _bubble.IfAlive()?.GetActiveAttach<QuickMessageDirectionAttach>()?.SetText(text);
    }

    /// <summary>The box fits the new text at once.</summary>
    public void RebuildLayout()
    {
        if (_bubble.IfAlive()?.GetActiveAttach<QuickMessageDirectionAttach>()?.text is not { Alive: true, Node.ActiveInScene: true } text)
            return;
        // Goes from the text up to this element, so that inner sizes are settled before outer
        // ones.
        for (var at = text.Rect; at != null; at = at == Rect ? null : at.Parent)
            Layouts.Rebuild(at);
    }
}
