/*
 * Checks how RemoteValues reads settings that come from outside, which may be missing, out of
 * range or unreadable. Send hands JSON to ZConfig the way a delivery would, and the tests then
 * read the static properties. Reading goes through a record that is kept for a while, so time and
 * new deliveries matter too.
 */
using Newtonsoft.Json;
using Tarvik.Services;

namespace GameTests;

public class RemoteValuesTests
{
    /// <summary>
    /// ZConfig asks by record type, so one JSON text serves several records, each taking the fields
    /// it knows.
    /// </summary>
    internal static void Send(string json) => ZConfig.Deliver(type => JsonConvert.DeserializeObject(json, type));

    /// <summary>
    /// A number beyond its range moves to the nearest limit, so 25 becomes 10, while NaN falls back
    /// to 1. Modes ignore case and blanks, and a link that is no web address becomes empty.
    /// </summary>
    [Theory]
    [InlineData("{}", nameof(RemoteValues.ReviewFirstLevel), 8)]
    [InlineData("{levelShowHint: 0}", nameof(RemoteValues.LevelShowHint), 2)]
    [InlineData("{levelShowSkipMini: 0}", nameof(RemoteValues.LevelShowSkipMini), 1)]
    [InlineData("{review_every: -4}", nameof(RemoteValues.ReviewEvery), 0)]
    [InlineData("{soundMaster: 0}", nameof(RemoteValues.SoundMaster), 0.01f)]
    [InlineData("{soundMaster: 25}", nameof(RemoteValues.SoundMaster), 10f)]
    [InlineData("{soundMaster: NaN}", nameof(RemoteValues.SoundMaster), 1f)]
    [InlineData("{interCleanedMode: ' ALL '}", nameof(RemoteValues.InterCleanedMode), 2)]
    [InlineData("{interCleanedMode: null}", nameof(RemoteValues.InterCleanedMode), 0)]
    [InlineData("{fbPageUrl: ' https://example.org/shop '}", nameof(RemoteValues.FbPageUrl), "https://example.org/shop")]
    [InlineData("{fbGroupUrl: 'file:///bin/sh'}", nameof(RemoteValues.FbGroupUrl), "")]
    [InlineData("{customerCareUrl: '/usr/bin/reboot'}", nameof(RemoteValues.CustomerCareUrl), "")]
    public void ValuesAreKeptInRange(string sent, string property, object read) => Rig.Run(() =>
    {
        Send(sent);
        Assert.Equal(read, typeof(RemoteValues).GetProperty(property)!.GetValue(null));
    });

    [Fact]
    public void ARecordIsKeptForTenSecondsOrUntilAnUpdate() => Rig.Run(() =>
    {
        int asked = 0;
        // The count shows how often a record was really fetched: 1 still holds after 5 seconds,
        // and after 11 it is 2.
        ZConfig.Deliver(_ => new HintRemoteConfig { freeHintNum = ++asked });
        Assert.Equal(1, RemoteValues.FreeHintNum);
        Clock.Skip(5);
        Assert.Equal(1, RemoteValues.FreeHintNum);
        Clock.Skip(6);
        Assert.Equal(2, RemoteValues.FreeHintNum);
        Send("{freeHintNum: 9}");
        Assert.Equal(9, RemoteValues.FreeHintNum);
    });

    /// <summary>
    /// One bad field spoils its whole record, so enableHint reads true although false was sent. Two
    /// reads give one warning.
    /// </summary>
    [Fact]
    public void AnUnreadableRecordGivesItsDefaultsAndOneWarning() => Rig.Run(() =>
    {
        Send("{enableHint: false, hintGiftEvery: 'often'}");
        Assert.Equal((true, 5), (RemoteValues.HintOn, RemoteValues.HintGiftEvery));
        Assert.Equal(1, Rig.CountLogged("[remote] HintRemoteConfig not readable"));
    });
}
