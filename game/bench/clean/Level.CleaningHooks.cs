namespace Velmora.Bench;

// What the bench and the hands ask of the cleaning tools and of refinishing. Each does nothing yet.
public sealed partial class Level
{
    /// <summary>The plan's own choice of tool for a part.</summary>
    public readonly Dictionary<Part, string> toolOf = [];
    public readonly Dictionary<Part, RefinishCoat> refinishes = [];
    public readonly HashSet<Part> refinishForced = [];

    public ToolRig? brushT, spongeT, paintT, airT, wireT, vacT, scraperT, sprayT, canT, sandT, skinRig;
    public string cleanTool = "brush";
    public string? skinNow;
    public float stampShare = 1, cleanTouchAt, airBuild, vacFill;
    public int sidesDone, refShakes;
    public bool turnAsk;
    public Part? refPart;

    public bool Refinishing => false;

    // Construction.
    void ApplyToolOverrides() { }

    void DirtyLids() { }

    void ApplyToolSkins() { }

    void ApplyMatte() { }

    Dictionary<string, string> OldLookTasks() => [];

    // The tick.
    void FxOverTool() { }

    void TickRefinish(float dt) { }

    void RebuildSweep() { }

    // A part comes to the bench.
    void SkinPick(Part part) { }

    string? SkinIdOf(Part part) => null;

    IEnumerable<ToolRig?> SkinRigs() => [];

    void NewToolTip() { }

    void FaceDirtySide(Part part, bool byPlayer, bool first) { }

    Vector3? EntrySide(Part part) => null;

    Quaternion SquareTurn(Quaternion partTurn, Vector3 side, Vector3? size, Vector3? naturalUp) =>
        ThreeFromTo(partTurn * side, ToCamera(world.anchor));

    Vector3 PartSize(Part part) => part.box.Size;

    Vector3 NaturalUp(Part part) => Vector3.Up;

    void RefStage(string stage, RefinishCoat coat) { }

    // Strokes.
    /// <summary>The stage units between two samples of a stroke.</summary>
    public float ScrubStepPx() => 18;

    /// <summary>How many wiping touches a move of this length is worth.</summary>
    public float MoveTouches(float distance) => distance / ScrubStepPx();

    public void NoteRub(float x, float y, bool fresh) { }

    public void ToolOn(float x, float y, Node on, List<RayHit>? hits) { }

    public void NewToolStartSfx() { }

    public void RefinishPickUp() { }

    public void RefinishLetGo() { }

    void SprayHiss(bool on) { }

    // When the work is done.
    public void Sweep(Part part) { }

    void Restore(Part part, RestoreWhy why, bool sweep, bool fx, float seconds, Action? done) => done?.Invoke();

    void ClearMarks(Part host) { }
}
