namespace Velmora.Tools;

/// <summary>Probes spend money, finish jobs and start saves over, so their run has a data folder of its own.</summary>
public static class ProbeRun
{
    static string? playersFolder;

    static ProbeRun() => App.Stopped += () => playersFolder = null;

    /// <summary>Where a probe that was given no folder leaves what it found.</summary>
    public static string Findings(string name) => Path.Join(playersFolder ?? Files.DataFolder, name);

    /// <summary>Before the game starts. A folder that "-data" names is used as it is.</summary>
    public static void PrepareIfAsked()
    {
        if (Switches.Value("-leakcheck") != null)
            Asset.KeepTrack();
        if (Switches.Value("-data") != null || !Probes.Asked().Any())
            return;
        playersFolder = Files.DataFolder;
        string own = Files.DataFolder = Directory.CreateTempSubdirectory("velmora-probe-").FullName;
        App.Stopped += () => Sweep(own);
    }

    static void Sweep(string folder)
    {
        try
        {
            Directory.Delete(folder, recursive: true);
        }
        catch (IOException)
        {
            // A worker may still be writing there; the system clears its temporary folder.
        }
    }
}
