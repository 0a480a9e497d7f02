/*
 * Holds a table in which most rows give a key, a length, a peak and a chain of Foley events. When
 * the bank's worker runs, it takes the rows from top to bottom on one Hiss: each Row makes a fresh
 * Foley, lets the recipe add its events and brings the sum to its peak. The spray is a bed
 * levelled by its rms instead, and the shared keys take their samples from the interface's bank.
 * Since the noise is one stream, a row that draws more or less than before changes the noise of
 * the rows after it.
 */
using Tarvik.UI;
using static Velmora.Base.Synth;

namespace Velmora.Base;

/// <summary>
/// A clip for every key of the service layer's collection. A sound that the mix turns far down is made at full scale; one that it
/// leaves near 1 is made at the peak with which it should be heard. Whatever has a pitch is in C, like the music.
/// </summary>
public static class SoundCollection
{
    /// <summary>Keys that sound as the interface's clip of the same name.</summary>
    static readonly string[] Shared =
    [
        "clack", "complete", "error", "lift", "paint", "phase", "place", "pop", "power", "tap", "tear", "thud", "unclip", "whoosh", "win",
        "bell", "tape", "tick", "beep", "chime", "click", "coin", "ding", "shutter",
    ];

    /// <summary>
    /// Must stay below Shared: static fields are set in the order of the text, and the last entry
    /// of the table reads Shared at once. With fullScale off, the peaks given in the rows survive
    /// into the finished clips.
    /// </summary>
    public static readonly SoundBank Bank = new("the collection", seed: 29, fullScale: false,
    [
        Row("SFX_Screwdiver_Ratchet", 2, 0.42f, Ratchet),
        Row("SFX_Dropping_Screws", 0.3f, 0.42f, DroppedScrew),
        Row("SFX_Plastic_Install", 0.24f, 0.75f, f => f.Rub(0, 0.035f, 1400, 2200, 0.12f, 0.5f).Plastic(0.012f, 820, 0.4f)
            .Plastic(0.048f, 610, 1).Knock(0.048f, 215, 0.75f)),
        Row("SFX_Plastic_Shake", 0.42f, 0.5f, Shake),
        Row("SFX_Wire", 0.3f, 0.95f, f => f.Rub(0, 0.11f, 900, 2100, 0.4f, 0.7f, 2).Plastic(0.09f, 900, 0.8f).Knock(0.09f, 330, 0.6f)
            .Ring(0.095f, 196, 24, 0.3f, 2.02f, 3.05f)),
        ("SFX_Spray", rng => ToolSounds.MakeBed(rng, 2.4f, SprayCan, rms: 0.26f)),
        Row("snap", 0.16f, 0.75f, f => f.Plastic(0, 1050, 0.5f).Plastic(0.014f, 760, 1).Knock(0.014f, 300, 0.6f)),
        Row("replace", 0.9f, 0.62f, f => f.Rub(0, 0.16f, 700, 1500, 0.25f, 0.4f).Plastic(0.13f, 640, 0.7f).Knock(0.13f, 260, 0.6f)
            .Notes(0.19f, 0.085f, 7, 0.6f, 72, 79)),
        Row("lampSwitch", 0.2f, 1, f => f.Plastic(0, 1150, 0.45f).Plastic(0.045f, 780, 1).Knock(0.045f, 240, 0.8f)
            .Metal(0.046f, 2350, 70, 0.12f)),
        Row("dust", 0.4f, 1, f => f.Rub(0, 0.38f, 1700, 600, 1, 0.15f, 0.6f).Click(0.01f, 240, 0.7f, 30, 0.5f)),
        Row("scrub", 0.34f, 1, f => f.Rub(0, 0.17f, 1100, 1900, 1, 0.5f).Rub(0.15f, 0.18f, 1700, 1000, 0.8f, 0.5f)),
        Row("sizzle", 0.9f, 1, f => f.Rub(0, 0.88f, 4600, 3400, 1, 0.85f, 0.8f).Rub(0, 0.6f, 2400, 1800, 0.3f)),
        Row("sparkle", 1.3f, 0.35f, Sparkle),

        // The counter.
        Row("SFX_Cash", 1.4f, 1, Till),
        Row("SFX_Stamp", 0.32f, 0.4f, f => f.Click(0, 1500, 0.7f, 130, 0.8f).Knock(0, 390, 0.8f).Plastic(0.006f, 690, 0.5f)
            .Rub(0.13f, 0.06f, 1400, 2200, 0.2f, 0.9f).Plastic(0.18f, 940, 0.2f)),
        Row("SFX_Open_Card_Box", 0.75f, 0.55f, f => f.Lay(0, 0.24f, UiSounds.Tear, 0.6f).Rub(0.16f, 0.22f, 500, 1000, 0.45f, 0.5f)
            .Cardboard(0.34f, 210, 1).Rub(0.33f, 0.2f, 600, 1100, 0.35f, 0.5f).Cardboard(0.5f, 255, 0.75f)),
        Row("SFX_Drop_Into_Card_Box", 0.55f, 0.75f, f => f.Thump(0, 92, 24, 0.9f).Cardboard(0, 190, 1).Cardboard(0.11f, 235, 0.35f)
            .Rub(0.01f, 0.4f, 2300, 1400, 0.2f, 0.95f)),
        Row("SFX_Slide_Box", 0.7f, 1, f => f.Rub(0, 0.6f, 420, 300, 1, 0.3f, 1.6f).Rub(0, 0.58f, 1500, 1000, 0.45f, 0.5f)
            .Cardboard(0.54f, 180, 0.35f)),
        Row("SFX_Delivery", 1.2f, 1, f => f.Rub(0, 0.6f, 350, 1300, 0.5f, 0.1f).Notes(0.2f, 0.13f, 5, 0.8f, 67, 72, 76)),
        Row("unbox", 1, 0.55f, f => f.Rub(0, 0.35f, 1500, 2600, 0.4f, 0.95f).Cardboard(0, 270, 0.4f)
            .Notes(0.08f, 0.065f, 6, 0.6f, 67, 72, 76, 79)),
        Row("step", 0.25f, 0.5f, f => f.Thump(0, 95, 34, 1).Knock(0, 185, 0.6f).Rub(0.02f, 0.11f, 900, 600, 0.14f, 0.6f)
            .Knock(0.07f, 230, 0.3f)),
        Row("heartbreak", 1.4f, 0.8f, f => f.Metal(0, 1900, 60, 0.25f).Notes(0.03f, 0.24f, 5, 0.8f, 76, 72).Note(0.55f, 69, 3.5f, 0.8f)
            .Note(0.56f, 57, 3.5f, 0.4f)),

        // Devices that come back to life.
        Row("hum", 1.7f, 0.6f, f => f.Hold(0, 1.7f, t => 65 + 66 * S(t / 0.5f), (0.25f, 0.6f), 1, 0.55f, 0.35f, 0.12f, 0.1f, 0.04f)
            .Rub(0, 1.7f, 400, 800, 0.16f)),
        Row("whine", 0.8f, 0.8f, f => f.Hold(0, 0.8f, t => 700 + 2400 * (1 - Fall(2.6f, t)), (0.15f, 0.2f), 1, 0.08f)),
        Row("tune", 2.8f, 0.9f, MusicBox),
        Row("ufo", 1.5f, 0.55f, f => f.Hold(0, 1.5f, t => (523 + 261 * Arch(t / 1.5f)) * (1 + 0.05f * Tone(7, t)), (0.2f, 0.5f), 1, 0.15f)),
        Row("horn", 0.85f, 1, f => Toot(Toot(f, 0, 0.18f), 0.27f, 0.5f)),
        Row("chug", 1.7f, 0.55f, Chug),
        Row("revive", 2, 1, f => f.Lay(0, 1.9f, Dawn, 0.6f).Notes(0.1f, 0.11f, 3, 0.55f, 72, 76, 79, 84, 86)),

        // The mini-games.
        Row("mg_tap", 0.1f, 0.45f, f => f.Lay(0, 0.1f, UiSounds.Tok(560, 0.5f), 1).Knock(0, 280, 0.3f)),
        Row("mg_lift", 0.16f, 1, f => f.Hold(0, 0.09f, t => 330 + 2600 * t, (0.008f, 0.07f), 1, 0.12f).Rub(0, 0.13f, 800, 1700, 0.3f)),
        Row("mg_place", 0.2f, 0.55f, f => f.Knock(0, 262, 1).Thump(0, 130, 40, 0.5f).Click(0, 1400, 1, 260, 0.25f)),
        Row("mg_snap", 0.2f, 0.5f, f => f.Plastic(0, 980, 0.45f).Plastic(0.018f, 720, 1).Knock(0.018f, 392, 0.8f)),
        Row("mg_switch", 0.36f, 1, f => f.Plastic(0, 1100, 0.5f).Plastic(0.028f, 800, 0.9f).Knock(0.028f, 262, 0.6f)
            .Note(0.035f, 79, 14, 0.45f)),
        Row("mg_tape", 0.34f, 1, f => f.Rub(0, 0.2f, 1000, 2500, 0.9f, 0.9f, 1.6f).Lay(0, 0.2f, UiSounds.Tear, 0.5f)
            .Lay(0.19f, 0.12f, UiSounds.Tok(300, 1.4f), 0.8f)),
        Row("mg_error", 0.42f, 0.8f, f => f.Note(0, 63, 15, 1).Knock(0, 155, 0.4f).Note(0.12f, 60, 11, 1).Knock(0.12f, 131, 0.4f)),
        Row("mg_replace", 0.8f, 1, f => f.Rub(0, 0.25f, 600, 1800, 0.5f, 0.3f).Knock(0.2f, 330, 0.7f).Notes(0.2f, 0.08f, 7, 0.8f, 72, 76)),
        Row("mg_win", 1.7f, 0.45f, f => f.Notes(0, 0.095f, 5, 0.7f, 72, 76, 79).Note(0.32f, 84, 3.2f, 0.75f).Note(0.33f, 76, 3.2f, 0.35f)
            .Note(0.32f, 60, 2.8f, 0.55f)),
        Scrub(1, 1100, 1700), Scrub(2, 1600, 1050), Scrub(3, 1250, 2000), Scrub(4, 1850, 1300),
        Tick(1, 1040), Tick(2, 1120), Tick(3, 980), Tick(4, 1190),
        .. Shared.Select(FromInterface),
    ]);

