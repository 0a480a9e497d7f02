/*
 * Ties asset keys to the shows that devices perform and to the seconds each one holds up the job's
 * end. For makes the show and hands it its key; Start in the other half of the class later looks
 * up the waiting time by that key. A new show therefore needs an entry in both tables, under the
 * same key.
 */
namespace Velmora.Bench;

// Which device has which show, by its asset key.
public abstract partial class DeviceShow
{
    /// <summary>Only the first so many jobs play theirs.</summary>
    public const int Jobs = 20;

    /// <summary>The seconds for which the job's end waits.</summary>
    public static readonly IReadOnlyDictionary<string, float> ShowTime = new Dictionary<string, float>
    {
        ["brickgame"] = 3.4f,
        ["toaster2"] = 4.4f,
        ["starprojector"] = 4.6f,
        ["instantcamera"] = 1.6f,
        ["bubblemachine"] = 4.6f,
        ["cdboombox"] = 4,
        ["boombox"] = 4,
        ["gramophone"] = 4,
        ["easycube"] = 2.4f,
        ["quadrix"] = 2.4f,
        ["airfryer"] = 3.8f,
        ["gachapon"] = 3.4f,
        ["tealtv"] = 2.6f,
        ["musicbox"] = 5.6f,
        ["spacecatbot"] = 2.8f,
        ["kittyheadset"] = 4.2f,
        ["cottoncandy"] = 4.2f,
        ["dinorobot"] = 3.8f,
        ["pinball"] = 6.4f,
        ["jukebox"] = 5.4f,
        ["gamingpc"] = 4.2f,
        ["miniarcade"] = 3.6f,
    };

    /// <summary>
    /// Factories rather than instances, since a show belongs to one level. Two keys may share a
    /// class, as "easycube" and "quadrix" do. A key that is here but not in ShowTime would still
    /// play, but the job's end would not wait for it.
    /// </summary>
    static readonly Dictionary<string, Func<Level, DeviceShow>> Shows = new()
    {
        ["brickgame"] = level => new BrickGameShow(level),
        ["toaster2"] = level => new ToasterShow(level),
        ["bubblemachine"] = level => new BubbleShow(level),
        ["starprojector"] = level => new StarProjectorShow(level),
        ["instantcamera"] = level => new InstantCameraShow(level),
        ["cdboombox"] = level => new CdBoomboxShow(level),
        ["boombox"] = level => new CdBoomboxShow(level),
        ["gramophone"] = level => new GramophoneShow(level),
        ["easycube"] = level => new EasyCubeShow(level),
        ["quadrix"] = level => new EasyCubeShow(level),
        ["airfryer"] = level => new AirFryerShow(level),
        ["gachapon"] = level => new GachaponShow(level),
        ["tealtv"] = level => new TealTvShow(level),
        ["musicbox"] = level => new MusicBoxShow(level),
        ["spacecatbot"] = level => new SpaceCatShow(level),
        ["kittyheadset"] = level => new KittyHeadsetShow(level),
        ["cottoncandy"] = level => new CottonCandyShow(level),
        ["dinorobot"] = level => new DinoShow(level),
        ["pinball"] = level => new PinballShow(level),
        ["jukebox"] = level => new JukeboxShow(level),
        ["gamingpc"] = level => new GamingPcShow(level),
        ["miniarcade"] = level => new MiniArcadeShow(level),
    };

    /// <summary>
    /// Gives null for a null or unlisted key, and a new show on each call.
    /// </summary>
    public static DeviceShow? For(Level level, string? key)
    {
        var show = Shows.GetValueOrDefault(key ?? "")?.Invoke(level);
        // The key is set only after the constructor has run, so a show's constructor still sees an
        // empty one. A show exists only if its key was found, which is why the key can't be null
        // here.
        show?.key = key!;
        return show;
    }
}
