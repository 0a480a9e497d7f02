namespace Workshop.Making;

/// <summary>Where the workshop reads and writes, below the root of a repository.</summary>
public sealed record Folders(string Root)
{
    public static Folders Shipped { get; } = new(Path.GetDirectoryName(Resources.ContentFolder)!);

    public string Models => Path.Join(Root, "workshop", "models");

    /// <summary>Devices that are texts. A modelling script writes its own here; the others are written by hand.</summary>
    public string Recipes => Path.Join(Root, "content", "recipes");

    public string Made => Path.Join(Root, "content", "made");

    /// <summary>What the scripts export stays here, to be opened in a modelling program.</summary>
    public string Scratch => Path.Join(Root, "out", "workshop");
}
