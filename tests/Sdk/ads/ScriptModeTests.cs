/*
 * Runs Lua advert scripts through LuaAdMonetize and checks what they make two fake networks do.
 * Launch starts the layer with fresh fakes, Send delivers a script as the server would, and
 * StartMax reports the mediation's start, which fixes for the run whether the script or the
 * ladders are in charge. Tests then answer requests through mediation and mobile, and read the
 * outcome from Asked, Said or the words collected by Show. Relaunch stands for the next run of the
 * game, in which a script that was kept is read from the disk.
 */
using Tarvik.Ads;
using Tarvik.Analytics;

namespace SdkTests;

/// <summary>The server's advert script at work, on networks that do what the test says.</summary>
public class ScriptModeTests
{
    /// <summary>
    /// Sixteen characters long, by which a later test tells these units from the ladders' own.
    /// Asked prints the last character alone, so A and R both appear there as 1.
    /// </summary>
    const string A = "aaaaaaaaaaaaaaa1", B = "aaaaaaaaaaaaaaa2", R = "bbbbbbbbbbbbbbb1";

    // Tells the test something: whatever is loaded from the second network is noted.
    const string Say = "function say(...) local t = table.pack(...) for i = 1, t.n do t[i] = tostring(t[i]) end context.Admob.LoadRewarded(table.concat(t, ' '), 0, 0) end ";

    /// <summary>
    /// Covers the ways of calling: with a dot or a colon, and with a number written as text. The
    /// negative floor and wait of R count as zero. Asked therefore reads 1$2.5@0, 1$0@0, 2$1@2
    /// after a start, B coming last because it waits two seconds.
    /// </summary>
    static readonly string Loads = $"""
        {Say}
        function OnInitMaxSuccess()
            context.Max.LoadInterstitial("{A}", 2.5, 0)
            context.Max:LoadInterstitial('{B}', "1", 2)
            context.Max.LoadRewarded("{R}", -3, -1)
        end
        """;

    /// <summary>
    /// Replaced by Launch, so after a relaunch they hold what the new run has requested and nothing
    /// of the old one.
    /// </summary>
    FakeMediation mediation = null!;
    FakeMobileAds mobile = null!;

    /// <summary>
    /// Last character of the unit, floor, and whole seconds since the first request in the list.
    /// Clearing Loads therefore starts the seconds again from zero.
    /// </summary>
    string Asked => string.Join(", ", mediation.Loads.Select(load => $"{load.Unit[^1]}${load.Floor}@{load.At - mediation.Loads[0].At:0}"));
    string[] Said => mobile.Units;

    [Fact]
    public void AScriptComesForTheNextRunOrAtOnce() => Rig.Run(() =>
    {
        // The first run has none when the mediation starts, so the ladders take it. The script is kept.
        Launch();
        Assert.False(LuaAdMonetize.HasResponded);
        // Fixes the mode for this run. The script sent next arrives too late to take over and is
        // kept for the following run.
        Assert.False(LuaAdMonetize.LockMode());
        Send(Loads, id: "7");
        Assert.Equal((true, false, false), (LuaAdMonetize.HasResponded, LuaAdMonetize.IsRunning, LuaAdMonetize.IsLuaMode));

        Relaunch();
        Assert.Equal((true, "7"), (LuaAdMonetize.IsRunning, LuaAdMonetize.ScriptId));
        StartMax();
        Rig.Seconds(4);
        Assert.Equal("1$2.5@0, 1$0@0, 2$1@2", Asked);

        // The same again changes only its id; another one takes over, and hears what the first has heard.
        Send(Loads, Encryption.MD5(Loads).ToUpperInvariant(), "8");
        Assert.Equal("8", LuaAdMonetize.ScriptId);
        mediation.Fill(AdType.Interstitial, A, 0.003);
        mediation.Refuse(AdType.Interstitial, B);
        mediation.Refuse(AdType.Reward, R);
        mediation.Loads.Clear();
        // The new script requests B only if it is told that A was filled, which happened before it
        // arrived. Both requests appearing proves that the start and the fill are reported to it
        // afterwards.
        Send($"""
            function OnInitMaxSuccess() context.Max.LoadRewarded("{R}", 9, 0) end
            function OnInterstitialLoadSuccess(id) if id == "{A}" then context.Max.LoadInterstitial("{B}", 8, 0) end end
            """);
        Rig.Seconds(1);
        Assert.Equal("2$8@0, 1$9@0", Asked);
    });

