namespace Velmora.MiniGames;

/// <summary>How the stage lies on a screen: 844 units high and at least 400 wide, with a margin above and below on a tall one.</summary>
public readonly struct StageFit
{
    const float NarrowestStage = 400;
    const int FewestPixels = 16;

    // The picture's size in pixels.
    public readonly int Width;
    public readonly int Height;

    /// <summary>Pixels to a stage unit.</summary>
    public readonly float Scale;

    public StageFit(int screenWidth, int screenHeight)
    {
        Width = Math.Max(screenWidth, FewestPixels);
        Height = Math.Max(screenHeight, FewestPixels);
        Scale = MathF.Min(Height / MiniSession.STAGE_H, Width / NarrowestStage);
    }

    public static StageFit OfScreen => new(Screen.Width, Screen.Height);

    public float StageW => MathF.Round(Width / Scale);

    public float OffY => MathF.Max(0, (Height / Scale - MiniSession.STAGE_H) / 2);

    /// <summary>From screen pixels, y up, to the stage.</summary>
    public Pt ToStage(Vector2 screen) => new(screen.X / Scale, (Height - screen.Y) / Scale - OffY);

    public Vector2 ToScreen(Pt stage) => new(stage.x * Scale, Height - (stage.y + OffY) * Scale);

    public void Apply(MiniSession session, VCanvas ctx, Rect safeArea)
    {
        session.StageW = StageW;
        session.OffY = OffY;
        session.SafeTop = MathF.Max(0, (Height - safeArea.YMax) / Scale - OffY);
        session.SafeBottom = MathF.Max(0, safeArea.Y / Scale - OffY);
        ctx.Width = StageW;
        ctx.Height = Height / Scale;
        ctx.PixelScale = Scale;
        ctx.ShadowScale = MathF.Min(Scale, 2.5f);
    }
}
