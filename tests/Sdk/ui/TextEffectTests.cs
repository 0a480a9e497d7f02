/*
 * Checks effects that move a label's letters, and the component that reports new text. Bending and
 * flying in both work through the label's Warp function, which Corners calls by hand on a made-up
 * square for one letter, so tests can see where it would go and how opaque it would be. The two
 * effects may share a label, and must clear up after themselves when they end.
 */
using Tarvik.UI;

namespace SdkTests;

public class TextEffectTests
{
    sealed class Diary : TMP_TextActionBehaviour
    {
        public readonly List<string> Heard = [];

        public override void OnTextChange(string textContent) => Heard.Add(textContent);
    }

    static Label Text(string text)
    {
        var rect = CanvasRect.Create("text", Canvas.Create("canvas").Node);
        rect.Size = new Vector2(300, 60);
        return rect.Node.Add(new Label { Text = text });
    }

    static Vector3[] Corners(Label text, int index, out float opacity)
    {
        PlacedGlyph glyph = default;
        foreach (var one in text.Layout.Glyphs)
            glyph = one.Index == index ? one : glyph;
        Vector3 at = new(glyph.Position, 0);
        Vector3[] corners = [at, at + new Vector3(10, 0, 0), at + new Vector3(0, 10, 0), at + new Vector3(10, 10, 0)];
        // Warp changes the corners in place and returns the opacity; without a Warp they stay as
        // they are, at opacity 1.
        opacity = text.Warp?.Invoke(index, glyph.Position.Y, corners) ?? 1;
        return corners;
    }

    [Fact]
    public void ATextBendsAndStaysBent() => Rig.Run(() =>
    {
        var text = Text("MMMMM");
        text.Node.Add<CurveTmpText>();
        float[] Heights() => [.. Enumerable.Range(0, 5).Select(i => Corners(text, i, out _).Average(corner => corner.Y))];
        float[] heights = Heights();
        Assert.True(heights[0] < heights[1] && heights[1] < heights[2] && heights[3] > heights[4]);
        // Settles outstanding work first, so that the count below rises only through the new text.
        Canvas.PrepareAll();
        int rebuilt = text.Rebuilds;
        text.Text = "WWWWW";
        Canvas.PrepareAll();
        Assert.Equal((rebuilt + 1, true), (text.Rebuilds, Heights()[2] > Heights()[0]));
        text.Node.Add<TMP_TextFlyIn>();
        Rig.Seconds(2);
        // The fly-in is over by now and must not have taken the curve's bend with it.
        Assert.True(Heights()[2] > Heights()[0]);
        text.Node.Get<CurveTmpText>()!.Enabled = false;
        Assert.Null(text.Warp);
    });

    [Fact]
    public void LettersFlyInOneAfterTheOther() => Rig.Run(() =>
    {
        var text = Text("Hello");
        text.Node.Add(new TMP_TextFlyIn { _startAlpha = 0 });
        // The text is hidden as soon as the effect is added, before a frame can show it in full.
        Assert.Equal(0, text.VisibleCharacters);
        Rig.Seconds(0.33);
        var first = Corners(text, 0, out float firstOpacity);
        Corners(text, 4, out float last);
        // The first letter has begun to appear while the fifth has yet to start.
        Assert.True(firstOpacity > 0 && last == 0 && first[0].Y > 0);
        Rig.Seconds(0.5);
        Assert.Equal((null, int.MaxValue), (text.Warp, text.VisibleCharacters));
        Assert.Equal(1, EasingFunctions.Ease(1, EasingType.EaseInOutElastic));
        // 1 - 0.5^5 = 0.96875.
        Assert.Equal(0.96875f, EasingFunctions.Ease(0.5f, EasingType.EaseOutQuint));
    });

    [Fact]
    public void AnActionHearsEachNewTextOnce() => Rig.Run(() =>
    {
        var text = Text("a");
        var diary = new Diary();
        var action = text.Node.Add(new TMP_TextAction { _behaviours = diary });
        foreach (string content in (string[])["b", "b", "c"])
        {
            text.Text = content;
            Rig.Frames(2);
        }
        action.SetText("silent");
        Rig.Frames(2);
        // "a" is heard although "b" replaces it before a frame has run, so adding the action
        // reports the present text. The repeated "b" and the text set through SetText are not
        // reported.
        Assert.Equal(["a", "b", "c"], diary.Heard);
    });
}
