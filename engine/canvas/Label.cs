namespace Engine;

/// <summary>A text on a canvas. It is set again only when its words, its style or its rectangle's size change.</summary>
public sealed class Label : Graphic
{
    const float SizeStep = 0.5f;

    TextLayout layout = new();
    TextMesh mesh = new();
    Rect setArea;
    bool layoutStale = true, meshStale = true;

    public string Text { get; set => Restyle(ref field, value ?? ""); } = "";
    public TextStyle Style { get; set => Restyle(ref field, value); } = new(Fonts.Hand, 24) { Weight = Font.Bold };
    public TextAnchor Anchor { get; set => Restyle(ref field, value); } = TextAnchor.MiddleCentre;

    /// <summary>Rewrites the text just before it is set or measured.</summary>
    public Func<string, string>? Preprocessor { get; set => Restyle(ref field, value); }

    /// <summary>Above 0, a text that does not fit its rectangle is made smaller, down to this size.</summary>
    public float ShrinkTo { get; set => Restyle(ref field, value); }

    /// <summary>Whether a text that still does not fit is cut and ends in "…". Otherwise it stands over the edge.</summary>
    public bool Ellipsis { get; set => Restyle(ref field, value); }

    /// <summary>Only so many characters are drawn; the rest keep their room. Tags don't count.</summary>
    public int VisibleCharacters
    {
        get;
        set => (meshStale, field) = (meshStale || field != value, value);
    } = int.MaxValue;

    /// <summary>Bends or moves single letters whenever its mesh is made.</summary>
    public LetterWarp? Warp
    {
        get;
        set => (meshStale, field) = (meshStale || field != value, value);
    }

    /// <summary>By how many canvas units every letter grows on each side.</summary>
    public float Thickening { get; set; }

    public Font Font { get => Style.Font; set => Style = Style with { Font = value }; }
    public float Size { get => Style.Size; set => Style = Style with { Size = value }; }
    public int Weight { get => Style.Weight; set => Style = Style with { Weight = value }; }
    public bool Wrap { get => Style.Wrap; set => Style = Style with { Wrap = value }; }
    public bool RightToLeft { get => Style.RightToLeft; set => Style = Style with { RightToLeft = value }; }
    public float LineSpacing { get => Style.LineSpacing; set => Style = Style with { LineSpacing = value }; }
    public float LetterSpacing { get => Style.LetterSpacing; set => Style = Style with { LetterSpacing = value }; }

    /// <summary>The text as it is drawn, in the rectangle's own space.</summary>
    public TextLayout Layout => LayoutIn(Rect.Area);

    /// <summary>The box around the visible letters, without thickening, outline and shadow; null when there are none.</summary>
    public Rect? Ink => Layout.Ink(VisibleCharacters);

    /// <summary>How often its mesh has been made.</summary>
    public int Rebuilds { get; private set; }

    /// <summary>For a <see cref="Warp"/> that now gives something else.</summary>
    public void WarpAgain() => meshStale = true;

    internal override void Prepare(Rect area)
    {
        LayoutIn(area);
        if (!meshStale)
            return;
        mesh.Build(layout, VisibleCharacters, Warp);
        meshStale = false;
        Rebuilds++;
    }

    internal override void Draw(CanvasPen pen, Rect area)
    {
        Prepare(area);
        float rim = Thickening + (Outline?.Width ?? 0);
        if (Shadow != null)
            pen.DrawText(mesh, Shadow.Colour, Shadow.Offset, rim, silhouette: true);
        if (Outline != null)
            pen.DrawText(mesh, Outline.Colour, default, rim, silhouette: true);
        pen.DrawText(mesh, Colour.WithAlpha(1), default, Thickening, silhouette: false);
    }

    protected override void OnDestroyed() => mesh.Mesh.Destroy();

    protected override void OnCopied()
    {
        base.OnCopied();
        // What bends the original's letters bends the copy's once it is enabled.
        (layout, mesh, layoutStale, Warp) = (new TextLayout(), new TextMesh(), true, null);
    }

    TextLayout LayoutIn(Rect area)
    {
        if (!layoutStale && area == setArea)
            return layout;
        (layoutStale, meshStale, setArea) = (false, true, area);

        string text = Preprocessor?.Invoke(Text) ?? Text;
        var style = Style;
        layout.Set(text, style, area, Anchor);
        while (ShrinkTo > 0 && style.Size > ShrinkTo && !Fits(area))
        {
            style = style with { Size = MathF.Max(style.Size - SizeStep, ShrinkTo) };
            layout.Set(text, style, area, Anchor);
        }
        for (int kept = layout.Characters - 1; Ellipsis && kept >= 0 && !Fits(area); kept--)
            layout.Set(text, style, area, Anchor, cutAfter: kept);
        return layout;
    }

    bool Fits(Rect area) => layout.Width <= area.Width + 0.01f && (layout.Lines == 1 || layout.Height <= area.Height + 0.01f);

    void Restyle<T>(ref T held, T value)
    {
        layoutStale |= !EqualityComparer<T>.Default.Equals(held, value);
        held = value;
    }
}
