using Newtonsoft.Json;

namespace Tarvik.Analytics;

/// <summary>This run's mark, and the file in which it stands. A stuck main thread can't keep another from writing it.</summary>
sealed class LifecycleMarkFile(string path)
{
    const string PENDING_SUFFIX = ".pending";

    static readonly TimeSpan Patience = TimeSpan.FromMilliseconds(100);

    readonly Lock _markLock = new();
    LifecycleMark? _mark;

    public string PendingPath => path + PENDING_SUFFIX;

    public static LifecycleMark? Read(string file)
    {
        try
        {
            return File.Exists(file) ? File.ReadAllText(file).JsonToObj<LifecycleMark>() : null;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or JsonException)
        {
            return null;
        }
    }

    /// <summary>Takes the last run's mark away and puts this run's in its place.</summary>
    public LifecycleMark? Begin(LifecycleMark mark, string? openTurnId)
    {
        var previous = Read(path);
        _mark = mark;
        Write(_ => { }, openTurnId);
        return previous;
    }

    public void KeepPending(LifecycleMark previous) => WriteFile(PendingPath, previous.ToJson());

    public void DeletePending()
    {
        try
        {
            File.Delete(PendingPath);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // Then that run is judged again.
        }
    }

    /// <summary>From any thread.</summary>
    public void Write(Action<LifecycleMark> change, string? openTurnId)
    {
        // The file's turn is the change's turn, or an old mark could replace a newer one.
        lock (_markLock)
        {
            if (_mark is not null)
                WriteFile(path, Stamped(_mark, change, openTurnId));
        }
    }

    /// <summary>The same while the game breaks down: who holds the mark may be stuck, and then the change reaches the file only.</summary>
    public void WriteInBreakdown(Action<LifecycleMark> change, string? openTurnId)
    {
        if (!_markLock.TryEnter(Patience))
        {
            if (_mark is not null)
                WriteFile(path, Stamped(_mark.ToJson().JsonToObj<LifecycleMark>()!, change, openTurnId));
            return;
        }
        try
        {
            Write(change, openTurnId);
        }
        finally
        {
            _markLock.Exit();
        }
    }

    static string Stamped(LifecycleMark mark, Action<LifecycleMark> change, string? openTurnId)
    {
        change(mark);
        (mark.lastAliveAt, mark.playTurnId) = (MyTime.CurrentTimeMillis, openTurnId);
        return mark.ToJson();
    }

    // Each write has a file of its own until it is whole, as several threads may be at it when the game breaks down.
    static void WriteFile(string file, string text)
    {
        string fresh = $"{file}.{Guid.NewGuid():N}.tmp";
        try
        {
            File.WriteAllText(fresh, text);
            File.Move(fresh, file, overwrite: true);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            TryDelete(fresh);
        }
    }

    static void TryDelete(string file)
    {
        try
        {
            File.Delete(file);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // It is of no use and in nobody's way.
        }
    }
}
