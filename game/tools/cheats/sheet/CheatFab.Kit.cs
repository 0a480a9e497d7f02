/*
 * Makes the titled sections, chips, notes and switch rows that the sheet is put together from. The
 * helpers return the block they made or were given, so calls can be nested inside a row, while the
 * Mark pair recolours chips that already exist. SwitchRow is the one that needs the instance,
 * because it hooks onto onShow to read its setting again.
 */
namespace Velmora.Tools;

// The look of the sheet's rows.
public sealed partial class CheatFab
{
    /// <summary>
    /// Half of this is the corner radius in both Chip and Mark, so the border follows the rounded
    /// ends.
    /// </summary>
    const float ChipHeight = 60;

    static readonly Colour ChipFill = CheatUiKit.Veil(0.1f);

    static Block Section(string title, params ReadOnlySpan<Block> children)
    {
        var head = CheatUiKit.Text(title.ToUpperInvariant(), 20, CheatUiKit.TextSub, bold: true);
        (head.margin, head.label!.LetterSpacing) = (new Sides(4, 18, 0, 8), 8);
        var section = new Block(title);
        section.Add(head);
        foreach (var child in children)
            section.Add(child);
        return section;
    }

    /// <summary>
    /// Without a click action the chip serves as a readout, as the share chips do.
    /// </summary>
    static Block Chip(string text, Action? onClick, Colour? fill = null, Colour? textColor = null)
    {
        var chip = CheatUiKit.ActionButton(text, onClick, fill ?? ChipFill, 24, ChipHeight, ChipHeight / 2);
        if (textColor is { } ink)
            chip.label!.Colour = ink;
        return chip;
    }

    /// <summary>
    /// Alters the given block and replaces only its top margin; the other sides stay.
    /// </summary>
    static Block Spaced(Block row)
    {
        row.margin = row.margin with { Top = 8 };
        return row;
    }

    static Block Grow(Block block, float grow)
    {
        block.grow = grow;
        return block;
    }

    /// <summary>Shows which chip of several is chosen.</summary>
    static void Mark(Block chip, bool on)
    {
        CheatUiKit.Border(chip, 3, on ? CheatUiKit.Gold : Colour.Clear, ChipHeight / 2);
        // Overwrites the text colour either way, so a chip made with its own textColor loses it
        // once marked.
        chip.label!.Colour = on ? CheatUiKit.Gold : CheatUiKit.TextMain;
    }

    /// <summary>
    /// Pairs by index: values needs at least as many entries as chips, in the same order.
    /// </summary>
    static void Mark<T>(IReadOnlyList<Block> chips, IReadOnlyList<T> values, Func<T, bool> chosen)
    {
        foreach (var (i, chip) in chips.Index())
            Mark(chip, chosen(values[i]));
    }

    static Block Note(string text)
    {
        var note = CheatUiKit.Text(text, 20, CheatUiKit.TextSub, wrap: true);
        note.margin = new Sides(4, 8, 4, 0);
        return note;
    }

    /// <summary>A titled switch. A tap anywhere on the row turns it, and it then shows what the setting really holds.</summary>
    Block SwitchRow(string title, string sub, Func<bool> get, Action<bool> set)
    {
        var note = CheatUiKit.Text(sub, 20, CheatUiKit.TextSub, wrap: true);
        note.margin = new Sides(0, 4, 0, 0);
        var words = new Block("words", CheatUiKit.Text(title, 26, CheatUiKit.TextMain, bold: true), note) { grow = 1 };
        var row = CheatUiKit.Row(16, words, CheatUiKit.Switch(out var render));
        row.padding = new Sides(24, 10, 16, 10);
        CheatUiKit.Fill(row, CheatUiKit.Veil(0.06f), 30);
        render(get());
        // The setting can change without this row, as when SetBackground turns CheatView.Solid on,
        // so it is read again at each showing.
        onShow.Add(() => render(get()));
        CheatUiKit.OnTap(row, () =>
        {
            set(!get());
            render(get());
        });
        return row;
    }

    /// <summary>A letter in a tinted disc.</summary>
    static Block Icon(string letter, Colour tint)
    {
        var ink = CheatUiKit.Letters("t", 26, tint, bold: true, TextAnchor.MiddleCentre);
        var icon = new Block("icon") { width = 60, height = 60, label = ink };
        // A radius of 30 on a block of 60 by 60 gives the disc.
        CheatUiKit.Fill(icon, CheatUiKit.Tinted(tint), 30);
        CheatUiKit.Within(icon, ink, 0);
        icon.Text = letter;
        return icon;
    }
}
