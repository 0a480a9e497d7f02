/*
 * Checks what a record holds once it is decorated, turned into a dictionary or sent: its running
 * numbers, the order in which sources of fields win, the correction of bad values and the written
 * form of enumerations. Each test runs inside Rig.Run and calls Layer.Start before it uses the
 * services. Rig.Restart followed by another Layer.Start plays the next run of the game, which
 * shows what was stored and what lived in memory alone. Where arrived records matter, a
 * FakePlatform is made before Layer.Start and read through Flushed; the other tests look at
 * ToDictionary or at the corrected object itself.
 */
using Newtonsoft.Json.Linq;
using Tarvik.Analytics;

namespace SdkTests;

public class DecorationTests
{
    /// <summary>
    /// Declares no fields of its own, so whatever the test finds in its dictionary was added by the
    /// library.
    /// </summary>
    sealed class Span : ATarvikLog
    {
        public override bool IsSpanRecord => true;
        public override string Event => "z_sdk_span";
    }

    [Fact]
    public void TheNumbersOfAnEventGoOnAcrossRuns() => Rig.Run(() =>
    {
        using var platform = new FakePlatform();
        Layer.Start();
        var first = new ZPropertyLog("colour", "red", 1, null);
        LogDecorService.Instance.DecorPreview(first);
        // The preview shows the number without using it up: the first real send below still
        // carries 0.
        Assert.Equal(0, first.logTypeCreateId);
        first.Send();
        first.Send();
        new ZPropertyLog("colour", "blue", 1, 3).Send();
        // The same record twice has one number.
        Assert.Equal(["0 0", "0 0", "1 1"], platform.Flushed("property_data")
            .Select(log => $"{log["logTypeCreateId"]} {log["logTypeSendId"]}"));
        Assert.Equal(DateTime.Now.ToString("yyyy-MM-dd"), (string?)platform.Log.Records[0]["createdDateLocal"]);
        Assert.False(platform.Log.Records[0].ContainsKey("currentLevel"));

        // The counter outlives the run: "blue" took 1, so "green" takes 2. The second platform
        // starts empty, which makes "green" its first record.
        Rig.Restart();
        using var next = new FakePlatform();
        Layer.Start();
        new ZPropertyLog("colour", "green", 1, null).Send();
        Assert.Equal(2, (int)next.Flushed("property_data")[0]["logTypeCreateId"]!);
    });

    /// <summary>The record's own fields win over the player's, those over the parameters, and those over free extras.</summary>
    [Fact]
    public void NobodyTakesTheKeyOfSomebodyHigher() => Rig.Run(() =>
    {
        Layer.Start();
        TarvikBigDataController.Common.Set("branch", "spring");
        // Each key meets a rival: uuid loses to the record, level 99 to the player's 0, branch to
        // the common "spring" and eventWhere to the parameter's "shop". The spelling event_where
        // is a key of its own and keeps "y".
        var extras = new FieldMap { ["eventWhere"] = "x", ["event_where"] = "y", ["level"] = 99, ["branch"] = "x", ["none"] = null };
        extras["uuid"] = "x";
        var log = new ZEventLog(new OldCodeSupportEventParam { eventName = "sale", eventWhere = "shop", extraMeta = extras });
        var pairs = log.ToDictionary();
        Assert.Equal((log.uuid, 0, "spring", "shop", "y"),
            (pairs["uuid"], pairs["level"], pairs["branch"], pairs["eventWhere"], pairs["event_where"]));
        Assert.Equal("Unknown", pairs["eventWhen"]);
        Assert.DoesNotContain("none", pairs.Keys);
        // The parameter object and its extras are spread out into the dictionary, so their
        // containers must not appear beside the spread fields.
        Assert.DoesNotContain("param", pairs.Keys);
        Assert.DoesNotContain("extraMeta", pairs.Keys);

        // Here the map of parameters stays together as JSON text under paramsStr, while the fields
        // of the label parameter are spread out.
        pairs = new ZEventLog("sale", new FieldMap { ["price"] = 3 }, null, new LabelParam { labelKey = "mat" }).ToDictionary();
        Assert.Equal(("sale", """{"price":3}""", "mat"), (pairs["eventName"], pairs["paramsStr"], pairs["labelKey"]));
    });

