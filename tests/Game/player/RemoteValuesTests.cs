/*
 * Pushes remote settings as JSON through SCRemoteConfigs.OnData and reads what RemoteValues makes
 * of them. Send is the way in for each test. The cases cover limits, defaults, replacement by a
 * later push and values of the wrong type.
 */
using Newtonsoft.Json;
using Tarvik.Services.RemoteConfigCms;

namespace GameTests;

public class RemoteValuesTests
{
    internal static void Send(string json) =>
        new SCRemoteConfigs { configs = JsonConvert.DeserializeObject<Dictionary<string, object?>>(json) }.OnData();

    /// <summary>
    /// Numbers are clamped, as 25 to 10 for soundMaster, but NaN gives the default 1. Modes are
    /// trimmed and read without regard to case. Of the links, the https one is kept without its
    /// blanks, while a file link or a bare path becomes empty.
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
    public void EveryPushReplacesAllValues() => Rig.Run(() =>
    {
        Send("{freeHintNum: 3, hintGiftEvery: 4}");
        Assert.Equal((3, 4), (RemoteValues.FreeHintNum, RemoteValues.HintGiftEvery));
        Send("{freeHintNum: 9}");
        // The second push doesn't name hintGiftEvery, so it returns from 4 to its default 5.
        Assert.Equal((9, 5), (RemoteValues.FreeHintNum, RemoteValues.HintGiftEvery));
    });

    [Fact]
    public void AnUnreadableValueLeavesItsRecordAtTheDefaults() => Rig.Run(() =>
    {
        Send("{enableHint: false, hintGiftEvery: 'often', soundMaster: 2}");
        // One bad value resets its whole record, so enableHint is true again although false was
        // readable. SoundMaster belongs to another record and keeps its 2.
        Assert.Equal((true, 5, 2), (RemoteValues.HintOn, RemoteValues.HintGiftEvery, RemoteValues.SoundMaster));
    });
}
