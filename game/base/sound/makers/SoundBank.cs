namespace Velmora.Base;

/// <summary>One maker's sounds. They draw their noise from one stream in the table's order, so they are the same in every run.</summary>
public sealed class SoundBank
{
    readonly HashSet<string> names;

    /// <param name="fullScale">Whether each clip is brought to a peak of 1, which leaves its level to the mix alone.</param>
    public SoundBank(string title, int seed, bool fullScale, params (string Name, Func<Hiss, float[]> Make)[] recipes)
    {
        names = [.. recipes.Select(recipe => recipe.Name)];
        Clips = new Baked<Clip[]>(title, () =>
        {
            var rng = new Hiss(seed);
            Clip[] clips = [.. recipes.Select(recipe => new Clip(recipe.Name, recipe.Make(rng), rate: Synth.Rate))];
            if (fullScale)
                Array.ForEach(clips, clip => Loudness.ToFullScale(clip.Samples));
            return [.. clips.Select(clip => new Clip(clip.Name, clip.Samples, rate: Synth.Rate, compact: true))];
        });
    }

    public Baked<Clip[]> Clips { get; }

    public IReadOnlyCollection<string> Names => names;

    public bool Has(string name) => names.Contains(name);
}
