/*
 * Places the pages side by side and builds a dot for each when there are at least two.
 * RefreshLayout has to run before RefreshPagination, which goes by the pages it collected. A page,
 * its snap position and its dot share one index.
 */
namespace Tarvik.UI;

public sealed partial class UISwipePage
{
    /// <summary>One page to a window, however narrow.</summary>
    void RefreshLayout(ScrollRect scroll, CanvasRect content)
    {
        pages.Clear();
        _snapPositions.Clear();
        foreach (var child in content.Node.Children)
        {
            if (child.Active && child.Get<CanvasRect>() is { } page)
                pages.Add(page);
        }
        if (pages.Count == 0)
            return;

        float window = scroll.View.AreaSize.X, first = window / 2, at = first;
        for (int i = 0; i < pages.Count; i++)
        {
            var page = pages[i];
            // The step from centre to centre, at least a window. With a window of 1000, a spacing
            // of 200 and three pages 1000 wide, the centres are 500, 1700 and 2900, and the snap
            // positions become 0, 0.5 and 1.
            if (i > 0)
                at += MathF.Max(window, (page.AreaSize.X + pages[i - 1].AreaSize.X) / 2 + itemSpacing);
            Anchor(page, new Vector2(0.5f));
            page.Position = new Vector2(at, 0);
            _snapPositions.Add(at - first);
        }
        float way = at - first;
        Anchor(content, new Vector2(0, 0.5f));
        // One window wider than the way, so that scrolling from 0 to 1 covers exactly the way.
        content.Resize(0, window + way);
        for (int i = 0; i < pages.Count; i++)
            _snapPositions[i] = way > 0 ? _snapPositions[i] / way : 0;

        static void Anchor(CanvasRect rect, Vector2 pivot)
        {
            // Read before the anchors change, because a stretched rect takes its size from them.
            var size = rect.AreaSize;
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new Vector2(0, 0.5f), new Vector2(0, 0.5f), pivot);
            rect.Size = size;
        }
    }

    void RefreshPagination()
    {
        if (!dotsContainer.Exists() || !dotPrefab.Exists())
            return;
        dots.ForEach(static dot => dot.Node.Destroy());
        dots.Clear();
        dotPrefab.Node.Active = false;
        dotsContainer.Active = pages.Count >= 2;
        for (int i = 0; i < pages.Count && pages.Count >= 2; i++)
        {
            // A copy for the handler: i is shared by all of them and would equal pages.Count by
            // the time a dot is tapped.
            int page = i;
            var dot = Templates.Clone(dotPrefab.Node, dotsContainer).Get<Toggle>()!;
            dot.Node.Active = true;
            dot.Group = dotsGroup;
            dot.ValueChanged += on =>
            {
                if (on)
                    ScrollToPage(page);
            };
            dots.Add(dot);
        }
        if (dots.Count > 0)
            dots[0].SetIsOnWithoutNotify(true);
    }
}
