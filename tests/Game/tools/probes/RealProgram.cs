using System.Diagnostics;
using System.Reflection;
using Kill;

namespace GameTests;

/// <summary>The game as a process of its own, without a window.</summary>
static class RealProgram
{
    /// <returns>The exit code and all that it printed.</returns>
    public static (int ExitCode, string Said) Run(params string[] switches) => Run(typeof(Startup).Assembly, ["-headless", .. switches]);

    /// <summary>Another program that plays the game.</summary>
    public static (int ExitCode, string Said) Run(Assembly program, string[] arguments)
    {
        using var game = Process.Start(
            new ProcessStartInfo("dotnet", [program.Location, .. arguments]) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        var faults = game.StandardError.ReadToEndAsync();
        var said = game.StandardOutput.ReadToEndAsync();
        using (new HangGuard(game))
            game.WaitForExit();
        return (game.ExitCode, said.Result + faults.Result);
    }
}
