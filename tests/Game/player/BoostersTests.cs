/*
 * Checks that the stock of hints and the count of gifts stay right through repeats, restarts, old
 * preferences and a server record. Snapshot gives both numbers, hints first.
 */
using Tarvik.Services;

namespace GameTests;

public class BoostersTests
{
    [Fact]
    public void GiftsComeOnceAndHintsOutliveTheRun() => Rig.Run(() =>
    {
        Assert.False(Boosters.UseHint("clock"));
        // The number is a running total, so 1, 3, 3, 2 bring only three hints. One is used, which
        // leaves 2.
        foreach (int earned in new[] { 1, 3, 3, 2 })
            Boosters.GiveGifts(earned, "clock");
        Boosters.Give(-4, Boosters.FromAds, "clock");
        Assert.True(Boosters.UseHint("clock"));
        Rig.Restart();
        Assert.Equal((2, 3), Boosters.Snapshot());

        Save.Reset();
        Assert.Equal((0, 0), Boosters.Snapshot());
    });

    [Theory]
    [InlineData(3, 4)]
    [InlineData(-2, 1)]
    public void OldHintsMoveInOnce(int old, int hints) => Rig.Run(() =>
    {
        Boosters.Restore((1, 4));
        Preferences.Set("hintsFree2", old);
        Preferences.Set("hintsGiven", 2);
        Preferences.Flush();
        // The second restart must not add the old hints again: 1 + 3 stays 4. A negative old count
        // adds nothing.
        for (int run = 0; run < 2; run++)
        {
            Rig.Restart();
            Assert.Equal((hints, 4), Boosters.Snapshot());
        }
    });

    [Fact]
    public void TheServersRecordTakesOver() => Rig.Run(() =>
    {
        Boosters.Give(2, Boosters.FromAds, null);
        AccountManager.Instance.UpdateGameDataFromServer(new BoosterData { Hint = { Quantity = 7 } });
        Boosters.UseHint(null);
        // The server's 7 replaces the 2 instead of adding to it, and the wallet follows when one
        // is used.
        Assert.Equal((6, 6), (Boosters.Hints, Economy.Wallet.GetResourceValueIntInCollector(Boosters.Hint)));
    });
}
