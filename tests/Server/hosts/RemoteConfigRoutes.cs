/*
 * Answers the game's request for remote values with the content of a file, read again for each
 * request, so an edit counts without a restart.
 */
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Newtonsoft.Json.Linq;

namespace Server;

/// <summary>The gateway of remote values. Its whole answer is the file gateway.json, which may be edited at any time.</summary>
public sealed class RemoteConfigRoutes : HostRoutes
{
    string AnswerFile => Server.InFolder("gateway.json");

    public JObject Answer
    {
        // Each read parses a new object, so a change to it is lost unless it is assigned back.
        get => JObject.Parse(File.ReadAllText(AnswerFile));
        set => File.WriteAllText(AnswerFile, value.ToString());
    }

    public override void Map(IEndpointRouteBuilder routes)
    {
        // Written only if absent, so that values edited earlier survive a new start.
        if (!File.Exists(AnswerFile))
            Answer = new() { ["runningAbTesting"] = null, ["abTestingFields"] = new JArray(), ["campaignMeta"] = new JObject(), ["configs"] = new JObject() };
        routes.MapPost("/gruthgateway/abtestingservice/sdk-request/get-config", () => Results.Text(Answer.ToString(), "application/json"));
    }

    public override void PointGame(JObject settings) => Of(settings, "sdk")["remoteConfigHost"] = Server.Address.ToString();
}
