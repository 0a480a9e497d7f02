/*
 * Pins down the exact text of the save on disk and of the record that goes to the server, and ties
 * both to the Kept marks on SaveData's fields. Stored is loaded and written again, and AsSent
 * takes the server's part out of the client data for comparison with Sent. A second test uses
 * reflection to check that each field is marked and that CloudSave mirrors the marked ones.
 */
using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Tarvik;
using Tarvik.Devkit;
using Tarvik.Services;

namespace GameTests;

public class SaveMarksTests
{
    /// <summary>A record in which every field has a value of its own, as stored files have it. It only ever grows at its end.</summary>
    static readonly string Stored = """
        {"job":7,"cash":0,"restarted":6,"jobs":{"lamp":{"best":12,"times":2},"clock":{"best":9,"times":1}},"storySeen":["s1","s2"],
        "lang":"vi","langPicked":true,"sound":false,"music":false,"haptic":false,"gfx":"low","fps":"30","tips":["t1"],
        "lastTalkDay":"2026-01-02","mats":["green"],"packs":["p1"],"matColor":"green","paints":["c1"],"propSkins":["k1"],
        "propSkin":{"kit":"k1"},"adsSeen":{"k2":3},"shopSeen":["i1"],"newSeen":["n1"],"albumNew":true,"reviewRated":true,
        "joinFB":true,"joinGroup":true,"reviewAsks":2,"reviewSince":3,"cheat":false,"cheatRow":true,"storyOff":true,"adsOff":true,
        "ftue":["f1"],"noAdsNotice":true,"paydays":4,"lastPays":[5,6],"newsDue":15}
        """.ReplaceLineEndings("");

    /// <summary>
    /// The part of Stored that is kept by the server, in the same order, followed by savedAt and
    /// the type name. Fields such as gfx and fps stay on the disk.
    /// </summary>
    static readonly string Sent = """
        {"job":7,"jobs":{"lamp":{"best":12,"times":2},"clock":{"best":9,"times":1}},"storySeen":["s1","s2"],
        "lang":"vi","langPicked":true,"sound":false,"music":false,"haptic":false,"tips":["t1"],
        "mats":["green"],"packs":["p1"],"matColor":"green","paints":["c1"],"propSkins":["k1"],
        "propSkin":{"kit":"k1"},"adsSeen":{"k2":3},"shopSeen":["i1"],"joinFB":true,"joinGroup":true,
        "ftue":["f1"],"savedAt":0,"__type":"player_save"}
        """.ReplaceLineEndings("");

    static string AsSent()
    {
        var record = (JObject)JObject.Parse(AccountManager.Instance.ClientData.ToJson())["gameDatas"]!["player_save"]!;
        // The time of saving differs from run to run, so it is set to 0 as in Sent.
        record["savedAt"] = 0;
        return record.ToString(Formatting.None);
    }

    [Fact]
    public void StoredFilesAndWhatTheServerGetsKeepTheirText() => Rig.Run(() =>
    {
        // Stored must be in place before the steps run, since they load the save.
        Preferences.Set(Save.Key, Stored);
        App.RunSteps([.. ServiceLayer.Earliest, .. ServiceLayer.BeforeScene, .. ServiceLayer.AfterScene, new("watch", CloudSave.Watch)]);
        Save.Write();
        Assert.Equal(Stored, Preferences.GetText(Save.Key));
        Assert.Equal(Sent, AsSent());

        OnlineSave.Come(_ => { });
        // The local record is emptied after the server's copy has arrived, so the fields compared
        // below can only have come back through Take.
        Save.Restore("""{"job":0}""");
        CloudSave.Take();
        var (stored, taken) = (JObject.Parse(Stored), JObject.Parse(Preferences.GetText(Save.Key)));
        Assert.All(SaveMarks.KeptBy(By.Server), field => Assert.Equal(stored[field], taken[field], JToken.DeepEquals));
    });

    [Fact]
    public void EveryFieldSaysWhoKeepsItAndTheServersRecordHasThoseThatAreItsOwn()
    {
        Assert.All(typeof(SaveData).GetFields(), field => Assert.True(
            field.GetCustomAttribute<KeptAttribute>() != null, $"{field.Name} needs a mark: [Kept(By.Server)], [Kept(By.DiskOnly)] ..."));
        const BindingFlags Own = BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly;
        // Names and order must both match, with savedAt last. A new field marked By.Server
        // therefore needs its twin in CloudSave at the same place. DeclaredOnly leaves out what
        // CloudSave inherits.
        Assert.Equal(SaveMarks.KeptBy(By.Server).Append(nameof(CloudSave.savedAt)), typeof(CloudSave).GetFields(Own).Select(field => field.Name));
    }
}
