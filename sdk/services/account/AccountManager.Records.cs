namespace Tarvik.Services;

public sealed partial class AccountManager
{
    const string RecordKeyPrefix = "tarvik_game_datas_";

    /// <summary>The text of each record as it lies on the disk.</summary>
    readonly Dictionary<string, string> stored = [];

    Dictionary<string, ZGameData>? _gameDatas;

    /// <summary>After the server replaced one record, with the new object.</summary>
    public event Action<ZGameData>? OnGameDataReplaced;

    /// <summary>The live record of each type name: loaded on first use, stored when the map is replaced.</summary>
    public Dictionary<string, ZGameData> GameDatas
    {
        get => _gameDatas ?? LoadGameDatas();
        set
        {
            _gameDatas = value;
            SaveGameDatas();
        }
    }

    public T GetGameData<T>() where T : ZGameData => (T)(GetGameData(typeof(T)) ?? throw ZGameDataTypeAttribute.MissingOn(typeof(T)));

    /// <summary>The live record of a class, a new one when there is none; null for a class without a type name.</summary>
    public ZGameData? GetGameData(Type type)
    {
        if (ZGameDataTypeAttribute.Of(type) is not { TypeName: var name })
            return null;
        if (!GameDatas.TryGetValue(name, out var record))
            AddGameData(record = (ZGameData)Activator.CreateInstance(type)!);
        record.__type = name;
        return record;
    }

    /// <summary>It takes the place of the record under its type name.</summary>
    public void AddGameData(ZGameData record) => GameDatas[record.NameItself()] = record;

    public void SaveGameData(ZGameData record)
    {
        string name = record.NameItself();
        string text = record.ToJsonStrict();
        // Every write waits for the disk, and most saves before an upload find nothing new.
        if (stored.GetValueOrDefault(name) == text)
            return;
        stored.Remove(name);
        SaveLoadHandler.Save(RecordKeyPrefix + name, text);
        stored[name] = text;
    }

    /// <summary>Saves these records and sends each; like <see cref="ZGameData.UpdateToServer"/>, with fewer waits for the disk.</summary>
    public void UpdateToServer(params ReadOnlySpan<ZGameData> records)
    {
        int before = Sequence;
        RaiseSequence(records.Length);
        foreach (var record in records)
            SaveGameData(record);
        foreach (var record in records)
            new CSUpdateGameData { sequence = ++before, game_data = record }.Send();
    }

    public void SaveGameDatas()
    {
        RaiseSequence();
        foreach (var (name, record) in GameDatas)
        {
            if (IsName(name) && record is not null)
                SaveGameData(record);
        }
    }

    /// <summary>One record has come from the server.</summary>
    public void UpdateGameDataFromServer(ZGameData record)
    {
        AddGameData(record);
        record.Save();
        record.OnUpdateFromServer();
        OnGameDataReplaced?.Invoke(record);
    }

    Dictionary<string, ZGameData>? WithOwn(Dictionary<string, ZGameData>? records)
    {
        foreach (var (name, record) in records == null ? [] : GameDatas)
        {
            if (record.StaysWithoutServers)
                records!.TryAdd(name, record);
        }
        return records;
    }

    static bool IsName(string name) => name is not ("" or "null");

    static ZGameData LoadRecord(string name)
    {
        var registry = ZGameDataRegistry.Instance;
        return SaveLoadHandler.LoadParsed(RecordKeyPrefix + name, json => (ZGameData?)json?.JsonToObjStrict(registry.Get(name)!))
            ?? registry.GetGameDataInstance(name)!;
    }

    // The map stands before the first PostConstructor runs, because one record may ask for another there.
    Dictionary<string, ZGameData> LoadGameDatas()
    {
        var records = _gameDatas = ZGameDataRegistry.Instance.GetAllTypeNames().Where(IsName).ToDictionary(name => name, LoadRecord);
        foreach (var (name, record) in records.ToArray())
        {
            try
            {
                record.PostConstructor();
            }
            catch (Exception error)
            {
                Log.Error($"[account] the record '{name}' failed after loading", error);
            }
        }
        return records;
    }
}
