namespace Velmora.Player;

/// <summary>
/// Cash and ownership lie in two files. A sale is noted on the disk before either changes, so that a game that is killed between the
/// two hands over, at its next start, what was paid for.
/// </summary>
public static class Till
{
    const string IdKey = "velmora.sale", CashKey = "velmora.sale.cash";

    /// <summary>Ends a sale that the last run left open. It must run before anything else changes the cash.</summary>
    public static void Settle()
    {
        if (Save.NoDisk || !Preferences.Has(IdKey))
            return;
        if (Economy.Cash < Preferences.GetInt(CashKey))
            Cosmetics.Deliver(Preferences.GetText(IdKey));
        Close();
    }

    /// <summary>False, with nothing changed, when the cash doesn't cover it.</summary>
    internal static bool Sell(string id, int price)
    {
        if (Economy.Cash < price)
            return false;
        Open(id);
        Economy.Spend(price, "shop", id);
        Cosmetics.Deliver(id);
        Close();
        return true;
    }

    internal static void Open(string id)
    {
        if (Save.NoDisk)
            return;
        Preferences.Set(IdKey, id);
        Preferences.Set(CashKey, Economy.Cash);
        Preferences.Flush();
    }

    static void Close()
    {
        if (Save.NoDisk)
            return;
        Preferences.Delete(IdKey);
        Preferences.Delete(CashKey);
        Preferences.Flush();
    }
}
