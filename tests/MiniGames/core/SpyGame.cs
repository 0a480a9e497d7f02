/*
 * Lets a test steer a game and read back what reached it. Start, the pointer methods and DemoStart
 * add to Calls in order of arrival, and Tick adds to Ticks, while Draw and Demo leave no note and
 * only run the test's delegate if it is set.
 */
namespace MiniGameTests;

/// <summary>A game that only notes what it is told.</summary>
sealed class SpyGame : MiniGame
{
    public readonly List<string> Calls = [];
    public readonly List<(float Dt, float T)> Ticks = [];
    public Action<VCanvas>? OnDraw;
    public Action? OnDemo;
    /// <summary>
    /// Read anew through NoRestart and WinExtra, so a test may change both in mid-game.
    /// </summary>
    public bool HideRestart;
    public float Extra;

    public override string Key => "spy";
    public override string Title => "Spy";
    public override string Hint => "Do something";
    public override string? BoardHint => "[DO] something";
    public override bool NoRestart => HideRestart;
    public override float WinExtra => Extra;

    public override void Start(int job, int variant) => Calls.Add($"start {job}");
    public override void Tick(float dt, float t) => Ticks.Add((dt, t));
    public override void Draw(VCanvas ctx, float t) => OnDraw?.Invoke(ctx);
    public override void Down(Pt p) => Calls.Add($"down {p}");
    public override void Move(Pt p) => Calls.Add($"move {p}");
    public override void Up(Pt p) => Calls.Add($"up {p}");
    public override void Demo(float k) => OnDemo?.Invoke();

    public override float DemoStart()
    {
        Calls.Add("demo");
        return 1;
    }
}
