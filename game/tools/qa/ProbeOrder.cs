namespace Velmora.Tools;

/// <summary>What the command line asks of one probe.</summary>
public sealed record ProbeOrder(string Probe, string Dir)
{
    public string? mode { get; init; }
    public bool shots { get; init; }

    // Of the stress probe.
    public List<int> jobs { get; init; } = [];
    public float minutes { get; init; }
    public int seed { get; init; }
    public int fps { get; init; }
    public bool injectFaults { get; init; }
    public bool hitches { get; init; }
}
