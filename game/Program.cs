using Tarvik;

namespace Velmora;

static class Program
{
    static int Main()
    {
        ServiceLayer.WarmUp();
        return App.Run(new Window("Velmora"), Switches.Has("-viewer") ? [new("viewer", () => ViewerScene.Open())] : Startup.Steps);
    }
}
