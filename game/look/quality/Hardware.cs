using Machine = Tarvik.Devkit.Hardware;

namespace Velmora.Look;

/// <summary>What the graphics tiers need to know of the machine.</summary>
public sealed record Hardware(string Model, bool Mobile, string GpuName, int MemoryMb, int Cores)
{
    public static Hardware ThisMachine() => new(
        Machine.Model, OperatingSystem.IsAndroid() || OperatingSystem.IsIOS(), Machine.GraphicsName, Machine.MemoryMegabytes,
        Machine.ProcessorCount);
}
