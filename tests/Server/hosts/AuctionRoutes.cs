using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Newtonsoft.Json.Linq;

namespace Server;

/// <summary>The second advert network, which hears how each of its bids has ended.</summary>
public sealed class AuctionRoutes : HostRoutes
{
    public override void Map(IEndpointRouteBuilder routes) => routes.MapGet("/pagead/gen_204/", () => Results.NoContent());

    public override void PointGame(JObject settings) => Of(settings, "ads")["auctionHost"] = Server.Address.ToString();
}
