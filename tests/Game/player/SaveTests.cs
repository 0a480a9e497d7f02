/*
 * Checks that the player's record and cash survive kills, damage, refused writes and old formats.
 * Most tests change Save.Data or the raw text in Preferences, go through Kill or Rig.Restart, and
 * read what is loaded afterwards. Kill first drops what was not flushed, whereas Rig.Restart alone
 * lets the game store things as it quits. Save.Damaged is the flag that must outlive both until it
 * is cleared.
 */
namespace GameTests;

public class SaveTests
{
    /// <summary>What wasn't flushed is lost, as in a kill.</summary>
    static void Kill()
    {
        Preferences.Reload();
        Rig.Restart();
    }

    [Fact]
    public void WhatIsWrittenSurvivesAKill() => Rig.Run(() =>
    {
        Save.Data.job = 4;
        Save.Data.jobs["lamp"] = new JobRecord { best = 12, times = 2 };
        Save.SetTip("mendry.turnTaught");
        Save.Data.job = 5;
        // The tip is known already, so this call writes nothing and job 5 is lost in the kill. The
        // first SetTip had stored job 4 along with the tip.
        Save.SetTip("mendry.turnTaught");
        Kill();
        Assert.Equal((4, 12), (Save.Data.job, Save.Data.jobs["lamp"].best));
        Assert.Equal(["mendry.turnTaught"], Save.Data.tips);
        Assert.StartsWith("""{"job":4,"cash":0,"restarted":-1,"jobs":{"lamp":{"best":12,"times":2}},""", Preferences.GetText(Save.Key));
    });

    /// <summary>
    /// A record without a list of mats gets its matColor as an owned one. Green then stays in use,
    /// while slate gives way to blue; with slate in the list, it stays in use too. Null lists
    /// become empty ones.
    /// </summary>
    [Theory]
    [InlineData("""{"job":3,"mats":null,"matColor":null,"tips":null,"ftue":null}""", "blue", "")]
    [InlineData("""{"job":3,"matColor":"slate"}""", "blue", "slate")]
    [InlineData("""{"job":3,"matColor":"slate","mats":["slate"]}""", "slate", "slate")]
    [InlineData("""{"job":3,"matColor":"green"}""", "green", "green")]
    public void OldRecordsAreRepaired(string stored, string mat, string owned) => Rig.Run(() =>
    {
        Preferences.Set(Save.Key, stored);
        Assert.Equal((3, mat, owned), (Save.Data.job, Save.Data.matColor, string.Join(',', Save.Data.mats)));
        Assert.Empty(Save.Data.tips.Concat(Save.Data.ftue));
    });

    [Theory]
    [InlineData(250, 250)]
    [InlineData(-5, 0)]
    public void OldCashIsMovedOnce(int old, int cash) => Rig.Run(() =>
    {
        Preferences.Set("velmora.cash", old);
        // Reading the save moves the old amount, which goes to Economy and not into the record's
        // cash field. A negative amount becomes 0.
        Assert.Equal(0, Save.Data.cash);
        Kill();
        Assert.Equal((0, cash), (Save.Data.cash, Economy.Cash));
    });

    /// <summary>
    /// Text that parses isn't enough: a bare number, null, an empty object and a job out of range
    /// all count as damage.
    /// </summary>
    [Theory]
    [InlineData(true, 6, """{"job":7,"jo""")]
    [InlineData(false, -1, """{"job":7,"jo""")]
    [InlineData(true, 6, "7")]
    [InlineData(true, 6, "null")]
    [InlineData(true, 6, "{}")]
    [InlineData(true, 6, "")]
    [InlineData(true, 6, """{"job":2147483647}""")]
    [InlineData(true, 6, """{"job":-9}""")]
    public void AnUnreadableRecordIsKeptAsideAndTheLastGoodOneUsed(bool playedBefore, int job, string damage) => Rig.Run(() =>
    {
        // Each write keeps the one before as the last good record. After 6 and 7 the damage
        // replaces 7, so 6 comes back; without earlier writes the job is -1.
        for (int played = 6; playedBefore && played <= 7; played++)
        {
            Save.Data.job = played;
            Save.Write();
        }
        Preferences.Set(Save.Key, damage);
        Rig.Restart();
        Rig.ExpectLog("[save] unreadable");
        Assert.Equal((job, true), (Save.Data.job, Save.Damaged));

        // An ordinary write must neither clear the flag nor overwrite the damaged text that was
        // put aside.
        Save.Write();
        Kill();
        Assert.Equal((job, true), (Save.Data.job, Save.Damaged));
        Assert.Equal(damage, Preferences.GetText("velmora.save.broken"));
    });

