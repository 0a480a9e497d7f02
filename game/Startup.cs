using Tarvik;

using Velmora.Flow;
using Velmora.Gameplay;
using Velmora.Text;

namespace Velmora;

/// <summary>Everything that happens between the opening of the window and the first frame, in its order.</summary>
public static class Startup
{
    public static StartStep[] Steps =>
    [
        new("data folder", ClaimDataFolder),
        new("Hindi glyph tables", HindiText.Hook),
        new("graphics tier", () => Quality.Choose(Save.Data.gfx)),
        new("window watch", WindowWatch.Boot),
        .. ServiceLayer.Earliest,
        .. ServiceLayer.BeforeScene,
        .. ServiceLayer.AfterScene,
    ];

    /// <summary>Two games on one folder would overwrite each other's progress.</summary>
    static void ClaimDataFolder()
    {
        if (Files.ClaimDataFolder())
            return;
        Log.Warn($"[start] the game is running already on {Files.DataFolder}: this one ends");
        App.Quit(1);
    }
}
