/*
 * Gathers the machine's system, GPU, memory and core count into one immutable value.
 */
using System.Runtime.InteropServices;

namespace Velmora.Gameplay;

/// <summary>What the graphics tiers need to know of the machine.</summary>
public sealed record Hardware(string Model, bool Mobile, string GpuName, int MemoryMb, int Cores)
{
    /// <summary>
    /// Shifting by 20 turns bytes into mebibytes: 8,589,934,592 gives 8192.
    /// </summary>
    public static Hardware ThisMachine() => new(
        $"{RuntimeInformation.OSDescription} {RuntimeInformation.OSArchitecture}",
        OperatingSystem.IsAndroid() || OperatingSystem.IsIOS(),
        Gpu.Name,
        (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20),
        Environment.ProcessorCount);
}
