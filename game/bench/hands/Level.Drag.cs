/*
 * Keeps the state of a carried part in fields; the methods here leave it untouched.
 */
namespace Velmora.Gameplay;

// Carrying a part, and pointing the player at one.
public sealed partial class Level
{
    public Part? dragging;
    public bool dragFromDevice;

    public Part? backPart;
    public float backSince;
    public bool backArmed;

    public void ClearBack() { }

    public void Guide(List<Part>? targets, Action<Part>? told) { }

    public void Flash(Part part, Colour colour, float seconds, int pulses, float strength) { }

    /// <summary>
    /// True for any point, without asking the camera.
    /// </summary>
    public bool SeatInView(Vector3 seat) => true;
}