    /// <summary>The collection before any of its clips is ready.</summary>
    public static AudioCollection Empty()
    {
        var collection = new AudioCollection();
        // The names are known as soon as the bank is constructed, so this starts no worker. The
        // music has no row in the bank, so its key is added by hand.
        collection.Coming.UnionWith([.. Bank.Names, nameof(MusicKey.music)]);
        return collection;
    }

    /// <summary>
    /// Amplitudes inside a recipe are only its balance, as Done scales the sum to the row's peak.
    /// Done also fades the end, over a fifth of the length but at most 0.3 seconds: a row of 0.4
    /// seconds fades over its last 0.08. Samples that would fall past the length are dropped.
    /// </summary>
    static (string, Func<Hiss, float[]>) Row(string name, float seconds, float peak, Func<Foley, Foley> recipe) =>
        (name, rng => recipe(new Foley(rng, seconds)).Done(peak));

    /// <summary>
    /// Starts the interface's bank if need be and blocks this worker until it is done, so that bank
    /// must never wait for this one. If it could not be made, the clip is empty. A name that it
    /// lacks makes First throw, and then Baked gives up the whole collection, not just this clip.
    /// It draws no noise, so its place in the table doesn't affect other rows.
    /// </summary>
    static (string, Func<Hiss, float[]>) FromInterface(string name) =>
        (name, _ => UiSounds.Bank.Clips.Wait()?.First(clip => clip.Name == name).Samples ?? []);

