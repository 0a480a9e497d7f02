namespace Tarvik.Services.RemoteConfig;

/// <summary>Adds the gateway's running test to the common user parameters.</summary>
public sealed class ZAbTestCustomInfo(ZConfigService configService) : IZCustomInfoRepository
{
    public const string AB_TESTING_VALUE = "abTestingValue";
    public const string AB_TESTING_VARIABLE = "abTestingVariable";

    public Dictionary<string, object?> GetInfo() => new()
    {
        [AB_TESTING_VALUE] = configService.AbTestingString,
        [AB_TESTING_VARIABLE] = configService.RunningAbTesting,
    };
}