    [Fact]
    public void ABlankScriptSwitchesItOff() => Rig.Run(() =>
    {
        // Besides empty text, the words nil and null count as blank in any case and within quotes,
        // and so does text made of nothing but quotes, backslashes and spaces.
        foreach (string blank in new[] { "", " \n", "nil", "NULL", "'nil'", "\"null\"", "\"\\' \\\"" })
        {
            Launch();
            Send(Loads);
            Assert.True(LuaAdMonetize.IsRunning);
            // A blank script that carries the hash of the running one leaves it running; with any
            // other hash it switches the script off, for the next run too.
            Send(blank, Encryption.MD5(Loads));
            Assert.True(LuaAdMonetize.IsRunning);
            Send(blank, "other");
            Assert.False(LuaAdMonetize.IsRunning);
            Relaunch();
            Assert.False(LuaAdMonetize.IsRunning);
        }
    });

    [Fact]
    public void AScriptThatComesBackIsKeptAgain() => Rig.Run(() =>
    {
        Launch();
        Send(Loads);
        StartMax();
        // The mode was fixed by StartMax, so the blank script can't stop this run and only clears
        // what was kept. The same script sent again must then be stored again, though it equals
        // the one running.
        Send("");
        Assert.True(LuaAdMonetize.IsRunning);
        Send(Loads, id: "2");
        Relaunch();
        Assert.Equal("2", LuaAdMonetize.ScriptId);
    });

    /// <summary>
    /// The cases are an endless loop, text that doubles without end, a syntax error, and an error
    /// after a request was already made. The last one's request, A at floor 1, must not appear in
    /// Asked.
    /// </summary>
    [Theory]
    [InlineData("while true do end")]
    [InlineData("local s = 'x' while true do s = s .. s end")]
    [InlineData("this is no Lua")]
    [InlineData("context.Max.LoadInterstitial('aaaaaaaaaaaaaaa1', 1, 0) error('afterwards')")]
    public void AScriptThatFailsLeavesTheOneBefore(string broken) => Rig.Run(() =>
    {
        Launch();
        Send(Loads, id: "1");
        Send(broken, id: "2");
        Assert.Equal("1", LuaAdMonetize.ScriptId);
        Relaunch();
        StartMax();
        Rig.Seconds(4);
        Assert.Equal("1$2.5@0, 1$0@0, 2$1@2", Asked);
    });

    [Fact]
    public void AScriptThatFailsTakesNothingFromTheOneBefore() => Rig.Run(() =>
    {
        Launch();
        Send(Loads);
        StartMax();
        Rig.Seconds(1);
        // B is still waiting for its two seconds when the broken script requests and cancels it.
        // Both must be undone with the error, so that B goes out at the second 2 with floor 1 as
        // first planned.
        Send($"context.Max.LoadInterstitial('{B}', 9, 9) context.Max.CancelInterstitial('{B}') error('afterwards')");
        Rig.Seconds(3);
        Assert.Equal("1$2.5@0, 1$0@0, 2$1@2", Asked);
    });

    [Fact]
    public void AScriptCannotNameUnitsWithoutEnd() => Rig.Run(() =>
    {
        Launch();
        // Of 2000 new names 500 are accepted, and a name of 1000 characters is refused. The wait
        // of 60 seconds keeps the accepted ones from being loaded during the test, so the report
        // is the one unit found there.
        Send($"""
            {Say}
            function OnInitAdmobSuccess()
                local named = 0
                for i = 1, 2000 do named = named + (context.Admob.LoadInterstitial("unit" .. i, 0, 60) and 1 or 0) end
                say(named, context.Admob.LoadRewarded(string.rep("x", 1000), 0, 0))
            end
            """);
        // A row for the second network is needed for that network to be started at all.
        AdBidFloorsV2.Set([new() { adUnitId = "x", rewarded = true, mediation = "admob" }]);
        StartMax();
        mobile.Start();
        Rig.Seconds(1);
        Assert.Equal("500 false", Said.Single());
    });

