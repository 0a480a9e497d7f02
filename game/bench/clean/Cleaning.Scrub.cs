namespace Velmora.Bench;

// The road of a contact, from a point of the stage to a stamp on the layer with its sound and its wake.
public sealed partial class Cleaning
{
    /// <summary>A mouse can cross the whole stage between two frames, and its stroke must not break up into dabs.</summary>
    const int MostStamps = 28, MostOldStamps = 8, MostMouseStamps = 160;

    const float MostTouchesAMove = 8;
    const float WrongToolPause = 2.5f;

    /// <summary>Where a brush's head is sampled, in halves of its face.</summary>
    static readonly Vector2[] HeadPts =
    [
        new(0.5f, 0), new(-0.5f, 0), new(0, 0.5f), new(0, -0.5f), new(1, 0), new(-1, 0),
        new(0, 1), new(0, -1), new(1, 1), new(1, -1), new(-1, 1), new(-1, -1),
    ];

    /// <summary>The middles of a face's four sides, in halves of it; and how much of the face reaches over a part's rim.</summary>
    static readonly Vector2[] SidePts = [new(1, 0), new(-1, 0), new(0, 1), new(0, -1)];
    const float RimReach = 0.8f;

    /// <summary>Below this, the cosine at which a face looks to the player, it is hardly seen.</summary>
    const float Edgewise = 0.25f;

    /// <summary>The tool finds nothing under it.</summary>
    const float HardlyDirt = 0.05f;

    /// <summary>Where the last contact met the layer.</summary>
    Vector3 lastWipe;
    float wrongToolAt = -99;

    /// <summary>The stage point at which the tool was last placed.</summary>
    public Vector2 lastTip { get; private set; }

    /// <summary>The way of the last move on the stage; none since the tool was taken.</summary>
    public Vector2 stroke { get; private set; }

    /// <summary>The share of a move's worth that each of its stamps carries.</summary>
    public float stampShare { get; private set; } = 1;

    /// <summary>Scrubs along a move in even steps, so that a quick stroke leaves no gaps.</summary>
    public void Stroke(Vector2 from, Vector2 to)
    {
        float length = Vector2.Distance(from, to);
        stroke = length > 0 ? to - from : stroke;
        int samples = level.phase == Phase.Style ? 1 : StrokeSamples(length / Stamps.ScrubStepPx());
        stampShare = OldCleanFeel ? 1 : MathF.Min(Pose.MoveTouches(length), MostTouchesAMove) / samples;
        Sounds.NoteRub(to, fresh: false);
        for (int i = 1; i <= samples; i++)
        {
            var at = Vector2.Lerp(from, to, i / (float)samples);
            ScrubAt(at.X, at.Y, place: i == samples, streak: true);
        }
    }

    static int StrokeSamples(float steps)
    {
        int most = OldCleanFeel ? MostOldStamps : Input.ByMouse ? MostMouseStamps : MostStamps;
        return float.IsFinite(steps) ? (int)Maths.Clamp(MathF.Ceiling(steps), 1, most) : 1;
    }

    public static bool CanWipe(Dirt layer, in RayHit hit) => !layer.insideOnly || layer.SheetBothSides || layer.Inward(hit);

    /// <summary>One contact of the held tool at a stage point.</summary>
    /// <param name="place">The drawn tool goes there too; false for the stamps in the middle of a move.</param>
    /// <param name="streak">False for the touch that picks the tool up.</param>
    public void ScrubAt(float x, float y, bool place, bool streak)
    {
        stroke = streak ? stroke : default;
        if (level.phase == Phase.Style)
            level.Styling.PaintAt(x, y, streak, place);
        else if (level.Refinishing.On)
            level.Refinishing.RefinishAt(x, y, place);
        else if (Workable is { } layer)
            ScrubLayer(level.RepairBench.benchPart!, layer, new Vector2(x, y), place);
    }

    /// <summary>Sends the drawn tool to a stage point, whose pick gave these hits.</summary>
    public void PlaceTool(Vector2 tip, Part part, List<RayHit> hits)
    {
        lastTip = tip;
        Pose.ToolOn(tip.X, tip.Y, part.obj, hits);
    }

    void ScrubLayer(Part part, Dirt layer, Vector2 tip, bool place)
    {
        long began = Profile.ProfNow;
        world.PickShared(tip.X, tip.Y, out var hits);
        Profile.Picked(began);
        var touched = FirstOnLayer(hits, layer);
        if (place)
            PlaceTool(tip, part, hits);

        float share = touched == null ? BySide : 1;
        touched ??= WipesWithFace ? RimUnderFace(layer, tip) : null;
        if (touched is not { } hit)
        {
            if (place && BrushReachesOver(part, layer, tip))
            {
                Feel.FeelTip(tip.X, tip.Y);
                Sounds.BrushRub();
            }
            return;
        }
        if (!CanWipe(layer, hit))
            return;

        var stroke = hit.Point - lastWipe;
        lastWipe = hit.Point;
        if (ToolFor(part) == cleanTool || Skins.SkinOn(part))
            Wipe(part, layer, hit, stroke, place ? tip : null, share);
        else
            RefuseTool(part);
    }

