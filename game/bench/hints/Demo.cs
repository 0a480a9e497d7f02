namespace Velmora.Bench;

/// <summary>The unseen hand that shows, once a job, how the screwdriver is used.</summary>
public sealed class Demo
{
    public bool on, done, posed;

    /// <summary>Its stage point.</summary>
    public float x, y;

    /// <summary>The screw that it turns; none while it moves.</summary>
    public Part? onScrew;
}
