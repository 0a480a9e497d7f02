namespace Velmora;

static class Program
{
    static int Main() => App.Run(new NoWindow(), Startup.Steps);
}
