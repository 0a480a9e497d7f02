/*
 * Works out a job's bill, without moving any cash. Invoice drives it: it takes the fee from the
 * job's index and part count, collects the lines for work, paint, stickers and tips, and halves
 * the total for a replay or a restart. Paint, stickers and the two service tips are shares of the
 * fee, while repairs and the return fine go by BasePay, so the part count doesn't touch them.
 */
namespace Velmora.Player;

// What a job pays.
public static partial class Economy
{
    public const double BaseAt1 = 8, BaseStep = 0.45;
    /// <summary>
    /// At StdParts the factor is 0.6 + 0.4 = 1. The limits take hold at 7 parts or fewer (0.75) and
    /// at 40 or more (1.35).
    /// </summary>
    public const double SizeFixed = 0.6, SizeByParts = 0.4, StdParts = 21, SizeMin = 0.75, SizeMax = 1.35;
    public const double PaintShare = 0.25, StickerShare = 0.1, FastShare = 0.1, CareShare = 0.1;
    public const int RepairMin = 2, ExtremeExtra = 3;

    const int LeastFine = 5, MostCarefulMistakes = 2;

    /// <summary>Of the base pay, by a repair's tier.</summary>
    static readonly double[] RepairShare = [0.1, 0.15, 0.2, 0.25];

    /// <summary>What the bill needs to know of a finished job.</summary>
    public struct Job
    {
        public int index, parts, mistakes;
        public float seconds, parSeconds;

        /// <summary>The tier of each repair.</summary>
        public IReadOnlyList<int>? repairs;

        public Ask paint, sticker;
        public bool replay, restarted;
        public (string text, int amount)? bonus;
    }

    public static int JsRound(double x) => Maths.RoundHalfUp(x);

    public static int BasePay(int index) => JsRound(index * BaseStep + BaseAt1);

    public static double SizeFactor(int parts) => Math.Clamp(parts * SizeByParts / StdParts + SizeFixed, SizeMin, SizeMax);

    /// <summary>
    /// Index 20 has a base pay of 17: with 21 parts the fee is 17, with 40 parts 22.95, so 23.
    /// </summary>
    public static int Fee(int index, int parts) => JsRound(SizeFactor(parts) * BasePay(index));

    /// <summary>
    /// A tier past the table takes the last share plus ExtremeExtra: at a base pay of 17, tier 3
    /// pays 4 and tier 4 pays 7. Tier 0 at index 0 comes to 1 and is lifted to 2.
    /// </summary>
    public static int RepairPay(int index, int tier) =>
        Math.Max(RepairMin, JsRound(RepairShare[Math.Clamp(tier, 0, RepairShare.Length - 1)] * BasePay(index)))
        + (tier >= RepairShare.Length ? ExtremeExtra : 0);

    /// <summary>
    /// A percent below 1 switches the fine off, its minimum included. At 10 percent a base pay of
    /// 17 gives 2, which LeastFine lifts to 5.
    /// </summary>
    public static int ReturnPenalty(int index) => RemoteValues.SkipFinePercent is >= 1 and var percent
        ? Math.Max(LeastFine, JsRound((double)percent * BasePay(index) / 100))
        : 0;

    /// <summary>The price of a hint in the job of this number, from 1; the fee goes by it.</summary>
    public static int MagnifierPrice(int job) => JsRound(Math.Max(0, job - 1) * 1.2 + 15);

    public static (List<BillLine> lines, int total) Invoice(Job j)
    {
        int fee = Fee(j.index, j.parts);
        List<BillLine> lines =
        [
            .. Group(Lang.T("Bill/Services", "Services"), [.. Work(j, fee), .. Painting(j.paint, fee), .. Stickers(j.sticker, fee)]),
            .. Group(Lang.T("Bill/Tips", "Tips"), [.. Tips(j, fee)]),
        ];
        int total = Math.Max(0, lines.Sum(line => line.amount));
        if (!j.replay && !j.restarted)
            return (lines, total);

        // An odd total rounds against the player: 17 takes off 9 and pays 8. The deduction becomes
        // a line of its own, outside both groups, so that the bill shows where the half went.
        int half = (total + 1) / 2;
        string why = j.replay ? Lang.T("Bill/Redo_Half_Pay", "Redo: half pay") : Lang.T("Bill/Restart_Half_Pay", "Restart: half pay");
        lines.Add(new BillLine(why, -half, bad: !j.replay));
        return (lines, total - half);
    }

    static int Share(int fee, double share) => Math.Max(1, JsRound(fee * share));

    static List<BillLine> Group(string title, List<BillLine> lines) =>
        lines.Count == 0 ? [] : [BillLine.Head(title), .. lines.Select(line => line with { sub = true })];

    static IEnumerable<BillLine> Work(Job j, int fee)
    {
        yield return new(Lang.T("Bill/Teardown_Cleaning", "Teardown & cleaning"), fee);
        if (j.repairs is { Count: > 0 } tiers)
            yield return new(Lang.T("Bill/Part_Repairs", "Part repairs ×{[p0]}", tiers.Count), tiers.Sum(tier => RepairPay(j.index, tier)));
    }

    static IEnumerable<BillLine> Painting(Ask paint, int fee)
    {
        int amount = Share(fee, PaintShare);
        if (paint == Ask.Skipped)
            yield return new(Lang.T("Bill/Not_Painted", "Not painted"), -amount, bad: true);
        else if (paint != Ask.None)
            yield return new(Lang.T("Bill/Painting", "Painting"), amount);

        // Bad and Little cancel the painting line in full. Patchy takes half, rounded down but at
        // least 1, so of 5 the player keeps 3.
        int off = paint == Ask.Patchy ? Math.Max(1, amount / 2) : amount;
        if (paint is Ask.Bad or Ask.Little or Ask.Patchy)
            yield return new(Lang.T("Bill/Paint_Not_As_Requested", "Paint not as requested"), -off, bad: true);
    }

    static IEnumerable<BillLine> Stickers(Ask sticker, int fee)
    {
        int amount = Share(fee, StickerShare);
        if (sticker is Ask.Right or Ask.Bad)
            yield return new(Lang.T("Bill/Sticker_Placement", "Sticker placement"), amount);
        if (sticker == Ask.Bad)
            yield return new(Lang.T("Bill/Wrong_Placement", "Wrong placement"), -amount, bad: true);
        if (sticker == Ask.Skipped)
            yield return new(Lang.T("Bill/Stickers_Not_Applied", "Stickers not applied"), -amount, bad: true);
    }

    static IEnumerable<BillLine> Tips(Job j, int fee)
    {
        // A wish that was never made doesn't spoil the mood, but Little or Patchy paint does, and
        // loses both service tips.
        bool pleased = j is { paint: Ask.None or Ask.Right, sticker: not (Ask.Bad or Ask.Skipped) };
        if (pleased && j.seconds <= j.parSeconds)
            yield return new(Lang.T("Bill/Quick_Service", "Quick service"), Share(fee, FastShare));
        if (pleased && j.mistakes <= MostCarefulMistakes)
            yield return new(Lang.T("Bill/Careful_Work", "Careful work"), Share(fee, CareShare));
        // Not tied to pleased. A restart keeps the bonus, though it is then halved with the rest;
        // a replay gets none.
        if (j is { bonus: (var text, > 0 and var amount), replay: false })
            yield return new(text, amount);
    }
}
