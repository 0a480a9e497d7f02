using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>The marks of screw holes and mounts, and the polish of a part that goes back. None of them shows yet.</summary>
public sealed class Marks(Level level) : Topic(level)
{
    /// <summary>The trace that a part leaves on the one that it sat on; <c>px</c> goes to <c>tex</c> when <c>dirty</c>.</summary>
    public sealed class MountMark(Part part)
    {
        public readonly Part part = part;
        public Node? go;
        public bool gone, dirty;
        public Texture? tex;
        public byte[]? px;
    }

    public static readonly Colour HoleRimDefault = new(0.3f, 0.28f, 0.27f, 0.9f), HoleCoreDefault = new(0.24f, 0.21f, 0.19f);
    public static bool MountMarksOn = true;
    public static bool MountMarks;
    readonly List<MountMark> mountMarks = [];

    /// <summary>The first part back has had its polish.</summary>
    public bool oldFirstBack { get; private set; }

    bool mountMarksBuilt;
    public bool holesBuilt { get; private set; }

    public void RefreshHoles() { }

    public void RefreshMounts() { }

    void BuildMountMarks() { }

    void BuildSlots() { }

    public static Colour? SurfaceColour(MeshCollider collider, Part host, Vector2? uv) =>
        collider.Node.Get<MeshRenderer>()?.Material?.Colour;

    public void OldPolish(Part part) { }

    public void OldSeated(Part part) { }

    public void TickMountMarks()
    {
        if (!MountMarksOn)
            return;
        if (!mountMarksBuilt && level.time >= 0.3f && level.phase == Phase.Work && level.Cleaning.dirtWork == null && level.AllHomeStill)
        {
            mountMarksBuilt = true;
            TryBuild("marks", BuildMountMarks);
            TryBuild("slots", BuildSlots);
        }
        foreach (var mark in mountMarks)
        {
            if (!mark.go.Exists())
                continue;
            mark.go.Active = (!mark.part.inDevice || mark.part.busy) && !mark.gone;
            if (mark is not { dirty: true, tex: { } texture, px: { } pixels })
                continue;
            texture.Write<byte>(pixels);
            mark.dirty = false;
        }
    }

    /// <summary>For decoration that a job can do without.</summary>
    void TryBuild(string tag, Action build)
    {
        try
        {
            build();
        }
        catch (Exception fault)
        {
            Log.Warn($"[{tag}] {level.data.key}: {fault.Message}");
        }
    }

    public void BuildBeforeRecall()
    {
        if (!MountMarksOn || mountMarksBuilt)
            return;
        mountMarksBuilt = true;
        TryBuild("marks", BuildMountMarks);
    }

    public void LoadJob(JToken job) => oldFirstBack = (bool?)job["oldFirstBack"] ?? false;
}
