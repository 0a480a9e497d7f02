/*
 * Writes out two piano pieces as lists of notes timed in sixteenths. The first moves a running
 * time t along with its melody through local functions; the second places its notes by bar and
 * beat. The lists are not in order of time, so a reader must not rely on it.
 */
namespace Velmora.Base;

/// <summary>The two piano pieces among the win tunes.</summary>
public static class PianoScores
{
    /// <summary>Bar, beat, key, beats.</summary>
    static readonly (int, int, int, int)[] GymnopedieMelody =
    [
        (4, 1, 78, 1), (4, 2, 81, 1), (5, 0, 79, 1), (5, 1, 78, 1), (5, 2, 73, 1), (6, 0, 71, 1), (6, 1, 73, 1), (6, 2, 74, 1),
        (7, 0, 69, 3), (8, 0, 66, 3), (9, 0, 66, 6),
        (12, 1, 78, 1), (12, 2, 81, 1), (13, 0, 79, 1), (13, 1, 78, 1), (13, 2, 73, 1), (14, 0, 71, 1), (14, 1, 73, 1), (14, 2, 74, 1),
        (15, 0, 69, 3), (16, 0, 73, 3), (17, 0, 78, 3), (18, 0, 76, 6),
    ];

    public static List<PianoNote> FurQuavelScore()
    {
        var notes = new List<PianoNote>();
        float t = 0;
        BothPhrases();
        R(69, 3, 0.9f);
        t += 1;
        BothPhrases();
        notes.AddRange(new(t, 69, 10, 0.9f), new(t + 3, 45, 9, 0.45f));
        return notes;

        // Takes 44 sixteenths: 20 for each phrase and 4 for the link between. The phrases differ
        // only in x, the third note of the second rise.
        void BothPhrases()
        {
            Phrase(68);
            R(72, 3, 0.9f);
            R(64, 1, 0.6f);
            Phrase(72);
        }

        void Phrase(int x)
        {
            foreach (int midi in (int[])[76, 75, 76, 75, 76, 71, 74, 72])
                R(midi, 1, 0.8f);
            Chord(45, 52, 57);
            Rise(69, 60, 64);
            Chord(40, 52, 56);
            Rise(71, 64, x);
            Chord(45, 52, 57);
        }

        void Rise(int held, int first, int second)
        {
            R(held, 3, 0.9f);
            R(first, 1, 0.6f);
            R(second, 1, 0.65f);
            R(held, 1, 0.7f);
        }

        // Each note of the melody rings on into the next.
        void R(int midi, float len, float vel)
        {
            notes.Add(new(t, midi, len + 1.5f, vel));
            t += len;
        }

        // Adds a broken chord at t without moving it, so the melody that follows sounds over it.
        void Chord(int low, int mid, int high) =>
            notes.AddRange(new(t, low, 4, 0.5f), new(t + 1, mid, 3, 0.42f), new(t + 2, high, 2.5f, 0.42f));
    }

    public static List<PianoNote> GymnopedieScore()
    {
        int[] even = [59, 62, 66], odd = [57, 61, 66];
        var notes = new List<PianoNote>();
        for (int bar = 0; bar < 20; bar++)
        {
            // Bars hold 12 sixteenths: the bass comes on the first beat, and the chord on the
            // second, lasting to the end of the bar.
            notes.Add(new(12 * bar, bar % 2 == 0 ? 43 : 38, 12, 0.5f));
            foreach (int midi in bar % 2 == 0 ? even : odd)
                notes.Add(new(12 * bar + 4, midi, 8, 0.32f));
        }
        foreach (var (bar, beat, key, beats) in GymnopedieMelody)
            notes.Add(new(12 * bar + 4 * beat, key, 4 * beats, 0.62f));
        // Bar 20, counted from 0, lies past the loop and closes the piece.
        notes.Add(new(240, 38, 16, 0.45f));
        notes.AddRange(odd.Select(midi => new PianoNote(244, midi, 14, 0.3f)));
        return notes;
    }
}
