namespace Velmora.Gameplay;

// Taps, double taps and zoom.
public sealed partial class Level
{
    public float firstZoomWheelAt = -1;

    public void Wheel(float dy) { }

    void EndFirstZoom() { }

    void TickWrongTap() { }
}
