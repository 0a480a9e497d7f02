namespace Mouse;

/// <summary>The real window with a fixed step and few pictures: a job takes seconds, and goes the same way on a busy machine.</summary>
sealed class HurriedWindow(Window window) : IHost
{
    const int FramesASecond = 30, FramesAPicture = 60;

    public bool HasWindow => window.HasWindow;

    public void Open() => window.Open();

    public void Poll()
    {
        Clock.FixedStep = 1f / FramesASecond;
        window.Poll();
    }

    public void Draw()
    {
        if (Clock.Frame % FramesAPicture == 1)
            window.Draw();
    }

    public void Close() => window.Close();
}
