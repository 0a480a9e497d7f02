namespace Tarvik.Services;

/// <summary>Two saves of which a player who signs in must choose one: that of the account signed in to, and this device's.</summary>
public sealed class ConflictInfo
{
    public string? platform_id;

    public int conflict_code, conflict_level, conflict_coin;

    /// <summary>A Unix time, in seconds or milliseconds.</summary>
    public string? conflict_last_played;

    public int current_code, current_level, current_coin;
    public string? current_last_played;
}
