namespace Velmora.Shop;

/// <summary>One entry of the album, as its index stores it.</summary>
public sealed class Photo
{
    /// <summary>From 1. The album has one photo for each.</summary>
    public int job;

    /// <summary>The device's key, its English name at the time, and who brought it.</summary>
    public string? key, name, customer;

    /// <summary>Unix milliseconds.</summary>
    public long date;
}
