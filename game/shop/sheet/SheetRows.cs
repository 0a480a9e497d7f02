/*
 * Builds what is written on the paper and keeps hold of the few things that change afterwards.
 * Draw lays out the whole sheet, with the customer's face, the steps and a scrolling list of
 * parts; DrawPeek and DrawNudge put a single line there instead. Each starts from Clear and leaves
 * the paper at the height its contents need. Between drawings, PopTick, Glow and RefreshIcons
 * alter the tick, the glow and the part pictures in place, and do nothing when the present
 * contents have none.
 */
using static Velmora.Shop.JobSheet;

namespace Velmora.Shop;

/// <summary>Writes on the job sheet's paper, and gives it its height: the whole sheet, or the one line of a peek or a nudge.</summary>
sealed class SheetRows
{
    const float PadT = 22, PadX = 8, PadB = 24, StH = 24, StGap = 2, LiH = 57, OneLineH = 34, OneLinePaper = 80, ChipH = 28;

    /// <summary>The album's tab hangs from the ticket over the paper's head, so all that is written begins this much lower.</summary>
    const float TabRoom = 7;

    static readonly Colour Ink = Colour.Hex(0x3B3128), Unknown = Colour.Hex(0xB3A28B), PeekInk = Colour.Hex(0x3F6B24);
    static readonly Colour StOff = Colour.Hex(0x7C6650), StOn = Colour.Hex(0x4A3210), StDone = Colour.Hex(0x5D8A3C);

    readonly UiLayer layer;
    readonly CanvasRect paper, body;
    readonly Picture paperArt;
    readonly PartIcons icons;
    /// <summary>
    /// The part pictures now on the paper, for RefreshIcons to fill again. It must be emptied along
    /// with the body, as Clear does.
    /// </summary>
    readonly List<(Picture Picture, Part Part)> rowIcons = [];
    CanvasRect? tick;
    Picture? glow;

    public SheetRows(UiLayer layer, CanvasRect paper, PartIcons icons)
    {
        (this.layer, this.paper, this.icons) = (layer, paper, icons);
        paperArt = UiKit.Img("paper", paper, null, 0, 0, 0, 0, sliced: true);
        UiKit.Fill(paperArt, -24, -24, -24, -24);
        body = UiKit.Fill(UiKit.NewRect("body", paper), t: TabRoom);
        Clear();
    }

    /// <summary>The customer's id in the cast.</summary>
    public string? FaceCast { get; set; }

    public SheetList? List { get; private set; }

    float Inner => paper.Size.X - 2 * PadX;

    static string StrangeName => Lang.T("Sheet/Strange_Part", "Strange part");

    public void Clear()
    {
        StyleKit.Clear(body);
        rowIcons.Clear();
        (List, tick, glow) = (null, null, null);
        PaintPaper();
    }

    /// <summary>A sheet that is switched off never needs its paper painted.</summary>
    public void PaintPaper()
    {
        if (Enabled)
            paperArt.Sprite ??= UiKit.Load("Sheet/paper");
    }

    /// <param name="room">The height of the window that the paper hangs in.</param>
    public void Draw(Sheet sheet, float room)
    {
        // Read before Clear drops the list. The new list takes it over and clamps it, so a redraw
        // doesn't throw the player back to the top.
        float scroll = List?.Scroll ?? 0;
        Clear();
        // Four steps need 26 * 4 - 2 = 102, and 112 with the 10 below them. A single step needs
        // 24, which is raised to 52 to leave room for the face.
        float headH = MathF.Max((StH + StGap) * sheet.tasks.Count - StGap, 52) + 10;
        Plate("head line", body, "Sheet/head_line", new Rect(PadX, PadT, Inner, headH), 4);
        UiKit.Img("face frame", body, UiKit.Load("Sheet/face_frame"), 7, 16, 66, 66);
        AddFace(15, 24);
        foreach (var (i, step) in sheet.tasks.Index())
            AddStep(step, new Rect(72, PadT + (StH + StGap) * i, Inner - 68, StH));

        // With four steps top is 140, and a room of 500 leaves 500 - 7 - 140 - 44 = 309 for the
        // list. Five parts take 285 and fit; ten would take 570, so the list stays 309 high and
        // scrolls. A small room can't press it below 120.
        float top = headH + 28, rowsH = LiH * sheet.parts.Count, listH = MathF.Min(rowsH, MathF.Max(room - TabRoom - top - 44, 120));
        List = new SheetList(layer, body, new Rect(PadX + 2, top, Inner - 4, listH), rowsH, scroll);
        // While mending, the first part that still has an issue is lit. In the other phases an
        // issue alone lights no row.
        var fixNext = sheet.phase == "fix" ? sheet.parts.Find(row => row.issue != null) : null;
        float width = Inner - 6 - (List.Max > 0 ? SheetList.BarWidth : 0);
        foreach (var (i, row) in sheet.parts.Index())
            AddPart(sheet, row, highlighted: row == fixNext || row.state == PartState.Next, new Rect(0, LiH * i, width, LiH));
        paper.Size = paper.Size with { Y = TabRoom + top + listH + PadB };
    }

