namespace Velmora.UIKit;

/// <summary>The last frame's picture, fading away over the new one: where much comes or goes at once, it does so softly.</summary>
public sealed class Dissolve : Component
{
    const float Seconds = 0.15f;

    /// <summary>The frame that builds what comes is a long one: with it, the fade isn't over yet.</summary>
    const float LongestStep = 1f / 30;

    /// <summary>Above the interface, under the puzzles.</summary>
    const int SortOrder = 29000;

    readonly RenderTarget last;
    readonly Picture picture;
    float left = 1;

    Dissolve(RenderTarget last, Picture picture) => (this.last, this.picture, picture.Texture) = (last, picture, last);

    /// <summary>To be called in the frame of the change. Where no frame is drawn, it does nothing.</summary>
    public static void Begin()
    {
        if (Display.TakeShown() is not { } last)
            return;
        // The picture holds what was left of that.
        Scene.First<Dissolve>()?.Node.DestroyNow();
        var canvas = Canvas.Create("Dissolve", SortOrder);
        canvas.OnlyForTheEye = true;
        canvas.Node.Add(new Dissolve(last, UiKit.Fill(UiKit.NewRect("last frame", canvas)).Node.Add<Picture>())).OnTick();
    }

    protected override void OnTick()
    {
        left -= MathF.Min(Clock.UnscaledDelta, LongestStep) / Seconds;
        // Colours blend as light, in which the old picture would long seem to stay and then jump away.
        picture.Colour = Colour.White.WithAlpha(left * left);
        if (left <= 0 || (last.Width, last.Height) != (Screen.Width, Screen.Height))
            Node.DestroyNow();
    }

    protected override void OnDestroyed() => last.Destroy();
}
