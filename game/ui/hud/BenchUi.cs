using Velmora.Gameplay;

namespace Velmora.UI.Style;

/// <summary>The dock at the foot of the stage. For now it holds only the meter, and takes no touches.</summary>
public sealed class BenchUi(Node? parent, BenchWorld world)
{
    public readonly Node? parent = parent;

    public bool StyleStepShown => false;
    public float DockTop => world.h - 200;
    public Rect? GoalRect => null;

    public bool Down(int id, float x, float y) => false;

    public void Move(int id, float x, float y) { }

    public void Up(int id, float x, float y) { }

    public void Layout() { }

    public void SetDockBottom(float bottom) { }

    public void Tick(float dt) { }

    public void SetMeter(string? label, float k) { }

    public void HideMeterIn(float seconds) { }

    public void ShowCleanTools(bool active, Action<string>? onPick, Action? onFlip) { }

    public void HideAll() { }
}
