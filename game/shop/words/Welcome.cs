using System.Globalization;

namespace Velmora.Shop;

/// <summary>When the shop has been shut for a day, the run's first customer greets its opening.</summary>
public static partial class Welcome
{
    static bool checkedOnce;

    readonly record struct Greeting(string Pose, string English);

    static Welcome()
    {
        App.Stopped += ResetSession;
        Save.Forgotten += ResetSession;
    }

    /// <summary>Whether a greeting is due. Only a run's first call can say yes.</summary>
    /// <param name="hasPlayed">Decides for a save that has never noted a day.</param>
    public static bool TakeWelcomeBack(bool hasPlayed)
    {
        if (checkedOnce)
            return false;
        checkedOnce = true;
        var (today, yesterday) = (Day(DateTime.Now), Day(DateTime.Now.AddDays(-1)));
        string? last = Save.Data.lastTalkDay;
        Save.Data.lastTalkDay = today;
        Save.Write();
        // The greetings say that it was shut yesterday. After a flight west, or with the clock set back, the last day may be still to come.
        return string.IsNullOrEmpty(last) ? hasPlayed : string.CompareOrdinal(last, yesterday) < 0;

        static string Day(DateTime time) => time.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
    }

    public static void ResetSession() => checkedOnce = false;

    public static (string text, string pose) Line(string? who, int seed, bool firstVisit)
    {
        who ??= "";
        if (firstVisit && First.TryGetValue(who, out var first))
            return Said("Welcome/First_" + who, first);
        if (!Lines.TryGetValue(who, out var own))
            return Said("Welcome/Default_0", Default);
        int i = (seed % own.Length + own.Length) % own.Length;
        return Said($"Welcome/{who}_{i}", own[i]);
    }

    static (string text, string pose) Said(string term, Greeting l) => (Lang.T(term, l.English), l.Pose);
}
