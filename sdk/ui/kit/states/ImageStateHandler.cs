/*
 * Looks up a picture's sprite, colour and material by the state's number, then passes the state on
 * to its group, even if there is no picture. Whatever is switched off or has no entry for the
 * state stays as the state before left it.
 */
namespace Tarvik.UI;

public sealed class ImageStateHandler : StateHandler
{
    /// <summary>Unless it is set, the one on the same node.</summary>
    public Picture? _image;

    public bool _changeSprite = true, _setNativeSize;
    public List<Sprite?>? _sprites;
    public bool _changeColor = true;
    public List<Colour>? _colors;
    public bool _changeMaterial;
    public List<Material?>? _materials;

    public override void SetState(int status)
    {
        if ((_image.IfAlive() ?? Node.Get<Picture>()) is { } image)
            Show(image, status);
        ApplyForChildren(status);
    }

    void Show(Picture image, int status)
    {
        if (_changeSprite && Has(_sprites, status))
        {
            // A null entry counts as an entry and takes the sprite away.
            image.Sprite = _sprites![status];
            if (_setNativeSize)
                image.UseOwnSize();
        }
        if (_changeColor && Has(_colors, status))
            image.Colour = _colors![status];
        if (_changeMaterial && Has(_materials, status))
            image.Material = _materials![status];
    }
}
