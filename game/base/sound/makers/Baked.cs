namespace Velmora.Base;

/// <summary>Sound that a worker makes once, and that is then kept for the life of the process.</summary>
public sealed class Baked<T>(string name, Func<T> make, bool background = false) where T : class
{
    readonly Lazy<Task<T?>> work = new(() =>
        Task.Factory.StartNew(() => Make(name, make), default, TaskCreationOptions.LongRunning, TaskScheduler.Default));

    /// <summary>None until it is made; asking starts nothing.</summary>
    public T? Ready => work is { IsValueCreated: true, Value.IsCompleted: true } ? work.Value.Result : null;

    public void Start() => _ = work.Value;

    /// <summary>Starts the worker if need be. None while it isn't ready, as <see cref="Baking"/> decides.</summary>
    public T? Get()
    {
        if (background && !Baking.BackgroundDue)
            return null;
        Start();
        return Baking.Waits ? Wait() : Ready;
    }

    /// <summary>For other workers and for tools.</summary>
    public T? Wait() => work.Value.Result;

    static T? Make(string name, Func<T> make)
    {
        Baking.Begin();
        try
        {
            return make();
        }
        catch (Exception fault)
        {
            Log.Error($"[audio] {name} could not be made: the game goes on without", fault);
            return null;
        }
        finally
        {
            Baking.End();
        }
    }
}
