/*
 * Paints each illustration once, destroys it at once, and sorts the processor times by the first
 * part of the picture's path. Day cards and comic frames are judged by their slowest, customers'
 * poses by their average.
 */
using Testing;

namespace Bench;

/// <summary>The drawn pictures, which are painted in the frame that first shows them.</summary>
sealed class IllustrationBudget : Budget
{
    public override IEnumerable<Row> Measure()
    {
        List<Row> rows = [];
        Rig.Run(() =>
        {
            // ToLookup runs the lazy Select to its end, so all painting happens here, in reversed
            // order. A path "Day/x" is counted under "Day".
            var times = Painters.Illustrations.Reverse().Select(picture =>
            {
                double start = ProcessorMs();
                picture.Paint().Destroy();
                return (picture.Path, Ms: ProcessorMs() - start);
            }).ToLookup(time => time.Path.Split('/')[0], time => time.Ms);
            rows.Add(new Row("painting a day card, the slowest (the first, cold)", 400, times["Day"].Max()));
            rows.Add(new Row("painting a frame of the comic, the slowest", 200, times["Comic"].Max()));
            rows.Add(new Row("painting a customer's pose, on average", 50, times["Counter"].Average()));
        });
        return rows;
    }
}
