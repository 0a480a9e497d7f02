namespace Look;

static class Program
{
    static int Main() => 0;
}
