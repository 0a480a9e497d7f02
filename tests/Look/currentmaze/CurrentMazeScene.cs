using Velmora.MiniGames.CurrentMaze;

namespace Look;

/// <summary>The current maze: its lesson, a start, a swipe into nothing, a spark under way, the chip's refusal, the charge, a win.</summary>
sealed class CurrentMazeScene : PuzzleScene<CurrentMazeGame>
{
    public override string Name => "currentmaze";

    protected override void Show()
    {
        foreach (string language in Languages)
        {
            Open(1, language);
            AddAfter(0.3);
            Open(3, language);
            AddToStrip();
            Drag(new(195, 400), new(195, 460));
            AddAfter(0.3);
            Open(6, language);
            Play(6);
            AddAfter(0.08);

            Open(9, language);
            AddToStrip();
            foreach (int d in Maze.Solve(Game.CurrentLevel, -1, charged: true)!.Dirs)
            {
                Game.DoMove(d);
                Game.Settle();
            }
            AddAfter(0.6);
            while (!Game.Charged)
            {
                Play(1);
                Game.Settle();
            }
            AddAfter(0.7);
            Game.PlaySolution();
            AddAfter(0.7);
            SaveStrip(language);
        }
    }
}
