using System.ComponentModel;
using System.Diagnostics;

namespace Workshop.Making;

/// <summary>Runs a modelling script, without a window.</summary>
public static class Blender
{
    public const int Threads = 2;

    static readonly TimeSpan Patience = TimeSpan.FromMinutes(15);

    /// <summary>The script writes NAME.glb, and for a device NAME.json, into the folder.</summary>
    public static void Run(Script script, string folder)
    {
        string[] arguments = ["-b", "--factory-startup", "--python-exit-code", "1", "-t", $"{Threads}", "-P", script.File, "--", folder];
        using var blender =
            Start(new ProcessStartInfo("blender", arguments) { RedirectStandardOutput = true, RedirectStandardError = true });
        Task<string> output = blender.StandardOutput.ReadToEndAsync(), errors = blender.StandardError.ReadToEndAsync();
        if (!blender.WaitForExit(Patience))
        {
            blender.Kill(entireProcessTree: true);
            throw new WorkshopException($"its script was still running after {Patience.TotalMinutes} minutes");
        }

        if (blender.ExitCode != 0)
            throw new WorkshopException($"its script failed:\n{output.Result}{errors.Result}");

        // Among all that the program prints, the script's own lines begin with its name.
        foreach (string line in output.Result.Split('\n').Where(line => line.StartsWith(script.Name + ":")))
            Console.WriteLine(line);
    }

    static Process Start(ProcessStartInfo start)
    {
        try
        {
            return Process.Start(start)!;
        }
        catch (Win32Exception)
        {
            throw new WorkshopException("Blender is not installed; workshop/make installs it");
        }
    }
}
