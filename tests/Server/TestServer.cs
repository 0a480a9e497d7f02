using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;
using Newtonsoft.Json.Linq;

namespace Server;

/// <summary>
/// All of the game's hosts in one, for a person who runs the real program against it and for tests that hold it in their own process.
/// What it keeps is in its folder, so the next one on the same folder goes on with that, at the same port if that is still free.
/// </summary>
public sealed class TestServer : IDisposable
{
    /// <summary>One line for each family of routes.</summary>
    readonly HostRoutes[] hosts =
    [
        new ControlRoutes(),
        new GameHost(),
        new RemoteConfigRoutes(),
        new TimeRoutes(),
        new EventLogRoutes(),
        new CdnRoutes(),
        new PackRoutes(),
        new AuctionRoutes(),
        new CampaignRoutes(),
    ];

    readonly WebApplication app;
    bool isPassing;

    TestServer(string folder)
    {
        Folder = Directory.CreateDirectory(folder).FullName;
        Received = new Received(InFolder("received.jsonl"));
        string portFile = InFolder("port");
        try
        {
            app = Open(File.Exists(portFile) ? int.Parse(File.ReadAllText(portFile)) : 0);
        }
        catch (IOException)
        {
            app = Open(0);
        }
        Address = new Uri(app.Urls.First());
        File.WriteAllText(portFile, Address.Port.ToString());

        var settings = new JObject();
        foreach (var host in hosts)
            host.PointGame(settings);
        File.WriteAllText(SettingsFile, settings.ToString());
    }

    public string Folder { get; }
    public Uri Address { get; }
    public string SettingsFile => InFolder("settings.json");
    public Received Received { get; }
    public Faults Faults { get; } = new();

    public static TestServer Start(string folder) => new(folder);

    /// <summary>In a folder of its own, which goes when it ends.</summary>
    public static TestServer StartAfresh() => new(Directory.CreateTempSubdirectory("velmora-server-").FullName) { isPassing = true };

    /// <summary>Cancelled when the server ends.</summary>
    internal CancellationToken Stopping => app.Lifetime.ApplicationStopping;

    public string InFolder(params ReadOnlySpan<string> names) => Path.Join([Folder, .. names]);

    /// <summary>A family of routes, for what a test wants to set or ask there.</summary>
    public T Host<T>() where T : HostRoutes => hosts.OfType<T>().Single();

    /// <summary>Until the process is told to end.</summary>
    public void WaitForEnd() => app.WaitForShutdown();

    /// <summary>Connections end as if the machine had died.</summary>
    public void Dispose()
    {
        // On a worker, as a test may call from a thread whose awaited tasks come back to it.
        Task.Run(async () =>
        {
            await app.StopAsync();
            await app.DisposeAsync();
        }).Wait();
        Received.Dispose();
        if (isPassing)
            Directory.Delete(Folder, recursive: true);
    }

    WebApplication Open(int port)
    {
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        builder.Services.Configure<HostOptions>(options => options.ShutdownTimeout = TimeSpan.FromMilliseconds(100));
        builder.WebHost.ConfigureKestrel(options => options.Listen(IPAddress.Loopback, port));
        var opened = builder.Build();
        opened.UseWebSockets();
        opened.Use(next => context => Received.NoteRequest(context, next));
        opened.Use(next => context => Faults.Answer(context, next));
        foreach (var host in hosts)
        {
            host.Server = this;
            host.Map(opened);
        }
        Task.Run(() => opened.StartAsync()).GetAwaiter().GetResult();
        return opened;
    }
}
