/*
 * Groups the remote settings by feature, as public fields that start with their default values.
 * RemoteValues makes such an object with new T() when a config can't be had, so the initialisers
 * and the constructor are what the game then falls back on. The values here are raw: limits and
 * trimming are applied on reading.
 */
using Tarvik;
using Tarvik.Services.RemoteConfigCms;

namespace Velmora.Player;

/// <summary>The game's remote values. Field names are the server's keys; only <see cref="RemoteValues"/> reads them.</summary>
public abstract class GameRemoteConfig : ZConfigCms
{
    /// <summary>
    /// Empty because RemoteValues reads the fields on demand and nothing is derived from them here.
    /// </summary>
    public override void OnData()
    {
    }
}

public sealed class HintRemoteConfig : GameRemoteConfig
{
    public bool enableHint = true;
    public int levelShowHint = 2;
    public int freeHintNum;
    public int hintGiftEvery = 5;
}

public sealed class SkipRemoteConfig : GameRemoteConfig
{
    public bool enableSkipLevel = true;
    public int levelShowSkip = 4;
    public int skipFinePercent;
    public bool enableSkipMini = true;
    public bool enableSkipMiniCash;
    public int levelShowSkipMini = 1;
}

public sealed class SoundRemoteConfig : GameRemoteConfig
{
    public float soundMaster = 1;
}

public sealed class FinaleRemoteConfig : GameRemoteConfig
{
    public bool enableExplodeFinale = true;
}

public sealed class StepAdsRemoteConfig : GameRemoteConfig
{
    /// <summary>
    /// Only "first" and "all" make a difference in RemoteValues; "last", null and unknown text all
    /// give mode 0.
    /// </summary>
    public string? interCleanedMode = "last";
    public bool interAssembledNoStyle;
}

public sealed class ReviewRemoteConfig : GameRemoteConfig
{
    public bool enableReview = true;
    public int review_first_level = 8;
    public int review_every = 10;
    public int review_max = 3;
}

public sealed class NoAdsRemoteConfig : GameRemoteConfig
{
    public int noads_min_level = 4;
}

public sealed class SaveProgressRemoteConfig : GameRemoteConfig
{
    public bool enableSaveProgress;
}

public sealed class SocialRemoteConfig : GameRemoteConfig
{
    public string? fbPageUrl;
    public string? fbGroupUrl;
    public string? customerCareUrl = "";
    public string? customerCareId;
    public int socialReward = 100;

    public SocialRemoteConfig()
    {
        // Without a "social" section an empty one stands in, and a field left null here comes out
        // of RemoteValues as "". The keys are the field names, so renaming a field also changes
        // what is looked up. customerCareUrl isn't looked up and keeps its "".
        var settings = Settings.Read("social") ?? [];
        fbPageUrl = (string?)settings[nameof(fbPageUrl)];
        fbGroupUrl = (string?)settings[nameof(fbGroupUrl)];
        customerCareId = (string?)settings[nameof(customerCareId)];
    }
}

public sealed class MatRemoteConfig : GameRemoteConfig
{
    public bool enableBlueMat;
}
