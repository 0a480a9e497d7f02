namespace Velmora.MiniGames;

/// <summary>A designer's own puzzle, as it is stored. Each game reads the fields that are its own.</summary>
public sealed class Puzzle
{
    public int number;

    /// <summary>0 to 4.</summary>
    public int tier;

    public string? name;
    public string? nameVi;

    // For designers; no game reads these.
    public string? author, note, created, source;

    /// <summary>The side of a square grid.</summary>
    public int n;

    /// <summary>The traces puzzle's solution: each path its first cell's number and a letter for each step, parted by commas.</summary>
    public string? paths;

    public List<TapePart>? pieces = [];

    // The rotate puzzle: its grid, the battery's cell, and each cell's openings when solved and at the start.
    public int cols;
    public int rows;
    public int src;
    public int[]? solved;
    public int[]? tiles;

    /// <summary>A solder drawing's joints as x, y pairs on the stage.</summary>
    public float[]? pts;

    /// <summary>Its lines as pairs of joints.</summary>
    public int[]? edges;

    /// <summary>Its stroke; without one, one is searched for.</summary>
    public int[]? order;

    /// <summary>Its dot grid: origin, spacing, columns and rows.</summary>
    public float ox, oy, sp;
    public int gcols, grows;
}

/// <summary>A piece of a custom tape puzzle: its look by name, its cells as x, y pairs, its place, and its turns in the tray.</summary>
public sealed class TapePart
{
    public string? kind;
    public int[]? cells;
    public int atX;
    public int atY;
    public int trayRot;
}
