/*
 * A tap gives the field the panel's focus, and CheatPanel.Tick then calls ReadKeys each frame
 * until Focus is called again. Keys change the value, and Draw shows it: gold while the next key
 * would replace it all, with a bar at its end once typing has begun.
 */
namespace Velmora.Tools;

/// <summary>A number, or with <paramref name="hex"/> a colour code. The first key after a tap replaces what is there.</summary>
public sealed class TextField
{
    static readonly Colour Rim = new(1, 1, 1, 0.12f);

    public readonly Block block = new("field") { height = 60 };

    readonly int longest;
    readonly bool hex;
    bool focused, fresh;
    string value = "";

    public TextField(CheatPanel panel, int longest, float grow, bool hex = false)
    {
        (this.longest, this.hex, block.grow) = (longest, hex, grow);
        CheatUiKit.Fill(block, Colour.Black.WithAlpha(0.4f), 30);
        block.label = CheatUiKit.Letters("t", 28, CheatUiKit.TextMain, bold: true, TextAnchor.MiddleCentre);
        CheatUiKit.Within(block, block.label, 8);
        CheatUiKit.OnTap(block, () =>
        {
            // Focus blurs whichever field had the focus, so the flags are set after it.
            panel.Focus(this);
            (focused, fresh) = (true, true);
            Draw();
        });
        Draw();
    }

    public string Value
    {
        get => value;
        set
        {
            this.value = value;
            Draw();
        }
    }

    /// <summary>Null when it holds no whole number.</summary>
    public int? Number => int.TryParse(value, out int number) ? number : null;

    public void Blur()
    {
        focused = false;
        Draw();
    }

    /// <summary>Whether a key has changed it.</summary>
    public bool ReadKeys()
    {
        if (!focused)
            return false;
        string before = value;
        if (Input.Keyboard(Key.Backspace).WentDown)
            value = fresh || value == "" ? "" : value[..^1];
        for (var key = Key.D0; key <= Key.D9; key++)
            Type(key, (char)('0' + (key - Key.D0)));
        for (var key = Key.A; hex && key <= Key.F; key++)
            Type(key, (char)('A' + (key - Key.A)));
        // Leaving counts as a change even with the same value, since the rim must be redrawn.
        if (Input.Keyboard(Key.Enter).WentDown || Input.Keyboard(Key.Escape).WentDown)
            focused = false;
        else if (value == before)
            return false;
        // Backspace leaves fresh set, so a changed value clears it here.
        fresh &= value == before;
        Draw();
        return true;
    }

    void Type(Key key, char sign)
    {
        if (!Input.Keyboard(key).WentDown)
            return;
        string kept = fresh ? "" : value;
        fresh = false;
        // With longest 3, a fresh 128 and the key 5 give 5; a full field drops further signs.
        if (kept.Length < longest)
            value = kept + sign;
    }

    void Draw()
    {
        block.Text = focused && !fresh ? value + "|" : value;
        block.label!.Colour = focused && fresh ? CheatUiKit.Gold : CheatUiKit.TextMain;
        CheatUiKit.Border(block, 2, focused ? CheatUiKit.Gold : Rim, 30);
    }
}
