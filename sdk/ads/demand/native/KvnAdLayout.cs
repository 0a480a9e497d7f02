namespace Tarvik.Ads;

// The numbers are the plug-in's.
public enum KvnNativeAdType { Native, NativeFakeClose, NativeCountdown, Collapsible }

public enum KvnNativeAdRatio { Any, Landscape, Portrait, Square }

public enum KvnOverlayPosition { TopRight, TopLeft, BottomLeft, BottomRight }

/// <summary>How a native advert looks and behaves.</summary>
/// <param name="Style">One of the plug-in's four frames, 0 to 3.</param>
public sealed record KvnAdLayout(
    KvnNativeAdType Type, KvnNativeAdRatio Ratio, int Style, KvnOverlayPosition OpenStorePosition, KvnOverlayPosition ClosePosition)
{
    /// <summary>Drawn anew for each load.</summary>
    public static KvnAdLayout Roll(KvnAdType adType, KvnAdUnitConfig config)
    {
        int style = GetRandomWeightedIndex(config.ratioTemplate.Weights);
        int open = GetRandomWeightedIndex(config.openStorePositionRatio.Weights);
        var behaviour = (KvnNativeAdType)GetRandomWeightedIndex(config.nativeStyleRatio.Weights);
        bool apart = adType != KvnAdType.Collapsible && behaviour is KvnNativeAdType.Native or KvnNativeAdType.NativeFakeClose;
        int close = GetRandomWeightedIndex(config.closePositionRatio.Weights, excluded: apart ? open : -1);
        return new(
            adType == KvnAdType.Collapsible ? KvnNativeAdType.Collapsible : behaviour, config.ratioAds, style, (KvnOverlayPosition)open,
            (KvnOverlayPosition)close);
    }

    /// <summary>Without any weight, the first that isn't excluded.</summary>
    internal static int GetRandomWeightedIndex(int[] weights, int excluded = -1)
    {
        long[] shares = [.. weights.Select((weight, index) => index == excluded ? 0L : Math.Max(0, weight))];
        long total = shares.Sum();
        if (total == 0)
            return excluded == 0 ? 1 : 0;
        long drawn = Chance.Below((int)Math.Min(total, int.MaxValue));
        int at = 0;
        while ((drawn -= shares[at]) >= 0)
            at++;
        return at;
    }
}
