namespace Engine;

/// <summary>
/// For writes that the game must outlive. A full or read-only disk costs one log line, however many owners it refuses, and each
/// refused write is made up for when the disk takes it again. Any thread may call.
/// </summary>
public static class Saving
{
    const double RetrySeconds = 5;

    static readonly Lock gate = new();
    static readonly OrderedDictionary<string, Action> owed = [];
    static double retryAt;

    /// <summary>Something that should be on the disk is not.</summary>
    public static bool Behind
    {
        get
        {
            lock (gate)
                return owed.Count > 0;
        }
    }

    /// <summary>The same, with this one thing left out.</summary>
    public static bool BehindBesides(string what)
    {
        lock (gate)
            return owed.Keys.Any(name => name != what);
    }

    /// <summary>
    /// False when the disk refused. The write is then tried again every few seconds and on quitting, until it succeeds or a later
    /// write of the same thing takes its place.
    /// </summary>
    public static bool Try(string what, Action write)
    {
        try
        {
            write();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Owe(what, write, fault);
            return false;
        }
        lock (gate)
        {
            if (owed.Remove(what) && owed.Count == 0)
                Log.Info("[files] saving works again");
        }
        return true;
    }

    internal static void Tick()
    {
        if (Clock.Real < retryAt)
            return;
        retryAt = Clock.Real + RetrySeconds;
        if (Behind)
            Retry();
    }

    internal static void Close()
    {
        Retry();
        lock (gate)
            owed.Clear();
        retryAt = 0;
    }

    static void Owe(string what, Action write, Exception fault)
    {
        lock (gate)
        {
            if (owed.Count == 0 && !Files.Homeless)
                Log.Warn($"[files] {what} could not be written; the game goes on and saves when it can: {fault.Message}");
            owed[what] = write;
        }
    }

    static void Retry()
    {
        KeyValuePair<string, Action>[] due;
        lock (gate)
            due = [.. owed];
        foreach (var (what, write) in due)
            Try(what, write);
    }
}
