namespace Velmora.Player;

/// <summary>The player's progress and choices. It is stored as JSON under these very names, in this order.</summary>
public sealed class SaveData
{
    /// <summary>The furthest job that the player stands at, from 0; -1 before the first.</summary>
    public int job = -1;

    /// <summary>0, except in snapshots and in old saves: cash lives in <see cref="Economy"/>.</summary>
    public int cash;

    /// <summary>The job last restarted with the retry button; -1 once a job is picked up.</summary>
    public int restarted = -1;

    /// <summary>By device key.</summary>
    public Dictionary<string, JobRecord> jobs = [];

    public List<string> storySeen = [];
    public string lang = "en";

    /// <summary>The player chose the language; until then it follows the system's.</summary>
    public bool langPicked;

    public bool sound = true;
    public bool music = true;
    public bool haptic = true;

    /// <summary>"auto", "high", "medium" or "low".</summary>
    public string gfx = "auto";

    /// <summary>"auto", "30", "60", "120" or "max".</summary>
    public string fps = "60";

    /// <summary>The lessons already taught.</summary>
    public List<string> tips = [];

    /// <summary>The local date, "yyyy-MM-dd", on which the welcome-back talk was last judged.</summary>
    public string lastTalkDay = "";

    public List<string> mats = [];
    public List<string> packs = [];
    public string matColor = "blue";
    public List<string> paints = [];
    public List<string> propSkins = [];

    /// <summary>The skin in use for each prop; the cleaning kit is the prop "kit".</summary>
    public Dictionary<string, string> propSkin = [];

    /// <summary>Rewarded adverts already watched towards each cosmetic item.</summary>
    public Dictionary<string, int> adsSeen = [];

    /// <summary>Shop items whose dot was seen.</summary>
    public List<string> shopSeen = [];

    /// <summary>Items already announced as new in the shop.</summary>
    public List<string> newSeen = [];

    public bool albumNew;
    public bool reviewRated;
    public bool joinFB;
    public bool joinGroup;
    public int reviewAsks;

    /// <summary>Jobs finished since the player was last asked for a rating.</summary>
    public int reviewSince;

    /// <summary>The cheat tools are on; they only show where access to them is granted.</summary>
    public bool cheat = true;

    public bool cheatRow;
    public bool storyOff;
    public bool adsOff;

    /// <summary>The first-time steps already logged.</summary>
    public List<string> ftue = [];

    /// <summary>The shop's note about adverts has been shown.</summary>
    public bool noAdsNotice;

    /// <summary>How many jobs have been paid or fined, and the last amounts, which the stored cash may lack (<see cref="Payday"/>).</summary>
    public int paydays;
    public List<int> lastPays = [];
}

/// <summary>The highest pay for a device's repair, and how often it was repaired.</summary>
public sealed class JobRecord
{
    public int best;
    public int times;
}
