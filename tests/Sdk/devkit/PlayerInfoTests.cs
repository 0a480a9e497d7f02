/*
 * Checks the player's counters, the user parameters built from them, the device's ids and the
 * version number. FakeTime moves the days, and Layer.Relaunch starts the services again on the
 * data already saved, which shows what outlives a run. Ids come from DeviceIds.Platform, which
 * tests replace before the first id is read.
 */
using Tarvik.Services;

namespace SdkTests;

public class PlayerInfoTests
{
    const double Day = 86400;

    /// <summary>
    /// Each member tries one rule for custom parameters: level meets an existing key and loses to
    /// it, a key can be renamed or ignored, and a null value keeps its key unless RemoveIfNull is
    /// set.
    /// </summary>
    public class Extras : ACustomInfoService
    {
        public int level = 99;
        [ZKey(Name = "renamed")] public string original = "x";
        [ZKey(Ignore = true)] public int ignored;
        [ZKey(RemoveIfNull = true)] public string? absent;
        public string? empty;
    }

    /// <summary>
    /// The text "throw" makes the installation id fail, and Advertising can change later, as it
    /// does after consent.
    /// </summary>
    sealed class Phone(string? installation, string? advertising) : IPlatformIds
    {
        public string? Advertising { get; set; } = advertising;

        public string? InstallationId() => installation == "throw" ? throw new IOException() : installation;

        public string? AdvertisingId() => Advertising;
    }

    /// <summary>
    /// A property and not a field, so each use asks for the current instance, also after a
    /// relaunch.
    /// </summary>
    static ZPlayerInfoService Player => ZPlayerInfoService.Instance;

    [Fact]
    public void RunsDaysAndForegroundTimeAreCountedAcrossLaunches() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        Layer.Relaunch();
        Assert.Equal((1, 1, true, 0), Facts());

        time.Pass(10.7);
        App.SetPaused(true);
        time.Pass(100);
        // The 100 s in the background do not count, and play time is kept in whole seconds.
        Assert.Equal(10, Player.Session.TotalPlayTime.TotalSeconds);
        App.SetPaused(false);
        time.Pass(5);
        // Play time is 10 s and 5 s more, while session time runs on through the pause: 10.7 + 100
        // + 5 = 115.7.
        Assert.Equal((15, 115), ((int)Player.Session.TotalPlayTime.TotalSeconds, (int)Player.Session.SessionTime.TotalSeconds));

        Layer.Relaunch();
        // A second launch on the same day raises only the session number.
        Assert.Equal((2, 1, false, 0), Facts());
        App.SetPaused(true);
        time.Pass(3 * Day);
        Layer.Relaunch();
        // Active days count the days with a launch, so they go from 1 to 2, while retention counts
        // the 3 days since the first one.
        Assert.Equal((3, 2, true, 3), Facts());
        Assert.Equal(15, Player.Session.TotalPlayTime.TotalSeconds);

