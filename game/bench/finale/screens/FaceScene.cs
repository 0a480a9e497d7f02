/*
 * Paints a face whose expression follows from the time alone. MoodAt turns the time into a mood
 * and the seconds spent in it, and Draw picks the eyes and the mouth to match.
 */
namespace Velmora.Bench;

/// <summary>A robot's face on a liquid crystal, going through its moods.</summary>
public sealed class FaceScene() : ScreenScene(48, blocky: true)
{
    const int LeftEye = 7, RightEye = 27, EyeY = 9, EyeWidth = 14;

    /// <summary>
    /// Seconds for each mood, in the order of the enum; they add up to the 7.2 that MoodAt wraps
    /// at.
    /// </summary>
    static readonly float[] FaceMoods = [1.6f, 1.2f, 1.4f, 1.2f, 1, 0.8f];
    static readonly Pixel Ink = (226, 242, 188);

    public enum Mood { Happy, Awake, LookingRound, Laughing, Winking, Surprised }

    public override int Height => 44;
    public override Pixel Backdrop => (160, 198, 128);

    public static (Mood mood, float since) MoodAt(float t)
    {
        var (mood, since) = (Mood.Happy, t % 7.2f);
        // At t = 4, taking off 1.6 and 1.2 leaves 1.2, less than the next 1.4, so the face is
        // LookingRound. Stopping at Surprised keeps a rounding error from running past the array.
        while (mood < Mood.Surprised && since >= FaceMoods[(int)mood])
            since -= FaceMoods[(int)mood++];
        return (mood, since);
    }

    public override void Draw(PixelScreen s, float t)
    {
        for (int y = 0; y < s.h; y++)
            s.Row(y).Fill(Pixel.Mix(Pixel.Mix(Backdrop, (148, 188, 120), (float)y / s.h), Pixel.Black, y % 2 * 0.035f));
        var (mood, since) = MoodAt(t);
        int look = mood != Mood.LookingRound ? 0 : (since / 1.4f) switch { < 0.1f => 0, < 0.45f => -3, < 0.55f => 0, < 0.9f => 3, _ => 0 };
        // For a wink the left eye borrows a mood that draws it open, while the right one closes.
        Eye(LeftEye, mood == Mood.Winking ? Mood.Surprised : mood);
        Eye(RightEye, mood);

        if (mood == Mood.LookingRound)
            s.Rect(20 + look / 2, 26, 8, 2, Ink);
        else if (mood == Mood.Laughing)
            s.FaceCup(15, 24, 18, Ink);
        else if (mood == Mood.Surprised)
            s.Sprite8([0x3C, 0x3C, 0xC3, 0xC3, 0x3C, 0x3C], 19, 24, Ink);
        else
            s.FaceCup(17, 24, 14, Ink);

        void Eye(int x, Mood of)
        {
            if (of == Mood.Happy)
                s.FaceCup(x, EyeY, EyeWidth, Ink);
            else if (of is Mood.Laughing or Mood.Winking)
                s.FaceCap(x, EyeY, EyeWidth, Ink);
            else
                s.FaceOpen(x, EyeY, EyeWidth, look, shut: of == Mood.Awake && since is > 0.75f and < 0.9f, Ink);
        }
    }
}
