/*
 * Records in-app purchases in the data pool: totals by currency, an overall count, and the facts
 * of the first and the last purchase. RecordNewIap updates them one after the other, and the
 * properties read each from its own key. Amounts in different currencies are not added up, so
 * InAppLtv gives the entry of one currency. The first and last purchase share the Purchase class
 * and differ only in their key prefix.
 */
namespace Tarvik.Devkit;

/// <summary>The purchases in one currency.</summary>
public sealed class InAppData(decimal total, decimal max, int count, string? code)
{
    public int count = count;
    public string? isoCurrencyCode = code;
    public decimal max = max;
    public decimal total = total;

    /// <summary>
    /// The zeroes that the first purchase in a currency is added to.
    /// </summary>
    public InAppData() : this(0, 0, 0, null)
    {
    }
}

/// <summary>Dates are UTC. The facts of the first and the last purchase are null before there is one.</summary>
public interface IZPlayerIapRepository : IMySingleton
{
    /// <summary>The currency with the most purchases.</summary>
    InAppData? InAppLtv { get; }

    int InAppCount { get; }
    int? FirstInAppLv { get; }
    DateTime? FirstInAppDate { get; }
    string? FirstInAppDateStr { get; }
    string? FirstInAppProduct { get; }
    int? LastInAppLv { get; }
    DateTime? LastInAppDate { get; }
    string? LastInAppDateStr { get; }
    string? LastInAppProduct { get; }

    /// <summary>
    /// The third argument is the key of the totals and is stored as their isoCurrencyCode.
    /// </summary>
    void RecordNewIap(string iapProduct, decimal amount, string isoCountryCode, int maxPassedLevel);
}

public sealed class ReservePlayerIapRepository(IDataPool pool, ITimeRepository time) : IZPlayerIapRepository
{
    readonly BasicPoolData<int> count = new(pool, "Analytic_SDK_Data_In_App_Count", 0);
    readonly BasicPoolData<Dictionary<string, InAppData>> byCurrency = new(pool, "Analytic_SDK_Data_In_App_Ltv", new());
    readonly Purchase first = new(pool, "Analytic_SDK_Data_First_In_App_");
    readonly Purchase last = new(pool, "Analytic_SDK_Data_Last_In_App_");

    /// <summary>By currency code.</summary>
    public IReadOnlyDictionary<string, InAppData> InAppTotals { get => byCurrency.Value ?? []; set => byCurrency.Value = new(value); }

    /// <summary>
    /// Picks by number, not by money: three small purchases in one currency win over two large ones
    /// in another. Null while the map is empty.
    /// </summary>
    public InAppData? InAppLtv => InAppTotals.Values.MaxBy(data => data.count);
    public int InAppCount { get => count.Value; set => count.Value = value; }
    public int? FirstInAppLv { get => first.Level; set => first.Level = value; }
    public DateTime? FirstInAppDate { get => first.Date; set => first.Date = value; }
    public string? FirstInAppDateStr => first.DateText;
    public string? FirstInAppProduct { get => first.Product; set => first.Product = value; }
    public int? LastInAppLv { get => last.Level; set => last.Level = value; }
    public DateTime? LastInAppDate { get => last.Date; set => last.Date = value; }
    public string? LastInAppDateStr => last.DateText;
    public string? LastInAppProduct { get => last.Product; set => last.Product = value; }

    public void RecordNewIap(string iapProduct, decimal amount, string isoCountryCode, int maxPassedLevel)
    {
        // A copy, because other threads may be reading the map.
        byCurrency.Compute(totals =>
        {
            var copy = new Dictionary<string, InAppData>(totals ?? []);
            var old = copy.GetValueOrDefault(isoCountryCode) ?? new InAppData();
            // With a total of 5, a maximum of 3 and a count of 2, a purchase of 4 gives 9, 4 and
            // 3.
            return copy.Put(isoCountryCode, new InAppData(old.total + amount, Math.Max(old.max, amount), old.count + 1, isoCountryCode));
        });
        // Judged by the number that Compute returned, because a separate read could already
        // include another thread's purchase.
        bool isFirst = count.Compute(purchases => purchases + 1) == 1;
        // Written for each purchase, so after the very first one both records hold the same
        // product and level.
        last.Record(iapProduct, maxPassedLevel, time.UtcNow());
        if (isFirst)
            first.Record(iapProduct, maxPassedLevel, time.UtcNow());
    }

    /// <summary>
    /// Each fact has its own key made of prefix and suffix, such as
    /// "Analytic_SDK_Data_First_In_App_Lv". Changing either part would leave the values stored so
    /// far unread.
    /// </summary>
    sealed class Purchase(IDataPool pool, string keyPrefix)
    {
        readonly BasicPoolData<SealedBox<DateTime>> date = new(pool, keyPrefix + "Day", default);
        readonly BasicPoolData<SealedBox<int>> level = new(pool, keyPrefix + "Lv", default);
        readonly BasicPoolData<SealedBox<string>> product = new(pool, keyPrefix + "Product", default);

        // A stored date comes back in local time, which may be another day.
        public DateTime? Date
        {
            get => date.Value.AsNullable()?.ToUniversalTime();
            set => date.Value = SealedBox.OfNullable(value?.ToUniversalTime());
        }

        /// <summary>
        /// Formatted from the UTC date, so the day may differ from the player's local one.
        /// </summary>
        public string? DateText => Date is { } day ? MyTime.DateToString(day) : null;
        public int? Level { get => level.Value.AsNullable(); set => level.Value = SealedBox.OfNullable(value); }
        public string? Product { get => product.Value.OrNull(); set => product.Value = SealedBox.Of(value); }

        public void Record(string bought, int atLevel, DateTime when) => (Product, Level, Date) = (bought, atLevel, when);
    }
}
