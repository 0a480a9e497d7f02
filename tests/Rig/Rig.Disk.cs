namespace Testing;

public static partial class Rig
{
    /// <summary>
    /// Until the result is disposed, writing this file fails as it does on a full or read-only disk. Rights can't do that, since
    /// they don't bind an administrator: the file that a write begins with is made a link to nowhere.
    /// </summary>
    public static IDisposable RefuseWrites(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        return new Refusal(File.CreateSymbolicLink(path + ".tmp", Path.Join(path + ".nowhere", "file")));
    }

    sealed class Refusal(FileSystemInfo link) : IDisposable
    {
        public void Dispose() => link.Delete();
    }
}
