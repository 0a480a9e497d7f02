namespace Velmora.Bench;

/// <summary>The numbers by which a job is judged and paid.</summary>
public struct JobStats
{
    /// <summary>Wrong moves.</summary>
    public int mistakes;

    /// <summary>What the job took (set when it ends), and what it may take to count as quick.</summary>
    public float seconds, parSeconds;

    /// <summary>How many wrong moves the record allows. Nothing enforces it.</summary>
    public int mistakeLimit;

    /// <summary>Parts mended by solving their puzzle.</summary>
    public int replaced;
}
