namespace Velmora.Bench;

/// <summary>Tells a hand that rubs from one that turns something: it turns back twice, quickly.</summary>
public sealed class ToAndFro
{
    /// <summary>Stage units that the hand goes before a change of direction counts.</summary>
    const float LeastWay = 30;

    /// <summary>Milliseconds between the two times that it turns back.</summary>
    const float Quickly = 900;

    /// <summary>Milliseconds after which a way from corner to corner was no stroke, but a turn.</summary>
    const float LongestStroke = 1800;

    /// <summary>Where the hand turned back last, and how far it has come from there.</summary>
    Vector2 corner, tip;

    /// <summary>Milliseconds of that; NaN before the first.</summary>
    float turnedAt;

    /// <summary>Milliseconds; NaN until the hand moves.</summary>
    float beganAt;

    /// <summary>Where the hand has been since it began to rub.</summary>
    public List<Vector2> Way { get; } = [];

    public void Begin(Vector2 at)
    {
        (corner, tip, turnedAt, beganAt) = (at, at, float.NaN, float.NaN);
        Way.Clear();
    }

    /// <summary>True when the hand has just proved to be rubbing.</summary>
    public bool Rubs(Vector2 at, float now)
    {
        Way.Add(at);
        beganAt = float.IsNaN(beganAt) ? now : beganAt;
        var way = tip - corner;
        if (way.Length() < LeastWay || Vector2.Dot(at - tip, way) > 0)
        {
            if (Vector2.Distance(at, corner) > way.Length())
                tip = at;
            return false;
        }
        if (Vector2.Distance(at, tip) < LeastWay)
            return false;
        bool again = now - turnedAt < Quickly;
        if (now - (float.IsNaN(turnedAt) ? beganAt : turnedAt) > LongestStroke)
            Way.RemoveRange(0, Math.Max(0, Way.IndexOf(tip)));
        (corner, tip, turnedAt) = (tip, at, now);
        return again;
    }
}
