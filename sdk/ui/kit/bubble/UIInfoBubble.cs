/*
 * Shows the container whose side matches _direction, moves its content to a target and pushes it
 * back onto the screen. Apply picks that container, and Content, BoxContent, Root and
 * GetActiveAttach read from it, so they give null until SetDirection, SetPosition or Open has run
 * it. Open and Close leave switching the node to the behaviour, if there is one, and Open also
 * starts the life timer and the clamping as routines.
 */
using System.Collections;

namespace Tarvik.UI;

/// <summary>A speech bubble that opens above or below what it speaks of, and stays on the screen.</summary>
public sealed class UIInfoBubble : CanvasPart
{
    /// <summary>One for each direction.</summary>
    public List<BubbleDirectionContainer> _containers = [];

    public InfoBubbleDirection _direction = InfoBubbleDirection.Down;

    /// <summary>Above 0, it closes by itself.</summary>
    public float _lifeTime = -1;

    /// <summary>By how much further the tail is kept from the edge of the screen.</summary>
    public float _rootPadding = 35;

    public UIInfoBubbleBehaviour? _behaviour;

    /// <summary>Where each rectangle was laid out: pushes from the edge never add up.</summary>
    readonly Dictionary<CanvasRect, Vector2> _originalPos = [];

    BubbleDirectionContainer? _active;
    Routine? closing;

    public CanvasRect? Content => _active?.content;
    public CanvasRect? BoxContent => _active?.boxContent;
    public CanvasRect? Root => _active?.root;

    public UIInfoBubbleBehaviour? Behaviour
    {
        get
        {
            // Set at each read, because the behaviour reaches the node and its content only
            // through its owner.
            _behaviour?.SetOwner(this);
            return _behaviour;
        }
    }

    public void SetDirection(InfoBubbleDirection direction)
    {
        _direction = direction;
        Apply();
    }

    public void SetPosition(Node? target)
    {
        Apply();
        if (Content.Exists() && target.Exists())
            Content.Node.WorldPlace = target.WorldPlace;
    }

    public T? GetActiveAttach<T>() where T : DirectionAttach => _active?.attach as T;

    public void Open()
    {
        // A direction or position set earlier has already picked a container.
        if (_active == null)
            Apply();
        if (Behaviour is { } behaviour)
            behaviour.SetActive(true, false, null);
        else
            Node.Active = true;
        // A timer left from an earlier opening would close this one too soon.
        closing?.Stop();
        if (_lifeTime > 0)
            closing = StartRoutine(AutoClose());
        StartRoutine(StayOnScreen());
    }

    public void Close(bool instantly = false, Action? onClosed = null)
    {
        if (Behaviour is { } behaviour)
        {
            behaviour.SetActive(false, instantly, onClosed);
            return;
        }
        Node.Active = false;
        onClosed?.Invoke();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Behaviour?.Kill();
        closing?.Stop();
        closing = null;
    }

    protected override void OnCopied()
    {
        base.OnCopied();
        (_active, closing) = (null, null);
    }

    void Apply()
    {
        // Stays null when no container with live content has the direction; if several have it,
        // the last one wins.
        _active = null;
        foreach (var container in _containers)
        {
            if (!container.content.Exists())
                continue;
            bool wanted = container.direction == _direction;
            container.content.Node.Active = wanted;
            if (wanted)
            {
                _active = container;
                container.attach?.OnShow();
            }
            else
            {
                container.attach?.OnHide();
            }
        }
    }

    IEnumerator AutoClose()
    {
        yield return Wait.Seconds(_lifeTime);
        // Cleared before closing: switching the node off runs OnDisabled, which would otherwise
        // stop this routine from within itself.
        closing = null;
        Close();
    }

    /// <summary>Once its box has the size of its text.</summary>
    IEnumerator StayOnScreen()
    {
        yield return null;
        yield return null;
        if (!BoxContent.Exists())
            yield break;
        ClampInside(BoxContent, 0);
        ClampInside(Root, _rootPadding);
    }

    void ClampInside(CanvasRect? rect, float padding)
    {
        if (!rect.Exists())
            return;
        if (!_originalPos.TryAdd(rect, rect.Position))
            rect.Position = _originalPos[rect];
        var shift = rect.GetClampDeltaAnchorPosition(useScale: false);
        // Padding counts only along an axis that needed a push: 10 beyond the right edge gives a
        // shift of -10, and with a padding of 35 a move of -45, while a shift of 0 has sign 0 and
        // adds nothing.
        rect.Position += shift + padding * new Vector2(MathF.Sign(shift.X), MathF.Sign(shift.Y));
    }
}
