using Tarvik.UI;
using static Velmora.Base.ShopScore;

namespace Velmora.Base;

/// <summary>Plays the shop's score, a little freely, in a small room. What rings past the end is heard at the start, so it loops.</summary>
public sealed class ShopTune
{
    /// <summary>Nothing in it is bright enough to need more.</summary>
    const int Rate = 22050;

    const float SecondsInBeat = 60 / BeatsPerMinute;

    /// <summary>The share of a beat by which its second eighth comes late.</summary>
    const float Swing = 0.06f;

    const float RoomSeconds = 1.7f, RoomShare = 0.3f, Peak = 0.75f;

    /// <summary>The clip begins this long before the first beat.</summary>
    const float LeadIn = 0.08f;

    public static readonly Baked<Clip> Clip = new("the music", () => new ShopTune().Play(), background: true);

    readonly Hiss hands = new(31);
    readonly float[] stereo =
        new float[2 * (int)(Sections.Sum(section => Bars(section.Chords).Length) * BeatsInBar * SecondsInBeat * Rate)];

    Clip Play()
    {
        float beat = 0;
        foreach (var section in Sections)
        {
            Sing(Instrument.Piano, section.Piano, beat, section.Touch, level: 1, pan: 0.15f);
            Sing(Instrument.Vibraphone, section.Vibraphone, beat, section.Touch, level: 0.62f, pan: 0.4f);
            string[][] bars = Bars(section.Chords);
            for (int bar = 0; bar < bars.Length; bar++, beat += BeatsInBar)
                Pick(bars[bar], bar % 4 == 3 ? "0.1.S..." : section.Picking, beat, section.Touch);
        }
        AddRoom();
        return new Clip(nameof(MusicKey.music), Loudness.ToPeak(stereo, Peak), 2, Rate, compact: true);
    }

    /// <summary>A phrase of four bars swells towards its middle; high and long notes lean in, and notes off the beat hold back.</summary>
    void Sing(Instrument instrument, string? line, float from, float touch, float level, float pan)
    {
        foreach (var (beat, key, beats) in Notes(line))
        {
            float phrase = Synth.Arch(beat % (4 * BeatsInBar) / (4 * BeatsInBar));
            float weight = 0.56f + 0.12f * phrase + 0.006f * (key - 72) + (beats >= 1.5f ? 0.05f : 0) - (beat % 1 == 0 ? 0 : 0.09f);
            Strike(instrument, key, from + beat, beats + 0.25f, touch * weight, level, pan);
        }
    }

    /// <summary>A string rings until it is plucked again or the chord changes.</summary>
    void Pick(string[] chords, string picking, float from, float touch)
    {
        if (chords.Length == 2)
            picking = "0.S.0.S.";
        int eighthsInChord = picking.Length / chords.Length;
        for (int eighth = 0; eighth < picking.Length; eighth++)
        {
            int[] grip = Grips[chords[eighth / eighthsInChord]];
            int change = (eighth / eighthsInChord + 1) * eighthsInChord;
            for (int s = 0; s < grip.Length; s++)
            {
                if (!Plucks(picking[eighth], s))
                    continue;
                int until = eighth + 1;
                while (until < change && !Plucks(picking[until], s))
                    until++;
                bool strum = picking[eighth] == 'S';
                float weight = s == 0 ? 0.62f : strum ? 0.36f : eighth % 2 == 0 ? 0.48f : 0.4f;
                float late = strum ? 0.035f * (s - 1) : 0;
                Strike(Instrument.Guitar, grip[s], from + eighth / 2f, (until - eighth) / 2f, touch * weight, 0.6f, -0.13f * s, late);
            }
        }

        static bool Plucks(char stroke, int s) => stroke == '0' + s || (stroke == 'S' && s > 0);
    }

    void Strike(Instrument instrument, int key, float beat, float beats, float touch, float level, float pan, float late = 0)
    {
        double seconds = LeadIn + (beat + (beat % 1 == 0 ? 0 : Swing)) * SecondsInBeat + late + hands.Between(-0.009f, 0.009f);
        float[] note = instrument.Play(key, touch * hands.Between(0.93f, 1.07f), beats * SecondsInBeat, Rate);
        var (right, left) = MathF.SinCos((pan + 1) * MathF.PI / 4);
        int at = 2 * (int)(seconds * Rate);
        foreach (float sample in note)
        {
            if (at >= stereo.Length)
                at -= stereo.Length;
            stereo[at++] += sample * level * left;
            stereo[at++] += sample * level * right;
        }
    }

    void AddRoom()
    {
        var room = new SmallRoom(RoomSeconds, Rate);
        // The room first hears the last bars, as it will have when the tune comes round.
        for (int i = stereo.Length - 2 * (int)(2 * RoomSeconds * Rate); i < stereo.Length; i += 2)
            room.Run((stereo[i] + stereo[i + 1]) / 2);
        for (int i = 0; i < stereo.Length; i += 2)
        {
            var (left, right) = room.Run((stereo[i] + stereo[i + 1]) / 2);
            stereo[i] += RoomShare * left;
            stereo[i + 1] += RoomShare * right;
        }
    }
}
