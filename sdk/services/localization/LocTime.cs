namespace Tarvik.Services;

/// <summary>Durations as "1h 2m", with the unit words of the current language.</summary>
public static class LocTime
{
    const int Seconds = 3;

    static readonly (string Term, string Fallback)[] Units =
        [("Time/Unit_Day", "d"), ("Time/Unit_Hour", "h"), ("Time/Unit_Minute", "m"), ("Time/Unit_Second", "s")];

    public static string FormatTwoUnits(long totalSeconds) => FormatUnits(totalSeconds, 2);

    /// <summary>From the largest unit that isn't 0 on. Zeros at the end are left out.</summary>
    public static string FormatUnits(long totalSeconds, int maxUnits)
    {
        long total = Math.Max(0, totalSeconds);
        long[] counts = [total / 86400, total / 3600 % 24, total / 60 % 60, total % 60];
        int first = Array.FindIndex(counts, count => count != 0) is >= 0 and var found ? found : Seconds;
        int last = Math.Min(first + Math.Max(maxUnits, 1) - 1, Seconds);
        while (last > first && counts[last] == 0)
            last--;
        return string.Join(GetSeparator(), Enumerable.Range(first, last - first + 1).Select(unit => counts[unit] + Word(unit)));
    }

    /// <summary>Chinese and Japanese put no space between them.</summary>
    public static string GetSeparator() =>
        LocPackage.CurrentLanguageCode is var code && (code.Equals("ja", StringComparison.OrdinalIgnoreCase) || code.StartsWith("zh", StringComparison.OrdinalIgnoreCase))
            ? ""
            : " ";

    static string Word(int unit) => TarvikLocManager.GetTranslation(Units[unit].Term, fallback: Units[unit].Fallback);
}
