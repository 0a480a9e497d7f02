namespace Tarvik.Ads;

public enum ConsentStatus { Unknown, NotRequired, Required, Obtained }

/// <summary>Asks the player, where the law wants it, what adverts may know.</summary>
public interface IConsent
{
    ConsentStatus Status { get; }

    /// <summary>Finds out whether consent is needed here; the answer is what went wrong, or none.</summary>
    void Update(Action<string?> done);

    /// <summary>Shows the form only where one is needed, and answers when it is gone.</summary>
    void ShowFormIfRequired(Action<string?> dismissed);

    /// <summary>What the form has stored, such as "IABTCF_PurposeConsents"; empty for nothing.</summary>
    string ReadString(string key);
}
