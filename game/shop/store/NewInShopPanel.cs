/*
 * Shows a note over the game that counts what has newly opened in the shop, and hands its caller
 * one yes or no. Open stores the callback and calls Build; from then on Tick has to run each
 * frame, as it moves the pieces and also finishes the closing. A button calls Leave, which records
 * the answer and starts awayT; Tick fades the note out and calls Close, which destroys the layer
 * and invokes the callback. Build runs again when the room changes, so the clocks openT and awayT
 * are kept outside it.
 */
using static Velmora.UIKit.PanelKit;

namespace Velmora.Shop;

/// <summary>
/// The note of what is new in the shop: a parcel pops out of a sunburst. Its answer says whether the player wants to go there.
/// </summary>
public sealed class NewInShopPanel(BenchGame game)
{
    public const int Order = 53;

    const float GlowA = 0.4f, RibbonUnit = 0.3857143f;

    /// <summary>On a wider stage the stars and the cross keep as near to the parcel.</summary>
    const float WidestNote = 475;

    /// <summary>Its buttons answer only once they have stood in full view for a moment.</summary>
    const float Readable = 0.9f;

    static readonly Colour Gold = Colour.Hex(0xF2C14A), Burst = Colour.Hex(0xF6C63A);

    readonly List<(CanvasRect Rect, float Phase)> sparks = [];
    UiLayer? layer;
    Picture veil = null!, glow = null!;
    CanvasRect root = null!, sun = null!, box = null!, ribbon = null!, lower = null!, primary = null!;
    /// <summary>
    /// Resting places, read once Build has laid the pieces out. Arrive adds its offsets to these
    /// and not to the current position, so nothing drifts.
    /// </summary>
    Vector2 boxAt, lowerAt;
    Vector4 room;
    Action<bool>? done;
    /// <summary>
    /// Seconds since opening, and since leaving began; awayT is -1 until a button has been
    /// answered.
    /// </summary>
    float openT, awayT = -1;
    int count;
    bool toShop, boxPopped;

    public bool IsOpen => layer != null;
    public bool Leaving => awayT >= 0;
    public Vector2? CloseCentre => CentreOf(layer, Child(root, "x"));

    /// <param name="done">Hears, once, whether to open the shop.</param>
    public void Open(int jobsDone, List<Cosmetics.Opening>? openings, Action<bool>? done)
    {
        // Null and an empty list both fail the pattern and are answered with false at once. So is
        // a call while the note stands, which leaves the first caller's callback in place.
        if (IsOpen || openings is not [_, ..])
        {
            done?.Invoke(false);
            return;
        }
        (this.done, count, toShop, boxPopped, openT) = (done, openings.Count, false, false, 0);
        GameAudio.PanelOpen();
        GameAudio.Play("unbox");
        Build();
        // Whoever still clicks the bill away hasn't read this.
        UiInput.Settle(layer!, byItself: true);
        Tick(0);
    }

    public void Close()
    {
        if (layer == null)
            return;
        Dissolve.Begin();
        layer.Destroy();
        // The state is cleared before the callback runs, so that it finds IsOpen false and may
        // open the note again.
        var answer = done;
        (layer, done, awayT) = (null, null, -1);
        answer?.Invoke(toShop);
    }

    public void Tick(float dt)
    {
        if (layer == null)
            return;
        if (PanelKit.Room(layer) != room)
            Build();
        openT += dt;
        Arrive();

        float come = Maths.Clamp01(UiKit.EaseOutCss(4 * openT)), dark = UiKit.DarkAlpha(0.8f) * come;
        // The clock advances inside this expression, and only once Leave has set it to 0; the fade
        // then lasts 0.22 s.
        float away = awayT < 0 ? 0 : Maths.Clamp01((awayT += dt) / 0.22f);
        // It stays dark until something else is there: the shop's book, or the next day.
        Fade(veil, dark);
        root.Node.GetOrAdd<OpacityGroup>().Opacity = come * (1 - away);
        // Comes after Arrive, which writes the parcel's scale every frame and would undo the
        // shrinking.
        if (awayT >= 0)
            box.Scale = new Vector2(1 - 0.1f * Maths.Clamp01(UiKit.EaseInCss(away)));
        if (away >= 1)
            Close();
    }

