namespace Velmora.Flow;

/// <summary>The lessons at the bench. None is taught yet.</summary>
public sealed class Lessons(BenchGame game)
{
    public Func<bool>? SheetLessonDue;

    public bool CalmForTip() => game.Level is { HandsBusy: false };

    /// <summary>With no hand to point, a part that is in the way flashes.</summary>
    public void Prepare(Level? lv) => lv?.Hints.onDriverTip = lv.Hints.PointOut;

    public void SheetOpened() { }

    public void Tick(float dt) { }
}

/// <summary>The album's and the shop's lessons after a job. None is taught yet.</summary>
public sealed class JobTuts(AlbumPanel album, ShopPanel shop)
{
    public readonly AlbumPanel album = album;
    public readonly ShopPanel shop = shop;

    /// <summary>The last <see cref="Run"/> taught one.</summary>
    public bool Taught => false;

    public bool ShopDue(int index) => false;

    public TweenTask Run(int index) => TweenTask.Done();

    public void Stop() { }

    public void Tick(float dt) { }
}

public sealed class HintButton(GameFlow flow)
{
    public readonly GameFlow flow = flow;

    public void Tick(float dt) { }
}
