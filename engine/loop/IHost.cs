namespace Engine;

/// <summary>What the frame runs in: a window, an off-screen context, or nothing at all.</summary>
public interface IHost
{
    /// <summary>Whether a person can see it; known once it is open.</summary>
    bool HasWindow { get; }

    /// <summary>Sets <see cref="Screen"/> to its size.</summary>
    void Open();

    /// <summary>Hands what happened since the last frame to <see cref="Input"/>, <see cref="Screen"/> and <see cref="App"/>.</summary>
    void Poll();

    void Draw();

    /// <summary>The player has closed the game, which may still have something to finish.</summary>
    void Hide() { }

    void Close();
}
