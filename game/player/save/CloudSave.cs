using Tarvik.Services;
using PlayerSave = Velmora.Player.Save;

namespace Velmora.Player;

/// <summary>
/// The server's copy of the save. Its fields are those of <see cref="SaveData"/> that follow the player to another machine; the cash and the
/// hints travel in records of their own.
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
        job = save.job;
        jobs = save.jobs.ToDictionary(entry => entry.Key, entry => (JobRecord?)Copy(entry.Value));
        (storySeen, tips, ftue) = ([.. save.storySeen], [.. save.tips], [.. save.ftue]);
        (lang, langPicked, sound, music, haptic) = (save.lang, save.langPicked, save.sound, save.music, save.haptic);
        (mats, packs, paints, propSkins) = ([.. save.mats], [.. save.packs], [.. save.paints], [.. save.propSkins]);
        (propSkin, adsSeen, shopSeen) = (new(save.propSkin), new(save.adsSeen), [.. save.shopSeen]);
        (matColor, joinFB, joinGroup) = (save.matColor, save.joinFB, save.joinGroup);
        savedAt = DateTimeOffset.UtcNow.ToUnixTimeSeconds();
    }

    void Into(SaveData save)
    {
        save.job = job;
        save.jobs = (jobs ?? []).ToDictionary(entry => entry.Key, entry => Copy(entry.Value));
        (save.storySeen, save.tips, save.ftue) = ([.. storySeen ?? []], [.. tips ?? []], [.. ftue ?? []]);
        (save.lang, save.langPicked, save.sound, save.music, save.haptic) = (lang ?? "en", langPicked, sound, music, haptic);
        (save.mats, save.packs, save.paints, save.propSkins) = ([.. mats ?? []], [.. packs ?? []], [.. paints ?? []], [.. propSkins ?? []]);
        (save.propSkin, save.matColor) = (new(propSkin ?? []), matColor ?? "blue");
        PlayerSave.KeepGreenMat(save);
        (save.adsSeen, save.shopSeen) = (new(adsSeen ?? []), [.. shopSeen ?? []]);

        // A reward that was taken stays taken.
        save.joinFB |= joinFB;
        save.joinGroup |= joinGroup;
    }

    static JobRecord Copy(JobRecord? record) => new() { best = record?.best ?? 0, times = record?.times ?? 0 };
}
