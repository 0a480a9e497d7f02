/*
 * Serves the files of a folder along with an index of them that can be searched by folder, prefix,
 * place or path. The index routes build their records anew from the disk through Records, so
 * Publish and Withdraw take effect with the next request. Invented adds records that need no file
 * behind them. PointGame gives the game the address and the same key that HasKey expects.
 */
using System.Security.Cryptography;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Server;

/// <summary>Content delivery. It publishes what lies in the folder "cdn", now, and a test can list more than there is.</summary>
public sealed class CdnRoutes : HostRoutes
{
    public const string Key = "cdn-test-key";

    const string Packages = "/api/v1/cdn/client/dev-src/packages/{app}";

    string Root => Server.InFolder("cdn");

    /// <summary>Records that are listed beside the real ones.</summary>
    public List<JObject> Invented { get; } = [];

    public void Publish(string path, string text)
    {
        string file = Path.Join(Root, path);
        // The path may name folders that don't exist yet. A file already there is overwritten.
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    public void Withdraw(string path) => File.Delete(Path.Join(Root, path));

    public override void Map(IEndpointRouteBuilder routes)
    {
        // Records would throw on a missing folder, so it has to exist before the first request.
        Directory.CreateDirectory(Root);
        routes.MapPost(Packages + "/files", (HttpContext request) => List(request, _ => true));
        // Without a folder in the address, the files directly in the root are meant.
        routes.MapPost(Packages + "/folders/query-exact/{**folder}", (HttpContext request, string? folder) =>
            List(request, record => FolderOf(record) == (folder ?? "")));
        // The slash added to both sides keeps "art" from matching "artwork", while "art/ui" still
        // matches. Without a folder, all records match.
        routes.MapPost(Packages + "/folders/query-prefix/{**folder}", (HttpContext request, string? folder) =>
            List(request, record => (FolderOf(record) + "/").StartsWith(folder is null ? "" : folder + "/")));
        routes.MapPost(Packages + "/files/by-locations", async (HttpContext request) =>
        {
            using var reader = new StreamReader(request.Request.Body);
            var asked = JArray.Parse(await reader.ReadToEndAsync());
            // The name and the whole list of folders must be equal, in order; other fields of the
            // asked item are ignored.
            return List(request, record => asked.Any(item => JToken.DeepEquals(item["fileName"], record["fileName"])
                && JToken.DeepEquals(item["folderSegments"], record["folderSegments"])));
        });
        // Real files come before invented ones in Records, so a real file wins here if both have
        // the same path.
        routes.MapGet(Packages + "/files/{**path}", (HttpContext request, string path) =>
            !HasKey(request) ? Results.StatusCode(401)
            : Records().FirstOrDefault(record => NameOf(record) == path.TrimStart('/')) is { } found ? Results.Text(found.ToString(Formatting.None))
            : Results.NotFound());
        routes.MapGet("/cdn-files/{**path}", (string path) => Results.File(File.ReadAllBytes(Path.Join(Root, path))));
    }

    public override void PointGame(JObject settings)
    {
        var mine = Of(settings, "SOCdnSettings");
        mine["cdnHost"] = Server.Address.ToString();
        mine["cdnKey"] = Key;
        mine["syncAllFilesAutomatically"] = true;
    }

    static bool HasKey(HttpContext request) => request.Request.Headers["Key"] == Key;

    static string FolderOf(JObject record) => string.Join('/', record["folderSegments"]!.Select(part => (string?)part));

    /// <summary>
    /// A file in the root has no folder, so "/a.txt" is trimmed to "a.txt".
    /// </summary>
    static string NameOf(JObject record) => $"{FolderOf(record)}/{record["fileName"]}".TrimStart('/');

    /// <summary>
    /// The reply is one JSON object a line, not an array. If nothing matches, it is an empty text
    /// with status 200.
    /// </summary>
    IResult List(HttpContext request, Func<JObject, bool> wanted) => !HasKey(request)
        ? Results.StatusCode(401)
        : Results.Text(string.Concat(Records().Where(wanted).Select(record => record.ToString(Formatting.None) + "\n")));

    /// <summary>
    /// For "levels/a/1.json" the segments are "levels" and "a", the name is "1.json" and the
    /// extension ".json", with its dot.
    /// </summary>
    IEnumerable<JObject> Records() => Directory.GetFiles(Root, "*", SearchOption.AllDirectories).Order().Select(file =>
    {
        string path = Path.GetRelativePath(Root, file).Replace('\\', '/');
        return new JObject
        {
            ["folderSegments"] = new JArray(path.Split('/')[..^1]),
            ["fileName"] = Path.GetFileName(file),
            ["extension"] = Path.GetExtension(file),
            ["fileHash"] = Convert.ToHexStringLower(MD5.HashData(File.ReadAllBytes(file))),
            ["url"] = new Uri(Server.Address, "cdn-files/" + path).ToString(),
            ["lastUpdatedUtc"] = File.GetLastWriteTimeUtc(file),
        };
    }).Concat(Invented);
}