    void Wipe(Part part, Dirt layer, in RayHit hit, Vector3 stroke, Vector2? tip, float share)
    {
        long began = Profile.ProfNow;
        level.Marks.WipeMarks(part, hit.Point, 0.09f * world.radius);
        Profile.WipedMarks(began);
        Verdict.NoteRubHit();
        if (layer.DirtAt(hit.Uv) > HardlyDirt)
            Feel.NoteDirt();
        if (tip is { } placed)
            Feel.FeelTip(placed.X, placed.Y);

        began = Profile.ProfNow;
        Reach(layer, hit);
        if (Skins.skinNow != null)
            Skins.Strokes.SkinScrub(layer, hit, stroke);
        else
            Stamps.Stamp(layer, hit, share);
        if (tip is { } over && WipesWithFace && Verdict.NearlyDone)
            WipeStepsUnderFace(layer, hit, over);
        layer.ClearReach();
        Profile.Scrubbed(began);

        if (Skins.skinNow is { } skin)
        {
            Sounds.SkinRubSfx(skin, layer, hit);
            Skins.Strokes.SkinStampFx(layer, stroke);
            return;
        }
        Sounds.Rub(layer, hit);
        Effects.Wake(layer, hit, stroke);
    }

    void Reach(Dirt layer, in RayHit hit)
    {
        var eye = world.cam.Node;
        layer.SetReach(hit, Stamps.ToolReach(), world.cam.Orthographic ? -eye.Forward : eye.Position - hit.Point);
    }

    void RefuseTool(Part part)
    {
        if (level.time - wrongToolAt <= WrongToolPause)
            return;
        wrongToolAt = level.time;
        GameAudio.Play("error", 1);
        Dock.ToastMsg(ToolWords.ToolUse(ToolFor(part)), 2000);
    }

    /// <summary>Where a tool meets the layer. It reaches through glass, but through no wall.</summary>
    public static RayHit? FirstOnLayer(List<RayHit> hits, Dirt layer) =>
        hits.First(layer, static (hit, layer) => layer.Colliders.Contains(hit.Collider) || RayTrim.Hides(hit.Node)) is { } met
            && layer.Colliders.Contains(met.Collider) ? met : null;

    /// <summary>
    /// The share of its face that a tool lays on what only one of its sides covers: a whole one would reach as far again beyond it, a long
    /// brush's most of all.
    /// </summary>
    float BySide => cleanTool is "brush" or "wire" ? 0.5f : 0.7f;

    /// <summary>The plain tools with a broad face. A blade takes only what it is pushed over.</summary>
    bool WipesWithFace => !OldCleanFeel && Skins.skinNow == null && cleanTool is "brush" or "sponge" or "wire" or "vacuum" or "spray";

    /// <summary>
    /// A tool whose middle has left the part still wipes the rim under it, or the edges would need a second, fussy round.
    /// </summary>
    RayHit? RimUnderFace(Dirt layer, Vector2 tip)
    {
        foreach (var side in SidePts)
        {
            // A wall that is seen from its edge is another side's.
            if (UnderSide(side, layer, tip) is { } hit && Vector3.Dot(level.NormalToCamera(hit), level.ToCamera(hit.Point)) > Edgewise)
                return hit;
        }
        return null;
    }

    /// <summary>What of the layer lies under the middle of one of the face's sides.</summary>
    RayHit? UnderSide(Vector2 side, Dirt layer, Vector2 tip)
    {
        if (CleanRig is not { } rig)
            return null;
        var (along, across) = Stamps.OnScreen(rig, ToolStamps.FaceOf(cleanTool) * RimReach);
        var at = tip + along * side.X + across * side.Y;
        world.PickShared(at.X, at.Y, out var hits);
        return FirstOnLayer(hits, layer);
    }

    /// <summary>
    /// A stamp lies flat on the touched face. For the last of the dirt, the tool also takes what it covers on a rim above that or a
    /// wall beside it.
    /// </summary>
    void WipeStepsUnderFace(Dirt layer, in RayHit touched, Vector2 tip)
    {
        float step = 0.03f * world.radius;
        foreach (var side in SidePts)
        {
            if (UnderSide(side, layer, tip) is not { } hit || MathF.Abs(Vector3.Dot(hit.Point - touched.Point, touched.Normal)) < step
                || !CanWipe(layer, hit) || layer.DirtAt(hit.Uv) < HardlyDirt)
                continue;
            Reach(layer, hit);
            Stamps.Stamp(layer, hit, BySide);
        }
    }

    /// <summary>The tip is off the layer, but the bristles still rustle over it.</summary>
    bool BrushReachesOver(Part part, Dirt layer, Vector2 tip) =>
        !OldCleanFeel && Skins.skinNow == null && cleanTool == "brush" && ToolFor(part) == cleanTool && GameAudio.Has("brush")
        && BrushHeadOn(layer, tip);

    bool BrushHeadOn(Dirt layer, Vector2 tip)
    {
        if (CleanRig is not { } rig)
            return false;
        var (along, across) = Stamps.OnScreen(rig, ToolStamps.FaceOf(cleanTool));
        if (along.LengthSquared() < 1 && across.LengthSquared() < 1)
            return false;
        foreach (var share in HeadPts)
        {
            var at = tip + along * share.X + across * share.Y;
            world.PickShared(at.X, at.Y, out var hits);
            if (FirstOnLayer(hits, layer) != null)
                return true;
        }
        return false;
    }
}
