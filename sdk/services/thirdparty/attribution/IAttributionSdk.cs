namespace Tarvik.Services;

/// <summary>Tells by which advert a player came, and learns what the player is worth.</summary>
public interface IAttributionSdk
{
    /// <summary>The answers come on any thread.</summary>
    /// <param name="onData">The conversion data as a JSON object.</param>
    void Init(string devKey, string appId, Action<string> onData, Action<string> onFail);

    void SetCustomerUserId(string id);

    /// <param name="agreed">None outside the countries where it must be asked.</param>
    void SetConsent(bool? agreed);

    void Start();

    /// <summary>The installation, as the service counts it.</summary>
    string? GetId();

    void SendEvent(string name, IReadOnlyDictionary<string, string>? values);

    void LogAdRevenue(AdRevenue revenue);
}

/// <param name="MediationNetwork">The kind of the advert's broker.</param>
public sealed record AdRevenue(
    string MonetizationNetwork, string MediationNetwork, string Currency, double Revenue, IReadOnlyDictionary<string, string> Extras);

/// <summary>A desktop has none: what is sent goes nowhere.</summary>
public sealed class NoAttributionSdk : IAttributionSdk
{
    public void Init(string devKey, string appId, Action<string> onData, Action<string> onFail) => onFail("not available");

    public void SetCustomerUserId(string id) { }

    public void SetConsent(bool? agreed) { }

    public void Start() { }

    public string? GetId() => null;

    public void SendEvent(string name, IReadOnlyDictionary<string, string>? values) { }

    public void LogAdRevenue(AdRevenue revenue) { }
}

public enum MmpType { Appsflyer, Adjust }

/// <summary>Ships without keys, and then nothing is started.</summary>
public sealed class SOMmpSetting
{
    public MmpType mmp;
    public string devKey = "";
    public string appId = "";
    public string appToken = "";
    public string interstitialShowToken = "";
    public string interstitialDisplayedToken = "";
    public string rewardedShowToken = "";
    public string rewardedDisplayedToken = "";

    public static SOMmpSetting? Load() => Settings.Read<SOMmpSetting>(nameof(SOMmpSetting));
}
