namespace Tarvik.Ads;

/// <summary>Reads the core segment of a consent string of the IAB's Transparency and Consent Framework, version 2.</summary>
public static class TCStringParser
{
    const int PurposeStoreAccess = 1, PurposePersonalisedAds = 4;

    /// <summary>From the version to the special features: what comes before the purposes.</summary>
    const int HeadBits = 6 + 36 + 36 + 12 + 12 + 6 + 12 + 12 + 6 + 1 + 1 + 12;

    /// <summary>Legitimate interests, treatment of purpose one and the publisher's country: what comes before the vendors.</summary>
    const int MiddleBits = 24 + 1 + 12;

    /// <summary>An empty string agrees to nothing; a broken one throws.</summary>
    public static TCString Parse(string? tcString)
    {
        var consents = new TCString();
        if (string.IsNullOrEmpty(tcString))
            return consents;
        var bits = new BitReader(Base64UrlDecode(tcString.Split('.')[0]));
        bits.ReadString6x2(HeadBits);
        for (int purpose = 1; purpose < consents.PurposeConsents.Length; purpose++)
            consents.PurposeConsents[purpose] = bits.ReadBool();
        bits.ReadString6x2(MiddleBits);
        ReadVendors(bits, consents);
        return consents;
    }

    public static byte[] Base64UrlDecode(string input)
    {
        string padding = (input.Length % 4) switch { 2 => "==", 3 => "=", _ => "" };
        return Convert.FromBase64String(input.Replace('-', '+').Replace('_', '/') + padding);
    }

    public static bool AllowsPersonalisedAds(TCString? tcf, int vendorId) =>
        tcf != null && tcf.HasPurposeConsent(PurposeStoreAccess) && tcf.HasPurposeConsent(PurposePersonalisedAds)
        && tcf.HasVendorConsent(vendorId);

    static void ReadVendors(BitReader bits, TCString consents)
    {
        int largest = bits.ReadInt(16);
        bool inRanges = bits.ReadBool();
        if (!inRanges)
        {
            for (int id = 1; id <= largest; id++)
            {
                if (bits.ReadBool())
                    consents.AddVendor(id);
            }
            return;
        }
        for (int entries = bits.ReadInt(12); entries > 0; entries--)
        {
            bool isRange = bits.ReadBool();
            int first = bits.ReadInt(16), last = isRange ? bits.ReadInt(16) : first;
            for (int id = first; id <= last; id++)
                consents.AddVendor(id);
        }
    }
}
