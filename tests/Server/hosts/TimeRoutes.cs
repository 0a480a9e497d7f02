/*
 * Tells the time in Unix milliseconds, shifted by an offset that can be changed while the server
 * runs.
 */
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Newtonsoft.Json.Linq;

namespace Server;

/// <summary>The data platform's clock.</summary>
public sealed class TimeRoutes : HostRoutes
{
    /// <summary>The server's clock minus this machine's.</summary>
    public TimeSpan Ahead { get; set; }

    /// <summary>
    /// With Ahead at one hour, the answer is 3,600,000 more than this machine's time.
    /// </summary>
    public override void Map(IEndpointRouteBuilder routes) =>
        routes.MapGet("/time/millis", () => Results.Text((DateTimeOffset.UtcNow + Ahead).ToUnixTimeMilliseconds().ToString()));

    public override void PointGame(JObject settings) => Of(settings, "sdk")["dataPlatformHost"] = Server.Address.ToString();
}
