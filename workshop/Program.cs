/*
 * Turns the words of the command line into one workshop job and its result into an exit code. Main
 * starts the game's App without a window, lets Run pick the job by the shape of the arguments, and
 * stops the App however the job ends. A WorkshopException carries a message for the user, so it is
 * printed without a stack trace and gives exit code 1. Names that match no special word are
 * scripts, which are made, checked and then given finale plans.
 */
namespace Workshop;

static class Program
{
    const string Usage = """
        workshop/make NAME...          models these and writes their files into content/made
        workshop/make all              everything
        workshop/make stale            only what is older than its sources, the shared lists and the finale plans
        workshop/make check [NAME...]  checks made devices, without modelling
        workshop/make finales [KEY...] plans the exploded views anew, without modelling
        workshop/make KEY-boards       makes a puzzle's table of boards anew (tape-boards takes a few minutes)
        workshop/make icon             draws the program's icon
        workshop/make webgames         packs the web games that ship with the program
        workshop/make pack RECIPE N FOLDER KEYFILE
                                       packs a recipe as level N into a folder for a server, and signs it
        workshop/make webpack GAME FALLBACK FOLDER KEYFILE
                                       the same for a web game, from the folder of its page; FALLBACK is the puzzle that can stand in
        """;

    static int Main(string[] arguments)
    {
        Log.Printed = LogLevel.Warning;
        // Set before App.Start, so that the game's data goes to the scratch folder from the
        // beginning.
        Switches.Set("-data", Path.Join(Folders.Shipped.Scratch, "data"));
        App.Start(new NoWindow());
        try
        {
            return Run(new Maker(Folders.Shipped), arguments) ? 0 : 1;
        }
        catch (WorkshopException fault)
        {
            Console.Error.WriteLine(fault.Message);
            return 1;
        }
        finally
        {
            App.Stop();
        }
    }

    /// <summary>
    /// False means that the job ran but something is unsound or was not made; wrong usage is thrown
    /// instead.
    /// </summary>
    static bool Run(Maker maker, string[] arguments)
    {
        switch (arguments)
        {
            case []:
                throw new WorkshopException(Usage);

            // For workshop/make, which installs the modelling program only when something is to be modelled.
            case ["due", .. var words]:
                // Prints only the names of scripts to be modelled. For jobs without modelling,
                // such as "due check" or "due tape-boards", it prints nothing, so the caller has
                // no reason to install the program.
                if (words is not ["check" or "finales" or "pack" or "webpack" or "webgames" or "icon", ..] && words.All(word => BoardTables.KeyIn(word) == null))
                    maker.Choose(words).FindAll(script => script.IsModelled).ForEach(script => Console.WriteLine(script.Name));
                return true;

            case ["check", .. var names]:
                return Check(maker.Choose(names is [] ? ["all"] : names));

            case ["finales", .. var keys]:
                // Null stands for no choice of keys, and again makes plans that already exist
                // anew.
                FinaleBaker.Bake(Folders.Shipped, keys is [] ? null : keys, again: true);
                return true;

            case ["icon"]:
                ProgramIcon.Make(Path.Join(Folders.Shipped.Made, "icon.ico"));
                return true;

            case ["webgames"]:
                CarriedGames.Write(Path.Join(Resources.ContentFolder, "webgames"), Path.Join(Resources.ContentFolder, "made", "WebGames"));
                return true;

            case ["pack", var recipe, var number, var folder, var keyFile]:
                Pack(recipe, number, folder, keyFile);
                return true;

            case ["webpack", var source, var fallback, var folder, var keyFile]:
                PackGame(source, fallback, folder, keyFile);
                return true;

            // Comes after the fixed words and before the default, so a single word is taken for a
            // script only when it names no table of boards.
            case [var word] when BoardTables.KeyIn(word) is { } puzzle:
                BoardTables.Make(puzzle);
                return true;

            default:
                var scripts = maker.Choose(arguments);
                var made = maker.Make(scripts);
                bool sound = Check(made);
                // A stale run looks at the finale plans even when no script was made, as a plan
                // can be out of date by itself. Other runs plan anew just what they made, and only
                // if a device is among it.
                if (arguments.Contains("stale"))
                    FinaleBaker.Bake(Folders.Shipped, null, again: false);
                else if (made.Exists(script => script.IsDevice))
                    FinaleBaker.Bake(Folders.Shipped, made.ConvertAll(script => script.Name), again: true);
                // Make returns only the scripts that succeeded, so 3 made out of 4 chosen gives
                // exit code 1 even if those 3 pass the check.
                return sound && made.Count == scripts.Count;
        }
    }

    static void Pack(string recipe, string number, string folder, string keyFile)
    {
        // Refuses "x", "0" and a missing recipe before the key file is opened or the folder
        // touched.
        if (!int.TryParse(number, out int n) || n < 1 || !File.Exists(recipe))
            throw new WorkshopException(Usage);
        using var key = SigningKey.Open(keyFile);
        string text = File.ReadAllText(recipe);
        new PackShelf(folder, key).AddLevel(n, LevelTxt.Encode(text));
        Console.WriteLine($"Level {n} is in {folder}. A game trusts it whose settings have this modulus: {key.Modulus}");
        // Only a warning: the pack is already written and signed, and the command still succeeds.
        if (Recipe.Parse(text) is { } packed && RecipeMeshes.Files(packed).Count > 0)
            Console.Error.WriteLine("Its .glb files don't go along: a game that lacks them shows the device's own model, or boxes.");
    }

    static void PackGame(string source, string fallback, string folder, string keyFile)
    {
        // The trailing separator is cut first, because GetFileName gives an empty name for
        // "games/marbles/" but "marbles" without it.
        string name = Path.GetFileName(Path.TrimEndingDirectorySeparator(source));
        if (!File.Exists(Path.Join(source, Velmora.MiniGames.WebPack.Page)) || !Velmora.MiniGames.WebPack.PlainName(name))
            throw new WorkshopException(Usage);
        using var key = SigningKey.Open(keyFile);
        new PackShelf(folder, key).AddGame(name, (name, name), fallback, CarriedGames.PuzzlesOf(source), CarriedGames.PageOf(source));
        Console.WriteLine($"The web game {name} is in {folder}. A game trusts it whose settings have this modulus: {key.Modulus}");
    }

    /// <summary>
    /// Goes on after a faulty device so that one run lists the faults of them all. Scripts that are
    /// no devices are skipped, and a list without devices counts as sound.
    /// </summary>
    static bool Check(List<Script> scripts)
    {
        bool sound = true;
        foreach (var script in scripts.Where(script => script.IsDevice))
        {
            var faults = DeviceCheck.FaultsOf(script.Name);
            Console.WriteLine(faults.Count == 0 ? $"{script.Name}: passes the check" : $"{script.Name}: {faults.Count} to mend");
            faults.ForEach(fault => Console.WriteLine("  - " + fault));
            sound &= faults.Count == 0;
        }
        return sound;
    }
}
