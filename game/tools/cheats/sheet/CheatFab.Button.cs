/*
 * Handles the floating button's presses, its resting place and what it shows. A press that stays
 * within `DragThreshold` opens the sheet on release; a longer one moves the button, and the
 * release saves a side and a relative height. `PlaceFab` turns those two into a position, so the
 * button finds its place again in a panel of another size. `pressing` keeps the regular placing
 * and fading from interfering with a finger that is down.
 */
namespace Velmora.Tools;

// The round button: a tap opens the sheet, a drag moves it, and it comes to rest at the nearer side.
public sealed partial class CheatFab
{
    const string PrefFabRight = "velmora.cheat.fab_right", PrefFabY = "velmora.cheat.fab_y";
    const float FabSize = 64, FabMargin = 16, FabIdleOpacity = 0.25f, DragThreshold = 14, GlideSeconds = 0.2f;

    Block fab = null!;
    Label fabCount = null!;
    OpacityGroup fabGlow = null!;
    Slide fabSlide = null!;
    /// <summary>
    /// `fabAt` is the button's top left corner with y growing downwards; the rect's own `Position`
    /// has y the other way round.
    /// </summary>
    Vector2 pressPos, fabStart, fabAt, placedFor;
    Rect appliedSafeArea;
    bool pressing, dragging, fabRight = true;
    float fabYRatio = 0.35f;
    int fabCountShown;

    /// <summary>How strongly the button shows at rest.</summary>
    public static float FabRest => GfxTune.Measuring ? 1 : CheatView.UiHidden ? 0 : FabIdleOpacity;

    /// <summary>What no notch covers, in panel units.</summary>
    Rect SafePanelRect => panel!.ToPanel(BenchWorld.SafeArea);

    /// <summary>Whether a press at this screen point is for the cheats and not for the game.</summary>
    public bool Claims(Vector2 screenPoint) =>
        open || (shown && (fab.rect.Covers(screenPoint) || (pinBar.Shown && pinBar.rect.Covers(screenPoint))));

    /// <summary>
    /// The saved side and height are read here, but the button is not placed yet and starts hidden.
    /// </summary>
    void BuildFab()
    {
        (fabRight, fabYRatio) = (Preferences.GetInt(PrefFabRight, 1) == 1, Preferences.GetFloat(PrefFabY, 0.35f));
        fab = new Block("cheat-fab") { down = OnFabDown, move = OnFabMove, up = OnFabUp, Shown = false };
        CheatUiKit.Fill(fab, Slate, FabSize / 2);
        CheatUiKit.Border(fab, 2, White.WithAlpha(0.55f), FabSize / 2);
        fabCount = CheatUiKit.Letters("count", 28, CheatUiKit.Gold, bold: true, TextAnchor.MiddleCentre);
        CheatUiKit.Within(fab, fabCount, 0);
        fabGlow = fab.rect.Node.Add(new OpacityGroup { Opacity = FabRest });
        fabSlide = fab.rect.Node.Add<Slide>();
        panel!.Add(fab);
    }

    void PlaceFab(bool animate)
    {
        // A button under the finger is not moved away from it.
        if (pressing)
            return;
        (appliedSafeArea, placedFor) = (BenchWorld.SafeArea, panel!.Size);
        var safe = SafePanelRect;
        // A ratio of 0 is the top margin and 1 the bottom one. In a safe area from 40 to 840, top
        // is 56 and bottom 760, so 0.35 gives 56 + 0.35 * 704 = 302.4.
        float top = safe.Y + FabMargin, bottom = safe.YMax - FabSize - FabMargin;
        fabAt = new Vector2(
            fabRight ? safe.XMax - FabSize - FabMargin : safe.X + FabMargin, float.Lerp(top, bottom, Maths.Clamp01(fabYRatio)));
        // `UiKit.Place` is used to work out the target in the rect's own terms. The old position
        // is then put back, so that the glide starts from where the button was.
        var from = fab.rect.Position;
        UiKit.Place(fab.rect, fabAt.X, fabAt.Y, FabSize, FabSize);
        var to = fab.rect.Position;
        fab.rect.Position = from;
        fabSlide.To(to, animate ? GlideSeconds : 0);
        PlacePinBar(fabAt);
    }

    void OnFabDown(Vector2 at) => (pressing, dragging, pressPos, fabStart, fabGlow.Opacity) = (true, false, at, fabAt, 0.8f);

    void OnFabMove(Vector2 at)
    {
        var off = at - pressPos;
        // Once a drag has begun it stays one, even if the finger comes back to where it started.
        if (!dragging && off.Length() < DragThreshold)
            return;
        dragging = true;
        fabAt = fabStart + off;
        // The sign of y is turned for the rect, and zero seconds make the button follow the finger
        // without a glide.
        fabSlide.To(new Vector2(fabAt.X, -fabAt.Y), 0);
    }

    void OnFabUp(Vector2 at)
    {
        // Kept before the flags are cleared. `pressing` must be false by the end, or `PlaceFab`
        // would return without moving the button to its side.
        bool dragged = dragging;
        (pressing, dragging, fabGlow.Opacity) = (false, false, FabRest);
        if (!dragged)
        {
            Show();
            return;
        }
        var safe = SafePanelRect;
        float span = safe.Height - FabSize;
        // The button's centre decides the side, not the finger.
        fabRight = fabAt.X + FabSize / 2 > safe.Centre.X;
        // The check avoids a division by zero when the safe area is just as high as the button.
        fabYRatio = span == 0 ? 0 : Maths.Clamp01((fabAt.Y - safe.Y) / span);
        Preferences.Set(PrefFabRight, fabRight ? 1 : 0);
        Preferences.Set(PrefFabY, fabYRatio);
        Preferences.Flush();
        PlaceFab(animate: true);
    }

    /// <summary>The seconds that a measurement still takes.</summary>
    void DrawCountdown()
    {
        // Rounds up, so 2.1 seconds left show as 3 and the number goes only when the time is over.
        int left = GfxTune.Measuring ? (int)MathF.Ceiling(GfxTune.Left) : 0;
        if (left == fabCountShown)
            return;
        fabCountShown = left;
        fabCount.Text = left > 0 ? $"{left}" : "";
    }

    void FadeButton()
    {
        // The safe area can change while the game runs, as when the device is turned; the button
        // then jumps to its new place.
        if (BenchWorld.SafeArea != appliedSafeArea)
            PlaceFab(animate: false);
        if (!pressing)
            fabGlow.Opacity = FabRest;
    }
}
