/*
 * Plays the pull cord through its lesson, three failures, a long run and a solved board, adding
 * pictures to the strip on the way. The failures tap once and wait for the Fail phase, while the
 * long run resumes one automatic player between pictures.
 */
using Velmora.MiniGames;
using Velmora.MiniGames.PullCord;

namespace Look;

/// <summary>The pull cord: its lesson, three failures, two stretches of a hard board, the port, the current and two devices at work.</summary>
sealed class PullCordScene : PuzzleScene<PullCordGame>
{
    public override string Name => "pullcord";

    protected override void Show()
    {
        Open(1, job: Tiers.TEACH);
        foreach (double seconds in (double[])[0, 0.8, 0.7, 0.7, 0.7, 0.9, 1])
            AddAfter(seconds);
        Tap(new(195, 600));
        AddAfter(1);
        Testing.Rig.Until(() => Game.State.Phase == Velmora.MiniGames.PullCord.Phase.Fail);
        AddAfter(0.1);
        AddAfter(1);
        Open(3, "vi");
        Tap(new(195, 600));
        Testing.Rig.Until(() => Game.State.Phase == Velmora.MiniGames.PullCord.Phase.Fail);
        AddAfter(0.1);
        Game.StartLevel(new() { N = 1, Len = 400, PortX = 180, Wire = 35 });
        Tap(new(195, 600));
        Testing.Rig.Until(() => Game.State.Phase == Velmora.MiniGames.PullCord.Phase.Fail);
        AddAfter(0.2);

        Open(8);
        var player = AutoPlayer.Play(View);
        // The targets are the first fan, the first live obstacle and the cord's full length. The
        // player never goes back, so they need to come in rising order.
        foreach (double s in (double[])[Game.Lvl.Obs.First(o => o.K == Ob.Kind.Fan).S, Game.Lvl.Obs.First(o => o.K == Ob.Kind.Live)
            .S, Game.Lvl.Len])
        {
            // Stops short of the target: for one at 500, once HeadS passes 370.
            PlayUntil(player, () => Game.State.HeadS > s - 130);
            AddToStrip();
        }
        PlayUntil(player, () => false);
        AddAfter(1.3);
        AddAfter(1.3);
        Open(1, "vi");
        Game.PlaySolution();
        AddAfter(2.6);
    }
}
