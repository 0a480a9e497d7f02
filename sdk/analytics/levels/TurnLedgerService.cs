namespace Tarvik.Analytics;

/// <summary>Which measures the game feeds to the ledger.</summary>
public sealed class TurnCaps
{
    public bool busy;
    public bool actions;
    public bool ineffectiveTap;
    public bool speed;
    public bool screen;
}

/// <summary>Splits a turn's time into what it was spent on.</summary>
public sealed class TurnLedgerService : MySingleton<TurnLedgerService>
{
    public TurnCaps? Caps => null;

    public void Begin(string? turnId, int segmentNo) { }

    public void End() { }

    public void OnFullscreenAdShown(string? adWhen, string? triggerTurnId) { }

    public void OnFullscreenAdEnded() { }

    public void OnPopupChanged(PopupKind? kind) { }

    public void OnOfferShown() { }
}
