namespace Velmora.UIKit;

/// <summary>Lets a button that is a single picture go down under the finger.</summary>
public sealed class Sinking : Component
{
    const float Travel = 2.5f, LeastSeconds = 0.08f;

    CanvasRect rect = null!;
    UiInput.Target target = null!;
    float held;

    /// <summary>Makes a picture a button. Its face, which takes the tap, lies <paramref name="margin"/> inside it.</summary>
    public static UiInput.Target Add(UiLayer layer, CanvasPart picture, float margin, Action click, int sub)
    {
        // The face is no child of the picture, so that it stays where the finger found it.
        CanvasRect at = picture.Rect, face = UiKit.NewRect(at.Node.Name + " face", at.Parent);
        UiKit.Place(face, at.Position.X + margin, margin - at.Position.Y, at.Size.X - 2 * margin, at.Size.Y - 2 * margin);
        return With(at, UiInput.Add(layer, face, click, sub: sub));
    }

    /// <summary>Lets a picture go down while a target that is there already is pressed.</summary>
    public static UiInput.Target With(CanvasPart picture, UiInput.Target target)
    {
        var sinking = picture.Node.Add(new Sinking { rect = picture.Rect, target = target, Enabled = false });
        target.down += _ => sinking.Enabled = true;
        return target;
    }

    protected override void OnEnabled()
    {
        held = 0;
        rect.Position -= new Vector2(0, Travel);
    }

    protected override void OnDisabled() => rect.Position += new Vector2(0, Travel);

    protected override void OnTick()
    {
        held += Clock.UnscaledDelta;
        Enabled = held < LeastSeconds || UiInput.pressed == target;
    }
}
