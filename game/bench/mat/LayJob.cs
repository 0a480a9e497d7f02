namespace Velmora.Bench;

/// <summary>All that a part's resting pose depends on, copied on the main thread so that a worker needs nothing of the scene.</summary>
public sealed class LayJob(Part p)
{
    public readonly Part p = p;
    public readonly string id = p.Id;
    public readonly bool screw = p.screw;
    public readonly Quaternion homeQuat = p.homeQuat;
    public readonly Bounds box = p.box;

    /// <summary>It stays standing as it is, instead of being laid on its flattest side.</summary>
    public bool upright;

    /// <summary>It came out of a device that lay upside down.</summary>
    public bool rolled;

    /// <summary>The last touch: the small tilt that brings it lowest, or else tipping until it would stand still.</summary>
    public bool settle, physical;

    /// <summary>The plan's own turns in degrees, and the ways that must look up.</summary>
    public Vector3[] layTurn = [], faceUp = [];

    /// <summary>Each mesh's vertices, and the matrix that takes them to the part's home frame.</summary>
    public readonly List<(Matrix4x4 toHome, Vector3[] vertices)> meshes = [];

    public Task<LayDone>? task;
}

/// <summary>
/// A resting pose and its box; <c>pre</c> is the turn before it tipped, <c>pivot</c> the point that it first tipped over.
/// </summary>
public readonly record struct LayDone(Quaternion q, Bounds box, Quaternion? pre, Vector3 pivot);
