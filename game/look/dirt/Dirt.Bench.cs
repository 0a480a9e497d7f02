namespace Velmora.Look;

// What the bench does with a finished layer, and what it asks of it. Directions called ways have the part's x negated.
public sealed partial class Dirt
{
    /// <summary>The part turned out to be a thin sheet, whose inside is its back.</summary>
    public bool SheetBothSides => Overlay.insideSheet;

    public bool OneSheet => Layout.OneSheet;

    /// <summary>Builds what a stroke needs, so that the first one doesn't wait for it.</summary>
    public void PrepareReach()
    {
        Measures.Zones.PreparePatches();
        if (!NoReach || CheckFar)
            EnsurePosMap();
        if (NoReach)
            return;
        Reach.EnsureWipeWays();
        Wiping.Prepare();
    }

    /// <summary>Until <see cref="ClearReach"/>, stamps reach only this far on the part, and not the faces turned from the viewer.</summary>
    public void SetReach(in RayHit hit, float worldRadius, Vector3? towardViewer = null) =>
        Reach.SetReach(hit, worldRadius, towardViewer);

    public void ClearReach() => Reach.ClearReach();

    /// <summary>A round stamp; the radius is in texels.</summary>
    public void Scrub(Vector2 uv, float radius = 22, float strength = 1) => Wiping.Scrub(uv, radius, strength);

    /// <summary>A stamp in the shape of a tool's face.</summary>
    /// <param name="U">Half the long way, in texels: see <see cref="TexelOffset"/>.</param>
    /// <param name="round">The corners' radius, as a share of V.</param>
    /// <param name="feather">The soft edge, as a share of V.</param>
    /// <param name="streaks">How deep the lines of bristles are, 0 to 1.</param>
    /// <param name="strength">10 or more takes everything.</param>
    /// <param name="share">Of the move that this stamp stands for.</param>
    public void ScrubShape(
        Vector2 uv, Vector2 U, Vector2 V, float round, float feather, float streaks, float strength, float share, bool blade) =>
        Wiping.ScrubShape(uv, new ToolFace(U, V, round, feather, streaks, blade), strength, share);

    public void SetWet(float k)
    {
        if (!clean)
            Materials.SetWet(k);
    }

    /// <summary>What was wiped off since the last call, in texels of a layer of 256, and its colour.</summary>
    public bool TakeFly(out float amount, out Colour colour) => Wiping.Surface.TakeFly(out amount, out colour);

    /// <summary>One of the look's own colours, if it has any.</summary>
    public bool TryLookPick(out Colour colour)
    {
        if (MainLook != DirtLook.Mud)
            return Texture.TryLookPick(out colour);
        colour = Colour.From(MudCakes.Colour);
        return true;
    }

    public float? TexelsPerUnit(in RayHit hit) => Density.TexelsPerUnit(hit);

    /// <summary>The texels that an offset in the world spans at the hit; y counts down the layer.</summary>
    public Vector2? TexelOffset(in RayHit hit, Vector3 w) => Density.TexelOffset(hit, w);

    /// <summary>Whether the face that was hit looks into the part.</summary>
    public bool Inward(in RayHit hit)
    {
        if (Overlay.insideSheet)
            return Camera.Main is { } camera && Vector3.Dot(hit.Normal, camera.Node.Position - hit.Point) < 0;
        return Vector3.Dot(root.DirectionToLocal(hit.Normal), Layout.Radial(root.PointToLocal(hit.Point))) < 0;
    }

    public static int TexelOf(Vector2 uv, int S)
    {
        var place = TexelMath.PlaceOf(uv) * S;
        return Maths.Clamp((int)place.X, 0, S - 1) + S * Maths.Clamp((int)place.Y, 0, S - 1);
    }

    public float DirtAt(Vector2 uv) => Texels[TexelOf(uv, S)].W;

    /// <summary>1 untouched, 0 when all the dirt that counts is gone.</summary>
    public float Amount() => Measures.Amount();

    public float Cleanness() => Measures.Cleanness();
    public float MeanLeft() => Measures.MeanLeft();
    public float WorstLeft() => Measures.WorstLeft();

    /// <summary>What is left in the worst patch of the part.</summary>
    public float ZoneWorst() => Measures.Zones.Worst() ?? WorstLeft();

    /// <summary>What is left in the zones, of which the dirtiest count most: unlike the worst one's, it falls with each stroke.</summary>
    public float ZonesLeft() => Measures.Zones.Left() ?? WorstLeft();

    /// <summary>Lets mere specks fade a little, once not much else is left, and the last of what was just rubbed; false when none did.</summary>
    public bool ShedSpecks(bool inVain = false) => Measures.Rests.Look(inVain);

    /// <summary>More than specks is left, by the last <see cref="ShedSpecks"/>.</summary>
    public bool HasSmears => Measures.Rests.HasSmears;

    /// <inheritdoc cref="DirtRests.AreSeen"/>
    public bool RestIsSeen(Func<Vector3, Vector3, bool> sees) => Measures.Rests.AreSeen(sees);

    public float MeterLeft() => 0.5f * MeanLeft() + 0.25f * WorstLeft() + 0.25f * ZoneWorst();
    public (int clean, int counted) SideProgress() => Measures.SideProgress();

    /// <summary>Good until it is asked again.</summary>
    public ListView<(int side, float left)> SidesLeft() => Measures.SidesLeft();

    /// <summary>False for a side that started bare, where the plan asks to skip those.</summary>
    public bool Counted(int side) => Measures.Counted(side);

    /// <summary>The touch is on a side that still has a tenth of its dirt.</summary>
    public bool OnDirtySide(Vector2 uv) => Measures.OnDirtySide(uv);

    /// <summary>The dirt in the view that is nearest to this way, and in the dirtiest view.</summary>
    public (float toward, float most) LeftToward(Vector3 dir3) => Measures.LeftToward(dir3);

    /// <summary>What can be seen of the dirt from this way, as a share of all that there was.</summary>
    public float ShownToward(Vector3 way) => Measures.ShownToward(way);

    /// <summary>
    /// The way from which the worst patch is seen best; none while the present view shows it, or another that is hardly better.
    /// </summary>
    public Vector3? WayToWorst(Vector3 towardsEye) => Measures.WayToWorst(towardsEye);

    /// <summary>Lets the dirt differ more from the part than it does by nature, 0 to 1.</summary>
    public void StandOut(float share) => Overlay.StandOut(share);

    /// <summary>Lets what is left of the dirt gleam, from 0 up, most of all where a band of light crosses it.</summary>
    /// <param name="at">The band's place in the world, along <paramref name="way"/>.</param>
    public void Glint(float strength, Vector3 way, float at, float width) => Overlay.Glint(strength, new Vector4(way, at), width);

    /// <summary>The way from which most dirt is seen; none when hardly any is left.</summary>
    public Vector3? DirtySide() => Measures.DirtySide();

    public List<(int texel, Vector3 point, Vector3 normal, float alpha)> DirtyTexels(int n) => Probe.DirtyTexels(n);
    public void SaveLayerPng(string path) => Probe.SaveLayerPng(path);
    public string Debug3(Vector3 toCam) => Probe.Debug3(toCam);
    public SharedTexels MeasureShared() => SharedTexels.Of(this);

    /// <summary>For test tools and authors.</summary>
    public DirtProbe Probe => new(this);
}
