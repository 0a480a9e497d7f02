/*
 * Draws the progress plate and animates it. Set takes the tool's label and its share of work done,
 * and calls Build only when the label changes; Build clears the plate and lays out picture, track,
 * fill and figure from left to right. Tick then advances both the bar's glide and the plate's
 * fade, so neither moves on unless the owner keeps calling it.
 */
namespace Velmora.Bench;

/// <summary>The dark plate that shows how far the work with a tool has come: its picture, a bar and a percentage.</summary>
sealed class DockMeter(CanvasRect root, StylePen pen)
{
    public const float Width = 250, Height = 49;

    const float Inset = 15, BarHeight = 10, GlideSeconds = 0.2f, FadeSeconds = 0.15f;

    readonly OpacityGroup group = root.Node.Add(new OpacityGroup { Opacity = 0 });

    static readonly Colour Ink = Colour.Hex(0xF6EAD2);
    static readonly string[] Percent = [.. Enumerable.Range(0, 101).Select(percent => percent + "%")];
    static readonly string[] SlimTools = ["💨", "🥫", "🔫", "🪥", "🌀", "🧱"];

    Picture? fill;
    Label? figure;
    /// <summary>
    /// The bar glides between from and to, both shares from 0 to 1. It is at rest on to once glided
    /// reaches GlideSeconds, which is where it starts.
    /// </summary>
    float barWidth, from, to, glided = GlideSeconds;

    public CanvasRect Root => root;

    /// <summary>None while it is hidden.</summary>
    public string? Label { get; private set; }

    public float Shown => from + (to - from) * Maths.Clamp01(StyleKit.Ease(glided / GlideSeconds));

    public void Set(string? label, float share)
    {
        // Must be read before Label is overwritten. A plate that was hidden has a null Label, so
        // showing it again rebuilds it even for the same tool, and its bar grows from zero.
        bool rebuild = label != Label;
        if (Label == null)
            (from, to, glided) = (0, 0, GlideSeconds);
        Label = label;
        // The old picture and bar stay in place, so there is something to see while Tick fades the
        // plate out.
        if (label == null)
            return;
        if (rebuild)
            Build(label);

        share = float.IsNaN(share) ? 0 : Maths.Clamp01(share);
        // The right side is evaluated first, so a new glide starts from the length now on screen
        // and a change in mid-glide doesn't jump.
        if (MathF.Abs(share - to) > 0.0001f)
            (from, to, glided) = (Shown, share, 0);
        // The clamp above keeps the index within the 101 ready-made strings. The figure shows the
        // new share at once, while the bar glides to it.
        figure!.Text = Percent[Maths.RoundEven(100 * share)];
        Tick(0);
    }

    /// <summary>A fill that is shorter than it is high stays a dot, and fades in.</summary>
    public void Tick(float dt)
    {
        glided = MathF.Min(GlideSeconds, glided + dt);
        group.Opacity = Maths.MoveTowards(group.Opacity, Label != null ? 1 : 0, dt / FadeSeconds);
        // Stays active until the fade has reached zero, or the plate would vanish at once.
        root.Node.Active = Label != null || group.Opacity > 0;
        if (fill == null)
            return;
        float length = Shown * barWidth;
        fill.Rect.Size = new Vector2(MathF.Max(BarHeight, length), BarHeight);
        fill.Colour = fill.Colour.WithAlpha(Maths.Clamp01(length / BarHeight));
    }

    void Build(string label)
    {
        StyleKit.Clear(root);
        pen.Sliced(root, "meter", 0, 0, Width, Height);
        float left = Inset + PutIcon(label) + 8, top = (Height - BarHeight) / 2 - 0.5f;
        float figureWidth = MathF.Max(36, StyleKit.Width("100%", 15));
        // The bar gets what the picture and the figure leave: with a picture 34 wide and a figure
        // 36 wide, 250 - 15 - 57 - 8 - 36 = 134.
        barWidth = Width - Inset - left - 8 - figureWidth;
        var track = pen.Sliced(root, "meter_bar", left, top, barWidth, BarHeight);
        track.Colour = track.Colour.WithAlpha(0.35f);
        fill = pen.Sliced(root, "meter_fill", left, top, barWidth, BarHeight);
        figure = StyleKit.Txt(
            root, "", 15, Ink, TextAnchor.MiddleRight, Width - Inset - figureWidth, Height / 2 - 13.5f, figureWidth, 26, true);
        UiKit.Stroke(figure, Ink, 0.25f);
    }

    /// <returns>The width that it takes.</returns>
    float PutIcon(string label)
    {
        if (SkinIcons.Of(label) is { } skin)
        {
            UiKit.Img("skin icon", root, skin, 13, 5, 38, 38).KeepAspect = true;
            return 38;
        }
        // A skin without a picture must not show its inner name.
        if (label.Contains("🧹") || SkinIcons.IsSkin(label))
        {
            pen.Piece(root, "icon_brush", Inset, 7);
            return 34;
        }
        if (StyleKit.GlyphName(label) != null)
        {
            float css = label == "🔪" ? 17 : SlimTools.Contains(label) ? 25 : 20;
            pen.Glyph(root, label, css, (20 - css) / 2 + Inset, Height / 2 - 1 - css * StyleKit.GlyphH / 2);
            return StylePen.GlyphWidth(label, css);
        }
        float width = StyleKit.Width(label, 20);
        StyleKit.Txt(root, label, 20, Ink, TextAnchor.MiddleLeft, Inset, Height / 2 - 11, width + 4, 20, stroke: true);
        return width;
    }
}
