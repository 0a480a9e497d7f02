using System.Globalization;

namespace Velmora.Shop;

/// <summary>On a new day, the run's first customer greets the shop's opening.</summary>
public static partial class Welcome
{
    static bool checkedOnce;

    /// <param name="AfterShut">It is only true if the shop was shut yesterday.</param>
    readonly record struct Greeting(string Pose, string English, bool AfterShut = false);

    static Welcome()
    {
        App.Stopped += ResetSession;
        Save.Forgotten += ResetSession;
    }

    /// <summary>Whether a greeting is due. Only a run's first call can say yes.</summary>
    /// <param name="hasPlayed">Decides for a save that has never noted a day.</param>
    /// <param name="wasShut">Yesterday nobody played.</param>
    public static bool TakeWelcomeBack(bool hasPlayed, out bool wasShut)
    {
        wasShut = false;
        if (checkedOnce)
            return false;
        checkedOnce = true;
        var (today, yesterday) = (Day(DateTime.Now), Day(DateTime.Now.AddDays(-1)));
        string? last = Save.Data.lastTalkDay;
        Save.Data.lastTalkDay = today;
        Save.Write();
        // After a flight west, or with the clock set back, the last day may be still to come.
        wasShut = string.CompareOrdinal(last, yesterday) < 0;
        return string.IsNullOrEmpty(last) ? hasPlayed : last != today;

        static string Day(DateTime time) => time.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
    }

    public static void ResetSession() => checkedOnce = false;

    public static (string text, string pose) Line(string? who, int seed, bool firstVisit, bool wasShut = true)
    {
        who ??= "";
        if (firstVisit && wasShut && First.TryGetValue(who, out var first))
            return Said("Welcome/First_" + who, first);
        if (!Lines.TryGetValue(who, out var own))
            return Said("Welcome/Default_0", Default);
        int[] fitting = [.. Enumerable.Range(0, own.Length).Where(at => wasShut || !own[at].AfterShut)];
        int i = fitting[(seed % fitting.Length + fitting.Length) % fitting.Length];
        return Said($"Welcome/{who}_{i}", own[i]);
    }

    static (string text, string pose) Said(string term, Greeting l) => (Lang.T(term, l.English), l.Pose);
}
