namespace Tarvik.UI;

/// <summary>A bubble that is ready to use, and closes at the right moment.</summary>
public abstract class UIBubbleView : CanvasPart
{
    public UIInfoBubble? _bubble;

    /// <summary>Otherwise it is closed as a popup.</summary>
    public bool _closeBySetActive;

    public bool _closeOnClickOutside;

    /// <summary>It goes with what it points at.</summary>
    public bool _autoCloseOnRootDisabled = true;

    int openedFrame;
    bool closed;
    Node? anchor;
    bool hasAnchor;

    /// <summary>At once, also when it still shrinks away.</summary>
    public event Action? Closed;

    public void MarkOpened() => (openedFrame, closed, anchor, hasAnchor) = (Clock.Frame, false, null, false);

    public void TrackRoot(Node? root)
    {
        if (root.Exists())
            (anchor, hasAnchor) = (root, true);
    }

    public void SetDirection(InfoBubbleDirection direction) => _bubble.IfAlive()?.SetDirection(direction);

    public void Close(bool instantly = false)
    {
        if (closed)
            return;
        closed = true;
        _bubble.IfAlive()?.Close(instantly, Leave);
        Closed?.Invoke();

        void Leave()
        {
            // It may have been opened again while it shrank.
            if (!closed || !Alive)
                return;
            if (_closeBySetActive)
                Node.Active = false;
            else
                UIWrapper.ClosePopup(Node);
        }
    }

    protected override void OnTick()
    {
        // The press that opened it is none beside it.
        if (closed || openedFrame >= Clock.Frame)
            return;
        if (_autoCloseOnRootDisabled && hasAnchor && anchor is not { Alive: true, ActiveInScene: true })
            Close();
        else if (_closeOnClickOutside && Input.Primary is { Button.WentDown: true } press && !ShowsAt(press.Position))
            Close();
    }

    bool ShowsAt(Vector2 pixel) => Node.AllUnder<Graphic>().Exists(part => part.Active && part.Rect.Covers(pixel));

    protected override void OnCopied()
    {
        base.OnCopied();
        (Closed, anchor, hasAnchor) = (null, null, false);
    }
}
