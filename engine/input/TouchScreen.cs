namespace Engine;

/// <summary>A simulated touch screen: an automatic player's fingers take the same road as a person's. Points are screen pixels.</summary>
public static class TouchScreen
{
    // Far from the ids of a real screen's fingers, and below the mouse's.
    [Lasts(As.Count)] static int lastId = 1 << 20;

    public static Finger Press(Vector2 point)
    {
        var finger = new Finger(++lastId);
        finger.MoveTo(point);
        return finger;
    }

    /// <summary>Down in the next frame, up in the one after.</summary>
    public static void Tap(Vector2 point) => Press(point).Lift();

    public sealed class Finger
    {
        internal Finger(int id) => Id = id;

        public int Id { get; }
        public Vector2 Position { get; private set; }
        public bool Pressed { get; private set; } = true;

        public void MoveTo(Vector2 point)
        {
            Position = point;
            if (Pressed)
                Input.ReportTouch(Id, point, pressed: true);
        }

        public void Lift()
        {
            if (Pressed)
                Input.ReportTouch(Id, Position, pressed: false);
            Pressed = false;
        }
    }
}
