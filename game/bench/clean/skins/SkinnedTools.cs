namespace Velmora.Bench;

/// <summary>The skins that a plan may give to a part's tool. There are none yet.</summary>
public sealed class SkinnedTools(Level level) : CleaningTopic(level)
{
    public ToolSkin? skinNow { get; private set; }
    public ToolRig? skinRig { get; private set; }

    /// <summary>The skin fires in this frame.</summary>
    public bool skinBurst { get; private set; }

    /// <summary>Seconds for which it has been held.</summary>
    public float skinHeld { get; private set; }

    public void ApplyToolSkins() { }

    public void SkinPick(Part part) { }

    public string? SkinIdOf(Part part) => null;

    /// <summary>The skin in use is this part's own.</summary>
    public bool SkinOn(Part part) => skinNow != null && SkinIdOf(part) == skinNow.id;

    public IEnumerable<ToolRig> SkinRigs() => [];

    public float SizeOf(ToolRig rig) => 1;

    public float SkinRestYaw(ToolRig rig) => 0;

    public void SkinPose(ToolRig rig, float dt) { }

    public void SkinScrub(Dirt d, in RayHit hv) { }

    public void SkinStampFx(Dirt d, in RayHit hv, Vector3 stroke) { }

    public void SkinTick(float dt) { }

    public void SkinDispose() { }
}
