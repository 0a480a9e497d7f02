namespace Velmora.Base;

/// <summary>
/// The shop's tune, in C like every chime of the game. Bars stand between strokes; a note is its name and its beats, and r is a rest.
/// A bar with two chords gives each two beats.
/// </summary>
public static class ShopScore
{
    public const int BeatsInBar = 4;
    public const float BeatsPerMinute = 70;

    // The theme asks three times, a little higher each time, and stays open; its second half goes round by F minor and comes home.
    const string AskChords = "Cmaj7 | Em7 | Fmaj7 | G6 | Am7 | D9 | Dm7 | Gsus G7";
    const string Ask = "r:1 E5:.5 G5:.5 E5:1 D5:1 | B4:3 r:1 | r:1 A4:.5 C5:.5 E5:1 C5:1 | D5:3 r:1 | "
        + "r:1 E5:.5 G5:.5 A5:1 G5:1 | E5:1.5 D5:.5 C5:1 A4:1 | C5:1.5 D5:.5 F5:1 E5:1 | D5:3 r:1";

    const string HomeChords = "Cmaj7 | Gm7 C7 | Fmaj7 | Fm6 | C/E | Am7 | Dm7 G7 | Cadd9";
    const string Home = "r:1 E5:.5 G5:.5 E5:1 C5:1 | D5:1.5 Bb4:.5 G4:1 r:1 | r:1 A4:.5 C5:.5 E5:1 G5:1 | F5:1.5 D5:.5 C5:1 Ab4:1 | "
        + "G4:2 r:.5 C5:.5 D5:.5 E5:.5 | G5:1.5 E5:.5 C5:2 | A4:1 C5:1 D5:1 B4:1 | C5:3 r:1";

    // How the guitar picks a bar, in eighths: 0 is the bass, 1 to 3 the strings above it, S a slow strum of those, and a dot waits.
    const string Calm = "0.1.3.2.", Flowing = "0123.21.", Lilting = "0.2S..1.", Still = "0..S....";

    public static readonly Section[] Sections =
    [
        new("Cadd9 | Fmaj7 | Cadd9 | Gsus", Calm, 0.85f, Vibraphone: "r:4 | r:2 A5:1 E5:1 | G5:4 | r:4"),
        new(AskChords, Calm, 0.92f, Piano: Ask),
        new(HomeChords, Flowing, 1, Piano: Home, Vibraphone: "r:4 | r:3 E5:1 | F5:1 r:3 | r:4 | r:4 | r:4 | r:4 | r:2 G5:.5 E5:.5 G5:1"),
        new("Fmaj7 | G6 | Em7 | Am7 | Dm7 | E7 | Am7 D9 | Gsus G7", Lilting, 1,
            Vibraphone: "A5:2 G5:1 E5:1 | G5:1.5 D5:.5 D5:2 | r:1 G5:1 E5:1 D5:1 | E5:1.5 C5:.5 C5:2 | "
                + "r:1 F5:1 E5:1 D5:1 | B4:1.5 D5:.5 G#4:2 | A4:1 C5:1 E5:1 F#5:1 | G5:3 r:1",
            Piano: "r:4 | r:2.5 G4:.5 A4:.5 B4:.5 | G4:2 r:2 | r:2.5 E4:.5 G4:.5 A4:.5 | F4:2 r:2 | r:4 | r:4 | r:2 D5:1 B4:1"),
        new("Fmaj7 | C/E | Dm7 | Gsus", Flowing, 0.85f),
        new(AskChords, Lilting, 0.92f, Vibraphone: Ask,
            Piano: "r:4 | r:2 G4:.5 A4:.5 B4:.5 G4:.5 | E4:2 r:2 | r:2 B4:.5 A4:.5 G4:1 | E4:2 r:2 | F#4:3 r:1 | F4:3 r:1 | r:2 G4:1 B4:1"),
        new("Am7 | Em7 | Fmaj7 | C/E | Bbmaj7 | Fmaj7 | Fm6 | Gsus G7", Still, 0.85f,
            Piano: "C5:3 B4:.5 A4:.5 | B4:2 G4:2 | r:2 A4:1 G4:.5 A4:.5 | G4:3 r:1 | "
                + "r:1 F4:.5 A4:.5 D5:1 F5:1 | E5:2 C5:1 A4:1 | Ab4:1 C5:1 D5:1.5 C5:.5 | D5:3 r:1",
            Vibraphone: "r:4 | r:3 E5:1 | C5:2 r:2 | r:2 E5:1 G5:1 | A5:2 r:2 | r:4 | r:4 | r:4"),
        new(HomeChords, Flowing, 1, Piano: Home,
            Vibraphone: "G5:1 r:3 | r:2 E5:1 G5:1 | A5:2 r:2 | Ab5:3 r:1 | G5:2 r:2 | r:2 E5:2 | F5:4 | E5:4"),
        new("Fmaj7 | Fm6 | C/E | Gsus", Still, 0.8f, Piano: "r:1 A4:.5 C5:.5 E5:2 | r:1 Ab4:.5 C5:.5 D5:2 | C5:4 | r:4"),
    ];

    /// <summary>The guitar's grips as keys: the bass, then three strings that move as little as they can from chord to chord.</summary>
    public static readonly Dictionary<string, int[]> Grips = new()
    {
        ["Cmaj7"] = [48, 55, 59, 64],
        ["Cadd9"] = [48, 55, 62, 64],
        ["C7"] = [48, 55, 58, 64],
        ["C/E"] = [40, 55, 60, 64],
        ["Dm7"] = [50, 57, 60, 65],
        ["D9"] = [42, 57, 60, 64],
        ["Em7"] = [40, 55, 59, 62],
        ["E7"] = [40, 56, 59, 62],
        ["Fmaj7"] = [41, 57, 60, 64],
        ["Fm6"] = [41, 56, 60, 62],
        ["G6"] = [43, 55, 59, 64],
        ["Gsus"] = [43, 53, 60, 62],
        ["G7"] = [43, 53, 59, 62],
        ["Gm7"] = [43, 53, 58, 62],
        ["Am7"] = [45, 55, 60, 64],
        ["Bbmaj7"] = [46, 53, 57, 62],
    };

    public static string[][] Bars(string line) => [.. line.Split('|').Select(bar => bar.Split(' ', StringSplitOptions.RemoveEmptyEntries))];

    /// <summary>A line's notes, with beats counted from its start. A bar that doesn't add up is refused.</summary>
    public static IEnumerable<(float Beat, int Key, float Beats)> Notes(string? line)
    {
        float beat = 0, barEnd = 0;
        foreach (string[] bar in line == null ? [] : Bars(line))
        {
            foreach (string[] note in bar.Select(text => text.Split(':')))
            {
                float beats = float.Parse(note[1], System.Globalization.CultureInfo.InvariantCulture);
                if (note[0] != "r")
                    yield return (beat, KeyOf(note[0]), beats);
                beat += beats;
            }
            barEnd += BeatsInBar;
            if (beat != barEnd)
                throw new FormatException($"The bar '{string.Join(' ', bar)}' doesn't have {BeatsInBar} beats.");
        }
    }

    static int KeyOf(string name) =>
        12 * (name[^1] - '0' + 1) + "C.D.EF.G.A.B".IndexOf(name[0]) + name[1] switch { '#' => 1, 'b' => -1, _ => 0 };

    /// <param name="Touch">How firmly all three play, up to 1.</param>
    public sealed record Section(string Chords, string Picking, float Touch, string? Piano = null, string? Vibraphone = null);
}
