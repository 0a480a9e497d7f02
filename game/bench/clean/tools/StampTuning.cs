namespace Velmora.Bench;

/// <summary>The strengths and shapes of the stamps. Each has a switch, for trying others.</summary>
public static class StampTuning
{
    /// <summary>0 or less is a blade that takes everything in one pass.</summary>
    public static float SCRAPER_K { get; private set; }

    /// <summary>How many blade sizes a stamp may stretch on a slanted surface.</summary>
    public static float BLADE_STRETCH { get; private set; }

    public static float ScraperSizeNew { get; private set; }
    public static float BRUSH_K { get; private set; }
    public static float BRUSH_SOFT { get; private set; }
    public static float BRUSH_STREAK { get; private set; }
    public static float BRUSH_SHARE { get; private set; }

    /// <summary>The vacuum and the spray gun go by it too.</summary>
    public static float SPONGE_K { get; private set; }

    public static float SPONGE_SOFT { get; private set; }
    public static float SPONGE_PAD { get; private set; }
    public static bool BladeLog { get; private set; }

    /// <summary>The spray gun lays one oval instead of droplets.</summary>
    public static bool SprayOval { get; set; }

    public static float SCRAPER_SIZE => Dirt.OldScraper ? ToolKind.Scraper.Size : ScraperSizeNew;

    static StampTuning()
    {
        ReadSwitches();
        App.Starting += ReadSwitches;
    }

    static void ReadSwitches()
    {
        SCRAPER_K = Level.ArgF("-scraperk", 0);
        BLADE_STRETCH = Level.ArgF("-bladestretch", 1.5f);
        ScraperSizeNew = Level.ArgF("-scrapersize", ToolKind.Scraper.Size);
        BRUSH_K = Level.ArgF("-brushk", 3);
        BRUSH_SOFT = Level.ArgF("-brushsoft", 0.4f);
        BRUSH_STREAK = Level.ArgF("-brushstreak", 0.15f);
        BRUSH_SHARE = Level.ArgF("-brushshare", 0.5f);
        SPONGE_K = Level.ArgF("-spongek", 0.5f);
        SPONGE_SOFT = Level.ArgF("-spongesoft", 0.9f);
        SPONGE_PAD = Level.ArgF("-spongepad", 1);
        BladeLog = Switches.Has("-bladelog");
        SprayOval = false;
    }
}
