namespace Velmora.Tools;

/// <summary>A run's log on the disk, written line by line so that a crash leaves all of it.</summary>
public sealed class LogFile
{
    readonly string path;

    LogFile(string path)
    {
        this.path = path;
        Guarded(() =>
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, "");
        });
    }

    /// <summary>Replaces an older file. Without a folder there is none.</summary>
    public static LogFile? In(string? folder, string name) => string.IsNullOrEmpty(folder) ? null : new(Path.Join(folder, name));

    public void Add(string line) => Guarded(() => File.AppendAllText(path, line + '\n'));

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
