/*
 * Turns compact text rows into playable decks and back, and looks boards up by number. Decode
 * parses a row, has Safe measure the deck, then lays the row's stored P35 and P50 over the
 * measured ones. BOARDS is decoded while the class initializes, and BoardData reads from a lookup
 * that joins it with MORE.
 */
using System.Globalization;

namespace Velmora.MiniGames.SafeLock;

// The ten boards that jobs play, and the table of those that a plan can ask for by number.
public sealed partial class SafeLockGame
{
    /// <summary>The first one is for practice, and is the only one made by hand.</summary>
    public static readonly Deck[] BOARDS =
    [
        Decode("0,1,3,90,0,100,100|112.2 148.2 136.9"),
        Decode("0,2,5,88,0,100,99|147.7 151.1 153.6 83.3 102"),
        Decode("1,1,6,119,4,99,90|99.6 131.9 223.9 218.8 236.2 196.1"),
        Decode("1,2,6,122,4,99,88|227 153.5 154.8 259.2 213 246.9"),
        Decode("2,1,7,150,3,96,73|149.8 286.6 95 228.7 109.2 170.9 144"),
        Decode("2,2,7,149,3,94,73|278.6 128.4 219 168.7 114.5 266.5 254.1"),
        Decode("3,1,8,179,2,84,55|246.8 140.4 279.6 142 232.3 136.6 146.3 109.4"),
        Decode("3,2,8,180,2,87,49|168.8 259.2 150.5 115 293.1 117.1 163.6 257.7"),
        Decode("4,1,10,227,2,56,22|209.2 270.1 272.3 306.8 139.1 127.4 155.7 278.2 126.9 156.6"),
        Decode("4,2,10,225,2,60,23|183.9 183.9 252.9 118.4 221.7 117.9 251.4 290.4 224 176.6"),
    ];

    public static readonly BoardTable<string> MORE = new("boards/safelock.json", row => (string)row[0]!);

    /// <summary>
    /// Must stay below BOARDS and MORE: static fields initialize in textual order, so higher up it
    /// would be handed nulls.
    /// </summary>
    static readonly TieredBoards<Deck> boards = new(BOARDS, MORE, (_, code) => Decode(code));

    public static Deck BoardData(int b) => boards[b];

    /// <summary>
    /// A deck of 3 hits at speed 90 with P50 at 100 gives "3 chốt · 4,0 s/vòng · 100% không trượt".
    /// Missing stats or a negative P50 leave the rating out.
    /// </summary>
    public static string NoteOf(int b)
    {
        var deck = BoardData(b);
        string?[] words =
        [
            $"{deck.Hits} chốt", $"{OneDecimal(360 / deck.Speed, comma: true)} s/vòng",
            deck.Stats is { P50: >= 0 and var clean } ? $"{clean}% không trượt" : null, b == 1 ? "hướng dẫn" : null,
        ];
        return string.Join(" · ", words.OfType<string>());
    }

    /// <summary>
    /// Safe.Spawn counts d and the reds in degrees ahead of the needle, in its direction of turn; a
    /// double's second mark lies at g + d.
    /// </summary>
    public static Target S(double d, double v = 0, int n = 1, double g = 0, params double[] reds) => new(d, v, n, g, reds);

    public static Deck? Generate(int tier, int seed) => Safe.Generate(Math.Clamp(tier, 0, Tiers.MAX), seed, rate: true, attempts: 400);

    public static Stats Measure(Deck b) => Safe.Measure(b);

    public static List<double>? Solve(Deck b) => Safe.Solve(b);

    /// <summary>"tier,seed,hits,speed,ramp,P35,P50|leads": a board of single, still marks without red ones.</summary>
    public static Deck Decode(string row)
    {
        string[] parts = row.Split('|');
        double[] head = [.. parts[0].Split(',').Select(Number)];
        // Each target here is worth one hit, so a row needs as many leads as hits, or Safe.Spawn
        // runs past the end of Seq.
        Target[] targets = [.. parts[1].Split(' ').Select(lead => S(Number(lead)))];
        var deck = new Deck((int)head[0], (int)head[1], (int)head[2], head[3], head[4], Safe.HALF, targets);
        return deck with { Stats = Measure(deck) with { P35 = (int)head[5], P50 = (int)head[6] } };

        static double Number(string text) => double.Parse(text, CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Of a target only D is written, so just boards of single, still marks without reds come back
    /// whole from Decode.
    /// </summary>
    public static string Encode(Deck d)
    {
        string leads = string.Join(' ', d.Seq.Select(item => item.D.ToString(CultureInfo.InvariantCulture)));
        return FormattableString.Invariant($"{d.Tier},{d.Seed},{d.Hits},{d.Speed},{d.Ramp},{d.Stats?.P35},{d.Stats?.P50}|{leads}");
    }

    static string OneDecimal(double value, bool comma) =>
        value.ToString("0.0", CultureInfo.InvariantCulture).Replace('.', comma ? ',' : '.');
}
