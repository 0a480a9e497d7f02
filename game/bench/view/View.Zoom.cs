namespace Velmora.Bench;

// Zooming by pinch and wheel.
public sealed partial class View
{
    const float ZoomMin = 0.7f, ZoomMax = 2.4f;

    /// <summary>The job whose lesson teaches zooming; its first zoom is braked, so that the device doesn't leave the screen.</summary>
    public const int ZoomLessonAt = 2;
    const float FIRST_ZOOM_MAX = 1.18f, FIRST_ZOOM_GIVE = 0.25f, FIRST_ZOOM_PULL = 0.3f;

    /// <summary>The zoom that is asked for, the one that shows, and the speed of the spring between them.</summary>
    public float zoom { get; private set; } = 1;
    public float zoomShow { get; private set; } = 1;
    public float zoomVel { get; private set; }
    public bool zoomAnim { get; private set; }

    /// <summary>The player has enlarged the device by more than the lesson does, beside which there is no room for all parts.</summary>
    public bool LooksClosely => zoom > FIRST_ZOOM_MAX + 0.02f;

    /// <summary>Enlarged so much that no bare mat is left beside it, on which a mouse could turn it.</summary>
    public bool FillsPicture => LooksClosely && level.Hints.TurningGrip(-Vector2.UnitX) == null;

    /// <summary>The device's scale, beside which the parts on the mat find their places. It may stay a little enlarged for the whole job.</summary>
    public float FullScale => baseScale * (LooksClosely ? 1 : MathF.Max(zoom, 1));

    /// <summary>What the wheel zooms towards: a point of what is on the stage, in its own frame.</summary>
    Vector3? zoomsTo;

    /// <summary>How far from the middle the enlarged thing stands for that.</summary>
    Vector3 stepped;

    public bool StandsAside => stepped != Vector3.Zero;

    /// <summary>The player has zoomed in this job with the wheel.</summary>
    public bool Zoomed { get; private set; }

    bool firstZoomDone;

    /// <summary>How far the wheel has turned since it last showed that the player is there.</summary>
    float wheeled;

    public bool FirstZoom => level.index == ZoomLessonAt && !firstZoomDone;

    /// <param name="soft">A quarter of what goes past either limit shows, until the fingers let go.</param>
    public void SetZoom(float z, bool soft)
    {
        if (!zoomAnim)
            zoomShow = zoom;
        if (soft && FirstZoom && z > FIRST_ZOOM_MAX)
            z = float.Lerp(FIRST_ZOOM_MAX, z, FIRST_ZOOM_GIVE);
        float within = Maths.Clamp(z, ZoomMin, ZoomMax);
        zoom = soft ? float.Lerp(within, z, 0.25f) : within;
        (zoomAnim, comesHome, zoomsTo) = (true, true, null);
    }

    /// <summary>A positive step zooms out.</summary>
    /// <param name="at">The cursor: what lies under it stays there.</param>
    public void Wheel(float dy, Vector2? at = null)
    {
        bool meant = NoteWheel(dy);
        if (level.Carrying.dragging != null)
            return;

        // Only fingers are braked: as many notches out must undo those in.
        firstZoomDone = true;
        float before = zoom;
        SetZoom(zoom * MathF.Exp(-0.0015f * dy), soft: false);
        Zoomed |= meant && zoom != before;
        if (at is { } cursor && level.Picking.FirstHit(cursor.X, cursor.Y, OnStagePart) is { } hit)
            zoomsTo = OnStage.PointToLocal(hit.Point);
    }

    bool OnStagePart(Part part) => level.RepairBench.benchPart is { } onBench ? part == onBench : part.inDevice;

    /// <summary>A hand that only rests on a touch pad turns the wheel a little to and fro, and may be waiting for a hint.</summary>
    /// <returns>Whether it has turned for more than that.</returns>
    bool NoteWheel(float dy)
    {
        const float Resting = 40;
        wheeled += dy;
        if (MathF.Abs(wheeled) < Resting)
            return false;
        wheeled = 0;
        // Whoever looks closer for a part that was named still needs its glow.
        if (level.Hints.answering)
            untouched = 0;
        else
            NoteTouch();
        return true;
    }

    /// <summary>Should the device be so large that this part lies past the picture's edge or under it, it steps back.</summary>
    public void StepBackFor(Part part)
    {
        if (LooksClosely && level.AtDevice && (part.inDevice || part.screw ? PastEdge(level.SeatCentre(part)) : level.Mat.Hides(part)))
            SetZoom(1, soft: false);
    }

    bool PastEdge(Vector3 place)
    {
        var at = world.Project(place);
        return at.X < Rim || at.X > world.w - Rim || at.Y < world.topInset + Rim || at.Y > world.h - Rim;
    }

    public void EndFirstZoom()
    {
        if (!FirstZoom)
            return;
        firstZoomDone = true;
        if (zoom is > FIRST_ZOOM_MAX and < FIRST_ZOOM_MAX + FIRST_ZOOM_PULL)
            SetZoom(FIRST_ZOOM_MAX, soft: false);
    }

    public void LessonStartZoom(float z)
    {
        (zoomAnim, zoomVel, stepped) = (false, 0, Vector3.Zero);
        zoom = zoomShow = Maths.Clamp(z, ZoomMin, ZoomMax);
        level.device.LocalScale = new Vector3(baseScale * zoom);
    }

    public void TickZoom(float dt)
    {
        if (!zoomAnim)
            return;
        // A longer step would make the spring swing up.
        dt = MathF.Min(dt, 1 / 30f);
        var (before, thing) = (zoomShow, OnStage);
        var point = thing.PointToWorld(zoomsTo ?? Vector3.Zero);
        zoomVel += dt * ((zoom - zoomShow) * 170 - zoomVel * 19);
        zoomShow += dt * zoomVel;
        if (MathF.Abs(zoom - zoomShow) < 0.0008f && MathF.Abs(zoomVel) < 0.01f)
            (zoomShow, zoomVel, zoomAnim) = (zoom, 0, false);

        if (level.RepairBench.benchPart != null)
            level.RepairBench.Bench().LocalScale = new Vector3(level.RepairBench.BenchFit(level.RepairBench.benchPart) * zoomShow);
        else
            level.device.LocalScale = new Vector3(baseScale * zoomShow);
        StepAside(before, point - thing.PointToWorld(zoomsTo ?? Vector3.Zero), level.ToCamera(point));
        if (zoomAnim || LooksClosely || !level.AtDevice || level.Carrying.dragging != null)
            return;
        ClearMat();
    }

    /// <summary>What grows keeps the point under the cursor there. What shrinks comes back the way it went, wherever the cursor is.</summary>
    void StepAside(float before, Vector3 drift, Vector3 sight)
    {
        if (zoomShow <= 1)
            stepped = Vector3.Zero;
        else if (zoomShow < before)
            stepped *= (zoomShow - 1) / (before - 1);
        else if (zoomsTo != null)
            stepped += Maths.ProjectOnPlane(drift, sight);
    }

    /// <summary>What follows, a layout or the showcase, shows the device at its own size.</summary>
    public void EndZoom()
    {
        zoom = 1;
        if (StandsAside)
            ComeHome();
    }

    public void ResetZoom()
    {
        zoom = zoomShow = 1;
        (zoomVel, stepped) = (0, Vector3.Zero);
        level.device.LocalScale = new Vector3(baseScale);
    }

    public float Zoom => zoom;
}
