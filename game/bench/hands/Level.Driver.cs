namespace Velmora.Gameplay;

// The screwdriver in the hand.
public sealed partial class Level
{
    void TickDriver(float dt) => driver?.Tick(dt);
}
