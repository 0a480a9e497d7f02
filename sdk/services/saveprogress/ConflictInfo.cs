namespace Tarvik.Services;

public enum PlatformType { FB, Google, Apple }

/// <summary>Which of two accounts stays: this device's, or the one that the server has for the player's id.</summary>
public enum AccountChoice { Client, Server }

/// <summary>Two saves of which a player who signs in must choose one: that of the account signed in to, and this device's.</summary>
public sealed class ConflictInfo
{
    public PlatformType platform_type;
    public string? platform_id;

    public int conflict_code, conflict_level, conflict_coin;

    /// <summary>A Unix time, in seconds or milliseconds.</summary>
    public string? conflict_last_played;

    public int current_code, current_level, current_coin;
    public string? current_last_played;
}
