namespace Velmora.MiniGames;

/// <summary>
/// A file with its signature beside it. Two files can't be replaced at once, so the new ones lie beside the old until both are there, and
/// whatever pair fits is read: killed at any moment, the old pair or the new one is found.
/// </summary>
public sealed class SignedFile(string folder, string name, string signatureName)
{
    const string Fresh = ".new";

    string File => Path.Join(folder, name);
    string Signature => Path.Join(folder, signatureName);

    /// <summary>What <paramref name="read"/> makes of the first pair that it accepts.</summary>
    public T? Read<T>(Func<byte[], byte[], T?> read) where T : class
    {
        foreach (var (file, signature) in new[] { (File + Fresh, Signature + Fresh), (File, Signature + Fresh), (File, Signature) })
        {
            if (Bytes(file) is not { } data || Bytes(signature) is not { } signed || read(data, signed) is not { } found)
                continue;
            TrySettle(file, File);
            TrySettle(signature, Signature);
            return found;
        }
        return null;
    }

    public void Write(byte[] data, byte[] signature)
    {
        Directory.CreateDirectory(folder);
        WriteThrough(Signature + Fresh, signature);
        WriteThrough(File + Fresh, data);
        Settle(File + Fresh, File);
        Settle(Signature + Fresh, Signature);
    }

    static void Settle(string path, string place)
    {
        if (path != place)
            System.IO.File.Move(path, place, overwrite: true);
    }

    /// <summary>Where the pair lies makes no difference to who reads it.</summary>
    static void TrySettle(string path, string place)
    {
        try
        {
            Settle(path, place);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"[packs] {place}: {fault.Message}");
        }
    }

    static byte[]? Bytes(string path)
    {
        try
        {
            return System.IO.File.Exists(path) ? System.IO.File.ReadAllBytes(path) : null;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    static void WriteThrough(string path, byte[] bytes)
    {
        using var stream = System.IO.File.Create(path);
        stream.Write(bytes);
        stream.Flush(flushToDisk: true);
    }
}
