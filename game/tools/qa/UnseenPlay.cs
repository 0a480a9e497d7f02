using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Where there is no display, nobody can play: the scripted player does the next job from the counter to the bill, leaves a picture
/// of each stage, and ends the run, with an error when it couldn't finish.
/// </summary>
public static class UnseenPlay
{
    const string Folder = "out";

    /// <summary>A run that asks for a player, a probe or a time to end is somebody's own experiment.</summary>
    public static void StartIfUnseen()
    {
        if (App.Headless && !AutomaticRuns.Asked)
            Routines.Start(Play(Folder));
    }

    public static IEnumerator Play(string folder)
    {
        bool finished = false;
        try
        {
            if (GameFlow.Instance is not { NoJobsUp: false, Level: { } first } flow)
            {
                finished = GameFlow.Instance is { NoJobsUp: true } && Save.Data.job >= GameFlow.JobCount;
                Log.Warn("[player] there is no job on the bench" + (finished ? ": all are done (-fresh starts over)" : ""));
                yield break;
            }
            string job = $"job {first.index + 1} {first.data.key}";
            var shot = new List<string>();
            int pictures = 0;
            var keeper = new ScriptedShopkeeper(flow);
            keeper.Reached += Shoot;
            yield return keeper.ToTheBench();

            // An opening that went wrong has built the job anew.
            var level = flow.Level ?? first;
            var player = new ScriptedPlayer(level);
            player.Reached += Shoot;
            if (keeper.Failure == null)
                yield return player.Play();
            if (player.Finished)
                yield return keeper.ThroughTheBill();

            finished = player.Finished && keeper.Failure == null;
            if (finished)
            {
                string left = pictures > 0 ? $"{pictures} pictures in {Path.GetFullPath(folder)}" : "no pictures";
                Log.Info($"[player] {job} finished in {level.stats.seconds:0} s; {left}");
                yield break;
            }
            Shoot("stuck");
            Log.Warn($"[player] {job} not finished: {player.Failure ?? keeper.Failure}");

            void Shoot(string stage)
            {
                if (shot.Contains(stage))
                    return;
                shot.Add(stage);
                if (Display.SaveScreenshot(Path.Join(folder, $"job{first.index + 1}-{shot.Count:00}-{stage}.png")))
                    pictures++;
            }
        }
        finally
        {
            App.Quit(finished ? 0 : 1);
        }
    }
}
