using System.Text;
using static Tarvik.Devkit.IZFile;

namespace Tarvik.Devkit;

/// <summary>Bytes, text (UTF-8 unless told) and JSON through any file. The blocking forms are safe on the main thread.</summary>
public static class IZFileExtensions
{
    public static Task SaveAsync(this IZFile file, byte[] data, int bufferSize = DefaultBufferSize, CancellationToken token = default) =>
        file.SaveAsync(new MemoryStream(data, writable: false), bufferSize, token);

    public static Task SaveAsync(
        this IZFile file, string? data, Encoding? encoding = null, int bufferSize = DefaultBufferSize, CancellationToken token = default) =>
        file.SaveAsync(Encode(data, encoding), bufferSize, token);

    public static Task SaveAsync(
        this IZFile file, object? data, Encoding? encoding = null, int bufferSize = DefaultBufferSize, CancellationToken token = default) =>
        file.SaveAsync(data.ToJson(), encoding, bufferSize, token);

    public static Task AppendAsync(this IZFile file, byte[] data, int bufferSize = DefaultBufferSize, CancellationToken token = default) =>
        file.AppendAsync(new MemoryStream(data, writable: false), bufferSize, token);

    public static Task AppendAsync(
        this IZFile file, string? data, Encoding? encoding = null, int bufferSize = DefaultBufferSize, CancellationToken token = default) =>
        file.AppendAsync(Encode(data, encoding), bufferSize, token);

    public static Task AppendAsync(
        this IZFile file, object? data, Encoding? encoding = null, int bufferSize = DefaultBufferSize, CancellationToken token = default) =>
        file.AppendAsync(data.ToJson(), encoding, bufferSize, token);

    public static async Task<byte[]> LoadBytesAsync(this IZFile file, CancellationToken token = default)
    {
        using var stream = await file.LoadAsync(token).ConfigureAwait(false);
        using var buffer = new MemoryStream();
        await stream.CopyToAsync(buffer, token).ConfigureAwait(false);
        return buffer.ToArray();
    }

    public static async Task<string> LoadStringAsync(this IZFile file, Encoding? encoding = null, CancellationToken token = default) =>
        (encoding ?? Encoding.UTF8).GetString(await file.LoadBytesAsync(token).ConfigureAwait(false));

    public static async Task<T?> LoadJsonAsync<T>(this IZFile file, Encoding? encoding = null, CancellationToken token = default) =>
        (await file.LoadStringAsync(encoding, token).ConfigureAwait(false)).JsonToObjStrict<T>();

    /// <summary>Runs it on a worker, so that it never needs the thread that waits for it.</summary>
    public static void RunSync(Func<Task> work) => Task.Run(work).GetAwaiter().GetResult();

    public static T RunSync<T>(Func<Task<T>> work) => Task.Run(work).GetAwaiter().GetResult();

    public static void Save(this IZFile file, Stream data, int bufferSize = DefaultBufferSize) =>
        RunSync(() => file.SaveAsync(data, bufferSize));

    public static void Save(this IZFile file, byte[] data, int bufferSize = DefaultBufferSize) =>
        RunSync(() => file.SaveAsync(data, bufferSize));

    public static void Save(this IZFile file, string? data, Encoding? encoding = null, int bufferSize = DefaultBufferSize) =>
        RunSync(() => file.SaveAsync(data, encoding, bufferSize));

    public static void Save(this IZFile file, object? data, Encoding? encoding = null, int bufferSize = DefaultBufferSize) =>
        RunSync(() => file.SaveAsync(data, encoding, bufferSize));

    public static void Append(this IZFile file, Stream data, int bufferSize = DefaultBufferSize) =>
        RunSync(() => file.AppendAsync(data, bufferSize));

    public static void Append(this IZFile file, byte[] data, int bufferSize = DefaultBufferSize) =>
        RunSync(() => file.AppendAsync(data, bufferSize));

    public static void Append(this IZFile file, string? data, Encoding? encoding = null, int bufferSize = DefaultBufferSize) =>
        RunSync(() => file.AppendAsync(data, encoding, bufferSize));

    public static void Append(this IZFile file, object? data, Encoding? encoding = null, int bufferSize = DefaultBufferSize) =>
        RunSync(() => file.AppendAsync(data, encoding, bufferSize));

    public static Stream Load(this IZFile file) => RunSync(() => file.LoadAsync());

    public static byte[] LoadBytes(this IZFile file) => RunSync(() => file.LoadBytesAsync());

    public static string LoadString(this IZFile file, Encoding? encoding = null) => RunSync(() => file.LoadStringAsync(encoding));

    public static T? LoadJson<T>(this IZFile file, Encoding? encoding = null) => RunSync(() => file.LoadJsonAsync<T>(encoding));

    static byte[] Encode(string? text, Encoding? encoding) => (encoding ?? Encoding.UTF8).GetBytes(text ?? "");
}
