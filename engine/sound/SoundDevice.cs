using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>The system's default output. It pulls from the mixer on a thread of its own, and follows when the default changes.</summary>
sealed unsafe class SoundDevice : IDisposable
{
    const int FrameBytes = 2 * sizeof(float);
    const int ChunkFrames = 1024;
    const int PatienceMs = 1000;

    static long fedAt;

    /// <summary>The system tells of an output a moment before it can be opened, so it is tried some more, so many seconds apart.</summary>
    const int Tries = 10;
    const double RetrySeconds = 0.5;

    const double FirstSearch = 3, LongestSearch = 60;

    bool started, lost;
    string? driver;
    (DateTime PipeWire, DateTime PulseAudio) servers = ServersSince();
    double searchAt, searchGap;
    int triesLeft;
    double retryAt;
    SDL_AudioStream* stream;

    /// <summary>
    /// Without an output it waits for one: the system only tells of a headset that is switched on later while its sound is up.
    /// </summary>
    public SoundDevice()
    {
        QuietAlsa();
        // SDL's own 1024 frames last 23 ms. A busy machine keeps the sound thread waiting longer, which is heard as a crackle.
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "2048");
        started = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        Open();
    }

    /// <summary>False while the device asks for nothing, as when it has been pulled out.</summary>
    public bool Pulling => stream != null && Environment.TickCount64 - Volatile.Read(ref fedAt) < PatienceMs;

    internal SDL_AudioStream* Stream => stream;

    /// <summary>An output was plugged in or switched on.</summary>
    public void Added()
    {
        triesLeft = Tries;
        Tick();
    }

    /// <summary>An output is gone. SDL changes over to another one by itself, but never finds a sound server that was started again.</summary>
    public void Removed() => (lost, searchGap, searchAt) = (driver != null, FirstSearch, Clock.Real + FirstSearch);

    public void Tick()
    {
        if (Clock.Real >= searchAt && lost)
            SearchAgain();
        else if (Clock.Real >= searchAt && driver == null)
            LookForServer();
        if (stream != null || triesLeft == 0 || Clock.Real < retryAt)
            return;
        (triesLeft, retryAt) = (triesLeft - 1, Clock.Real + RetrySeconds);
        Open();
    }

    /// <summary>Begins to play if it doesn't yet and there is an output; none is one log line.</summary>
    public void Open()
    {
        if (stream != null)
            return;
        var format = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 2, freq = Mixer.Rate };
        var opened = started ? SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Feed, 0) : null;
        if (opened != null && SDL_ResumeAudioStreamDevice(opened))
        {
            Volatile.Write(ref fedAt, Environment.TickCount64);
            stream = opened;
            driver = SDL_GetCurrentAudioDriver();
            return;
        }
        Log.WarnOnce($"[sound] no sound device ({SDL_GetError()}): sounds play into nothing");
        SDL_DestroyAudioStream(opened);
    }

    void SearchAgain()
    {
        lost = !PlaysOnListedOutput();
        if (!lost)
            return;
        (searchAt, searchGap) = (Clock.Real + searchGap, Math.Min(searchGap * 2, LongestSearch));
        StartAgain();
        lost = stream == null;
    }

    /// <summary>
    /// A sound server that comes up after the game, as at login, is only found by starting the sound again. That can hold up the picture
    /// for a tenth of a second, so it waits for a server's new socket.
    /// </summary>
    void LookForServer()
    {
        searchAt = Clock.Real + FirstSearch;
        var known = servers;
        servers = ServersSince();
        if (servers != known)
            StartAgain();
    }

    /// <summary>With the same driver, if it has played: another one might take the sound card before the server is back.</summary>
    void StartAgain()
    {
        Dispose();
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, driver);
        started = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        Open();
    }

    /// <summary>When each of Linux's sound servers made its socket; long ago for one that doesn't run.</summary>
    static (DateTime PipeWire, DateTime PulseAudio) ServersSince()
    {
        string? folder = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR");
        return (File.GetLastWriteTimeUtc(Path.Join(folder, "pipewire-0")), File.GetLastWriteTimeUtc(Path.Join(folder, "pulse", "native")));
    }

    bool PlaysOnListedOutput()
    {
        string? name = stream == null ? null : SDL_GetAudioDeviceName(SDL_GetAudioStreamDevice(stream));
        using var outputs = SDL_GetAudioPlaybackDevices();
        for (int i = 0; name != null && i < outputs?.Count; i++)
        {
            if (SDL_GetAudioDeviceName(outputs[i]) == name)
                return true;
        }
        return false;
    }

    public void Dispose()
    {
        SDL_DestroyAudioStream(stream);
        stream = null;
        if (started)
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    /// <summary>Linux's sound library prints a screenful of its own when it finds no card.</summary>
    static void QuietAlsa()
    {
        if (NativeLibrary.TryLoad("libasound.so.2", out nint alsa)
            && NativeLibrary.TryGetExport(alsa, "snd_lib_error_set_handler", out nint set))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void>, int>)set)(&Ignore);

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static void Ignore()
        {
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Feed(nint user, SDL_AudioStream* stream, int bytesWanted, int bytesInAll)
    {
        Volatile.Write(ref fedAt, Environment.TickCount64);
        float* chunk = stackalloc float[ChunkFrames * 2];
        for (int left = (bytesWanted + FrameBytes - 1) / FrameBytes; left > 0; left -= ChunkFrames)
        {
            int frames = Math.Min(left, ChunkFrames);
            Mixer.Render(new Span<float>(chunk, frames * 2));
            SDL_PutAudioStreamData(stream, (nint)chunk, frames * FrameBytes);
        }
    }
}
