using Tarvik.Services;
using Tarvik.Services.Network;

namespace Tarvik.Ads;

/// <summary>Players in the United States get the batch ladder, all others the step-up ladder. The game server knows who is where.</summary>
public sealed class MultiCallMaxProvider3 : MultiCallMaxProviderParent
{
    const int AnswerSeconds = 5;

    /// <summary>Empty when the server couldn't tell; none before it has answered.</summary>
    string? _countryCode;

    Action? whenKnown;

    public override int GetIndex => 3;

    public bool IsUs => string.Equals(_countryCode, "us", StringComparison.OrdinalIgnoreCase);

    /// <summary>Asks the server once.</summary>
    public void WhenCountryIsKnown(Action next)
    {
        if (_countryCode != null)
        {
            next();
            return;
        }
        bool isAsked = whenKnown != null;
        whenKnown += next;
        if (isAsked)
            return;
        if (ZNetManager.Session == null)
            OnCountry(null);
        else
            new CSCountryCodeReq { code = AccountManager.Instance.Code }
                .AddSCListener<SCCountryCodeRsp>((reply, _, _) => OnCountry(reply?.countryCode), AnswerSeconds)
                .Send();
    }

    protected override FormatLadder MakeLadder(AdType type) => new CountryLadder(this, type);

    void OnCountry(string? code)
    {
        _countryCode = code ?? "";
        whenKnown?.Invoke();
    }
}
