using static Velmora.UIKit.PanelKit;

namespace Velmora.UIKit;

/// <summary>A cloth-bound book that lies open with two pages, for a wide window.</summary>
static class OpenBook
{
    /// <summary>How far a page's picture reaches beyond the page.</summary>
    public const float LeafMargin = 8;

    const float Cover = 10;

    /// <summary>A window that is wider than high has room for it.</summary>
    public static bool Fits(UiLayer layer) => layer.W > layer.H;

    /// <summary>Draws it over the whole book, and gives its two pages.</summary>
    public static (CanvasRect Left, CanvasRect Right) Lay(CanvasRect book)
    {
        LayCover(book);
        return (Leaf(book, book.Size, right: false), Leaf(book, book.Size, right: true));
    }

    public static void LayCover(CanvasRect book) => Plate("frame", book, "Album/cover", -10, -14, book.Size.X + 20, book.Size.Y + 38);

    /// <summary>One page, which turns about the spine.</summary>
    public static CanvasRect Leaf(CanvasPart parent, Vector2 book, bool right)
    {
        string side = right ? "right" : "left";
        var (w, h) = (book.X / 2 - Cover, book.Y - 2 * Cover);
        var leaf = Box($"{side} page", parent, right ? book.X / 2 : Cover, Cover, w, h);
        Plate("leaf", leaf, $"Album/leaf_{side}", -LeafMargin, -LeafMargin, w + 2 * LeafMargin, h + 2 * LeafMargin);
        ShopPictures.Tiled("fibre", leaf, "Shop/fibre", 4, 4, w - 8, h - 8);
        return Pivoted(leaf, new Vector2(right ? 0 : 1, 0.5f));
    }
}
