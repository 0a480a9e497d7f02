namespace Velmora.MiniGames;

public static partial class MiniGames
{
    const int FullTestWallet = 250;

    /// <summary>The price of a skip before the host's scaling, by job number less one.</summary>
    static readonly int[] PRICE =
    [
        8, 8, 7, 8, 5, 10, 11, 5, 12, 4,
        8, 16, 15, 18, 9, 19, 21, 21, 11, 23,
        25, 25, 25, 13, 25, 25, 30, 15, 30, 17,
        35, 35, 35, 35, 19, 40, 40, 22, 40, 23,
        45, 45, 45, 45, 25, 50, 24, 25, 45, 25,
        50, 50, 55, 55, 25, 60, 55, 25, 55, 25,
        55, 25, 22, 30, 30, 30, 22, 30, 30, 30,
        23, 35, 35, 30, 24, 35, 35, 35, 24, 35,
        40, 40, 25, 35, 35, 40, 25, 40, 40, 45,
        30, 40, 45, 45, 30, 45, 45, 45, 30, 45,
        45, 50, 30, 45, 50, 50, 30, 50, 50, 55,
        30, 50, 50, 50, 35, 55, 55, 55, 35, 60,
        55, 60, 40, 55, 55, 60, 35, 55, 60, 55,
        40, 65, 65, 55, 40, 65, 60, 65, 45, 60,
        65, 65, 45, 70, 60, 70, 45, 70, 70, 70,
        45, 65, 65, 70, 45, 75, 75, 70, 45, 70,
        75, 75, 45, 75, 70, 75, 50, 80, 75, 80,
        45, 80, 80, 80, 50, 80, 75, 80, 55, 80,
        85, 80, 55, 85, 80, 80, 60, 85, 85, 80,
        55, 85, 90, 80, 60, 90, 85, 90, 55, 90,
        90, 85, 60, 90, 95, 95, 60, 100, 100, 95,
        60, 90, 100, 100, 65, 95, 105, 90, 70, 95,
        100, 100, 65, 105, 100, 100, 65, 100, 105, 100,
        70, 105, 110, 105, 70, 105, 100, 105, 70, 105,
        110, 110, 70, 105, 110, 110, 75, 115, 110, 115,
    ];

    /// <summary>The wallet behind the cash hooks until the host replaces them.</summary>
    public static int TestWallet { get; set; } = FullTestWallet;

    public static int Cash => GetCash?.Invoke() ?? 0;

    public static SkipOffer SkipNow =>
        OfferSkip(CashSkipAllowed?.Invoke() ?? false, AdSkipAllowed?.Invoke() ?? true, RewardedAdReady?.Invoke() ?? true);

    public static int WebPrice(int index) => PRICE[Math.Clamp(index, 0, PRICE.Length - 1)];

    public static int BuyPartPrice(int index) => PriceFor(index);

    /// <summary>Takes the price from the player's cash; false when it could not be paid.</summary>
    public static bool Spend(int price)
    {
        if (TrySpend?.Invoke(price) != true)
            return false;
        try
        {
            OnCash?.Invoke(Cash);
        }
        catch (Exception e)
        {
            // The money is gone by now: the player must get the skip whatever the cash display does.
            Log.Error($"[MiniGames] showing the cash failed", e);
        }
        return true;
    }

    /// <summary>With no advert ready, cash is the only way where it is allowed; where it isn't, the skip is free.</summary>
    public static SkipOffer OfferSkip(bool cashOn, bool adOn, bool adReady) =>
        new(cashOn, adOn && (!cashOn || adReady), adOn && !cashOn && !adReady);

    static int ReadTestWallet() => TestWallet;

    static bool SpendFromTestWallet(int price)
    {
        if (TestWallet < price)
            return false;
        TestWallet -= price;
        return true;
    }
}
