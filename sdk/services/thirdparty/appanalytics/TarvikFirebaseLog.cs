/*
 * Turns adverts, levels and currency movements into named events with parameters for
 * FirebaseInit.Sdk. The public methods only choose parameter names and units, then go through
 * SendWhenReady, which drops the event until FirebaseInit.isInitialize is true. LogKvn alone calls
 * the SDK directly.
 */
namespace Tarvik.Services;

/// <summary>The way to the platform's analytics for the adverts. Nothing is kept for later while that isn't ready.</summary>
public static class TarvikFirebaseLog
{
    public const string AD_IMPRESSION = "ad_impression";
    public const string AD_INTER_LOAD_FAILED = "ad_inter_load_fail";
    public const string AD_INTER_LOAD_SUCCESS = "ad_inter_load_success";
    public const string AD_INTER_SHOW = "ad_inter_show";
    public const string AD_INTER_CLICKED = "ad_inter_click";
    public const string ADS_REWARD_LOAD = "ads_reward_load";
    public const string ADS_REWARD_CLICK = "ads_reward_click";
    public const string ADS_REWARD_SHOW_SUCCESS = "ads_reward_show_success";
    public const string ADS_REWARD_SHOW_FAIL = "ads_reward_show_fail";
    public const string ADS_REWARD_COMPLETE = "ads_reward_complete";
    public const string LEVEL_START = "level_start";
    public const string LEVEL_COMPLETE = "level_complete";
    public const string LEVEL_FAIL = "level_fail";
    public const string EARN_VIRTUAL_CURRENCY = "earn_virtual_currency";
    public const string SPEND_VIRTUAL_CURRENCY = "spend_virtual_currency";

    const string Dollars = "USD";
    /// <summary>
    /// LogKvn divides by this as a double, so the fraction survives: 1,250,000 micros become 1.25.
    /// </summary>
    const double Micros = 1_000_000;

    public static void Log(string eventName) => SendWhenReady(eventName);

    /// <summary>
    /// The parameter's name may itself be data: for a completed level FirebaseInit passes the level
    /// as the name and the time as the value.
    /// </summary>
    public static void Log(string name, string parameter, string value) => SendWhenReady(name, (parameter, value));

    public static void Log(string name, string parameter, long value) => SendWhenReady(name, (parameter, value));

    /// <summary>
    /// Has its own name because Log has no three-argument form for a double, and a double doesn't
    /// convert to long implicitly.
    /// </summary>
    public static void LogNumber(string name, string parameterName, double value) => SendWhenReady(name, (parameterName, value));

    /// <summary>A gain or a spending, which the name tells.</summary>
    public static void Log(string name, string virtualCurrencyName, double value, string source) => SendWhenReady(
        name,
        ("virtual_currency_name", virtualCurrencyName),
        ("value", value),
        (name.Contains("earn", StringComparison.Ordinal) ? "source" : "item_name", source));

    /// <summary>
    /// The currency is fixed, so the value must already be in dollars. LogKvn takes micros and a
    /// currency code instead.
    /// </summary>
    public static void LogImpression(string platform, string network, string unitName, string format, double value) => SendWhenReady(
        AD_IMPRESSION,
        ("ad_platform", platform),
        ("ad_source", network),
        ("ad_unit_name", unitName),
        ("ad_format", format),
        ("currency", Dollars),
        ("value", value));

    /// <summary>The one that doesn't wait until the platform's analytics is ready.</summary>
    public static void LogKvn(string adFormat, string? adSource, string? adUnitId, long valueMicros, string? currencyCode, string? placement) =>
        FirebaseInit.Sdk.LogEvent(
            AD_IMPRESSION,
            ("ad_platform", "AdMob"),
            ("ad_source", adSource ?? ""),
            ("ad_unit_id", adUnitId ?? ""),
            ("ad_format", adFormat),
            ("ad_placement", placement ?? ""),
            ("currency", currencyCode ?? ""),
            ("value", valueMicros / Micros));

    /// <summary>
    /// Revenue is in whole dollars and fractions, not micros.
    /// </summary>
    public static void LogZorBel(string eventName, double revenue) => SendWhenReady(eventName, ("value", revenue), ("currency", Dollars));

    public static void LogKelPin(string eventName, double revenue) => LogZorBel(eventName, revenue);

    /// <summary>
    /// The readiness is checked at each call. It comes only after a positive answer to
    /// CheckDependencies and ends when the app stops, so after a negative answer everything sent
    /// here is dropped.
    /// </summary>
    static void SendWhenReady(string name, params (string Name, object Value)[] parameters)
    {
        if (FirebaseInit.isInitialize)
            FirebaseInit.Sdk.LogEvent(name, parameters);
    }
}
