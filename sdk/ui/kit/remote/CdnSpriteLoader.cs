using System.Collections;

namespace Tarvik.UI;

/// <summary>Fetches pictures by their address, each once. A failure is one warning, and whoever asked may ask again.</summary>
public static class CdnSpriteLoader
{
    public const int LargestSide = 4096;
    public const int LargestFile = 16 << 20;
    public static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    static readonly Lazy<HttpClient> client =
        new(static () => new HttpClient { MaxResponseContentBufferSize = LargestFile, Timeout = Patience });
    static readonly Dictionary<string, Sprite> s_cache = [];
    static readonly HashSet<string> s_inFlight = [];

    static CdnSpriteLoader() => App.Stopped += () =>
    {
        s_cache.Clear();
        s_inFlight.Clear();
    };

    /// <param name="onSuccess">Is called once: with no sprite when there is none to be had.</param>
    /// <param name="pixelsPerUnit">For a picture that nobody has asked for yet.</param>
    public static void Load(string? url, Action<Sprite?>? onSuccess, float pixelsPerUnit = Sprite.PlainDensity) =>
        CdnHelper.Instance.StartRoutine(LoadRoutine(url, onSuccess, pixelsPerUnit));

    /// <summary>Only forgets: what is shown stays.</summary>
    public static void ClearCache() => s_cache.Clear();

    static IEnumerator LoadRoutine(string? url, Action<Sprite?>? onSuccess, float pixelsPerUnit)
    {
        if (string.IsNullOrEmpty(url))
        {
            Fail("url empty", onSuccess);
            yield break;
        }
        if (Cached(url) is { } known)
        {
            onSuccess?.Invoke(known);
            yield break;
        }
        if (s_inFlight.Contains(url))
        {
            while (s_inFlight.Contains(url))
                yield return null;
            onSuccess?.Invoke(Cached(url));
            yield break;
        }
        if (ServerAddress.Parse(url) is not { Scheme: "https" or "http" } address)
        {
            Fail("no safe web address", onSuccess);
            yield break;
        }

        s_inFlight.Add(url);
        string? fault = null;
        try
        {
            var download = Task.Run(() => client.Value.GetByteArrayAsync(address));
            yield return download;
            fault = Keep(url, download, pixelsPerUnit);
        }
        finally
        {
            // Also when the host was destroyed: the next one who asks is answered.
            s_inFlight.Remove(url);
        }
        if (fault != null)
            Fail(fault, onSuccess);
        else
            onSuccess?.Invoke(Cached(url));
    }

    /// <summary>What was wrong with it, if anything.</summary>
    static string? Keep(string url, Task<byte[]> download, float pixelsPerUnit)
    {
        if (!download.IsCompletedSuccessfully)
            return download.Exception?.GetBaseException().Message ?? "timed out";
        if (Texture.TryDecode(download.Result, mips: true, largestSide: LargestSide) is not { } texture)
            return "texture null";
        texture.Filter = TextureFilter.Bilinear;
        s_cache[url] = new Sprite(texture) { Density = pixelsPerUnit };
        return null;
    }

    static Sprite? Cached(string url) => s_cache.GetValueOrDefault(url).IfAlive();

    static void Fail(string message, Action<Sprite?>? onSuccess)
    {
        Log.Warn("Load Sprite from link fail: " + message);
        onSuccess?.Invoke(null);
    }

    /// <summary>Carries the downloads.</summary>
    public sealed class CdnHelper : Component
    {
        static CdnHelper? instance;

        public static CdnHelper Instance => instance = instance.IfAlive() ?? new Node("CdnSpriteLoader_Helper").Add<CdnHelper>();
    }
}
