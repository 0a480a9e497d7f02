namespace Velmora.MiniGames;

public sealed partial class MiniSession
{
    const float Middle = GameW / 2;
    const float PanelRadius = 14;

    /// <summary>Thickens the shell's hand lettering to the weight of the interface's labels.</summary>
    const float HandStroke = 0.45f;

    public static readonly Colour Cream = Css.C("#f4ecdc");

    static readonly Gradient BarCopper = Gradient.Linear(40, 0, 350, 0).Stop(0, Board.Copper).Stop(1, Board.Glow);

    static readonly Gradient Shine =
        new Gradient().Stop(0, "rgba(255,255,255,0)").Stop(0.5f, Colour.White).Stop(1, "rgba(255,255,255,0)");

    (string Title, float Room, string Shown) _fittedTitle;

    /// <summary>The tutorial hand that the game asked for in the last frame, measured from the screen's top left.</summary>
    public (Pt Point, float Press, float Alpha)? HandStage { get; private set; }

    /// <summary>Runs one frame of a canvas into a target of <see cref="MiniGameView.MakeTarget"/>, with the vector shader.</summary>
    public static void Render(VCanvas ctx, Mesh mesh, Material material, RenderTarget target, Action<VCanvas> draw)
    {
        ctx.Reset();
        draw(ctx);
        ctx.Build(mesh);
        ctx.Submit(mesh, material, target);
    }

    /// <summary>Draws over nothing: what lies behind the board is the view's.</summary>
    public void Draw(VCanvas ctx)
    {
        ctx.Save();
        ctx.Translate(0, OffY);
        ctx.Save();
        ctx.Translate(OffX, 0);
        DrawGame(ctx);
        DrawInstruction(ctx);
        if (DemoRuns)
            DrawDemoBanner(ctx);
        if (_flashT > 0)
            DrawMessage(ctx);
        if (Won)
            DrawWin(ctx);
        ctx.Restore();

        DrawBar(ctx);
        DrawSkip(ctx);
        ctx.Restore();
    }

    /// <summary>From the middle of a line of hand lettering down to its baseline.</summary>
    static float BaselineDrop(FontSpec font) => 0.365f * MiniFonts.Em(font);

    static void Write(VCanvas ctx, string text, FontSpec font, string colour, float x, float y)
    {
        ctx.Font = font;
        ctx.FillStyle = Css.C(colour);
        ctx.TextAlign = TextAlign.Center;
        ctx.FillText(text, x, y);
    }

    static void Outline(VCanvas ctx, string colour, float width)
    {
        ctx.StrokeStyle = Css.C(colour);
        ctx.LineWidth = width;
        ctx.Stroke();
    }

    /// <summary>The font at the largest whole size, down to the smallest, at which the text fits.</summary>
    static FontSpec Shrunk(VCanvas ctx, string text, FontSpec font, float room, float smallest)
    {
        while (font.Size > smallest && ctx.Fonts.Measure(text, font) > room)
            font = font with { Size = font.Size - 1 };
        return font;
    }

    void DrawGame(VCanvas ctx)
    {
        MiniGame.TutHand = null;
        // Whatever alpha, clip or baseline the game leaves behind must not reach the shell.
        ctx.Save();
        Game.Draw(ctx, _t);
        ctx.Restore();
        (ctx.Gray, ctx.ShadowOnly) = (0, false);
        HandStage = MiniGame.TutHand is { } hand && !DemoRuns
            ? (new Pt(hand.Point.x + OffX, hand.Point.y + OffY), hand.Press, hand.Alpha)
            : null;
    }

    static void DrawDemoBanner(VCanvas ctx)
    {
        float top = Board.PANEL.y + 14;
        ctx.RoundRect(95, top, 200, 46, 23);
        ctx.FillPath(Css.C("rgba(15,13,11,0.86)"));
        Outline(ctx, "rgba(231,196,99,0.8)", 1.5f);
        Write(ctx, L.T("Mini/The_Right_Way", "The right way"), new(FontFace.SysUI, 800, 17), "#ffd36a", Middle, top + 21);
        Write(ctx, L.T("Mini/Tap_To_Skip", "Tap to skip"), new(FontFace.SysUI, 600, 12), "rgba(244,236,220,0.7)", Middle, top + 37);
    }

