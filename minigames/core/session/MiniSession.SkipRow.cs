/*
 * Draws the row of up to two raised buttons at the foot of the stage that give a skip for cash or
 * for an advert. DrawSkip settles the offer, gets from FitSkipLabels the texts and widths, and has
 * each button painted by DrawStone and DrawLabel. It also writes CashBox and AdBox, which the
 * press handling tests, so a click is judged by what was drawn last. The fade, shake, question and
 * held button are only read here; StepSkipRow and the press methods change them.
 */
namespace Velmora.MiniGames;

public sealed partial class MiniSession
{
    const float StoneHeight = 58.3f;
    const float StoneRadius = 14;
    const float StoneGap = 14;
    const float StoneSinks = 4;
    const float LabelSpacing = 0.46f;
    const float IconWidth = 34;
    /// <summary>
    /// From the icon's left edge to the word: the icon's 34 units and 10 of air.
    /// </summary>
    const float IconRoom = 44;
    const float Greyed = 0.8f;

    static readonly Stone CashStone = new("#5f871c", "#a8d655", "#8fc23a");
    static readonly Stone AdStone = new("#2d63a6", "#82c2ff", "#4f97e3");

    (int Price, string? Text) _priceLabel;

    /// <summary>The colours of a raised button.</summary>
    sealed class Stone(string lip, string top, string face)
    {
        public readonly Colour Lip = Css.C(lip);
        public readonly Gradient Face = new Gradient().Stop(0, top).Stop(0.6f, face).Stop(1, face);
    }

    /// <summary>What the two buttons show, at which size, and how wide that is. A word that doesn't fit is null.</summary>
    internal readonly record struct SkipLabels(
        FontSpec WordFont, FontSpec PriceFont, string? CashWord, string Price, float CashContent, string? AdWord, float AdContent);

    static float Padding(SkipOffer offer) => offer.Both ? 40 : 60;

    internal SkipLabels FitSkipLabels(MiniFonts fonts, SkipOffer offer, string word)
    {
        string price = PriceLabel();
        // What one button has for its content. On a stage 400 wide, two buttons get (400 - 24 -
        // 14) / 2 - 40 = 141 units each, a single one 376 - 60 = 316.
        float room = (offer.Both ? (StageW - 24 - StoneGap) / 2 : StageW - 24) - Padding(offer);
        float icon = offer.Ad && !offer.AdFree ? IconRoom : 0;
        // Both words shrink together, one size a turn, until each offered button fits. The loop
        // ends at size 12 for two buttons or 14 for one, where whatever is still too wide loses
        // its word instead.
        for (int size = 23; ; size--)
        {
            var wordFont = new FontSpec(FontFace.Hand, 400, size);
            var priceFont = offer.Both ? wordFont : new FontSpec(FontFace.Hand, 400, 23, Raw: true);
            float wordWidth = LabelWidth(fonts, word, wordFont);
            float priceWidth = LabelWidth(fonts, price, priceFont);
            float gap = offer.Both ? 8 : 10;
            var labels = new SkipLabels(wordFont, priceFont, word, price, wordWidth + gap + priceWidth, word, icon + wordWidth);

            bool cashFits = !offer.Cash || labels.CashContent <= room;
            bool adFits = !offer.Ad || labels.AdContent <= room;
            if (!(cashFits && adFits) && size > (offer.Both ? 12 : 14))
                continue;
            if (!cashFits)
                labels = labels with { CashWord = null, CashContent = priceWidth };
            // The advert's word may go only where the icon stays to mark the button. Without an
            // icon it is kept even if too wide, or the button would be blank.
            return adFits || icon == 0 ? labels : labels with { AdWord = null, AdContent = IconWidth };
        }
    }

    /// <summary>
    /// Must add the same spacing that DrawLabel draws with, or centring and fitting go wrong: 10
    /// spacings widen a text by 4.6 units.
    /// </summary>
    static float LabelWidth(MiniFonts fonts, string text, FontSpec font) =>
        fonts.Measure(text, font) + fonts.SpacingCount(text) * LabelSpacing;

