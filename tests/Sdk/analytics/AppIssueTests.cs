/*
 * Checks how the analytics layer reports what goes wrong in an app: freezes, exceptions, low
 * memory and runs that ended badly. Most tests run inside Rig.Run, put a FakePlatform and often a
 * Phone in place, call Start, then drive AppIssueLogService through Frame and compare the
 * app_issue rows that reached the platform. A run leaves a mark file in the data folder, and the
 * tests of a second run carry it over Rig.Restart. Fingerprints, exit matching and emergency rows
 * are also checked directly, without a running layer.
 */
using Newtonsoft.Json.Linq;
using Tarvik.Analytics;

namespace SdkTests;

public class AppIssueTests
{
    /// <summary>
    /// Must match the name the layer writes. The test that no mark is left would pass with a wrong
    /// name, so only the tests that read the file guard it.
    /// </summary>
    const string MarkFile = "tarvik_bigdata_lifecycle.json";

    /// <summary>
    /// Looked up at each use, so a test that goes through Rig.Restart doesn't hold on to an
    /// instance of the run before.
    /// </summary>
    static AppIssueLogService Issues => AppIssueLogService.Instance;

    /// <summary>
    /// Gives only the signals these tests steer; the rest falls to the interface's default members.
    /// </summary>
    sealed class Phone : IDeviceSignalSource
    {
        public int? ProcessId => 7;
        public bool DiagnosticsAsync { get; init; }
        public List<ExitRecord> Exits { get; } = [];
        public IosDiagnostic? LatestIosDiagnostic { get; set; }
        public bool? SystemLowMemory { get; set; }

        /// <summary>
        /// The limit is ignored, so a test gets back all the records it added.
        /// </summary>
        public IReadOnlyList<ExitRecord>? HistoricalExits(int max) => Exits;
    }

    [Fact]
    public void FreezesErrorsAndLowMemoryAreToldNowAndThen() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        using var platform = new FakePlatform();
        var phone = new Phone();
        DeviceSignals.Source = phone;
        Start();
        TarvikBigDataController.Surface.Enter("loading");
        // The frame after OnPreContinue may be as long as it likes: the 60 seconds that follow
        // tell no freeze.
        Issues.OnPreContinue();
        Frame(60);
        // Two seconds is the least that counts: 1.999 is passed over, 2 is told as 2000 ms.
        Frame(1.999f);
        Frame(2);
        // A freeze 30 seconds after the first is only counted. At 65 seconds one is told again and
        // carries that count, suppressedCount 1.
        time.Pass(30);
        Frame(2);
        time.Pass(35);
        Frame(3);
        // A frame that spans a loss of focus is no freeze either, so the 100 seconds leave no row.
        Issues.OnFocusChanged(false);
        Issues.OnFocusChanged(true);
        Frame(100);

        Rig.ExpectLog("first");
        // The message differs each time but the throwing place doesn't, so the hundred errors make
        // one exception row.
        for (int i = 0; i < 100; i++)
            Engine.Log.Error("first", Thrown($"for the {i}th time"));
        phone.SystemLowMemory = true;
        // Memory stays low for ten frames and is told once. The engine's own warning is then told
        // as well, under another source.
        for (int i = 0; i < 10; i++)
            Frame(1);
        Issues.OnLowMemory();

