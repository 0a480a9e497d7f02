namespace Tarvik.Ads;

/// <summary>Which purposes and vendors the player has agreed to.</summary>
public sealed class TCString
{
    const int Purposes = 24;

    readonly HashSet<int> _vendorConsented = [];

    /// <summary>By the purpose's number; the first place stays empty.</summary>
    public bool[] PurposeConsents { get; } = new bool[Purposes + 1];

    public bool HasPurposeConsent(int purposeId) => purposeId is >= 1 and <= Purposes && PurposeConsents[purposeId];

    public bool HasVendorConsent(int vendorId) => _vendorConsented.Contains(vendorId);

    public void AddVendor(int id) => _vendorConsented.Add(id);
}
