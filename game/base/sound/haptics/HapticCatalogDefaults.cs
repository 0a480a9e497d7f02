/*
 * Supplies the built-in feel of a code, which HapticCatalog.EnsureAllCodes adds for each code its
 * list lacks. BuildDefault picks the values by code, and its local function Feel turns them into a
 * definition. Each call builds a new object, so changing one leaves later defaults as they were.
 */
namespace Velmora.Base;

public static class HapticCatalogDefaults
{
    public static HapticClipDefinition BuildDefault(HapticCode code)
    {
        // A code without a case of its own gets the class's defaults: intensity and frequency 0.5
        // for 80 ms, played as a continuous swell.
        return code switch
        {
            HapticCode.H0 => Feel("H0 None", HapticCurve.Constant(0), 0, 0, "Khong rung. Dung cho action phu, lap nhieu lan."),
            HapticCode.H1 => Feel("H1 Soft Tick", HapticCurve.Constant(0.18f), 0.5f, 0.04f, "Rung rat nhe, ngan. Tap UI, chon Item.",
                mode: HapticPlaybackMode.Emphasis),
            HapticCode.H2 => Feel("H2 Light Tick", HapticCurve.Constant(0.32f), 0.55f, 0.05f, "Rung nhe. Tap dung, chon dung len.",
                mode: HapticPlaybackMode.Emphasis),
            HapticCode.H3 => Feel("H3 Soft Impact", new((0, 0.55f), (1, 0.15f)), 0.45f, 0.14f, "Rung vua, em. Hoan thanh Box, Clear Box.",
                HapticPriority.Impact, HapticPlaybackMode.Emphasis),
            HapticCode.H4 => Feel("H4 Reward Pulse", new((0, 0.55f), (1, 0.2f)), 0.55f, 0.12f,
                "Rung vua, 2 nhip lien tuc. Booster Animation.", HapticPriority.Reward, repeats: 2),
            HapticCode.H5 => Feel("H5 Celebration", new((0, 0.4f), (0.4f, 1), (1, 0.6f)), 0.7f, 0.26f, "Rung manh. Win Level, nhan ruong.",
                HapticPriority.Celebration),
            HapticCode.E1 => Feel("E1 Soft Error", new((0, 0.35f), (1, 0.1f)), 0.3f, 0.08f,
                "Rung khung ngan. Canh bao, Error. Phai nhe hon Reward.", HapticPriority.Error),
            _ => new HapticClipDefinition { code = code, displayName = code.ToString() },
        };

        // Takes the code from the enclosing call. The gap and sampling step aren't set here and
        // keep the class's 80 ms and 40 ms, so H4's two pulses of 120 ms take 120 + 80 + 120 = 320
        // ms.
        HapticClipDefinition Feel(string name, HapticCurve intensity, float frequency, float seconds, string note,
            HapticPriority priority = HapticPriority.Tick, HapticPlaybackMode mode = HapticPlaybackMode.Continuous, int repeats = 1) =>
            new()
            {
                code = code,
                displayName = name,
                note = note,
                intensityCurve = intensity,
                frequencyCurve = HapticCurve.Constant(frequency),
                durationSec = seconds,
                repeatCount = repeats,
                priority = priority,
                playbackMode = mode,
            };
    }
}
