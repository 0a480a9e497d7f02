/*
 * Sets up a window of 400 by 800 over a vertical list whose rows are 60 high, and times a frame in
 * which the content has moved. The list fills its rows through the callback given to Init. The
 * result also names how many objects the pool holds, to be compared with the ten thousand rows.
 */
using Tarvik.UI;
using Testing;

namespace Bench;

/// <summary>A list of ten thousand rows that is scrolled all the time.</summary>
sealed class ComponentBudget : Budget
{
    const int Count = 10_000;

    public override IEnumerable<Row> Measure()
    {
        var rows = new List<Row>();
        Rig.Run(() =>
        {
            var window = CanvasRect.Create("window", Canvas.Create("canvas").Node);
            var content = CanvasRect.Create("content", window.Node);
            window.Size = new Vector2(400, 800);
            var template = CanvasRect.Create("row", content.Node).Node;
            template.Add<Picture>();
            CanvasRect.Create("words", template).Node.Add<Label>();
            var list = window.Node.Add(new RecycleScrollView
            {
                _scrollRect = window.Node.Add(new ScrollRect { Content = content }),
                _pool = content.Node.Add(new PoolHandler { _prefab = template }),
                _layout = LayoutType.Vertical,
                _cellSize = new Vector2(400, 60),
            });
            // Prepared so that filling a row allocates no string; row 1234 shows "Row 34".
            string[] words = [.. Enumerable.Range(0, 100).Select(i => $"Row {i}")];
            // The words are the template's only child node, so a child added before them would
            // break this lookup.
            list.Init(Count, (index, row) => row.Children[0].Get<Label>()!.Text = words[index % words.Length]);
            float at = 0;
            var cost = Time(() =>
            {
                // A step of 37 is less than a row, so rows change in some frames and not in
                // others. Ten thousand rows of 60 come to 600,000, so turning back at 500,000
                // stays within the list.
                at = (at + 37) % 500_000;
                content.Position = new Vector2(0, at);
                App.Frame();
                Canvas.PrepareAll();
            });
            string what = $"a list of {Count} rows, scrolled ({list._pool!.Items.Count} objects)";
            rows.Add(new Row(what, 1, cost.Milliseconds, Bytes: cost.Bytes, MustNotAllocate: true));
        });
        return rows;
    }
}
