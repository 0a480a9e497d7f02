using System.Diagnostics;
using Xunit;

namespace Testing;

/// <summary>Programs in real windows, on a screen that nobody sees.</summary>
static class VirtualScreen
{
    /// <param name="display">The screen's name, such as ":5".</param>
    public static Process Start(string program, string[] arguments, string? display = null)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true };
        start.Environment["DISPLAY"] = display;
        start.Environment["SDL_VIDEO_DRIVER"] = "x11";
        return Process.Start(start)!;
    }
}

sealed class VirtualScreenFactAttribute : FactAttribute
{
    public VirtualScreenFactAttribute() => Skip = OperatingSystem.IsLinux() ? null : "Only Linux has the virtual screen.";
}
