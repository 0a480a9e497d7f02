/*
 * Readies the process, then hands App.Run a window and an ordered list of start steps; what that
 * returns is the exit code.
 */
using System.Text;
using Tarvik;

namespace Velmora;

static class Program
{
    static int Main()
    {
        App.CompileAhead();
        // Windows would write what it prints, names of folders too, in the letters of one country.
        if (OperatingSystem.IsWindows())
            Console.OutputEncoding = Encoding.UTF8;
        Log.Printed = LogLevel.Warning;
        ProbeRun.PrepareIfAsked();
        FlowAutoplay.PrepareIfAsked();
        ServiceLayer.WarmUp();
        Startup.WarmUp();
        // With "-viewer" the list holds neither the story's steps nor the two players; otherwise
        // both players come after the story's steps.
        StartStep[] steps = Switches.Has("-viewer")
            ? [new("viewer", () => ViewerScene.Open())]
            : [.. Startup.WithStory, new("automatic player", FlowAutoplay.StartIfAsked), new("scripted player", UnseenPlay.StartIfUnseen)];
        return App.Run(new Window(Startup.Title, Path.Join(Resources.ContentFolder, "made", "icon.ico")), [new("console", Startup.QuietLogs), .. steps]);
    }
}