    /// <summary>
    /// Each of the 400 failures is handed to a function that never returns. Cutting off every call
    /// separately isn't enough, as the short spans would add up, so the script's time is limited
    /// over all of them together.
    /// </summary>
    [Fact]
    public void ManySlowCallsDontStopTheGame() => Rig.Run(() =>
    {
        Launch();
        Send("""
            function OnInitMaxSuccess() for id in pairs(context.listInterstitialAd) do context.Max.LoadInterstitial(id, 0, 0) end end
            function OnInterstitialLoadFail() while true do end end
            function IsShowInterstitial() return false end
            """);
        AdBidFloorsV2.Set([.. Enumerable.Range(0, 400).Select(i => new AdBidFloorV2 { adUnitId = $"unit{i}" })]);
        StartMax();
        Rig.Seconds(1);
        Assert.Equal(400, mediation.Loads.Count);
        var began = ThreadTime.Now;
        for (int i = 0; i < 400; i++)
            mediation.Refuse(AdType.Interstitial, $"unit{i}");
        Assert.InRange((ThreadTime.Now - began).TotalSeconds, 0, 4);
        // The script would say no, but it has used up its time and isn't asked, and the answer is
        // then yes. Ten seconds later it has time again and its own answer counts.
        Assert.True(LuaAdMonetize.IsShowInterstitial("win", null, true));
        Rig.Seconds(10);
        Assert.False(LuaAdMonetize.IsShowInterstitial("win", null, true));
    });

    [Fact]
    public void WhatTheScriptHasNoTimeForItHearsLater() => Rig.Run(() =>
    {
        Launch();
        Send($"""
            function OnInitMaxSuccess()
                for id in pairs(context.listInterstitialAd) do context.Max.LoadInterstitial(id, 0, 0) end
                context.Max.LoadRewarded("{R}", 1, 0)
            end
            function OnInterstitialLoadFail() while true do end end
            function OnRewardedLoadFail() context.Max.LoadRewarded("{R}", 2, 0) end
            """);
        AdBidFloorsV2.Set([.. Enumerable.Range(0, 400).Select(i => new AdBidFloorV2 { adUnitId = $"unit{i}" })]);
        StartMax();
        Rig.Seconds(1);
        for (int i = 0; i < 400; i++)
            mediation.Refuse(AdType.Interstitial, $"unit{i}");
        mediation.Refuse(AdType.Reward, R);
        Rig.Seconds(1);
        // 400 interstitials and one rewarded advert. The failure of R has not reached the script
        // yet, or there would be one more.
        Assert.Equal(401, mediation.Loads.Count);
        // The failure was put off, not lost: once the script has time again it hears of it and
        // requests R with floor 2.
        Rig.Until(() => mediation.Loads.Count > 401, 600);
        Assert.Equal((R, "2"), (mediation.Loads[^1].Unit, mediation.Loads[^1].Floor));
    });

    [Fact]
    public void AScriptMustFitItsMd5() => Rig.Run(() =>
    {
        Launch();
        // The two added dashes are an empty Lua comment, so the script would run just the same.
        // Nothing but the hash gives the change away.
        Send(Loads + "--", Encryption.MD5(Loads));
        Assert.Equal((true, false), (LuaAdMonetize.HasResponded, LuaAdMonetize.IsRunning));

        // Also when it comes from the disk, where it can't have changed by itself.
        Send(Loads);
        SaveLoadHandler.Save("TARVIK_LUA_AD_SCRIPT", Loads + "--");
        Relaunch();
        Assert.False(LuaAdMonetize.IsRunning);
        Assert.False(SaveLoadHandler.ExistsKey("TARVIK_LUA_AD_SCRIPT"));
    });