    string PriceLabel()
    {
        int price = Price;
        // The text is formatted again only when the price has changed, as this runs in every drawn
        // frame. 1500 gives "· $1,500" in any locale.
        if (_priceLabel.Text == null || _priceLabel.Price != price)
            _priceLabel = (price, FormattableString.Invariant($"· ${price:N0}"));
        return _priceLabel.Text;
    }

    void DrawSkip(VCanvas ctx)
    {
        var offer = MiniGames.SkipNow;
        string word = L.T("Mini/Skip", "Skip");
        // The question stands alone, so that it has room.
        if (_askingT >= 0)
            (offer, word) = (offer with { Cash = false }, L.T("AccountPanel/Title_Sure", "Are you sure?"));
        // Emptied before the early return, so that a button which isn't drawn this time can't be
        // hit where it last stood.
        CashBox = AdBox = NoBox;
        if (!offer.Any || _skipFade <= 0.001f)
            return;

        var labels = FitSkipLabels(ctx.Fonts, offer, word);
        // Both buttons take the width of the wider content, which keeps the row symmetrical.
        float width = Padding(offer) + MathF.Max(offer.Cash ? labels.CashContent : 0, offer.Ad ? labels.AdContent : 0);
        // Each button moves this far from the middle. At a width of 150 that is 82 either way, so
        // the left edges lie 164 apart and 14 units stay between.
        float apart = offer.Both ? (width + StoneGap) / 2 : 0;
        float left = (StageW - width) / 2;
        // While fading out the row slides down by up to 10 units, and it rises again as it comes
        // back.
        float bottom = STAGE_H - SafeBottom - 16 + (1 - _skipFade) * 10;
        float top = bottom - 36 - StoneHeight;

        ctx.Save();
        ctx.GlobalAlpha = _skipFade;
        ctx.TextAlign = TextAlign.Left;
        if (offer.Cash)
        {
            CashBox = new Box(left - apart + Shake(CashButton), top, width, StoneHeight);
            DrawCashButton(ctx, labels);
        }
        if (offer.Ad)
        {
            AdBox = new Box(left + apart + Shake(AdButton), top, width, StoneHeight);
            DrawAdButton(ctx, labels, withIcon: !offer.AdFree);
        }
        // Each button sets its own grey; the notice below must not inherit the last one.
        ctx.Gray = 0;
        if (_adWait)
            DrawAdNotice(ctx, bottom);
        ctx.Restore();
    }

    /// <summary>Six units to the left, over to the right, and back.</summary>
    float Shake(int button)
    {
        if (_shakeT < 0 || _shakeOn != button)
            return 0;
        // The share of the 0.3 seconds that has passed: 0.075 s gives k = 0.25 and -6 units, 0.225
        // s gives 0.75 and +6.
        float k = _shakeT / ShakeFor;
        return 24 * (k < 0.25f ? -k : k < 0.75f ? k - 0.5f : 1 - k);
    }

    void DrawCashButton(VCanvas ctx, in SkipLabels labels)
    {
        // Grey is only a look: the button still takes clicks, and PayToSkip then refuses with a
        // shake and a message.
        ctx.Gray = MiniGames.Cash < Price ? Greyed : 0;
        var face = DrawStone(ctx, CashBox, _skipDown == CashButton, CashStone);
        float left = face.Centre.x - labels.CashContent / 2;
        // The price is set from the content's right end. With the word dropped, the content is
        // just the price, and this equals left.
        float priceLeft = left + labels.CashContent - LabelWidth(ctx.Fonts, labels.Price, labels.PriceFont);
        DrawLabel(ctx, labels.CashWord, labels.WordFont, left, face.y, CashStone);
        DrawLabel(ctx, labels.Price, labels.PriceFont, priceLeft, face.y, CashStone);
    }

    void DrawAdButton(VCanvas ctx, in SkipLabels labels, bool withIcon)
    {
        ctx.Gray = _adWait ? Greyed : 0;
        var face = DrawStone(ctx, AdBox, _skipDown == AdButton, AdStone);
        float left = face.Centre.x - labels.AdContent / 2;
        if (withIcon)
            DrawPlayIcon(ctx, left, face.Centre.y - 12);
        DrawLabel(ctx, labels.AdWord, labels.WordFont, left + (withIcon ? IconRoom : 0), face.y, AdStone);
    }

