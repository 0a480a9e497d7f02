using GameTests;
using Testing;

namespace Look;

/// <summary>The brush and the sponge as a software driver shows them, laid down and in the hand, as they come to rest, enlarged.</summary>
sealed class ToolEdgesScene : Exhibit
{
    protected override int StripColumns => 4;

    protected override void Show()
    {
        foreach (var (tool, job) in (ReadOnlySpan<(string, int)>)[("brush", 0), ("sponge", 2)])
        {
            var level = CleanBench.Open(job, tool);
            Quality.WithoutCard = true;
            Quality.Apply("low");
            level.Fetch();
            Look(frames: 1);
            Look(frames: 30);
            var hand = level.TakeTool();
            hand.Sweep(level.OnPart(0.2f, 0.05f), 12);
            Look(frames: 1);
            Look(frames: 30);
            hand.LetGo();

            void Look(int frames)
            {
                while (--frames > 0)
                    Display.Draw();
                AddToStrip(Round(level.world.ToScreen(level.Cleaning.Pose.ToolScreen()!.Value)));
            }
        }
    }

    static Texture Round(Vector2 at)
    {
        const int Side = 170, Times = 3;
        var (whole, near) = (Rig.Picture(), new Texture(Side * Times, Side * Times));
        int left = Math.Clamp((int)at.X - Side / 2, 0, whole.Width - Side), bottom = Math.Clamp((int)at.Y - Side / 2, 0, whole.Height - Side);
        for (int y = 0; y < near.Height; y++)
        {
            for (int x = 0; x < near.Width; x++)
                near.SetPixel(x, y, whole.GetPixel(left + x / Times, bottom + y / Times));
        }
        return near;
    }
}