        var logs = platform.Flushed("app_issue");
        Assert.Equal(["freeze 2000  True", "freeze 3000 1 True", "exception   ", "memory_critical   ", "memory_critical   "],
            logs.Select(log => $"{log["kind"]} {log["freezeMs"]} {log["suppressedCount"]} {log["isLoading"]}"));
        Assert.Equal(("InvalidOperationException", "SdkTests.AppIssueTests.Thrown", "loading"),
            ((string?)logs[2]["exceptionType"], (string?)logs[2]["exceptionTopFrame"], (string?)logs[2]["perf_screen"]));
        Assert.Equal(["activity_manager", "engine_low_memory"], logs[3..].Select(log => (string?)log["source"]));
        // The text of the messages must stay out of each envelope the platform took, not only out
        // of the app_issue rows.
        Assert.DoesNotContain("th time", platform.Log.Taken.Select(envelope => envelope.ToString()).Aggregate(string.Concat));
    });

    [Fact]
    public void AFaultThatIsLoggedOnceIsCountedEachTime() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        using var platform = new FakePlatform();
        Start();
        Rig.ExpectLog("each frame");
        // The clock stands at 0, 1 and 62 seconds: the first fault is told, the second only
        // counted, the third told with suppressedCount 1.
        foreach (double wait in new double[] { 0, 1, 61 })
        {
            time.Pass(wait);
            Engine.Log.ErrorOnce("each frame", Thrown("again"));
            Frame(0.1f);
        }
        Assert.Equal(["-", "1"], platform.Flushed("app_issue").Select(log => $"{log["suppressedCount"] ?? "-"}"));
        Assert.Equal(1, Rig.CountLogged("each frame"));
    });

    /// <summary>An edit of the source that only moves lines, other arguments or another machine give the same fault.</summary>
    [Theory]
    [InlineData("   at Velmora.Player.Till.Pay(Int32 cash) in /home/someone/game/Till.cs:line 12\n   at System.Threading.Thread.Start()")]
    [InlineData("   at Velmora.Player.Till.Pay(Int64 cash, String for) in C:\\my games\\Till.cs:line 345\r\n"
        + "--- End of stack trace from previous location ---\n   at System.Threading.Thread.Start()")]
    [InlineData("Velmora.Player.Till.Pay (System.Int32 cash) [0x00012] in <abc123>:0\nSystem.Threading.Thread.Start ()")]
    [InlineData("Velmora.Player.Till.Pay(cash) (at Assets/Till.cs:7)\nSystem.Threading.Thread.Start()")]
    public void AFaultIsKnownByItsWayThroughTheCode(string stack)
    {
        // The type is what stands before the colon; the message, with its path, is dropped.
        var (type, topFrame, hash) = ExceptionFingerprint.From("IOException: can't read /home/someone/x", stack);
        Assert.Equal(("IOException", "Velmora.Player.Till.Pay"), (type, topFrame));
        // The stacks differ in arguments, paths, line numbers and offsets. Their hash must equal
        // that of two bare method names, so none of that may enter it.
        Assert.Equal(ExceptionFingerprint.From("IOException", "Velmora.Player.Till.Pay\nSystem.Threading.Thread.Start").hash, hash);
        Assert.Matches("^[0-9a-f]{16}$", hash);
        // Odd input still gives a result: with nothing before the colon the text stays whole, a
        // missing type doesn't hinder the top frame, and two nulls still give 16 digits.
        Assert.Equal((":odd", "", 16),
            (ExceptionFingerprint.From(":odd", null).type, ExceptionFingerprint.From(null, "System.A()").topFrame,
            ExceptionFingerprint.From(null, null).hash.Length));
    }

    /// <summary>What the next start says of a run, by how it ended.</summary>
    [Theory]
    [InlineData("quit", "")]
    [InlineData("killed", "abnormal  ")]
    [InlineData("error", "abnormal  InvalidOperationException")]
    [InlineData("error on the main thread", "abnormal  InvalidOperationException")]
    [InlineData("killed while minimised", "")]
    [InlineData("crashed while minimised", "background_then_killed crash ")]
    [InlineData("crashed, but had quit", "")]
    public void TheNextStartTellsABadEnd(string end, string told) => Rig.Run(() =>
    {
        // The steps below are picked by how the text of the case starts or ends, so a new case
        // must keep to those words or its steps are silently skipped.
        using var platform = new FakePlatform();
        Start();
        TarvikBigDataController.Level.OnStart(3, "1");
        // The mark, which is otherwise renewed every 15 seconds.
        Issues.OnPreContinue();
        Frame(0.1f);
        if (end.StartsWith("error"))
            Issues.HandleFatal(nameof(InvalidOperationException), Thrown("").StackTrace);
        if (end.EndsWith("minimised"))
            App.SetPaused(true);
        Frame(0.1f);
        // Read before the restart, because Rig.Restart ends the run in order. Writing this text
        // back is what makes the run look killed, and is the only difference between "quit" and
        // "killed".
        string left = File.ReadAllText(Files.InData(MarkFile));
        Rig.Restart();
        if (end is not ("quit" or "crashed, but had quit" or "error on the main thread"))
            File.WriteAllText(Files.InData(MarkFile), left);

        using var next = new FakePlatform();
        var phone = new Phone();
        // The exit carries the mark's pid, since one of another process is not matched. Code 4 is
        // told as crash.
        if (end.StartsWith("crashed"))
            phone.Exits.Add(new ExitRecord((int)JObject.Parse(left)["pid"]!, MyTime.CurrentTimeMillis, 4, 100));
        DeviceSignals.Source = phone;
        Start();
        var logs = next.Flushed("app_issue");
        // No rows join to an empty text, while a row of blanks would give two spaces, so the two
        // can't be confused.
        Assert.Equal(told,
            string.Join('|', logs.Select(log => $"{log["prevEndType"]} {log["prevExitReason"]} {log["prevFatalExceptionType"]}")));
        Assert.All(logs, log =>
            Assert.True(log.ContainsKey("prevSessionUid") && log.ContainsKey("prevLastAliveAt") && log.ContainsKey("prevPlayTurnId")));
    });

    [Theory]
    [InlineData(3, 400, 240_000, "low_memory_background", PrevEndType.BackgroundThenKilled)]
    [InlineData(3, 400, 360_000, "low_memory_background", null)]
    [InlineData(3, 200, 360_000, "low_memory_foreground", PrevEndType.BackgroundThenKilled)]
    [InlineData(6, 100, 360_000, "anr", PrevEndType.BackgroundThenKilled)]
    [InlineData(10, 100, 1000, "other", null)]
    public void WhatTheSystemSaysIsWeighed(int code, int importance, long afterLeaving, string reason, PrevEndType? endType)
    {
        // The run left the screen at 1000, and afterLeaving counts milliseconds from there. A
        // background memory kill is weighed as an end after 240 seconds but not after 360; with
        // importance 200, or as an anr, it still is at 360.
        var mark = new LifecycleMark { sessionUid = "s", backgrounded = true, backgroundAt = 1000, lastAliveAt = 1000 };
        var exit = new ExitRecord(9, 1000 + afterLeaving, code, importance);
        // A mark without a pid accepts the exit of process 9, a mark of process 8 refuses it. An
        // exit exactly at the limit passed last is refused too.
        Assert.Equal(exit, PrevExitDecision.Match([exit, exit with { TimestampMs = 999 }], mark, 0));
        Assert.Null(PrevExitDecision.Match([exit], mark, exit.TimestampMs));
        Assert.Null(PrevExitDecision.Match([exit], new LifecycleMark { pid = 8 }, 0));
        Assert.Equal((reason, endType), (PrevExitDecision.Reason(exit), PrevExitDecision.EndType(mark, reason, exit.TimestampMs)));
    }

    /// <summary>Some systems tell only later why a run ended. Whichever comes first, their word or the deadline, is told once.</summary>
    [Fact]
    public void ALateWordOfTheSystemIsWaitedFor() => Rig.Run(() =>
    {
        // Plays the run that ended, so it has to be on disk before Start.
        File.WriteAllText(Files.InData(MarkFile),
            new LifecycleMark { sessionUid = "s", backgrounded = true, lastAliveAt = MyTime.CurrentTimeMillis }.ToJson());
        using var platform = new FakePlatform();
        var phone = new Phone { DiagnosticsAsync = true };
        DeviceSignals.Source = phone;
        Start();
        Frame(0.1f);
        // Nothing is told yet, but the case is kept in a file of its own until the answer comes.
        Assert.Empty(platform.Flushed("app_issue"));
        Assert.True(File.Exists(Files.InData(MarkFile + ".pending")));
        phone.LatestIosDiagnostic = new IosDiagnostic("hang", MyTime.CurrentTimeMillis);
        // Two frames and then Single: the second frame must not tell the same end again.
        Frame(0.1f);
        Frame(0.1f);
        Assert.Equal("hang", (string?)platform.Flushed("app_issue").Single()["prevExitReason"]);
        Assert.False(File.Exists(Files.InData(MarkFile + ".pending")));
    });

    [Fact]
    public void ABreakdownGetsItsRecordsOutAndTheNextStartSendsTheRest() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        using var platform = new FakePlatform();
        Start();
        platform.Configure(new AnalyticConfig { zAppIssueEmergencyEnabled = true });
        TarvikBigDataController.Level.OnStart(3, "1");
        string turn = TarvikBigDataController.Level.CurrentTurnId!;
        // The last frame before the breakdown is at 4 seconds. The heartbeat must add the 2.5
        // seconds since then, which makes 6.5.
        time.Pass(4);
        Frame(0.1f);
        time.Pass(2.5);
        Issues.HandleFatal("IOException", "at Velmora.A.B()");
        // Only the first fatal error of the run is told, as Single asserts below.
        Issues.HandleFatal("Second", "");
        // Read without a flush: the rows must have arrived by the time HandleFatal returns.
        JObject issue = platform.Log.Of("app_issue").Single(), beat = platform.Log.Of("level_data").Single();
        Assert.Equal(("exception", true, "Velmora.A.B", turn),
            ((string?)issue["kind"], (bool)issue["isFatal"]!, (string?)issue["exceptionTopFrame"], (string?)issue["playTurnId"]));
        Assert.Equal(("HeartBeat", 3, 6.5, 6.5),
            ((string?)beat["status"], (int)beat["currentLevel"]!, (double)beat["t_total_sec"]!, (double)beat["t_ready_sec"]!));
        Assert.False(issue.ContainsKey("logTypeCreateId") || issue.ContainsKey("heartbeatSkipped"));
        Assert.Empty(Directory.GetFiles(Files.InData("tarvik_bigdata_emergency")));

        Rig.Restart();
        using var next = new FakePlatform();
        Start();
        next.Configure(new AnalyticConfig { zAppIssueEmergencyEnabled = true });
        // With the server failing the records can't go out, and stay in one file for the next
        // start.
        next.Faults.Set("/", Server.Fault.Error);
        Frame(0.1f);
        Issues.HandleFatal("IOException", "at Velmora.A.B()");
        string folder = Files.InData("tarvik_bigdata_emergency");
        Assert.Single(Directory.GetFiles(folder));
        // A file cut off in mid-writing. The start must clear it away too, and still send the good
        // one beside it.
        File.WriteAllText(Path.Join(folder, "emergency_torn.json"), "[{");
        Rig.Restart();
        using var last = new FakePlatform();
        Start();
        Assert.Empty(Directory.GetFiles(folder));
        Assert.Contains(last.Flushed("app_issue"), log => (bool?)log["isFatal"] == true);
    });

    [Fact]
    public void ABreakdownTellsOfATurnOnceAndNeverOfAnother()
    {
        // Built at 1000 and composed at 3500, so 2.5 seconds go onto the total, the ledger named
        // as running and the speed time: 10 becomes 12.5, 4.2 becomes 6.7, 1 becomes 3.5.
        var snapshot = new EmergencySnapshot
        {
            TurnId = "t",
            BuiltAtMs = 1000,
            Heartbeat = new() { ["t_total_sec"] = 10.0, ["t_ready_sec"] = 4.2, ["t_speed_on_sec"] = 1L, ["logTypeSendId"] = 4 },
            IssueTemplate = new() { ["kind"] = "freeze_long", ["playTurnId"] = "old", ["isLoading"] = true },
            RunningLedgerKey = "t_ready_sec",
            SpeedRunning = true,
            HeartbeatEvent = "beat",
            IssueEvent = "issue",
            PackageName = "p",
            Platform = "d",
        };
        // The issue's fields go over the template's, and a null removes one: isLoading is gone
        // from the rows.
        var issue = new FieldMap { ["isLoading"] = null, ["isFatal"] = true };
        // Without a turn the template's old playTurnId goes as well. For another turn the
        // heartbeat is left out and marked as skipped; for the snapshot's own turn it is added
        // only if the claim succeeds.
        Assert.Equal("issue isFatal=True kind=freeze_long", Told(null));
        Assert.Equal("issue heartbeatSkipped=True isFatal=True kind=freeze_long playTurnId=other", Told("other"));
        Assert.Equal("issue isFatal=True kind=freeze_long playTurnId=t", Told("t", claim: false));
        Assert.Equal("issue isFatal=True kind=freeze_long playTurnId=t; beat t_ready_sec=6.7 t_speed_on_sec=3.5 t_total_sec=12.5",
            Told("t"));
        // The snapshot stays as it was, so composing again doesn't add the time twice.
        Assert.Equal(10.0, snapshot.Heartbeat["t_total_sec"]);

        string Told(string? turn, bool claim = true) => string.Join("; ",
            from row in EmergencyRows.Compose(snapshot, turn, issue, () => claim, 3500, "today")
            let pairs = row.row.Where(pair => pair.Key is not ("uuid" or "createdDateLocal"))
                .OrderBy(pair => pair.Key, StringComparer.Ordinal)
            select $"{row.@event} {string.Join(' ', pairs.Select(pair => $"{pair.Key}={pair.Value}"))}");
    }

    /// <summary>In real time: the watch thread sees a main thread that stands still.</summary>
    [Fact]
    public void AStandstillIsToldWhileItLasts() => Rig.Run(() =>
    {
        using var platform = new FakePlatform();
        Start();
        platform.Configure(new AnalyticConfig { zAppIssueEmergencyEnabled = true });
        Frame(0.1f);
        // This thread waits without calling Tick, so the row has to come from another one. Four
        // minutes is only the limit of the wait.
        SpinWait.SpinUntil(() => platform.Log.Of("app_issue").Length > 0, TimeSpan.FromMinutes(4));
        Assert.Equal("freeze_long", (string?)platform.Log.Of("app_issue").Single()["kind"]);
        Assert.True((bool)JObject.Parse(File.ReadAllText(Files.InData(MarkFile)))["freezeLong"]!);
        Frame(0.1f);
        Assert.False((bool)JObject.Parse(File.ReadAllText(Files.InData(MarkFile)))["freezeLong"]!);
    });

    [Fact]
    public void WithoutAPlatformNoMarkIsLeft() => Rig.Run(() =>
    {
        // No FakePlatform is made, and then neither frames nor a fatal error may write the mark.
        Start();
        Frame(3);
        Issues.HandleFatal("IOException", "");
        Assert.False(File.Exists(Files.InData(MarkFile)));
    });

    static void Start()
    {
        Layer.Start();
        Rig.UntilWorkersDo(() => InitService.AllInitState.IsDone());
    }

    /// <summary>
    /// Plays a frame for the issue service alone. It doesn't move the clock; tests that need time
    /// to pass also call time.Pass.
    /// </summary>
    static void Frame(float seconds) => Issues.Tick(seconds);

    /// <summary>
    /// Throws and catches, because an exception that was only created has no stack trace. This
    /// method is thus the top frame, and a test expects its name.
    /// </summary>
    static Exception Thrown(string why)
    {
        try
        {
            throw new InvalidOperationException(why);
        }
        catch (InvalidOperationException thrown)
        {
            return thrown;
        }
    }
}
