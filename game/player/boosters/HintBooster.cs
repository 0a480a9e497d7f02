/*
 * Keeps a hint count that its add, remove and set steps hold between 0 and the largest int; a
 * refused change returns false and leaves the count alone.
 */
using Tarvik.Services;

namespace Velmora.Player;

/// <summary>The hints in stock.</summary>
[ResourceInfo(Boosters.Hint)]
public sealed class HintBooster : AResource
{
    public int Quantity { get; set; }
    public override object Get => Quantity;
    public override int GetInt => Quantity;

    public override string ToString() => $"Quantity: {Quantity}";

    protected override bool AddInternal(int amount, string? data)
    {
        if (amount <= 0)
            return false;
        // Summed as long, since an int sum would turn negative near the top: 2,147,483,647 plus 1
        // stays where it is.
        Quantity = (int)Math.Min((long)Quantity + amount, int.MaxValue);
        return true;
    }

    protected override bool RemoveInternal(int amount, string? data)
    {
        if (amount <= 0 || Quantity < amount)
            return false;
        Quantity -= amount;
        return true;
    }

    protected override int SetInternal(int value, string? data)
    {
        int before = Quantity;
        Quantity = Math.Max(0, value);
        return Quantity - before;
    }

    protected override int ResetInternal() => -SetInternal(0, null);
}
