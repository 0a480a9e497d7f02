namespace Engine;

/// <summary>
/// For writes that the game must outlive. A full or read-only disk costs one log line, however many owners it refuses, and each
/// refused write is made up for when the disk takes it again. Any thread may call.
/// </summary>
public static class Saving
{
    const double RetrySeconds = 5;

    static readonly Lock gate = new();
    static readonly OrderedDictionary<string, (Action Write, bool Late)> owed = [];
    static double retryAt;

    // What the worker has yet to write, and what it is writing now.
    static readonly OrderedDictionary<string, Action> due = [];
    static string? inHand;
    static bool working;
    static Task worker = Task.CompletedTask;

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
    public static bool Try(string what, Action write) => Try(what, write, late: false);

    /// <summary>
    /// The same on a worker, for what is written while somebody plays: a slow disk takes longer than a frame lasts. Such writes keep
    /// their order, and one that still waits gives way to a later one of the same thing. Whoever reads what they write calls
    /// <see cref="Finish"/> first.
    /// </summary>
    /// <param name="inItsPlace">The later one takes the place of the one that waits, since what comes after that refers to it.</param>
    public static void Later(string what, Action write, bool inItsPlace = false)
    {
        lock (gate)
        {
            if (!inItsPlace)
                due.Remove(what);
            due[what] = write;
            StartWorker();
        }
    }

    /// <summary>Waits until each of them is on the disk, or refused.</summary>
    public static void Finish()
    {
        Task last;
        lock (gate)
            last = worker;
        last.Wait();
    }

    /// <summary>That thing is still on its way to the disk, or refused.</summary>
    public static bool Awaits(string what)
    {
        lock (gate)
            return inHand == what || due.ContainsKey(what) || owed.ContainsKey(what);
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
        Finish();
        Retry();
        Finish();
        lock (gate)
            owed.Clear();
        (retryAt, worker) = (0, Task.CompletedTask);
    }

    static bool Try(string what, Action write, bool late)
    {
        try
        {
            write();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Owe(what, write, late, fault);
            return false;
        }
        lock (gate)
        {
            if (owed.Remove(what) && owed.Count == 0)
                Log.Info("[files] saving works again");
        }
        return true;
    }

    static void Owe(string what, Action write, bool late, Exception fault)
    {
        lock (gate)
        {
            if (owed.Count == 0 && !Files.Homeless)
                Log.Warn($"[files] {what} could not be written; the game goes on and saves when it can: {fault.Message}");
            owed[what] = (write, late);
        }
    }

    static void Retry()
    {
        KeyValuePair<string, (Action Write, bool Late)>[] refused;
        lock (gate)
            refused = [.. owed];
        foreach (var (what, (write, _)) in refused.Where(one => !one.Value.Late))
            Try(what, write);
        lock (gate)
        {
            // Unless a later write of the same thing is on its way.
            foreach (var (what, (write, _)) in owed.Where(one => one.Value.Late && one.Key != inHand))
                due.TryAdd(what, write);
            StartWorker();
        }
    }

    /// <summary>Called with the gate held.</summary>
    static void StartWorker()
    {
        if (working || due.Count == 0)
            return;
        working = true;
        worker = Task.Run(WriteDue);
    }

    static void WriteDue()
    {
        while (TakeDue() is { } next)
        {
            try
            {
                Try(next.What, next.Write, late: true);
            }
            catch (Exception fault)
            {
                Log.Error($"[files] {next.What} could not be written", fault);
            }
        }
    }

    static (string What, Action Write)? TakeDue()
    {
        lock (gate)
        {
            working = due.Count > 0;
            if (!working)
            {
                inHand = null;
                return null;
            }
            (inHand, var write) = due.GetAt(0);
            due.RemoveAt(0);
            return (inHand, write);
        }
    }
}
