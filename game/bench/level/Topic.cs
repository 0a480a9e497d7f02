namespace Velmora.Bench;

/// <summary>
/// One topic of a job, such as the mat or cleaning. The level makes it, ticks it and lets it go; only the topic writes its own state.
/// It is made before the parts are, so its constructor reads nothing of them.
/// </summary>
public abstract class Topic(Level level)
{
    protected readonly Level level = level;
    protected readonly BenchWorld world = level.world;
    protected readonly Hud hud = level.hud;
    protected readonly Tweens tw = level.tw;
}
