namespace Tarvik.UI;

/// <summary>Bends a line of text along a curve, and keeps it bent whatever is written.</summary>
public sealed class CurveTmpText : Component
{
    const float Ahead = 0.0001f;

    /// <summary>Unless it is set, the one on the same node.</summary>
    public Label? text;

    /// <summary>The curve spans the text's rectangle, otherwise its letters.</summary>
    public bool dependOnRectBound = true;

    public Curve vertexCurve = new(
        new(0, 0) { Out = 30, OutWeight = 0.01f }, new(0.5f, 0.25f), new(1, 0) { In = -30, InWeight = 0.01f });

    /// <summary>The height of the curve's 1.</summary>
    public float yCurveScaling = 100;

    float left, width;

    /// <summary>After a change of its settings.</summary>
    public void RefreshText()
    {
        if (Node.ActiveInScene)
            WarpText();
    }

    public void WarpText()
    {
        text = text.IfAlive() ?? Node.Get<Label>();
        // Letters that fly in do so along the curve.
        text?.Warp = Bend + (text.Warp - Bend);
        text?.WarpAgain();
    }

    protected override void OnEnabled() => RefreshText();

    protected override void OnDisabled()
    {
        if (text.Exists())
            text.Warp -= Bend;
    }

    float Bend(int index, float baseline, Span<Vector3> corners)
    {
        var span = dependOnRectBound ? text!.Rect.Area : text!.Ink ?? default;
        (left, width) = (span.X, MathF.Max(span.Width, Ahead));
        var middle = new Vector2((corners[0].X + corners[3].X) / 2, baseline);
        float along = (middle.X - left) / width;
        float height = vertexCurve.At(along) * yCurveScaling, next = vertexCurve.At(along + Ahead) * yCurveScaling;
        var turn = Matrix3x2.CreateRotation(MathF.Atan2(next - height, width * Ahead));
        foreach (ref var corner in corners)
            corner = new Vector3(Vector2.Transform(corner.XY - middle, turn) + middle + new Vector2(0, height), corner.Z);
        return 1;
    }
}
