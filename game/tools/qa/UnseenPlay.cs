using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Where there is no display, nobody can play: the scripted player does the job on the bench, leaves a picture of each stage, and ends
/// the run, with an error when it couldn't finish.
/// </summary>
public static class UnseenPlay
{
    const string Folder = "out";

    /// <summary>A run that was given a time to end is somebody's own experiment.</summary>
    public static void StartIfUnseen()
    {
        if (App.Headless && !Switches.Has("-quitafter"))
            Routines.Start(Play(Folder));
    }

    public static IEnumerator Play(string folder)
    {
        var finished = false;
        try
        {
            if (BenchGame.Instance?.Level is not { } level)
            {
                Log.Warn("[player] there is no job on the bench");
                yield break;
            }
            var job = $"job {level.index + 1} {level.data.key}";
            var player = new ScriptedPlayer(level);
            var shot = new List<string>();
            var pictures = 0;
            player.Reached += Shoot;
            yield return player.Play();

            finished = player.Finished;
            if (finished)
            {
                var left = pictures > 0 ? $"{pictures} pictures in {Path.GetFullPath(folder)}" : "no pictures";
                Log.Info($"[player] {job} finished in {level.stats.seconds:0} s; {left}");
                yield break;
            }
            Shoot("stuck");
            Log.Warn($"[player] {job} not finished: {player.Failure}");

            void Shoot(string stage)
            {
                if (shot.Contains(stage))
                    return;
                shot.Add(stage);
                if (Display.SaveScreenshot(Path.Join(folder, $"job{level.index + 1}-{shot.Count:00}-{stage}.png")))
                    pictures++;
            }
        }
        finally
        {
            App.Quit(finished ? 0 : 1);
        }
    }
}
