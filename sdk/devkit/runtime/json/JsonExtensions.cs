using Newtonsoft.Json;

namespace Tarvik.Devkit;

/// <summary>The two forms of every JSON text that the service layer stores or sends. Nothing is caught here.</summary>
public static class JsonExtensions
{
    public static readonly JsonSerializerSettings NormSettings = Settings(TypeNameHandling.None);

    /// <summary>Adds "$type" wherever a value isn't of the type that its place declares.</summary>
    public static readonly JsonSerializerSettings StrictSettings = Settings(TypeNameHandling.Auto);

    public static string ToJson(this object? obj) => JsonConvert.SerializeObject(obj, NormSettings);

    public static string ToJsonStrict(this object? obj) => JsonConvert.SerializeObject(obj, StrictSettings);

    public static T? JsonToObj<T>(this string jsonStr) => (T?)jsonStr.JsonToObj(typeof(T));

    public static T? JsonToObjStrict<T>(this string jsonStr) => (T?)jsonStr.JsonToObjStrict(typeof(T));

    public static object? JsonToObj(this string jsonStr, Type type) => JsonConvert.DeserializeObject(jsonStr, type, NormSettings);

    public static object? JsonToObjStrict(this string jsonStr, Type type) => JsonConvert.DeserializeObject(jsonStr, type, StrictSettings);

    static JsonSerializerSettings Settings(TypeNameHandling typeNames) => new()
    {
        DateFormatString = "yyyy-MM-dd HH:mm:sszzz",
        // A text is a date only where a date is expected; a guess would rewrite texts that merely look like one.
        DateParseHandling = DateParseHandling.None,
        TypeNameHandling = typeNames,
        SerializationBinder = new RecordTypeBinder(),
    };
}
