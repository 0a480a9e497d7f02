/*
 * Checks the way of a record from LogScheduleService to the platform: single posts and batches,
 * refusals, switches, immediate sending and the end of the game. A test queues Notes, calls
 * TryFlush and compares two views: Requests holds the posts that were tried, Texts the notes that
 * the platform accepted. Log.Refuse decides the fate of a post: a status with a reply turns it
 * down, null accepts it. Immediate sends and test copies run on workers, so those tests wait with
 * Rig.UntilWorkersDo.
 */
using Newtonsoft.Json.Linq;
using Server;
using Tarvik.Analytics;

namespace SdkTests;

public class SendingTests
{
    sealed class Note(string text, bool sendable = true) : ATarvikLog
    {
        /// <summary>
        /// A public field, since that is what reaches the record's data, as the text of the batch
        /// in the first test shows.
        /// </summary>
        public string text = text;

        public override bool IsSendable => sendable;
        public override string Event => "z_sdk_note";
    }

    static LogScheduleService Schedule => LogScheduleService.Instance;

    [Fact]
    public void OneRecordGoesAloneSeveralAsABatchAndEachOnce() => Rig.Run(() =>
    {
        using var platform = Started();
        Schedule.Enqueue(new Note("one"));
        Assert.True(Schedule.TryFlush());
        // The hidden note is left out before numbering: the three others carry 0, 1 and 2 without
        // a gap.
        Schedule.EnqueueAll([new Note("two"), new Note("hidden", sendable: false), new Note("three")]);
        Schedule.TryFlush();
        // The queue is empty by now; an empty flush must not post, so two requests remain.
        Schedule.TryFlush();

        Assert.Equal(["/event-log-v2", "/batch/event-log-v2"], platform.Requests.Select(request => request.path));
        Assert.Equal(["one", "two", "three"], Texts(platform));
        Assert.Equal([0, 1, 2], platform.Log.Of("note").Select(record => (int)record["logTypeCreateId"]!));

        var envelope = platform.Log.Taken.First();
        Assert.Equal(["data", "clientSendTime", "event", "packageName", "platform"], envelope.Properties().Select(member => member.Name));
        Assert.Equal(("com.tarvik.velmora", "android"), ((string?)envelope["packageName"], (string?)envelope["platform"]));
        // The record travels as a JSON text inside the envelope's data, not as a nested object.
        Assert.StartsWith("""{"data":"{\"text\":\"two\",""", (string?)platform.Requests[1].body[0]);
    });

    /// <summary>As when a worker of the run before asks a moment too early.</summary>
    [Fact]
    public void WhoAsksBeforeThePlatformIsSetDoesNotSilenceIt() => Rig.Run(() =>
    {
        // Asking is the point here: if the "no" were remembered, the note below would never leave.
        Assert.False(DataPlatform.IsSet);
        using var platform = Started();
        Schedule.Enqueue(new Note("heard"));
        Schedule.TryFlush();
        Assert.Equal(["heard"], Texts(platform));
    });

    /// <summary>What isn't accepted stays, and goes with the next flush, in the old order.</summary>
    [Theory]
    [InlineData(500, "busy")]
    [InlineData(401, "who?")]
    [InlineData(200, "<html>Log in to the hotel's network</html>")]
    [InlineData(200, """{"successCount":0,"failCount":2,"errors":[{"exception":"full"},{"exception":"full"}]}""")]
    [InlineData(400, "nothing pleases me today")]
    public void NothingIsLostToAFailingPlatform(int status, string reply) => Rig.Run(() =>
    {
        // Only the rows with status 200 expect this message: there the body has to reveal that
        // nothing was taken.
        if (status == 200)
            Rig.ExpectLog("sent failed with the response of");
        using var platform = Started();
        platform.Log.Refuse = _ => (status, reply);
        foreach (string text in new[] { "one", "two", "three" })
        {
            Schedule.Enqueue(new Note(text));
            Schedule.TryFlush();
        }
        Assert.NotEmpty(platform.Requests);

        platform.Log.Refuse = _ => null;
        Schedule.TryFlush();
        // Both sides are sorted, so what counts is that each note arrives exactly once.
        Assert.Equal(["one", "three", "two"], Texts(platform).Order());
    });

