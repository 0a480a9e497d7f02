namespace Velmora.Guidance;

/// <summary>The album's and the shop's lessons, which may follow a job once each. Both are switched off.</summary>
public sealed class JobTuts(AlbumPanel album, ShopPanel shop)
{
    public readonly AlbumPanel album = album;
    public readonly ShopPanel shop = shop;

    public static string BackWords => Lang.T("JobTuts/Tap_To_Go_Back", "Tap to go back");

    public LessonRunner Runner { get; } = new();

    /// <summary>The last <see cref="Run"/> taught one.</summary>
    public bool Taught => false;

    public bool ShopDue(int index) => false;

    public TweenTask Run(int index) => TweenTask.Done();

    public void Stop() => Runner.Clear();

    public void Tick(float dt) => Runner.Tick(dt);
}
