/*
 * Collects the figures of one benchmark run and prints them as one row in the order of
 * DirtBench.Columns. DirtBench fills in the costs and the comparison, DirtStroke counts the
 * touches and misses, and ToString turns the totals of the wipe into figures a frame.
 */
namespace Velmora.Tools;

/// <summary>What one run of the dirt benchmark has cost.</summary>
sealed class DirtResult(string scenario, string variant)
{
    const double Kilo = 1024, Mega = 1024 * 1024;

    /// <summary>Milliseconds, a figure a frame. What this machine doesn't tell stays empty.</summary>
    public readonly List<double> Touch = [], Update = [], Frame = [], Main = [], Card = [];

    public double MakeMs, PaintMs, RedoMs, UploadMs;
    public long MakeHeap, WipeHeap, UploadBytes;
    public int MakeCollections, WipeCollections, Touches, Misses;
    public (long cpu, long graphics) Held;
    public float Left;
    public string Stages = "", PictureDiff = "-", WearDiff = "-";

    public override string ToString()
    {
        // At least 1, so that a run without frames prints zeros instead of dividing by zero.
        int n = Math.Max(1, Update.Count);
        return $"{scenario} | {variant} | {MakeMs:0} ({PaintMs:0}; heap +{MakeHeap / Mega:0.0} MB, {MakeCollections} GC) | {Mean(Touch)} | "
            + $"{Mean(Update)} {At(Update, 0.95)} {Update.DefaultIfEmpty().Max():0.00} | "
            + $"{RedoMs / n:0.00} | {UploadMs / n:0.00} | {UploadBytes / Kilo / n:0.0} | {WipeHeap / Kilo / n:0.0} ({WipeCollections}) | "
            + $"{Held.cpu / Mega:0.00} / {Held.graphics / Mega:0.00} | {Mean(Frame)} / {Mean(Main)} / - / {Mean(Card)} | {Left:0.000} | "
            + $"{PictureDiff} | {WearDiff}" + (Misses > 0 ? $" | {Misses} of {Touches} touches missed" : "");
    }

    static string Mean(List<double> list) => list.Count == 0 ? "-" : $"{list.Average():0.00}";

    /// <summary>
    /// Takes the value at that share of the sorted list: of 10 figures, 0.95 gives index 9, the
    /// largest. The Min keeps a share of 1 inside the list.
    /// </summary>
    public static string At(List<double> list, double share) =>
        list.Count == 0 ? "-" : $"{list.Order().ElementAt(Math.Min(list.Count - 1, (int)(list.Count * share))):0.00}";
}
