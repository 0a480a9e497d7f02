using System.Collections;

namespace Velmora.Tools;

// Measuring the frame rate, for ten seconds or through all five presets.
public sealed partial class CheatFab
{
    const float AutoPresetsDelay = 8;

    bool runningAll, autoPresetsDone;
    float autoPresetsWait;

    /// <summary>The command line asks for one run through all presets; that needs no access.</summary>
    bool AutoPresets => !autoPresetsDone && Switches.Has("-gfxpresets");

    /// <summary>It goes on to its end, whoever may see that: half done, it would hold the graphics tier for good.</summary>
    bool Measures => runningAll || GfxTune.Measuring;

    static string Where => Flow is { JobIndex: >= 0 } flow ? $"job {flow.JobIndex + 1} {flow.Job?.key}" : "no job";

    void StartMeasure()
    {
        if (GfxTune.Measuring)
            return;
        Hide();
        GfxTune.Measure(Where, () => Reopen(Lang.Tr("Đo xong", "Measured")));
    }

    void MeasureAllPresets()
    {
        if (!runningAll && !GfxTune.Measuring)
            StartRoutine(RunAll(Where));
    }

    IEnumerator RunAll(string place)
    {
        runningAll = true;
        Hide();
        Log.Info("[gfxtune] all presets: start, " + place);
        for (int k = 0; k < LowPresets.Length; k++)
        {
            ApplyLowPreset(k);
            yield return Wait.RealSeconds(1.5);
            panel!.canvas.Node.Active = false;
            yield return null;
            Display.SaveScreenshot(Files.InData($"gfx_L{k}.png"));
            yield return null;
            yield return null;
            panel.canvas.Node.Active = !shotHidden;

            bool done = false;
            GfxTune.Measure($"{place} {LowPresets[k].name}", () => done = true);
            yield return Wait.Until(() => done);
        }
        runningAll = false;
        Clipboard.Text = GfxTune.Report();
        Log.Info("[gfxtune] all presets: done");
        Reopen(Lang.Tr("Đo xong 5 preset, đã copy kết quả", "5 presets measured, results copied"));
    }

    /// <summary>Unless a mini-game has come up meanwhile.</summary>
    void Reopen(string message)
    {
        if (!shown)
            return;
        Show();
        ShowToast(message);
    }

    void AutoPresetsTick()
    {
        if (!AutoPresets || runningAll || Flow is not { JobIndex: >= 0 } || Busy)
            return;
        autoPresetsWait += Clock.UnscaledDelta;
        if (autoPresetsWait < AutoPresetsDelay)
            return;
        autoPresetsDone = true;
        MeasureAllPresets();
    }
}
