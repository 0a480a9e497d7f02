/*
 * Pictures a tool four times at low quality without a graphics card: lying and held, each first at
 * once and then after more frames. Look finds the tool on the screen, and Round cuts out the
 * square about it and enlarges it.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>A tool as a software driver shows it, laid down and in the hand, moving and at rest, enlarged.</summary>
sealed class ToolEdgesScene(string tool, int job) : Exhibit
{
    public ToolEdgesScene() : this("brush", 0) { }

    public override string Name => $"tool-edges-{tool}";
    public override IEnumerable<Exhibit> Variants => [new ToolEdgesScene(), new ToolEdgesScene("sponge", 2), new ToolEdgesScene("spray", 11)];

    protected override int StripColumns => 4;

    protected override void Show()
    {
        var level = CleanBench.Open(job, tool);
        // The switch is set before Apply, which puts the quality level into force.
        Quality.WithoutCard = true;
        Quality.Apply("low");
        level.Fetch();
        Look(frames: 1);
        Look(frames: 30);
        var hand = level.TakeTool();
        hand.Sweep(level.OnPart(0.2f, 0.05f), 12);
        Look(frames: 1);
        Look(frames: 30);

        void Look(int frames)
        {
            // Counting down before the test draws one frame fewer than asked: 1 draws none here
            // and 30 draws 29.
            while (--frames > 0)
                Display.Draw();
            AddToStrip(Round(level.world.ToScreen(level.Cleaning.Pose.ToolScreen()!.Value)));
        }
    }

    static Texture Round(Vector2 at)
    {
        const int Side = 170, Times = 3;
        var (whole, near) = (Rig.Picture(), new Texture(Side * Times, Side * Times));
        // The square is pushed back inside the picture near an edge: a tool at x 50 would start it
        // at -35, so it starts at 0. The picture must be at least 170 pixels each way, or Clamp
        // throws.
        int left = Math.Clamp((int)at.X - Side / 2, 0, whole.Width - Side), bottom = Math.Clamp((int)at.Y - Side / 2, 0, whole.Height - Side);
        for (int y = 0; y < near.Height; y++)
        {
            // Whole-number division turns each pixel into a 3 by 3 block, so edges stay as they
            // were drawn, without smoothing.
            for (int x = 0; x < near.Width; x++)
                near.SetPixel(x, y, whole.GetPixel(left + x / Times, bottom + y / Times));
        }
        return near;
    }
}
