namespace Velmora.Bench;

/// <summary>
/// A device that is pulled at in vain leans after the mouse, like something that doesn't give, and swings back when it is let go. The player
/// never loses the view.
/// </summary>
public sealed class Leaning(Level level) : Topic(level)
{
    /// <summary>Degrees to which it leans at most, and the stage units of pull that bring it most of the way there.</summary>
    const float MostDegrees = 11, FirmPull = 70;

    /// <summary>After so many pulls in vain, the player may not know how the device is turned.</summary>
    const int Puzzled = 2;

    /// <summary>Degrees to the right and down the stage, and their change in a second.</summary>
    Vector2 lean, speed;
    int inVain;

    public bool InVain => inVain >= Puzzled;

    /// <summary>A part has come or gone, or the player has turned the device.</summary>
    public void Forget() => inVain = 0;

    public void Begin(Part held)
    {
        inVain++;
        if (held.screw && level.Order.MayComeOut(held))
            level.Taps.HoldTip(held);
        else
            _ = level.Refusals.Answer(held, Asked.Pull);
    }

    public void Tick(float dt)
    {
        const float Stiffness = 260, Damping = 17, Still = 0.02f;
        bool held = level.Hands.g.mode == Mode.Lean;
        if (!held && lean == Vector2.Zero)
            return;

        var pull = held ? level.Hands.g.Last - level.Hands.g.Start : Vector2.Zero;
        var goal = MostDegrees * (1 - MathF.Exp(-pull.Length() / FirmPull)) * pull.Normalised;
        // Longer steps would make the spring swing up.
        for (float left = dt; left > 0; left -= 1 / 120f)
        {
            float step = MathF.Min(left, 1 / 120f);
            speed += step * (Stiffness * (goal - lean) - Damping * speed);
            lean += step * speed;
        }
        if (!held && lean.Length() < Still && speed.Length() < 1)
            (lean, speed) = (Vector2.Zero, Vector2.Zero);

        var (eye, frame) = (world.cam.Node, level.device.Rotation);
        var turn = Maths.AngleAxis(-lean.Y, eye.Right) * Maths.AngleAxis(-lean.X, eye.Up);
        level.leaning.LocalRotation = lean == Vector2.Zero ? Quaternion.Identity : (frame.Inverted * turn * frame).Normalised;
    }
}
