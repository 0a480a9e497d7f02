using System.Security.Cryptography;

namespace Workshop.Packs;

/// <summary>The key that signs packs. It lives in a file outside the repository, and is made when there is none.</summary>
sealed class SigningKey : IDisposable
{
    const int Bits = 2048;

    readonly RSA key;

    SigningKey(RSA key) => this.key = key;

    /// <summary>What a deployment's settings need, so that the game trusts what this key has signed.</summary>
    public string Modulus => Convert.ToBase64String(key.ExportParameters(includePrivateParameters: false).Modulus!);

    public static SigningKey Open(string file)
    {
        var key = RSA.Create(Bits);
        if (File.Exists(file))
        {
            key.ImportFromPem(File.ReadAllText(file));
            return new SigningKey(key);
        }
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var writer = new StreamWriter(file, options);
        writer.Write(key.ExportRSAPrivateKeyPem());
        return new SigningKey(key);
    }

    public byte[] Sign(byte[] data) => key.SignData(data, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);

    public void Dispose() => key.Dispose();
}
