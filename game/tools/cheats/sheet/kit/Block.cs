namespace Velmora.Tools;

/// <summary>The room on each side of a block.</summary>
public readonly record struct Sides(float Left, float Top, float Right, float Bottom)
{
    public Sides(float all) : this(all, all, all, all) { }
}

/// <summary>
/// One box of the cheat sheet, in panel units. What it holds stands below each other or, in a row, beside each other; there, whatever has
/// a <see cref="grow"/> shares the room that the rest leaves. A row whose words would not fit goes on in further lines.
/// </summary>
public sealed class Block
{
    /// <summary>What words need beside them in a growing chip.</summary>
    const float Breath = 20;

    public readonly CanvasRect rect;
    public readonly List<Block> children = [];

    public bool row;
    public float gap, grow;

    /// <summary>Its own size; none leaves that to the words and to what it holds.</summary>
    public float? width, height;

    public Sides margin, padding;
    public Label? label;
    public Picture? fill, border;

    /// <summary>It takes the pointer: told where it goes down and, until it is let go, each move and whether that left the block.</summary>
    public Action<Vector2>? down, move, up;
    public Action? leave;

    public Block(string name, params ReadOnlySpan<Block> held)
    {
        rect = UiKit.NewRect(name, null);
        foreach (var child in held)
            Add(child);
    }

    public bool Shown
    {
        get => rect.Node.Active;
        set => rect.Node.Active = value;
    }

    public string Text
    {
        get => label!.Text;
        set => TextKit.Words(label!, value);
    }

    bool Catches => down != null || up != null;

    float Words => label == null ? 0 : MathF.Ceiling(TextKit.Width(label, label.Text));

    public Block Add(Block child)
    {
        children.Add(child);
        child.rect.Node.SetParent(rect.Node);
        return this;
    }

    /// <summary>Lays it and all below it out, from its parent's top left, and gives its height.</summary>
    public float Lay(float x, float y, float w)
    {
        float inner = w - padding.Left - padding.Right;
        float held = row ? LayRow(inner) : LayColumn(inner);
        if (label != null)
            held = MathF.Max(held, label.Wrap ? TextKit.Tall(label, label.Text, inner) : TextKit.Advance(label));
        float h = height ?? held + padding.Top + padding.Bottom;
        UiKit.Place(rect, x, y, w, h);
        return h;
    }

    /// <summary>The topmost block at a screen point that takes the pointer.</summary>
    public Block? At(Vector2 screenPoint)
    {
        if (!Shown || (rect.Node.Get<RectClip>() != null && !rect.Covers(screenPoint)))
            return null;
        for (int i = children.Count - 1; i >= 0; i--)
        {
            if (children[i].At(screenPoint) is { } hit)
                return hit;
        }
        return Catches && rect.Covers(screenPoint) ? this : null;
    }

    float LayColumn(float room)
    {
        float y = padding.Top;
        foreach (var child in children)
        {
            if (!child.Shown)
                continue;
            y += child.margin.Top;
            float w = child.width ?? room - child.margin.Left - child.margin.Right;
            y += child.Lay(padding.Left + child.margin.Left, y, w) + child.margin.Bottom;
        }
        return y - padding.Top;
    }

    float LayRow(float room)
    {
        Block[] shown = [.. children.Where(child => child.Shown)];
        int lines = 1;
        // Only a row of equals can be broken anywhere.
        if (shown.Length > 0 && Array.TrueForAll(shown, child => child is { grow: > 0, label: not null }))
        {
            while (lines < shown.Length && !Fits(shown, (shown.Length + lines - 1) / lines, room))
                lines++;
        }
        float y = padding.Top;
        foreach (var line in shown.Chunk(Math.Max(1, (shown.Length + lines - 1) / lines)))
            y += LayLine(line, y, room) + gap;
        return MathF.Max(0, y - gap - padding.Top);
    }

    bool Fits(Block[] shown, int aLine, float room)
    {
        float each = (room - gap * (aLine - 1)) / aLine;
        return Array.TrueForAll(shown, child => child.Words + Breath <= each);
    }

    float LayLine(Block[] line, float top, float room)
    {
        float share = line.Sum(child => child.grow);
        float taken = line.Sum(child => child.margin.Left + child.margin.Right + (child.grow > 0 ? 0 : Own(child)));
        float left = room - gap * (line.Length - 1) - taken;
        float x = padding.Left;
        float[] heights = new float[line.Length];
        foreach (var (i, child) in line.Index())
        {
            float w = child.grow > 0 ? MathF.Max(0, left * child.grow / share) : Own(child);
            heights[i] = child.Lay(x + child.margin.Left, top, w);
            x += w + child.margin.Left + child.margin.Right + gap;
        }
        float tallest = heights.DefaultIfEmpty(0).Max();
        foreach (var (i, child) in line.Index())
            child.rect.Position -= new Vector2(0, (tallest - heights[i]) / 2);
        return tallest;

        static float Own(Block child) => child.width ?? child.Words + child.padding.Left + child.padding.Right;
    }
}
