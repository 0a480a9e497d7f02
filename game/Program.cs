using Tarvik;

namespace Velmora;

static class Program
{
    static int Main()
    {
        App.CompileAhead();
        Log.Printed = LogLevel.Warning;
        ProbeRun.PrepareIfAsked();
        FlowAutoplay.PrepareIfAsked();
        ServiceLayer.WarmUp();
        Startup.WarmUp();
        StartStep[] steps = Switches.Has("-viewer")
            ? [new("viewer", () => ViewerScene.Open())]
            : [.. Startup.WithStory, new("automatic player", FlowAutoplay.StartIfAsked), new("scripted player", UnseenPlay.StartIfUnseen)];
        return App.Run(new Window("Velmora", Path.Join(Resources.ContentFolder, "made", "icon.ico")), [new("console", GameFlow.QuietLogs), .. steps]);
    }
}
