/*
 * Shows the mini-game test board by itself, without preparing anything.
 */
using Velmora.MiniGames;

namespace Look;

sealed class TestBoardScene : Exhibit
{
    public override string Name => "minigame-test-board";

    protected override void Show() => MiniGameTestBoard.Open();
}
