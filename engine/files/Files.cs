using System.Collections.Concurrent;
using System.Text;

namespace Engine;

/// <summary>The player's data folder, and writing that survives a kill at any moment. Any thread may call.</summary>
public static class Files
{
    [Lasts(As.Cache)] static readonly ConcurrentDictionary<string, Lock> locksByPath = new();

    // Files that didn't serve but still lie in their place. Their owners went on without them, and must not write over them.
    static readonly ConcurrentDictionary<string, bool> unread = new();

    [Lasts(As.Process)] static string? dataFolder;
    static FileStream? claim;

    /// <summary>A file has taken its place on the disk. Raised with its path, on the thread that wrote it.</summary>
    public static event Action<string>? Written;

    /// <summary>The player's own folder, or the one that "-data FOLDER" names. It exists, unless <see cref="Homeless"/>.</summary>
    public static string DataFolder
    {
        get => dataFolder ?? (DataFolder = Switches.Value("-data") ?? UsersFolder());
        set
        {
            dataFolder = Path.GetFullPath(value);
            Homeless = false;
            try
            {
                Directory.CreateDirectory(dataFolder);
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                Homeless = true;
                Log.Warn($"[files] the data folder can't be made, so nothing is saved in this run: {fault.Message}");
            }
        }
    }

    /// <summary>
    /// The data folder couldn't be made. Nothing is written in such a run: should the folder turn up later, as a disk that is plugged
    /// in, the progress in it must not be replaced by that of a game which began without it.
    /// </summary>
    public static bool Homeless { get; private set; }

    /// <summary>For what may be lost. Whoever writes there makes it.</summary>
    public static string TempFolder => InData("temp");

    public static string InData(params ReadOnlySpan<string> names) => Path.Join([DataFolder, .. names]);

    /// <summary>
    /// False when another game is running on this data folder. The claim ends with the run or the process. A folder that takes no
    /// file can't be claimed, and no other game can save there either.
    /// </summary>
    public static bool ClaimDataFolder()
    {
        string path = InData("running.lock");
        try
        {
            MakeRoomFor(path);
            claim ??= new FileStream(path, FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
            return true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return fault is not IOException || !File.Exists(path);
        }
    }

    /// <summary>The data folder takes files: it could be claimed, and not merely because it takes none.</summary>
    public static bool IsClaimed => claim != null;

    /// <summary>
    /// Makes the folder for a file. In the data folder, a folder that lies in the file's place is set aside, and so is a file in the
    /// place of one of its folders. Throws when that can't be done.
    /// </summary>
    public static void MakeRoomFor(string path)
    {
        if (IsInData(path))
        {
            if (Homeless)
                throw new IOException("There is no data folder.");
            SetAsideIf(Directory.Exists, path);
            for (string folder = Path.GetDirectoryName(path)!; IsInData(folder); folder = Path.GetDirectoryName(folder)!)
                SetAsideIf(File.Exists, folder);
        }
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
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
            string fresh = path + ".tmp";
            MakeRoomFor(path);
            MakeRoomFor(fresh);
            MakeRoomFor(CopyOf(path));
            SetAsideIfUnread(path);
            SetAsideIfUnread(CopyOf(path));
            using (var stream = new FileStream(fresh, FileMode.Create, FileAccess.Write))
            {
                stream.Write(bytes);
                // A run for the rules alone is no loss when the power fails.
                stream.Flush(flushToDisk: !App.Unseen);
            }
            PutInPlace(fresh, path, keepCopy ? CopyOf(path) : null);
        }
        Written?.Invoke(path);
    }

    /// <summary>A finished file takes the place of another, which stays under the copy's name if there is one.</summary>
    public static void PutInPlace(string fresh, string path, string? copy = null)
    {
        if (copy != null && File.Exists(path))
            File.Replace(fresh, path, copy);
        else
            File.Move(fresh, path, overwrite: true);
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

    /// <summary>Renames a file or folder to the first free name of ".broken", ".broken2" and so on, and returns that.</summary>
    public static string SetAside(string path)
    {
        string aside = path + ".broken";
        for (int n = 2; Path.Exists(aside); n++)
            aside = $"{path}.broken{n}";
        if (Directory.Exists(path))
            Directory.Move(path, aside);
        else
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

    static bool IsInData(string path) =>
        dataFolder != null && path.StartsWith(Path.TrimEndingDirectorySeparator(dataFolder) + Path.DirectorySeparatorChar, StringComparison.Ordinal);

    static void SetAsideIf(Func<string, bool> isInTheWay, string path)
    {
        if (isInTheWay(path))
            Log.Warn($"[files] {Path.GetFileName(path)} was in the way and is kept as {Path.GetFileName(SetAside(path))}");
    }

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
            Log.Warn($"[files] {Path.GetFileName(path)} can't be read and is kept as {Path.GetFileName(SetAside(path))}: "
                + fault.Message.Split('\n')[0].TrimEnd());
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
