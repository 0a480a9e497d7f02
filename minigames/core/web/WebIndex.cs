namespace Velmora.MiniGames;

/// <summary>The web games that can be played, from a signed file.</summary>
public sealed class WebIndex
{
    public string? format;

    /// <summary>The greater, the newer.</summary>
    public long serial;

    public List<WebGameEntry>? games = [];

    public WebGameEntry? Find(string? key) => games?.Find(game => game.key == key);
}

public sealed class WebGameEntry
{
    /// <summary>What a repair asks for, and the name of the game's folder.</summary>
    public string? key;

    public int version;
    public string? zip;
    public string? sha256;
    public long size;
    public WebPuzzleFile? puzzles;
    public string? nameVi;
    public string? nameEn;
    public string? fallback;
}

public sealed class WebPuzzleFile
{
    public int version;
    public string? file;
    public string? sha256;
    public long size;
}
