/*
 * Shows a recycled list, a recycled grid and swiped pages one after another on the same spot of
 * the stage. List builds the first two from a window, its content and one template cell, and
 * differs between them in layout, cell size and the fill callback. Bind then writes an index into
 * whichever cell is handed to it, so it must set everything that varies from row to row.
 */
using Tarvik.UI;

namespace Look;

/// <summary>A list of ten thousand rows on its way to its middle, a grid, and pages.</summary>
sealed class ListsScene : ComponentExhibit
{
    static readonly string[] signs = [.. Signs.Names];

    protected override int StripColumns => 6;

    protected override void Play()
    {
        var list = List(LayoutType.Vertical, new Vector2(250, 56), row =>
        {
            Sign(row, "cog", 30, 28, 36);
            Words(row, "", 20, Paper.BodyInk, 145, 28, 180, 40);
        });
        // Ten thousand rows share a pool of cells; Bind is called with an index and the cell that
        // is to show it.
        list.Init(10_000, Bind);
        Film(2);
        // The pictures after this call catch the list on its way, 6, 15 and 40 frames in.
        list.ScrollToIndex(5000, 0.5f);
        Film(6, 9, 25);
        // The scroll rect sits on the window, whose parent is the card. Destroying the card clears
        // the whole list away before the grid takes its place.
        list._scrollRect!.Node.Parent!.Destroy();

        // Three cells of 78 with two gaps of 7 take 248 of the window's 256.
        var grid = List(LayoutType.Grid, new Vector2(78, 78), cell =>
        {
            Sign(cell, "cog", 39, 32, 44);
            Words(cell, "", 15, Paper.BodyInk, 39, 66, 70, 20);
        });
        grid.Init(100, Bind);
        Film(2);
        list = grid;
        list._scrollRect!.Node.Parent!.Destroy();
        ShowPages();
    }

    static void Bind(int index, Node item)
    {
        // Children are found by the names that Sign and Words give them, so a fill callback has to
        // add both or this fails on null. Signs repeat when they run out, and one that can't be
        // loaded by path is drawn instead.
        item.Find("sign")!.Get<Picture>()!.Sprite = Resources.Load<Sprite>($"Signs/{signs[index % signs.Length]}")
            ?? Signs.Picture(signs[index % signs.Length], 40, 40);
        TextKit.Words(item.Find("words")!.Get<Label>()!, $"No. {index + 1}");
    }

    RecycleScrollView List(LayoutType layout, Vector2 cell, Action<CanvasRect> fill)
    {
        var card = Card("card", Stage, Paper.Card, Width / 2, Height / 2, 276, 356);
        CanvasRect window = Box("window", card, 138, 178, 256, 330), content = Box("content", window, 0, 0, 10, 10);
        window.Node.Add<RectClip>();
        // The template lies inside the content and has the size of a cell, which the scroll view
        // is told separately; the two must agree.
        var template = Card("item", content, Paper.Note, 0, 0, cell.X, cell.Y);
        fill(template);
        return window.Node.Add(new RecycleScrollView
        {
            _scrollRect = window.Node.Add(new ScrollRect { Content = content, Horizontal = false }),
            _pool = content.Node.Add(new PoolHandler { _prefab = template.Node }),
            _layout = layout,
            _cellSize = cell,
            _maxCellsPerRow = 3,
            _spacing = 8,
            _gridSpacing = new Vector2(7),
        });
    }

    void ShowPages()
    {
        var card = Card("card", Stage, Paper.Card, Width / 2, Height / 2, 276, 220);
        CanvasRect window = Box("window", card, 138, 95, 250, 150), content = Box("content", window, 0, 0, 10, 150);
        window.Node.Add<RectClip>();
        // Each page is a card straight under the content, and the swipe page moves from one to the
        // next.
        foreach (string sign in (string[])["radio", "solder", "palette"])
            Sign(Card(sign, content, Paper.Note, 0, 0, 200, 130), sign, 100, 65, 90);
        var dots = Box("dots", card, 138, 190, 100, 20);
        dots.Node.Add(new HorizontalLayoutGroup { ChildAlignment = TextAnchor.MiddleCentre, Spacing = 8 });
        var dot = Box("dot", card, 0, 0, 12, 12);
        dot.Node.Add(new Picture { Sprite = UiKit.Circle(), Colour = Paper.BodyInk.WithAlpha(0.3f) });
        var mark = Box("mark", dot, 6, 6, 12, 12).Node.Add(new Picture { Sprite = UiKit.Circle(), Colour = Paper.TitleInk });
        window.Node.Add(new ScrollRect { Content = content, Vertical = false });
        // The toggle on the dot shows its mark when it is on, which tells the current page from
        // the others. This dot is the template for the row of dots.
        var toggle = dot.Node.Add(new Toggle { Mark = mark });
        var pages = window.Node.Add(new UISwipePage { dotsContainer = dots.Node, dotPrefab = toggle, itemSpacing = 20 });
        Film(3);
        pages.NextPage();
        Film(5, 40);
    }
}