    /// <summary>
    /// Takes 1 and 3 sweep upwards and 2 and 4 downwards, by the order of the two pitches; the low
    /// rub under them is the same in all four.
    /// </summary>
    static (string, Func<Hiss, float[]>) Scrub(int take, float fromHz, float toHz) =>
        Row($"mg_scrub_{take}", 0.14f, 1, f => f.Rub(0, 0.14f, fromHz, toHz, 1, 0.35f).Rub(0, 0.12f, 450, 520, 0.4f));

    /// <summary>
    /// The pitches follow from one number: 1040 gives a ring at 1040 with a partial at 2496, a
    /// click around 2080 and a lower body at 400 Hz.
    /// </summary>
    static (string, Func<Hiss, float[]>) Tick(int take, float hz) =>
        Row($"mg_tick_{take}", 0.06f, 0.4f,
            f => f.Ring(0, hz, 130, 1, 2.4f).Click(0, 2 * hz, 1.2f, 600, 0.4f).Ring(0, hz / 2.6f, 110, 0.4f));

    /// <summary>The pawl runs over five teeth with each turn of the wrist; between the turns the thread rubs in its hole.</summary>
    static Foley Ratchet(Foley f)
    {
        // A stream of its own for strength, pitch and timing, so these draws don't move the bank's
        // noise on. Their order matters too: swapping two calls of Between changes each tooth.
        var hand = new Hiss(5);
        // Seven turns, starting from 0 to 1.62 seconds; the last one's rub ends at 1.89, inside
        // the row's 2 seconds.
        for (float turn = 0; turn < 1.8f; turn += 0.27f)
        {
            float at = turn;
            for (int tooth = 0; tooth < 5; tooth++)
            {
                float amp = (0.55f + 0.45f * Arch((tooth + 0.8f) / 5.5f)) * hand.Between(0.85f, 1);
                float pitch = (1 + 0.015f * tooth) * hand.Between(0.98f, 1.02f);
                f.Click(at, 2500 * pitch, 2.5f, 650, 0.7f * amp).Ring(at, 1380 * pitch, 210, 0.6f * amp, 1.72f);
                // Foley adds to its own samples and returns itself, so the result can be ignored
                // here.
                f.Ring(at, 440 * pitch, 130, 0.65f * amp, 1.9f);
                // The gaps after the teeth are 40, 37, 34, 37 and 40 milliseconds, give or take 2:
                // the wrist is fastest in the middle of its turn.
                at += 0.034f + 0.003f * Math.Abs(tooth - 2) + hand.Between(-0.002f, 0.002f);
            }
            // Starts about when the fifth tooth falls, near 0.148 seconds into the turn, and ends
            // at 0.27, just as the next turn begins.
            f.Rub(turn + 0.15f, 0.12f, 700, 950, 0.11f, 0.6f, 2);
        }
        return f;
    }

