namespace Tarvik.Devkit;

/// <summary>The pool in an AES-wrapped file of its own. It serves wherever no module switches it off for another.</summary>
public sealed class ZDataPool(ZLocalFileRepository files) : DataPool(Load(files))
{
    static readonly string kOldFilePath = Path.Join("Sdk", "Data.txt");
    static readonly string kDataFilePath = Path.Join("Sdk", "DataNew.txt");
    static readonly string kLastCopyPath = kDataFilePath + ".bak";
    static readonly Base64Encoding Base64 = new();

    readonly IZFile _file =
        new ZLocalFile(files.GetFile(kDataFilePath).FilePath) { LastCopyPath = files.GetFile(kLastCopyPath).FilePath }.AesSimpleEncrypt();

    protected override void Write(Dictionary<string, string> copy) => _file.Save(copy, Base64);

    static Dictionary<string, string?>? Load(ZLocalFileRepository files)
    {
        var file = files.GetFile(kDataFilePath);
        var lastCopy = files.GetFile(kLastCopyPath);
        var oldFile = files.GetFile(kOldFilePath);
        try
        {
            if (!file.Exists() && !lastCopy.Exists() && oldFile.Exists())
                file.AesSimpleEncrypt().Save(File.ReadAllText(oldFile.FilePath), Base64);
            return ReadOrSetAside(file) ?? ReadOrSetAside(lastCopy);
        }
        catch (Exception error)
        {
            Log.Warn($"[store] the pool starts empty: {error.Message}");
            return null;
        }
    }

    static Dictionary<string, string?>? ReadOrSetAside(ZLocalFile file)
    {
        try
        {
            return file.Exists() ? file.AesSimpleEncrypt().LoadJson<Dictionary<string, string?>>(Base64) : null;
        }
        catch (Exception error)
        {
            Log.Warn($"[store] the pool can't be read and is kept as {Path.GetFileName(Files.SetAside(file.FilePath))}: {error.Message}");
            return null;
        }
    }
}