    [Fact]
    public void BadValuesAreReplacedAndSaid() => Rig.Run(() =>
    {
        Layer.Start();
        string said = "Dwh Log invalid field: the value of field ";
        Rig.ExpectLog(said + "eventName of EventParam must be non-blank");
        Rig.ExpectLog(said + "currentLevel of EventParam must be non-negative, input value '-2'");
        Rig.ExpectLog(said + "priority of ZPropertyLog must be non-negative, input value '-1'");
        Rig.ExpectLog(said + "duration of LevelFailParamV2 must be non-negative, input value '-00:00:01' — dropped");
        var param = new EventParam { eventName = " ", currentLevel = -2 };
        // Building the log corrects the caller's parameter object in place, which is why param
        // itself is read afterwards.
        _ = new ZEventLog(param);
        Assert.Equal(("Unknown", 0), (param.eventName, param.currentLevel));
        Assert.Equal(0, new ZPropertyLog("a", "b", -1, null).priority);
        var fail = new LevelFailParamV2 { difficulty = "1", duration = TimeSpan.FromSeconds(-1) };
        fail.CorrectValues();
        // An optional value has no default to fall back on: the negative duration becomes null,
        // whereas a negative level or priority becomes 0.
        Assert.Null(fail.duration);
    });

    [Fact]
    public void TheGamesOwnKeysGoWithEveryRecordAndSomeWithTheNextRuns() => Rig.Run(() =>
    {
        Layer.Start();
        var common = TarvikBigDataController.Common;
        common.Set("season", "spring", persist: true);
        common.Set("mood", () => "good");
        common.Set("broken", () => throw new InvalidOperationException());
        common.Set("nothing", () => null);
        // The list of keys below shows that level, uuid and play_Turn_Id are refused while shelf
        // from the same batch is taken.
        common.SetAll([new("shelf", 3), new("level", 9), new("uuid", "x"), new("play_Turn_Id", "x")], persist: true);
        // Setting the key again without persist also withdraws the stored 3: after the restart
        // only season is left.
        common.Set("shelf", 4);
        Assert.Equal(["broken", "mood", "nothing", "season", "shelf"], common.Keys().Order());

        var pairs = new Span().ToDictionary();
        Assert.Equal(("spring", "good", 4, 0), (pairs["season"], pairs["mood"], pairs["shelf"], pairs["level"]));
        // A function that throws or gives null costs the record just that one key; the key itself
        // stays listed in Keys.
        Assert.False(pairs.ContainsKey("broken") || pairs.ContainsKey("nothing"));
        Assert.Equal("1.8.4", pairs["sdkVersion"]);

        Rig.Restart();
        Layer.Start();
        Assert.Equal(["season"], TarvikBigDataController.Common.Keys());
        TarvikBigDataController.Common.Remove("season");
        Rig.Restart();
        Layer.Start();
        Assert.Empty(TarvikBigDataController.Common.Keys());
    });

    [Fact]
    public void EnumerationsGoAsWordsAndAdvertKindsAsNumbers() => Rig.Run(() =>
    {
        Layer.Start();
        var skipped = new ZAdShowSkippedLog { type = AdType.Interstitial, adWhere = "home", skipReason = AdSkipReason.DailyCap };
        var json = JObject.Parse(skipped.ToDictionary().ToJson());
        Assert.Equal(("1", "daily_cap"), (json["type"]!.ToString(), json["skipReason"]!.ToString()));
        Assert.Equal("denied_dont_ask_again", WireText.Of(SystemResult.DeniedDontAskAgain));
        Assert.Equal("google_play_games", WireText.Of(AccountProvider.GooglePlayGames));
        // The snake form isn't a rule for all enumerations: this one goes out under its member
        // name.
        Assert.Equal("HeartBeat", WireText.Of(LevelStatus.HeartBeat));
    });
}
