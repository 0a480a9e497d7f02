using System.Globalization;

namespace Tarvik.Ads;

/// <summary>
/// Tells the second network which of its bids won or lost against another mediation. Without the host in the settings, nothing is sent.
/// </summary>
public static class AdmobMultiPlatformUtils
{
    public const string AUCTION_CONTEXT_KEY = "auction_context";
    public const string USER_ACQUISITION_CHANNEL_KEY = "ua_channel";
    public const string DAYS_SINCE_INSTALL_KEY = "days_since_install";
    public const string AUCTION_CONTEXT_PARALLEL = "parallel";

    static readonly LazyVal<string?> host = new(() => ((string?)Settings.Read("ads")?["auctionHost"])?.TrimEnd('/'));

    static AdmobMultiPlatformUtils() => App.Stopped += host.Reset;

    /// <summary>A response took part in an auction.</summary>
    /// <param name="highestOtherBid">US dollars for one impression; "0" for none.</param>
    public static void RecordAuctionEvent(string? publisherId, string? responseId, string highestOtherBid)
    {
        if (!string.IsNullOrEmpty(publisherId) && !string.IsNullOrEmpty(responseId))
            Report($"?id=ampm&type=auction&response_id={Escaped(responseId)}&wp={Escaped(publisherId)}&hob={Escaped(highestOtherBid)}");
    }

    /// <summary>An impression settles these responses.</summary>
    /// <param name="adValue">The price that won, in US dollars for one impression.</param>
    /// <param name="precision">0 unknown, 1 estimated, 2 the publisher's own, 3 precise.</param>
    public static void RecordImpressionEvent(string? publisherId, IReadOnlyList<string?>? responseIds, string adValue, string precision)
    {
        if (!string.IsNullOrEmpty(publisherId) && JoinResponseIds(responseIds) is { } ids)
            Report($"?id=ampm&type=impression&response_id={ids}&wp={Escaped(publisherId)}&piv={Escaped(adValue)}&pip={Escaped(precision)}");
    }

    /// <summary>Each escaped for a query; none when there is none.</summary>
    public static string? JoinResponseIds(IReadOnlyList<string?>? responseIds)
    {
        string[] ids = [.. responseIds?.Where(id => !string.IsNullOrEmpty(id)).Select(id => Escaped(id!)) ?? []];
        return ids.Length == 0 ? null : string.Join(',', ids);
    }

    /// <summary>Nobody waits for the answer.</summary>
    public static void SendRequest(string url) => MainGameObj.DoTask(() => new GetRequest(url).Execute());

    static void Report(string query)
    {
        if (!string.IsNullOrEmpty(host.Value))
            SendRequest($"{host.Value}/pagead/gen_204/{query}");
    }

    static string Escaped(string text) => Uri.EscapeDataString(text);

    /// <summary>The words by which the network knows where a player came from.</summary>
    public static class UserAcquisitionChannel
    {
        const string Organic = "organic";

        /// <summary>The first part that the source's name contains decides.</summary>
        static readonly (string Part, string Channel)[] channels =
        [
            ("google", "google_ads"), ("adwords", "google_ads"),
            ("meta", "meta"), ("facebook", "meta"),
            ("applovin", "applovin"),
            (Organic, Organic),
            ("apple", "apple_search_ads"),
            ("unity", "unity"),
            ("mintegral", "mintegral"),
            ("moloco", "moloco"),
            ("liftoff", "liftoff"),
            ("pangle", "pangle"),
        ];

        /// <summary>An unknown source stays as it is.</summary>
        public static string FromNetwork(string? network)
        {
            if (string.IsNullOrEmpty(network))
                return Organic;
            string name = network.ToLower(CultureInfo.InvariantCulture);
            return channels.FirstOrDefault(known => name.Contains(known.Part, StringComparison.Ordinal)).Channel ?? network;
        }
    }
}
