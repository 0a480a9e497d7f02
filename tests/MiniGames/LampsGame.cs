/*
 * A complete mini game in which a row of dark lamps is lit by tapping. Start sizes the array and
 * the grid, Down and Demo only ever set entries to true, and Tick, Progress and Draw read the same
 * array. Start must run before the rest, since it fits the grid that Lamp measures from.
 */
using Velmora.MiniGames;

namespace MiniGameTests;

/// <summary>The smallest game there can be, as a model for a new one: tap each dark lamp to light it.</summary>
public class LampsGame : MiniGame
{
    static readonly Gradient Lit = new Gradient().Stop(0, Board.GoldHi).Stop(1, Board.Glow);

    bool[] lit = [];
    Board.Grid grid;

    public override string Key => "lamps";
    public override string Title => L.Tr("Thắp đèn", "Light the lamps");
    public override string Hint => L.Tr("Chạm vào từng bóng đèn", "Tap every lamp");

    public Pt Lamp(int i) => new(grid.ox + (i + 0.5f) * grid.s, grid.oy + grid.s / 2);

    public override void Start(int job, int variant)
    {
        Won = false;
        // Tier 0 has 3 lamps, and each tier adds one.
        lit = new bool[3 + Tiers.TierOf(job)];
        grid = Board.FitGrid(lit.Length, 1, Board.Below(Board.PANEL), 30);
    }

    /// <summary>
    /// The win is worked out here and not in Down, so the last tap counts from the next tick.
    /// </summary>
    public override void Tick(float dt, float t) => Won = !lit.Contains(false);

    public override float Progress() => (float)lit.AsSpan().Count(true) / lit.Length;

    public override void Down(Pt p)
    {
        // A lamp takes touches within half a cell of its centre; -1 stands for a miss, because 0
        // is a real lamp.
        int lamp = Enumerable.Range(0, lit.Length).FirstOrDefault(i => Vector2.Distance(p, Lamp(i)) < grid.s / 2, -1);
        if (lamp < 0)
        {
            Flash(L.Tr("Đó không phải là đèn", "That is no lamp"), true);
            return;
        }
        lit[lamp] = true;
        MiniAudio.Play("beep");
    }

    public override float DemoStart() => 0.4f * lit.Length;

    /// <summary>
    /// Rounds down: with 5 lamps, k = 0.5 lights 2, and only k = 1 lights them all.
    /// </summary>
    public override void Demo(float k) => Array.Fill(lit, true, 0, (int)(k * lit.Length));

    public override void Draw(VCanvas ctx, float t)
    {
        Board.DrawPCB(ctx, Board.PANEL, "LAMPS");
        for (int i = 0; i < lit.Length; i++)
        {
            var (x, y) = Lamp(i);
            ctx.ShadowColor = lit[i] ? Board.Glow : Colour.Black;
            ctx.ShadowBlur = 18 * ctx.ShadowScale;
            ctx.Circle(x, y, 0.3f * grid.s);
            ctx.FillPath(lit[i] ? Lit.Between(x - 6, y - 6, 2, x, y, 0.3f * grid.s) : Css.C("#3b4740"));
        }
        if (!lit[0])
            ShowTutHand(Lamp(0).x, Lamp(0).y, MathF.Sin(4 * t), 1);
    }
}
