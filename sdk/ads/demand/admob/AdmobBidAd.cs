using System.Globalization;

namespace Tarvik.Ads;

public abstract class AdmobBidAd
{
    public static string FormatUsd(double revenue) => revenue.ToString("0.########", CultureInfo.InvariantCulture);
}
