using System.Diagnostics;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Player;

/// <summary>
/// Keeps the one job in progress on disk, with its pictures, and hands it back only to that same job. A worker writes, so that a slow
/// disk doesn't hold up the picture; whoever reads waits for it. Nothing here throws.
/// </summary>
public static class JobMemory
{
    public const int Format = 1;

    const string Name = "the job's memory";

    static JobMemory() => App.Stopped += () => (Writes, LastMs, LastBytes) = (0, 0, 0);

    public static string Dir => Files.InData("jobmemory");

    /// <summary>Whoever asks for it finds the newest memory there.</summary>
    public static string MainFile
    {
        get
        {
            Saving.Finish();
            return MainPath;
        }
    }

    /// <summary>The last memory that was handed over is not on the disk yet.</summary>
    public static bool OnItsWay => Saving.Awaits(Name);

    /// <summary>Successful writes in this run.</summary>
    public static int Writes { get; private set; }

    public static double LastMs { get; private set; }

    /// <summary>The length of the last text written, in characters.</summary>
    public static int LastBytes { get; private set; }

    static string MainPath => Path.Combine(Dir, "job.json");

    public static void Write(int job, string? key, string? shape, JObject? kept) => Attempt("not written", () =>
    {
        var memory = new JObject { ["format"] = Format, ["job"] = job, ["key"] = key, ["shape"] = shape, ["kept"] = kept };
        string text = memory.ToString(Formatting.None), path = MainPath;
        Saving.Later(Name, () =>
        {
            var watch = Stopwatch.StartNew();
            Files.Write(path, text);
            (Writes, LastBytes, LastMs) = (Writes + 1, text.Length, watch.Elapsed.TotalMilliseconds);
        });
    });

    /// <summary>What was kept, when it was written for exactly this job, device and layout of parts.</summary>
    public static JObject? Find(int job, string? key, string? shape)
    {
        JObject? kept = null;
        Attempt("unreadable, the job starts over", () =>
        {
            if (!File.Exists(MainFile))
                return;
            var memory = JObject.Parse(File.ReadAllText(MainFile));
            int? storedJob = (int?)memory["job"];
            if ((int?)memory["format"] == Format && storedJob == job && (string?)memory["key"] == key && (string?)memory["shape"] == shape)
            {
                kept = memory["kept"] as JObject;
                return;
            }
            string stored = $"{memory["format"]}, job {storedJob + 1}, {memory["key"]}";
            Log.Info($"[memory] job {job + 1}: what lies there is not this job's ({stored}): it starts over");
        });
        return kept;
    }

    public static void WritePicture(string name, byte[] bytes) => WritePicture(name, () => bytes);

    /// <param name="encode">Is called by the worker that writes.</param>
    public static void WritePicture(string name, Func<byte[]> encode) => Attempt("picture not written", () =>
    {
        string path = PicturePath(name);
        Saving.Later($"{Name}'s {name}", () => Files.Write(path, encode()), inItsPlace: true);
    });

    public static byte[]? ReadPicture(string? name)
    {
        byte[]? bytes = null;
        Attempt("picture unreadable", () =>
        {
            string path = PicturePath(name);
            Saving.Finish();
            if (File.Exists(path))
                bytes = File.ReadAllBytes(path);
        });
        return bytes;
    }

    /// <summary>
    /// The memory goes with the save that leaves the job. While the disk refuses that, the next start is at this job still, and must
    /// find it as it was.
    /// </summary>
    public static void Clear()
    {
        string dir = Dir;
        Saving.Later(Name, () =>
        {
            if (!Directory.Exists(dir))
                return;
            if (Saving.BehindBesides(Name))
                throw new IOException("the save is not on the disk yet");
            Files.MakeRoomFor(MainPath);
            foreach (string file in Directory.GetFiles(dir))
                File.Delete(file);
        });
        Saving.Finish();
    }

    // The name of a picture is read back from the memory file, which anybody may have edited.
    static string PicturePath(string? name) =>
        PlainName.IsFile(name) ? Path.Combine(Dir, name) : throw new ArgumentException($"'{name}' is not a plain file name");

    static void Attempt(string failure, Action action)
    {
        try
        {
            action();
        }
        catch (Exception fault)
        {
            Log.Warn($"[memory] {failure}: {fault.Message}");
        }
    }
}
