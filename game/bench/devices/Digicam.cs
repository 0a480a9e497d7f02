namespace Velmora.Bench;

/// <summary>The snail camera: its pictures show on its back, so that turns to whoever has mended it.</summary>
public sealed class Digicam(Level level) : DeviceScript(level)
{
    const float FrontSeconds = 1.5f;

    float finished;

    /// <summary>Whoever hands it over at once has it stand still on the counter.</summary>
    public override void GoHome() => finished = FrontSeconds;

    public override void Tick(float dt)
    {
        if (level.phase != Phase.Done || level.Finale.ShowingOff || level.Lock.InputLocked || finished >= FrontSeconds)
            return;
        finished += dt;
        if (finished >= FrontSeconds)
            level.View.ShowBack();
    }
}
