/*
 * Runs the game as its own process on a virtual X screen and judges it from outside, by its exit
 * code and what it printed; the screen has to outlive the game.
 */
using System.Diagnostics;
using Kill;

namespace GameTests;

public class RealMouseTests
{
    const int Width = Screen.DefaultWidth, Height = Screen.DefaultHeight;

    [VirtualScreenFact]
    public void TheFirstJobIsPlayedInTheRealWindowWithTheRealCursor()
    {
        using var screen = VirtualScreen.Start("Xvfb", ["-displayfd", "1", "-screen", "0", $"{Width}x{Height}x24", "-noreset"]);
        string data = Directory.CreateTempSubdirectory("velmora-mouse-").FullName;
        try
        {
            string[] arguments = [typeof(Mouse.AimWatch).Assembly.Location, "-data", data, "-size", $"{Width}", $"{Height}"];
            // Xvfb writes its display number to standard output once it is ready, so ReadLine both
            // waits for it and names it: 5 becomes ":5".
            using var game = VirtualScreen.Start("dotnet", arguments, $":{screen.StandardOutput.ReadLine()}");
            using var guard = new HangGuard(game);
            // Read before waiting: a full pipe would block the game, and WaitForExit with it.
            string said = game.StandardOutput.ReadToEnd();
            game.WaitForExit();
            Assert.True(game.ExitCode == 0 && said.Contains("0 mistakes; finished"), said);
        }
        finally
        {
            // Asked kindly, it clears its socket away.
            Process.Start("sh", ["-c", $"kill {screen.Id}"]).WaitForExit();
            screen.WaitForExit();
            Directory.Delete(data, recursive: true);
        }
    }
}