    /// <summary>
    /// The parts overlap: sun 0 to 0.5 s, parcel 0.08 to 0.53, ribbon 0.3 to 0.65, lower part 0.5
    /// to 0.8, and the button's pulse from 1.1.
    /// </summary>
    void Arrive()
    {
        float risen = UiKit.EaseOutCss(Maths.Clamp01(2 * openT));
        (sun.Scale, sun.Rotation) = (new Vector2(risen), -6 * openT);
        Fade(glow, GlowA * risen);

        float popped = (openT - 0.08f) / 0.45f;
        if (popped > 0 && !boxPopped)
            GameAudio.Play("pop");
        boxPopped = popped > 0;
        box.Scale = new Vector2(popped > 0 ? BackOut(popped) : 0);
        // The bobbing starts at 0.53 s, just when the pop ends (0.08 + 0.45), so its sine begins
        // at 0 and the parcel doesn't jump.
        box.Position = boxAt + new Vector2(0, popped >= 1 ? 5 * MathF.Sin(2.2f * (openT - 0.53f)) : 0);

        float unrolled = (openT - 0.3f) / 0.35f, across = unrolled > 0 ? BackOut(unrolled) : 0;
        // The height is full once the width has reached about 0.91 and is capped at 1, so an
        // overshoot shows in the width alone.
        ribbon.Scale = new Vector2(across, MathF.Min(1, 1.1f * across));
        ribbon.Node.GetOrAdd<OpacityGroup>().Opacity = Maths.Clamp01(2 * unrolled);

        float shown = UiKit.EaseOutCss(Maths.Clamp01((openT - 0.5f) / 0.3f));
        lower.Node.GetOrAdd<OpacityGroup>().Opacity = shown;
        lower.Position = lowerAt - new Vector2(0, 18 * (1 - shown));
        primary.Scale = new Vector2(1 + 0.03f * MathF.Sin(3.2f * MathF.Max(0, openT - 1.1f)));
        foreach (var (spark, phase) in sparks)
            spark.Scale = new Vector2(Maths.Clamp01((openT - 0.4f) / 0.3f) * (0.75f + 0.25f * MathF.Sin(2.3f * phase + 3 * openT)));
    }

    void Leave(bool shop)
    {
        // The first answer stands: further taps are ignored while the note fades.
        if (awayT >= 0 || openT < Readable)
            return;
        GameAudio.PanelClose();
        (toShop, awayT) = (shop, 0);
    }

    void Build()
    {
        layer?.Destroy();
        sparks.Clear();
        layer = new UiLayer("New in the shop", Order, game.Node);
        room = PanelKit.Room(layer);
        float w = layer.W, h = layer.H, tall = h - SafeTop - SafeBottom;
        veil = Veil(layer, UiKit.Rgba(16, 9, 3, 0));
        root = Box("note", layer.stage, 0, 0, w, h);

        var parcel = UiKit.Load("NewIn/box") ?? UiKit.Load(CatPictures.WithLetter);
        float aspect = parcel == null ? 0.89729226f : parcel.Size.Y / parcel.Size.X;
        // The smallest of three widths: the stage less 40, 380, or what keeps the height within
        // tall - 334. With w 400, tall 700 and the fallback aspect these are 360, 380 and 408, so
        // the parcel is 360 wide and 323 high.
        float bw = MathF.Min(MathF.Min(w - 40, 380), (tall - 334) / aspect), bh = aspect * bw;
        float top = SafeTop + MathF.Max(70, (tall - (bh + 204)) / 2), boxTop = top + 74, cx = w / 2, cy = boxTop + bh / 2;
        float reach = 1.25f * MathF.Max(w, h);
        sun = Sign("sun", root, PanelSprites.SoftSun, cx, cy, reach, reach, new Colour(1, 0.92f, 0.74f, 0.42f)).Rect;
        glow = Sign("glow", root, UiKit.Load("Panels/glow"), cx, cy, 1.15f * bw, 1.05f * bh, new Colour(1, 0.86f, 0.55f, 0));
        glow.KeepAspect = false;
        // A stage 675 wide gives left 100 and right 575, a centred strip of 475; up to 475 the
        // strip is the whole stage.
        float left = MathF.Max(0, (w - WidestNote) / 2), right = w - left;
        Star(left + 42, boxTop + 36, 18, Gold, 0);
        Star(right - 46, boxTop + 48, 13, Colour.White, 1.3f);
        Star(left + 40, boxTop + bh - 2, 14, Gold, 2.1f);
        Star(right - 40, boxTop + bh - 2, 14, Gold, 0.7f);
        box = Sign("box", root, parcel, cx, cy, bw, bh).Rect;
        boxAt = box.Position;

        BuildRibbon(w, top);
        BuildLower(w, boxTop + bh + 20);
        CloseButton(layer, root, right - 70, left > 0 ? top - 62 : SafeTop + 16, () => Leave(shop: false), side: 58);
    }