        static (int, int, bool, int) Facts() =>
            (Player.Session.SessionId, Player.Session.ActiveDays, Player.Session.RetentionChanged, Player.Session.Retention);
    });

    [Fact]
    public void ADaysPlayIsCountedByTheServersClock() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        Layer.Relaunch();
        Rig.Restart();
        using var platform = new FakePlatform();
        // Only here is it tomorrow.
        time.Pass(Day);
        Layer.Start();
        // The local clock is a day ahead, so the test waits until the server's time has settled
        // that no new day began.
        Rig.UntilWorkersDo(() => !Player.Session.RetentionChanged, seconds: 20);
        Assert.Equal(1, Player.Session.ActiveDays);
    });

    [Fact]
    public void TheUserParametersKeepTheirOrderAndOutliveTheRun() => Rig.Run(() =>
    {
        // Half an hour before midnight UTC: a date taken in a zone further east would already be
        // 10 March.
        using var time = new FakeTime { Wall = new DateTimeOffset(2024, 3, 9, 23, 30, 0, TimeSpan.Zero) };
        Layer.Relaunch();
        Assert.Equal(36, WithoutBuild(ZCentralUserParamService.Instance.GetUserParams()).Count());

        Player.General.MaxPassedLevel = 12;
        // A lower level does not replace the highest one, so 12 is what is reported below.
        Player.General.MaxPassedLevel = 7;
        // Watched ads are counted per type, so the reward ad below starts at 1 again.
        Assert.Equal((1, null), Player.Ad.NewAdWatched(AdType.Interstitial, null));
        Assert.Equal((1, 0.02), Player.Ad.NewAdWatched(AdType.Reward, 0.02));
        Player.Iap.RecordNewIap("small", 0.99m, "EUR", 3);
        time.Pass(Day);
        Player.Iap.RecordNewIap("large", 4.99m, "EUR", 8);
        // A purchase in another currency counts as the third and last one but stays out of the
        // sums: the maximum remains 4.99 and the total 0.99 + 4.99 = 5.98.
        Player.Iap.RecordNewIap("abroad", 500m, "JPY", 9);

        Layer.Relaunch(typeof(Extras));
        var pairs = ZCentralUserParamService.Instance.GetUserParams();
        Assert.Equal(
            "accountId level maxPassedLevel installVersion installDay installDayLocal activeDays sessionId sessionUid firstLogin "
            + "totalPlayTime retentionDay adLtv interAdCount rewardAdCount firstInAppLv firstInAppDateStr firstInAppProduct lastInAppLv "
            + "lastInAppDateStr lastInAppProduct inAppCount platform appVersion deviceId deviceOs deviceName deviceModel screenWidth "
            + "screenHeight screenDpi deviceGpu deviceCpu deviceRam deviceGpuRam deviceCpuCount deviceCpuFrequency language idFv "
            + "inAppMax inAppTotal inAppCurrency abTestingValue abTestingVariable appsflyer_id sdkVersion renamed empty",
            string.Join(' ', WithoutBuild(pairs)));
        Assert.Equal(
            [12, 0.02, 3, "2024-03-09", "small", "2024-03-10", "abroad", 3, 4.99m, 5.98m, "EUR", SystemInformation.Device.DeviceUUID],
            ("level adLtv firstInAppLv firstInAppDateStr firstInAppProduct lastInAppDateStr lastInAppProduct inAppCount inAppMax "
                + "inAppTotal inAppCurrency accountId").Split(' ').Select(key => pairs[key]));

        // A developer's build marks itself.
        static IEnumerable<string> WithoutBuild(FieldMap pairs) => pairs.Keys.Except(["isTest", "testSource"]);
    });

    /// <summary>
    /// Each Rig.Run acts as an installation of its own, and the restart within it must find the
    /// same id again.
    /// </summary>
    [Fact]
    public void TheDeviceIdStaysWithAnInstallationAndDiffersBetweenTwo()
    {
        var ids = new List<string>();
        for (int installation = 0; installation < 2; installation++)
        {
            Rig.Run(() =>
            {
                ids.Add(SystemInformation.Device.DeviceUUID);
                Rig.Restart();
                Assert.Equal(ids[^1], AccountManager.Instance.AccountInfo.device_id);
            });
        }
        Assert.NotEqual(ids[0], ids[1]);
    }

    /// <summary>
    /// The installation id comes first, then the advertising id, then a generated one of 40 hex
    /// digits. "UNKNOWN" and the three-letter "abc" are rejected, and an exception counts as having
    /// no id.
    /// </summary>
    [Theory]
    [InlineData("abcd", "advert", "^abcd$")]
    [InlineData("UNKNOWN", "advert", "^advert$")]
    [InlineData("abc", "advert", "^advert$")]
    [InlineData("throw", null, "^[0-9a-f]{40}$")]
    public void TheFirstValidIdIsTheDevices(string installation, string? advertising, string pattern) => Rig.Run(() =>
    {
        DeviceIds.Platform = new Phone(installation, advertising);
        Assert.Matches(pattern, SystemInformation.Device.DeviceUUID);
    });

    [Fact]
    public void TheAdvertisingIdIsReadAgainAfterConsent() => Rig.Run(() =>
    {
        var phone = new Phone("abcd", null);
        DeviceIds.Platform = phone;
        Assert.Equal("---advertisingId-not-initialized---", SystemInformation.Device.AdvertisingID);
        phone.Advertising = "advert";
        // The event triggers the new reading even though its value is false.
        GameEvent<bool>.Emit(Const.UMP_COMPLETE_EVENT, false);
        Assert.Equal("advert", SystemInformation.Device.AdvertisingID);
    });

    [Theory]
    [InlineData("1.2.3.4", 1_002_003)]
    [InlineData("2.10", 2_010_000)]
    [InlineData("1.x.5", 1_000_005)]
    [InlineData("", 0)]
    public void VersionsCompareAsNumbers(string version, int number) => Rig.Run(() =>
    {
        SdkSettings.Current.version = version;
        Assert.Equal(number, ApkInfo.Instance.app_version_int);
    });
}
