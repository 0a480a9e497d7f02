namespace Velmora.Tools;

/// <summary>Follows a brightness from frame to frame, and notices when it was lower by so much for a few frames only.</summary>
public sealed class Flicker(double depth)
{
    const int Longest = 3;

    readonly List<double> recent = [];

    /// <summary>True in the frame in which the brightness is back. A value below 0 is none.</summary>
    public bool Ends(double now)
    {
        if (now < 0)
            return false;
        recent.Add(now);
        if (recent.Count > Longest + 2)
            recent.RemoveAt(0);
        for (int dark = 1; dark < recent.Count - 1; dark++)
        {
            if (Math.Min(recent[..dark].Max(), now) - recent[dark] <= depth)
                continue;
            recent.Clear();
            return true;
        }
        return false;
    }
}
