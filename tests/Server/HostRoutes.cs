using Microsoft.AspNetCore.Routing;
using Newtonsoft.Json.Linq;

namespace Server;

/// <summary>What one of the game's hosts answers. A new one takes a file here and a line in <see cref="TestServer"/>.</summary>
public abstract class HostRoutes
{
    protected internal TestServer Server { get; internal set; } = null!;

    public abstract void Map(IEndpointRouteBuilder routes);

    /// <summary>Adds what the game needs to find this host: the members are the files of content/settings, without their endings.</summary>
    public virtual void PointGame(JObject settings)
    {
    }

    /// <summary>The settings of one file, to add to.</summary>
    protected static JObject Of(JObject settings, string file) => settings[file] as JObject ?? (JObject)(settings[file] = new JObject());
}
