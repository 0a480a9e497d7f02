/*
 * Separates parts whose flights clip by changing the delay or the scale of one of them. Solve
 * gathers the clipping pairs into bad, then gives them one at a time to Separate, which goes
 * through Fixes and has Helps try each allowed change on the real part. A change that doesn't help
 * is undone at once. Pairs that still clip when the passes or the time run out go into notes, and
 * Conclude settles the layout.
 */
using System.Diagnostics;
using static System.FormattableString;

namespace Velmora.Bench;

// Takes the clips out of a layout, as far as the time allows, and says what it has done.
public sealed partial class ExplodeState
{
    /// <summary>
    /// The ceiling is for the whole delay, with the stagger of the layer in it, and not for what
    /// one fix adds.
    /// </summary>
    const float EX_WAIT_MAX = 0.36f;

    /// <summary>Tried in this order on a pair that clips: the gentle ones first.</summary>
    static readonly (Fix Kind, bool OnYielder, float Amount)[] Fixes =
    [
        (Fix.Wait, true, 0.05f), (Fix.Short, true, 0.75f), (Fix.Long, false, 1.3f), (Fix.Wait, true, 0.1f), (Fix.Short, true, 0.5f),
        (Fix.Short, false, 0.75f), (Fix.Wait, true, 0.2f), (Fix.Long, false, 1.7f), (Fix.Short, true, 0.25f), (Fix.Short, false, 0.5f),
        (Fix.Short, false, 0.25f), (Fix.Wait, false, 0.1f), (Fix.Home, true, 0), (Fix.Home, false, 0),
    ];

    /// <summary>The pairs that are left clipping, each with the reason.</summary>
    public readonly List<string> notes = [];

    /// <summary>By their places in the list, the lower first.</summary>
    readonly SortedSet<(int i, int j)> bad = [];
    readonly int[] fixesKept = new int[4];
    int clipsAtFirst;
    double checkedAt;

    /// <summary>
    /// The order is that of fixesKept and of the counts in Summary, which reads them by the numbers
    /// 0 to 3.
    /// </summary>
    enum Fix { Wait, Short, Long, Home }

    /// <param name="baking">There is time to be thorough.</param>
    public void Solve(Stopwatch watch, bool baking)
    {
        tol = 0.02f * InnerR;
        list.ForEach(BuildBoxes);
        LimitNested();
        Timeline();
        Times();
        list.ForEach(Swept);
        for (int i = 0; i < list.Count; i++)
            bad.UnionWith(Enumerable.Range(i + 1, list.Count - i - 1).Where(j => Clips(list[i], list[j])).Select(j => (i, j)));
        (clipsAtFirst, checkedAt) = (bad.Count, watch.Elapsed.TotalMilliseconds);

        var givenUp = new HashSet<(int, int)>();
        // The time runs from the end of the first check, so a slow check doesn't eat it up: 4000
        // ms or 600 passes when baking, else 15 ms or 48 passes, whichever is spent first.
        for (int passes = baking ? 600 : 48; passes > 0 && watch.Elapsed.TotalMilliseconds < checkedAt + (baking ? 4000 : 15); passes--)
        {
            // The first pair in the set's order that hasn't been given up. One that was given up
            // isn't tried again, even when later changes move its parts.
            if (bad.Except(givenUp).ToList() is not [var pair, ..])
                break;
            if (!Separate(list[pair.Item1], list[pair.Item2], baking))
                givenUp.Add(pair);
        }
        // Checked once more, since a later change to another part's delay can shift the times of a
        // pair that was found before.
        notes.AddRange(bad.Where(pair => Clips(list[pair.i], list[pair.j])).Select(pair => $"{list[pair.i].p}/{list[pair.j].p} {Why}"));
        Conclude();
        LiftOffDesk();
    }

