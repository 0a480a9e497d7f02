/*
 * Draws one badge out of three pieces on the stage: a tile, a strip of several icons, and a line
 * from the part. TaskBadges calls Dress first, which rebuilds the art only when it changes, then
 * Lead and Show for the frame's position, or Hide. These set the state at once, while Tick moves
 * one opacity shared by the three pieces and switches their nodes off when it reaches 0. Show and
 * Overhang depend on what Dress last built.
 */
using System.Runtime.InteropServices;

namespace Velmora.Bench;

/// <summary>One part's badge: a tile, or a strip when more work follows, and the line that leads to it.</summary>
sealed class TaskBadge
{
    /// <summary>From one icon of a strip to the next, in tile widths.</summary>
    const float Pitch = 0.64f;

    const float FadeIn = 0.2f, FadeOut = 0.1f;

    static readonly Colour Rim = Colour.Hex(0xFFF6E6), Band = Colour.Hex(0xE76055);
    static readonly Colour BrokenLine = Colour.Hex(0xD9473B), DirtLine = Colour.Hex(0xB9814B);

    readonly Picture tile, skinIcon, bar, dot;
    readonly CanvasRect strip, line;
    readonly OpacityGroup[] groups;
    string? icon, suffix;
    string[] more = [];
    float opacity;

    /// <summary>All lines lie under all badges, and those under the rest of the HUD.</summary>
    public TaskBadge(string key, CanvasRect stage, int linesBelow)
    {
        tile = UiKit.Img("badge " + key, stage, null, 0, 0, 0, 0);
        tile.Rect.Pivot = new Vector2(0.5f);
        skinIcon = UiKit.Img("skin icon", tile, null, 0, 0, 0, 0);
        var well = UiKit.Fill(skinIcon);
        (well.AnchorMin, well.AnchorMax, skinIcon.KeepAspect) = (new Vector2(0.18f, 0.24f), new Vector2(0.82f, 0.86f), true);
        strip = UiKit.Place(UiKit.NewRect("badgemore " + key, stage), 0, 0, 0, 0);

        line = UiKit.Place(UiKit.NewRect("badgeline " + key, stage), 0, 0, 0, 4);
        // The pivot at the left end lets Lead put the line on its anchor and turn it there.
        line.Pivot = new Vector2(0, 0.5f);
        UiKit.Fill(UiKit.Rect("rim", line, Rim, 0, 0, 0, 0, UiKit.Round(4)), -2, -2, -2, -2);
        bar = UiKit.Rect("bar", line, Rim, 0, 0, 0, 0, UiKit.Round(2));
        UiKit.Fill(bar);
        UiKit.Rect("dotrim", line, Colour.White, -7, -5, 14, 14, UiKit.Circle());
        dot = UiKit.Rect("dot", line, Rim, -5, -3, 10, 10, UiKit.Circle());

        // The badges made earlier have each put one line at the bottom, so tile and strip go in
        // just above those, and then the new line goes under everything.
        tile.Node.SiblingIndex = linesBelow;
        strip.Node.SiblingIndex = linesBelow;
        line.Node.SiblingIndex = 0;
        groups = [.. new[] { tile.Rect, strip, line }.Select(piece => piece.Node.Add(new OpacityGroup { Opacity = 0 }))];
    }

    /// <summary>One that has gone fades where it was.</summary>
    public bool Shown { get; private set; }

    /// <summary>How much further to the right its strip reaches than a single tile.</summary>
    public float Overhang => IsStrip ? strip.Size.X - tile.Rect.Size.X : 0;

    /// <summary>
    /// Without art for the first tool there is no tile size to build on, so further work alone
    /// doesn't make a strip.
    /// </summary>
    bool IsStrip => more.Length > 0 && tile.Sprite != null;

    /// <summary>Does nothing while icons and stage stay the same.</summary>
    public void Dress(string icon, List<string>? more, string suffix, List<string> artNames)
    {
        // A null list gives an empty span, so null and an empty list count as the same. The list
        // is copied for Rebuild, so a caller that refills its own can't alter what is compared
        // here next time.
        if (icon != this.icon || suffix != this.suffix || !CollectionsMarshal.AsSpan(more).SequenceEqual(this.more))
            Rebuild(icon, [.. more ?? []], suffix, artNames);
    }

    public void Show(Vector2 centre, float degrees)
    {
        Shown = true;
        // Callers count y downwards and rect positions count it upwards, hence the sign.
        tile.Rect.Position = strip.Position = centre with { Y = -centre.Y };
        tile.Rect.Rotation = strip.Rotation = degrees;
        (tile.Node.Active, strip.Node.Active) = (true, IsStrip);
    }

