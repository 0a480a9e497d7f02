/*
 * Plays a game server's part message by message against the session layer and compares what
 * listeners heard with the expected order. Diary, Note and the listeners write into the shared
 * Layer.Diary, while FakeServer keeps the messages it received and counts how often it was opened
 * and closed. WithServer prepares this setting in order: the fake time, the listener types, then
 * the server, whose constructor starts the connection. The last test leaves the server out to see
 * that nothing is sent then.
 */
using Tarvik.Services.Network;

namespace SdkTests;

public class SessionTests
{
    public class Diary : ISessionListener
    {
        public void OnFirstSession() => Layer.Diary.Add("first");

        public void OnSessionReset() => Layer.Diary.Add("reset");

        public void OnChannelDisconnected(ZChannel channel) => Layer.Diary.Add("lost");
    }

    [ZAMessage("note")]
    public class Note : SCMessage
    {
        public string text = "";

        public override void OnData() => Layer.Diary.Add(text);
    }

    public class NoteListener : SCMessageListener<Note>
    {
        public override void OnMessage(Note message) => Layer.Diary.Add("heard " + message.text);
    }

    /// <summary>
    /// Its constructor throws, and WithServer names it ahead of NoteListener. "heard hello" in the
    /// diary therefore shows that a listener which can't be built doesn't stop the next one.
    /// </summary>
    public class BrokenListener : NoteListener
    {
        public BrokenListener() => throw new InvalidOperationException("It needs something that isn't there.");
    }

    static void WithServer(Action<FakeServer, FakeTime> test) => Rig.Run(() =>
    {
        using var time = new FakeTime();
        Layer.With(typeof(Diary), typeof(Note), typeof(BrokenListener), typeof(NoteListener));
        test(new FakeServer(), time);
    });

    [Fact]
    public void EachConnectionOpensTheSessionOnceHoweverSoonItComes() => WithServer((server, _) =>
    {
        server.Connect();
        // A second connect report with no disconnect between must not open another session, so the
        // diary still expects a single "first".
        server.ConnectAgainWithoutABreak();
        server.Say("z_sc_init_session");
        server.Disconnect();
        server.Connect();
        server.Say("z_sc_init_session");
        server.Say("note", "{text: 'hello', unknown: 1}");
        Assert.Equal(["first", "lost", "reset", "hello", "heard hello"], Layer.Diary);

        var opened = server.Of("z_cs_init_session");
        // Three connect reports lead to two opening messages. Each carries csSequence 1, so the
        // count starts over with a connection, while the sessionId stays the same.
        Assert.Equal([1, 1], opened.Select(message => (int)message["csSequence"]!));
        Assert.Single(opened.Select(message => (string?)message["sessionId"]).Distinct());
    });

    /// <summary>
    /// The limit lies just above 300 seconds of silence: 300 keeps the connection, 301 gives two
    /// opens and one close.
    /// </summary>
    [Theory]
    [InlineData(300, 0)]
    [InlineData(301, 1)]
    public void LongSilenceConnectsAnewOnce(double seconds, int restarts) => WithServer((server, time) =>
    {
        server.Connect();
        server.Say("z_pong");
        time.Pass(seconds);
        Rig.Seconds(2);
        Assert.Equal((1 + restarts, restarts), (server.Opened, server.Closed));
        // The new connection is never reported as connected here, and another 301 seconds must
        // still not lead to a third open. In the 300 case this passes zero seconds.
        time.Pass(restarts * seconds);
        Rig.Seconds(2);
        Assert.Equal(1 + restarts, server.Opened);
    });

    [Fact]
    public void AfterTheServersFarewellNothingConnectsAgain() => WithServer((server, time) =>
    {
        server.Connect();
        server.Say("z_sc_close_session", "{reason: 3}");
        ZNetManager.Instance.Restart();
        time.Pass(1000);
        Rig.Seconds(3);
        Assert.Equal((1, 1, false), (server.Opened, server.Closed, ZNetManager.Instance.Connected));
        Assert.Equal(["lost"], Layer.Diary);
    });

    [Fact]
    public void AnswersFindWhoWaitsForThemAndLateOnesAreMissed() => WithServer((server, _) =>
    {
        var heard = new List<string>();
        server.Connect();
        Rig.Frames();
        // The last argument is the wait in seconds. The first answer meets only the "came"
        // callback; after 3 seconds "done" (2) is late, and after 5 the reply (4) is late too, so
        // timeServer 5 adds nothing.
        var asked = new ZTimePing()
            .AddMessageCameCallback((text, late, ok) => heard.Add($"came {text} {late} {ok}"), 3)
            .AddMessageDoneCallback((text, late, ok) => heard.Add($"done {text} {late} {ok}"), 2)
            .AddSCListenerExt<ZTimePong>((request, reply, late, ok) => heard.Add($"reply {reply?.timeServer} {late} {ok}"), 4);
        asked.Send();
        server.Answer("z_time_ping", "cs_sc_response", "{waiting4CameEvent: true, message: 'yes'}");
        Rig.Seconds(3);
        Assert.Equal(["came yes False True", "done  True False"], heard);
        Rig.Seconds(2);
        server.Answer("z_time_ping", "z_time_pong", "{timeServer: 5}");
        Assert.Equal("reply  True False", heard[^1]);

        // With a wait of 0 no lateness is told even after 20 seconds. The listener hears one
        // answer: 6 is the fourth entry, and 7 finds nobody waiting.
        new ZTimePing().AddSCListener<ZTimePong>((reply, late, _) => heard.Add($"{reply?.timeServer} {late}"), 0).Send();
        Rig.Seconds(20);
        server.Answer("z_time_ping", "z_time_pong", "{timeServer: 6}");
        server.Answer("z_time_ping", "z_time_pong", "{timeServer: 7}");
        Assert.Equal((4, "6 False"), (heard.Count, heard[^1]));
    });

    [Fact]
    public void WithoutAServerNothingIsMadeSentOrKept() => Rig.Run(() =>
    {
        Layer.Start();
        AccountManager.Instance.Init();
        GameDataCore.Instance.UpdateToServer();
        new CSActionLog("FTUE", "step").Send();
        Rig.Seconds(10);
        Assert.Equal((null, false), (ZNetManager.Session, SendMessageWorker.HasInstance));
        Assert.DoesNotContain(Rig.Lines, line => line.Level != LogLevel.Info);
    });
}
