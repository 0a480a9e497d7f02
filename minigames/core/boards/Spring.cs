namespace Velmora.MiniGames;

/// <summary>A value that overshoots its target a little and settles: it gives weight, where <see cref="Board.Ease"/> only glides.</summary>
public struct Spring
{
    public float Value;
    public float Speed;

    /// <summary>Exact for any step, so it swings the same at every frame rate.</summary>
    /// <param name="swing">Radians a second.</param>
    /// <param name="damping">How fast the swing dies, as the rate of an ease.</param>
    public void Follow(float target, float dt, float swing, float damping)
    {
        float away = Value - target;
        float across = (Speed + damping * away) / swing;
        float fade = MathF.Exp(-damping * dt);
        (float sin, float cos) = MathF.SinCos(swing * dt);
        float next = fade * (away * cos + across * sin);
        Speed = fade * swing * (across * cos - away * sin) - damping * next;
        Value = target + next;
    }
}