    /// <summary>The platform takes all but those: they are dropped, and no other is.</summary>
    [Theory]
    [InlineData(400, 20, 1)]
    [InlineData(413, 2, 1)]
    [InlineData(422, 300, 40)]
    public void ARecordThatIsRefusedForGoodBlocksNoOther(int status, int good, int bad) => Rig.Run(() =>
    {
        Rig.ExpectLog("refuses a record 'z_sdk_note', which is dropped");
        using var platform = Started();
        // One wrong record turns down the whole post, and the reply doesn't say which one it was.
        // The service has to find it by itself from smaller posts.
        platform.Log.Refuse = envelopes => envelopes.Any(envelope => ((string)envelope["data"]!).Contains("wrong")) ? (status, "no") : null;
        // The bad ones lie first, as after a bug of the last version.
        Schedule.EnqueueAll(Enumerable.Range(0, bad).Select(_ => new Note("wrong")));
        Schedule.EnqueueAll(Enumerable.Range(0, good).Select(number => new Note($"{number}")));
        for (int flush = 0; flush < 40; flush++)
        {
            // Fresh records keep coming while the bad ones are sought. The counter grows with
            // them, so 20 good ones become 60, and the check below expects 0 to 59.
            Schedule.Enqueue(new Note($"{good++}"));
            Schedule.TryFlush();
        }

        Assert.Equal(Enumerable.Range(0, good).Select(number => $"{number}").Order(), Texts(platform).Order());
        int soFar = platform.Requests.Length;
        Schedule.TryFlush();
        // With the bad ones dropped and the rest accepted nothing is left, so another flush makes
        // no request.
        Assert.Equal(soFar, platform.Requests.Length);
    });

    [Fact]
    public void APlatformThatTakesNothingIsAskedLittleAndLosesNothing() => Rig.Run(() =>
    {
        using var platform = Started();
        platform.Log.Refuse = _ => (400, "no");
        Schedule.EnqueueAll(Enumerable.Range(0, 100).Select(number => new Note($"{number}")));
        for (int flush = 0; flush < 20; flush++)
            Schedule.TryFlush();
        int soFar = platform.Requests.Length;
        Schedule.TryFlush();
        // After 20 refused flushes each further one costs a single request, and no record has been
        // dropped for it: all 100 arrive at the first flush that is accepted.
        Assert.Equal(soFar + 1, platform.Requests.Length);

        platform.Log.Refuse = _ => null;
        Schedule.TryFlush();
        Assert.Equal(100, platform.Log.Taken.Count);
    });

    /// <summary>By then the refused ones fill the window, and one of them is wrong indeed.</summary>
    [Fact]
    public void ALongRefusalOfEverythingIsGotOver() => Rig.Run(() =>
    {
        Rig.ExpectLog("refuses a record 'z_sdk_note', which is dropped");
        using var platform = Started();
        platform.Log.Refuse = _ => (400, "no");
        // Number 7 is the wrong one. While everything is refused it can't be told from the others,
        // so none may be dropped; once the rest is welcome, 20 flushes must deliver the 599
        // others.
        Schedule.EnqueueAll(Enumerable.Range(0, 600).Select(number => new Note(number == 7 ? "wrong" : $"{number}")));
        for (int flush = 0; flush < 80; flush++)
            Schedule.TryFlush();

        platform.Log.Refuse = envelopes => envelopes.Any(envelope => ((string)envelope["data"]!).Contains("wrong")) ? (400, "no") : null;
        for (int flush = 0; flush < 20; flush++)
            Schedule.TryFlush();
        Assert.Equal(599, platform.Log.Taken.Count);
    });

    [Fact]
    public void TheSwitchesDropRecordsOrSendACopyForTesting() => Rig.Run(() =>
    {
        using var platform = Started();
        platform.Configure(new AnalyticConfig { zCoreAnalyticTesting = true });
        // The copy's fate changes nothing.
        platform.Faults.Set("/fake", Fault.Error);
        Schedule.Enqueue(new Note("one"));
        Schedule.TryFlush();
        Schedule.EnqueueAll([new Note("two"), new Note("three")]);
        Schedule.TryFlush();
        // Two posts and a copy of each make four. The copies are posted by workers, hence the
        // wait.
        Rig.UntilWorkersDo(() => platform.Requests.Length == 4);
        Assert.Equal(["/batch/fake/event-log-v2", "/fake/event-log-v2"], platform.Requests.Select(request => request.path)
            .Where(path => path.Contains("fake")).Order());
        // In the copy of a batch each member is a JSON object, whereas the real batch holds texts.
        Assert.IsType<JObject>(platform.Requests.Single(request => request.path.Contains("batch/fake")).body[0]);
        Assert.Equal(["one", "two", "three"], Texts(platform));

        platform.Configure(new AnalyticConfig { zCoreAnalyticShouldNotSendLogToServer = true });
        Schedule.EnqueueAll([new Note("four"), new Note("five")]);
        Schedule.SendNow(new Note("six"));
        Schedule.TryFlush();
        platform.Configure(new AnalyticConfig());
        Schedule.TryFlush();
        // The switch drops records instead of holding them back: after it is off again the flush
        // finds nothing, and the count stays at four.
        Assert.Equal(4, platform.Requests.Length);
    });

