using Tarvik.Services;

namespace Velmora.Player;

/// <summary>Lies in the same record as the cash, and says which job's end that cash has last seen. It is no thing to add or take.</summary>
[ResourceInfo(Id)]
public sealed class PayStub : AResource
{
    public const string Id = "pay_stub";

    /// <summary>Counts the ends of jobs.</summary>
    public int Number { get; set; }

    /// <summary>The job that the player stood at afterwards.</summary>
    public int Job { get; set; } = -1;

    public override object Get => Number;
    public override int GetInt => Number;

    protected override bool AddInternal(int amount, string? data) => false;

    protected override bool RemoveInternal(int amount, string? data) => false;

    protected override int SetInternal(int value, string? data) => 0;

    protected override int ResetInternal() => 0;
}
