namespace Server;

/// <summary>
/// Every host that the game can talk to, on this machine only: <c>dotnet run --project tests/Server -- FOLDER</c>, and then
/// <c>./play -settings FOLDER/settings.json</c>.
/// </summary>
static class Program
{
    static int Main(string[] arguments)
    {
        if (arguments is not [var folder])
        {
            Console.Error.WriteLine("Name a folder for the accounts and files.");
            return 1;
        }
        using var server = TestServer.Start(folder);
        // Without the slash at its end, as a path is written behind it.
        Console.WriteLine($"{server.Address.GetLeftPart(UriPartial.Authority)} (./play -settings {server.SettingsFile})");
        server.WaitForEnd();
        return 0;
    }
}
