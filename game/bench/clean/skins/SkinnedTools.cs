/*
 * Gives parts of a job their tool skins and runs the one in hand in place of the plain tool.
 * ApplyToolSkins fills skinOf from the plan and builds models, particles and sounds ahead;
 * SkinPick then looks a part up there and sets inHand, which skinNow, skinRig and the frame's work
 * all read. SkinTick takes the contact from Strokes, then drives the motors, particles, wetness
 * and voice. A part with no entry in skinOf, or whose skin has no model, leaves inHand null, and
 * the plain tool goes on working.
 */
namespace Velmora.Bench;

/// <summary>The skins of a job: which part has one, which is in the player's hand, and its frame. See docs/tool-skins.md.</summary>
public sealed class SkinnedTools(Level level) : CleaningTopic(level)
{
    static readonly Colour Ember = new(1, 0.55f, 0.15f, 0.85f), Heat = new(1, 0.7f, 0.35f), Steam = new(1, 1, 1, 0.18f);

    readonly Dictionary<Part, ToolSkin> skinOf = [];

    /// <summary>By id; null for a skin without a model.</summary>
    readonly Dictionary<string, SkinRig?> skinRigs = [];

    ToolSkinFx? skinFx;
    SkinRig? inHand;
    /// <summary>
    /// skinWet runs from 0 to 1. The early start of skinHotAt lets the first glow through: with Now
    /// at 0, 0 - (-9) = 9 is above the gaps used here.
    /// </summary>
    float skinWet, skinHotAt = -9;

    public SkinStrokes Strokes { get; } = new(level);
    public SkinMotion Motion { get; } = new(level);
    public SkinVoice Voice { get; } = new();

    /// <summary>Null while the plain tool works.</summary>
    public ToolSkin? skinNow => inHand?.skin;

    public ToolRig? skinRig => inHand?.rig;

    /// <summary>Seconds for which it has been held to the part.</summary>
    public float skinHeld { get; private set; }

    /// <summary>What makes the meter show the icon of the skin in use.</summary>
    public string? MeterLabel { get; private set; }

    public string? CleanSkinNow => Cleaning.On ? skinNow?.id : null;

    public int SkinParticles => skinFx?.Alive ?? 0;

    /// <summary>
    /// Made at first use. SkinParticles and TickParticles read skinFx instead, so that asking for a
    /// count or moving nothing does not create it.
    /// </summary>
    ToolSkinFx Fx => skinFx ??= new ToolSkinFx(level.root);

    string Tag => $"[{level.data.key}]";

    public void ApplyToolSkins()
    {
        // Only the choice is dropped: skinRigs stays, so a second call reuses the models. If two
        // tasks name one part, the later task wins.
        skinOf.Clear();
        foreach (var task in level.plan?.tasks ?? [])
        {
            if (task is not { toolSkin.Length: > 0, game: null or "" } || !level.byId.TryGetValue(task.part ?? "", out var part))
                continue;
            string tool = Cleaning.ToolFor(part);
            if (ToolSkins.Fits(tool, task.toolSkin))
                skinOf[part] = ToolSkins.Get(task.toolSkin)!;
            else
                Log.Warn($"{Tag} {part.Id}: tool skin \"{task.toolSkin}\" does not stand in for {tool}: the old tool");
        }
        if (ToolSkins.Get(ToolSkins.TestSkin) is { } tried)
        {
            // TryAdd leaves a skin from the plan in place, so the tried one goes only to parts
            // that have none.
            foreach (var part in level.parts.Where(part => !part.screw && part.dirt != null && tried.Replaces(Cleaning.ToolFor(part))))
                skinOf.TryAdd(part, tried);
        }
        if (skinOf.Count == 0)
            return;
        PrewarmSkins();
        Log.Info($"{Tag} tool skins: {string.Join(", ", skinOf.Select(entry => $"{entry.Key.Id}={entry.Value.id}"))}");
    }

    void PrewarmSkins()
    {
        foreach (var skin in skinOf.Values.Distinct())
        {
            SkinRigOf(skin);
            if (skin.fx.Length > 0)
                Fx.Warm(skin);
            ToolSkinArt.Load(skin.id)?.Prepare();
        }
    }

    SkinRig? SkinRigOf(ToolSkin skin)
    {
        // A null is remembered too, so a missing model is looked for and warned about once. A rig
        // whose outer node is gone also gives null and is not rebuilt: the plain tool takes over.
        if (skinRigs.TryGetValue(skin.id, out var known))
            return known is { rig.outer.Alive: true } ? known : null;
        var copy = ToolSkinArt.Load(skin.id)?.model is { } model ? CleanToolArt.Instance?.Copy(model, level.root) : null;
        var rig = Cleaning.Tools.MakeTool(copy, skin.Model, kind: null);
        if (rig == null)
            Log.Warn($"{Tag} tool skin {skin.id}: no model (Resources/ToolSkins/{skin.id}): the old tool");
        return skinRigs[skin.id] = rig == null ? null : new SkinRig(skin, rig);
    }

    /// <summary>Puts the part's skin into the player's hand; without one, the plain tool stays there.</summary>
    public void SkinPick(Part? part)
    {
        var next = part != null && skinOf.TryGetValue(part, out var skin) ? SkinRigOf(skin) : null;
        // Parts with the same skin share one SkinRig, so moving between them keeps the sound and
        // the model going. The old rig must be hidden before inHand changes, because skinRig reads
        // inHand.
        if (next != inHand)
        {
            Voice.Stop();
            skinRig?.Show(false);
        }
        (inHand, MeterLabel) = (next, next == null ? null : "skin:" + next.skin.id);
        if (inHand == null)
            return;
        Cleaning.HandOver(inHand.skin.motion);
        (skinHeld, skinWet) = (0, 0);
        Strokes.Reset();
        inHand.Soil(default, 0);
    }

