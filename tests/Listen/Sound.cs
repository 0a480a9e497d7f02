/*
 * Gathers clips from the game's sound sources under one record, checks them and writes them as
 * WAV. All starts the background clips, collects the rest and waits for the background ones last.
 * Whether a sound loops decides which test Faults applies to its ends: near silence for a single
 * shot, a smooth seam for a loop.
 */
using Velmora.MiniGames;

namespace Listening;

/// <summary>One of the game's sounds, and what a meter can say of it.</summary>
public sealed record Sound(string Group, string Name, Clip Clip, bool Loops)
{
    public float Peak => Loudness.Peak(Clip.Samples);

    /// <summary>
    /// Summed in double, since a float sum over a long clip would lose the small samples. Average
    /// throws on a clip without samples.
    /// </summary>
    public float Offset => (float)Clip.Samples.Average(sample => (double)sample);

    public static List<Sound> All()
    {
        (string Group, SoundBank Bank)[] banks =
        [
            ("interface", UiSounds.Bank), ("tools", ToolSounds.Bank), ("fit", FitSounds.Bank), ("finale", FinaleSounds.Bank),
            ("takes", Takes.Bank), ("collection", SoundCollection.Bank),
        ];
        Baked<Clip>[] background = [ShopTune.Clip, PassingTrain.Clip, .. StreetSounds.Names.Select(StreetSounds.Of)];
        // All are started before the first Wait, which comes at the end of the list below.
        Array.ForEach(background, clip => clip.Start());
        MiniAudio.Warm();
        string[] tunes = ["furquavel", "gymnopedie", "rock"], held = ["sand", "wire_bed", "scrape_bed", "scrape_bed_plastic", "paint_bed"];
        // Clips of one name in a bank are variants and get numbers from the second on: hit, hit_2,
        // hit_3. Without them their WAV files would overwrite each other.
        return
        [
            .. banks.SelectMany(entry => entry.Bank.Clips.Wait()!.GroupBy(clip => clip.Name).SelectMany(variants => variants.Select(
                (clip, i) => new Sound(entry.Group, i == 0 ? clip.Name : $"{clip.Name}_{i + 1}", clip, IsLoop(clip.Name))))),
            .. held.Select(name => new Sound("held", name, GameAudio.BodyLoopOf(name, GameAudio.MadeClip(name)!)!, true)),
            .. MiniAudio.MadeClips.Select(clip => new Sound("puzzles", clip.Name, clip, clip.Name is "static" or "carrier")),
            .. tunes.Select(name => new Sound("tunes", name, WinTunes.Clip(name)!, false)),
            .. background.Select(baked => baked.Wait()!)
                .Select(clip => new Sound("background", clip.Name, clip, clip.Name != PassingTrain.Name)),
        ];
    }

    public IEnumerable<string> Faults()
    {
        float[] s = Clip.Samples;
        float peak = Peak;
        // NaN passes both comparisons with the peak, so each sample is also tested for being
        // finite.
        if (peak is < 0.05f or > 1.0001f || !s.All(float.IsFinite))
            yield return $"peak {peak:0.###}";
        if (MathF.Abs(Offset) > 0.02f)
            yield return $"offset {Offset:0.###}";
        if (!Loops && MathF.Max(MathF.Abs(s[0]), MathF.Abs(s[^1])) > 0.02f)
            yield return $"clicks: starts at {s[0]:0.###}, ends at {s[^1]:0.###}";
        // Compares the first channel with itself: in stereo s[^2] is the left sample of the last
        // frame. The jump counts as a click only if it is larger than the steps the sound itself
        // makes nearby.
        if (Loops && MathF.Abs(s[0] - s[^Clip.Channels]) > LargestStepNearSeam())
            yield return "clicks at its seam";
    }

    /// <summary>As 16-bit samples.</summary>
    public void WriteWav(string file)
    {
        using var wav = new BinaryWriter(new BufferedStream(File.Create(file)));
        int bytes = 2 * Clip.Samples.Length;
        wav.Write("RIFF"u8);
        // The size leaves out the 8 bytes up to and including this field: 44 bytes of header less
        // 8 is 36.
        wav.Write(36 + bytes);
        wav.Write("WAVEfmt "u8);
        // Some words pack two 16-bit fields, the lower half written first. For stereo, 1 | 2 << 16
        // is format 1 with 2 channels, and 4 | 16 << 16 is 4 bytes a frame with 16 bits a sample.
        foreach (int word in (int[])[16, 1 | Clip.Channels << 16, Clip.Rate, 2 * Clip.Rate * Clip.Channels, 2 * Clip.Channels | 16 << 16])
            wav.Write(word);
        wav.Write("data"u8);
        wav.Write(bytes);
        foreach (float sample in Clip.Samples)
            wav.Write((short)MathF.Round(Math.Clamp(sample, -1, 1) * short.MaxValue));
    }

    static bool IsLoop(string name) => name.Contains("_bed") || name is "paint_wet" or "paint_roll" or "SFX_Spray";

    float LargestStepNearSeam()
    {
        var (s, step, largest) = (Clip.Samples, Clip.Channels, 0f);
        // Takes 399 steps from each end, in the first channel, so a loop needs at least 400
        // frames.
        for (int i = step; i < 400 * step; i += step)
            largest = MathF.Max(largest, MathF.Max(MathF.Abs(s[i] - s[i - step]), MathF.Abs(s[^i] - s[^(i + step)])));
        return largest;
    }
}
