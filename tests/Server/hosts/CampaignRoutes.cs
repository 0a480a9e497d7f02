using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Newtonsoft.Json.Linq;

namespace Server;

/// <summary>What the publisher knows of an advert campaign. Here each is called after its id, so the id alone can choose a network.</summary>
public sealed class CampaignRoutes : HostRoutes
{
    public override void Map(IEndpointRouteBuilder routes) =>
        routes.MapGet("/api/v1/client/appsflyer-camp-cpi/{id}", (string id) => Results.Json(new { campId = id, campName = id }));

    public override void PointGame(JObject settings) => Of(settings, "ads")["campaignHost"] = Server.Address.ToString();
}