    void DrawAdNotice(VCanvas ctx, float rowBottom)
    {
        ctx.Font = new FontSpec(FontFace.Hand, 400, 16, Raw: true);
        ctx.FillStyle = Cream.WithAlpha(0.75f);
        ctx.TextAlign = TextAlign.Center;
        float baseline = rowBottom - 0.312f * MiniFonts.EffectiveSize(new FontSpec(FontFace.Hand, 400, 17));
        ctx.FillText(L.T("Mini/Opening_The_Ad", "Opening the ad…"), StageW / 2, baseline, HandStroke);
    }

    static void DrawPlayIcon(VCanvas ctx, float x, float y)
    {
        ctx.RoundRect(x, y + 2, IconWidth, 24, 6);
        ctx.FillPath(AdStone.Lip);
        ctx.RoundRect(x, y, IconWidth, 24, 6);
        ctx.FillPath(Css.C("#fff6e6"));
        ctx.BeginPath();
        ctx.MoveTo(x + 12, y + 6);
        ctx.LineTo(x + 12, y + 18);
        ctx.LineTo(x + 24, y + 12);
        ctx.FillPath(AdStone.Lip);
    }

    /// <summary>Draws a raised button and gives the box of its top, which sinks onto the lip while it is held.</summary>
    static Box DrawStone(VCanvas ctx, Box box, bool down, Stone stone)
    {
        // Only the drawn box sinks. The caller's box, which is the one tested for clicks, stays
        // put while the button is held.
        var (x, y, w, h) = box with { y = box.y + (down ? StoneSinks : 0) };
        ctx.Save();
        ctx.ShadowColor = Css.C("rgba(40,20,5,0.3)");
        ctx.ShadowBlur = (down ? 6 : 12) * ctx.ShadowScale;
        ctx.ShadowOnly = true;
        ctx.RoundRect(x, y + (down ? 4 : 10), w, h, StoneRadius);
        ctx.Fill();
        ctx.ShadowOnly = false;
        ctx.Restore();

        // The lip's lower edge doesn't move under a press: 6 units below a raised top, or 2 below
        // one that has sunk by 4.
        ctx.RoundRect(x, y + (down ? 2 : 6), w, h, StoneRadius);
        ctx.FillPath(stone.Lip);
        ctx.RoundRect(x, y, w, h, StoneRadius);
        ctx.FillPath(Css.C("#fff6e6"));
        ctx.RoundRect(x + 4, y + 4, w - 8, h - 8, StoneRadius - 4);
        ctx.FillPath(stone.Face.Along(0, y + 4, 0, y + h - 4));

        // The crayon starts at the button's corner, so that it shakes and sinks with it.
        ctx.Save();
        ctx.Translate(x, y);
        ctx.RoundRect(0, 0, w, h, StoneRadius);
        ctx.FillPath(Paint.Pat(Paint.Crayon, 160));
        ctx.Restore();

        ctx.FillStyle = Css.C("rgba(255,255,255,0.25)");
        ctx.FillRoundRectLessShifted(x + 4, y + 4, w - 8, h - 8, StoneRadius - 4, 3);
        return new Box(x, y, w, h);
    }

    static void DrawLabel(VCanvas ctx, string? text, FontSpec font, float x, float stoneTop, Stone stone)
    {
        // Measured from the top that DrawStone returned, so the text sinks with a held button.
        float baseline = stoneTop + 28.65f + BaselineDrop(font);
        ctx.Font = font;
        ctx.FillStyle = stone.Lip;
        // The dark copy, 2 units lower, has to come first, so that the white one covers it and
        // leaves only an edge.
        ctx.FillText(text, x, baseline + 2, HandStroke, LabelSpacing);
        ctx.FillStyle = Colour.White;
        ctx.FillText(text, x, baseline, HandStroke, LabelSpacing);
    }
}
