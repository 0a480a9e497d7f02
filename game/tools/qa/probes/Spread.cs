namespace Velmora.Tools;

/// <summary>Measured values, and the words for their spread; "-" where there are none.</summary>
public sealed class Spread
{
    readonly List<double> values = [];

    public int Count => values.Count;
    public double Last => values is [.., var last] ? last : 0;
    public string Med => At(values.Count / 2);
    public string P90 => At(Math.Min(values.Count - 1, (int)(0.9 * values.Count)));
    public string Max => values.Count == 0 ? "-" : $"{values.Max():0.0}";

    public void Add(double value) => values.Add(value);

    string At(int place) => values.Count == 0 ? "-" : $"{values.Order().ElementAt(place):0.00}";
}
