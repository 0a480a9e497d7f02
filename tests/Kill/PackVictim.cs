/*
 * Runs as a process of its own that PackKiller starts again and again on one folder. Each run
 * first repairs and inspects what the last kill left there, and prints a single line with the
 * verdict. It then installs two versions in turn over one another, so that the next kill is likely
 * to fall into the middle of a replacement. Each file of a version holds that version's name,
 * which is how a mixture is noticed.
 */
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using Velmora.Device;
using Velmora.MiniGames;

namespace Kill;

/// <summary>Says whether a level pack, a web game and a signed list are whole, then replaces each of them without end, until it is killed.</summary>
static class PackVictim
{
    public const string Switch = "-packs", Whole = "whole";

    const int FilesInAPack = 40;

    static readonly Version[] versions = [new("1"), new("2")];

    public static int Run(string folder)
    {
        // The killer takes the first line of output as the verdict, so no log line may come before
        // it.
        Log.Printed = null;
        Files.DataFolder = folder;
        string levels = Files.InData("levels"), games = Files.InData("webgames");
        var list = new SignedFile(Files.InData("list"), "list", "list.sig");
        // Has to be asked before anything is installed. On a later start an install at this point
        // would cover up what the kill left.
        bool first = !Directory.Exists(levels);
        if (first)
            Install(versions[0]);

        // What a start does with what it finds.
        WebPack.Mend(levels);
        // Both versions are listed, as the kill may have left either of them in place.
        WebPack.Clean(games, new WebIndex { games = [versions[0].Game, versions[1].Game] });
        string[] found = [StateOf(Path.Join(levels, "level")), StateOf(WebPack.GameDir(games, versions[0].Game)), list.Read(Text) ?? "no list"];
        // The three may differ from one another, as a kill can fall between two installs: "2",
        // "1", "1" is still whole.
        Console.WriteLine(found.All(state => state is "1" or "2") ? Whole : string.Join(", ", found));

        // The killer sends no input, so Read returns only when the pipe closes. The endless loop
        // thus ends even if the killer itself has died.
        new Thread(() => Environment.Exit(Console.In.Read())) { IsBackground = true }.Start();
        for (int turn = 0; ; turn++)
            Install(versions[turn % 2]);

        void Install(Version version)
        {
            LevelPacks.Install(levels, version.Level, version.Zip);
            WebPack.Install(games, version.Game, version.Zip, version.Puzzles);
            // The hash serves as the signature, so content of one version beside the signature of
            // the other fails in Text and is reported as "no list".
            list.Write(Encoding.UTF8.GetBytes(version.Name), SHA256.HashData(Encoding.UTF8.GetBytes(version.Name)));
        }
    }

    static string? Text(byte[] data, byte[] signature) => SHA256.HashData(data).AsSpan().SequenceEqual(signature) ? Encoding.UTF8.GetString(data) : null;

    /// <summary>The version that all files of a pack are of.</summary>
    static string StateOf(string pack)
    {
        if (!Directory.Exists(pack))
            return "no pack";
        string[] texts = [.. Directory.GetFiles(pack, "*.txt").Select(File.ReadAllText)];
        // The count shows a missing file and the comparison a mixed pack, told for example as "40
        // files of 2 versions".
        return texts.Length == FilesInAPack && texts.Distinct().Count() == 1 ? texts[0] : $"{texts.Length} files of {texts.Distinct().Count()} versions";
    }

    /// <summary>Both versions of the web game have one number, so that the one must take the other's place.</summary>
    sealed class Version
    {
        public readonly string Name;
        public readonly byte[] Zip, Puzzles;
        public readonly LevelPackEntry Level;
        public readonly WebGameEntry Game;

        /// <summary>
        /// The order matters: the entries carry hashes of Zip and Puzzles, and Game takes its hash
        /// from Level.
        /// </summary>
        public Version(string name)
        {
            Name = name;
            Zip = Packed(name);
            Puzzles = Encoding.UTF8.GetBytes($"[{name}]");
            Level = new() { key = "level", sha256 = WebPack.Sha256(Zip) };
            Game = new() { key = "game", version = 1, sha256 = Level.sha256, puzzles = new() { version = 1, sha256 = WebPack.Sha256(Puzzles) } };
        }

        static byte[] Packed(string text)
        {
            using var packed = new MemoryStream();
            // The archive writes its directory when it is disposed, so this block must end before
            // the bytes are taken.
            using (var zip = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
            {
                // level.txt and 1.txt to 39.txt make the 40 that StateOf counts; index.html is not
                // among them.
                string[] names = ["level.txt", "index.html", .. Enumerable.Range(1, FilesInAPack - 1).Select(n => $"{n}.txt")];
                foreach (string name in names)
                {
                    // A new archive allows one open entry at a time, so each writer is closed
                    // before the next entry is created.
                    using var writer = new StreamWriter(zip.CreateEntry(name).Open());
                    writer.Write(text);
                }
            }
            return packed.ToArray();
        }
    }
}
