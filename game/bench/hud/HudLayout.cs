using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>The HUD's boxes for one kind of stage, as the bench's layout file has them.</summary>
/// <param name="StageWidth">Of the stage on which they were measured.</param>
/// <param name="Texts">Sample texts with the widths that they are to have.</param>
public sealed record HudLayout(float StageWidth, Rect Ticket, Rect Paper, Rect Name, Rect Step, Rect Cash, Rect Lcd, JToken? Texts)
{
    /// <summary>What the cash display needs beside the ticket, and the widest that the ticket gets.</summary>
    const float CashRoom = 198, WidestTicket = 192;

    /// <summary>Without a text, the shipped one is read.</summary>
    public static HudLayout Read(string? json, bool pc)
    {
        string kind = pc ? "pc" : "phone";
        var layout = JObject.Parse(json ?? Resources.Text("Bench/layout") ?? "{}")[kind];
        if (layout?["stage"] is not JArray stage || layout["hud"] is not { } hud || layout["ui"]?["rects"] is not { } rects)
            throw new InvalidDataException($"The bench's layout lacks \"stage\", \"hud\" or \"ui\".\"rects\" for \"{kind}\".");
        return new HudLayout(
            (float)stage[0], UiKit.Box(hud["ticket"]), UiKit.Box(rects["ticket"]), UiKit.Box(hud["name"]), UiKit.Box(hud["sname"]),
            UiKit.Box(hud["scr"]), UiKit.Box(rects["lcd"]), layout["texts"]);
    }

    /// <summary>By how much the ticket grows to the left on a stage of that width.</summary>
    public float Widening(float width, bool pc) =>
        pc ? 0 : MathF.Min(width - CashRoom, WidestTicket) - MathF.Min(StageWidth - CashRoom, WidestTicket);

    /// <summary>Sizes a text so that the sample would be as wide as it says, and lets it shrink to <paramref name="cssMin"/>.</summary>
    public static void Calibrate(Label text, JToken? sample, float css, float cssMin)
    {
        float wanted = (float?)sample?["w"] ?? 0;
        float measured = wanted > 0 ? TextKit.Width(text, (string?)sample!["text"], css * UiKit.Adjust) : 0;
        float factor = UiKit.Adjust * (measured > 0 ? wanted / measured : 1);
        (text.Size, text.ShrinkTo, text.Ellipsis) = (css * factor, cssMin * factor, true);
    }
}
