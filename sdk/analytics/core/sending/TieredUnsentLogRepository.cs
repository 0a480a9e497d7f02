/*
 * Keeps records that wait to be sent, in the order window, numbered segment files, overflow, from
 * oldest to newest. New ones land in a concurrent queue, and the next call that takes the lock
 * settles them: into the window while nothing waits behind it, else into the overflow, which
 * becomes a segment once it is full. PeekAll refills the window from the oldest segments and shows
 * only that window; RemoveAll takes records out again. Persist writes the window to the head file
 * and the overflow to a segment. The private instance methods expect their caller to hold _lock.
 */
using System.Collections.Concurrent;
using System.Globalization;
using Tarvik.Services;

namespace Tarvik.Analytics;

/// <summary>
/// A window of the oldest records in memory, and behind it numbered files. What has reached the disk stays there until it is removed
/// from here: a file goes when the last of its records has gone, or when the head file holds them.
/// </summary>
public sealed class TieredUnsentLogRepository(ZLocalFileRepository files) : MySingleton<TieredUnsentLogRepository>, IUnsentLogRepository
{
    /// <summary>
    /// Refill loads a segment only if SEGMENT_SIZE more records fit under this cap, so the window
    /// must first shrink to 500 - 200 = 300.
    /// </summary>
    internal const int RAM_CAP = 500;
    internal const int SEGMENT_SIZE = 200;
    /// <summary>
    /// Beyond this many, the oldest segments are deleted unsent. Full ones come to 500 * 200 =
    /// 100,000 records.
    /// </summary>
    internal const int MAX_SEGMENTS = 500;
    internal const string DEFAULT_FOLDER = "z_bigdata_unsent";

    const string HEAD_FILE_NAME = "head.json";
    const string SEGMENT_PREFIX = "segment_";
    const string LEGACY_SAVE_LOAD_KEY = "Z_BIGDATA_UNSENT_LOGS";

    readonly Lock _lock = new();

    // Whoever makes a record only leaves it here: the disk may be busy behind the lock.
    readonly ConcurrentQueue<DataWrapper> _arrived = new();

    /// <summary>
    /// Oldest first, and linked so that a record can leave the middle without moving the others.
    /// </summary>
    readonly LinkedList<Held> _ram = new();
    readonly List<DataWrapper> _overflow = [];
    /// <summary>
    /// Segments that are still to be loaded. A loaded one leaves this set while its file stays on
    /// the disk.
    /// </summary>
    readonly SortedSet<long> _segmentIndexes = [];
    /// <summary>
    /// StoredFile is compared by reference, so an old and a new entry for the head path are
    /// distinct.
    /// </summary>
    readonly HashSet<StoredFile> _loaded = [];
    long _nextSegmentIndex;
    bool _opened;
    /// <summary>
    /// Whether the head file matches the window. Any change to the window clears it; while it is
    /// set, SaveHead writes nothing.
    /// </summary>
    bool _headIsTrue;
    volatile bool _stopping;

    public void Enqueue(DataWrapper envelope) => EnqueueAll([envelope]);

    public void EnqueueAll(IEnumerable<DataWrapper> envelopes)
    {
        foreach (var envelope in envelopes)
            _arrived.Enqueue(envelope);
        // Either this sees the stop, or the stop sees the records.
        Interlocked.MemoryBarrier();
        if (_stopping)
            Persist();
    }

    public bool RemoveAll(IEnumerable<DataWrapper> envelopes)
    {
        lock (_lock)
        {
            Settle();
            // Count runs Remove on each envelope, so this both removes and counts.
            int removed = envelopes.Count(Remove);
            if (removed > 0 && _stopping)
                PersistNoLock();
            return removed > 0;
        }
    }

    public List<DataWrapper> PeekAll()
    {
        lock (_lock)
        {
            Settle();
            Refill();
            return [.. _ram.Select(held => held.Envelope)];
        }
    }

    public void Persist()
    {
        lock (_lock)
        {
            Settle();
            PersistNoLock();
        }
    }

