/*
 * Ties a message class to its event name and finds that name again from a type or an instance,
 * reading the attribute by reflection and keeping the result by type.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Tarvik.Services.Network;

/// <summary>The name of a message's event on the socket.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ZAMessageAttribute(string eventName) : Attribute
{
    /// <summary>
    /// Null is kept too, so an unnamed class isn't searched again at each call.
    /// </summary>
    [Lasts(As.Cache)] static readonly ConcurrentDictionary<Type, ZAMessageAttribute?> byClass = new();

    public string EventName => eventName;

    /// <summary>
    /// A subclass doesn't take over its base's name.
    /// </summary>
    public static ZAMessageAttribute? GetAttribute(Type? type) =>
        type == null ? null : byClass.GetOrAdd(type, t => t.GetCustomAttribute<ZAMessageAttribute>());

    public static ZAMessageAttribute? GetAttribute(ZMessage? message) => GetAttribute(message?.GetType());

    /// <summary>Empty for a class without a name.</summary>
    public static string GetEventName(Type? type) => GetAttribute(type)?.EventName ?? "";

    /// <inheritdoc cref="GetEventName(Type?)"/>
    public static string GetEventName(ZMessage? message) => GetEventName(message?.GetType());
}
