using System.Collections.Concurrent;
using System.Text;

namespace Engine;

/// <summary>The player's data folder, and writing that survives a kill at any moment. Any thread may call.</summary>
public static class Files
{
    static readonly ConcurrentDictionary<string, Lock> locksByPath = new();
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

    /// <summary>False when another game is running on this data folder. The claim ends with the run or the process.</summary>
    public static bool ClaimDataFolder()
    {
        try
        {
            claim ??= new FileStream(InData("running.lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            return true;
        }
        catch (IOException)
        {
            return false;
        }
    }

    /// <summary>As UTF-8 without a byte order mark.</summary>
    public static void Write(string path, string text, bool keepCopy = false) => Write(path, Encoding.UTF8.GetBytes(text), keepCopy);

    /// <summary>
    /// Writes to the path plus ".tmp", flushes to the disk and renames, so that a reader finds the old file or the new one, whole.
    /// On request the old one stays as the path plus ".bak", for <see cref="Read"/>. Makes the folder; throws when it can't write.
    /// </summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes, bool keepCopy = false)
    {
        path = Path.GetFullPath(path);
        lock (LockOf(path))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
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
    /// Reads the file, else its last good copy; none when neither serves. A file that can't be read, or that the parser
    /// refuses by throwing or with null, is set aside with one log line, so that no later write destroys it.
    /// </summary>
    public static T? Read<T>(string path, Func<byte[], T?> parse) where T : class
    {
        path = Path.GetFullPath(path);
        lock (LockOf(path))
            return ReadOrSetAside(path, parse) ?? ReadOrSetAside(CopyOf(path), parse);
    }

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
            return parse(File.ReadAllBytes(path)) ?? throw new InvalidDataException("It holds nothing.");
        }
        catch (Exception fault)
        {
            Log.Warn($"[files] {Path.GetFileName(path)} can't be read and is kept as {Path.GetFileName(SetAside(path))}: {fault.Message}");
            return null;
        }
    }
}