    void DrawWin(VCanvas ctx)
    {
        var panel = Game.WinPanel;
        ctx.RoundRect(panel.x, panel.y, panel.w, panel.h, PanelRadius);

        float sweep = (_shineT - 0.05f) / 0.55f;
        if (sweep is > 0 and < 1)
        {
            float x = panel.x - 0.6f * panel.h + 1.2f * (panel.w + panel.h) * sweep;
            ctx.GlobalAlpha = 0.6f * MathF.Sin(MathF.PI * sweep);
            ctx.FillPath(Shine.Along(x - 130, panel.y, x + 130, panel.y + 0.35f * panel.h));
            ctx.GlobalAlpha = 1;
        }

        float glow = MathF.Min(_winT / 0.1f, 1 - _winT / 0.9f);
        if (glow > 0 && !DemoRuns)
            ctx.FillPath(Css.Rgba(255, 220, 140, 0.22f * glow));
    }

    /// <summary>The title between the buttons that leave and restart, while there is something to play.</summary>
    void DrawBar(VCanvas ctx)
    {
        ctx.GlobalAlpha = MathF.Min(BarShown, 1 - 2 * _winT);
        float middle = SafeTop + 38;
        ctx.Font = new FontSpec(FontFace.Hand, 400, 19);
        ctx.FillStyle = Cream;
        ctx.TextAlign = TextAlign.Left;
        float side = BarAside + 14, left = side + (OnLeave == null ? 0 : 64);
        float room = StageW - side - left - (Game.NoRestart ? 0 : 60) - ExtraRight;
        ctx.FillText(FitTitle(ctx, _title(), room), left, middle + BaselineDrop(ctx.Font), HandStroke);

        RestartBox = Game.NoRestart ? NoBox : new Box(StageW - side - 52, SafeTop + 12, 52, 52);
        if (!Game.NoRestart)
            DrawButton(ctx, RestartBox, _reDown, PathRestart);
        LeaveBox = OnLeave == null ? NoBox : new Box(side, SafeTop + 12, 52, 52);
        if (OnLeave != null)
            DrawButton(ctx, LeaveBox, _leaveDown, PathBack);
        ctx.GlobalAlpha = 1;
    }

    string FitTitle(VCanvas ctx, string title, float room)
    {
        if (ctx.MeasureText(title) <= room)
            return title;
        if (_fittedTitle.Title != title || _fittedTitle.Room != room)
        {
            // Cut between whole letters, so that none loses its accent.
            int[] cuts = System.Globalization.StringInfo.ParseCombiningCharacters(title);
            int kept = cuts.Length - 1;
            while (kept > 1 && ctx.MeasureText(title[..cuts[kept]] + "…") > room)
                kept--;
            _fittedTitle = (title, room, (kept > 0 ? title[..cuts[kept]] : title) + "…");
        }
        return _fittedTitle.Shown;
    }

    static void DrawButton(VCanvas ctx, Box box, bool down, Action<VCanvas> icon)
    {
        ctx.Save();
        ctx.Translate(box.Centre.x, box.Centre.y);
        if (down)
            ctx.Scale(0.94f, 0.94f);
        ctx.Circle(0, 0, 26);
        ctx.FillPath(Cream.WithAlpha(down ? 0.18f : 0.08f));
        ctx.Circle(0, 0, 25.5f);
        Outline(ctx, "rgba(244,236,220,0.35)", 1);

        // The icon is drawn in a box of 24 units.
        ctx.Scale(7f / 6, 7f / 6);
        ctx.Translate(-12, -12);
        ctx.BeginPath();
        icon(ctx);
        ctx.LineCap = LineCap.Round;
        ctx.LineJoin = LineJoin.Round;
        ctx.StrokeStyle = Cream;
        ctx.LineWidth = 2.6f;
        ctx.Stroke();
        ctx.Restore();
    }

    static void PathRestart(VCanvas ctx)
    {
        ctx.Arc(12, 12, 7.5f, 0, 1.75f * MathF.PI);
        ctx.MoveTo(19.8f, 3.8f);
        ctx.LineTo(19.8f, 8.4f);
        ctx.LineTo(15.2f, 8.4f);
    }

    static void PathBack(VCanvas ctx)
    {
        ctx.MoveTo(14.5f, 5);
        ctx.LineTo(7.5f, 12);
        ctx.LineTo(14.5f, 19);
    }
}