    public void DrawPeek(string key, string label)
    {
        var row = OneLine("peekrow");
        float w = row.Size.X;
        Plate("bg", row, "Sheet/peekrow", new Rect(0, 0, w, OneLineH), 4);
        float left = BigIcon(row, key, 2) + 6;
        Line("l", row, label, 18, 11, PeekInk, new Rect(left, 0, w - left - 44, OneLineH));
        tick = UiKit.PlaceCentre(UiKit.Img("tick", row, UiKit.Load("Sheet/tick"), 0, 0, 0, 0), w - 23, OneLineH / 2, 34, 34);
        PopTick(0);
    }

    /// <summary>Points at the part, or without one at the step.</summary>
    public void DrawNudge(Sheet sheet, SheetPart? part, Step? step)
    {
        var row = OneLine("nudgerow");
        float w = row.Size.X;
        Plate("bg", row, "Sheet/nudgerow", new Rect(0, 0, w, OneLineH), 20);
        glow = Plate("glow", row, "Sheet/nudgerow_glow", new Rect(0, 0, w, OneLineH), 20);
        Glow(0);

        bool strange = part != null && IsStrange(sheet, part);
        if (part != null)
            AddIcon("img", row, part.part, new Rect(4, 2, 30, 30), strange ? Colour.Black.WithAlpha(0.34f) : Colour.White);
        // Without a part there must be a step, whose key and label are then used.
        float left = part != null ? 42 : BigIcon(row, step!.key, 0) + 4;
        var hand = UiKit.Load("Sheet/hand");
        var size = hand?.Size ?? new Vector2(41, 27);
        UiKit.Img("hand", row, hand, w - size.X - 6, 3.5f, size.X, size.Y);
        Line("l", row, strange ? StrangeName : part?.name ?? step!.label, 17, 9, StOn, new Rect(left, 0, w - left - size.X - 10, OneLineH));
    }

    /// <summary>The tick grows from nothing and turns upright.</summary>
    public void PopTick(float k)
    {
        // At 0 the tick has no size and leans by 40; at 1 it is full and upright. Below 0 the size
        // stays 0, and above 1 it grows past full.
        tick?.Scale = new Vector2(MathF.Max(k, 0));
        tick?.Rotation = 40 * (1 - k);
    }

    public void Glow(float alpha) => glow?.Colour = Colour.White.WithAlpha(Maths.Clamp01(alpha));

    public void RefreshIcons()
    {
        foreach (var (picture, part) in rowIcons)
            picture.Texture = icons.Of(part);
    }

    /// <summary>The player has not seen a part that is still inside.</summary>
    static bool IsStrange(Sheet sheet, SheetPart row) => sheet.phase == "apart" && row.state != PartState.Out;

