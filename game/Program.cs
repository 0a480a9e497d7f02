namespace Velmora;

static class Program
{
    static int Main() => App.Run(new Window("Velmora"), Startup.Steps);
}
