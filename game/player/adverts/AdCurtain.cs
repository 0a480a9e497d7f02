/*
 * Covers the screen around a full-screen advert. Install puts Show and Off into the hooks of Ads;
 * Show builds one curtain and keeps it in current, and OnTick then drives everything from the age
 * t: fade in, start the advert at HoldS, hide the cat, fade out. Off only begins the fade-out, and
 * the tick that ends it clears current and destroys the layer.
 */
using static Velmora.UIKit.PanelKit;

namespace Velmora.Player;

/// <summary>
/// What the player sees before a full-screen advert: the screen darkens and the cat pops up. It stays dark until the advert ends.
/// </summary>
public sealed class AdCurtain : Component
{
    public const int SortOrder = 30500;
    public const float HoldS = 1.5f, GiveUpS = 90;

    const float VeilA = 0.82f, FadeS = 0.3f, PopDelay = 0.12f, PopS = 0.5f, CatGoneS = 2.5f;

    static readonly string[] Pictures = [CatPictures.Sitting, CatPictures.Hugging];
    static Node? parentFor;
    static AdCurtain? current;

    UiLayer layer = null!;
    Picture veil = null!, cat = null!;

    /// <summary>None once the advert has been started.</summary>
    Action? start;

    /// <summary>
    /// Seconds since the curtain came up, and since it began to leave; a negative offT means that
    /// it isn't leaving.
    /// </summary>
    float t, offT = -1;

    static AdCurtain() => App.Stopped += () => (parentFor, current) = (null, null);

    public static void Install(Node parent) => (parentFor, Ads.Curtain, Ads.CurtainOff) = (parent, Show, Off);

    /// <summary>Behind a curtain that is up already, the advert starts at once.</summary>
    public static void Show(Action startAd)
    {
        if (current.Exists())
        {
            startAd();
            return;
        }
        var layer = new UiLayer("Ad curtain", SortOrder, parentFor.IfAlive());
        var veil = Veil(layer, UiKit.Rgba(12, 8, 4, 0));
        float width = MathF.Min(0.62f * layer.W, 270);
        var cat =
            Sign("cat", layer.stage, UiKit.Load(Pictures[Chance.Below(Pictures.Length)]), 0, 0, width, width, Colour.White.WithAlpha(0));
        current = layer.root.Add(new AdCurtain { layer = layer, veil = veil, cat = cat, start = startAd });
    }

    public static void Off()
    {
        // A second call must not set a running fade back to its beginning.
        if (current is { offT: < 0 })
            current.offT = 0;
    }

    protected override void OnTick()
    {
        // One long frame counts for at most 0.1 s, so the animation doesn't jump.
        float dt = MathF.Min(Clock.UnscaledDelta, 0.1f);
        t += dt;
        if (t >= HoldS && start is { } startAd)
        {
            // Cleared before the call: a loss of focus while the advert opens then hides the cat,
            // and no later tick starts it again.
            start = null;
            startAd();
        }
        if (t > HoldS + CatGoneS)
            CatGoes();
        if (t > HoldS + GiveUpS)
            Off();

        offT = offT < 0 ? offT : offT + dt;
        float shown = Maths.Smooth(t / FadeS) * (1 - Maths.Smooth(offT / FadeS));
        Fade(veil, UiKit.DarkAlpha(VeilA) * shown);
        // The cat has its own fade-in below, so it follows the veil only on the way out.
        MoveCat(offT < 0 ? 1 : shown);
        if (offT < FadeS)
            return;
        current = null;
        layer.Destroy();
    }

    protected override void OnPause(bool paused) => OnFocus(!paused);

    protected override void OnFocus(bool focused)
    {
        if (!focused)
            CatGoes();
    }

    /// <summary>It must not be there when the player comes back from the advert.</summary>
    void CatGoes() => cat.Node.Active &= start != null;

    void MoveCat(float shown)
    {
        // The pop runs from 0.12 s to 0.62 s, so at 0.37 s popped is 0.5; the idle sway begins
        // only after it.
        float popped = Maths.Clamp01((t - PopDelay) / PopS), idle = MathF.Max(0, t - PopDelay - PopS);
        cat.Rect.Scale = new Vector2((0.7f + 0.3f * BackOut(popped, overshoot: 1.4f)) * (1 + 0.018f * MathF.Sin(2.6f * idle)));
        cat.Rect.Position = new Vector2(layer.W / 2, -0.46f * layer.H - 24 * (1 - Maths.Smooth(popped)) + 4 * MathF.Sin(1.9f * idle));
        cat.Rect.Rotation = 1.4f * MathF.Sin(1.3f * idle);
        Fade(cat, Maths.Smooth(2.2f * popped) * shown);
    }
}
