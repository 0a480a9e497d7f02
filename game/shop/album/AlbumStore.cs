using Newtonsoft.Json;

namespace Velmora.Shop;

/// <summary>The album on the disk: a JPEG for each finished job, and an index of them. Nothing here throws.</summary>
public static class AlbumStore
{
    /// <summary>A run that must leave the player's progress alone has an album of its own.</summary>
    public static string Dir => Save.NoDisk ? Path.Join(Files.TempFolder, "album") : Files.InData("album");

    public static string Index => Path.Join(Dir, "photos.json");

    public static string PicPath(int job) => Path.Join(Dir, FormattableString.Invariant($"job{job}.jpg"));

    /// <summary>Those whose picture is there, by job. An index that is lost or torn is made anew from the pictures.</summary>
    public static List<Photo> All()
    {
        try
        {
            return Listed();
        }
        catch (Exception fault) when (IsDiskFault(fault))
        {
            Log.Warn("[album] unreadable: " + fault.Message);
            return [];
        }
    }

    /// <summary>It takes the place of an earlier photo of the same job.</summary>
    public static bool Put(Photo p, byte[] jpg)
    {
        try
        {
            var others = Listed().FindAll(photo => photo.job != p.job);
            Files.Write(PicPath(p.job), jpg);
            WriteIndex([.. others, p]);
            return true;
        }
        catch (Exception fault) when (IsDiskFault(fault))
        {
            Log.Warn("[album] not saved: " + fault.Message);
            return false;
        }
    }

    public static void Clear()
    {
        try
        {
            if (Directory.Exists(Dir))
                Directory.Delete(Dir, recursive: true);
        }
        catch (Exception fault) when (IsDiskFault(fault))
        {
            Log.Warn("[album] not cleared: " + fault.Message);
        }
    }

    static bool IsDiskFault(Exception fault) => fault is IOException or UnauthorizedAccessException;

    static List<Photo> Listed() =>
        [.. (ReadIndex() ?? FromPictures()).Where(photo => File.Exists(PicPath(photo.job))).OrderBy(photo => photo.job)];

    static void WriteIndex(IEnumerable<Photo> photos) =>
        Files.Write(Index, JsonConvert.SerializeObject(photos.OrderBy(photo => photo.job)));

    static IEnumerable<Photo>? ReadIndex()
    {
        if (!File.Exists(Index))
            return null;
        try
        {
            var entries = JsonConvert.DeserializeObject<List<Photo?>>(File.ReadAllText(Index));
            return entries?.OfType<Photo>() ?? throw new JsonException("It is empty.");
        }
        catch (JsonException fault)
        {
            Log.Warn("[album] unreadable: " + fault.Message);
            Files.SetAside(Index);
            return null;
        }
    }

    static IEnumerable<Photo> FromPictures()
    {
        foreach (string file in Directory.Exists(Dir) ? Directory.GetFiles(Dir, "job*.jpg") : [])
        {
            if (!int.TryParse(Path.GetFileNameWithoutExtension(file)["job".Length..], out int job) || job < 1 || file != PicPath(job))
                continue;
            var info = JobInfo.All.ElementAtOrDefault(job - 1);
            yield return new Photo
            {
                job = job,
                key = info?.key,
                name = info?.device?.en ?? info?.key,
                customer = info?.name?.Text ?? "",
                date = new DateTimeOffset(File.GetLastWriteTimeUtc(file)).ToUnixTimeMilliseconds(),
            };
        }
    }
}

/// <summary>One entry of the album, as its index stores it.</summary>
public sealed class Photo
{
    /// <summary>From 1. The album has one photo for each.</summary>
    public int job;

    /// <summary>The device's key, its English name at the time, and who brought it.</summary>
    public string? key, name, customer;

    /// <summary>Unix milliseconds.</summary>
    public long date;
}
