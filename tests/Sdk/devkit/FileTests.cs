/*
 * Checks local files from plain saving up to the encrypted form and the block ciphers. The
 * repository tests work on real files in the data folder that Rig.Run provides. Encrypted files
 * are also read through their plain ZLocalFile, which lets a test check the stored layout or
 * damage it.
 */
using System.Security.Cryptography;

namespace SdkTests;

public class FileTests
{
    /// <summary>
    /// Breaks off after five bytes have reached the destination, so a save fails half way and not
    /// at its start.
    /// </summary>
    sealed class FailingStream() : MemoryStream(new byte[10])
    {
        public override async Task CopyToAsync(Stream destination, int bufferSize, CancellationToken token)
        {
            await destination.WriteAsync(new byte[5], token);
            throw new IOException("cut off");
        }
    }

    [Fact]
    public void FilesAreSavedAppendedAndListed() => Rig.Run(() =>
    {
        var files = new ZLocalFileRepository();
        // Append does not create a missing folder, while the Save on the next line does.
        Assert.Throws<DirectoryNotFoundException>(() => files.GetFile("a/top.txt").Append("x"));
        // The stream stands at its end, yet both bytes are stored: a save starts from the
        // beginning of the stream.
        files.GetFile("a/b/deep.txt").Save(new MemoryStream([1, 2]) { Position = 2 });
        var top = files.GetFile("a/top.txt");
        top.Append("sửa ");
        files.GetFile(top.FilePath).Append(new { n = 1 });
        // A leftover with this ending must not show up in any of the listings below.
        File.WriteAllText(top.FilePath + ".saving", "left by a kill");

        Assert.Equal("sửa {\"n\":1}", File.ReadAllText(Files.InData("a", "top.txt")));
        Assert.Equal([1, 2], files.GetFile("a/b/deep.txt").LoadBytes());
        Assert.Equal(top.FilePath, Assert.Single(files.ListFilesAtFolderExact("a")).FilePath);
        Assert.Equal(2, files.ListFilesUsingFolderPrefix("a").Count());
        Assert.Empty(files.ListTempFilesUsingFolderPrefix("a"));

        // Disposing the temporary form deletes the file itself.
        top.AsTempFile().Dispose();
        Assert.Throws<FileNotFoundException>(() => top.LoadString());
    });

    [Fact]
    public void WhatLiesInAFilesPlaceIsSetAside() => Rig.Run(() =>
    {
        var files = new ZLocalFileRepository();
        // Two kinds of obstacle: a folder where the file belongs, and a file where its parent
        // folder belongs.
        Directory.CreateDirectory(Files.InData("a", "file"));
        File.WriteAllText(Files.InData("b"), "no folder");
        foreach (string name in new[] { "a/file", "b/file" })
        {
            files.GetFile(name).Save("text");
            Assert.Equal("text", files.GetFile(name).LoadString());
        }
        Assert.Equal(2, Rig.CountLogged("was in the way and is kept as"));
    });

    [Fact]
    public void ASaveReplacesTheFileWholeOrNotAtAll() => Rig.Run(() =>
    {
        var file = new ZLocalFileRepository().GetFile("shared.txt");
        // Any of the eight saves may come last, but a text of one repeated letter at full length
        // shows that none were mixed. The failed save after them must leave that text as it is.
        Parallel.For(0, 8, i => file.Save(new string((char)('a' + i), 20_000)));
        Assert.Throws<IOException>(() => file.Save(new FailingStream()));

        string text = file.LoadString();
        Assert.Equal(new string(text[0], 20_000), text);
        Assert.False(File.Exists(file.FilePath + ".saving"));
    });

    /// <summary>
    /// The head takes 4 + 32 + 16 = 52 bytes. Padding always adds at least one byte, so 0 and 15
    /// bytes fill one block of 16 (68 in all), and 16 bytes need two (84).
    /// </summary>
    [Theory]
    [InlineData(0, 68)]
    [InlineData(15, 68)]
    [InlineData(16, 84)]
    public void AnAesFileIsKeyLengthKeyIvAndBody(int contentBytes, int fileBytes) => Rig.Run(() =>
    {
        var file = new ZLocalFile(Files.InData("aes"));
        byte[] content = RandomNumberGenerator.GetBytes(contentBytes);
        file.AesSimpleEncrypt().Save(content);
        byte[] stored = file.LoadBytes();
        Assert.Equal((fileBytes, 32), (stored.Length, BitConverter.ToInt32(stored)));

        using var aes = Aes.Create();
        aes.Key = stored[4..36];
        Assert.Equal(content, aes.DecryptCbc(stored[52..], stored[36..52]));

        // Appending keeps the file's key but takes a new IV, so the body is enciphered anew as a
        // whole.
        file.AesSimpleEncrypt().Append(new byte[] { 7 });
        Assert.Equal([.. content, 7], file.AesSimpleEncrypt().LoadBytes());
        Assert.Equal(stored[..36], file.LoadBytes()[..36]);
        Assert.NotEqual(stored[36..52], file.LoadBytes()[36..52]);
    });

    /// <summary>
    /// In order: the length field itself is cut, the key is cut, the length exceeds the file, the
    /// IV is cut at 8 of 16 bytes, 5 is no AES key size, and 15 bytes of body are no whole block.
    /// </summary>
    [Theory]
    [InlineData(32, 3, "The data is corrupted.")]
    [InlineData(32, 14, "The data is corrupted.")]
    [InlineData(int.MaxValue, 100, "The data is corrupted.")]
    [InlineData(32, 44, "Concat data corrupted")]
    [InlineData(5, 100, "key")]
    [InlineData(32, 67, "block")]
    public void ADamagedAesFileFailsAndCanBeSavedOver(int keyLength, int fileBytes, string message) => Rig.Run(() =>
    {
        var plain = new ZLocalFile(Files.InData("aes"));
        plain.Save(BitConverter.GetBytes(keyLength).Concat(new byte[100])[..fileBytes]);
        var file = plain.AesSimpleEncrypt();
        Assert.Contains(message, Assert.ThrowsAny<Exception>(() => file.LoadBytes()).Message);
        // Saving does not need the damaged head, so the file is usable again.
        file.Save("mended");
        Assert.Equal("mended", file.LoadString());
    });

    [Fact]
    public void BlocksAreCutEncipheredAndJoined()
    {
        var parser = new AesParser(AesService.GenerateAesKeyStr());
        Assert.Equal(["0123", "4567", "89"], parser.Decrypt(parser.Encrypt(new CryptoBlocks("0123456789", 4))).AsStringList());
        Assert.Equal("điện thoại", new CryptoBlocks("điện thoại", 2).AsStr());
        // The same text enciphered twice differs, so ciphertexts cannot be compared to find equal
        // contents.
        Assert.NotEqual(parser.Encrypt(new CryptoBlock("a")).AsBytes(), parser.Encrypt(new CryptoBlock("a")).AsBytes());
        Assert.Equal("YWJj"u8.ToArray(), new Base64Encoding().GetBytes("abc"));

        using var joined = new MemoryStream(new byte[3]).Concat(new MemoryStream(), new MemoryStream(new byte[4]));
        // One Read goes on across the borders, and the empty stream in the middle does not end it:
        // 3 + 0 + 4 = 7.
        Assert.Equal((7, 0, 7), (joined.Read(new byte[10], 0, 10), joined.Read(new byte[10], 0, 10), joined.Position));
    }
}
