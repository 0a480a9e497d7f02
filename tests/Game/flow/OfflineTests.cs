/*
 * Proves that a game with nothing configured opens no connection. Wire subscribes to the runtime's
 * own network events and queues what starts while the game plays a job for thirty seconds. The
 * second test makes a request on purpose, because an empty queue means nothing unless the listener
 * can hear.
 */
using System.Collections.Concurrent;
using System.Diagnostics.Tracing;
using Tarvik.Services;
using Tarvik.Services.Network;

namespace GameTests;

public class OfflineTests
{
    /// <summary>Hears the runtime itself whenever the process looks up a name, connects or asks for a page.</summary>
    sealed class Wire : EventListener
    {
        static readonly string[] Sources = ["System.Net.Sockets", "System.Net.NameResolution", "System.Net.Http"];

        /// <summary>
        /// Events arrive on whatever thread raised them, hence a concurrent queue.
        /// </summary>
        public ConcurrentQueue<string> Heard { get; } = [];

        /// <summary>
        /// The base constructor already calls this for sources that exist, so it may only use what
        /// is set before then, such as the static Sources.
        /// </summary>
        protected override void OnEventSourceCreated(EventSource source)
        {
            if (Sources.Contains(source.Name))
                EnableEvents(source, EventLevel.Informational);
        }

        protected override void OnEventWritten(EventWrittenEventArgs happened)
        {
            if (happened.EventName is "ConnectStart" or "ResolutionStart" or "RequestStart")
                Heard.Enqueue($"{happened.EventSource.Name} {happened.EventName}");
        }
    }

    [Fact]
    public void OutOfTheBoxTheGameTalksToNobody()
    {
        using var wire = new Wire();
        Rig.Run(() =>
        {
            Shop.Open(job: 3);
            Economy.Add(5, "test", null);
            Rig.Seconds(30);
            Assert.Equal((null, false, false), (ZNetManager.Session, SendMessageWorker.HasInstance, PlayerLogin.Offered));
            Assert.DoesNotContain(Rig.Lines, line => line.Level != LogLevel.Info);
        });
        Assert.Empty(wire.Heard);
    }

    /// <summary>
    /// Nothing is expected to listen on port 1 of the own machine, so the request fails after its
    /// start events, without any outside network.
    /// </summary>
    [Fact]
    public async Task TheWireIsReallyHeard()
    {
        using var wire = new Wire();
        await Assert.ThrowsAsync<HttpRequestException>(() => new HttpClient().GetAsync("http://127.0.0.1:1/"));
        Assert.Contains("System.Net.Sockets ConnectStart", wire.Heard);
        Assert.Contains("System.Net.Http RequestStart", wire.Heard);
    }
}
