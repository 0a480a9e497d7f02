namespace Velmora.Bench;

// What the bench itself pays for a job, when nobody takes the won job off it.
public sealed partial class BenchGame
{
    const string CashKey = "velmora.cash";

    /// <summary>Where the cash is kept: in a preference, unless somebody brings a better purse before the boot.</summary>
    public Func<int> ReadCash = () => Preferences.GetInt(CashKey);
    public Action<int> StoreCash = cash =>
    {
        Preferences.Set(CashKey, cash);
        Preferences.Flush();
    };

    /// <summary>After paying, the bench begins the next job.</summary>
    public bool autoNext = true;

    public async TweenTask Won(Level level, int index)
    {
        var stats = level.stats;
        long pay = Invoice(index, stats.seconds, stats.parSeconds, stats.mistakes, stats.replaced);
        StoreCash((int)Math.Min(ReadCash() + pay, int.MaxValue));
        JobWon?.Invoke(index);

        await tw.Wait(0.5f);
        if (Level != level)
            return;
        GameAudio.Play("SFX_Cash");
        Hud.CountCash(ReadCash());

        await tw.Wait(2.5f);
        if (Level == level && autoNext)
            StartJob(index + 1);
    }

    bool TrySpend(int price)
    {
        bool enough = ReadCash() >= price;
        if (enough)
            StoreCash(ReadCash() - price);
        return enough;
    }

    public static int JsRound(double x) => double.IsFinite(x) ? Maths.RoundHalfUp(x) : int.MinValue;

    /// <inheritdoc cref="Economy.MagnifierPrice"/>
    public static int MagnifierPrice(int job) => Economy.MagnifierPrice(job);

    /// <summary>5 to 20 % above the price of a hint, by a throw that is always the same for one job.</summary>
    public static int Fee(int index)
    {
        double x = Math.Sin((index + 1) * 12.9898) * 43758.5453;
        return JsRound(((x - Math.Floor(x)) * 0.15 + 1.05) * MagnifierPrice(index + 1));
    }

    public static int PartPrice(int index) => Math.Max(2, JsRound(Fee(index) * 0.15));

    /// <summary>The fee less the parts, with tips for quick and for careful work; always enough to buy a hint.</summary>
    public static int Invoice(int index, float seconds, float parSeconds, int mistakes, int replaced)
    {
        int fee = Fee(index);
        int pay = fee - Math.Max(0, replaced) * PartPrice(index);
        if (seconds <= parSeconds)
            pay += Math.Max(1, JsRound(fee * 0.06));
        if (mistakes <= 2)
            pay += Math.Max(1, JsRound(fee * 0.05));
        return Math.Max(JsRound(MagnifierPrice(index + 1) * 1.02), pay);
    }
}
