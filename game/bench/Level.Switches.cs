/*
 * Fills static tuning values and flags from the command line, and supplies the time through a
 * replaceable delegate. The static constructor reads the switches and hooks two app events: each
 * start reads them again, and each stop resets other static state of the class. Jobs share these
 * fields, so a change reaches every level at once.
 */
namespace Velmora.Bench;

using Velmora.MiniGames;
// The bench's command-line switches, read once a run, and its clock. Those named "old" keep an earlier behaviour for comparison.
public sealed partial class Level
{
    // Tuning of the cleaning tools.
    public static float SCRAPER_K, BLADE_STRETCH, ScraperSizeNew;
    public static float BRUSH_K, BRUSH_SOFT, BRUSH_STREAK, BRUSH_SHARE, BRUSH_TURN;
    public static float SPONGE_K, SPONGE_SOFT, SPONGE_PAD;

    /// <summary>Wiping touches a second of a moving cleaning tool.</summary>
    public static float TOUCH_RATE;

    public static bool LiftClean, OldMeter, OldEntryBox, OldCleanFeel, BladeLog, RefinishAuto;
    public static bool NewMatOrder, LayoutMat, LayFill, TidyMat, OldFall;
    public static bool NoTurn2, OldFlip, OldContact, OldTutRub;
    public static bool OldPaintFace, OldStyleFrame, FinaleDebug, ScreenDebug;
    public static bool WatchdogOff;

    /// <summary>Milliseconds by which holds and touches are timed; probes may put their own in its place.</summary>
    public static Func<float> Clock = RealClock;

    /// <summary>
    /// Goes through the delegate on every read, so a clock that a probe puts in counts from the
    /// next call.
    /// </summary>
    public static float Now => Clock();

    static Level()
    {
        // The type may first be touched after Starting was raised, so the fields are filled here
        // too. Reading twice does no harm, as each is simply assigned anew.
        ReadSwitches();
        App.Starting += ReadSwitches;
        App.Stopped += ForgetRun;
    }

    static float RealClock() => Speed.Ms;

    public static float ArgF(string name, float or) => Switches.Float(name, or);

    static void ReadSwitches()
    {
        SCRAPER_K = ArgF("-scraperk", 0);
        BLADE_STRETCH = ArgF("-bladestretch", 1.5f);
        ScraperSizeNew = ArgF("-scrapersize", 0.6f);
        BRUSH_K = ArgF("-brushk", 3);
        BRUSH_SOFT = ArgF("-brushsoft", 0.4f);
        BRUSH_STREAK = ArgF("-brushstreak", 0.15f);
        BRUSH_SHARE = ArgF("-brushshare", 0.5f);
        BRUSH_TURN = ArgF("-brushturn", 18);
        SPONGE_K = ArgF("-spongek", 0.5f);
        SPONGE_SOFT = ArgF("-spongesoft", 0.9f);
        SPONGE_PAD = ArgF("-spongepad", 1);
        TOUCH_RATE = ArgF("-touchrate", 30);

        LiftClean = Switches.Has("-liftclean");
        OldMeter = Switches.Has("-oldmeter");
        OldEntryBox = Switches.Has("-oldentrybox");
        OldCleanFeel = Switches.Has("-oldclean");
        BladeLog = Switches.Has("-bladelog");
        RefinishAuto = Switches.Has("-refinishauto");
        NewMatOrder = Switches.Has("-newmat");
        // Inverted, as are the next two: true unless the switch is given.
        LayoutMat = !Switches.Has("-oldlayout");
        LayFill = !Switches.Has("-oldfill");
        TidyMat = !Switches.Has("-oldmat");
        // Makes CarryDown last 0.7 s instead of 0.9 and leave out the wobble.
        OldFall = Switches.Has("-oldfall");
        NoTurn2 = Switches.Has("-noturn2");
        OldFlip = Switches.Has("-oldflip");
        OldContact = Switches.Has("-oldcontact");
        OldTutRub = Switches.Has("-oldtutrub");
        OldPaintFace = Switches.Has("-oldpaintface");
        OldStyleFrame = Switches.Has("-oldstyleframe");
        FinaleDebug = ScreenDebug = Switches.Has("-finaledebug");
        WatchdogOff = Switches.Has("-nowatchdog");
    }

    /// <summary>
    /// Clearing the dock and toast matters because InitDock builds them only when null, and would
    /// otherwise keep those of the last run's world.
    /// </summary>
    static void ForgetRun()
    {
        Clock = RealClock;
        (WatchdogFires, WatchdogLast) = (0, "");
        (ui, toast, refBadgeArt) = (null, null, null);
        palette = BasePaints;
        (LampHoldDark, OldPick, FreeGuides) = (null, false, false);
    }
}