    public string? CleanSkinOf(Part part) => skinOf.GetValueOrDefault(part)?.id;

    /// <summary>The skin in use is this part's own.</summary>
    public bool SkinOn(Part part) => skinNow != null && CleanSkinOf(part) == skinNow.id;

    public IEnumerable<ToolRig> SkinRigs() => skinRigs.Values.OfType<SkinRig>().Select(made => made.rig);

    public float SizeOf(ToolRig rig) => rig == skinRig ? inHand!.size : 1;

    /// <summary>In radians.</summary>
    public float SkinRestYaw(ToolRig rig) => rig == skinRig ? ToolKind.Of(skinNow!.motion).RestYaw + skinNow.yaw * Maths.DegToRad : 0;

    public void SkinPose(ToolRig rig, float dt)
    {
        if (rig == skinRig)
            Motion.SkinPose(inHand!, dt);
    }

    /// <summary>The frame of the skin in use, in place of that of the plain tools' motors.</summary>
    public void SkinTick(float dt)
    {
        if (inHand is not { skin: var skin })
            return;
        bool held = level.Hands.toolHeld && level.Hands.scrubMode && Cleaning.On;
        // The pattern covers both words: held && (air or spray). Such a tool is active without
        // touching the part.
        bool blowing = held && skin.motion is "air" or "spray";
        Cleaning.Motors.RunSkin(blowing, dt);
        bool touching = Strokes.Touching;
        bool active = held && (touching || blowing);
        // A disc keeps its speed between touches.
        skinHeld = held && touching ? skinHeld + dt : held && skin.mode is "grind" or "polish" ? skinHeld : 0;

        if (active && Cleaning.BenchDirt is { } layer)
            Throw(inHand, layer, touching, dt);
        // Wetness is full after 1/3 s of work and gone 1.25 s after it ends. skinWet is tested
        // before it falls, so the frame that brings it to 0 still passes that 0 to SetWet.
        if (skin.wet && (active || skinWet > 0))
        {
            skinWet = Maths.Clamp01(skinWet + (active ? 3 : -0.8f) * dt);
            if (Cleaning.On)
                Cleaning.BenchDirt!.SetWet(0.75f * skinWet);
        }
        Voice.SkinSound(active && skin.loop != null ? skin : null, skinHeld, dt);
    }

    /// <summary>Particles fly on after their skin has been put away.</summary>
    public void TickParticles(float dt) => skinFx?.Move(dt, Eye);

    /// <summary>True, at most once in so many seconds, when a glow may be made.</summary>
    public bool GlowDue(float gap)
    {
        // Only a true answer restarts the clock, which all glows share. Callers therefore ask last
        // in their conditions; asked earlier, it could use up a turn without a glow.
        if (Now - skinHotAt <= gap)
            return false;
        skinHotAt = Now;
        return true;
    }

    void Throw(SkinRig tool, Dirt layer, bool touching, float dt)
    {
        var (skin, camera, tip) = (tool.skin, world.cam, Cleaning.lastTip);
        // On contact, a share of 0.4 dirt or more counts as full and 0.1 as 0.25; a biting stroke
        // counts as full whatever lies there. Off the part there is no dirt, and the jet ends at
        // the aimed point or on the desk.
        var (hit, normal, dirtHere) = touching
            ? (Strokes.skinHit, Strokes.skinHitN, Strokes.Biting ? 1 : Maths.Clamp01(2.5f * layer.DirtAt(Strokes.skinUv)))
            : ((skin.aimed ? Motion.skinAimS : null) ?? world.GroundAt(tip.X, tip.Y, BenchWorld.DeskTop), Vector3.Up, 0);
        float halfView = camera.Orthographic
            ? camera.OrthographicSize
            : Vector3.Distance(Eye.Position, hit) * MathF.Tan(camera.FieldOfView / 2 * Maths.DegToRad);
        // A quarter of half the view's height at the contact: an orthographic size of 2 gives 0.5.
        // Particles thus keep their size on screen at any zoom.
        float unit = MathF.Max(halfView / 4, 1e-4f);
        Fx.Tick(skin, dt, tool.Nozzle, hit + normal * 0.01f * R, normal, unit, SkinStrokes.ColourOf(layer), dirtHere, air: !touching);
        if (!touching || !DustQuality.Fly)
            return;

        float dwell = Strokes.skinDwell;
        if (skin.hot && dirtHere > SkinStrokes.Bare && GlowDue(0.04f))
            WorldFx.Halo(hit + normal * 0.015f * R, 0.12f * R, Ember, 1.6f, 1, 0);
        else if (skin.mode == "dwell" && GlowDue(0.06f))
            WorldFx.Halo(hit + normal * 0.03f * R, 0.3f * R, Heat.WithAlpha(Maths.Lerp(0.25f, 0.55f, dwell / 1.2f)), 0.7f, 0.8f, 0.05f);
        else if (skin.mode == "steam" && GlowDue(0.08f))
            WorldFx.Halo(hit + normal * 0.01f * R, 0.3f * R * Maths.Lerp(0.5f, 1, dwell / 1.1f), Steam, 0.5f, 0.8f, 0.02f);
    }

    /// <summary>The rigs go with the plain tools'.</summary>
    public void SkinDispose()
    {
        skinFx?.Dispose();
        Voice.Stop();
        (skinFx, inHand) = (null, null);
    }
}
