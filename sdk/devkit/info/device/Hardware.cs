using System.Globalization;
using System.Runtime.InteropServices;

namespace Tarvik.Devkit;

/// <summary>What this machine says about itself. A number that it doesn't give is 0.</summary>
public static class Hardware
{
    public const string Kind = "Desktop";
    public const string GraphicsApi = "OpenGLCore";

    public static string OperatingSystem => RuntimeInformation.OSDescription;
    [field: Lasts(As.Cache)] public static string Model => field ??= FirstLine("/sys/devices/virtual/dmi/id/product_name", "") ?? "PC";
    public static string GraphicsName => Gpu.Name;

    public static int GraphicsMemoryMegabytes => Gpu.MemoryMegabytes;
    public static int MemoryMegabytes => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
    public static int ProcessorCount => Environment.ProcessorCount;
    [field: Lasts(As.Cache)] public static string ProcessorName => field ??= ProcessorFact("model name") ?? RuntimeInformation.ProcessArchitecture.ToString();

    public static int ProcessorMegahertz =>
        double.TryParse(ProcessorFact("cpu MHz"), CultureInfo.InvariantCulture, out double megahertz) ? (int)megahertz : 0;

    /// <summary>Two letters. A system without a language counts as English.</summary>
    public static string LanguageCode => CultureInfo.CurrentUICulture is { Name.Length: > 0 } culture ? culture.TwoLetterISOLanguageName : "en";

    /// <summary>In English: "Vietnamese".</summary>
    public static string LanguageName => LanguageCode == "en" ? "English" : CultureInfo.GetCultureInfo(LanguageCode).EnglishName;

    static string? ProcessorFact(string name) => FirstLine("/proc/cpuinfo", name)?.Split(':', 2)[^1].Trim();

    static string? FirstLine(string path, string beginning)
    {
        try
        {
            return File.Exists(path) ? File.ReadLines(path).FirstOrDefault(line => line.StartsWith(beginning, StringComparison.Ordinal)) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
