namespace Velmora.Look;

/// <summary>What the look needs to know of the bench that stands on its desk.</summary>
public interface ILitBench
{
    /// <summary>None until the bench has been set up.</summary>
    BenchWorld? Stage { get; }
    Camera Camera { get; }

    /// <summary>Nobody steps the desk with the frame.</summary>
    bool Manual { get; }

    int JobIndex { get; }
    Node? Screwdriver { get; }

    /// <summary>Of the job on the bench, if there is one: what holds the device, and the device's parts.</summary>
    Node? Device { get; }
    IEnumerable<Node> Parts { get; }

    event Action<int>? JobStarted;
}
