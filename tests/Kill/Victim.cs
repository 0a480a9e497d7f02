using Tarvik;

namespace Kill;

/// <summary>Starts as the game does, says what it finds, then saves on three threads and says so each time, until it is killed.</summary>
static class Victim
{
    public const string Switch = "-victim";
    public const string Found = "found";
    public const string Saved = "saved";

    public static int Run(string folder)
    {
        // Any warning, such as one about a damaged file, reaches the killer as a line that it doesn't know.
        Log.Printed = LogLevel.Warning;
        Files.DataFolder = folder;
        if (!Files.ClaimDataFolder())
            throw new IOException("The last victim still holds the folder.");
        App.Start(new NoWindow(), [.. ServiceLayer.Earliest, .. ServiceLayer.BeforeScene, .. ServiceLayer.AfterScene]);
        App.Frame();

        foreach (var counter in Counter.All)
            Console.WriteLine($"{Found} {counter.Name} {counter.Read()}");

        foreach (var counter in Counter.All.Where(counter => counter.OnWorker))
            new Thread(() => CountOn(counter)) { IsBackground = true }.Start();
        new Thread(EndWithTheKiller) { IsBackground = true }.Start();
        CountOn([.. Counter.All.Where(counter => !counter.OnWorker)]);
        return 1;
    }

    static void CountOn(params Counter[] counters)
    {
        while (true)
        {
            foreach (var counter in counters)
            {
                int next = counter.Read() + 1;
                counter.Write(next);
                Console.WriteLine($"{Saved} {counter.Name} {next}");
            }
        }
    }

    static void EndWithTheKiller()
    {
        Console.In.ReadToEnd();
        Environment.Exit(1);
    }
}
