namespace Velmora.Bench;

/// <summary>Tells a hand that rubs: it turns back twice, quickly.</summary>
public sealed class ToAndFro
{
    /// <summary>Stage units that the hand goes before a change of direction counts.</summary>
    const float LeastWay = 30;

    /// <summary>Milliseconds between the two times that it turns back.</summary>
    const float Quickly = 900;

    /// <summary>Where the hand turned back last, and how far it has come from there.</summary>
    Vector2 corner, tip;

    /// <summary>Milliseconds of that; NaN before the first.</summary>
    float turnedAt;

    public void Begin(Vector2 at) => (corner, tip, turnedAt) = (at, at, float.NaN);

    /// <summary>True when the hand has just proved to be rubbing.</summary>
    public bool Rubs(Vector2 at, float now)
    {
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
        (corner, tip, turnedAt) = (tip, at, now);
        return again;
    }
}
