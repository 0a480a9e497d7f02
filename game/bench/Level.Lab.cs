namespace Velmora.Bench;

// The testers' lab plays one part of a device with one kind of work. There is no lab yet.
public sealed partial class Level
{
    public static bool IsLab => false;

    void LabFrame() { }
}
