using Tarvik.Services.RemoteConfig;

namespace Tarvik.Services;

/// <summary>Adds the player's test to the common user parameters: the game server's, else the gateway's.</summary>
public sealed class ServerAbTestCustomInfo(ZConfigService configService) : IZCustomInfoRepository
{
    readonly ABTestingManager _abTestingManager = ABTestingManager.Instance;

    public Dictionary<string, object?> GetInfo() => new()
    {
        [ZAbTestCustomInfo.AB_TESTING_VALUE] = Or(_abTestingManager.Ab_testing_value, configService.AbTestingString),
        [ZAbTestCustomInfo.AB_TESTING_VARIABLE] = Or(_abTestingManager.Ab_testing_campaign, configService.RunningAbTesting),
    };

    static string? Or(string servers, string? gateways) => string.IsNullOrWhiteSpace(servers) ? gateways : servers;
}

/// <summary>Leaves that as the only source of the two.</summary>
public sealed class DefaultAbTestCustomInfoDisabler : ISingletonShellSourceDisabler
{
    public int Priority => 0;
    public IEnumerable<Type> DisablingSources => [typeof(ZAbTestCustomInfo)];
}
