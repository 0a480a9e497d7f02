namespace Tarvik.Ads;

/// <param name="Micros">Millionths of the currency, for one impression.</param>
/// <param name="Precision">0 unknown, 1 estimated, 2 the publisher's own, 3 precise.</param>
public sealed record MobileAdValue(long Micros, string Currency, int Precision);

/// <param name="Response">Of a load that was answered without an advert.</param>
public sealed record MobileAdError(int Code, string Message, MobileAdResponse? Response = null);

/// <param name="Extras">Among them the price, as "ad_value_string" and "ad_value_currency".</param>
/// <param name="AdSourceName">The adapter that filled.</param>
public sealed record MobileAdResponse(string ResponseId, IReadOnlyDictionary<string, string> Extras, string AdSourceName, string AdSourceInstanceName);
