using Newtonsoft.Json;
using Tarvik.Helpers.Security;

namespace Tarvik.Modules.SaveLoad;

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

    // Files that were there but couldn't be opened. Their owners went on with defaults, which must not be written over them.
    static readonly HashSet<string> unread = [];

    static ISaveLoadConfigs? _saveLoadConfigs;
    static EntryCipher? cipher;

    static SaveLoadHandler() => App.Stopped += Forget;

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
        {
            byte[] entry = Cipher().Seal(GetEncryptedKey(key), text);
            string path = PathOf(key);
            if (unread.Contains(path) && File.Exists(path))
                Files.SetAside(path);
            unread.Remove(path);
            Files.Write(path, entry, keepCopy: true);
        }
    }

    public static T Load<T>(string key, T defaultValue) => Read(key, defaultValue, json => JsonConvert.DeserializeObject<T>(json, Form)!);

    /// <summary>Reads the value as the default's type.</summary>
    public static object? Load(string key, object? defaultValue) =>
        Read(key, defaultValue, json => JsonConvert.DeserializeObject(json, defaultValue?.GetType(), Form));

    public static bool ExistsKey(string key) => FilesOf(key).Any(File.Exists);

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

    static string[] FilesOf(string key) => [PathOf(key), PathOf(key) + ".bak"];

    static EntryCipher Cipher()
    {
        string password = Configs.SaveLoadDefaultPass;
        return cipher?.Password == password ? cipher : cipher = new EntryCipher(password);
    }

    static T Read<T>(string key, T defaultValue, Func<string, T> parse)
    {
        lock (kLock)
        {
            foreach (string path in FilesOf(key).Where(File.Exists))
            {
                var current = Cipher();
                if (ReadBytes(key, path) is not { } entry)
                    continue;
                try
                {
                    return parse(current.Open(GetEncryptedKey(key), entry));
                }
                catch (Exception damage)
                {
                    SetAside(key, path, damage);
                }
            }
            return defaultValue;
        }
    }

    static byte[]? ReadBytes(string key, string path)
    {
        try
        {
            return File.ReadAllBytes(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            unread.Add(path);
            Log.Warn($"[store] '{key}' can't be opened and is left as it is: {error.Message}");
            return null;
        }
    }

    // The line names only the kind of damage: a parser's message may quote the value, and that may be a token.
    static void SetAside(string key, string path, Exception damage)
    {
        try
        {
            Log.Warn($"[store] '{key}' can't be read ({damage.GetType().Name}) and is kept as {Path.GetFileName(Files.SetAside(path))}");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            unread.Add(path);
            Log.Warn($"[store] '{key}' can be neither read nor set aside: {error.Message}");
        }
    }

    static void Forget()
    {
        lock (kLock)
        {
            unread.Clear();
            _saveLoadConfigs = null;
        }
    }
}
