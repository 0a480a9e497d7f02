namespace Velmora.Bench;

// What the bench and the hands ask of the cleaning tools. Each does nothing yet.
public sealed partial class Cleaning
{
    /// <summary>The plan's own choice of tool for a part.</summary>
    readonly Dictionary<Part, string> toolOf = [];

    public ToolRig? brushT { get; private set; }
    public ToolRig? spongeT { get; private set; }
    public ToolRig? airT { get; private set; }
    public ToolRig? wireT { get; private set; }
    public ToolRig? vacT { get; private set; }
    public ToolRig? scraperT { get; private set; }
    public ToolRig? sprayT { get; private set; }
    public ToolRig? canT { get; private set; }
    public ToolRig? sandT { get; private set; }
    public ToolRig? skinRig { get; private set; }
    public string cleanTool { get; private set; } = "brush";
    public string? skinNow { get; private set; }
    public float stampShare { get; private set; } = 1;
    public float airBuild { get; private set; }
    public float cleanTouchAt { get; private set; }
    public float vacFill { get; private set; }
    public int sidesDone { get; private set; }
    public bool turnAsk { get; private set; }

    // Construction.
    public void ApplyToolOverrides() { }

    public void DirtyLids() { }

    public void ApplyToolSkins() { }

    public Dictionary<string, string> OldLookTasks() => [];

    // The tick.
    public void FxOverTool() { }

    void RebuildSweep() { }

    // A part comes to the bench.
    void SkinPick(Part part) { }

    public string? SkinIdOf(Part part) => null;

    IEnumerable<ToolRig?> SkinRigs() => [];

    void NewToolTip() { }

    void FaceDirtySide(Part part, bool byPlayer, bool first) { }

    public Vector3? EntrySide(Part part) => null;

    public Quaternion SquareTurn(Quaternion partTurn, Vector3 side, Vector3? size, Vector3? naturalUp) =>
        Level.ThreeFromTo(partTurn * side, level.ToCamera(world.anchor));

    public Vector3 PartSize(Part part) => part.box.Size;

    public Vector3 NaturalUp(Part part) => Vector3.Up;

    // Strokes.
    /// <summary>A finger has landed while a tool is out.</summary>
    public void NoteTouch() => cleanTouchAt = level.time;

    public void TurnedByPlayer() => turnAsk = false;

    public void RecallVacuum(float fill) => vacFill = fill;

    /// <summary>The stage units between two samples of a stroke.</summary>
    public float ScrubStepPx() => 18;

    /// <summary>How many wiping touches a move of this length is worth.</summary>
    public float MoveTouches(float distance) => distance / ScrubStepPx();

    public void NoteRub(float x, float y, bool fresh) { }

    public void ToolOn(float x, float y, Node on, List<RayHit>? hits) { }

    public void NewToolStartSfx() { }

    // When the work is done.
    public void Sweep(Part part) { }

    public void Restore(Part part, RestoreWhy why, bool sweep, bool fx, float seconds, Action? done) => done?.Invoke();

    void ClearMarks(Part host) { }
}
