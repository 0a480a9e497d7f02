/*
 * Follows game data through saving, restarting and updates from the server, mostly by way of the
 * gold resource. ResourceCollector changes amounts, GameDataCore and Kit are records that hold
 * them, and AccountManager carries the sequence number and takes in the server's data. Tests
 * change amounts, then restart or relaunch to see what was really written, or prepare saved
 * entries before the layer starts.
 */
using Tarvik.Analytics;

namespace SdkTests;

public class GameDataTests
{
    const string Gold = GoldResource.Id;

    [ResourceInfo("hint")]
    public class Hints : GoldResource;

    /// <summary>
    /// A record with a resource of its own. PostConstructor hands hints to the collector, so that
    /// changes made by the id "hint" land in the object this record saves.
    /// </summary>
    [ZGameDataType("kit")]
    public class Kit : ZGameData<Kit>
    {
        public Hints hints = new();
        public int updates;

        public override void PostConstructor() => ResourceCollector.Instance.AddToResourcesMap(hints, this);

        public override void OnUpdateFromServer() => updates++;
    }

    /// <summary>
    /// Lacks the ZGameDataType attribute, without which a record has no name to be saved under;
    /// Save must refuse it.
    /// </summary>
    public class Nameless : ZGameData<Nameless>;

    static ResourceCollector Collector => ResourceCollector.Instance;
    static AccountManager Account => AccountManager.Instance;
    static int Cash => Collector.GetResourceValueIntInCollector(Gold);

    [Fact]
    public void SavedCashOutlivesTheRunAndUnsavedCashDoesNot() => Rig.Run(() =>
    {
        var server = new FakeServer();
        server.LogIn();
        // A handler is attached so that the saved text can show it is left out: OnChanged is
        // expected as null there.
        Collector.GetResourceInCollector(Gold).OnChanged = (_, _) => { };
        Collector.ResourceAdd(Gold, 100);
        GameDataCore.Instance.Save();
        Collector.SaveAndUpdateServerOfResourceData(Gold);
        Assert.Equal((2, 100), ((int)server.Of("cs_update_game_data")[0]["sequence"]!, (int)server.Of("cs_update_game_data")[0].SelectToken("game_data.resources.gold.Quantity")!));
        Assert.Equal(
            """{"resources":{"gold":{"Quantity":100,"Get":100,"GetInt":100,"OnChanged":null}},"__type":"game_data_core"}""",
            SaveLoadHandler.Load("tarvik_game_datas_game_data_core", ""));

        // This one is added after the save, so the restart must bring back 100 and not 101.
        Collector.ResourceAdd(Gold, 1);
        Rig.Restart();
        Assert.Equal((100, 2), (Cash, Account.Sequence));
        Assert.Equal("Cash", Collector.GetResourceConfigById(Gold)!.name);
    });

    [Fact]
    public void OnlyRealChangesAreLoggedAndTold() => Rig.Run(() =>
    {
        SdkSettings.Current.dataPlatformHost = "https://nowhere";
        Layer.Start();
        var logged = new List<string>();
        var told = new List<int>();
        ZBigDataHooks.LogEnqueued += record =>
        {
            var log = ((ExtendResourceLog)record).param;
            logged.Add($"{log.flowType} {log.amount} {log.valueBefore}>{log.valueAfter} {log.itemType} {log.itemId} {log.currentLevel}");
        };
        Collector.AddResourceChangeListener((_, change, _) => told.Add(change));

        // Gold is still 0, so this reset changes nothing and must show up in neither list.
        Collector.ResourceReset(Gold);
        Collector.ResourceAdd(Gold, 100);
        LevelData.Instance.level = 4;
        // Zero and negative amounts are refused, and so is int.MaxValue: adding it to 100 would
        // overflow, and removing it would take more than there is.
        foreach (int refused in new[] { 0, -5, int.MaxValue })
        {
            Collector.ResourceAdd(Gold, refused);
            Collector.ResourceRemove(Gold, refused);
        }
        Collector.ResourceAdd("unknown", 5);
        Collector.ResourceSet(Gold, 100);
        // Below zero is refused, and so is setting the amount it already has. Setting 70 counts as
        // a change of -30.
        Collector.ResourceSet(Gold, -1);
        Collector.ResourceSet(Gold, 70, where: "cheat");
        // The same removal asked for over the event bus, which must be logged and told like a
        // direct call: 70 to 50.
        GameEvent<(string, int, string?, string?, string?, Dictionary<string, object?>?)>.Emit(
            GameDataConst.EVENT_RESOURCE_REMOVE, (Gold, 20, null, "shop", "mat", null));
        Assert.Equal(50, GameRequest<string, object>.Request(GameDataConst.EVENT_RESOURCE_GET, Gold));
        Collector.ResourceReset(Gold, "reset");

        Assert.Equal([100, -30, -20, -50], told);
        // The first entry carries level 1 because the level was raised to 4 only after that gain.
        // Where only one place is given, as with "cheat", it fills both the type and the id.
        Assert.Equal(
            ["Source 100 0>100 bench bench 1", "Sink 30 100>70 cheat cheat 4", "Sink 20 70>50 shop mat 4", "Sink 50 50>0 reset reset 4"],
            logged);
    });

