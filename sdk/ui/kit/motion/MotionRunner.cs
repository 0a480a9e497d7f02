namespace Tarvik.UI;

/// <summary>
/// Steps every motion of the kit once a frame, after the scene's own steps and before the picture. It is made on first use.
/// </summary>
sealed class MotionRunner : Component
{
    static readonly List<Motion> running = [];
    static readonly Stack<Motion> idle = new();
    static MotionRunner? current;

    static MotionRunner() => App.Stopped += () =>
    {
        running.Clear();
        current = null;
    };

    /// <summary>One to be filled in, every field of it, and started.</summary>
    public static Motion Take() => idle.TryPop(out var motion) ? motion : new Motion();

    public static TweenHandle Start(Motion motion)
    {
        if (!current.Exists())
            current = new Node("UIMotions").Add<MotionRunner>();
        var handle = new TweenHandle(motion);
        running.Add(motion);
        motion.Start();
        return handle;
    }

    protected override void OnLateTick()
    {
        // Those that a completion starts join this pass.
        for (int i = 0; i < running.Count; i++)
            running[i].Step();

        int kept = 0;
        for (int i = 0; i < running.Count; i++)
        {
            if (running[i].IsOver)
                idle.Push(running[i]);
            else
                running[kept++] = running[i];
        }
        running.RemoveRange(kept, running.Count - kept);
    }
}