    [Fact]
    public void TheServersRowsBecomeRecords() => Rig.Run(() =>
    {
        Launch();
        // Writes each record as key, network, multiplier, timeConfig and status. The entries are
        // sorted because pairs has no fixed order.
        Send($$"""
            {{Say}}
            function list(t)
                local keys = {}
                for key, ad in pairs(t) do keys[#keys + 1] = string.format("%s/%s/%s/%s/%s", key, ad.mediation, ad.multiplier, tostring(ad.timeConfig), ad.status) end
                table.sort(keys)
                return table.concat(keys, " ")
            end
            function OnInitAdmobSuccess() say(list(context.listInterstitialAd), "|", list(context.listRewardedAd)) end
            """);
        // Rows of the script's own message with no id in them leave it to the ladders' rows.
        MultiCall.Instance.OnBidFloors([new() { adUnitId = A, multiplier = 2, algorithmIds = [5] }]);
        new SCAdBidFloorV2 { adBidFloors = [new() { adUnitId = " " }] }.OnData();
        Rig.Frames(2);
        Assert.True(StartMax());
        Assert.Equal(A, LuaAdMonetize.MaxAdUnitIds().Single());
        // None of the rows so far belongs to the second network, so it hasn't been started.
        Assert.False(mobile.Asked);

        // Spaces around ids and network names are dropped. A is already an interstitial, so its
        // rewarded row makes no record. An id beginning with ca-app-pub- goes to the second
        // network when none is named, and y is left out because it is claimed below.
        new SCAdBidFloorV2
        {
            adBidFloors =
            [
                new() { adUnitId = $" {A} ", multiplier = 3, timeConfig = "5,10", adUnitIdType = "high" },
                new() { adUnitId = A, rewarded = true },
                new() { adUnitId = "ca-app-pub-1/2", rewarded = true, mediation = "" },
                new() { adUnitId = "x", mediation = " AdMob " },
                new() { adUnitId = "y", mediation = "max" },
            ],
        }.OnData();
        ExternalMaxAdUnits.Claim("y");
        Rig.Frames(2);
        mobile.Start();
        Rig.Seconds(1);
        Assert.Equal([$"{A}/Max/3/5,10/Idle x/Admob/0/nil/Idle | ca-app-pub-1/2/Admob/0/nil/Idle"], Said);
        Assert.True(AdBidFloorsV2.HasResponded);

        // An answer without rows keeps them.
        new SCAdBidFloorV2().OnData();
        // The list keeps all five rows as they came, including the two that made no record.
        Assert.Equal(5, AdBidFloorsV2.List.Count);
    });

    [Fact]
    public void WhatTheScriptMayLoad() => Rig.Run(() =>
    {
        Launch();
        // The answers come in the order of the calls. The second request for A replaces the first,
        // which was still waiting. Refused are a unit already used as the other type, a unit put
        // together at run time, a missing or unusable id, A on the wrong network, and cancelling
        // what was cancelled before. A linked id, given as fourth argument, makes a record of its
        // own under the key 1234@ and that id.
        Send($"""
            {Say}
            -- "{A}" '{B}'
            function OnInitAdmobSuccess()
                local max, other = context.Max, context.Admob
                say(max.LoadInterstitial("{A}", "abc", 1e300), max.LoadInterstitial("{A}", 4, 0), max.LoadRewarded("{A}"),
                    max.LoadInterstitial(string.rep("c", 16)), max.LoadInterstitial(), max.LoadInterstitial(print), other.LoadInterstitial("{A}"),
                    max.LoadInterstitial("{B}", 0, 5), max.CancelInterstitial("{B}"), max.CancelInterstitial("{B}"),
                    other.LoadInterstitial(1234, 1.234, 0, "{A}"), other.LoadInterstitial(1234, 0, 0))
                context.listInterstitialAd["ca-app-pub-1/2"].mine = "kept"
            end
            function OnInterstitialLoadFail(id, linked)
                local ad = context.listInterstitialAd[id .. "@" .. tostring(linked)]
                if ad then say(id, linked, context.listInterstitialAd["ca-app-pub-1/2"].mine, ad.lastError, ad.numRetry, ad.status, ad.startLoadTime > 1e9) end
            end
            """);
        AdBidFloorsV2.Set([new() { adUnitId = "ca-app-pub-1/2" }]);
        StartMax();
        Rig.Frames();
        mobile.Start();
        Rig.Seconds(1);
        Assert.Equal("true true false false false false false true true false true true", Said[^1]);
        Assert.Equal([(A, "4")], mediation.Loads.Select(load => (load.Unit, load.Floor)));
        // The second network takes floors in hundredths, so 1.234 becomes 123.4, and a floor of 0
        // is sent as none.
        Assert.Equal(["1234 123.4", "1234 "], mobile.Loads.Where(load => load.Unit == "1234").Select(load => $"{load.Unit} {load.Floor}"));

        mobile.Loads[0].Done(null, new(3, "no fill"));
        Rig.Seconds(1);
        // The linked id comes back with the failure, the field set by the script has survived, and
        // the error's number and text are joined into lastError.
        Assert.Equal($"1234 {A} kept 3 no fill 1 Idle true", Said[^1]);
    });

