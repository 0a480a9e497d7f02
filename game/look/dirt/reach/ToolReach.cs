using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Velmora.Look;

/// <summary>
/// Keeps a stamp where the tool really is: within a sphere round the touch, whatever lies next to it on the layer, and off the faces
/// that look away. It holds for one sample of a stroke. Directions are ways, places are in the part's own frame.
/// </summary>
sealed class ToolReach(Dirt dirt)
{
    /// <summary>Faces whose ways agree less than this with the touched one are its other side.</summary>
    const float Opposite = -0.85f;

    /// <summary>The way of the touched face, while a stamp is made.</summary>
    public Vector3 touchWay;

    /// <summary>While a stamp is limited to the faces that the tool can see; the padding of the touched cell counts as such.</summary>
    public bool wrapFacing, hitCellPad;

    FaceWays? ways;
    Gutters? gutters;
    float[]? farBefore;

    public bool reachOn { get; private set; }
    public Vector3 reachC { get; private set; }
    public float reachR { get; private set; }

    /// <summary>Towards the viewer; zero when that is not known.</summary>
    public Vector3 reachView { get; private set; }

    /// <summary>The touched face's own steps; none on a face without a place on the layer.</summary>
    public (Vector2 At, Vector3 Dx, Vector3 Dy)? Steps { get; private set; }

    /// <summary>Since the rests were last looked at.</summary>
    public ToolPasses Passes { get; } = new();

    public bool HasView => reachView != default;
    public bool HasWays => ways != null;
    public float LeastLeft => dirt.LeastLeft;
    public Gutters Gutters => gutters ??= dirt.EnsurePosMap().Gutters;
    public long Bytes => (ways == null ? 0 : 4L * dirt.S * dirt.S) + (gutters?.Bytes ?? 0);

    public bool FrontTouchNow => !Dirt.OldBack && touchWay != default && HasView && Vector3.Dot(touchWay, reachView) >= -0.05f;

    /// <summary>A sheet with dirt on both faces, touched from behind.</summary>
    public bool BackTouchNow => dirt.OnBothFaces && !FrontTouchNow;

    public void SetReach(in RayHit hit, float worldRadius, Vector3? towardViewer)
    {
        reachView = towardViewer is { } toward ? Dirt.T3(dirt.root.DirectionToLocal(toward).Normalised) : default;
        if (Dirt.NoReach && !Dirt.CheckFar)
            return;
        dirt.EnsurePosMap();
        if (HasView)
            EnsureWipeWays();
        (reachC, Steps) = (dirt.root.PointToLocal(hit.Point), dirt.Density.StepsAt(hit));
        reachR = MathF.Max(LocalLength(dirt.root, worldRadius), 1e-5f);
        reachOn = !Dirt.NoReach;
        // A sheet that is touched from behind has its dirt on that face, too.
        bool isBehind = towardViewer is { } eye && Vector3.Dot(hit.Normal, eye) < 0;
        Passes.Note(reachC, reachR, isBehind ? default : Dirt.T3(reachView));
        if (Dirt.CheckFar)
            farBefore = [.. dirt.layer.Px];
    }

    public void ClearReach()
    {
        (reachOn, reachView, Steps) = (false, default, null);
        if (farBefore != null)
            CountWiped(farBefore);
        farBefore = null;
    }

    public static float LocalLength(Node root, float inWorld) => inWorld / MathF.Max(MathF.Abs(root.WorldScale.X), 1e-6f);

    public FaceWays EnsureWipeWays() => ways ??= dirt.EnsurePosMap().Ways ??= new FaceWays(dirt);

    /// <summary>Zero for a texel that has no single face.</summary>
    public Vector3 WayAt(int texel) => ways == null ? default : FaceWays.Unpacked(ways.Packed[texel]);

    /// <summary>The way of the touched texel, else that of its cell.</summary>
    public Vector3 CanvasTouchWay(int cell, Vector2 at)
    {
        if (Dirt.OldBack || !HasView)
            return default;
        var way = WayAt(TexelMath.At(at.X, at.Y, dirt.S));
        return way == default && cell >= 0 ? DirtCells.CellWay3[cell] : way;
    }

    /// <summary>The way, or else the normal as a way, turned to the viewer.</summary>
    public Vector3 TouchWayOr(Vector3 way, Vector3 normal)
    {
        if (way != default || Dirt.OldBack || !HasView)
            return way;
        return Vector3.Dot(Dirt.T3(normal), reachView) >= 0 ? Dirt.T3(normal) : -Dirt.T3(normal);
    }

    public bool LooksAway(int cell) => HasView && HasWays && Vector3.Dot(DirtCells.CellWay3[cell], reachView) < -0.25f;

