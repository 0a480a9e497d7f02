/*
 * Gives tests sample content for finales: the kinds of screen animation, one line for each kind of
 * beat, and a way to lay a file over the game's own. Write saves the text under a data folder and
 * puts that folder at the head of Resources.Folders, so it must run before the resource is loaded.
 */
namespace GameTests;

/// <summary>One beat of every kind, fit for the handheld of job 4; no two move the same part in the same way.</summary>
static class SampleBeats
{
    /// <summary>
    /// ShowKitTests makes a test case of each name, so a kind added here is tested there too.
    /// </summary>
    public static readonly string[] ScreenKinds =
        ["picture", "crt", "bricks", "platformer", "status", "catdance", "camcat", "face", "attract"];

    /// <summary>
    /// The lines have bare keys and single quotes, which strict JSON doesn't allow, so they need a
    /// lenient reader. Each "do" stands here once.
    /// </summary>
    public static readonly string[] All =
    [
        "{do: 'spin', part: 'dpad'}",
        "{do: 'spinup'}",
        "{do: 'sound', sfx: 'chime'}",
        "{do: 'sparkle', part: 'dpad'}",
        "{do: 'glow', part: 'rotate', size: 0.4, color: '#ffb347'}",
        "{do: 'burst'}",
        "{do: 'sweep'}",
        "{do: 'pulse', parts: ['dpad', 'rotate', 'keysSmall'], every: 0.2}",
        "{do: 'shake', amp: 0.08, hz: 6}",
        "{do: 'slide', part: 'rotate', out: -1.5, dur: 1}",
        "{do: 'turn', part: 'dpad', axis: 'y', deg: 45}",
        "{do: 'waves', part: 'speaker', tex: 'note', colors: ['#ffb347', '#8fd3ff'], count: 6, jitter: 1}",
        "{do: 'flash', part: 'glass'}",
        "{do: 'hover', beam: '#8fd3ff', height: 0.5}",
        "{do: 'round'}",
        "{do: 'screen', part: 'screen', anim: 'platformer', boot: 0.5}",
        "{do: 'led', part: 'front', anchor: [0.5, -0.8, -0.8], blink: 1}",
        "{do: 'leds', nodes: ['dpad', 'rotate', 'keysSmall'], mode: 'rainbow', strength: 1}",
        "{do: 'eject', part: 'front', pos: [0, 0, -3], dist: 3, picture: 'heart'}",
        "{do: 'bloom', part: 'screen', item: 0}",
        "{do: 'hop', height: 0.3}",
        "{do: 'warm', node: 'rotate', strength: 1, light: 0.5}",
        "{do: 'pool', size: 3.5}",
        "{do: 'evening', part: 'glass', shade: 'front', dark: 0.5}",
        "{do: 'cats', rise: 0.5}",
        "{do: 'glowon', parts: ['dpad', 'rotate']}",
        "{do: 'face', part: 'glass', pos: [0, -0.3, 0], w: 3.4, h: 3.1}",
        "{do: 'swing', part: 'glass', pivot: [0, 0, -3.5], axis: 'x', deg: 50}",
        "{do: 'tint', part: 'front', colors: ['#ff5a8a', '#5ad0ff']}",
        "{do: 'twirl', part: 'rotate'}",
        "{do: 'jiggle', part: 'keysSmall', axis: 'y', deg: 30}",
        "{do: 'pump', part: 'dpad', by: [0, -0.8, 0]}",
    ];

    /// <summary>Puts this text in the place of one of the game's own files.</summary>
    public static void Write(string resource, string json)
    {
        // A resource "a/b" ends up as a/b.json in this folder; the folder "a" has to be made
        // first, or writing would fail.
        string folder = Files.InData("finale content");
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Join(folder, resource))!);
        File.WriteAllText(Path.Join(folder, resource + ".json"), json);
        Resources.Folders = [folder, .. Resources.Folders];
    }
}
