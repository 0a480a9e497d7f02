namespace Velmora.Player;

/// <summary>
/// The player's progress and choices. It is stored as JSON under these very names, in this order. Each field's mark says who keeps it
/// beside the disk: the copying goes by that.
/// </summary>
public sealed class SaveData
{
    /// <summary>The furthest job that the player stands at, from 0; -1 before the first.</summary>
    [Kept(By.Server)] public int job = -1;

    /// <summary>0, except in snapshots and in old saves: cash lives in <see cref="Economy"/>.</summary>
    [Kept(By.DiskOnly)] public int cash;

    /// <summary>The job last restarted with the retry button; -1 once a job is picked up.</summary>
    [Kept(By.DiskOnly)] public int restarted = -1;

    /// <summary>By device key.</summary>
    [Kept(By.Server)] public Dictionary<string, JobRecord> jobs = [];

    [Kept(By.Server)] public List<string> storySeen = [];
    [Kept(By.Server | By.FreshStart)] public string lang = "en";

    /// <summary>The player chose the language; until then it follows the system's.</summary>
    [Kept(By.Server | By.FreshStart)] public bool langPicked;

    [Kept(By.Server | By.FreshStart)] public bool sound = true;
    [Kept(By.Server | By.FreshStart)] public bool music = true;
    [Kept(By.Server | By.FreshStart)] public bool haptic = true;

    /// <summary>"auto", "high", "medium" or "low".</summary>
    [Kept(By.FreshStart)] public string gfx = "auto";

    /// <summary>"auto", "30", "60", "120" or "max".</summary>
    [Kept(By.FreshStart)] public string fps = "60";

    /// <summary>The lessons already taught.</summary>
    [Kept(By.Server)] public List<string> tips = [];

    /// <summary>The local date, "yyyy-MM-dd", on which the welcome-back talk was last judged.</summary>
    [Kept(By.DiskOnly)] public string lastTalkDay = "";

    [Kept(By.Server)] public List<string> mats = [];
    [Kept(By.Server)] public List<string> packs = [];
    [Kept(By.Server)] public string matColor = "blue";
    [Kept(By.Server)] public List<string> paints = [];
    [Kept(By.Server)] public List<string> propSkins = [];

    /// <summary>The skin in use for each prop; the cleaning kit is the prop "kit".</summary>
    [Kept(By.Server)] public Dictionary<string, string> propSkin = [];

    /// <summary>Rewarded adverts already watched towards each cosmetic item.</summary>
    [Kept(By.Server)] public Dictionary<string, int> adsSeen = [];

    /// <summary>Shop items whose dot was seen.</summary>
    [Kept(By.Server)] public List<string> shopSeen = [];

    /// <summary>Items already announced as new in the shop.</summary>
    [Kept(By.DiskOnly)] public List<string> newSeen = [];

    [Kept(By.DiskOnly)] public bool albumNew;
    [Kept(By.DiskOnly)] public bool reviewRated;
    [Kept(By.Server, StaysTrue = true)] public bool joinFB;
    [Kept(By.Server, StaysTrue = true)] public bool joinGroup;
    [Kept(By.DiskOnly)] public int reviewAsks;

    /// <summary>Jobs finished since the player was last asked for a rating.</summary>
    [Kept(By.DiskOnly)] public int reviewSince;

    /// <summary>The cheat tools are on; they only show where access to them is granted.</summary>
    [Kept(By.FreshStart)] public bool cheat = true;

    [Kept(By.FreshStart)] public bool cheatRow;
    [Kept(By.DiskOnly)] public bool storyOff;
    [Kept(By.DiskOnly)] public bool adsOff;

    /// <summary>The first-time steps already logged.</summary>
    [Kept(By.Server)] public List<string> ftue = [];

    /// <summary>The shop's note about adverts has been shown.</summary>
    [Kept(By.DiskOnly)] public bool noAdsNotice;

    /// <summary>How many jobs have been paid or fined, and the last amounts, which the stored cash may lack (<see cref="Payday"/>).</summary>
    [Kept(By.DiskOnly)] public int paydays;
    [Kept(By.DiskOnly)] public List<int> lastPays = [];

    /// <summary>The number of finished jobs after which the shop had news that the player hasn't been told yet; else 0.</summary>
    [Kept(By.DiskOnly)] public int newsDue;
}

/// <summary>The highest pay for a device's repair, and how often it was repaired.</summary>
public sealed class JobRecord
{
    public int best;
    public int times;
}
