using Tarvik.Services;
using PlayerSave = Velmora.Player.Save;

namespace Velmora.Player;

/// <summary>
/// The server's copy of the save. Its fields are those of <see cref="SaveData"/> that are marked for it, and go up in this order; the cash
/// and the hints travel in records of their own.
/// </summary>
[ZGameDataType("player_save")]
public sealed partial class CloudSave : ZGameData<CloudSave>
{
    public int job = -1;
    public Dictionary<string, JobRecord?>? jobs = [];
    public List<string>? storySeen = [];
    public string? lang = "en";
    public bool langPicked;
    public bool sound = true;
    public bool music = true;
    public bool haptic = true;
    public List<string>? tips = [];
    public List<string>? mats = [];
    public List<string>? packs = [];
    public string? matColor = "blue";
    public List<string>? paints = [];
    public List<string>? propSkins = [];
    public Dictionary<string, string>? propSkin = [];
    public Dictionary<string, int>? adsSeen = [];
    public List<string>? shopSeen = [];
    public bool joinFB;
    public bool joinGroup;
    public List<string>? ftue = [];

    /// <summary>The Unix second at which it was taken from the save; 0 for never.</summary>
    public long savedAt;

    void From(SaveData save)
    {
        SaveMarks.Copy(By.Server, save, this);
        savedAt = DateTimeOffset.UtcNow.ToUnixTimeSeconds();
    }

    void Into(SaveData save)
    {
        SaveMarks.Copy(By.Server, this, save);
        PlayerSave.KeepGreenMat(save);
    }
}
