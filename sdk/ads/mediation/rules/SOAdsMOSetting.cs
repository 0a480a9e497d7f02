namespace Tarvik.Ads;

/// <summary>The limits of adverts by place: a build's own, until the game server sends others. -1 stands for no limit.</summary>
public sealed class SOAdsMOSetting
{
    /// <summary>The name of its settings file.</summary>
    public const string Name = "SOAdsMOV3Setting";

    public List<ListAdsGroupConfigDto?>? list;

    /// <summary>Of one placement.</summary>
    public sealed class AdsConfigV3
    {
        /// <summary>The level from which it has adverts.</summary>
        public int levelUnlock = -1;

        public bool isActive = true;
        public int sessionLimit = -1, dayLimit = -1, levelLimit = -1;

        /// <summary>Seconds since this placement's last advert, and before an interstitial since the last one anywhere.</summary>
        public float intervalTime = -1;

        /// <summary>Levels between two adverts.</summary>
        public int intervalLevel = -1;

        /// <summary>Seconds from the last rewarded advert anywhere to an interstitial.</summary>
        public float intervalBetweenIv = 60;
    }

    public sealed class AdsGroupConfig
    {
        public string? group;

        /// <summary>By placement.</summary>
        public Dictionary<string, AdsConfigV3?>? configAds;

        /// <summary>In their order.</summary>
        public List<AdsReward>? adsRewards;

        /// <summary>Adverts a day in all placements together. Whoever leaves it out allows none.</summary>
        public int maxTotalAds;
    }

    /// <summary>What the views from one number to another earn.</summary>
    public sealed class AdsReward
    {
        public int fromViewCount, toViewCount;
        public List<Reward>? rewards;
    }

    public sealed class ListAdsGroupConfigDto
    {
        public string? group;
        public List<ListAdsConfigDto?>? configAds;
        public List<AdsReward>? adsRewards;
        public int maxTotalAds;

        /// <summary>Of two rules for one placement the last counts.</summary>
        public AdsGroupConfig ToGroup()
        {
            Dictionary<string, AdsConfigV3?> rules = [];
            foreach (var config in configAds ?? [])
            {
                if (config is { placementId: { } placement })
                    rules[placement] = config.adsConfigV3;
            }
            return new() { group = group, configAds = rules, adsRewards = adsRewards ?? [], maxTotalAds = maxTotalAds };
        }
    }

    public sealed class ListAdsConfigDto
    {
        public string placementId = "";
        public AdsConfigV3? adsConfigV3;
    }
}
