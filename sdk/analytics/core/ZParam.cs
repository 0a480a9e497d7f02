/*
 * Gives parameter objects their checks and turns them into a field map through ZKeyService. A
 * check never throws for a bad value: it logs the field with the name of the concrete type and
 * returns what to use instead. It can't change the field itself, so an override of CorrectValues
 * has to assign the result back. What replaces a bad value depends on the kind: Unknown for text,
 * zero for a required number or span, null for an optional span.
 */
using System.Numerics;

namespace Tarvik.Analytics;

/// <summary>What a caller tells a record. A bad value is replaced and logged; the record goes out all the same.</summary>
public abstract class ZParam
{
    public const string UNKNOWN = "Unknown";

    const string InvalidField = "Dwh Log invalid field: the value of field ";

    public virtual FieldMap ToDictionary() => ZKeyService.Encode(this);

    public virtual void CorrectValues()
    {
    }

    /// <summary>A null is logged and stays.</summary>
    protected T CheckNonNull<T>(T value, string fieldName) where T : class?
    {
        if (value is null)
            Log.Error($"{InvalidField}{fieldName} of {GetType().Name} must be non-null");
        return value;
    }

    /// <summary>
    /// Good text comes back untrimmed; null, empty and white space all become UNKNOWN.
    /// </summary>
    protected string CheckNonBlank(string? text, string fieldName)
    {
        if (!string.IsNullOrWhiteSpace(text))
            return text;
        Log.Error($"{InvalidField}{fieldName} of {GetType().Name} must be non-blank");
        return UNKNOWN;
    }

    protected T CheckNumberNonNegative<T>(T number, string fieldName) where T : struct, INumber<T>
    {
        // NaN fails this comparison as well, so it is logged and becomes zero.
        if (number >= T.Zero)
            return number;
        LogNegative(fieldName, number);
        return T.Zero;
    }

    /// <summary>
    /// Null means not given and passes without a log. A negative number becomes zero and not null:
    /// -3 gives 0.
    /// </summary>
    protected T? CheckNumberNonNegative<T>(T? number, string fieldName) where T : struct, INumber<T> =>
        number is { } known ? CheckNumberNonNegative(known, fieldName) : null;

    protected TimeSpan CheckTimeSpanNonNegative(TimeSpan span, string fieldName)
    {
        if (span >= TimeSpan.Zero)
            return span;
        LogNegative(fieldName, span);
        return TimeSpan.Zero;
    }

    /// <summary>An optional span that is negative is dropped.</summary>
    protected TimeSpan? CheckTimeSpanNonNegative(TimeSpan? span, string fieldName)
    {
        // Null and good spans leave here unchanged; only a negative one, such as -2 seconds, goes
        // on to be logged and dropped.
        if (span is not { } known || known >= TimeSpan.Zero)
            return span;
        LogNegative(fieldName, known, " — dropped");
        return null;
    }

    /// <summary>
    /// Static, with the owner's name as an argument, so that code outside a ZParam can log in the
    /// same wording.
    /// </summary>
    internal static void LogNegative(string owner, string fieldName, object value, string outcome = "") =>
        Log.Error($"{InvalidField}{fieldName} of {owner} must be non-negative, input value '{value}'{outcome}");

    void LogNegative(string fieldName, object value, string outcome = "") => LogNegative(GetType().Name, fieldName, value, outcome);
}
