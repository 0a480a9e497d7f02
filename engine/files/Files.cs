using System.Collections.Concurrent;
using System.Text;

namespace Engine;

/// <summary>The player's data folder, and writing that survives a kill at any moment. Any thread may call.</summary>
public static class Files
{
    static readonly ConcurrentDictionary<string, Lock> locksByPath = new();

    // Files that didn't serve but still lie in their place. Their owners went on without them, and must not write over them.
    static readonly ConcurrentDictionary<string, bool> unread = new();

    static string? dataFolder;
    static FileStream? claim;

    /// <summary>The player's own folder, or the one that "-data FOLDER" names. It exists.</summary>
    public static string DataFolder
    {
        get => dataFolder ?? (DataFolder = Switches.Value("-data") ?? UsersFolder());
        set => dataFolder = Directory.CreateDirectory(value).FullName;
    }

    /// <summary>For what may be lost. It exists.</summary>
    public static string TempFolder => Directory.CreateDirectory(InData("temp")).FullName;

    public static string InData(params ReadOnlySpan<string> names) => Path.Join([DataFolder, .. names]);

    /// <summary>
    /// False when another game is running on this data folder. The claim ends with the run or the process.
    /// Throws when the folder takes no file.
    /// </summary>
    public static bool ClaimDataFolder()
    {
        string path = InData("running.lock");
        try
        {
            claim ??= new FileStream(path, FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
            return true;
        }
        catch (IOException) when (File.Exists(path))
        {
            return false;
        }
    }

    /// <summary>As UTF-8 without a byte order mark.</summary>
    public static void Write(string path, string text, bool keepCopy = false) => Write(path, Encoding.UTF8.GetBytes(text), keepCopy);

    /// <summary>
    /// Writes to the path plus ".tmp", flushes to the disk and renames, so that a reader finds the old file or the new one, whole.
    /// On request the old one stays as the path plus ".bak", for reading. Makes the folder; throws when it can't write.
    /// </summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes, bool keepCopy = false)
    {
        path = Path.GetFullPath(path);
        lock (LockOf(path))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            SetAsideIfUnread(path);
            SetAsideIfUnread(CopyOf(path));
            string fresh = path + ".tmp";
            using (var stream = new FileStream(fresh, FileMode.Create, FileAccess.Write))
            {
                stream.Write(bytes);
                stream.Flush(flushToDisk: true);
            }
            if (keepCopy && File.Exists(path))
                File.Replace(fresh, path, CopyOf(path));
            else
                File.Move(fresh, path, overwrite: true);
        }
    }

    /// <summary>
    /// Reads the file, else its last good copy; none when neither serves. One that the parser refuses, by throwing or with null,
    /// is set aside. One that can't be opened may be whole: it stays until a write would replace it. Either gets one log line.
    /// </summary>
    public static T? Read<T>(string path, Func<byte[], T?> parse) where T : class => Read(path, parse, out _);

    /// <summary>The same; <paramref name="damaged"/> says that something was stored and the answer is not the last of it.</summary>
    public static T? Read<T>(string path, Func<byte[], T?> parse, out bool damaged) where T : class
    {
        path = Path.GetFullPath(path);
        lock (LockOf(path))
        {
            bool stored = Exists(path);
            var newest = ReadOrSetAside(path, parse);
            damaged = stored && newest == null;
            return newest ?? ReadOrSetAside(CopyOf(path), parse);
        }
    }

    /// <summary>The file or its last good copy.</summary>
    public static bool Exists(string path) => File.Exists(path) || File.Exists(CopyOf(path));

    /// <summary>Deletes the file and its last good copy.</summary>
    public static void Delete(string path)
    {
        path = Path.GetFullPath(path);
        lock (LockOf(path))
        {
            // The copy first: a kill in between must not bring older data back.
            foreach (string file in new[] { CopyOf(path), path }.Where(File.Exists))
                File.Delete(file);
        }
    }

    /// <summary>Renames a file to the first free name of ".broken", ".broken2" and so on, and returns that.</summary>
    public static string SetAside(string path)
    {
        string aside = path + ".broken";
        for (int n = 2; File.Exists(aside); n++)
            aside = $"{path}.broken{n}";
        File.Move(path, aside);
        return aside;
    }

    internal static void ReleaseDataFolder()
    {
        claim?.Dispose();
        claim = null;
        unread.Clear();
    }

    static string UsersFolder() =>
        Path.Join(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Velmora");

    static string CopyOf(string path) => path + ".bak";

    static Lock LockOf(string path) => locksByPath.GetOrAdd(path, _ => new Lock());

    static T? ReadOrSetAside<T>(string path, Func<byte[], T?> parse) where T : class
    {
        if (!File.Exists(path))
            return null;
        try
        {
            return ParseOrSetAside(path, File.ReadAllBytes(path), parse);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            unread[path] = true;
            Log.Warn($"[files] {Path.GetFileName(path)} can't be read and is left as it is: {fault.Message}");
            return null;
        }
    }

    static T? ParseOrSetAside<T>(string path, byte[] bytes, Func<byte[], T?> parse) where T : class
    {
        try
        {
            return parse(bytes) ?? throw new InvalidDataException("It holds nothing.");
        }
        catch (Exception fault)
        {
            Log.Warn($"[files] {Path.GetFileName(path)} can't be read and is kept as {Path.GetFileName(SetAside(path))}: {fault.Message}");
            return null;
        }
    }

    static void SetAsideIfUnread(string path)
    {
        if (unread.ContainsKey(path) && File.Exists(path))
            SetAside(path);
        unread.TryRemove(path, out _);
    }
}
