using Tarvik;

namespace Velmora;

static class Program
{
    static int Main()
    {
        App.CompileAhead();
        ServiceLayer.WarmUp();
        Startup.WarmUp();
        StartStep[] steps = Switches.Has("-viewer")
            ? [new("viewer", () => ViewerScene.Open())]
            : [.. Startup.Steps, new("scripted player", UnseenPlay.StartIfUnseen)];
        return App.Run(new Window("Velmora"), steps);
    }
}
