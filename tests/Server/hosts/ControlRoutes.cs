using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Server;

/// <summary>
/// For a person who tries the real program: <c>curl -X POST ADDRESS/control/fault/Silence?where=/time</c>, with <c>&amp;times=3</c> for
/// three requests only, and <c>curl -X POST ADDRESS/control/mend</c>.
/// </summary>
public sealed class ControlRoutes : HostRoutes
{
    public const string Root = "/control";

    public override void Map(IEndpointRouteBuilder routes)
    {
        routes.MapPost(Root + "/fault/{fault}", (Fault fault, string where, int? times) => Server.Faults.Set(where, fault, times ?? int.MaxValue));
        routes.MapPost(Root + "/mend", () => Server.Faults.Clear());
    }
}
