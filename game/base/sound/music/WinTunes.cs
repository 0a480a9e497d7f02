/*
 * Plays one tune at a time through a single Voice, from samples rendered ahead on a worker.
 * Prepare starts the render and keeps it in baking. Play puts its request in pending, and
 * StartIfReady, called at once and then on each tick of Fader, starts the tune when Ready can turn
 * the samples into a clip. The worker only returns samples through its task and leaves the static
 * state alone. Stop sets a fade, which Fader carries out tick by tick.
 */
namespace Velmora.Base;

/// <summary>The piece of music with which some jobs end. It is rendered on a worker while the job is played.</summary>
public static class WinTunes
{
    public const int Rate = 22050;

    const float ShortestFade = 0.05f;

    /// <summary>The last one made. They are long, and hardly any two jobs share one.</summary>
    [Lasts(As.Cache)] static Clip? made;

    static (string? Name, Task<float[]?>? Samples) baking;
    static Voice? src;
    static Fader? fader;
    static (string Name, float K)? pending;
    static float playingK = 1;

    /// <summary>The volume at which the fade began, the seconds since then, and those that it takes.</summary>
    static (float From, float T, float Length)? fade;

    /// <summary>
    /// Stopping the app clears the playback state but leaves made and baking, so a finished or
    /// running render can still be used.
    /// </summary>
    static WinTunes() => App.Stopped += () => (src, fader, pending, playingK, fade) = (null, null, null, 1, null);

    /// <summary>Also true while a tune waits for its samples; false once it fades.</summary>
    public static bool Playing => pending != null || (src is { IsPlaying: true } && fade == null);

    public static void Prepare(string? name)
    {
        // Another name takes the place of the one in baking; the earlier task runs on, but its
        // samples are dropped.
        if (!string.IsNullOrEmpty(name) && Made(name) == null && baking.Name != name)
            baking = (name, Task.Factory.StartNew(() => Samples(name), default, TaskCreationOptions.LongRunning, TaskScheduler.Default));
    }

    public static void Play(string? name, float k = 1)
    {
        if (string.IsNullOrEmpty(name) || GameAudio.Muted)
            return;
        EnsureHost();
        Prepare(name);
        pending = (name, k);
        StartIfReady();
    }

    public static void Stop(float sec)
    {
        pending = null;
        // The minimum keeps the length that Fader divides by above zero, even for Stop(0).
        if (src is { IsPlaying: true })
            fade = (src.Volume, 0, MathF.Max(sec, ShortestFade));
    }

    public static bool Live(out string? name, out float level, out float left)
    {
        (name, level, left) = src is { IsPlaying: true } ? (src.Clip?.Name, GameAudio.LevelOf(src), GameAudio.SecondsLeft(src)) : default;
        return name != null;
    }

    /// <summary>Renders it on the calling thread if need be.</summary>
    public static Clip? Clip(string name) => Made(name) ?? (Samples(name) is { } samples ? Keep(name, samples) : null);

    public static float[]? Samples(string name) => name switch
    {
        "furquavel" => RecordPiano.Render(PianoScores.FurQuavelScore(), 0.165f, 1),
        "gymnopedie" => RecordPiano.Render(PianoScores.GymnopedieScore(), 0.215f, 2.2f),
        "rock" => RockBand.Rock(),
        _ => null,
    };

    static Clip? Made(string name) => made?.Name == ClipName(name) ? made : null;

    static Clip Keep(string name, float[] samples) => made = new Clip(ClipName(name), samples, rate: Rate, compact: true);

    static string ClipName(string name) => $"tune_{name}";

    static void EnsureHost()
    {
        src ??= new Voice();
        // The component can be destroyed while this field still refers to it, so it is checked
        // before ?? decides whether to make a new one.
        fader = fader.IfAlive() ?? new Node("Win Tune").Add<Fader>();
    }

    static void StartIfReady()
    {
        if (pending is not var (name, k))
            return;
        // Without a clip, the request waits as long as baking holds its name. Once the render has
        // failed or another tune was prepared, it is given up, or Playing would stay true.
        if (Ready(name) is { } clip)
            StartClip(clip, k);
        else if (baking.Name != name)
            pending = null;
    }

    static Clip? Ready(string name)
    {
        if (Made(name) is { } clip)
            return clip;
        if (baking is not (var wanted, { } task) || wanted != name)
            return null;
        // WaitAny doesn't throw the task's exception as Wait would, so a failure still reaches the
        // warning below.
        if (Baking.Waits)
            Task.WaitAny(task);
        if (!task.IsCompleted)
            return null;
        // Cleared whatever the outcome, so a failed render is reported once and a later Prepare
        // can start afresh.
        baking = default;
        if (task is { IsCompletedSuccessfully: true, Result: { } samples })
            return Keep(name, samples);
        Log.Warn($"[tune] {name}: {task.Exception?.GetBaseException().Message}");
        return null;
    }

    static void StartClip(Clip clip, float k)
    {
        (pending, fade, playingK) = (null, null, Maths.Clamp01(k));
        src!.Stop();
        src.Clip = clip;
        GameAudio.SetLevel(src, playingK * GameAudio.OutOf(clip.Name));
        src.Play();
        GameAudio.Report(clip.Name, "bgm", playingK, GameAudio.MixOf(clip.Name));
    }

    sealed class Fader : Component
    {
        protected override void OnTick()
        {
            if (GameAudio.Muted)
            {
                pending = null;
                src?.Stop();
            }
            StartIfReady();
            if (src is not { IsPlaying: true, Clip: { } clip })
                return;
            if (fade is not var (from, t, length))
            {
                // Set again on each tick, so a change in what OutOf gives is heard while the tune
                // plays.
                GameAudio.SetLevel(src, playingK * GameAudio.OutOf(clip.Name));
                return;
            }

            t += Clock.UnscaledDelta;
            fade = (from, t, length);
            // Falls in a straight line from the volume at Stop: from 0.8 over 2 s, it is 0.6 after
            // 0.5 s.
            src.Volume = from * (1 - t / length);
            if (t < length)
                return;
            src.Stop();
            (src.Clip, fade) = (null, null);
        }

        protected override void OnDestroyed() => src?.Stop();
    }
}
