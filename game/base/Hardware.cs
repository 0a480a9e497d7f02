/*
 * Describes the machine on the first read of Current and hands out that same record until the app
 * stops or somebody sets another, which later readers then get instead.
 */
using Machine = Tarvik.Devkit.Hardware;

namespace Velmora.Base;

/// <summary>What the graphics tiers need to know of the machine.</summary>
public sealed record Hardware(string Model, bool Mobile, string GpuName, int MemoryMb, int Cores)
{
    static Hardware? current;

    static Hardware() => App.Stopped += () => current = null;

    public static Hardware Current
    {
        get => current ??= ThisMachine();
        set => current = value;
    }

    static Hardware ThisMachine() => new(
        Machine.Model, OperatingSystem.IsAndroid() || OperatingSystem.IsIOS(), Machine.GraphicsName, Machine.MemoryMegabytes,
        Machine.ProcessorCount);
}
