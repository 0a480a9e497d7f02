using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Vibration: the motors of the first gamepad where there is one. Without one the pulses are only counted.</summary>
public static unsafe class Rumble
{
    static bool open;
    static SDL_Gamepad* pad;

    static Rumble() => App.Stopped += Close;

    /// <summary>Every pulse of this run, felt or not. Listeners are dropped when the run ends.</summary>
    public static event Action<Pulse>? Played;

    public static int Count { get; private set; }

    /// <summary>There is something that vibrates.</summary>
    public static bool IsFelt => FindPad();

    /// <summary>Begins to look out for gamepads, which takes some systems a moment.</summary>
    public static void Open()
    {
        if (open)
            return;
        open = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
        if (!open)
            Log.Info($"[rumble] no gamepads ({SDL_GetError()}): nothing vibrates");
    }

    /// <summary>Replaces the pulse that is under way.</summary>
    public static void Play(Pulse pulse)
    {
        Count++;
        Played?.Invoke(pulse);
        if (!FindPad())
            return;
        // The heavy motor is the dull one and the light motor the sharp one; in the middle both run in full.
        float sharpness = Maths.Clamp01(pulse.Sharpness);
        float strength = Maths.Clamp01(pulse.Strength) * ushort.MaxValue;
        ushort heavy = (ushort)(strength * MathF.Min(2 - 2 * sharpness, 1));
        ushort light = (ushort)(strength * MathF.Min(2 * sharpness, 1));
        SDL_RumbleGamepad(pad, heavy, light, (uint)Math.Max(MathF.Round(pulse.Seconds * 1000), 1));
    }

    static bool FindPad()
    {
        if (pad != null && !SDL_GamepadConnected(pad))
            ClosePad();
        if (pad == null && open && SDL_HasGamepad())
        {
            using var pads = SDL_GetGamepads();
            if (pads is { Count: > 0 })
                pad = SDL_OpenGamepad(pads[0]);
        }
        return pad != null;
    }

    static void ClosePad()
    {
        if (pad != null)
            SDL_CloseGamepad(pad);
        pad = null;
    }

    static void Close()
    {
        ClosePad();
        if (open)
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
        (open, Count, Played) = (false, 0, null);
    }

    /// <summary>Strength and sharpness are 0 to 1.</summary>
    public readonly record struct Pulse(float Strength, float Sharpness, float Seconds);
}
