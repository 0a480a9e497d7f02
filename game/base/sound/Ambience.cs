/*
 * Blends four looping voices by their volume: a bed that swells when traffic passes, a dry and a
 * wet street that share one mix, and rain. OnCreated sets the music and weather gains at once;
 * each OnTick then moves them towards their targets, runs the traffic's timer and the train, and
 * lets Apply hand the products to the layers. It runs on unscaled time.
 */
namespace Velmora.Base;

/// <summary>The street outside the shop, dry or wet, with its traffic, its rain and the train. It follows the music switch.</summary>
public sealed class Ambience : Component
{
    const float SwitchFade = 0.05f, WeatherFade = 0.8f, TrafficFade = 0.5f;
    const float Gone = 0.001f;

    static readonly (float Min, float Max) TrafficFirst = (5, 15), TrafficPass = (8, 15), TrafficGap = (30, 60);

    readonly Layer bed = new("street_bed"), dry = new("street_dry", anywhere: true), wet = new("street_wet", anywhere: true);
    readonly Layer rain = new("rain");
    float musicGain, rainGain, wetMix, trafficGain;
    /// <summary>
    /// Clock times of a pass's start and end. While trafficNext is the later one, the street waits
    /// for that pass; otherwise a pass is under way. Below 0, nothing is planned yet.
    /// </summary>
    double trafficNext = -1, trafficEnd = -1;

    /// <summary>Moves towards a target with the time constant <paramref name="tau"/>.</summary>
    public static float Toward(float x, float target, float tau, float dt) =>
        target + (x - target) * MathF.Exp(-dt / MathF.Max(tau, 1e-4f));

    /// <summary>
    /// An unknown name finds the default tuple, whose Source is null.
    /// </summary>
    public Voice? SourceOf(string name) => Array.Find(Layers(), layer => layer.Name == name).Source;

    /// <summary>
    /// K for the bed leaves out trafficGain, so between passes it is higher than the gain Apply
    /// uses.
    /// </summary>
    public (string Name, Voice Source, float K)[] Layers() =>
    [
        (bed.Name, bed.Voice, musicGain),
        (dry.Name, dry.Voice, musicGain * (1 - wetMix)),
        (wet.Name, wet.Voice, musicGain * wetMix),
        (rain.Name, rain.Voice, musicGain * rainGain),
    ];

    public void ReportRain()
    {
        Report(rain);
        Report(wet);
    }

    protected override void OnCreated()
    {
        musicGain = GameAudio.MusicOn ? 1 : 0;
        wetMix = GameAudio.Raining ? 1 : 0;
        rainGain = musicGain * wetMix;
        Report(bed);
        Report(GameAudio.Raining ? wet : dry);
        if (GameAudio.Raining)
            Report(rain);
        Apply();
    }

    protected override void OnTick()
    {
        float dt = Clock.UnscaledDelta;
        float on = GameAudio.MusicOn ? 1 : 0;
        float raining = GameAudio.Raining ? 1 : 0;
        musicGain = Toward(musicGain, on, SwitchFade, dt);
        // The music switch is part of this target, so when it is turned on in the rain, the rain
        // rises over WeatherFade, slower than the street.
        rainGain = Toward(rainGain, on * raining, WeatherFade, dt);
        wetMix = Toward(wetMix, raining, WeatherFade, dt);
        TickTraffic(dt);
        PassingTrain.Tick(Node, dt, musicGain);
        Apply();
    }

    protected override void OnDestroyed()
    {
        foreach (var layer in Layers())
            layer.Source.Stop();
        PassingTrain.Stop();
    }

    void Report(Layer layer) => GameAudio.Report(layer.Name, "bgm", musicGain, GameAudio.MixOf(layer.Name));

    void TickTraffic(float dt)
    {
        double now = Clock.UnscaledTime;
        if (trafficNext < 0)
            trafficNext = After(TrafficFirst);
        // If the first tick comes at 100 s and the draws are 10, 12 and 40, a pass runs from 110
        // to 122 and the next begins at 162, each to the nearest frame.
        if (now >= trafficNext && trafficNext > trafficEnd)
        {
            trafficEnd = After(TrafficPass);
            // The bed has faded out during the gap, so the jump isn't heard.
            bed.JumpAnywhere();
        }
        else if (trafficNext <= trafficEnd && now >= trafficEnd)
        {
            trafficNext = After(TrafficGap);
        }
        trafficGain = Toward(trafficGain, trafficNext <= now && now < trafficEnd ? 1 : 0, TrafficFade, dt);

        double After((float Min, float Max) range) => now + GameAudio.Between(range.Min, range.Max);
    }

    void Apply()
    {
        // Toward only approaches 0, so a threshold decides when the voices stop: from 1, about
        // 0.35 s after the switch goes off.
        bool on = musicGain > Gone;
        bed.Follow(musicGain * trafficGain, on);
        dry.Follow(musicGain * (1 - wetMix), on);
        wet.Follow(musicGain * wetMix, on);
        rain.Follow(musicGain * rainGain, on);
    }

    sealed class Layer(string name, bool anywhere = false)
    {
        public readonly Voice Voice = new() { Loop = true, Volume = 0 };

        bool running;

        public string Name => name;

        /// <summary>Starts once its clip is made, and rests while the switch is off.</summary>
        public void Follow(float k, bool on)
        {
            GameAudio.SetLevel(Voice, on && k > Gone ? k * GameAudio.OutOf(name) : 0);
            // While the clip isn't ready, running stays false, and the next frame asks again.
            if (on == running || (on && (Voice.Clip ??= StreetSounds.Of(name).Get()) == null))
                return;
            running = on;
            Voice.Stop();
            if (!on)
                return;
            if (anywhere)
                JumpAnywhere();
            Voice.Play();
        }

        public void JumpAnywhere()
        {
            if (Voice.Clip is { } clip)
                Voice.Position = GameAudio.Dice.Next(clip.Frames);
        }
    }
}
