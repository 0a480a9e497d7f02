namespace Velmora.Bench;

/// <summary>The model of a cleaning or painting tool.</summary>
public sealed class ToolRig
{
    /// <summary>Its position is where the tool is gripped.</summary>
    public readonly Node outer;

    public ToolRig(Node outer)
    {
        this.outer = outer;
        Show(false);
    }

    public bool visible => outer.Active;

    public void Show(bool on) => outer.Active = on;
}

/// <summary>The new finish on a worn surface.</summary>
public sealed class RefinishCoat
{
    /// <summary>The old finish must be sanded off first.</summary>
    public bool sand;

    public void Bind() { }

    /// <summary>The share of what the camera sees of it that is covered at least to this level.</summary>
    public float Coverage(Camera camera, float level) => 0;
}

public enum RestoreWhy { Clean, Repair }
