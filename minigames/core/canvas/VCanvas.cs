namespace Velmora.MiniGames;

/// <summary>
/// The vector canvas of the mini-games, in the manner of the HTML canvas: stage units, y downwards, angles in radians and
/// clockwise. A frame is <see cref="Reset"/>, drawing, <see cref="Build"/>; all of it becomes one mesh and one draw.
/// </summary>
public sealed partial class VCanvas(MiniFonts fonts) : IDisposable
{
    /// <summary>Everything that <see cref="Save"/> keeps. The path is no part of it.</summary>
    struct State()
    {
        public M2 M = M2.Identity;
        public Paint Fill = Colour.Black;
        public Paint Stroke = Colour.Black;
        public float LineWidth = 1;
        public LineCap Cap;
        public LineJoin Join;
        public float[]? Dash;
        public float DashOffset;
        public float Alpha = 1;
        public bool Lighter;
        public FontSpec Font = new(FontFace.Sans, 400, 10);
        public TextAlign Align;
        public TextBaseline Baseline;
        public Colour ShadowColor;
        public float ShadowBlur;
        public float ShadowX;
        public float ShadowY;
        public List<Vector2>? Clip;
        public bool ClipsText;
    }

    public readonly MiniFonts Fonts = fonts;
    public readonly RampAtlas Ramps = new();

    /// <summary>Screen pixels to a stage unit: curves are flattened to a quarter of a pixel.</summary>
    public float PixelScale = 2;

    /// <summary>Shadow blur and offsets are given in units of which this many make a stage unit.</summary>
    public float ShadowScale = 2;

    public float Width = 390;
    public float Height = 844;

    /// <summary>Above 0, colours turn to their grey times this: for a control that can't be used.</summary>
    public float Gray;

    /// <summary>While set, fills draw only their shadows.</summary>
    public bool ShadowOnly;

    /// <summary>Nobody will see this drawing: it places and measures things, and leaves no triangles.</summary>
    public bool Unseen;

    readonly Stack<State> _stack = new(16);
    State _s = new();

    public Paint FillStyle { get => _s.Fill; set => _s.Fill = value; }

    public Paint StrokeStyle { get => _s.Stroke; set => _s.Stroke = value; }

    public float LineWidth { get => _s.LineWidth; set => _s.LineWidth = value; }

    public LineCap LineCap { get => _s.Cap; set => _s.Cap = value; }

    public LineJoin LineJoin { get => _s.Join; set => _s.Join = value; }

    public float LineDashOffset { get => _s.DashOffset; set => _s.DashOffset = value; }

    public float GlobalAlpha { get => _s.Alpha; set => _s.Alpha = Math.Clamp(value, 0, 1); }

    /// <summary>Adds what is drawn to what lies beneath.</summary>
    public bool Lighter { get => _s.Lighter; set => _s.Lighter = value; }

    /// <summary>Lets the clip cut text too, for letters seen through a window.</summary>
    public bool ClipsText { get => _s.ClipsText; set => _s.ClipsText = value; }

    public FontSpec Font { get => _s.Font; set => _s.Font = value; }

    public TextAlign TextAlign { get => _s.Align; set => _s.Align = value; }

    public TextBaseline TextBaseline { get => _s.Baseline; set => _s.Baseline = value; }

    /// <summary>Only fills cast a shadow, and only a lone circle or (rounded) rectangle a soft one.</summary>
    public Colour ShadowColor { get => _s.ShadowColor; set => _s.ShadowColor = value; }

    public float ShadowBlur { get => _s.ShadowBlur; set => _s.ShadowBlur = value; }

    public float ShadowOffsetX { get => _s.ShadowX; set => _s.ShadowX = value; }

    public float ShadowOffsetY { get => _s.ShadowY; set => _s.ShadowY = value; }

    public M2 Transform => _s.M;

    /// <summary>How far a flattened curve may stray, in stage units.</summary>
    public float Tol => 0.25f / MathF.Max(PixelScale, 0.5f);

    /// <summary>Begins a frame: nothing drawn, and every setting at its start value.</summary>
    public void Reset()
    {
        Vertices.Clear();
        Ops = 0;
        _stack.Clear();
        _s = new State();
        _clipsInUse = 0;
        // The canvas is shared: a drawing that broke off half-way must not grey or hide the next.
        Gray = 0;
        ShadowOnly = false;
        Unseen = false;
        BeginPath();
        Ramps.BeginFrame();
        _pages.BeginFrame();
    }

    public void Save() => _stack.Push(_s);

    public void Restore()
    {
        if (_stack.Count > 0)
            _s = _stack.Pop();
    }

    /// <summary>Lengths drawn and left out by turns; null or empty for solid lines. The array is kept, not copied.</summary>
    public void SetLineDash(float[]? d) => _s.Dash = d is { Length: > 0 } ? d : null;

    public void SetTransform(float a, float b, float c, float d, float e, float f) => _s.M = new M2(a, b, c, d, e, f);

    public void Translate(float x, float y)
    {
        var origin = _s.M.Apply(x, y);
        _s.M = _s.M with { e = origin.X, f = origin.Y };
    }

    public void Scale(float x, float y)
    {
        var m = _s.M;
        _s.M = new M2(m.a * x, m.b * x, m.c * y, m.d * y, m.e, m.f);
    }

    public void Rotate(float angle)
    {
        var m = _s.M;
        (float sin, float cos) = MathF.SinCos(angle);
        _s.M = new M2(m.a * cos + m.c * sin, m.b * cos + m.d * sin, m.c * cos - m.a * sin, m.d * cos - m.b * sin, m.e, m.f);
    }

    /// <summary>The colour as <see cref="Gray"/> leaves it.</summary>
    public Colour Filter(Colour colour) => Greyed(colour, Gray);

    public void Dispose() => Ramps.Dispose();

    internal static Colour Greyed(Colour colour, float gray)
    {
        if (gray <= 0)
            return colour;
        float light = (0.2126f * colour.R + 0.7152f * colour.G + 0.0722f * colour.B) * gray;
        return new Colour(light, light, light, colour.A);
    }
}
