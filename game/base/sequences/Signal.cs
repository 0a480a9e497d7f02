namespace Velmora.Base;

/// <summary>A one-shot trigger: hand out its task, fire it later.</summary>
public sealed class Signal
{
    public readonly TweenTask task = new();

    public bool Done => task.IsCompleted;

    public void Fire() => task.Resolve();
}
