namespace Tarvik.UI;

public struct SpriteStateConfig
{
    public Sprite? sprite;
    public bool flipX, flipY;
}

/// <summary>For a picture that can be mirrored and switched off.</summary>
public sealed class SpriteRendererStateHandler : StateHandler
{
    /// <summary>Unless it is set, the one on the same node.</summary>
    public Picture? _image;

    public List<SpriteStateConfig>? _configs;
    public List<Colour>? _colors;

    public override void SetState(int status)
    {
        if ((_image.IfAlive() ?? Node.Get<Picture>()) is { } image)
            Show(image, status);
        ApplyForChildren(status);
    }

    void Show(Picture image, int status)
    {
        if (Has(_configs, status))
        {
            var config = _configs![status];
            image.Sprite = config.sprite;
            var size = Vector2.Abs(image.Rect.Scale);
            image.Rect.Scale = size * new Vector2(config.flipX ? -1 : 1, config.flipY ? -1 : 1);
            image.Enabled = true;
        }
        if (Has(_colors, status))
            image.Colour = _colors![status];
    }
}
