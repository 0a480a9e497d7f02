/*
 * Finds the loud part of a clip and cuts playable sounds from it. Read measures the clip in blocks
 * of 10 ms and keeps the frames from the first loud block to the last. From that stretch Grains
 * cuts short windowed slices, while BodyLoop first evens out its level with FlatBody and then
 * overlaps random slices into a ring. Positions and lengths count frames, and are multiplied by
 * the channel count only where they index the interleaved samples. Slices are copied before they
 * are changed, so the source clip keeps its samples.
 */
namespace Velmora.Base;

/// <summary>A clip and the frames from its first to its last loud stretch, which grains and body loops are cut from.</summary>
public sealed record GrainSource(Clip Clip, int Start, int End)
{
    /// <summary>
    /// Grains divides by one less than this to spread the slices, so it must stay at 2 or more.
    /// </summary>
    public const int GrainCount = 8;

    /// <summary>12 dB below the loudest stretch, as a share of its power.</summary>
    const double Quiet = 0.0625;

    const float Ceiling = 0.98f;
    const float LoopSeconds = 1.6f;
    const int LoopSeed = 11;

    public static GrainSource Read(Clip clip)
    {
        int hop = Hop(clip);
        float[] samples = clip.Samples;
        // A tail shorter than a block goes unmeasured; a clip shorter than a block still gets one,
        // which Frames cuts to fit.
        double[] power = new double[Math.Max(clip.Frames / hop, 1)];
        for (int i = 0; i < power.Length; i++)
            power[i] = Loudness.MeanSquare(Frames(samples, clip.Channels, hop * i, hop));
        // In a silent clip the threshold is 0 and each block reaches it, so the stretch is the
        // whole clip. With a hop of 441 and blocks 3 to 10 loud, Start is 1323 and End 4851.
        double threshold = power.Max() * Quiet;
        int first = Math.Max(Array.FindIndex(power, block => block >= threshold), 0);
        int last = Math.Max(Array.FindLastIndex(power, block => block >= threshold), first);
        return new GrainSource(clip, hop * first, Math.Min(clip.Frames, hop * (last + 1)));
    }

    /// <summary>Eight equally loud slices, spread evenly over the loud stretch.</summary>
    public Clip[] Grains(string name, int lengthMs, int riseMs)
    {
        int rate = Clip.Rate, channels = Clip.Channels;
        int length = Math.Clamp(lengthMs * rate / 1000, 1, Clip.Frames);
        int spare = Math.Max(End - Start - length, 0);
        // A stretch shorter than a grain is centred in it, within the clip: for 1000 to 1400 and a
        // length of 800 the cut starts at 800. Spare is then 0, so the eight slices are the same.
        int first = End - Start < length ? Math.Max(0, Math.Min((Start + End - length) / 2, Clip.Frames - length)) : Start;
        int rise = riseMs * rate / 1000 < rate / 200 ? rate / 200 : Math.Min(riseMs * rate / 1000, length / 2);
        // The fall takes half the grain or what the rise leaves, and at least one frame, because
        // Window divides by it.
        int fall = Math.Max(1, Math.Min(length / 2, length - rise));

        float[] window = new float[length];
        // Squaring turns the quarter sines into sin² and cos², slopes that add up to 1 in
        // amplitude where equal ones cross.
        for (int j = 0; j < length; j++)
            window[j] = MathF.Pow(Window(j, rise, length - fall, fall), 2);
        float[] samples = Clip.Samples;
        float[][] grains = new float[GrainCount][];
        for (int i = 0; i < GrainCount; i++)
        {
            // The first slice begins at the stretch's start and the last ends at its end. ToArray
            // makes the copy that the window may change.
            grains[i] = Frames(samples, channels, first + spare * i / (GrainCount - 1), length).ToArray();
            for (int j = 0; j < grains[i].Length; j++)
                grains[i][j] *= window[j / channels];
        }

        // Measured after the window and before any scaling, so the loudest grain stays the same
        // yardstick throughout. A grain that would pass the ceiling gets less gain and ends up
        // quieter than the rest.
        float[] rms = Array.ConvertAll(grains, grain => Loudness.Rms(grain));
        for (int i = 0; i < GrainCount; i++)
            Loudness.ScaleUnder(grains[i], rms[i] > 1e-6f ? rms.Max() / rms[i] : 1, Ceiling);
        return Array.ConvertAll(grains, grain => new Clip(name, grain, channels, rate));
    }

