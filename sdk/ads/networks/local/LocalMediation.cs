/*
 * Answers the game's mediation calls from a LocalAdNetwork, with adverts kept by format and unit.
 * Load puts a fetched advert into loaded, IsReady looks for it there, and Show takes it out, so a
 * loaded advert serves one show. A unit may also have a pool slot, set through SetUnitLocalExtra:
 * it is asked before the fetch and competes with what was fetched, and an advert that carries a
 * slot has it begun, paid and ended along with its show. Floors and slots have to be set before
 * Load, which reads them as it starts.
 */
using System.Globalization;

namespace Tarvik.Ads;

/// <summary>The local network as the game's mediation.</summary>
public sealed partial class LocalMediation(LocalAdNetwork network) : IAdMediation
{
    const string FloorKey = "jC7Fp", SlotKey = "dfpool_slot_id";

    readonly Dictionary<(AdType, string), LocalAdvert> loaded = [];
    readonly HashSet<(AdType, string)> loading = [];
    readonly Dictionary<(AdType, string, string), string> unitExtras = [];
    readonly Dictionary<(AdType, string), string> slots = [];
    /// <summary>
    /// The first Initialize sets asked at once, which bars a second; initialized follows only after
    /// the delay, and CountryCode and ShowDebugger go by that one.
    /// </summary>
    bool initialized, asked;

    public event Action? Initialized;
    public event Action<AdType, string, AdInfo>? Loaded, Displayed, Clicked, Hidden, RevenuePaid, RewardReceived;
    public event Action<AdType, string, AdError>? LoadFailed;
    public event Action<AdType, string, AdError, AdInfo>? DisplayFailed;

    public string CountryCode => initialized ? network.Script.country : "";

    public string OwnNetworkName => LocalAdvert.OwnNetwork;

    /// <summary>What it was told of the player and the app.</summary>
    public Dictionary<string, string> Told { get; } = [];

    public void Initialize(IReadOnlyCollection<string>? unitIds)
    {
        if (asked)
            return;
        asked = true;
        network.Later(network.Script.initSeconds, () =>
        {
            initialized = true;
            Initialized?.Invoke();
        });
    }

    public void SetUserId(string id) => Told["user"] = id;

    public void SetSegment(int key, int value) => Told[$"segment {key}"] = $"{value}";

    /// <summary>
    /// Shares its dictionary with SetUserId and SetSegment, so the key "user" would replace the
    /// player's id here.
    /// </summary>
    public void SetExtra(string key, string value) => Told[key] = value;

    public void SetUnitExtra(AdType format, string unit, string key, string? value)
    {
        if (value == null)
            unitExtras.Remove((format, unit, key));
        else
            unitExtras[(format, unit, key)] = value;
    }

    public void SetUnitLocalExtra(AdType format, string unit, string key, object? value)
    {
        if (key != SlotKey)
            return;
        // Null, or a value that isn't a string, takes the slot away, and later loads then pass the
        // pool by.
        if (value is string slot)
            slots[(format, unit)] = slot;
        else
            slots.Remove((format, unit));
    }

    public void Load(AdType format, string unit)
    {
        // One that is there already is told again.
        if (IsReady(format, unit))
        {
            // The advert is looked up when the callback runs: if it was shown in the meantime,
            // Tell gets null and stays silent.
            network.Later(0, () => Tell(Loaded, loaded.GetValueOrDefault((format, unit))));
            return;
        }
        // Add returns false while a request for the same unit is under way; that one's result then
        // answers both calls.
        if (!loading.Add((format, unit)))
            return;
        string? slot = slots.GetValueOrDefault((format, unit));
        if (slot != null)
            network.Pool.Ask(slot);
        network.Fetch(format, unit, FloorOf(format, unit), (advert, error) =>
        {
            // Cleared before any listener is called, so one that loads the unit again on a failure
            // isn't turned away.
            loading.Remove((format, unit));
            // The pool is asked even when the fetch found nothing, so with a slot it is Compete's
            // answer that decides between Loaded and LoadFailed.
            if (slot != null)
                advert = network.Pool.Compete(slot, advert, format, unit);
            if (advert == null)
            {
                LoadFailed?.Invoke(format, unit, error!);
                return;
            }
            loaded[(format, unit)] = advert;
            Tell(Loaded, advert);
        });
    }

