using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;
using System.Text;

namespace Velmora.Device;

/// <summary>Finds the recipe of a device: one saved by the editing tool, else its level's, else one packed with the game.</summary>
public static class RecipeStore
{
    public const string PackagedDir = "Recipes/devices/";

    static RecipeStore() => App.Stopped += () => LastSource = null;

    /// <summary>Where the last text came from, for the log.</summary>
    public static string? LastSource { get; set; }

    public static string OfficialDir => StudioDir.Of("official");

    public static Recipe? Find(string? key)
    {
        LastSource = null;
        if (!PlainName.IsKey(key))
            return null;
        return ParseFound(key, ReadFile(OfficialFile(key), "official") ?? ReadShipped(key, out _));
    }

    public static bool SavedHere(string? key) => PlainName.IsKey(key) && File.Exists(OfficialFile(key));

    public static Recipe? ParseFound(string key, string? text)
    {
        if (text == null)
            return null;
        try
        {
            if (Recipe.Parse(text) is not { format: Recipe.Format, parts: not null } recipe)
                Log.Warn($"[Studio] recipe {key} ({LastSource}): not {Recipe.Format}");
            else if (RecipeCheck.FaultIn(recipe) is { } fault)
                Log.Warn($"[Studio] recipe {key} ({LastSource}) refused: {fault}");
            else
                return recipe;
        }
        catch (Exception fault)
        {
            Log.Warn($"[Studio] recipe {key} ({LastSource}) unreadable: {fault.Message}");
        }
        return null;
    }

    public static string? ReadShipped(string key, out string? srcHash)
    {
        if (GameLevels.RecipeText(key, out srcHash) is { } ofLevel && !GameLevels.Lean(key))
        {
            LastSource = "level";
            return ofLevel;
        }

        srcHash = null;
        if (!PlainName.IsKey(key))
            return null;
        if (ReadStreaming(PackagedDir + key + LevelTxt.Ext) is { } level && LevelTxt.Decode(level, out var header) is { } packed)
        {
            srcHash = header!.src;
            LastSource += " (txt)";
            return packed;
        }
        return ReadStreaming(PackagedDir + key + ".json");
    }

    public static string? ShippedText(string key, out string? source) => ShippedText(key, out source, out _);

    /// <summary>For the editing tool: <see cref="ReadShipped"/> without a trace in <see cref="LastSource"/>.</summary>
    public static string? ShippedText(string key, out string? source, out string? hash)
    {
        string? before = LastSource;
        string? text = ReadShipped(key, out hash);
        hash ??= TextHash(text);
        source = text == null ? null : LastSource;
        LastSource = before;
        return text;
    }

    /// <summary>A file that cannot be read counts as missing.</summary>
    public static string? ReadFile(string path, string source)
    {
        if (!File.Exists(path))
            return null;
        LastSource = source + ":" + path;
        try
        {
            return new FileInfo(path).Length <= LevelTxt.MostBytes ? File.ReadAllText(path) : throw new IOException("it is too long");
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"[Studio] recipe {Path.GetFileNameWithoutExtension(path)} ({LastSource}) unreadable: {fault.Message}");
            return null;
        }
    }

    public static string? ReadStreaming(string rel) => Resources.FileOf(rel) is { } path ? ReadFile(path, "streaming") : null;

    /// <summary>For the editing tool: copies a recipe's mesh files into a folder of its own under <paramref name="root"/>.</summary>
    /// <param name="missing">Gets the files that could not be found, or whose names lead elsewhere.</param>
    /// <returns>The files that were written.</returns>
    public static List<string> CopyMeshFiles(Recipe r, string key, string root, List<string?>? missing = null)
    {
        List<string> written = [];
        foreach ((string? file, string? hash) in RecipeMeshes.Files(r))
        {
            if (RecipeMeshes.Find(key, file, hash) is not { } source)
            {
                missing?.Add(file);
                continue;
            }
            string target = Path.GetFullPath(Path.Join(root, key, file));
            if (Path.GetFullPath(source) == target)
                continue;
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(source, target, overwrite: true);
            written.Add(target);
        }
        return written;
    }

    /// <summary>The same whether the text was saved with a byte-order mark or with Windows line ends.</summary>
    [return: NotNullIfNotNull(nameof(text))]
    public static string? TextHash(string? text) => text == null
        ? null
        : "sha256:" + Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text.TrimStart('\uFEFF').Replace("\r", ""))));

    static string OfficialFile(string key) => Path.Combine(OfficialDir, key + ".json");
}
