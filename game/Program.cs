namespace Velmora;

static class Program
{
    static int Main() => App.Run(new Window("Velmora"), Switches.Has("-viewer") ? [new("viewer", () => ViewerScene.Open())] : Startup.Steps);
}
