namespace Engine;

/// <summary>Why a value may still be there when the next run begins.</summary>
public enum As
{
    /// <summary>Made of what never changes in a process: whoever made it again would get the same.</summary>
    Cache,

    /// <summary>Filled anew before each use.</summary>
    Scratch,

    /// <summary>It only grows, and nobody asks for more than differences, or for a number that hasn't been given yet.</summary>
    Count,

    /// <summary>The start of a run sets it, before anybody asks.</summary>
    SetAtStart,

    /// <summary>It belongs to the process: what was plugged into it, or asked of it from outside.</summary>
    Process,
}

/// <summary>Marks a value that outlives the run. The rest is as new when a run has stopped; tests/Leftovers finds what isn't.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Class)]
public sealed class LastsAttribute(As reason) : Attribute
{
    public As Reason { get; } = reason;
}
