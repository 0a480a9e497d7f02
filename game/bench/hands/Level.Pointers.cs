namespace Velmora.Gameplay;

// Fingers on the bench, in stage units and the milliseconds of Now.
public sealed partial class Level
{
    public readonly Gesture g = new();

    /// <summary>The last stage point of each finger that is down.</summary>
    public readonly Dictionary<int, Vector2> ptrs = [];

    public int Fingers => ptrs.Count;

    public void Down(int id, float x, float y, float t) => ptrs[id] = new Vector2(x, y);

    public void Move(int id, float x, float y) => ptrs[id] = new Vector2(x, y);

    public void Up(int id, float x, float y, float t) => ptrs.Remove(id);

    public void ReleaseAll(float t)
    {
        foreach (var (id, at) in ptrs.ToList())
            Up(id, at.X, at.Y, t);
    }

    public void NoteInput()
    {
        hintIdle = 0;
        StopIdleHint();
    }
}
