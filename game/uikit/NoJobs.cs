namespace Velmora.UIKit;

/// <summary>Why nobody comes.</summary>
public enum NoJobs
{
    /// <summary>The player has done all the jobs that there are.</summary>
    AllDone,

    /// <summary>The same, where more can be sent.</summary>
    MoreWillCome,

    /// <summary>The next job is there, but can't be loaded.</summary>
    WontOpen,
}
