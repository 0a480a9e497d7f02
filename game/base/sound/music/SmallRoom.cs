namespace Velmora.Base;

/// <summary>The echo of a small room with shelves: eight delays that feed one another and lose their treble as they go.</summary>
public sealed class SmallRoom
{
    const int Lines = 8;

    static readonly float[] DelaysMs = [23.3f, 29.9f, 37.1f, 43.7f, 53.3f, 61.9f, 73.1f, 83.9f];

    readonly float[][] lines;
    readonly float[] keeps, dulled = new float[Lines];
    readonly int[] places = new int[Lines];
    readonly float treble;
    readonly Low bass;

    /// <param name="seconds">In which the echo falls by 60 dB.</param>
    public SmallRoom(float seconds, int rate)
    {
        lines = Array.ConvertAll(DelaysMs, ms => new float[(int)(ms * rate / 1000) | 1]);
        keeps = Array.ConvertAll(DelaysMs, ms => MathF.Pow(0.001f, ms / 1000 / seconds));
        treble = 1 - MathF.Exp(-MathF.Tau * 3400 / rate);
        bass = new Low(220, rate);
    }

    /// <summary>The echo alone. The bass is kept out of it, where it would only boom.</summary>
    public (float Left, float Right) Run(float x)
    {
        x -= bass.Run(x);
        float sum = 0;
        for (int i = 0; i < Lines; i++)
            sum += dulled[i] += treble * (lines[i][places[i]] * keeps[i] - dulled[i]);
        for (int i = 0; i < Lines; i++)
        {
            lines[i][places[i]] = dulled[(i + 3) % Lines] - sum * 2 / Lines + (i % 3 == 0 ? -x : x);
            if (++places[i] == lines[i].Length)
                places[i] = 0;
        }
        return ((dulled[0] - dulled[2] + dulled[5] - dulled[7]) / 2, (dulled[1] - dulled[3] + dulled[4] - dulled[6]) / 2);
    }
}
