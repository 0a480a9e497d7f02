namespace Tarvik.Ads;

/// <summary>Takes what a script asks for. False is a refusal.</summary>
interface ILuaAdBridge
{
    bool Load(string mediation, AdType format, string? adUnitId, double floor, double delaySeconds, string? linkedAdUnitId);
    bool Cancel(string mediation, AdType format, string? adUnitId, string? linkedAdUnitId);
}

/// <summary>For trying a script out.</summary>
sealed class RejectBridge : ILuaAdBridge
{
    public bool Load(string mediation, AdType format, string? adUnitId, double floor, double delaySeconds, string? linkedAdUnitId) => false;
    public bool Cancel(string mediation, AdType format, string? adUnitId, string? linkedAdUnitId) => false;
}
