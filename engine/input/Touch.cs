namespace Engine;

/// <summary>A finger in this frame, in screen pixels. Its id is never 0 and stays for its life. A lifted one is seen once more, not pressed.</summary>
public readonly record struct Touch(int Id, Vector2 Position, bool Pressed, bool Began)
{
    public bool Ended => Id != 0 && !Pressed;
}
