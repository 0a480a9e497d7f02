namespace Velmora.MiniGames;

public sealed partial class VCanvas
{
    readonly List<Vector2> _tri = new(4096);
    readonly List<Vector2> _clipScratch = new(64);

    /// <summary>Saved states share their clip regions, so each stays as it is until the frame ends.</summary>
    readonly List<List<Vector2>> _clips = [];
    int _clipsInUse;

    public void Fill() => FillPath(_s.Fill);

    /// <summary>Each sub-path is filled as a polygon of its own: one inside another cuts no hole.</summary>
    public void FillPath(Paint paint)
    {
        if (Path.Count == 0 || Unseen)
            return;
        DrawShadow();
        if (!ShadowOnly)
            Emit(TriangulatePath(), paint);
    }

    /// <summary>Leaves the current path as it is.</summary>
    public void FillRect(float x, float y, float w, float h)
    {
        var stash = StashPath();
        Rect(x, y, w, h);
        if (w != 0 && h != 0)
            Path.SetHint(CanvasPath.Shape.Box, new Vector2(x + w / 2, y + h / 2), Vector2.Abs(new Vector2(w, h)) / 2, 0);
        Fill();
        UnstashPath(stash);
    }

    public void Stroke()
    {
        float scale = _s.M.Scale;
        float width = _s.LineWidth * scale;
        if (Path.Count == 0 || width <= 0 || Unseen)
            return;
        _tri.Clear();
        for (int sub = 0; sub < Path.Count; sub++)
        {
            if (_s.Dash == null)
                Geo.StrokePolyline(Path[sub], Path.IsClosed(sub), width, _s.Cap, _s.Join, Tol, _tri);
            else
                Geo.StrokeDashed(Path[sub], Path.IsClosed(sub), _s.Dash, _s.DashOffset, scale, width, _s.Cap, _s.Join, Tol, _tri);
        }
        Emit(_tri.AsSpan(), _s.Stroke);
    }

    /// <summary>Narrows the clip to the first sub-path, which must be convex. Text, masks and soft shadows aren't clipped.</summary>
    public void Clip()
    {
        if (Path.Count == 0)
            return;
        if (_clipsInUse == _clips.Count)
            _clips.Add(new List<Vector2>(64));
        var region = _clips[_clipsInUse++];
        region.Clear();
        if (Geo.CopyClockwise(Path[0], _clipScratch))
        {
            if (_s.Clip == null)
                region.AddRange(_clipScratch.AsSpan());
            else
                Geo.ClipConvexInto(_clipScratch.AsSpan(), _s.Clip.AsSpan(), region);
        }
        // An edge of almost no length has no direction to trust, and would cut across the region.
        Geo.Dedupe(region);
        _s.Clip = region;
    }

    /// <summary>Fills the crescent that the same circle, moved down by dy, leaves free.</summary>
    public void FillCircleLessCircle(float cx, float cy, float r, float dy)
    {
        if (Unseen)
            return;
        var stash = StashPath();
        Circle(cx, cy + dy, r);
        EmitMask(TriangulatePath());
        Circle(cx, cy, r);
        Emit(TriangulatePath(), _s.Fill);
        UnstashPath(stash);
    }

    /// <summary>Fills the lip that the same rounded rectangle, moved down by dy, leaves free.</summary>
    public void FillRoundRectLessShifted(float x, float y, float w, float h, float r, float dy)
    {
        if (Unseen)
            return;
        var stash = StashPath();
        RoundRect(x, y + dy, w, h, r);
        EmitMask(TriangulatePath());
        RoundRect(x, y, w, h, r);
        Emit(TriangulatePath(), _s.Fill);
        UnstashPath(stash);
    }

    Span<Vector2> TriangulatePath()
    {
        _tri.Clear();
        for (int sub = 0; sub < Path.Count; sub++)
            Geo.Triangulate(Path[sub], _tri);
        return _tri.AsSpan();
    }

    void DrawShadow()
    {
        if (_s.ShadowColor.A <= 0.001f || (_s.ShadowBlur <= 0 && _s.ShadowX == 0 && _s.ShadowY == 0))
            return;
        var offset = new Vector2(_s.ShadowX, _s.ShadowY) / ShadowScale;
        if (Path.Hint != CanvasPath.Shape.None)
        {
            EmitSoftShadow(offset);
            return;
        }
        var corners = TriangulatePath();
        foreach (ref var corner in corners)
            corner += offset;
        Emit(corners, _s.ShadowColor);
    }

    /// <summary>One quad, on which the shader blurs a rounded box.</summary>
    void EmitSoftShadow(Vector2 offset)
    {
        float scale = _s.M.Scale;
        float sigma = MathF.Max(_s.ShadowBlur / ShadowScale / 2, 0.01f);
        var centre = _s.M.Apply(Path.HintCentre) + offset;
        var half = Path.HintHalf * scale;
        var reach = half + new Vector2(3 * sigma + 1);
        // The shadow of a tilted shape tilts with it; only its offset stays along the stage's axes.
        var along = scale > 0 ? Vector2.Normalize(new Vector2(_s.M.a, _s.M.b)) : Vector2.UnitX;

        int first = Vertices.Count;
        Span<Vector2> local = [-reach, new(reach.X, -reach.Y), reach, new(-reach.X, reach.Y)];
        Span<Vector2> corners = stackalloc Vector2[4];
        for (int i = 0; i < 4; i++)
            corners[i] = centre + Geo.Turn(local[i], along.X, along.Y);
        Vertices.AddPolygon(corners, Z);
        Vertices.Describe(first, Ink(_s.ShadowColor), new Vector4(half, Path.HintRadius * scale, sigma), default, Kind(VertexKind.Shadow));
        for (int i = 0; i < 4; i++)
            Vertices.U0[first + i] = new Vector4(local[i], 0, 0);
        Ops++;
    }
}