    /// <summary>A steady, seamless loop for a held stroke: random slices of the flattened body, each fading into the next.</summary>
    public Clip BodyLoop(string name, float? softenAbove)
    {
        int rate = Clip.Rate, channels = Clip.Channels;
        float[] samples = softenAbove is { } cutOff ? Loudness.LowPassed(Clip.Samples, channels, rate, cutOff) : Clip.Samples;
        float[] body = FlatBody(samples);
        int bodyFrames = body.Length / channels;
        // Half the body, but at least 20 ms and at most 140 ms, and never more than the body. At
        // 44100 Hz a body of one second gives a segment of 6174 frames, a fade of 2205, a stride
        // of 3969 and 18 slices, about 1.62 s.
        int segment = Math.Max(Math.Min(Math.Min(Math.Max(bodyFrames / 2, rate / 50), rate * 140 / 1000), bodyFrames), 1);
        int fade = Math.Min(segment / 2, rate * 50 / 1000);
        int stride = segment - fade;
        int count = Math.Max(Maths.RoundEven(rate * LoopSeconds / stride), 2);

        float[] window = new float[segment];
        for (int j = 0; j < segment; j++)
            window[j] = Window(j, fade, stride, fade);
        float[] loop = new float[stride * count * channels];
        // The fixed seed makes the same clip give the same loop each time.
        var dice = new Random(LoopSeed);
        for (int m = 0; m < count; m++)
        {
            int from = dice.Next(Math.Max(bodyFrames - segment, 1)) * channels;
            // The last slice runs over the end into the start, which closes the seam.
            for (int j = 0; j < segment * channels; j++)
                loop[(m * stride * channels + j) % loop.Length] += window[j / channels] * body[from + j];
        }

        // Brings the loop back to the mean power of the whole clip, after softening, since
        // flattening and overlapping have changed it.
        Loudness.ScaleUnder(loop, (float)Math.Sqrt(Loudness.MeanSquare(samples) / Math.Max(Loudness.MeanSquare(loop), 1e-12)), Ceiling);
        return new Clip(name, loop, channels, rate);
    }

    static int Hop(Clip clip) => Math.Max(clip.Rate / 100, 1);

    /// <summary>
    /// Near the clip's end the span comes out shorter than asked, so callers go by its length.
    /// </summary>
    static ReadOnlySpan<float> Frames(float[] samples, int channels, int from, int count) =>
        samples.AsSpan(from * channels, Math.Min(count * channels, samples.Length - from * channels));

    /// <summary>Rises and falls by quarter sines, so that two of them cross at equal power.</summary>
    static float Window(int frame, int rise, int fallFrom, int fall) =>
        frame < rise ? MathF.Sin(frame * MathF.PI / 2 / rise)
        : frame >= fallFrom ? MathF.Cos((frame - fallFrom) * MathF.PI / 2 / fall)
        : 1;

    /// <summary>The loud stretch with its swells taken out; quiet places are raised by at most 18 dB.</summary>
    float[] FlatBody(float[] samples)
    {
        int channels = Clip.Channels, hop = Hop(Clip), shortest = Clip.Rate / 25;
        // Pulled back where fewer than 40 ms would be left before the clip's end.
        int start = Math.Max(0, Math.Min(Start, Clip.Frames - shortest));
        int blocks = Math.Max((Math.Max(Math.Min(Clip.Frames, start + shortest), End) - start) / hop, 1);
        float[] body = new float[hop * blocks * channels];
        Frames(samples, channels, start, hop * blocks).CopyTo(body);

        float[] rms = new float[blocks];
        for (int i = 0; i < blocks; i++)
            rms[i] = Loudness.Rms(Frames(body, channels, hop * i, hop));
        float[] smooth = new float[blocks];
        // Averages up to five blocks, about 50 ms, so that the gain follows swells and not single
        // beats.
        for (int i = 0; i < blocks; i++)
            smooth[i] = rms[Math.Max(i - 2, 0)..Math.Min(i + 3, blocks)].Average();
        float top = smooth.Max();
        for (int i = 0; top > 0 && i < body.Length; i++)
        {
            // Levels belong to block centres: with a hop of 441, frame 441 gives 0.5, halfway
            // between the first two blocks. Blending them avoids steps in the gain.
            float block = Math.Clamp((i / channels - hop * 0.5f) / hop, 0, blocks - 1);
            int whole = (int)block;
            float level = float.Lerp(smooth[whole], smooth[Math.Min(whole + 1, blocks - 1)], block - whole);
            body[i] *= top / MathF.Max(level, top * 0.125f);
        }
        return body;
    }
}