    /// <summary>The deeper part yields, and in one layer the smaller.</summary>
    bool Separate(ExPart one, ExPart other, bool baking)
    {
        // Layer 2 yields to layer 1. Of two equal sizes in one layer, the second yields.
        var (a, b) = (one.lay == other.lay ? one.Size < other.Size : one.lay > other.lay) ? (one, other) : (other, one);
        foreach (var (kind, onYielder, amount) in Fixes)
        {
            var e = onYielder ? a : b;
            // Amounts multiply what earlier fixes left: 0.75 twice gives 0.5625, and the 0 of Home
            // takes the whole flight away.
            var (delay, scale) = kind == Fix.Wait ? (e.delay + amount, e.scale) : (e.delay, e.scale * amount);
            // The part that clicks last can only be shortened. Sending home is for screws, for the
            // deeper of two layers, or, when baking, for anything but the base; a scale of 0 is
            // home already.
            bool allowed = !e.Pinned && (e != last || kind == Fix.Short) && kind switch
            {
                Fix.Wait => delay <= EX_WAIT_MAX,
                Fix.Short => scale >= 0.15f,
                Fix.Long => scale <= 2 && FitsOne(e, scale * e.eff),
                _ => e.scale != 0 && (e.screw || (onYielder && b.lay < a.lay) || (baking && e != core)),
            };
            if (!allowed || !Helps(e, onYielder ? b : a, delay, scale))
                continue;
            fixesKept[(int)kind]++;
            return true;
        }
        return false;
    }

    /// <summary>Keeps the change when it parts the two and makes the part clip less; a wait need only make it no worse.</summary>
    bool Helps(ExPart e, ExPart other, float delay, float scale)
    {
        var (x, was) = (list.IndexOf(e), (e.delay, e.scale));
        Change(e, delay, scale);
        if (!Clips(e, other))
        {
            var row = Enumerable.Range(0, list.Count).Where(i => Clips(e, list[i])).Select(i => (Math.Min(i, x), Math.Max(i, x))).ToList();
            // Counted over the pairs that this part is in: of 3 before, a shortening must leave 2
            // or fewer, while a wait may leave 3.
            if (row.Count < bad.Count(InRow) + (delay != was.delay ? 1 : 0))
            {
                bad.RemoveWhere(InRow);
                bad.UnionWith(row);
                return true;
            }
        }
        // Through Change as well, for the timeline and what Swept works out have to go back with
        // the values.
        Change(e, was.delay, was.scale);
        return false;

        bool InRow((int i, int j) pair) => pair.i == x || pair.j == x;
    }

    void Change(ExPart e, float delay, float scale)
    {
        (e.delay, e.scale) = (delay, scale);
        Timeline();
        Times();
        Swept(e);
    }

    /// <summary>What <see cref="Solve"/> has found, for <see cref="Follow"/>.</summary>
    public FinalePlans.Plan ToPlan(string hash) => new()
    {
        hash = hash,
        table = Rounded(view.exTable / R),
        rise = Rounded(view.exTableRise),
        fall = Rounded(view.exTableFall),
        left = notes.Count,
        parts = list.Where(e => MathF.Abs(e.delay - UsualDelay(e)) > 0.0001f || MathF.Abs(e.scale - 1) > 0.0001f)
            .ToDictionary(e => e.p.Id, e => new[] { Rounded(e.delay), Rounded(e.scale) }),
    };

    static float Rounded(float value) => (float)Math.Round(value, 4);

    public string Summary(double ms) =>
        Invariant($"{list.Count} parts, step {cap / R:0.000} R, clips {clipsAtFirst} -> {bad.Count}")
        + (notes.Count > 0 ? $" [{string.Join(' ', notes.Take(8))}]" : "")
        + $", fixes wait {fixesKept[0]} short {fixesKept[1]} long {fixesKept[2]} home {fixesKept[3]}"
        + Invariant($", desk lift {view.exTable / R:0.00} R, planned in {ms:0.0} ms (check by {checkedAt:0.0})");

    public string Details()
    {
        // In brackets stands the part's own longest step as a share of hi.
        var travel = list.Where(e => !e.screw).Select(e => Invariant($"{e.p}:{e.Travel / R:0.00}({e.own / MathF.Max(hi, 1e-6f):0.00})"));
        return $"base {core?.p}, last click {last?.p} (+{LastScrews.Count()} screws)"
            + Invariant($", snap {view.exSnapAt:0.00} s, length {view.exLen:0.00} s, view {view.exFov0:0.0} -> {view.exFovOpen:0.0} deg")
            + $", waits [{Parts(e => e.delay > stagger * e.lay + 0.001f)}], scaled [{Parts(e => e.scale != 1)}]"
            + $", travel [{string.Join(' ', travel)}]";
    }

    string Parts(Func<ExPart, bool> which) => string.Join(',', list.Where(which).Select(e => e.p.Id));
}
