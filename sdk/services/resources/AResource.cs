using System.Reflection;
using Newtonsoft.Json;

namespace Tarvik.Services;

/// <summary>A counted thing, such as cash. Its public properties are its stored form.</summary>
[ZReflection]
public interface IResource
{
    /// <summary>Hears the signed change and the caller's data.</summary>
    Action<int, string?>? OnChanged { get; set; }

    object? Get { get; }

    bool Add(int amount, string? data = null);

    bool Remove(int amount, string? data = null);

    /// <summary>Gives the signed change.</summary>
    int Set(int value, string? data = null);

    /// <summary>Gives the amount taken away.</summary>
    int Reset();
}

public abstract class AResource : IResource
{
    [JsonConverter(typeof(ListenerConverter))]
    public virtual Action<int, string?>? OnChanged { get; set; }

    public virtual object? Get => null;
    public virtual int GetInt => 0;

    public virtual bool Add(int amount, string? data = null)
    {
        if (!AddInternal(amount, data))
            return false;
        OnChanged?.Invoke(amount, data);
        return true;
    }

    public virtual bool Remove(int amount, string? data = null)
    {
        if (!RemoveInternal(amount, data))
            return false;
        OnChanged?.Invoke(-amount, data);
        return true;
    }

    public virtual int Set(int value, string? data = null)
    {
        int change = SetInternal(value, data);
        OnChanged?.Invoke(change, data);
        return change;
    }

    public virtual int Reset()
    {
        int taken = ResetInternal();
        if (taken > 0)
            OnChanged?.Invoke(-taken, null);
        return taken;
    }

    protected abstract bool AddInternal(int amount, string? data);

    protected abstract bool RemoveInternal(int amount, string? data);

    protected abstract int SetInternal(int value, string? data);

    protected abstract int ResetInternal();

    // The stored form has the member, always null: a listener can't be written, and must not stop the save.
    sealed class ListenerConverter : JsonConverter
    {
        public override bool CanConvert(Type objectType) => objectType.IsAssignableTo(typeof(Delegate));

        public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => writer.WriteNull();

        public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
        {
            reader.Skip();
            return existingValue;
        }
    }
}

/// <summary>The id under which a resource class is stored and asked for.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ResourceInfoAttribute(string id) : Attribute
{
    public string Id => id;

    internal static string? IdOf(Type resourceClass) => resourceClass.GetCustomAttribute<ResourceInfoAttribute>()?.Id;
}
