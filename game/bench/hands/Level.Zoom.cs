namespace Velmora.Bench;

// Zooming by pinch and wheel.
public sealed partial class Level
{
    const float ZoomMin = 0.7f, ZoomMax = 2.4f;

    /// <summary>The share of a pinch past either limit that shows, until the fingers let go.</summary>
    const float RubberGive = 0.25f;

    /// <summary>The job whose lesson teaches zooming; its first zoom is braked, so that the device doesn't leave the screen.</summary>
    public const int ZoomLessonAt = 2;
    const float FIRST_ZOOM_MAX = 1.18f, FIRST_ZOOM_GIVE = 0.25f, FIRST_ZOOM_PULL = 0.3f;

    /// <summary>The zoom that is asked for, the one that shows, and the speed of the spring between them.</summary>
    public float zoom = 1, zoomShow = 1, zoomVel;
    public bool zoomAnim;

    public bool firstZoomDone;

    /// <summary>The milliseconds at which a first zoom by wheel counts as over.</summary>
    public float firstZoomWheelAt = -1;

    public bool FirstZoom => index == ZoomLessonAt && !firstZoomDone;

    public void SetZoom(float z, bool soft)
    {
        if (!zoomAnim)
            zoomShow = zoom;
        if (soft && FirstZoom && z > FIRST_ZOOM_MAX)
            z = float.Lerp(FIRST_ZOOM_MAX, z, FIRST_ZOOM_GIVE);
        float within = Maths.Clamp(z, ZoomMin, ZoomMax);
        zoom = soft ? float.Lerp(within, z, RubberGive) : within;
        zoomAnim = true;
    }

    /// <summary>A positive step zooms out.</summary>
    public void Wheel(float dy)
    {
        untouched = 0;
        Hints.NoteInput();
        if (dragging != null)
            return;

        float target = zoom * MathF.Exp(-0.0015f * dy);
        if (FirstZoom && target > zoom && zoom >= FIRST_ZOOM_MAX)
            target = float.Lerp(zoom, target, FIRST_ZOOM_GIVE);
        SetZoom(target, soft: false);
        if (FirstZoom)
            firstZoomWheelAt = Now + 700;
    }

    public void EndFirstZoom()
    {
        if (!FirstZoom)
            return;
        firstZoomDone = true;
        firstZoomWheelAt = -1;
        if (zoom is > FIRST_ZOOM_MAX and < FIRST_ZOOM_MAX + FIRST_ZOOM_PULL)
            SetZoom(FIRST_ZOOM_MAX, soft: false);
    }

    public void LessonZoom(float z) => SetZoom(z, soft: false);

    public void LessonStartZoom(float z)
    {
        (zoomAnim, zoomVel) = (false, 0);
        zoom = zoomShow = Maths.Clamp(z, ZoomMin, ZoomMax);
        device.LocalScale = new Vector3(baseScale * zoom);
    }

    void TickZoom(float dt)
    {
        if (!zoomAnim)
            return;
        // A longer step would make the spring swing up.
        dt = MathF.Min(dt, 1 / 30f);
        zoomVel += dt * ((zoom - zoomShow) * 170 - zoomVel * 19);
        zoomShow += dt * zoomVel;
        if (MathF.Abs(zoom - zoomShow) < 0.0008f && MathF.Abs(zoomVel) < 0.01f)
            (zoomShow, zoomVel, zoomAnim) = (zoom, 0, false);

        if (benchPart != null)
            Bench().LocalScale = new Vector3(BenchFit(benchPart) * zoomShow);
        else
            device.LocalScale = new Vector3(baseScale * zoomShow);
    }

    void TickFirstZoom()
    {
        if (firstZoomWheelAt > 0 && Now > firstZoomWheelAt)
            EndFirstZoom();
    }
}