    public bool IsReady(AdType format, string unit) => loaded.TryGetValue((format, unit), out var advert) && advert.Fresh;

    public void Show(AdType format, string unit, string? placement = null)
    {
        loaded.Remove((format, unit), out var advert);
        // Built before the show because each notice carries it; without a loaded advert it holds
        // just the unit, the format and the placement.
        var info = (advert == null ? new AdInfo(unit, FormatText(format)) : Describe(advert)) with { Placement = placement ?? "" };
        // An advert whose slot the pool won't begin still goes to the network, but as a copy
        // marked Hollow.
        if (advert?.Slot is { } slot && !network.Pool.Begin(slot))
            advert = advert with { Hollow = true };
        network.Show(advert, new ShowNotices
        {
            Opened = () => Displayed?.Invoke(format, unit, info),
            Clicked = () => Clicked?.Invoke(format, unit, info),
            Paid = () =>
            {
                RevenuePaid?.Invoke(format, unit, info);
                if (advert is { Slot: { } paidSlot })
                    network.Pool.Pay(paidSlot);
            },
            Rewarded = () => RewardReceived?.Invoke(format, unit, info),
            Closed = () =>
            {
                // Ends the slot before the listeners hear of the close, so one that loads the next
                // advert at once finds it ended. A failed show keeps the same order.
                EndSlot();
                Hidden?.Invoke(format, unit, info);
            },
            Failed = code =>
            {
                EndSlot();
                DisplayFailed?.Invoke(format, unit, new AdError(code, "the advert can't be shown"), info);
            },
        });

        void EndSlot()
        {
            if (advert?.Slot is { } shownSlot)
                network.Pool.End(shownSlot);
        }
    }

    public bool ShowDebugger()
    {
        if (!initialized)
            return false;
        var told = Told.Select(pair => $"{pair.Key}: {pair.Value}");
        // Lists what is held, including adverts that are no longer Fresh and that IsReady would
        // deny.
        var ready = loaded.Values.Select(advert => $"{FormatText(advert.Format)} {advert.Unit}: ${advert.Cpm:0.00}, {advert.Network}");
        network.Stage?.ShowPage("Mediation", [$"country: {CountryCode}", .. told, .. ready], () => { });
        return true;
    }

    static string FormatText(AdType format) => format switch
    {
        AdType.Interstitial => "INTER",
        AdType.Reward => "REWARDED",
        AdType.AppOpen => "APPOPEN",
        _ => format.ToString().ToUpperInvariant(),
    };

    static AdInfo Describe(LocalAdvert advert) => new(advert.Unit, FormatText(advert.Format))
    {
        NetworkName = advert.Network,
        NetworkPlacement = "test",
        CreativeId = advert.CreativeId,
        Revenue = advert.Revenue,
        Precision = "exact",
        LatencyMs = advert.LatencyMs,
        Waterfall = [new AdWaterfallStep(advert.Network, 1)],
    };

    static void Tell(Action<AdType, string, AdInfo>? listeners, LocalAdvert? advert)
    {
        if (advert != null)
            listeners?.Invoke(advert.Format, advert.Unit, Describe(advert));
    }

    /// <summary>
    /// The text is taken as it stands, with a point for decimals whatever the device's language:
    /// "2.5" gives 2.5. A missing or unreadable one gives 0.
    /// </summary>
    double FloorOf(AdType format, string unit) =>
        double.TryParse(unitExtras.GetValueOrDefault((format, unit, FloorKey)), CultureInfo.InvariantCulture, out double floor) ? floor : 0;
}
