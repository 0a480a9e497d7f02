/*
 * Plays pulses on a virtual SDL gamepad, whose callback Felt stores the motor strengths in a
 * static field, as a native callback can't capture anything.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace EngineTests;

public unsafe class RumbleTests
{
    static (int Heavy, int Light) motors;

    [Fact]
    public void APulseReachesAGamepadAndIsCountedWithoutOne() => Rig.Run(() =>
    {
        Rumble.Open();
        var pad = new SDL_VirtualJoystickDesc { version = (uint)sizeof(SDL_VirtualJoystickDesc), naxes = 6, nbuttons = 15, Rumble = &Felt };
        pad.type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD;
        var id = SDL_AttachVirtualJoystick(&pad);
        Rumble.Play(new(1, 0.25f, 0.05f));
        // A strength of 0.25 arrives as half of 65535, as its square root would.
        Assert.Equal((65535, 32767), motors);
        SDL_DetachVirtualJoystick(id);
        Rumble.Play(new(1, 1, 0.05f));
        // The second pulse found no gamepad and counts all the same.
        Assert.Equal(2, Rumble.Count);
    });

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool Felt(nint user, ushort heavy, ushort light)
    {
        motors = (heavy, light);
        return true;
    }
}
