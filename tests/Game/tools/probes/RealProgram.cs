using System.Diagnostics;
using Kill;

namespace GameTests;

/// <summary>The game as a process of its own, without a window.</summary>
static class RealProgram
{
    /// <returns>The exit code and all that it printed.</returns>
    public static (int ExitCode, string Said) Run(params string[] switches)
    {
        string[] arguments = [typeof(Startup).Assembly.Location, "-headless", .. switches];
        using var game = Process.Start(
            new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        var faults = game.StandardError.ReadToEndAsync();
        var said = game.StandardOutput.ReadToEndAsync();
        using (new HangGuard(game))
            game.WaitForExit();
        return (game.ExitCode, said.Result + faults.Result);
    }
}
