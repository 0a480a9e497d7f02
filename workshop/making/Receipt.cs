using System.Security.Cryptography;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Workshop.Making;

/// <summary>What was made of one script, and from which sources. It lies beside the results, in content/made/sources.</summary>
public sealed class Receipt
{
    const string Folder = "sources";

    [JsonIgnore]
    public string Name = "";

    public string SourceHash = "";

    /// <summary>The hash of each made file by its path, which shows a merge that took some files from each side.</summary>
    public SortedDictionary<string, string> Files = new(StringComparer.Ordinal);

    /// <summary>A device's share of the lists, kept so that they can be remade without modelling anything.</summary>
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)]
    public JObject? Plan, ShortName;

    public static List<Receipt> All(Folders folders)
    {
        string folder = Path.Join(folders.Made, Folder);
        return Directory.Exists(folder) ? [.. Directory.GetFiles(folder, "*.json").Order(StringComparer.Ordinal).Select(Read)] : [];
    }

    public static string HashOf(byte[] bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes))[..16];

    public bool FilesAreAsMade(Folders folders) => Files.Count > 0 && Files.All(file => IsAsMade(folders, file));

    public void Save(Folders folders) =>
        Engine.Files.Write(PathIn(folders), JsonConvert.SerializeObject(this, Formatting.Indented).ReplaceLineEndings("\n") + "\n");

    /// <summary>Deletes it with its files, but for those that another thing has written over since.</summary>
    public void Delete(Folders folders)
    {
        foreach (var file in Files.Where(file => IsAsMade(folders, file)))
            File.Delete(Path.Join(folders.Made, file.Key));
        File.Delete(PathIn(folders));
    }

    static bool IsAsMade(Folders folders, KeyValuePair<string, string> file)
    {
        string path = Path.Join(folders.Made, file.Key);
        return File.Exists(path) && HashOf(File.ReadAllBytes(path)) == file.Value;
    }

    // One that can't be read vouches for nothing, so its thing is made again.
    static Receipt Read(string path)
    {
        Receipt receipt;
        try
        {
            receipt = JsonConvert.DeserializeObject<Receipt>(File.ReadAllText(path)) ?? new();
        }
        catch (JsonException)
        {
            receipt = new();
        }
        receipt.Name = Path.GetFileNameWithoutExtension(path);
        return receipt;
    }

    string PathIn(Folders folders) => Path.Join(folders.Made, Folder, Name + ".json");
}
