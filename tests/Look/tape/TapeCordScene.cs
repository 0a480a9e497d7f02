using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.Tape;

namespace Look;

/// <summary>The cable look, which is switched off in play: three cores, four cores, and the lamp after a win.</summary>
sealed class TapeCordScene : TapeExhibit
{
    protected override void Show()
    {
        foreach ((int board, bool won) in new[] { (60, false), (114, false), (5, true) })
        {
            var tape = new TapeGame();
            tape.StartBoard(board, teach: false);
            tape.Won = won;
            MiniGameView.Show(new BareCord(tape), 1, 1, () => tape.Title, null);
            Rig.Seconds(0.8);
            AddToStrip();
        }
    }

    sealed class BareCord(TapeGame tape) : MiniGameTests.LampsGame
    {
        public override string Hint => tape.Hint;

        public override void Tick(float dt, float t) => tape.Tick(dt, t);

        public override void Draw(VCanvas ctx, float t)
        {
            Board.DrawPCB(ctx, TapeGame.B, null);
            tape.DrawCord(ctx, t);
        }
    }
}