    /// <summary>
    /// With only the main file damaged, the backup supplies job 6, one write behind. With both
    /// damaged nothing is left, and the job is -1.
    /// </summary>
    [Theory]
    [InlineData(6, "{\"velmora.sa", "preferences.json")]
    [InlineData(6, "{}", "preferences.json")]
    [InlineData(-1, "{\"velmora.sa", "preferences.json", "preferences.json.bak")]
    public void ADamagedFileMarksTheSaveUntilSomebodyHasSeenToIt(int job, string text, params string[] damaged) => Rig.Run(() =>
    {
        for (int played = 6; played <= 7; played++)
        {
            Save.Data.job = played;
            Save.Write();
        }
        Rig.Restart();
        Assert.False(Save.Damaged);

        foreach (string file in damaged)
            File.WriteAllText(Files.InData(file), text);
        Kill();
        Assert.Equal((job, true), (Save.Data.job, Save.Damaged));
        Save.Write();
        Kill();
        Assert.Equal((job, true), (Save.Data.job, Save.Damaged));

        Save.Damaged = false;
        Kill();
        Assert.False(Save.Damaged);
    });

    [Fact]
    public void CashThatTheDiskRefusedIsStoredOnQuitting() => Rig.Run(() =>
    {
        // The first amount creates the store's files, so that there is something to refuse.
        Economy.Set(10);
        var inTheWay = Directory.GetFiles(Files.InData("Sdk", "store")).Select(Rig.RefuseWrites).ToList();
        Rig.ExpectLog("the cash could not be written");
        Economy.Set(25);
        inTheWay.ForEach(refusal => refusal.Dispose());
        Rig.Restart();
        Assert.Equal(25, Economy.Cash);
    });

    [Fact]
    public void WithoutTheDiskThePlayersProgressIsNeitherSeenNorTouched() => Rig.Run(() =>
    {
        Save.Data.job = 9;
        Economy.Set(40);
        Rig.Restart();
        Save.NoDisk = true;
        // With NoDisk set the game sees a new player, and neither the tip nor the reset may reach
        // the files.
        Assert.Equal(-1, Save.Data.job);
        Save.SetTip("any");
        Save.Reset();
        Rig.Restart();
        Assert.Equal((9, 40), (Save.Data.job, Economy.Cash));
    });

    [Fact]
    public void ASnapshotBringsBackRecordAndCashAfterAReset() => Rig.Run(() =>
    {
        Save.Data.job = 9;
        Lang.Set("vi");
        Economy.Set(70);
        string snapshot = Save.Snapshot();
        // The snapshot carries the cash, but taking it must not leave the amount in the live
        // record.
        Assert.Equal(0, Save.Data.cash);

        Save.Reset();
        Save.Restore("null");
        Save.Restore("{broken");
        Rig.ExpectLog("[save] snapshot not restored");
        // Neither unusable snapshot changed anything: this is still the state after the reset,
        // with the language taken from the -syslang argument.
        Assert.Equal((-1, 0, "en"), (Save.Data.job, Economy.Cash, Lang.Id));

        Save.Restore(snapshot);
        Kill();
        Assert.Equal((9, 70), (Save.Data.job, Economy.Cash));
    }, "-syslang", "en");
}
