namespace Tarvik.Devkit;

/// <summary>Where the game may talk to: over TLS anywhere, unprotected only with this machine.</summary>
public static class ServerAddress
{
    public static bool IsSafe(Uri address) =>
        address.IsAbsoluteUri && (address.Scheme is "https" or "wss" || (address.Scheme is "http" or "ws" && address.IsLoopback));

    /// <summary>None for a text that is no address, or no safe one.</summary>
    public static Uri? Parse(string? text) => Uri.TryCreate(text, UriKind.Absolute, out var address) && IsSafe(address) ? address : null;
}
