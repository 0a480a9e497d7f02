namespace Velmora.MiniGames;

/// <summary>The canvas's current path: flattened sub-paths, their points already in stage units.</summary>
public sealed class CanvasPath
{
    /// <summary>A path that is one simple shape says so, and gets a soft shadow.</summary>
    internal enum Shape { None, Circle, Box }

    readonly List<Vector2> _points = new(256);
    readonly List<(int Start, bool Closed)> _subs = new(16);

    /// <summary>Whether lines and curves go on from the last sub-path.</summary>
    bool _continues;

    /// <summary>The current point, in user coordinates.</summary>
    internal Vector2? Last;

    internal Shape Hint;

    // The simple shape, in user units.
    internal Vector2 HintCentre;
    internal Vector2 HintHalf;
    internal float HintRadius;

    /// <summary>The number of sub-paths.</summary>
    public int Count => _subs.Count;

    public ReadOnlySpan<Vector2> this[int sub] =>
        _points.AsSpan()[_subs[sub].Start..(sub + 1 < _subs.Count ? _subs[sub + 1].Start : _points.Count)];

    public bool IsClosed(int sub) => _subs[sub].Closed;

    internal void Clear()
    {
        _points.Clear();
        _subs.Clear();
        _continues = false;
        Last = null;
        Hint = Shape.None;
    }

    internal void Begin(Vector2 point)
    {
        _subs.Add((_points.Count, false));
        _points.Add(point);
        _continues = true;
    }

    internal void Add(Vector2 point)
    {
        if (!_continues)
        {
            Begin(point);
            return;
        }
        if (_subs[^1].Closed)
            Begin(_points[_subs[^1].Start]);
        if (!Geo.Same(point, _points[^1]))
            _points.Add(point);
    }

    /// <summary>Closes the sub-path being drawn and gives its first point, if there is one.</summary>
    internal Vector2? Close()
    {
        if (!_continues)
            return null;
        _subs[^1] = (_subs[^1].Start, true);
        return _points[_subs[^1].Start];
    }

    /// <summary>The next point starts a sub-path of its own.</summary>
    internal void LiftPen() => _continues = false;

    internal void SetHint(Shape shape, Vector2 centre, Vector2 half, float radius)
    {
        Hint = shape;
        HintCentre = centre;
        HintHalf = half;
        HintRadius = radius;
    }
}
