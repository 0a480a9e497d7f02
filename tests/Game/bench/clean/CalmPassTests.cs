namespace GameTests;

/// <summary>A mouse that goes over a whole part, row by row, as a person does who has begun beside it.</summary>
public class CalmPassTests
{
    const int Rows = 12;
    const float Seconds = 6, MouseReports = 0.02f;

    /// <summary>However slow the pictures are, and also where the part has walls.</summary>
    [Theory]
    [InlineData(1, "cover", 1 / 60f)]
    [InlineData(7, "door", 0.13f)]
    [InlineData(9, "tray", 0.13f)]
    [InlineData(16, "bowl", 0.13f)]
    public void TwoOfThemCleanAPart(int job, string id, float frame) => Rig.Run(() =>
    {
        var level = CleanBench.Open(job - 1);
        var part = level.Fetch(id);
        Clock.FixedStep = frame;
        for (int pass = 0; pass < 2; pass++)
        {
            GoOver(level, level.StageRectOf(Level.WorldBounds(part)));
            Rig.Seconds(1);
        }
        Assert.False(level.Cleaning.On, $"{Cleaning.ShownLeft(level.Cleaning.dirts[part]):0.00} left");
    });

    static void GoOver(Level level, Rect area)
    {
        var hand = new Fingertip(mouse: true);
        hand.Press(level.world.ToScreen(area.Min)).MoveNext();
        for (float time = 0, frameEnds = 0; time < Seconds && level.Cleaning.On;)
        {
            Rig.Frames();
            for (frameEnds += Clock.UnscaledDelta; time < frameEnds; time += MouseReports)
            {
                float rows = MathF.Min(time / Seconds, 1) * Rows, along = MathF.Abs(rows - 2 * MathF.Round(rows / 2));
                hand.MoveTo(level.world.ToScreen(area.Min + area.Size * new Vector2(along, rows / Rows)));
            }
        }
        hand.LetGo();
        Rig.Frames();
    }
}
