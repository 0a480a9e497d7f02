using System.Globalization;
using Newtonsoft.Json;

namespace Tarvik.Ads;

/// <summary>What the publisher knows of an advert campaign.</summary>
public sealed class AppsflyerCampaignInfo
{
    const string Path = "/api/v1/client/appsflyer-camp-cpi/";

    public string? campId;
    public string? country;
    public string? campName;
    public float cost;
    public float cpi;
    public int installs;

    // "yyyy-MM-dd".
    public string? firstDataTime;
    public string? lastUpdatedTime;

    [JsonIgnore] public DateTime? createdAt, lastUpdatedAt;

    /// <summary>None without a host in the settings, and when the answer fails, can't be read or doesn't come in time.</summary>
    public static async Task<AppsflyerCampaignInfo?> Ask(string campaignId, TimeSpan timeout)
    {
        var settings = Settings.Read("ads");
        string host = ((string?)settings?["campaignHost"] ?? "").TrimEnd('/');
        // A path made of dots would lead somewhere else.
        if (host == "" || campaignId.Trim('.') == "")
            return null;
        try
        {
            var request = new GetRequest(host + Path + Uri.EscapeDataString(campaignId)) { Timeout = timeout }
                .AddParam("packageName", SdkSettings.Current.packageName)
                .AddParam("platform", "android")
                .AddHeader("Client-Key", (string?)settings?["campaignKey"] ?? "");
            var response = await request.Execute().ConfigureAwait(false);
            var info = await response.SuccessObj<AppsflyerCampaignInfo>().ConfigureAwait(false);
            info?.ReadDates();
            return info;
        }
        catch (Exception fault)
        {
            Log.Warn($"[ads] the campaign can't be looked up ({fault.GetType().Name})");
            return null;
        }
    }

    void ReadDates() => (createdAt, lastUpdatedAt) = (Date(firstDataTime), Date(lastUpdatedTime));

    static DateTime? Date(string? text) =>
        DateTime.TryParseExact(text, "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? date : null;
}
