using Velmora.MiniGames.CurrentMaze;

namespace Look;

/// <summary>The current maze: its lesson, a swipe into nothing, a spark under way, the CPU's refusal, the capacitor, and wins.</summary>
sealed class CurrentMazeScene : PuzzleScene<CurrentMazeGame>
{
    public override string Name => "currentmaze";

    protected override void Show()
    {
        Open(1);
        AddAfter(0.3);
        Open(3, "vi");
        Drag(new(195, 400), new(195, 460));
        AddAfter(0.3);
        Open(6);
        Play(6);
        AddAfter(0.08);
        Play();
        AddAfter(0.6);

        foreach (string language in Languages)
        {
            Open(9, language);
            foreach (int d in Maze.Solve(Game.CurrentLevel, -1, charged: true)!.Dirs)
            {
                Game.DoMove(d);
                Game.Settle();
            }
            AddAfter(0.6);
            while (!Game.Charged || (language == "vi" && !Game.Won))
            {
                Play(1);
                Game.Settle();
            }
            AddAfter(0.7);
        }
    }
}
