namespace Engine;

/// <summary>A key or mouse button in this frame.</summary>
public readonly record struct Button(bool Pressed, bool WentDown, bool WentUp)
{
    internal bool Changed => WentDown || WentUp;

    internal Button Held => new(Pressed, false, false);

    internal Button Then(bool pressed) => pressed == Pressed ? this : new Button(pressed, pressed, !pressed);
}
