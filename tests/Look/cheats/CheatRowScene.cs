/*
 * Pictures the cheat row and what opens from it, one named shot for each state, in English or
 * Vietnamese. Show sets the language and the save, starts the game, and waits until a step is
 * ready before the first shot. Then it goes through the pickers, a board, the automatic play with
 * its toast, and the look mode, each from the state that the one before left.
 */
using Testing;

namespace Look;

/// <summary>The developer's row, its look row and its pickers over a running job, in both of their languages.</summary>
sealed class CheatRowScene(string language) : Exhibit
{
    public CheatRowScene() : this("en") { }

    public override string Name => "cheat-row-" + language;

    public override IEnumerable<Exhibit> Variants => [new CheatRowScene("en"), new CheatRowScene("vi")];

    /// <summary>The window on a common display.</summary>
    public override (int Width, int Height) Size => (547, 972);

    public override string[] Arguments => ["-cheat"];

    protected override void Show()
    {
        Lang.Set(language);
        // Written before the startup steps run, so that the game starts with the row on and at
        // this job.
        var save = Velmora.Player.Save.Data;
        (save.cheatRow, save.job) = (true, 3);
        App.RunSteps(Startup.Steps);
        var cheats = Cheats.Instance!;
        Rig.Until(() => GameFlow.Instance!.StepReady);
        Rig.Seconds(2);
        Shoot("row");

        (string, Action)[] screens =
        [
            ("levels", cheats.OpenPicker), ("pack", () => cheats.OpenPackPicker(0)), ("new-set", () => cheats.OpenPackPicker(1)),
            ("tools", () => cheats.OpenPackPicker(2)), ("lab", () => cheats.OpenPackPicker(3)), ("boards", cheats.OpenMiniPicker),
            ("page", () => cheats.OpenMiniGamePage("tape")),
        ];
        // Nothing is closed between these shots; two frames let each screen be drawn.
        foreach (var (name, open) in screens)
        {
            open();
            Rig.Frames(2);
            Shoot(name);
        }
        cheats.PlayMiniUse(Cheats.MiniInUse()[0].uses, 0);
        Rig.Seconds(1);
        Shoot("board");
        // Exit, board and picker are all closed before the automatic play begins.
        cheats.CloseMiniExit();
        Velmora.MiniGames.MiniGames.Close();
        cheats.ClosePicker();

        cheats.auto.Begin();
        Rig.Seconds(1.5);
        Shoot("auto");
        cheats.auto.Stop("seen");
        Rig.Frames(3);
        Shoot("toast");
        cheats.LookMode = true;
        Rig.Frames(2);
        Shoot("look");
    }
}