    static (string[] Codes, bool Dimmed) ChipsOf(Sheet sheet, SheetPart row)
    {
        string[] screws = row.screws >= 1 ? [$"screws_{Math.Min(row.screws, 12)}"] : [];
        string[] mended = row.@fixed switch { "dirt" => ["ok_cleaned"], "broken" => ["ok_fixed"], _ => [] };
        // The first arm that fits wins, so their order counts. A part still inside tells its
        // screws and not its issue, and an open issue comes before ok_out. What was mended says
        // how in the fix phase, such as ok_cleaned for dirt.
        return (sheet.phase, row.state, row.issue) switch
        {
            ("apart", not PartState.Out, _) => (screws, false),
            ("build" or "done", PartState.Out, _) => (["ok_fitted"], true),
            (_, _, { } issue) => ([issue], false),
            ("apart", _, _) => (["ok_out"], true),
            ("fix", _, _) => (mended is [] ? ["ok_out"] : mended, true),
            _ => ([.. mended, .. screws], false),
        };
    }

    /// <summary>
    /// The code is cut at the underscore: screws_3 gives the art "screws" and the words "×3
    /// screws", while ok_cleaned gives the art "ok". A code that fits no other arm reads as Out.
    /// </summary>
    static (string Art, string Words, string Sample) ChipWords(string code) => code.Split('_') switch
    {
        ["screws", var count] =>
            ("screws", $"×{count} {(count == "1" ? Lang.Word("Art/Screw", "screw") : Lang.Word("Art/Screws", "screws"))}", "×3 screws"),
        ["broken"] => ("broken", Lang.Word("Art/Fix_It", "Fix it"), "Fix it"),
        ["dirt"] => ("dirt", Lang.Word("Art/Clean_It", "Clean it"), "Clean it"),
        [_, "cleaned"] => ("ok", "✓ " + Lang.Word("Art/Cleaned", "Cleaned"), "✓ Cleaned"),
        [_, "fitted"] => ("ok", "✓ " + Lang.Word("Art/Fitted", "Fitted"), "✓ Fitted"),
        [_, "fixed"] => ("ok", "✓ " + Lang.Word("Art/Fixed", "Fixed"), "✓ Fixed"),
        _ => ("ok", "✓ " + Lang.Word("Art/Out", "Out"), "✓ Out"),
    };

    /// <summary>Chips that are too wide for their row shrink together.</summary>
    static void AddChips(CanvasRect row, string[] codes, float y)
    {
        // Drawn first and placed afterwards, since the scale depends on the widths of all of them.
        var chips = Array.ConvertAll(codes, code =>
        {
            var (art, words, sample) = ChipWords(code);
            return WordArt.Draw("chip " + code, row, "Sheet/chip_" + art, RtlText.Fix(words)!, sample, 0, 0, ChipH).Rect;
        });
        // Neighbours overlap by 5. Chips of 100 and 90 need 95 + 85 - 3 = 177; a row 210 wide has
        // 146 for them, so both shrink to about 0.82. Without chips the sum is -3, and the 1
        // stands in as the divisor.
        float scale = MathF.Min(1, (row.Size.X - 64) / MathF.Max(chips.Sum(chip => chip.Size.X - 5) - 3, 1)), x = 58;
        foreach (var chip in chips)
        {
            (chip.Scale, chip.Position) = (new Vector2(scale), new Vector2(x - 4 * scale, -y - ChipH / 2 * (1 - scale)));
            x += scale * (chip.Size.X - 5);
        }
    }

    static Picture Plate(string name, CanvasRect parent, string path, Rect face, float margin)
    {
        // The art has a margin round its face, so callers give the face's place and the picture is
        // made larger by that margin.
        var plate = UiKit.Shot(name, parent, UiKit.Load(path), face.Grown(margin));
        plate.Sliced = true;
        return plate;
    }

    static Label Line(string name, CanvasRect parent, string words, float css, float smallest, Colour ink, Rect box) =>
        UiKit.Fitted(UiKit.Txt(name, parent, css, ink, TextAnchor.MiddleLeft, box.X, box.Y, box.Width, box.Height), words, smallest / css);

    /// <returns>Its width.</returns>
    static float BigIcon(CanvasRect row, string key, float x)
    {
        var icon = UiKit.Load($"Sheet/ic_{key}_big");
        return UiKit.Shot("e", row, icon, new Rect(new Vector2(x, 3), icon?.Size ?? new Vector2(43, 28))).Rect.Size.X;
    }

