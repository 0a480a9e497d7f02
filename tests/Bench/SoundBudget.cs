using Testing;

namespace Bench;

/// <summary>The mixer with 32 voices, all at odd pitches, a quarter of them in stereo and some under the limiter.</summary>
sealed class SoundBudget : Budget
{
    const int Voices = 32;

    public override IEnumerable<Row> Measure()
    {
        Cost cost = default;
        Rig.Run(() =>
        {
            var hiss = new Hiss(1);
            // Without a listener the voices would only count their time.
            Mixer.Tap = _ => { };
            for (int i = 0; i < Voices; i++)
            {
                var clip = new Clip("hiss", Synth.Render(2 * Mixer.Rate, _ => 0.1f * hiss.N()), channels: i % 4 == 0 ? 2 : 1);
                new Voice { Clip = clip, Loop = true, Pitch = 0.81f + 0.013f * i, Gain = i % 8 == 1 ? 2 : 1 }.Play();
            }
            cost = Time(App.Frame, callsInARound: 60);
        });
        double share = cost.Milliseconds * 60 / 1000;
        yield return new Row($"mixing {Voices} voices, share of a core", 3, 100 * share, "%", cost.Bytes, MustNotAllocate: true);
    }
}
