using GameTests;

namespace Look;

/// <summary>"audit-KEY", for every device: prints the level audit's reports, and shows the device as the job begins.</summary>
sealed class AuditScene() : DeviceExhibit<AuditScene>("audit")
{
    protected override void Show()
    {
        var audit = new LevelAudit(MatBench.Open(Key, Screen.Width, Screen.Height));
        Console.Write($"{Key}\n{audit.AuditLevel(fix: false)}");
        Console.WriteLine($"In the order that the game plays: {(audit.AuditRemoval(null, null) is not "" and var faults ? "\n" + faults : "sound")}");
        Console.WriteLine($"Screws on the stage: {audit.ScrewSizes()}\nShares of the outside: {audit.ExteriorShares()}");
    }
}