    /// <summary>Head and tip land one after the other, and the dish answers.</summary>
    static Foley DroppedScrew(Foley f) => f.Metal(0, 2900, 48, 0.8f).Ring(0, 1180, 34, 0.55f, 1.83f).Knock(0, 520, 0.6f)
        .Metal(0.046f, 3250, 60, 0.45f).Knock(0.046f, 610, 0.25f).Metal(0.078f, 2950, 70, 0.22f).Metal(0.099f, 3300, 80, 0.1f);

    /// <summary>A part that is tugged at and won't come.</summary>
    static Foley Shake(Foley f)
    {
        for (int tug = 0; tug < 5; tug++)
        {
            // The tugs come every 62 milliseconds, fall in strength from 1 to 0.32 and alternate
            // between two pitches, so that they sound like a to and fro.
            float at = 0.062f * tug, amp = 1 - 0.17f * tug, hz = tug % 2 == 0 ? 520 : 640;
            f.Plastic(at, hz, amp).Plastic(at + 0.013f, 1.45f * hz, 0.35f * amp).Knock(at, 0.38f * hz, 0.5f * amp);
        }
        return f;
    }

    /// <summary>A cloth's last wipe, and the shine running up the scale.</summary>
    static Foley Sparkle(Foley f) => f.Rub(0, 0.3f, 1800, 4200, 0.1f).Notes(0.01f, 0.058f, 6.5f, 0.7f, 79, 84, 86, 88, 91)
        .Note(0.01f, 72, 4, 0.45f).Ring(0.33f, Hz(96), 6, 0.22f, 2.01f);

