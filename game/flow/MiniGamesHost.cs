using Velmora.MiniGames;
using Puzzles = Velmora.MiniGames.MiniGames;

namespace Velmora.Flow;

/// <summary>Hands the mini-games what they need of the game, and warms their view up at a moment when a hitch won't be seen.</summary>
public sealed class MiniGamesHost : Component
{
    const string SkipPlacement = "minigame_skip";

    /// <summary>When no quiet moment has come by then, the view is warmed anyway.</summary>
    const float PatienceSeconds = 6;

    // A skip costs a share of the web version's price: 8/28 of it in the first job, and more with every job.
    const double ShareStep = 0.45, ShareAbove = 8, ShareBelow = 28;

    double since = -1;

    public static void Wire()
    {
        Puzzles.HostLanguage = () => Lang.Id;
        Puzzles.ShowRewardedAd = done => Ads.ShowRewarded(SkipPlacement, done);
        Puzzles.RewardedAdReady = () => Ads.Offered && Ads.Ready;
        Puzzles.NoAdToShow = () => Ads.NoAdToShow;
        Puzzles.AdSkipAllowed = () => RemoteValues.SkipMiniOn && SkipJobReached() && Ads.Allowed(SkipPlacement);
        Puzzles.CashSkipAllowed = () => RemoteValues.SkipMiniCashOn && SkipJobReached();
        Puzzles.PriceFor = PriceFor;
        double openedAt = double.NegativeInfinity;
        Puzzles.Opened = () =>
        {
            openedAt = Clock.Real;
            GameAudio.PanelOpen();
        };
        Puzzles.Closed = UiInput.Closed;
        WebGames.Address = LevelPacks.GameFile;
        WebGames.Download = LevelPacks.Download;
        // A press that comes so soon is one more for what opened the puzzle.
        MiniGameView.PressClaimed = point => Clock.Real - openedAt < UiInput.SettleSeconds || UiInput.Claimed(point);

        MiniAudio.SoundOn = () => Save.Data.sound;
        MiniAudio.MixOf = GameAudio.MixOf;
        MiniAudio.Master = () => GameAudio.Master;
        MiniAudio.Louder = GameAudio.Louder;
        MiniAudio.Collection = new CollectionTakes();
        MiniAudio.Played = (name, _, _, _) => GameAudio.DuckFor(name);
        MiniHaptics.OnVibrate = HapticFeel.Buzz;
        MiniHaptics.OnVibratePattern = HapticFeel.Buzz;
    }

    public static void Spawn() => new Node("MiniGamesWarm").Add<MiniGamesHost>();

    public static bool SkipJobReached() => GameFlow.Instance is not { } flow || flow.JobIndex + 1 >= RemoteValues.LevelShowSkipMini;

    protected override void OnTick()
    {
        if (GameFlow.Instance is not { Booted: true } flow || Puzzles.IsOpen)
            return;
        if (since < 0)
            since = Clock.UnscaledTime;
        if (Busy(flow) && Clock.UnscaledTime - since < PatienceSeconds)
            return;
        if (MiniGameView.Prewarm())
            Node.Destroy();
    }

    static bool Busy(GameFlow flow)
    {
        if (!flow.dayCard.Up)
            return !flow.Cinematic;
        return !flow.CardOnScreen || (flow.dayCard.Dropping && !flow.dayCard.Held);
    }

    static int PriceFor(int index)
    {
        double growth = ShareStep * Math.Max(index, 0);
        double share = (growth + ShareAbove) / (growth + ShareBelow);
        return Math.Max(1, (int)Math.Round(share * Puzzles.WebPrice(index), MidpointRounding.AwayFromZero));
    }
}
