/*
 * Lays out the chips that replace the row while `LookMode` is on, in three lines that climb from
 * the row's place. `Build` empties the layer, makes `row` and then calls `BuildLookRow`, so the
 * chips always go into a fresh row. Chips do not update themselves: a tap changes the setting and
 * calls `Build`, which draws the new choice.
 */
namespace Velmora.Tools;

// The look row: it tries out the desk's presets, the times of day and the exploded finale.
public sealed partial class Cheats
{
    const float ChipGap = 4, LineAdvance = 32;

    bool lookMode;

    /// <summary>The look row stands in for the row.</summary>
    public bool LookMode
    {
        get => lookMode;
        set
        {
            lookMode = value;
            Build();
        }
    }

    /// <summary>Shows a preset or time of day that has just been picked, on the desk and at the counter.</summary>
    public static void ShowLook()
    {
        // Either call is skipped when its scene or counter does not exist.
        LookScene.Instance?.Refresh();
        GameFlow.Instance?.counter?.ReapplyLook();
    }

    void BuildLookRow()
    {
        float y = RowTop;
        LookChip("look back", 8, y, 44, Lang.Tr("‹ Về", "‹ Back"), 10, Amber, () => LookMode = false);
        LookLine("slot", 58, y, LookPreset.SlotNames, LookPreset.TimeSlot, LookPreset.SetSlot);
        LookLine("look", 8, y - LineAdvance, LookPreset.ShortNames, LookPreset.Pick, LookPreset.Set);

        bool exploded = ExplodedView.ExplodeFinale;
        var cine = LookChip("look cine", 120, y - 2 * LineAdvance, 64, exploded ? "Cine: on" : "Cine: off", 9, Colour.White, () =>
        {
            // Both the words and the colours of the chip are fixed when it is made, so the switch
            // must be followed by a rebuild.
            ExplodedView.ExplodeFinaleSet = !ExplodedView.ExplodeFinale;
            Build();
        });
        if (exploded)
            ShowPicked(cine);
        LookChip("look replay", 188, y - 2 * LineAdvance, 72, "▶ Finale", 9, Green, () =>
        {
            // The message appears only on a plain false. Without a level the result is null and
            // nothing happens.
            if (flow.Level?.Finale.Exploded.ReplayExplode() == false)
                Dock.ToastMsg(Lang.Tr("Chưa chạy được lúc này", "Not right now"), 1200);
        });
    }

    void LookLine(string name, float x, float y, IReadOnlyList<string> words, int picked, Action<int> pick)
    {
        // Shares what is left between `x` and the right edge's 8 among the chips, after the gaps.
        // With a layer of 480, `x` at 8 and 5 words: (480 - 8 - 8 - 16) / 5 = 89.6.
        float width = (layer!.W - 8 - x - ChipGap * (words.Count - 1)) / words.Count;
        foreach (var (k, word) in words.Index())
        {
            // From seven words on the chips get letters of 8 instead of 9.
            var chip = LookChip($"{name} {k}", x + k * (width + ChipGap), y, width, word, words.Count < 7 ? 9 : 8, Colour.White, () =>
            {
                // The choice must be stored before the scene refreshes and before `Build` reads it
                // back as `picked`.
                pick(k);
                ShowLook();
                Build();
            });
            if (k == picked)
                ShowPicked(chip);
        }
    }

    Picture LookChip(string name, float x, float y, float w, string label, float size, Colour colour, Action tap)
    {
        var chip = Box(name, row, x, y, w, RowH, label, size, out var text);
        text.Colour = colour;
        UiInput.Add(layer!, chip, tap);
        return chip;
    }

    /// <summary>
    /// Finds the parts by the names that `Box` gives them, and must run after `LookChip`, which
    /// sets the text's own colour.
    /// </summary>
    static void ShowPicked(Picture chip)
    {
        var bg = chip.Node.Find("bg")!;
        (bg.Get<Picture>()!.Colour, bg.Find("t")!.Get<Label>()!.Colour) = (Picked, PickedInk);
    }
}
