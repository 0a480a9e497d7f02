namespace Tarvik.Ads;

/// <summary>What the batch ladders differ in.</summary>
/// <param name="First">The lowest tier's multiplier; each tier above has half more.</param>
/// <param name="Bottom">The lowest tier doesn't sink below it.</param>
/// <param name="Gap">A higher tier stays so far above the one beneath it.</param>
/// <param name="AveragesBase">The base value is the mean of the adverts without a floor; otherwise the lowest unit's latest.</param>
public readonly record struct BatchRules(float First, float Bottom, float Gap, bool AveragesBase)
{
    public static BatchRules Usual { get; } = new(First: 1.5f, Bottom: 1.1f, Gap: 0.1f, AveragesBase: false);
}
