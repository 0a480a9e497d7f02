using System.Runtime.CompilerServices;

namespace Velmora;

/// <summary>What a room has to ask of those above it: a line for each question, answered here once for the whole program.</summary>
static class Wiring
{
    [ModuleInitializer]
    internal static void Connect()
    {
        Lang.ReadChoice = () => (Save.Data.lang, Save.Data.langPicked);
        Lang.StoreChoice = code =>
        {
            (Save.Data.lang, Save.Data.langPicked) = (code, true);
            Save.Write();
        };
        LevelLangSources.PackFile = device => LevelPacks.ModelPath(device, ".lang.json");
        GameAudio.CmsMaster = () => RemoteValues.SoundMaster;
        Save.Forgotten += AlbumStore.Clear;
        Toolbox.PlugIn();
    }
}
