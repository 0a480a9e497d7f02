namespace Tarvik.Devkit;

/// <summary>One request, built in a chain and executed once. It doesn't retry, check the status or log.</summary>
public abstract class HttpRequest(string url)
{
    static readonly Lazy<HttpClient> client = new(GetHttpClient);

    public string URL { get; set; } = url;
    public Dictionary<string, string> Headers { get; set; } = new();

    /// <summary>With any of these, a query that <see cref="URL"/> has of its own is dropped.</summary>
    public Dictionary<string, string> Params { get; set; } = new();

    /// <summary>The shared client ends every request after 100 seconds, whatever this says.</summary>
    public TimeSpan Timeout { get; set; } = TimeSpan.FromSeconds(100);

    public IHttpBody Body
    {
        get => field ??= SimpleBody.Plain("");
        set;
    }

    public bool ParamsEmpty => Params.Count == 0;
    public bool HeadersEmpty => Headers.Count == 0;

    /// <summary>A name that is there already is an error.</summary>
    public HttpRequest AddParam(string name, string value) => After(() => Params.Add(name, value));

    /// <inheritdoc cref="AddParam"/>
    public HttpRequest AddHeader(string name, string value) => After(() => Headers.Add(name, value));

    /// <summary>A name that is there already takes the new value.</summary>
    public HttpRequest AddParams(Dictionary<string, string> map) => After(() => Params.AddAll(map));

    /// <inheritdoc cref="AddParams"/>
    public HttpRequest AddHeaders(Dictionary<string, string> map) => After(() => Headers.AddAll(map));

    public HttpRequest AddAuthorization(string value) => AddHeader("Authorization", value);

    public HttpRequest SetBody(IHttpBody body) => After(() => Body = body);

    public HttpRequest SetJsonBody(object? obj) => SetBody(SimpleBody.Json(obj));

    public abstract HttpRequestMessage ToRequestMessage();

    /// <summary>Completes when the whole reply is in memory, with any status.</summary>
    public async Task<HttpResponse> Execute(CancellationToken cancellationToken = default)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancellationToken);
        limit.CancelAfter(Timeout);
        using var message = ToRequestMessage();
        return new HttpResponse(await client.Value.SendAsync(message, limit.Token).ConfigureAwait(false));
    }

    protected HttpRequestMessage Message(HttpMethod method)
    {
        var message = new HttpRequestMessage(method, Address());
        foreach (var (name, value) in Headers)
            message.Headers.Add(name, value);
        if (method != HttpMethod.Get)
            message.Content = Body.ToContent();
        return message;
    }

    static HttpClient GetHttpClient()
    {
        var shared = new HttpClient();
        shared.DefaultRequestHeaders.Add("Connection", "keep-alive");
        shared.DefaultRequestHeaders.ConnectionClose = false;
        return shared;
    }

    static string FormEncoded(string? text) => Uri.EscapeDataString(text ?? "").Replace("%20", "+");

    Uri Address()
    {
        var address = new Uri(URL, UriKind.Absolute);
        if (!ServerAddress.IsSafe(address))
            throw new HttpRequestException("Only this machine is talked to without TLS.");
        if (ParamsEmpty)
            return address;
        string query = string.Join('&', Params.Select(pair => $"{FormEncoded(pair.Key)}={FormEncoded(pair.Value)}"));
        return new UriBuilder(address) { Query = query }.Uri;
    }

    HttpRequest After(Action change)
    {
        change();
        return this;
    }
}

/// <summary>Never sends a body.</summary>
public class GetRequest(string url) : HttpRequest(url)
{
    public override HttpRequestMessage ToRequestMessage() => Message(HttpMethod.Get);
}

public class PostRequest(string url) : HttpRequest(url)
{
    public override HttpRequestMessage ToRequestMessage() => Message(HttpMethod.Post);
}

public class GeneralHttpRequest(string url, HttpMethod method) : HttpRequest(url)
{
    public HttpMethod Method { get; set; } = method;

    public override HttpRequestMessage ToRequestMessage() => Message(Method);
}
