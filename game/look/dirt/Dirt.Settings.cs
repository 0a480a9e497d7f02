namespace Velmora.Look;

// What a job's plan may ask of a layer. All of it is set between the constructor and the build.
public sealed partial class Dirt
{
    /// <summary>The one cell that carries the dirt; -1 leaves the choice to the build.</summary>
    public int faceCell = -1;

    public int[]? faceCells;

    /// <summary>The dirt stays on the part's own texture coordinates, whose inner and outer faces may be split.</summary>
    public bool ownUv, splitInOut;

    /// <summary>Only the faces that look towards the part's axis show dirt.</summary>
    public bool insideOnly;

    /// <summary>What any view shows stays, not only what the best two do.</summary>
    public bool noTrim;

    /// <summary>The near and the far half of the part get a half of each cell.</summary>
    public bool depthSplit;

    /// <summary>A single sheet shows the dirt on its back.</summary>
    public bool sheetFlip;

    /// <summary>Sides that start nearly bare are left out of the mean.</summary>
    public bool skipBare;

    /// <summary>The side to turn to the player, as a way.</summary>
    public Vector3? viewDir;

    /// <summary>How much of the dirt's glow stays on metal.</summary>
    public float metalKeep;

    /// <summary>The faces round the dirty one get light spots, with soft outlines on request.</summary>
    public bool lightRest, lightSoft;

    public float lightAmount = 0.35f, lightWidth = 0.12f, lightTexScale = 1;
    public string? lightTexName;

    /// <summary>Faint stains that spread from the edges of the picked faces.</summary>
    public float spread, spreadWidth = 0.5f;

    /// <summary>Weakens the darker rim of a dirty face.</summary>
    public float nookFade;

    /// <summary>Hand-painted dust in its inline form: see <see cref="DirtHand"/>.</summary>
    public string? handDust;

    /// <summary>128, 256 or 512; anything else leaves the size to the tool's reach.</summary>
    public int resWanted;

    /// <summary>Of the part's tool, in world units.</summary>
    public float wipeReach;

    /// <summary>A texture of the library in place of the look's recipe.</summary>
    public LookTexture Texture { get; } = new();
}