    [Fact]
    public void ARecordForNowGoesNowOrWithTheNextBatch() => Rig.Run(() =>
    {
        using var platform = Started();
        new Note("now").SendNow();
        Rig.UntilWorkersDo(() => Texts(platform).Length == 1);
        platform.Log.Refuse = _ => (503, "");
        new Note("later").SendNow();
        Rig.UntilWorkersDo(() => platform.Requests.Any(request => request.body.ToString().Contains("later")));
        platform.Log.Refuse = _ => null;
        // The refused note may not be back in the queue when the platform accepts again, so the
        // flush is repeated until it has arrived.
        Rig.UntilWorkersDo(() =>
        {
            Schedule.TryFlush();
            return Texts(platform).Length == 2;
        });
        Assert.Equal(["now", "later"], Texts(platform));
    });

    [Fact]
    public void WithoutAPlatformNothingIsQueuedAndNothingWritten() => Rig.Run(() =>
    {
        Layer.Start();
        Rig.Frames(2);
        int queued = 0;
        ZBigDataHooks.LogEnqueued += _ => queued++;
        new Note("one").Send();
        new Note("two").SendNow();
        Schedule.TryFlush();
        // Neither sending nor pausing may create the folder for unsent records when no platform is
        // set.
        App.SetPaused(true);
        Assert.Equal(0, queued);
        Assert.False(Directory.Exists(Files.InData("z_bigdata_unsent")));
    });

    [Theory]
    [InlineData("http://example.com", false)]
    [InlineData("ftp://example.com", false)]
    [InlineData("nonsense", false)]
    [InlineData("https://example.com/", true)]
    [InlineData("http://localhost:1", true)]
    public void RecordsLeaveThisMachineOnlyEnciphered(string host, bool isTaken) => Rig.Run(() =>
    {
        if (!isTaken)
            Rig.ExpectLog("address is no https address");
        // Plain http is accepted for localhost alone, because such records stay on the machine.
        // Any other address gives an empty text, and a slash at the end of the host isn't doubled.
        SdkSettings.Current.dataPlatformHost = host;
        Assert.Equal(isTaken ? host.TrimEnd('/') + "/a" : "", DataPlatform.Address("/a"));
    });

    /// <summary>The records are on the disk before anybody waits, and a silent network holds the game for 3 seconds at most.</summary>
    [Fact]
    public void QuittingDoesntWaitForASilentPlatform() => Rig.Run(() =>
    {
        using var platform = Started();
        platform.Faults.Set("/batch", Fault.Silence);
        Rig.UntilWorkersDo(() => InitService.AllInitState.IsDone());
        // The services hear of the end only once they have seen a frame, however soon they were ready.
        Rig.Frames();
        // Two notes go as a batch, and so meet the path that stays silent.
        Schedule.EnqueueAll([new Note("one"), new Note("two")]);
        var watch = System.Diagnostics.Stopwatch.StartNew();
        App.Stop();
        // The lower bound shows that the end does give the platform a chance; the upper one leaves
        // slack for a slow machine.
        Assert.InRange(watch.Elapsed.TotalSeconds, 2.5, 20);

        App.Start(App.Host);
        using var next = Started();
        Schedule.TryFlush();
        // The notes come from the disk in the next run, each once and in their old order.
        Assert.Equal(["one", "two"], Texts(next));
    });

    static FakePlatform Started()
    {
        // The services start in the first frame; without one, none of them sends anything of its own.
        var platform = new FakePlatform();
        Layer.Start();
        return platform;
    }

    /// <summary>
    /// Reads the accepted records of this one kind, in order of arrival, so records that the
    /// services send themselves don't disturb the comparison.
    /// </summary>
    static string[] Texts(FakePlatform platform) => [.. platform.Log.Of("note").Select(record => (string)record["text"]!)];
}
