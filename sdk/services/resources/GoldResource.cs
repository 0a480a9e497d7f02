/*
 * Holds the amounts behind AResource: its public methods call these overrides, then tell OnChanged
 * what they returned. So an override only changes the amount and reports the outcome, and raises
 * nothing itself.
 */
namespace Tarvik.Services;

/// <summary>The player's cash. It never goes below 0, and an addition that wouldn't fit is refused.</summary>
[ResourceInfo(Id)]
public class GoldResource : AResource
{
    public const string Id = "gold";

    /// <summary>
    /// Setting it directly, as reading the stored form does, skips the checks below and raises no
    /// OnChanged.
    /// </summary>
    public int Quantity { get; set; }
    public override object Get => Quantity;
    public override int GetInt => Quantity;

    public override string ToString() => $"Q: {Quantity}";

    protected override bool AddInternal(int amount, string? data)
    {
        // The sum is taken as a long because an int would wrap to a negative number: 2,147,483,000
        // + 1,000 is refused.
        if (amount <= 0 || (long)Quantity + amount > int.MaxValue)
            return false;
        Quantity += amount;
        return true;
    }

    protected override bool RemoveInternal(int amount, string? data)
    {
        // All or nothing: with 5 held, removing 7 takes nothing.
        if (amount <= 0 || Quantity < amount)
            return false;
        Quantity -= amount;
        return true;
    }

    protected override int SetInternal(int value, string? data)
    {
        if (value < 0)
            return 0;
        // Taken before the overwrite; going from 100 to 30 gives -70.
        int change = value - Quantity;
        Quantity = value;
        return change;
    }

    /// <summary>
    /// With 30 held the set gives -30, so 30 is reported as taken.
    /// </summary>
    protected override int ResetInternal() => -SetInternal(0, null);
}

/// <summary>Stands in for a resource that doesn't exist: it holds nothing and takes nothing.</summary>
[ResourceInfo("default_resource")]
public sealed class DefaultResource : AResource
{
    public override object Get => 0;

    protected override bool AddInternal(int amount, string? data) => false;

    protected override bool RemoveInternal(int amount, string? data) => false;

    protected override int SetInternal(int value, string? data) => 0;

    protected override int ResetInternal() => 0;
}