    [Fact]
    public void TheDearestIsShown() => Rig.Run(() =>
    {
        Launch();
        Send(Loads);
        StartMax();
        Rig.Seconds(3);
        Assert.False(LuaAdMonetize.HasReady(AdType.Interstitial, true));
        mediation.Fill(AdType.Interstitial, B, 0.002);
        mediation.Fill(AdType.Interstitial, A, 0.002);
        Assert.False(LuaAdMonetize.HasReady(AdType.Reward, false));
        // With no rewarded advert ready, an interstitial may take its place if the flag allows it.
        // A is picked over B at equal revenue, although B was filled first.
        Assert.Equal(A, LuaAdMonetize.PeekBest(AdType.Reward, true)!.adUnitId);
        mediation.Fill(AdType.Reward, R, 0.002);
        // A real rewarded advert goes before an interstitial that earns the same.
        Assert.Equal(R, LuaAdMonetize.PeekBest(AdType.Reward, true)!.adUnitId);
        Assert.Equal(0.002, LuaAdMonetize.BestReadyRevenue(AdType.Interstitial, "Max", LuaAdMonetize.PeekBest(AdType.Interstitial, false)));

        // An interstitial in a rewarded advert's place earns the reward by being closed.
        mediation.Expire(AdType.Reward, R);
        Assert.Equal("displayed paid 0.002 reward hidden", Show(AdType.Reward, () => mediation.Play(AdType.Interstitial, A)));
        Assert.Equal("failed", Show(AdType.Interstitial, () => mediation.FailShow(AdType.Interstitial, B)));
        // With nothing left to show the caller hears nothing, not even that it failed.
        Assert.Equal("", Show(AdType.Interstitial, () => { }));
        Rig.Seconds(1);
        Assert.Null(LuaAdMonetize.PeekBest(AdType.Reward, true));
    });

    /// <summary>
    /// The network never says that the advert appeared. Within 11 seconds the show is given up as
    /// failed, and the callbacks that Play sends afterwards must not reach the caller.
    /// </summary>
    [Fact]
    public void ASilentShowDoesntKeepTheOthersAway() => Rig.Run(() =>
    {
        LaunchWithOneOfEach();
        Assert.Equal("failed", Show(AdType.Interstitial, () =>
        {
            mediation.Expire(AdType.Interstitial, A);
            Rig.Seconds(11);
            mediation.Play(AdType.Interstitial, A);
        }));
        Assert.True(LuaAdMonetize.HasReady(AdType.Reward, false));
    });

