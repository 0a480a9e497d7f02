namespace Velmora;

static class Program
{
    static int Main() => 0;
}
