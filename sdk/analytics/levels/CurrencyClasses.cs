/*
 * Holds the known currency classes and two registries in memory, one from currency to class and
 * one of booster ids. Declare passes the class through Canonical, so ClassOf returns one of the
 * constants or null. Lookups ignore case, and both registries are emptied when the app stops, so
 * the game must fill them again.
 */
using System.Collections.Concurrent;

namespace Tarvik.Analytics;

public static class ZCurrencyClass
{
    public const string Hard = "hard";
    public const string Soft = "soft";
    public const string Live = "live";
    public const string Booster = "booster";
    public const string Unlimited = "unlimited";
    public const string Material = "material";
    public const string EventCounter = "event_counter";
    public const string Progress = "progress";
    public const string Ticket = "ticket";

    /// <summary>
    /// A new class has to be added here too, or Canonical won't know it and Declare will ignore it.
    /// </summary>
    static readonly string[] all = [Hard, Soft, Live, Booster, Unlimited, Material, EventCounter, Progress, Ticket];

    /// <summary>In lower case; null when it is no class.</summary>
    public static string? Canonical(string? text) => Array.Find(all, known => known.Equals(text, StringComparison.OrdinalIgnoreCase));

    public static bool IsValid(string? text) => Canonical(text) is not null;
}

/// <summary>Which class each currency has, as the game declares it in every run.</summary>
public static class CurrencyClassRegistry
{
    static readonly ConcurrentDictionary<string, string> declared = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Runs once, on first use; the field above is set by then, as static initialisers run before
    /// this body.
    /// </summary>
    static CurrencyClassRegistry() => App.Stopped += declared.Clear;

    /// <summary>The first declaration stands.</summary>
    public static void Declare(string? currency, string? currencyClass)
    {
        // "HARD" is stored as "hard"; a later "soft" for the same currency changes nothing.
        if (!string.IsNullOrEmpty(currency) && ZCurrencyClass.Canonical(currencyClass) is { } known)
            declared.TryAdd(currency, known);
    }

    public static string? ClassOf(string? currency) => string.IsNullOrEmpty(currency) ? null : declared.GetValueOrDefault(currency);
}

/// <summary>The ids of the game's boosters, as it registers them in every run.</summary>
public static class ZBoosterRegistry
{
    /// <summary>
    /// Used as a set: the value means nothing, and registering an id twice does no harm.
    /// </summary>
    static readonly ConcurrentDictionary<string, bool> boosters = new(StringComparer.OrdinalIgnoreCase);

    static ZBoosterRegistry() => App.Stopped += boosters.Clear;

    /// <summary>
    /// Lets a caller tell "none registered yet" from "this one isn't registered".
    /// </summary>
    public static bool IsEmpty => boosters.IsEmpty;

    public static void Register(string? boosterId)
    {
        if (!string.IsNullOrEmpty(boosterId))
            boosters[boosterId] = true;
    }

    public static bool IsRegistered(string? boosterId) => !string.IsNullOrEmpty(boosterId) && boosters.ContainsKey(boosterId);
}