    [Fact]
    public void AShowThatNeverClosesIsOverAfterAMinute() => Rig.Run(() =>
    {
        LaunchWithOneOfEach();
        Assert.Equal("displayed hidden", Show(AdType.Interstitial, () =>
        {
            LuaAdMonetize.OnAdDisplayed(AdType.Interstitial, A);
            Rig.Seconds(55);
            // An advert on screen keeps the others back, the ready rewarded one included. Had the
            // limit already struck at 55 seconds, this would be true; at 65 the show is ended as
            // if it had been closed.
            Assert.False(LuaAdMonetize.HasReady(AdType.Reward, false));
            Rig.Seconds(10);
        }));
        Assert.True(LuaAdMonetize.HasReady(AdType.Reward, false));
    });

    /// <summary>
    /// The middle row has the reward after the close, and it is still passed on. Where one was
    /// earned the test reports it a second time, which must not add another word.
    /// </summary>
    [Theory]
    [InlineData(true, true, "displayed paid 0.004 reward hidden")]
    [InlineData(true, false, "displayed paid 0.004 hidden reward")]
    [InlineData(false, true, "displayed paid 0.004 hidden")]
    public void ARewardIsGrantedOnceAndOnlyWhenEarned(bool earned, bool first, string expected) => Rig.Run(() =>
    {
        Launch();
        Send(Loads);
        StartMax();
        Rig.Seconds(1);
        mediation.Fill(AdType.Reward, R, 0.004);
        Assert.Equal(expected, Show(AdType.Reward, () =>
        {
            // The advert is already being shown at this point, so it no longer counts as ready.
            Assert.False(LuaAdMonetize.HasReady(AdType.Reward, true));
            mediation.Play(AdType.Reward, R, earned, first);
            if (earned)
                LuaAdMonetize.OnAdRewarded(AdType.Reward, R);
        }));
    });

    [Fact]
    public void TheSecondNetworksAdvertsAreTheScriptsToo() => Rig.Run(() =>
    {
        Launch();
        Send($$"""
            {{Say}}
            function OnInitAdmobSuccess() context.Admob.LoadInterstitial("x", 1, 0) end
            function OnInterstitialLoadSuccess(id) local ad = context.listInterstitialAd[id] say(id, ad.eCpm, ad.networkName) end
            function OnInterstitialShowSuccess(id) say(id, context.listInterstitialAd[id].status, context.Admob.LoadInterstitial(id, 2, 1)) end
            """);
        AdBidFloorsV2.Set([new() { adUnitId = "x", mediation = "admob" }]);
        StartMax();
        mobile.Start();
        Rig.Seconds(1);
        // 1,500,000 millionths are 1.5 for one impression, which the script sees as an eCpm of
        // 1500.
        var ad = mobile.Loads[0].Fill("1500000", "usd");
        Rig.Seconds(0.5);
        Assert.Equal("x 1500 net", Said[^1]);
        Assert.Equal("displayed paid 0.5 hidden", Show(AdType.Interstitial, () =>
        {
            ad.Open();
            ad.Pay(500_000);
            // Reported twice for the same show, but passed to the caller once.
            ad.Pay(500_000);
            Rig.Seconds(3);
            // A unit can be requested again while it is on screen, and the script is told yes. The
            // request goes out later.
            Assert.Equal("x Showing true", Said[^1]);
            ad.Close();
            Rig.Frames(2);
        }));
        // What was asked for meanwhile waits from the close on.
        Assert.Equal((true, 3), (ad.Destroyed, mobile.Loads.Count));
        Rig.Seconds(1.5);
        Assert.Equal(("x", "200"), (mobile.Loads[3].Unit, mobile.Loads[3].Floor));

        // One that the network takes back.
        mobile.Loads[3].Fill().CanShow = false;
        Rig.Seconds(0.5);
        Assert.False(LuaAdMonetize.HasReady(AdType.Interstitial, false));
    });

