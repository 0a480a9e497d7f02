using Look;

namespace Velmora.MiniGames.Pictures;

sealed class TestBoardScene : Exhibit
{
    public override string Name => "minigame-test-board";

    protected override void Show() => MiniGameTestBoard.Open();
}
