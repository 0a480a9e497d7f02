using System.Diagnostics;

namespace Kill;

/// <summary>
/// The game up to its first job, which sells a mat and kills itself after so many writes; with 0 it only says what it finds.
/// </summary>
static class SaleVictim
{
    public const string Switch = "-sale", Mat = "slate";
    public const int Cash = 100;

    public static int Run(string folder, int killAfter)
    {
        Log.Printed = LogLevel.Warning;
        Files.DataFolder = folder;
        App.Start(new NoWindow(), Startup.Steps[..Array.FindIndex(Startup.Steps, step => step.Name == "mini-game warm-up")]);
        if (killAfter == 0)
        {
            Console.WriteLine($"{Economy.Cash} {Cosmetics.OwnsMat(Mat)} {Cosmetics.MatColor}");
            return 0;
        }

        Economy.Set(Cash);
        int writes = 0, main = Environment.CurrentManagedThreadId;
        Files.Written += _ =>
        {
            if (Environment.CurrentManagedThreadId == main && ++writes == killAfter)
                Process.GetCurrentProcess().Kill();
        };
        if (Cosmetics.BuyMat(Mat))
            Console.WriteLine($"{PaydayVictim.Survived} {writes}");
        return 0;
    }
}
