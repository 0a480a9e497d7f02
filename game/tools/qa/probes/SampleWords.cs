namespace Velmora.Tools;

/// <summary>The spread of some <see cref="Samples"/>, as tables show it.</summary>
public static class SampleWords
{
    extension(Samples samples)
    {
        public string Med => samples.Text(samples.At(0.5f), "0.00");
        public string P90 => samples.Text(samples.At(0.9f), "0.00");
        public string Max => samples.Text(samples.Worst);
    }
}
