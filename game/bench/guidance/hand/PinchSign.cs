/*
 * Shows two arrows moving apart and together about a point, with a caption below them or passed on
 * to the caller. At is null while hidden, and this decides whether Tick does anything. Show may be
 * called again while visible: it moves the sign without restarting the motion, which begins anew
 * only after Hide. The caller must call Tick to keep the arrows moving.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>Two arrows that open and close, for the zoom lesson.</summary>
sealed class PinchSign
{
    /// <summary>
    /// Height is the caption's line of 24 with 10.5 above and below.
    /// </summary>
    const float Period = 1.6f, Height = 45, Padding = 21.5f;

    static readonly Keyframes PinchD = Keyframes.Swing(34, 70), PinchA = Keyframes.Swing(0.55f, 1);

    readonly CanvasRect pinch, pinchSay;
    readonly Picture pinchA1, pinchA2;
    readonly Label pinchText;
    readonly Vector2 centre;
    string? laidOut;
    float pinchT;

    public PinchSign(UiLayer layer, JObject layout)
    {
        var (arrow, say, pad) = (UiKit.Box(layout["pinchArrow"]), UiKit.Box(layout["pinchSay"]), (float?)layout["sayShot"]?["pad"] ?? 20);
        centre = arrow.Centre;
        pinch = UiKit.Place(UiKit.NewRect("pinch", layer.stage), 0, 0, 0, 0);
        pinchA1 = HandFigure.Filling("img", HandFigure.Centred("a1", pinch, arrow), UiKit.Load("Tutorial/pinch_arrow"));
        pinchA2 = HandFigure.Filling("img", HandFigure.Centred("a2", pinch, arrow), pinchA1.Sprite);
        pinchSay = UiKit.Place(UiKit.NewRect("say", pinch), say.X, say.Y, say.Width, Height);
        UiKit.Fill(UiKit.Rect("bg", pinchSay, Colour.White, 0, 0, 0, 0, UiKit.Load("Tutorial/say")), -pad, -pad, -pad, -pad);
        pinchText = UiKit.Txt("text", pinchSay, 20, UiKit.HintInk, TextAnchor.MiddleCentre, 0, 10.5f, say.Width, 24);
        UiKit.LineHeight(pinchText, 24);
        Hide();
    }

    public Vector2? At { get; private set; }

    public void Show(Vector2 at, Action<string>? topWords)
    {
        if (At == null)
            pinchT = 0;
        (At, pinch.Position, pinch.Node.Active) = (at, new Vector2(at.X, -at.Y), true);
        string words = Lang.T("Tutorial/PINCH_To_Zoom", "PINCH to zoom");
        topWords?.Invoke(words);
        pinchSay.Node.Active = topWords == null;
        // Measuring and placing the text is repeated only when the words differ from those last
        // laid out, for instance after a change of language.
        if (topWords == null && words != laidOut)
            LayOut(laidOut = words);
        // Poses the arrows at once without advancing the time, so that no old pose is seen.
        Tick(0);
    }

    public void Hide() => (At, pinch.Node.Active) = (null, false);

    public void Tick(float dt)
    {
        if (At == null)
            return;
        pinchT += dt;
        float t = Keyframes.Phase(pinchT, Period);
        // Opposite offsets and angles 180 degrees apart make the arrows mirror each other. Each
        // goes from 34 to 70 in 0.8 s and back.
        Pose(pinchA1, -PinchD.At(t), 135, PinchA.At(t));
        Pose(pinchA2, PinchD.At(t), -45, PinchA.At(t));
    }

    void Pose(Picture arrow, float apart, float degrees, float alpha)
    {
        var holder = arrow.Rect.Parent!;
        (holder.Position, holder.Rotation) = (new Vector2(centre.X + apart, -centre.Y - apart), degrees);
        arrow.Colour = Colour.White.WithAlpha(alpha);
    }

    void LayOut(string words)
    {
        float width = UiKit.Width(pinchText, words);
        TextKit.Words(pinchText, UiKit.HintRich(words));
        UiKit.Place(pinchText, Padding, 10.5f, width, 24);
        // Centred on the point: words 100 wide give a box of 143 from -71.5. Place takes y
        // downwards, so the negated position keeps the height unchanged.
        UiKit.Place(pinchSay, -width / 2 - Padding, -pinchSay.Position.Y, width + 2 * Padding, Height);
    }
}