    CanvasRect OneLine(string name)
    {
        Clear();
        paper.Size = paper.Size with { Y = TabRoom + OneLinePaper };
        return UiKit.Place(UiKit.NewRect(name, body), PadX + 4, PadT, Inner - 8, OneLineH);
    }

    void AddFace(float x, float y)
    {
        const float circle = 50;
        var face = UiKit.Rect("face", body, Colour.Hex(0xE2D4BB), x, y, circle, circle, UiKit.Circle());
        face.Node.Add<ShapeClip>();
        if (CastFace.Of(FaceCast, "neutral") is not { } found)
            return;
        // A face 70 across gets a scale of 0.5 and so takes 35 of the circle's 50.
        float scale = 0.7f * circle / found.FaceSize;
        var middle = found.Face + new Vector2(0, 0.1f * found.FaceSize);
        UiKit.Shot("pic", face, null, new Rect(new Vector2(circle / 2) - middle * scale, found.Size * scale)).Texture = found.Picture;
    }

    void AddStep(Step step, Rect box)
    {
        var line = UiKit.Place(UiKit.NewRect("st " + step.key, body), box.X, box.Y, box.Width, box.Height);
        var ink = step.done ? StDone : step.on ? StOn : StOff;
        if (step.on && !step.done)
            Plate("on", line, "Sheet/st_on", new Rect(default, box.Size), 4);
        UiKit.Img("e", line, UiKit.Load("Sheet/ic_" + step.key), -1, 0.5f, 28, 23);
        var count = UiKit.Txt("n", line, 15, ink, TextAnchor.MiddleRight, 0, 0, box.Width - 6, StH);
        count.Text = step.done ? "✓" : step.on ? $"{step.n}/{step.of}" : "";
        // Keeps the label clear of the count: in a box 152 wide a count of 24 takes 30, which
        // leaves the label 152 - 35 - 30 = 87.
        float taken = count.Text == "" ? 0 : UiKit.Width(count, count.Text) + 6;
        Line("l", line, step.label, 15, 9, ink, new Rect(29, 0, MathF.Max(box.Width - 35 - taken, 10), StH));
    }

    void AddPart(Sheet sheet, SheetPart part, bool highlighted, Rect box)
    {
        var (chips, dimmed) = ChipsOf(sheet, part);
        bool strange = IsStrange(sheet, part);
        // Needs the list, so Draw makes it before the first part.
        var row = UiKit.Place(UiKit.NewRect("li " + part.part.Id, List!.Content), box.X, box.Y, box.Width, box.Height);
        // A highlighted row stays at full strength even when its chip would dim it.
        row.Node.Add<OpacityGroup>().Opacity = dimmed && !highlighted ? UiKit.DarkAlpha(0.55f) : 1;
        Plate("bg", row, highlighted ? "Sheet/li_next" : "Sheet/li_line", new Rect(default, box.Size), 4);
        AddIcon("ic", row, part.part, new Rect(4, 4, 48, 48),
            strange ? Colour.Black.WithAlpha(UiKit.DarkAlpha(highlighted ? 0.34f : 0.18f)) : Colour.White);

        // Without chips the name sits near the middle of the row; with them it moves up by 11 to
        // make room below.
        float top = chips.Length > 0 ? 8.2f : 19.2f;
        var name = Line(
            "t", row, strange ? StrangeName : part.name, 16, 9, strange ? Unknown : Ink, new Rect(58, top - 1.5f, box.Width - 66, 17.6f));
        name.Style = name.Style with { Italic = strange };
        AddChips(row, chips, top + 15.6f);
    }

    void AddIcon(string name, CanvasRect row, Part part, Rect box, Colour tint)
    {
        // icons.Of may render on the spot, so a sheet opened before WarmOne has been through its
        // parts costs more to draw.
        var picture = UiKit.Shot(name, row, null, box);
        (picture.Texture, picture.Colour) = (icons.Of(part), tint);
        rowIcons.Add((picture, part));
    }
}