    [Fact]
    public void OneUnreadableRecordCostsOnlyItself() => Rig.Run(() =>
    {
        // Four saved entries, each wrong in its own way: no JSON, empty, out of date, and holding
        // a resource nobody knows. Only the first is expected in the log.
        SaveLoadHandler.Save("tarvik_game_datas_kit", "{ not JSON");
        SaveLoadHandler.Save("tarvik_game_datas_apk_info", "");
        SaveLoadHandler.Save("tarvik_game_datas_device_info", """{"platform":"stale"}""");
        SaveLoadHandler.Save("tarvik_game_datas_game_data_core", """{"resources":{"gems":{"Quantity":1},"gold":{"Quantity":40}}}""");

        Rig.ExpectLog("entry 'tarvik_game_datas_kit' is damaged");
        Layer.Start(typeof(Kit), typeof(Nameless));
        // Gold keeps its 40 although "gems" beside it is dropped, and the damaged kit begins anew
        // with 0 hints.
        Assert.Equal((40, 0), (Cash, Kit.Instance.hints.Quantity));
        Assert.Equal([Gold], GameDataCore.Instance.resources.Keys);
        Assert.Equal(("android", SdkSettings.Current.version), (DeviceInfo.Instance.platform, ApkInfo.Instance.app_version));
        Assert.Equal(
            "ZGameData Nameless must have ZGameDataTypeAttribute", Assert.Throws<InvalidOperationException>(new Nameless().Save).Message);
    });

    [Fact]
    public void TheServersDataReplacesRecordsAndResources() => Rig.Run(() =>
    {
        Layer.With(typeof(Kit));
        Collector.ResourceAdd(Gold, 500);
        Collector.ResourceAdd("hint", 3);
        // The client's own data serves as the server's, with one record of an unknown type put in,
        // which must not stop the others. The resets that follow make the local amounts differ
        // from this copy.
        string json = Account.ClientData.ToJson().Replace("\"gameDatas\":{", """ "gameDatas":{"new":{"__type":"from a later version"}, """);
        Collector.ResourceReset(Gold);
        Collector.ResourceReset("hint");
        // Set after the copy was made, so the update doesn't know it. It must survive, while the
        // code 4711 is taken over.
        Account.AccountInfo.google_id = "mine";

        var update = json.JsonToObj<ClientData>()!;
        update.sequence = 10;
        update.accountInfo!.code = 4711;
        int callbacks = 0;
        ResourceCollector.onUpdateFromServerCallback = () => callbacks++;
        Account.UpdateDataFromServer(update);
        Assert.Equal((500, 1, 1), (Cash, Kit.Instance.updates, callbacks));
        // The collector must hold the very object that belongs to the record; otherwise later
        // changes would go to one that is never saved.
        Assert.Same(Kit.Instance.hints, Collector.GetResourceInCollector("hint"));

        Layer.Relaunch(typeof(Kit));
        // Nothing was saved by hand, so these amounts show that the update itself wrote them.
        Assert.Equal((500, 3, 11), (Cash, Kit.Instance.hints.Quantity, Account.Sequence));
        Assert.Equal((4711, "mine"), (Account.Code, Account.AccountInfo.google_id));
    });

    /// <summary>
    /// The own sequence starts once below and once above the server's 10. Either way it must end at
    /// 9 or less, so that the server's data still counts as newer.
    /// </summary>
    [Theory]
    [InlineData(3)]
    [InlineData(50)]
    public void DataThatWasOnlyHalfTakenOverDoesNotPassForNewerThanTheServers(int ownSequence) => Rig.Run(() =>
    {
        var update = Account.ClientData.ToJson().JsonToObj<ClientData>()!;
        update.sequence = 10;
        Account.Sequence = ownSequence;
        // Refusing to write this one record makes the update fail partway.
        using var refusal = Rig.RefuseWrites(SaveLoadHandler.PathOf("tarvik_game_datas_game_data_core"));
        Assert.ThrowsAny<IOException>(() => Account.UpdateDataFromServer(update));
        Rig.Restart();
        Assert.InRange(Account.Sequence, 0, update.sequence - 1);
    });

    [Fact]
    public void CashFollowsASingleRecordFromTheServer() => Rig.Run(() =>
    {
        Collector.ResourceAdd(Gold, 5);
        var arrived = Newtonsoft.Json.JsonConvert.DeserializeObject<ZGameData>(
            """{"resources":{"gold":{"Quantity":900}},"__type":"game_data_core"}""", new ZGameDataConverter())!;
        Account.UpdateGameDataFromServer(arrived);
        // Only if the collector has moved on to the record that arrived does this give 901; added
        // to the old one, it would be lost or give 6.
        Collector.ResourceAdd(Gold, 1);
        Collector.SaveResourcesAndUpdateToServer();
        Rig.Restart();
        Assert.Equal(901, Cash);
    });
}