    void BuildRibbon(float w, float top)
    {
        Dash(root, w / 2 - 15, top - 34, 30, 0.2f);
        Dash(root, w / 2, top - 40, 0, 0.9f);
        Dash(root, w / 2 + 15, top - 34, -30, 1.6f);

        string words = Lang.T("NewIn/New_In_The_Shop", "New in the shop!");
        float wanted = TextKit.Width(words, 35 * UiKit.Adjust) + 90, width = wanted < 240 ? 240 : MathF.Min(wanted, w - 90);
        float tail = PanelSprites.BandLeft * RibbonUnit;
        ribbon = Centred("ribbon", root, w / 2, top + 31, width, 62);
        Plate("banner", ribbon, "Panels/banner", -tail, -10 * RibbonUnit, width + 2 * tail, PanelSprites.BannerHeight * RibbonUnit)
            .BorderDensity = 1 / RibbonUnit;
        var title = Line("title", ribbon, words, 35, Colour.White, new Rect(14, -2, width - 28, 54), least: 16);
        UiKit.TextShadow(title, Colour.Hex(0xA93C18), 0, 2);
    }

    void BuildLower(float w, float y)
    {
        lower = Box("lower", root, 0, y, w, 112);
        lowerAt = lower.Position;
        string words = count == 1
            ? Lang.T("NewIn/One_New_Item", "1 new item in the shop!")
            : Lang.T("NewIn/New_Items", "{[p0]} new items in the shop!", count);
        UiKit.TextShadow(Line("count", lower, words, 23, Colour.White, new Rect(12, 0, w - 24, 30)), Colour.Black.WithAlpha(0.5f), 0, 2);

        float width = MathF.Min(w - 90, 300), left = (w - width) / 2;
        // The plate reaches 8 past the button's face on the left and right, and Button is given
        // the same 8. The pivot goes to the middle so that the pulse in Arrive swells evenly.
        primary = Pivoted(Plate("btn shop", lower, "Shop/btn_buy", left - 8, 38, width + 16, 74), new Vector2(0.5f));
        Caption(primary, Lang.T("NewIn/Shop_Now", "Shop now"), 27, GreenLip, new Rect(18, 5, width - 20, 58));
        Button(layer!, primary, 8, () => Leave(shop: true), sub: 2);
        Dash(lower, left - 22, 60, 60, 0.4f);
        Dash(lower, left - 26, 80, 90, 1.1f);
        Dash(lower, left + width + 22, 60, -60, 1.8f);
        Dash(lower, left + width + 26, 80, -90, 2.5f);
    }

    void Star(float cx, float cy, float size, Colour colour, float phase) =>
        sparks.Add((Sign("star", root, PanelSprites.StarSprite, cx, cy, size, size, colour).Rect, phase));

    void Dash(CanvasRect parent, float cx, float cy, float degrees, float phase)
    {
        var dash = UiKit.PlaceCentre(UiKit.Rect("burst", parent, Burst, 0, 0, 0, 0, UiKit.Round(4)), cx, cy, 7, 20);
        dash.Rotation = degrees;
        sparks.Add((dash, phase));
    }
}
