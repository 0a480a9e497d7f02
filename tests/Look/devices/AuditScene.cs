using GameTests;

namespace Look;

/// <summary>"audit-KEY", for every device: prints the level audit's reports, and shows the device as the job begins.</summary>
sealed class AuditScene(string key) : Exhibit
{
    public AuditScene() : this("") { }

    public override string Name => "audit-" + key;

    public override IEnumerable<Exhibit> Variants => GameLevels.Keys.Select(each => new AuditScene(each));

    protected override void Show()
    {
        var audit = new LevelAudit(MatBench.Open(key, Screen.Width, Screen.Height));
        Console.Write($"{key}\n{audit.AuditLevel(fix: false)}");
        Console.WriteLine($"In the order that the game plays: {(audit.AuditRemoval(null, null) is not "" and var faults ? "\n" + faults : "sound")}");
        Console.WriteLine($"Screws on the stage: {audit.ScrewSizes()}\nShares of the outside: {audit.ExteriorShares()}");
    }
}
