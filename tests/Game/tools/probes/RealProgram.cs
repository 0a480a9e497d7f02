using System.Diagnostics;
using System.Reflection;

namespace GameTests;

/// <summary>The game as a process of its own, without a window.</summary>
static class RealProgram
{
    /// <summary>Longer than any test may take; a program that hangs is ended.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(5);

    /// <returns>The exit code and all that it printed.</returns>
    public static (int ExitCode, string Said) Run(params string[] switches) => Run(typeof(Startup).Assembly, ["-headless", .. switches]);

    /// <summary>Another program that plays the game.</summary>
    public static (int ExitCode, string Said) Run(Assembly program, string[] arguments)
    {
        using var game = Process.Start(
            new ProcessStartInfo("dotnet", [program.Location, .. arguments]) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        var faults = game.StandardError.ReadToEndAsync();
        var said = game.StandardOutput.ReadToEndAsync();
        if (!game.WaitForExit(Patience))
            game.Kill(entireProcessTree: true);
        return (game.WaitForExit(Patience) ? game.ExitCode : -1, said.Result + faults.Result);
    }
}
