/*
 * Works out the consent status from the script and the stored preferences. Status is Unknown until
 * the answer to Update arrives, and the form appears only while it is Required, so Update has to
 * finish first.
 */
namespace Tarvik.Ads;

/// <summary>The local network's question for consent. The answer stays until the preferences are deleted.</summary>
public sealed class LocalConsent(LocalAdNetwork network) : IConsent
{
    const string PurposesKey = "IABTCF_PurposeConsents";
    const string All = "1111111111", None = "0000000000";

    bool known;

    public ConsentStatus Status =>
        !known ? ConsentStatus.Unknown
        : !network.Script.consentRequired ? ConsentStatus.NotRequired
        : Preferences.Has(PurposesKey) ? ConsentStatus.Obtained
        : ConsentStatus.Required;

    public void Update(Action<string?> done) => network.Later(network.Script.minLatency, () =>
    {
        known = true;
        done(null);
    });

    public void ShowFormIfRequired(Action<string?> dismissed)
    {
        // Without a stage nothing is asked or stored: dismissed still gets its answer, but Status
        // stays Required.
        if (Status != ConsentStatus.Required || network.Stage is not { } stage)
            network.Later(0, () => dismissed(null));
        else
            stage.AskConsent(agreed => network.Later(0, () => Store(agreed, dismissed)));
    }

    public string ReadString(string key) => Preferences.GetText(key);

    static void Store(bool agreed, Action<string?> dismissed)
    {
        // A refusal is stored as well, so Status becomes Obtained either way.
        Preferences.Set(PurposesKey, agreed ? All : None);
        dismissed(null);
    }
}