    public void OnPostStop()
    {
        _stopping = true;
        Interlocked.MemoryBarrier();
        // A store that was never opened and got no records has nothing to save, so the disk isn't
        // touched.
        if (_opened || !_arrived.IsEmpty)
            Persist();
    }

    public void OnPreContinue() => _stopping = false;

    void PersistNoLock()
    {
        SaveHead();
        FlushOverflow();
    }

    /// <summary>Opens the store, and gives the new records their places.</summary>
    void Settle()
    {
        if (!_opened)
        {
            _opened = true;
            // The segments must be known before anything is placed, since Place looks at them to
            // keep the order.
            Scan();
            Load(new StoredFile(FileOf(HEAD_FILE_NAME)));
            TakeOverOldStore();
        }
        while (_arrived.TryDequeue(out var envelope))
            Place(envelope);
    }

    void Scan()
    {
        foreach (var file in files.ListFilesAtFolderExact(DEFAULT_FOLDER))
        {
            string name = Path.GetFileNameWithoutExtension(file.FilePath);
            // NumberStyles.None takes bare digits only, so "segment_0000000012" gives 12 and names
            // with a sign or a space are passed over.
            if (name.StartsWith(SEGMENT_PREFIX, StringComparison.Ordinal)
                && long.TryParse(name.AsSpan(SEGMENT_PREFIX.Length), NumberStyles.None, CultureInfo.InvariantCulture, out long index))
                _segmentIndexes.Add(index);
        }
        // Numbering goes on above the highest file found, so a new segment never overwrites an
        // unsent one.
        _nextSegmentIndex = _segmentIndexes.Count > 0 ? _segmentIndexes.Max + 1 : 0;
    }

    /// <summary>An older form of this store kept its records in one entry of the local store.</summary>
    void TakeOverOldStore()
    {
        if (!SaveLoadHandler.ExistsKey(LEGACY_SAVE_LOAD_KEY))
            return;
        SaveLoadHandler.Load<List<DataWrapper>>(LEGACY_SAVE_LOAD_KEY, []).ForEach(Place);
        PersistNoLock();
        // Deleted last: if the process dies before this, the next start finds the entry again.
        SaveLoadHandler.DeleteKey(LEGACY_SAVE_LOAD_KEY);
    }

    /// <summary>
    /// A record may enter the window only if nothing older waits behind it. With an empty store,
    /// 750 arrivals put 500 in the window, the next 200 in a segment, and leave 50 in the overflow.
    /// </summary>
    void Place(DataWrapper envelope)
    {
        if (_segmentIndexes.Count == 0 && _overflow.Count == 0 && _ram.Count < RAM_CAP)
        {
            AddToWindow(envelope, null);
            return;
        }
        _overflow.Add(envelope);
        if (_overflow.Count >= SEGMENT_SIZE)
            FlushOverflow();
    }

    void AddToWindow(DataWrapper envelope, StoredFile? file)
    {
        _ram.AddLast(new Held(envelope, file));
        _headIsTrue = false;
    }

    bool Remove(DataWrapper envelope)
    {
        for (var node = _ram.First; node is not null; node = node.Next)
        {
            if (node.Value.Envelope != envelope)
                continue;
            _ram.Remove(node);
            _headIsTrue = false;
            // Records with no file were never written. For the others the file goes with its last
            // record; until then it still holds the removed ones too.
            if (node.Value.File is { } file && --file.Left == 0)
                Drop(file);
            return true;
        }
        // Records in segments that aren't loaded are not looked for; PeekAll can't have handed
        // them out.
        return _overflow.Remove(envelope);
    }

