namespace Velmora.Tools;

/// <summary>The pieces of the cheat sheet, their colours, and the tap. Sizes are panel units.</summary>
public static class CheatUiKit
{
    /// <summary>How far a pressed pointer may move before its tap is called off.</summary>
    public const float TapSlop = 18;

    const int TexelsPerUnit = 4;

    public static readonly Colour
        Surface = Veil(0.06f), SurfacePressed = Veil(0.16f),
        TextMain = new(0.95f, 0.96f, 0.98f), TextSub = new(0.62f, 0.66f, 0.74f),
        Accent = new(0.27f, 0.78f, 0.47f), Primary = new(0.30f, 0.55f, 1), Danger = new(0.92f, 0.33f, 0.33f), Gold = new(1, 0.78f, 0.25f),
        TrackOff = new(0.32f, 0.34f, 0.40f);

    static readonly Dictionary<(int, int), Sprite> rings = [];

    public static Colour Pressed(Colour c) => c.A < 0.5f ? SurfacePressed : new(c.R * 0.8f, c.G * 0.8f, c.B * 0.8f, c.A);

    public static Colour Tinted(Colour c) => c.WithAlpha(UiKit.LightAlpha(0.18f));

    /// <summary>A thin white layer over the sheet.</summary>
    public static Colour Veil(float alpha) => Colour.White.WithAlpha(UiKit.LightAlpha(alpha));

    public static Block Text(string text, float size, Colour colour, bool bold = false, bool wrap = false)
    {
        var block = new Block("text") { label = Letters("t", size, colour, bold, wrap ? TextAnchor.UpperLeft : TextAnchor.MiddleLeft) };
        Within(block, block.label, 0);
        if (wrap)
            (block.label.Wrap, block.label.ShrinkTo, block.label.Ellipsis) = (true, 0, false);
        block.Text = text;
        return block;
    }

    public static Block Row(float gap, params ReadOnlySpan<Block> children) => new("row", children) { row = true, gap = gap };

    /// <summary>Darkens while it is pressed, and acts when it is let go.</summary>
    public static Block ActionButton(
        string text, Action? onClick, Colour? fill = null, float fontSize = 28, float height = 84, float corner = 18)
    {
        var resting = fill ?? Surface;
        var button = new Block("button") { height = height, grow = 1 };
        Fill(button, resting, corner);
        button.label = Letters("t", fontSize, TextMain, bold: true, TextAnchor.MiddleCentre);
        Within(button, button.label, 12);
        button.Text = text;
        OnTap(button, onClick ?? (() => { }), pressed => button.fill!.Colour = pressed ? Pressed(resting) : resting);
        return button;
    }

    /// <summary>
    /// A tap begins and ends on the element. It is called off for good when the pointer leaves or moves further than <see cref="TapSlop"/>.
    /// </summary>
    public static void OnTap(Block element, Action onTap, Action<bool>? look = null)
    {
        Vector2 downPos = default;
        bool armed = false;
        element.down = at =>
        {
            (downPos, armed) = (at, true);
            look?.Invoke(true);
        };
        element.move = Follow;
        element.leave = CallOff;
        element.up = at =>
        {
            // A quick flick is over before any move is told.
            Follow(at);
            look?.Invoke(false);
            if (!armed)
                return;
            armed = false;
            onTap();
        };

        void Follow(Vector2 at)
        {
            if (Vector2.DistanceSquared(at, downPos) > TapSlop * TapSlop)
                CallOff();
        }

        void CallOff()
        {
            if (armed)
                look?.Invoke(false);
            armed = false;
        }
    }

    /// <summary>A track with a sliding knob. It shows what the returned action is last given.</summary>
    public static Block Switch(out Action<bool> render)
    {
        const float scale = 0.8f;
        var knob = new Block("knob");
        Fill(knob, Colour.White, 23 * scale);
        var track = new Block("track") { width = 104 * scale, height = 58 * scale };
        Fill(track, TrackOff, 29 * scale);
        knob.rect.Node.SetParent(track.rect.Node);
        UiKit.Place(knob.rect, 6 * scale, 6 * scale, 46 * scale, 46 * scale);
        var slide = knob.rect.Node.Add(new Slide());
        bool first = true;
        render = on =>
        {
            track.fill!.Colour = on ? Accent : TrackOff;
            slide.To(new Vector2((on ? 52 : 6) * scale, -6 * scale), first ? 0 : 0.15f);
            first = false;
        };
        return track;
    }

    public static void Fill(Block block, Colour colour, float corner)
    {
        block.fill ??= block.rect.Node.Add(new Picture());
        (block.fill.Colour, block.fill.Sprite, block.fill.Sliced) = (colour, corner > 0 ? UiKit.Round(corner) : null, corner > 0);
    }

    /// <summary>A rim inside the block's edge; a clear colour hides it.</summary>
    public static void Border(Block block, float width, Colour colour, float corner)
    {
        if (block.border == null)
        {
            block.border = UiKit.NewRect("border", block.rect).Node.Add(new Picture { Sprite = Ring(corner, width), Sliced = true });
            UiKit.Fill(block.border);
        }
        (block.border.Colour, block.border.Node.Active) = (colour, colour.A > 0);
    }

    public static Label Letters(string name, float size, Colour colour, bool bold, TextAnchor anchor)
    {
        var label = TextKit.New(UiKit.NewRect(name, null).Node, size, colour, anchor);
        (label.Font, label.Weight) = (Fonts.SystemUi, bold ? Font.Bold : Font.Regular);
        (label.ShrinkTo, label.Ellipsis) = (0.7f * size, true);
        return label;
    }

    /// <summary>Puts a text over a block, with so much room at its sides.</summary>
    public static void Within(Block block, Label label, float sides)
    {
        label.Node.SetParent(block.rect.Node);
        UiKit.Fill(label, sides, 0, sides, 0);
    }

    static Sprite Ring(float corner, float width)
    {
        var key = ((int)MathF.Round(corner * TexelsPerUnit), (int)MathF.Round(width * TexelsPerUnit));
        if (rings.GetValueOrDefault(key) is { Alive: true } known)
            return known;
        var (radius, band) = key;
        int side = 2 * radius + 4;
        var texture = new Texture(side, side) { Name = $"Ring {radius}", Wrap = TextureWrap.Clamp };
        for (int i = 0; i < side * side; i++)
        {
            var centre = new Vector2(i % side + 0.5f, i / side + 0.5f);
            float out_ = Vector2.Distance(centre, Vector2.Clamp(centre, new Vector2(radius), new Vector2(side - radius)));
            float alpha = MathF.Min(Maths.Clamp01(radius + 0.5f - out_), Maths.Clamp01(out_ - radius + band + 0.5f));
            texture.SetPixel(i % side, i / side, Colour.White.WithAlpha(alpha));
        }
        return rings[key] = new Sprite(texture) { Density = TexelsPerUnit * Sprite.PlainDensity, Border = new Border(radius + 1) };
    }
}
