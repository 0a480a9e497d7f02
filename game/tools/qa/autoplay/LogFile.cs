namespace Velmora.Tools;

/// <summary>A run's log on the disk. What <see cref="Add"/> has written is there even when the program breaks down in the next line.</summary>
public sealed class LogFile
{
    const int RowsBuffered = 64 << 10;

    readonly string path;
    StreamWriter? writer;

    LogFile(string path)
    {
        this.path = path;
        Guarded(() =>
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            writer = Open(FileMode.Create);
        });
    }

    /// <summary>Replaces an older file. Without a folder there is none.</summary>
    public static LogFile? In(string? folder, string name) => string.IsNullOrEmpty(folder) ? null : new(Path.Join(folder, name));

    public void Add(string line) => Guarded(() =>
    {
        Put(line);
        writer!.Flush();
    });

    /// <summary>Goes to the disk with the next line, with many others, or at the end.</summary>
    public void AddRow(string row) => Guarded(() => Put(row));

    /// <summary>What comes later opens it again.</summary>
    public void Close() => Guarded(() =>
    {
        writer?.Dispose();
        writer = null;
    });

    void Put(string line)
    {
        writer ??= Open(FileMode.Append);
        writer.Write(line);
        writer.Write('\n');
    }

    StreamWriter Open(FileMode mode) =>
        new(new FileStream(path, mode, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete, bufferSize: 0), bufferSize: RowsBuffered);

    void Guarded(Action write)
    {
        try
        {
            write();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.WarnOnce($"[autoplay] {path} can't be written");
        }
    }
}