    void Refill()
    {
        while (_ram.Count + SEGMENT_SIZE <= RAM_CAP && _segmentIndexes.Count > 0)
        {
            long oldest = _segmentIndexes.Min;
            _segmentIndexes.Remove(oldest);
            Load(new StoredFile(FileOf(SegmentName(oldest))));
        }
        // The overflow is newer than all else, so it moves up only when both window and segments
        // are empty.
        if (_ram.Count > 0 || _segmentIndexes.Count > 0)
            return;
        foreach (var envelope in _overflow)
            AddToWindow(envelope, null);
        _overflow.Clear();
    }

    /// <summary>
    /// Appends a file's records to the window and counts them in Left. A file that yields none,
    /// being empty or damaged, is deleted at once.
    /// </summary>
    void Load(StoredFile file)
    {
        // One that can't be opened may be whole, so the next start tries it again.
        if (!CanBeRead(file.Path))
            return;
        try
        {
            foreach (var envelope in file.Content.LoadJson<List<DataWrapper>>() ?? [])
            {
                AddToWindow(envelope, file);
                file.Left++;
            }
        }
        catch (Exception damage)
        {
            Log.Warn($"[analytics] unsent records are damaged and dropped ({damage.GetType().Name})");
        }
        _loaded.Add(file);
        if (file.Left == 0)
            Drop(file);
    }

    void SaveHead()
    {
        if (_headIsTrue)
            return;
        var head = new StoredFile(FileOf(HEAD_FILE_NAME)) { Left = _ram.Count };
        // If the write fails, the older files and the cleared flag stay, so the next Persist tries
        // again. An empty window needs no file, and the head is deleted below.
        if (head.Left > 0 && !TryWrite(head.Content, [.. _ram.Select(held => held.Envelope)]))
            return;

        // Only now may the files go from which those records came.
        foreach (var file in _loaded.Where(file => file.Path != head.Path || head.Left == 0).ToArray())
            Drop(file);
        _loaded.Clear();
        if (head.Left > 0)
            _loaded.Add(head);
        // From now on the head is what holds these records on disk, so Remove must count down its
        // Left and no longer that of the dropped files.
        for (var node = _ram.First; node is not null; node = node.Next)
            node.Value = node.Value with { File = head };
        _headIsTrue = true;
    }

    /// <summary>
    /// Also writes a part-filled segment when called from Persist. A failed write keeps the records
    /// and the number, and the next call tries again with both.
    /// </summary>
    void FlushOverflow()
    {
        if (_overflow.Count == 0 || !TryWrite(FileOf(SegmentName(_nextSegmentIndex)).AesSimpleEncrypt(), _overflow))
            return;
        _segmentIndexes.Add(_nextSegmentIndex++);
        _overflow.Clear();
        while (_segmentIndexes.Count > MAX_SEGMENTS)
        {
            long oldest = _segmentIndexes.Min;
            _segmentIndexes.Remove(oldest);
            TryDelete(FileOf(SegmentName(oldest)));
        }
    }

    void Drop(StoredFile file)
    {
        _loaded.Remove(file);
        TryDelete(file.Content);
    }

    static bool CanBeRead(string path)
    {
        try
        {
            if (!File.Exists(path))
                return false;
            File.OpenRead(path).Dispose();
            return true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    static bool TryWrite(IZFile file, List<DataWrapper> envelopes)
    {
        try
        {
            file.Save(envelopes);
            return true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    static void TryDelete(IZFile file)
    {
        try
        {
            file.Delete();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // Then its records are sent twice, with the same ids.
        }
    }

    /// <summary>
    /// Index 12 gives "segment_0000000012.json".
    /// </summary>
    static string SegmentName(long index) => SEGMENT_PREFIX + index.ToString("D10", CultureInfo.InvariantCulture) + ".json";

    ZLocalFile FileOf(string name) => files.GetFile(Path.Join(DEFAULT_FOLDER, name));

    readonly record struct Held(DataWrapper Envelope, StoredFile? File);

    /// <summary>A file whose records are in the window.</summary>
    sealed class StoredFile(ZLocalFile file)
    {
        public string Path => file.FilePath;
        public ZAesSimpleFile Content { get; } = file.AesSimpleEncrypt();
        public int Left;
    }
}
