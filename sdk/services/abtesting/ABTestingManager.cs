using Tarvik.Services.Network;

namespace Tarvik.Services;

/// <summary>The campaign that the game server has put the player in, with the value that applies there. Both last over runs.</summary>
public sealed class ABTestingManager : ZSingleton<ABTestingManager>
{
    public const string AB_TESTING_LEVEL_KEY = "ab_levels_by_server";

    const string CampaignKey = "ab_testing_campaign_key";
    const string ValueKey = "ab_testing_value_key";

    string? _ab_testing_campaign;
    string? _ab_testing_value;

    /// <summary>Empty for none.</summary>
    public string Ab_testing_campaign
    {
        get => _ab_testing_campaign ??= SaveLoadHandler.Load(CampaignKey, "") ?? "";
        set => SaveLoadHandler.Save(CampaignKey, _ab_testing_campaign = value ?? "");
    }

    /// <inheritdoc cref="Ab_testing_campaign"/>
    public string Ab_testing_value
    {
        get => _ab_testing_value ??= SaveLoadHandler.Load(ValueKey, "") ?? "";
        set => SaveLoadHandler.Save(ValueKey, _ab_testing_value = value ?? "");
    }

    /// <summary>The campaign decides which levels the server sends.</summary>
    public bool IsInABTestingLevel => Ab_testing_campaign.Contains(AB_TESTING_LEVEL_KEY, StringComparison.Ordinal);
}

[ZAMessage("sc_get_ab_testing_value")]
public sealed class SCGetABTestingValue : SCMessage
{
    public override void OnData() => new CSABTestingValueRsp().Send();
}

[ZAMessage("sc_set_ab_testing_value")]
public sealed class SCSetABTestingValue : SCMessage
{
    public string? ab_testing_campaign;
    public string? ab_testing_value;

    public override void OnData()
    {
        ABTestingManager.Instance.Ab_testing_campaign = ab_testing_campaign ?? "";
        ABTestingManager.Instance.Ab_testing_value = ab_testing_value ?? "";
    }
}

[ZAMessage("cs_ab_testing_value_rsp")]
public sealed class CSABTestingValueRsp : CSMessage
{
    public string ab_testing_campaign = ABTestingManager.Instance.Ab_testing_campaign;
    public string ab_testing_value = ABTestingManager.Instance.Ab_testing_value;
}
