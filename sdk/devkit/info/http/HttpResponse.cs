using System.Net;

namespace Tarvik.Devkit;

/// <summary>A reply whose body can be read once. Reading releases it; one that isn't read needs <see cref="Close"/>.</summary>
public class HttpResponse(HttpResponseMessage reply)
{
    public HttpStatusCode Status => reply.StatusCode;
    public int StatusCode => (int)Status;
    public bool IsSuccess => Status.Is2xxSuccessful();

    public async Task<string> StrBody()
    {
        using (reply)
            return await reply.Content.ReadAsStringAsync().ConfigureAwait(false);
    }

    public async Task<byte[]> BytesBody()
    {
        using (reply)
            return await reply.Content.ReadAsByteArrayAsync().ConfigureAwait(false);
    }

    /// <summary>The reply is released with the stream.</summary>
    public async Task<Stream> StreamBody() =>
        new HttpResponseStreamWrapper(reply, await reply.Content.ReadAsStreamAsync().ConfigureAwait(false));

    /// <summary>Unless the status is 2xx, throws with the status and the body as its message.</summary>
    public HttpResponse EnsureSuccess() =>
        IsSuccess ? this : throw new HttpRequestException($"{Status}:{StrBody().GetAwaiter().GetResult()}", null, Status);

    public Task<string> SuccessStrBody() => EnsureSuccess().StrBody();

    public Task<byte[]> SuccessBytesBody() => EnsureSuccess().BytesBody();

    public Task<Stream> SuccessStreamBody() => EnsureSuccess().StreamBody();

    public async Task<T?> SuccessObj<T>() => (await SuccessStrBody().ConfigureAwait(false)).JsonToObj<T>();

    public void Close() => reply.Dispose();
}