    /// <summary>The key, the bell, the drawer rolling out, and the coins in it.</summary>
    static Foley Till(Foley f)
    {
        f.Plastic(0, 700, 0.6f).Knock(0, 210, 0.6f).Rub(0.05f, 0.24f, 500, 900, 0.25f, 0.7f).Knock(0.28f, 170, 0.6f);
        // The partial at 1.004 lies so close to the main tone that the two beat against each
        // other, which makes the bell shimmer.
        f.Ring(0.085f, Hz(96), 4.2f, 0.8f, 1.004f, 2.41f).Ring(0.085f, Hz(84), 5, 0.35f);
        var coins = new Hiss(3);
        // Each coin is up to 25 milliseconds late on a grid of 36, so they are uneven but never
        // change places. The first falls at 0.285 seconds at the earliest, just after the drawer's
        // knock at 0.28. Strength goes from 0.36 down to 0.12, so an eleventh coin would already
        // be below zero.
        for (int coin = 0; coin < 7; coin++)
            f.Metal(0.285f + 0.036f * coin + coins.Between(0, 0.025f), coins.Between(2700, 4000), 26, 0.36f - 0.04f * coin);
        return f;
    }

    static Foley MusicBox(Foley f)
    {
        (float Beat, int Key)[] notes =
            [(0, 76), (1, 79), (2, 81), (3, 79), (4, 76), (5, 74), (6, 72), (0, 60), (2, 65), (4, 67), (6, 60), (6.1f, 64)];
        // Keys above 70 are the melody, the others a softer accompaniment. Notes from beat 6 on
        // die more slowly: the first starts at 1.44 seconds and would last 2.5, so the end of the
        // clip cuts it and the fade in Done closes it.
        foreach (var (beat, key) in notes)
            f.Note(0.24f * beat, key, beat < 6 ? 5 : 2.8f, key > 70 ? 1 : 0.5f);
        return f;
    }

    /// <summary>
    /// Two voices, each starting 4 per cent flat and sliding up to pitch. Hold passes the time
    /// since its own start, so both toots of the horn slide alike.
    /// </summary>
    static Foley Toot(Foley f, float at, float length) =>
        f.Hold(at, length, t => 392 * (1 - 0.04f * Fall(40, t)), (0.02f, 0.06f), 1, 0.6f, 0.45f, 0.25f, 0.12f, 0.05f)
            .Hold(at, length, t => 494 * (1 - 0.04f * Fall(40, t)), (0.02f, 0.06f), 0.8f, 0.6f, 0.4f, 0.2f, 0.08f);

    /// <summary>A toy engine gathering speed.</summary>
    static Foley Chug(Foley f)
    {
        float at = 0;
        for (int puff = 0; puff < 8; puff++)
        {
            float amp = puff % 2 == 0 ? 1 : 0.65f;
            f.Click(at, puff % 2 == 0 ? 650 : 900, 0.8f, 24, amp).Thump(at, 105, 32, 0.5f * amp);
            // The gaps shrink from 0.25 seconds by 0.017 a puff, which puts the eighth puff at
            // about 1.39. Starts must stay within the row's 1.7 seconds, because Foley limits an
            // event to the time that is left.
            at += 0.25f - 0.017f * puff;
        }
        return f;
    }

    /// <summary>
    /// Pad has no envelope, so it is given one here: in over 0.5 seconds, out over the last 1.2.
    /// Lay then sets the level.
    /// </summary>
    static float[] Dawn(Hiss rng, int n, float dur)
    {
        float[] chord = [Hz(60), Hz(67), Hz(76)];
        return Render(n, t => FinaleSounds.Pad(t, chord, 1) * S(t / 0.5f) * S((dur - t) / 1.2f));
    }

    static float[] SprayCan(Hiss rng, int n, float dur)
    {
        var (jet, body, dull, drift) = (new Band(5200, 0.7f), new Band(1900, 0.8f), new Dull(9000), new Drift(rng, 1.3f));
        // The two bands get separate draws of noise, so they don't move together. The drift stays
        // between 0 and 1, which keeps the gain between 0.85 and 1.1. MakeBed sets the loudness,
        // so only the proportions matter here.
        return Render(n, t => dull.Run(jet.Run(rng.N()) + 0.4f * body.Run(rng.N())) * (0.85f + 0.25f * drift.At(t)));
    }
}
