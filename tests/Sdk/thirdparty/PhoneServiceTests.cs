/*
 * Replaces analytics, store review and games sign-in with scripted versions that write each call
 * to Layer.Diary, then compares the diary with the expected sequence. The fakes answer their
 * callbacks inside the call, so the order of entries follows the order in which the services act.
 * The last test covers the self-creating singleton base, using a class of its own.
 */
namespace SdkTests;

/// <summary>The bridges to what a phone has and a desktop doesn't, over scripted ones.</summary>
public class PhoneServiceTests
{
    sealed class Analytics(bool available) : IAppAnalyticsSdk
    {
        public void CheckDependencies(Action<bool> onAnswer) => onAnswer(available);

        public void SetUserId(string id) { }

        public void CollectCrashes() => Layer.Diary.Add("crashes");

        /// <summary>
        /// Trim removes the space left behind when an event has no parameters.
        /// </summary>
        public void LogEvent(string name, params (string Name, object Value)[] parameters) =>
            Layer.Diary.Add($"{name} {string.Join(' ', parameters.Select(p => $"{p.Name}={p.Value}"))}".Trim());
    }

    sealed class Card(bool shows) : IStoreReviewFlow
    {
        public void Show(Action<bool> onDone)
        {
            Layer.Diary.Add("card");
            onDone(shows);
        }
    }

    /// <summary>
    /// A silent sign-in is always cancelled and one that asks the player always succeeds, so a test
    /// can tell which kind led to being signed in.
    /// </summary>
    sealed class Games : IGamesServices
    {
        public bool IsConfigured => true;
        public bool IsAuthenticated { get; set; }
        public string? PlayerId => IsAuthenticated ? "me" : null;
        public string? PlayerName => null;

        public void Authenticate(bool asksPlayer, Action<string> onAnswer)
        {
            Layer.Diary.Add(asksPlayer ? "asks" : "silent");
            IsAuthenticated = asksPlayer;
            onAnswer(asksPlayer ? "Success" : "Cancelled");
        }

        public void ReportProgress(string achievementId, float percent, Action<bool> onAnswer) => Layer.Diary.Add($"{achievementId} {percent}");

        public void Increment(string achievementId, int steps, Action<bool> onAnswer) => Layer.Diary.Add($"{achievementId} +{steps}");

        public void ShowAchievements() => Layer.Diary.Add("screen");
    }

    /// <summary>
    /// "too early" is expected in neither case, being logged before the dependency answer has been
    /// handled. Without the dependencies the crash collection, level and earning entries are
    /// missing too, but the advert event still arrives.
    /// </summary>
    [Theory]
    [InlineData(true, "crashes; level_start 12=0; earn virtual_currency_name=gold value=5 source=job; ad_impression")]
    [InlineData(false, "ad_impression")]
    public void AppAnalyticsHearsNothingBeforeItIsReady(bool available, string heard) => Rig.Run(() =>
    {
        FirebaseInit.Sdk = new Analytics(available);
        Layer.Start();
        TarvikFirebaseLog.Log("too early");
        Rig.Frames(2);
        GameEvent<int>.Emit(ZLevelManager.EVENT_BUS_LEVEL_START, 12);
        TarvikFirebaseLog.Log("earn", "gold", 5.0, "job");
        TarvikFirebaseLog.LogKvn("native", null, null, 250_000, null, null);
        Assert.StartsWith(heard, string.Join("; ", Layer.Diary));
        // 250,000 millionths are reported as 0.25, and a null currency leaves the value after
        // "currency=" empty.
        Assert.EndsWith("currency= value=0.25", Layer.Diary[^1]);
    });

    /// <summary>
    /// Two stars lead nowhere and three bring up the review card. With four the card reports that
    /// it did not show, so the store page is opened as well, its address built on the configured
    /// host.
    /// </summary>
    [Theory]
    [InlineData(2, true, "")]
    [InlineData(3, true, "card")]
    [InlineData(4, false, "card; https://store.example/store/apps/details?id=com.tarvik.velmora")]
    public void AGoodRatingGoesToTheStore(int star, bool cardShows, string happened)
    {
        // The settings file is written before Rig.Run because its path is passed in as a start
        // argument.
        string file = Path.GetTempFileName();
        File.WriteAllText(file, """{ "SO_ZCM_ReviewApp_Config": { "storeHost": "https://store.example/" } }""");
        Rig.Run(() =>
        {
            Browser.Opened += Layer.Diary.Add;
            // -1 stands for no rating given yet.
            Assert.Equal(-1, ReviewAppManager.Instance.LastStarReview);
            ReviewAppManager.Instance.Flow = new Card(cardShows);
            var popup = new Node("popup").Add<UIPopupReviewApp>();
            Rig.Frames();
            popup.OnClickStar(star);
            popup.Confirm();
            Rig.Frames();
            Assert.Equal((star, happened), (ReviewAppManager.Instance.LastStarReview, string.Join("; ", Layer.Diary)));
        }, Settings.Switch, file);
        File.Delete(file);
    }

    [Fact]
    public void AchievementsNeedASignedInPlayer() => Rig.Run(() =>
    {
        GamesServices.Current = new Games();
        GameEvent.Register(GooglePlayGamesController.EVENT_SIGNED_IN, () => Layer.Diary.Add("signed in"));
        Layer.Start();
        var games = GooglePlayGamesController.Instance;
        // Nobody is signed in, so this progress is dropped: no "first 50" appears in the diary.
        games.ReportProgressAchievement("first", 50);
        // Asking for the screen while signed out asks the player to sign in instead. The screen
        // does not follow by itself; only the later call writes "screen".
        games.ShowAchievementsUI();
        Rig.Frames();
        games.IncrementAchievement("first", 2);
        games.ShowAchievementsUI();
        Assert.Equal(["silent", "asks", "signed in", "first +2", "screen"], Layer.Diary);
    });

    public class Solo : AutoSingleton<Solo>;

    [Fact]
    public void AnAutomaticSingletonIsMadeOnceOrFound() => Rig.Run(() =>
    {
        // IsNull only looks. Had it made an instance, the hand-placed one below would not be the
        // first.
        Assert.True(Solo.IsNull);
        var first = new Node("elsewhere").Add<Solo>();
        var second = new Node("second").Add<Solo>();
        Rig.Frames();
        // The first component keeps the role and the later one is destroyed.
        Assert.Equal((first, false), (Solo.Instance, second.Alive));
        first.Node.DestroyNow();
        Assert.True(Solo.IsNull);
        // With none left, reading Instance makes a new one under the shared parent node.
        Assert.Equal("[SingletonThirdParty]", Solo.Instance.Node.Parent!.Name);
        Assert.Same(Solo.Instance, Solo.Instance);
    });
}
