using System.Runtime.CompilerServices;
using Newtonsoft.Json;
using Tarvik.Core;

namespace Tarvik.Services;

/// <summary>
/// The service layer's local store: named values, one enciphered file each, for any thread. When <see cref="Save"/> returns, the
/// value is on the disk. A damaged entry is set aside and its last good copy serves.
/// </summary>
public static class SaveLoadHandler
{
    // Dates keep their fractions and their kind here, which the common date form drops.
    static readonly JsonSerializerSettings Form = new()
    {
        TypeNameHandling = TypeNameHandling.Auto,
        SerializationBinder = new RecordTypeBinder(),
        DateParseHandling = DateParseHandling.None,
    };

    static readonly Lock kLock = new();

    static ISaveLoadConfigs? _saveLoadConfigs;
    [Lasts(As.Cache)] static EntryCipher? cipher;

    static SaveLoadHandler() => App.Stopped += () => _saveLoadConfigs = null;

    public static ISaveLoadConfigs Configs
    {
        get => _saveLoadConfigs ??= new DefaultSaveLoadConfigs();
        set => _saveLoadConfigs = value;
    }

    public static string GetEncryptedKey(string key) => Encryption.MD5(key);

    public static string GenerateKeyBy<T>(T value) => $"{Configs.SaveLoadRandomKey}{value}";

    /// <summary>Throws when the disk refuses.</summary>
    public static void Save<T>(string key, T value)
    {
        string text = JsonConvert.SerializeObject(value, typeof(T), Form);
        lock (kLock)
            Files.Write(PathOf(key), Cipher().Seal(GetEncryptedKey(key), text), keepCopy: true);
    }

    public static T Load<T>(string key, T defaultValue) => Read(key, defaultValue, json => JsonConvert.DeserializeObject<T>(json, Form)!);

    /// <summary>Reads the value as the default's type.</summary>
    public static object? Load(string key, object? defaultValue) =>
        Read(key, defaultValue, json => JsonConvert.DeserializeObject(json, defaultValue?.GetType(), Form));

    public static bool ExistsKey(string key) => Files.Exists(PathOf(key));

    public static void DeleteKey(string key) => Files.Delete(PathOf(key));

    /// <summary>Loads a text and makes something of it. An entry that <paramref name="parse"/> throws at counts as damaged.</summary>
    internal static T? LoadParsed<T>(string key, Func<string?, T?> parse) where T : class =>
        Read(key, null, json => parse(JsonConvert.DeserializeObject<string>(json, Form)));

    /// <summary>A dry run of a save and a load, in memory.</summary>
    internal static void Prepare()
    {
        var dry = new EntryCipher(SdkSettings.Current.saveLoadDefaultPass);
        string text = JsonConvert.SerializeObject(new Dictionary<string, string> { [""] = "" }, Form);
        JsonConvert.DeserializeObject<Dictionary<string, string>>(dry.Open("", dry.Seal("", text)), Form);
    }

    internal static string PathOf(string key) => Files.InData("Sdk", "store", GetEncryptedKey(key));

    static EntryCipher Cipher()
    {
        string password = Configs.SaveLoadDefaultPass;
        return cipher?.Password == password ? cipher : cipher = new EntryCipher(password);
    }

    static T Read<T>(string key, T defaultValue, Func<string, T> parse)
    {
        lock (kLock)
        {
            // Outside the reading: a missing password is no damage of the entry.
            var current = Cipher();
            return Files.Read(PathOf(key), entry => Open(current, key, entry, parse)) is { } found ? found.Value! : defaultValue;
        }
    }

    static StrongBox<T> Open<T>(EntryCipher current, string key, byte[] entry, Func<string, T> parse)
    {
        try
        {
            return new(parse(current.Open(GetEncryptedKey(key), entry)));
        }
        catch (Exception damage)
        {
            // Only the kind of damage goes to the log: a parser's message may quote the value, and that may be a token.
            throw new InvalidDataException($"the store's entry '{key}' is damaged ({damage.GetType().Name})");
        }
    }
}
