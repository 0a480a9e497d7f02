namespace Engine;

/// <summary>A host without any graphics, in which rules run in milliseconds.</summary>
public sealed class NoWindow(int width = Screen.DefaultWidth, int height = Screen.DefaultHeight) : IHost
{
    public bool HasWindow => false;

    /// <summary>Nobody will look at any picture of this run.</summary>
    public bool Unseen { get; init; }

    public void Open() => Screen.Resize(width, height);
    public void Poll() { }
    public void Draw() => Gpu.DeleteFreed();
    public void Close() { }
}
