namespace Tarvik.UI;

/// <summary>A value between two others, shown by how far a bar is filled and where a knob stands.</summary>
public sealed class Slider : CanvasPart
{
    public float Min { get; set; }
    public float Max { get; set; } = 1;

    public float Value
    {
        get;
        set
        {
            float held = Maths.Clamp(value, Min, Max);
            if (held == field)
                return;
            field = held;
            Show();
            Changed?.Invoke(held);
        }
    }

    /// <summary>Spans the filled part of its parent.</summary>
    public CanvasRect? Fill { get; set => Show(field = value); }

    /// <summary>Stands at the end of the filled part.</summary>
    public CanvasRect? Knob { get; set => Show(field = value); }

    public event Action<float>? Changed;

    public float Share => Maths.InverseLerp(Min, Max, Value);

    void Show(CanvasRect? _ = null)
    {
        if (Fill.Exists())
            Fill.AnchorMax = Fill.AnchorMax with { X = Share };
        if (Knob.Exists())
            (Knob.AnchorMin, Knob.AnchorMax) = (Knob.AnchorMin with { X = Share }, Knob.AnchorMax with { X = Share });
    }
}
