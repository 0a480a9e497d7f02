using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Newtonsoft.Json.Linq;

namespace Server;

/// <summary>
/// Level packs and web games, as workshop/make puts them into the folder "packs", and the service that knows where a file is now. The game
/// trusts the key that the workshop left there when the server starts.
/// </summary>
public sealed class PackRoutes : HostRoutes
{
    const string Files = "/packs", Lookup = "/lookup";

    public string Folder => Server.InFolder("packs");

    public override void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet(Files + "/{name}", (string name) => File.Exists(Path.Join(Folder, name))
            ? Results.File(File.ReadAllBytes(Path.Join(Folder, name)))
            : Results.NotFound());
        routes.MapGet(Lookup + "/{name}", (HttpContext context, string name) => context.Request.Headers["Key"] == CdnRoutes.Key
            ? Results.Text(new JObject { ["url"] = new Uri(Server.Address, $"{Files}/{name}").ToString() }.ToString())
            : Results.StatusCode(401));
    }

    public override void PointGame(JObject settings)
    {
        string modulus = Path.Join(Folder, "modulus.txt");
        var mine = Of(settings, "LevelCdn");
        mine["lookup"] = mine["games"] = new Uri(Server.Address, Lookup).ToString();
        mine["modulus"] = File.Exists(modulus) ? File.ReadAllText(modulus) : "";
    }
}
