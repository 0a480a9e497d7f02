namespace Tarvik.UI;

/// <summary>
/// A value on its way from a start to an end. Ended ones are used again, so whoever holds one also holds its <see cref="Life"/>.
/// </summary>
sealed class Motion
{
    /// <summary>With it the motion ends, silently.</summary>
    public IAlive? Target;

    /// <summary>What <see cref="Write"/> is given: the target, or more than that.</summary>
    public object? Subject;

    public Action<object, Vector3> Write = static (_, _) => { };
    public Vector3 From, To;
    public float Duration, Delay;
    public Func<float, float> Ease = Engine.Ease.Linear;

    /// <summary>How often it goes, every second time back again.</summary>
    public int Swings = 1;

    public bool Unscaled;
    public Action? OnComplete;

    /// <summary>Whoever waits for its end, however it ends.</summary>
    public Action? Ended;

    /// <summary>Others that run beside it and are cancelled with it.</summary>
    public TweenHandle[] Partners = [];

    float elapsed;
    int startedIn;
    bool running;

    public int Life { get; private set; }
    public bool Runs => running && Target is not { Alive: false };

    /// <summary>It may be used again. One whose target is gone ends in its next step.</summary>
    public bool IsOver => !running;

    /// <summary>Without a delay its start shows at once: nothing is drawn for a frame where it no longer belongs.</summary>
    public void Start()
    {
        (running, elapsed, startedIn) = (true, 0, Clock.Frame);
        if (Delay <= 0)
            Show();
    }

    public void Step()
    {
        if (!running || startedIn == Clock.Frame)
            return;
        if (!Runs)
        {
            End(completed: false);
            return;
        }
        elapsed += Unscaled ? Clock.UnscaledDelta : Clock.Delta;
        if (elapsed < Delay)
            return;
        Show();
        if (running && elapsed - Delay >= Duration)
            End(completed: true);
    }

    public void End(bool completed)
    {
        var (done, waiting, partners) = (completed ? OnComplete : null, Ended, Partners);
        running = false;
        Life++;
        (OnComplete, Ended, Partners, Target, Subject) = (null, null, [], null, null);
        for (int i = 0; i < partners.Length && !completed; i++)
            partners[i].Cancel();
        Call(done);
        foreach (var waiter in Delegate.EnumerateInvocationList(waiting))
            Call(waiter);
    }

    static void Call(Action? action)
    {
        try
        {
            action?.Invoke();
        }
        catch (Exception fault)
        {
            Log.Error("[motion] what followed a motion threw", fault);
        }
    }

    void Show()
    {
        float progress = Duration > 0 ? Maths.Clamp01((elapsed - Delay) / Duration) : 1;
        if (Swings > 1)
            progress = 1 - MathF.Abs(1 - progress * Swings % 2);
        try
        {
            Write(Subject!, Vector3.Lerp(From, To, Ease(progress)));
        }
        catch (Exception fault)
        {
            Log.Error("[motion] a step threw, and its motion ends", fault);
            End(completed: false);
        }
    }
}
