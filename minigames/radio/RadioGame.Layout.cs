namespace Velmora.MiniGames.Radio;

// Where things stand on the panel, for touches and drawing alike.
public sealed partial class RadioGame
{
    const float KNOB_R = 50;
    const float BASE_R = 64;
    const float SPK_R = 50;
    const float ANT_BTN_R = 21;
    const float LampPitch = 40;

    /// <summary>Of the arcs that show how the knob turns.</summary>
    const float GuideRadius = 73;

    public static Pt KnobC => new(Panel.Centre.x, Panel.Bottom - 76);

    public static Box DialB => new(Panel.x + 16, Panel.y + 80, Panel.w - 32, 92);

    public static Box MeterB => new(Panel.x + 34, Panel.y + 202, Panel.w - 68, 96);

    public static float LampY => Panel.y + 188;

    public static float SpkY => Panel.y + 362;

    public static float AntX => Panel.x + 268;

    public static float AntPivotY => Panel.y + 390;

    public static float AntBtnY => Panel.y + 414;

    public float SpkX => hasAnt ? Panel.x + 112 : Panel.Centre.x;

    public override float? FlashY => Board.MessageStrip.y;

    static Box Panel => Board.PANEL;

    float FirstLampX => Panel.Centre.x - (n - 1) * LampPitch / 2;

    /// <summary>The x of a frequency on the dial.</summary>
    public static float FX(float f) => DialB.x + 26 + (f - BAND_LO) / Band * (DialB.w - 52);

    /// <summary>The left button for -1, the right one for +1.</summary>
    public static float AntBtnX(int dir) => AntX + 56 * dir;

    static Pt AntButton(int dir) => new(AntBtnX(dir), AntBtnY);
}
