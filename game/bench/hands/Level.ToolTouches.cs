namespace Velmora.Gameplay;

// Touches that belong to a cleaning or painting tool.
public sealed partial class Level
{
    public bool toolHeld, scrubMode;
}
