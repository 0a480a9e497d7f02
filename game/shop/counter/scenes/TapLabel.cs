/*
 * Shows a label at the top of the stage, built at the first Show and kept for later ones. Two
 * clocks drive it: Tick runs its coming and going, TickWaitDots the dots. ShowWaitDots does
 * nothing until Show(true) has built the layer, so that call has to come first.
 */
namespace Velmora.Shop;

/// <summary>The pill that asks for a tap on the parcel; while the job isn't ready yet, three dots bounce in it.</summary>
public sealed class TapLabel(Node root)
{
    const string Art = "Counter/openbox";
    const float Height = 58, CentreY = 121, Margin = 24, DotSize = 13, DotStep = 24;

    static readonly Colour Cream = Colour.Hex(0xF6EAD2);

    UiLayer? labelLayer;
    CanvasRect labelBox = null!;
    OpacityGroup labelGroup = null!;
    Label labelText = null!;
    Picture[]? waitDots;
    /// <summary>
    /// labelT counts the seconds since the last accepted Show, waitT those since the dots came; -1
    /// stops either clock.
    /// </summary>
    float labelT = -1, waitT = -1, labelK = 1;
    /// <summary>
    /// False from the moment the label is told to go, though the layer stays shown until the fade
    /// has ended.
    /// </summary>
    bool labelIn;

    public bool Shown => labelLayer?.Shown == true;
    public bool DotsShown => waitT >= 0;

    /// <summary>Where it lies on the stage; none while it doesn't show.</summary>
    public Rect? Box => labelLayer is { Shown: true } layer ? UiInput.StageRect(layer, labelBox) : null;

    public void Show(bool on)
    {
        if (on ? UiKit.World == null : !labelIn)
            return;
        (labelIn, labelT) = (on, 0);
        if (!on)
            return;
        labelLayer ??= Build();
        TextKit.Words(labelText, Lang.T("Counter/Open_The_Box", "Open the box"));
        UiKit.PlaceCentre(labelBox, 0, CentreY, UiKit.Width(labelText, labelText.Text) * labelK + 44, Height);
        labelBox.AnchorMin = labelBox.AnchorMax = new Vector2(0.5f, 1);
        labelLayer.Shown = true;
        // Puts scale and opacity at their start, so that the label doesn't appear in the state it
        // was left in.
        Tick(0);
    }

    public void ShowWaitDots(bool on)
    {
        if (labelLayer == null)
            return;
        waitDots ??= [.. Enumerable.Range(0, 3).Select(i => UiKit.Rect("wait " + i, labelBox, Cream, 0, 0, 0, 0, UiKit.Circle()))];
        foreach (var dot in waitDots)
            dot.Node.Active = on;
        (labelText.Enabled, waitT) = (!on, on ? 0 : -1);
        TickWaitDots(0);
    }

    public void Tick(float dt)
    {
        if (labelLayer == null || labelT < 0)
            return;
        labelT += dt;
        float spring = UiKit.Bezier(0.3f, 1.6f, 0.5f, 1, Maths.Clamp01(labelT / 0.35f)), fade = UiKit.EaseCss(Maths.Clamp01(4 * labelT));
        labelBox.Scale = new Vector2(labelIn ? 0.6f + 0.4f * spring : 1 - 0.2f * spring);
        labelGroup.Opacity = labelIn ? fade : 1 - fade;
        // The fade takes 0.25 s, so nothing visible is cut off at 0.3.
        if (!labelIn && labelT >= 0.3f)
            (labelLayer.Shown, labelT) = (false, -1);
    }

    public void TickWaitDots(float realDt)
    {
        if (waitT < 0 || waitDots == null)
            return;
        waitT += realDt;
        for (int i = 0; i < waitDots.Length; i++)
        {
            // Each dot starts 0.2 s after the one before and repeats every 1.2 s, half of it up
            // and half down. At waitT 0.6 the first has phase 0.5 and is at its top, while the
            // third, with own 0.2, is still rising.
            float own = waitT - 0.2f * i, phase = Maths.Repeat(own, 1.2f) / 1.2f;
            float up = own < 0 ? 0 : phase < 0.5f ? UiKit.EaseInOutCss(2 * phase) : 1 - UiKit.EaseInOutCss(2 * (phase - 0.5f));
            UiKit.PlaceCentre(waitDots[i], labelBox.Size.X / 2 + DotStep * (i - 1), Height / 2 + 2 - 5 * up, DotSize, DotSize);
            waitDots[i].Colour = Cream.WithAlpha(0.4f + 0.6f * up);
        }
    }

    UiLayer Build()
    {
        var layer = new UiLayer("Counter Label", 20, root);
        labelBox = UiKit.NewRect("open the box", layer.stage);
        labelGroup = labelBox.Node.Add<OpacityGroup>();
        UiKit.Fill(UiKit.Img("pill", labelBox, UiKit.Load(Art), 0, 0, 0, 0, sliced: true), -Margin, -Margin, -Margin, -Margin);
        labelText = UiKit.Txt("words", labelBox, 24, Cream, TextAnchor.MiddleCentre, 0, 0, 0, 0, stroke: false);
        labelText.Wrap = false;
        UiKit.Fill(labelText, 0, -1, 0, 1);
        float wanted = (float?)UiKit.Json(Art)?["pill"]?["text"]?["w"] ?? 145.5f, english = UiKit.Width(labelText, "Open the box");
        // The scale that brings the English words to the wanted width; Show uses it for the words
        // of other languages, too. If the English measures 120, it is 145.5 / 120 = 1.2125. A
        // width of 1 or less gives 1, which avoids dividing by zero.
        labelK = english > 1 ? wanted / english : 1;
        labelText.Rect.Scale = new Vector2(labelK);
        return layer;
    }
}