    /// <summary>
    /// Here the shows go through the whole advert layer, not straight to the script. A no from
    /// IsShowInterstitial stops the interstitial before it reaches the network, while the rewarded
    /// advert is shown in either case.
    /// </summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void TheMediationShowsWhatTheScriptHasLoaded(bool rewardFirst, bool allowed) => Adverts.Prepare(Adverts.Units, ads =>
    {
        LuaAdMonetize.Bootstrap();
        Send($"{Loads} function IsShowInterstitial() return {(allowed ? "true" : "false")} end");
        ads.StartNetwork();
        Rig.Seconds(3);
        Assert.True(LuaAdMonetize.IsLuaMode);
        // The length sets the script's units apart from other requests. B is last because of its
        // two seconds.
        Assert.Equal([A, R, B], ads.Mediation.Loads.Select(load => load.Unit).Where(unit => unit.Length == 16));
        ads.Mediation.Fill(AdType.Interstitial, A, 0.01);
        ads.Mediation.Fill(AdType.Reward, R, 0.01);

        ads.Rewarded();
        ads.Mediation.Play(AdType.Reward, R, rewardFirst: rewardFirst);
        Rig.Seconds(2);
        ads.Interstitial();
        if (allowed)
            ads.Mediation.Play(AdType.Interstitial, A);
        Rig.Seconds(2);
        Assert.Equal(["rewarded", allowed ? "closed" : "failed"], ads.Answers);
        Assert.Equal(allowed ? [$"{R} hint", $"{A} win"] : [$"{R} hint"], ads.Mediation.Shown);
    });

    [Fact]
    public void OnAMoodyNetworkEveryShowIsAnsweredOnce() => Rig.Run(() =>
    {
        Layer.Start();
        var network = LocalAdNetwork.Start(new()
        {
            fillRate = 0.7,
            showFails = 0.1,
            silent = 0.05,
            silentSeconds = 12,
            lateReward = 0.3,
            closedEarly = 0.2,
            expiresAfter = 600,
            watchSeconds = 1,
        });
        LuaAdMonetize.Bootstrap();
        // One function serves both starts, and another both failures and shows, so the three units
        // are requested again for as long as the test runs. The wait grows by two seconds with
        // each failure counted in numRetry.
        Send($$"""
            -- "{{A}}" "{{R}}"
            local function load(id, linked)
                local wait = context.listRewardedAd[id].numRetry * 2
                local network = id == "x" and context.Admob or context.Max
                network.LoadRewarded(id, 1, wait)
            end
            function OnInitMaxSuccess() for id in pairs(context.listRewardedAd) do load(id) end end
            OnInitAdmobSuccess, OnRewardedLoadFail, OnRewardedShowSuccess = OnInitMaxSuccess, load, load
            """);
        AdBidFloorsV2.Set([new() { adUnitId = A, rewarded = true }, new() { adUnitId = R, rewarded = true }, new() { adUnitId = "x", mediation = "admob", rewarded = true }]);
        Assert.True(StartMax());

        // The end is handed over both for hidden and for failed, so a show that reported both
        // would be answered twice and caught. 14 seconds are longer than the 12 for which the
        // network may stay silent, and the lower limit keeps a run with hardly any shows from
        // passing.
        Wishes.AreAnsweredOnce(
            leastShown: 130, wait: _ => Rig.Seconds(14),
            (reward, end) => LuaAdMonetize.Show(AdType.Reward, "hint", true, null, reward, end, end, null));
    });

    /// <summary>
    /// A missing function, an error and an endless loop all mean yes, so a faulty script can't
    /// block interstitials. Returning nothing means no, and 0 means yes, since Lua holds 0 to be
    /// true. The functions may also stand in a table named A, which they then receive as self.
    /// </summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("function IsShowInterstitial() end", false)]
    [InlineData("function IsShowInterstitial() return 0 end", true)]
    [InlineData("function IsShowInterstitial() error('x') end", true)]
    [InlineData("function IsShowInterstitial() while true do end end", true)]
    [InlineData("function IsShowInterstitial(p) return p == context.params and p.where == 'win' and p.interShownCount == 0 and p.extra == 'Reward' and p.sinceLastInterSec >= 0 and p.level ~= nil end", true)]
    [InlineData("function IsShowInterstitial(p) return p.where ~= 'win' end", false)]
    [InlineData("A = {} function A:IsShowInterstitial(p) return self == A and p.where == 'lost' end", false)]
    public void TheScriptIsAskedWhetherAnInterstitialMayShow(string code, bool answer) => Rig.Run(() =>
    {
        Launch();
        // The request is made only if context.params is gone by the time the mediation starts. The
        // single load at the end thus proves that the parameters don't outlast the question.
        Send($"{code} local t = A or _G function t.IsShowRewarded() return context.params == nil end function t.OnInitMaxSuccess() if context.params == nil then context.Max.LoadInterstitial('{A}') end end");
        // Values of the caller's own are passed on beside the usual ones, an enum by its name:
        // AdType.Reward reaches the script as the text Reward.
        Assert.Equal(answer, LuaAdMonetize.IsShowInterstitial("win", new() { ["extra"] = AdType.Reward }, true));
        StartMax();
        Rig.Seconds(1);
        Assert.Single(mediation.Loads);
    });

    [Fact]
    public void TheScriptHearsThatTheConnectionIsBack() => Rig.Run(() =>
    {
        Launch();
        Send($"function OnNetworkBack() if not context.isOffline then context.Max.LoadInterstitial('{A}', 1, 0) end end");
        StartMax();
        var network = new Ladders.Network();
        DeviceSignals.Source = network;
        Rig.Seconds(3);
        network.Reachability = NetworkReachability.None;
        Rig.Seconds(3);
        // Neither the connection found at the start nor its loss counts as a return.
        Assert.Empty(mediation.Loads);
        network.Reachability = NetworkReachability.Local;
        Rig.Seconds(3);
        Assert.Single(mediation.Loads);
    });

    /// <summary>
    /// Goes the way of a server message and lets a frame pass, in which the script is taken up.
    /// Without a hash it is accepted as it is.
    /// </summary>
    static void Send(string script, string? md5 = null, string? id = null)
    {
        new SCAdMonetizeLuaScript { luaScript = script, md5LuaScript = md5, idLuaScript = id }.OnData();
        Rig.Frames();
    }

    /// <summary>An interstitial and a rewarded advert are ready.</summary>
    void LaunchWithOneOfEach()
    {
        Launch();
        Send(Loads);
        StartMax();
        // By now A and R have been requested and can be filled. B would follow after two seconds,
        // so it stays out of the way.
        Rig.Seconds(1);
        mediation.Fill(AdType.Interstitial, A, 0.002);
        mediation.Fill(AdType.Reward, R, 0.002);
    }

    /// <summary>
    /// The fakes are made before Bootstrap, since a script kept from the run before starts there.
    /// </summary>
    void Launch()
    {
        Layer.Start();
        (mediation, mobile) = (new(), new());
        LuaAdMonetize.Bootstrap();
    }

    void Relaunch()
    {
        // Clears the running state but not what was saved, which is what lets a kept script come
        // back.
        Rig.Restart();
        Launch();
    }

    /// <summary>What the mediation does when it starts.</summary>
    static bool StartMax()
    {
        // Has to come first, as it settles whether the script is in charge. The result tells which
        // it was.
        bool scripted = LuaAdMonetize.LockMode();
        LuaAdMonetize.MaxAdUnitIds();
        LuaAdMonetize.OnMaxSdkInitialized();
        // Reported twice on purpose: OnInitMaxSuccess must run once, or the requests in Asked
        // would be doubled.
        LuaAdMonetize.OnMaxSdkInitialized();
        return scripted;
    }

    /// <summary>What the caller of a show hears.</summary>
    static string Show(AdType type, Action play)
    {
        List<string> heard = [];
        bool shown = LuaAdMonetize.Show(
            type, "win", true, () => heard.Add("displayed"), () => heard.Add("reward"), () => heard.Add("hidden"), () => heard.Add("failed"),
            (_, _, revenue, _) => heard.Add(string.Create(System.Globalization.CultureInfo.InvariantCulture, $"paid {revenue}")));
        if (shown)
            play();
        return string.Join(' ', heard);
    }
}