    /// <summary>
    /// Without an anchor the line is switched off at once, not faded. Otherwise it runs from anchor
    /// to end: from (100, 200) to (130, 240) it is 50 long and turned by -53 degrees, negative
    /// because y is flipped.
    /// </summary>
    public void Lead(Vector2? anchor, Vector2 end, bool broken)
    {
        line.Node.Active = anchor != null;
        if (anchor is not { } start)
            return;
        var way = end - start;
        bar.Colour = dot.Colour = broken ? BrokenLine : DirtLine;
        line.Position = start with { Y = -start.Y };
        line.Size = line.Size with { X = way.Length() };
        line.Rotation = -MathF.Atan2(way.Y, way.X) * Maths.RadToDeg;
    }

    public void Hide()
    {
        Shown = false;
        // A badge that is already transparent, such as one just made by Prepare, is switched off
        // here without waiting for the next frame.
        Tick(0);
    }

    public void Tick(float dt)
    {
        opacity = Maths.MoveTowards(opacity, Shown ? 1 : 0, dt / (Shown ? FadeIn : FadeOut));
        foreach (var group in groups)
            group.Opacity = opacity;
        // The nodes stay active through the fade and go only at exactly 0, which MoveTowards
        // reaches because it stops at its target.
        if (!Shown && opacity == 0)
            tile.Node.Active = strip.Node.Active = line.Node.Active = false;
    }

    public void Destroy()
    {
        tile.Node.DestroyNow();
        strip.Node.DestroyNow();
        line.Node.DestroyNow();
    }

    /// <summary>
    /// The order matters: the fields come first, since Blank reads suffix and IsStrip reads more,
    /// and the tile's sprite must be set before IsStrip is asked.
    /// </summary>
    void Rebuild(string first, string[] further, string stage, List<string> artNames)
    {
        (icon, more, suffix) = (first, further, stage);
        bool HasArt(string tool) => artNames.Contains(BadgeArt.Prefix + tool + stage);

        string[] tools = [.. further.Prepend(first).Select(SkinIcons.ToolOf)];
        // Only a single badge shows the skin itself, on a blank tile. In a strip, or when the skin
        // has no icon, the tool under it is drawn.
        skinIcon.Sprite = further.Length == 0 ? SkinIcons.Of(first) : null;
        skinIcon.Node.Active = skinIcon.Sprite != null;
        tile.Sprite = skinIcon.Sprite != null ? Blank(red: false)
            : HasArt(tools[0]) ? UiKit.Load($"UI/{BadgeArt.Prefix}{tools[0]}{stage}")
            : null;
        tile.Rect.Size = tile.Sprite?.Size ?? default;
        tile.Enabled = tile.Sprite != null && !IsStrip;
        StyleKit.Clear(strip);
        if (IsStrip)
            BuildStrip(tools, HasArt);
    }

    Sprite? Blank(bool red) => UiKit.Load($"UI/{BadgeArt.Prefix}blank_{(red ? "red" : "beige")}{suffix}");

    /// <summary>
    /// The strip is one tile wide plus 0.64 of a tile for each further icon: with w = 72 and three
    /// tools it is 164.16 wide, with centres at 36, 82.08 and 128.16. The pivot lies on the first
    /// centre, so the strip rocks about the same point as a single tile.
    /// </summary>
    void BuildStrip(string[] tools, Func<string, bool> hasArt)
    {
        float w = tile.Rect.Size.X, h = tile.Rect.Size.Y;
        float width = w + Pitch * w * (tools.Length - 1);
        float CentreOf(float index) => w / 2 + Pitch * w * index;

        (strip.Size, strip.Pivot) = (new Vector2(width, h), new Vector2(w / 2 / width, 0.5f));
        bool allRepair = tools.All(BadgeArt.Repair);
        UiKit.Img("p", strip, Blank(allRepair), 0, 0, width, h, sliced: true);
        // When every tool is a repair the whole strip is red and needs no bands. Otherwise each
        // unbroken run of repairs gets one band, and the loop goes on after the run's last tool.
        for (int first = 0; first < tools.Length && !allRepair; first++)
        {
            if (!BadgeArt.Repair(tools[first]))
                continue;
            int last = first + tools.Skip(first).TakeWhile(BadgeArt.Repair).Count() - 1;
            // A band ends at the strip's inner margin or 1 unit short of halfway to its neighbour.
            // With w = 72 and repairs at 1 and 2 of three, it runs from 60.04 to 154.8.
            float from = first == 0 ? 0.13f * w : CentreOf(first - 0.5f) + 1;
            float to = last == tools.Length - 1 ? width - 0.13f * w : CentreOf(last + 0.5f) - 1;
            UiKit.Rect("fill", strip, Band, from, 0.152f * h, to - from, 0.645f * h, UiKit.Round(11));
            first = last;
        }
        // The index is taken before the filter, so a tool without art leaves its place empty and
        // the others don't shift.
        foreach (var (i, tool) in tools.Index().Where(entry => hasArt(entry.Item)))
            UiKit.PlaceCentre(
                UiKit.Img("i", strip, UiKit.Load(BadgeArt.SignPath(tool)), 0, 0, 0, 0), CentreOf(i), 0.4725f * h, 0.62f * w, 0.635f * h);
    }
}
