/*
 * Keeps looping sounds alive for as long as the game goes on asking for them. Loop records the
 * wanted volume, pitch and time of the call in a LoopState per name and starts its voice if need
 * be; LoopRunner then moves each playing voice towards those values every tick. There is no call
 * to end a loop: it falls silent once the requests stop.
 */
namespace Velmora.MiniGames;

public static partial class MiniAudio
{
    /// <summary>A loop that nobody has asked for in this many seconds fades out.</summary>
    const double LoopLapses = 0.12;

    static readonly Dictionary<string, LoopState> _loops = [];

    static bool LoopsAudible => SoundOn() && !MiniGames.Paused;

    /// <summary>Keeps a made clip looping. Call it in every frame: it fades in, and out again when the calls stop.</summary>
    public static void Loop(string name, float volume, float pitch = 1)
    {
        if (!App.Running)
            return;
        Init();
        if (!_made.TryGetValue(name, out var clip))
            return;
        if (!_loops.TryGetValue(name, out var loop))
            _loops[name] = loop = new LoopState(new Voice { Clip = clip, Loop = true });

        float mix = MixOf(KeyOf(name));
        loop.Nominal = Math.Clamp(volume, 0, 1);
        loop.Target = LoopsAudible ? mix * loop.Nominal * Master() : 0;
        loop.Pitch = ClampPitch(pitch);
        loop.Seen = Clock.UnscaledTime;
        // A playing voice is left to Fade, which glides to the new values. One that would be
        // silent isn't started at all.
        if (loop.Voice.IsPlaying || loop.Target <= 0)
            return;

        loop.Voice.Volume = 0;
        loop.Voice.Pitch = loop.Pitch;
        // Starts somewhere in the first nine tenths of the clip: a Chance.Value of 0.5 puts
        // 100,000 frames at 45,000.
        loop.Voice.Position = (int)(Chance.Value * 0.9f * clip.Frames);
        loop.Voice.Play();
        Played?.Invoke(KeyOf(name), LoopKind, loop.Nominal, mix);
    }

    sealed class LoopState(Voice voice)
    {
        public readonly Voice Voice = voice;

        /// <summary>The volume that the game asked for, before the mix.</summary>
        public float Nominal;

        public float Target;
        public float Pitch = 1;
        public double Seen;

        public void Fade(float dt)
        {
            // Audibility is checked again here, since Target may date from before a pause.
            float goal = Clock.UnscaledTime - Seen <= LoopLapses && LoopsAudible ? Target : 0;
            // Full volume takes a quarter of a second to fall to nothing, and a sixth to rise.
            Voice.Volume = Maths.MoveTowards(Voice.Volume, goal, dt * (goal < Voice.Volume ? 4 : 6));
            Voice.Pitch = Board.Ease(Voice.Pitch, Pitch, dt, 20);
            if (goal == 0 && Voice.Volume <= 0.001f)
                Voice.Stop();
        }
    }

    sealed class LoopRunner : Component
    {
        protected override void OnTick()
        {
            foreach (var loop in _loops.Values)
            {
                // The capped step keeps a long frame from making the volume jump: at most 0.6 up
                // or 0.4 down.
                if (loop.Voice.IsPlaying)
                    loop.Fade(MathF.Min(Clock.UnscaledDelta, 0.1f));
            }
        }

        protected override void OnDestroyed() => Forget();
    }
}
