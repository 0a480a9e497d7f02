namespace Velmora.Tools;

/// <summary>How bright the pixels of a picture of the screen look, from 0 to 255.</summary>
public static class Luminance
{
    public static float At(ReadOnlySpan<byte> rgba, int pixel) =>
        0.2126f * rgba[4 * pixel] + 0.7152f * rgba[4 * pixel + 1] + 0.0722f * rgba[4 * pixel + 2];
}
