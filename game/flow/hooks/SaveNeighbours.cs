namespace Velmora.Flow;

/// <summary>The server's copy of the save. There is no server yet.</summary>
public static class CloudSave
{
    static CloudSave() => App.Stopped += () => (Arrived, MayCome, LangBefore) = (null, false, null);

    /// <summary>A copy that waits to be taken: puts it in the save's place.</summary>
    public static Action? Arrived { get; set; }

    public static bool MayCome { get; set; }
    public static bool Due => Arrived != null;

    /// <summary>The language that was shown before the last copy was taken.</summary>
    public static string? LangBefore { get; private set; }

    /// <summary>Gives the job and the language that the save had before; none when no copy was waiting.</summary>
    public static (int job, bool vi)? Take()
    {
        if (Arrived is not { } replace)
            return null;
        var was = (Save.Data.job, Lang.Vi);
        (Arrived, LangBefore) = (null, Lang.Id);
        replace();
        return was;
    }

    /// <summary>Uploads a changed save now and then.</summary>
    public static void Tick()
    {
    }

    public static void Flush()
    {
    }

    /// <summary>The save has been written.</summary>
    public static void Dirty()
    {
    }

    /// <summary>
    /// The save has been loaded. While <see cref="Save.Damaged"/>, ask for the server's copy before any upload, then clear that.
    /// </summary>
    public static void Follow(SaveData save)
    {
    }
}
