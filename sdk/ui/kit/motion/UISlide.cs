namespace Tarvik.UI;

/// <summary>Slides a panel to its place and away again. Of two slides the later one counts.</summary>
public class UISlide : CanvasPart
{
    public Vector2 _hideOffset;
    public float _showDuration = 0.5f, _hideDuration = 0.5f;
    public MotionEase _openEase = MotionEase.OutBack, _closeEase = MotionEase.InBack;

    /// <summary>It was laid out where it is shown. Otherwise its place is taken at the first slide.</summary>
    public bool _initShowPositionOnAwake = true;

    Vector2? showPosition;
    TweenHandle slide;

    Vector2 ShowPosition => showPosition ??= Rect.Position;
    Vector2 HidePosition => ShowPosition + _hideOffset;

    public void InitPosition() => _ = ShowPosition;

    public virtual void Open()
    {
        Node.Active = true;
        slide.Cancel();
        slide = Rect.MoveAnchoredPosition(HidePosition, ShowPosition, _showDuration, _openEase);
    }

    public virtual void Close(bool instantly = false, Action? onComplete = null)
    {
        slide.Cancel();
        if (!instantly)
        {
            slide = Rect.MoveAnchorPositionTo(HidePosition, _hideDuration, _closeEase, onComplete: Hide);
            return;
        }
        Rect.Position = HidePosition;
        Hide();

        void Hide()
        {
            Node.Active = false;
            onComplete?.Invoke();
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (_initShowPositionOnAwake)
            InitPosition();
    }
}
