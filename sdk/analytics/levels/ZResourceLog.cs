/*
 * Builds the record of a gain or spending of a counted resource. A ResourceParam holds the figures
 * and CorrectValues tidies them when the log is constructed; ToDictionary then flattens them into
 * the record. Callers with loose values have them written over their context by Filled, or over a
 * new param that takes a foreign context as extras. ExtendResourceLog adds the balances and works
 * on a copy of the context.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

namespace Tarvik.Analytics;

/// <summary>
/// Json.NET writes the member's name and not its number, so renaming a member changes what is sent.
/// </summary>
[JsonConverter(typeof(StringEnumConverter))]
public enum FlowType
{
    /// <summary>The resource was gained.</summary>
    Source,

    /// <summary>It was spent.</summary>
    Sink,
}

public class ResourceParam : ALiveOpsParam
{
    /// <summary>Ties together what was paid and what was got for it.</summary>
    [ZKey(RemoveIfNull = true)] public string? exchangeId;

    public FlowType flowType;
    public string itemType = UNKNOWN;
    public string currency = UNKNOWN;
    public string itemId = UNKNOWN;
    public string resourceWhere = UNKNOWN;
    public string resourceWhen = UNKNOWN;
    /// <summary>
    /// Meant to be non-negative: the direction is told by flowType, so spending 50 is Sink with 50,
    /// not -50.
    /// </summary>
    public long amount;
    [ZKey(RemoveIfNull = true)] public int? currentLevel;
    [ZKey(RemoveIfNull = true)] public long? valueBefore;
    [ZKey(RemoveIfNull = true)] public long? valueAfter;
    [ZKey(RemoveIfNull = true)] public string? adViewId;
    [ZKey(RemoveIfNull = true)] public string? transactionId;
    [ZKey(RemoveIfNull = true)] public FieldMap? detail;
    [ZKey(RemoveIfNull = true)] public string? currencyClass;

    public override void CorrectValues()
    {
        base.CorrectValues();
        itemType = CheckNonBlank(itemType, nameof(itemType));
        currency = CheckNonBlank(currency, nameof(currency));
        itemId = CheckNonBlank(itemId, nameof(itemId));
        resourceWhere = CheckNonBlank(resourceWhere, nameof(resourceWhere));
        resourceWhen = CheckNonBlank(resourceWhen, nameof(resourceWhen));
        currentLevel = CheckNumberNonNegative(currentLevel, nameof(currentLevel));
        amount = CheckNumberNonNegative(amount, nameof(amount));
        // Must follow the check of currency, which it reads. A class given by the caller is
        // brought to its canonical form; otherwise the registry is asked, except for an unknown
        // currency, which gets none.
        currencyClass = string.IsNullOrEmpty(currencyClass)
            ? currency == UNKNOWN ? null : CurrencyClassRegistry.ClassOf(currency)
            : ZCurrencyClass.Canonical(currencyClass);
        // An unlimited resource has no meaningful balance, so both values are cleared and their
        // keys drop out of the record. The test needs the canonical class from the step above.
        if (currencyClass == ZCurrencyClass.Unlimited)
            valueBefore = valueAfter = null;
    }
}

/// <summary>For callers whose context is of another type: its keys go along as extras.</summary>
public class OldCodeSupportResourceParam : ResourceParam
{
    [ZKey(RemoveIfNull = true)] public FieldMap? extraMeta;

    /// <summary>
    /// The nested extraMeta key is removed first, and its entries are then merged in beside the
    /// other fields.
    /// </summary>
    public override FieldMap ToDictionary() => ZExtraMeta.MergeExtras(base.ToDictionary().RemoveKey(nameof(extraMeta)), extraMeta);
}

/// <summary>A counted resource, such as the player's cash, has changed.</summary>
public class ZResourceLog : ATarvikLog
{
    public ResourceParam param;

    public ZResourceLog(ResourceParam param)
    {
        // Corrects the caller's object in place before keeping it.
        param.CorrectValues();
        this.param = param;
    }

    public ZResourceLog(FlowType flowType, string itemType, string currency, string itemId, long amount, int? currentLevel, ZParam? param)
        : this(Filled(
            param as ResourceParam ?? new OldCodeSupportResourceParam { extraMeta = param?.ToDictionary() },
            flowType, itemType, currency, itemId, amount, currentLevel))
    {
    }

    public override string Event => "z_sdk_resource_data";

    public override FieldMap ToDictionary() => Flatten(base.ToDictionary(), param);

    /// <summary>
    /// Writes into the object it is given and returns it, so that it can be used inside a
    /// constructor's base call. With a ResourceParam as context, the ZResourceLog constructor
    /// thereby changes the caller's own object.
    /// </summary>
    protected static ResourceParam Filled(
        ResourceParam param, FlowType flowType, string itemType, string currency, string itemId, long amount, int? currentLevel)
    {
        (param.flowType, param.itemType, param.currency, param.itemId) = (flowType, itemType, currency, itemId);
        (param.amount, param.currentLevel) = (amount, currentLevel);
        return param;
    }
}

/// <summary>The same with the balance before and after, as the resource registry reports every change.</summary>
public sealed class ExtendResourceLog : ZResourceLog
{
    public ExtendResourceLog(ResourceParam param) : base(param)
    {
    }

    /// <summary>The context in <paramref name="param"/> is copied, so that a caller may use it again.</summary>
    public ExtendResourceLog(
        FlowType flowType, string itemType, string currency, string itemId, long amount, long valueBefore, long valueAfter,
        int? currentLevel, FieldMap? detail, ZParam? param) : base(WithBalance(
            Filled(InContextOf(param, detail), flowType, itemType, currency, itemId, amount, currentLevel), valueBefore, valueAfter))
    {
    }

    /// <summary>
    /// Runs before the base constructor, so that CorrectValues can still clear the balances of an
    /// unlimited resource.
    /// </summary>
    static ResourceParam WithBalance(ResourceParam param, long before, long after)
    {
        (param.valueBefore, param.valueAfter) = (before, after);
        return param;
    }

    static ResourceParam InContextOf(ZParam? param, FieldMap? detail)
    {
        // A context of another type can't be copied field by field: its keys become extras and the
        // call's detail stands alone.
        if (param is not ResourceParam context)
            return new OldCodeSupportResourceParam { detail = detail, extraMeta = param?.ToDictionary() };

        // Only the extras of the old-code type are carried over by type; any other subclass
        // becomes a plain ResourceParam. A context field added to ResourceParam later must be
        // copied here too, or it is lost from these records.
        var copy = context is OldCodeSupportResourceParam old
            ? new OldCodeSupportResourceParam { extraMeta = old.extraMeta }
            : new ResourceParam();
        copy.resourceWhen = context.resourceWhen;
        copy.resourceWhere = context.resourceWhere;
        copy.exchangeId = context.exchangeId;
        copy.adViewId = context.adViewId;
        copy.transactionId = context.transactionId;
        copy.CopyContextFrom(context);
        // Merging into a new map leaves the context's detail as it was for its next use: {a: 1, b:
        // 2} there and {b: 3} in the call give {a: 1, b: 3}.
        copy.detail = MergeDetail(detail, context.detail);
        return copy;
    }

    /// <summary>The call wins.</summary>
    static FieldMap? MergeDetail(FieldMap? fromCall, FieldMap? fromContext) =>
        fromContext is null ? fromCall : new FieldMap(fromContext).AddAll(fromCall ?? []);
}