    /// <summary>1 within the sphere, fading to nothing at 1.4 times its radius. A texel without a place is never limited.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public float ReachAt(int texel)
    {
        var positions = dirt.Positions!;
        if (!positions.IsPlaced(texel))
            return 1;
        float square = positions.IsSingle(texel)
            ? Vector3.DistanceSquared(positions.posMap[texel], reachC) : positions.NearestSq(texel, reachC);
        return square <= reachR * reachR ? 1 : Fading(Vector128.Create(square)).ToScalar();
    }

    /// <summary>At these squares of the distance from the touch.</summary>
    Vector128<float> Fading(Vector128<float> square)
    {
        var beyond = (Vector128.Sqrt(square) - Vector128.Create(reachR)) / (0.4f * reachR);
        beyond = Vector128.ClampNative(beyond, Vector128<float>.Zero, Vector128<float>.One);
        return Vector128<float>.One - beyond * beyond * (Vector128.Create(3f) - 2 * beyond);
    }

    /// <summary>What is left of a flat stamp at a texel. The other side of a thin part is within the sphere, but out of reach.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public float ReachK(int texel) => !reachOn ? 1 : IsOtherSide(WayAt(texel)) ? 0 : ReachAt(texel);

    /// <summary><see cref="ReachK(int)"/> of four texels in a row.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Vector128<float> ReachOfFour(int first)
    {
        if (!reachOn)
            return Vector128<float>.One;
        var positions = dirt.Positions!;
        if (!positions.AreFourSingle(first))
            return Vector128.Create(ReachK(first), ReachK(first + 1), ReachK(first + 2), ReachK(first + 3));

        var (x, y, z) = positions.FourPlaces(first);
        (x, y, z) = (x - Vector128.Create(reachC.X), y - Vector128.Create(reachC.Y), z - Vector128.Create(reachC.Z));
        var square = x * x + y * y + z * z;
        var share = Vector128.GreaterThanAny(square, Vector128.Create(reachR * reachR)) ? Fading(square) : Vector128<float>.One;
        if (ways == null || Dirt.OldBack || touchWay == default)
            return share;
        (x, y, z) = FaceWays.Unpacked(Vector128.LoadUnsafe(ref ways.Packed[first]));
        return Vector128.AndNot(share, Vector128.LessThan(x * touchWay.X + y * touchWay.Y + z * touchWay.Z, Vector128.Create(Opposite)));
    }

    public bool IsOtherSide(Vector3 way) => !Dirt.OldBack && Vector3.Dot(way, touchWay) < Opposite;

    /// <summary>1 for a face that the tool can see, 0 for one that looks away.</summary>
    /// <param name="fromTouch">From the touch to the texel on the part; zero when that is not known.</param>
    public float FacingAt(int texel, Vector3 fromTouch = default)
    {
        if (ways == null || dirt.Positions is not { } positions)
            return 1;
        if (!positions.IsPlaced(texel))
            return hitCellPad ? 1 : 0;
        return FacingOf(WayAt(texel), fromTouch, BackTouchNow);
    }

    /// <inheritdoc cref="FacingAt"/>
    /// <param name="fromBack"><see cref="BackTouchNow"/>, which holds for a whole stamp.</param>
    public float FacingOf(Vector3 way, Vector3 fromTouch, bool fromBack)
    {
        float faces = Vector3.Dot(reachView, way);
        if (fromBack && faces < -0.05f)
            faces = FacingFromBack(faces, way, fromTouch);
        return Maths.Smooth((faces + 0.25f) / 0.2f);
    }

    float FacingFromBack(float faces, Vector3 way, Vector3 fromTouch) => touchWay == default || !Dirt.BackByTouch
        ? -faces
        : MathF.Max(faces, Vector3.Dot(touchWay, way) + Lean(way, fromTouch));

    // From behind, a stamp reaches round to the faces that turn towards the touch.
    static float Lean(Vector3 way, Vector3 fromTouch) => Dirt.OldBack || TexelMath.IsZero(fromTouch)
        ? 0.55f
        : 0.55f * Maths.Smooth((0.1f - Vector3.Dot(Vector3.Normalize(Dirt.T3(fromTouch)), way)) * 4);

    void CountWiped(float[] before)
    {
        var positions = dirt.Positions!;
        var texels = dirt.Texels;
        for (int texel = 0; texel < texels.Length; texel++)
        {
            if (texels[texel].W >= before[4 * texel + 3] - 1e-4f)
                continue;
            bool isFar = positions.IsPlaced(texel) && MathF.Sqrt(positions.NearestSq(texel, reachC)) > 1.6f * reachR;
            (isFar ? ref Dirt.FarTexels : ref Dirt.NearTexels)++;
        }
    }
}
