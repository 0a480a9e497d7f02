/*
 * Fills one reward's view with a picture and an amount text. With a setup object assigned, SetUp,
 * GetIcon and GetTextAmount turn to it first; without one, the Default methods look in the
 * override lists and then in the resource database or the common prefix. The results go through
 * SetIcon and SetTextAmount, which skip a missing picture or label. Id and Amount keep the reward
 * last set, and the count-up reads Id to find its prefix. OnDespawned brings back an amount text
 * that HideAmountText has hidden.
 */
using System.Globalization;
using Tarvik.Services;

namespace Tarvik.UI;

/// <summary>One reward: an icon, and how much of it.</summary>
public class UIRewardItem : CanvasPart, IPoolable
{
    const float HideSeconds = 0.15f;

    public Picture? icon;
    public Label? textAmount;

    /// <summary>Whoever measures the amount must not have to wait for the next picture.</summary>
    public bool _forceRebuildAmountTextMesh;

    /// <summary>The icon is as large as its sprite, and on request no larger than a box.</summary>
    public bool _setNativeSize, _useMaxIconSize;

    public Vector2 _maxIconSize;
    public List<RewardIconOverride> _iconOverrides = [];
    public string? _amountPrefix = "x";
    public List<RewardPrefixOverride> _prefixOverrides = [];
    public Node? _amountBanner;

    /// <summary>Keeps the icon that it already shows.</summary>
    public bool _useInitialIcon;

    public AUIRewardSetup? _setup;

    /// <summary>
    /// Kept so that OnDespawned can stop a shrink that is still running.
    /// </summary>
    TweenHandle hiding;

    public new string? Id { get; private set; }
    /// <summary>
    /// An item whose amount nobody has set keeps 1, and so passes the pool's test for empty
    /// rewards.
    /// </summary>
    public int Amount { get; private set; } = 1;

    /// <summary>Anything that a caller wants to find here again.</summary>
    public object? SetupConfig { get; set; }

    public Node? AmountBanner => _amountBanner;
    public bool UseInitialIcon => _useInitialIcon;
    public AUIRewardSetup? Setup => _setup;
    public Node? TextAmountGo => textAmount.IfAlive()?.Node;

    /// <summary>Takes the first picture and the first text that it finds.</summary>
    public void Reset() => (icon, textAmount) = (Node.GetUnder<Picture>(inactiveToo: true), Node.GetUnder<Label>(inactiveToo: true));

    public void SetUp(string rewardId, int amount)
    {
        if (_setup != null)
            _setup.SetUp(this, rewardId, amount);
        else
            DefaultSetUp(rewardId, amount);
    }

    /// <summary>
    /// Without a setup this does nothing, as no default can read an unknown config. The config is
    /// not stored in SetupConfig here.
    /// </summary>
    public void SetUp(object config) => _setup?.SetUp(this, config);

    public void DefaultSetUp(string rewardId, int amount)
    {
        (Id, Amount) = (rewardId, amount);
        // With the initial icon kept, the id isn't looked up at all; only the text follows the
        // reward.
        if (!_useInitialIcon)
            SetIcon(GetIcon(rewardId));
        SetTextAmount(GetTextAmount(rewardId, amount));
    }

    public Sprite? GetIcon(string rewardId) => _setup != null ? _setup.GetIcon(this, rewardId) : DefaultGetIcon(rewardId);

    public Sprite? DefaultGetIcon(string rewardId)
    {
        // The first entry for the id decides. If its icon is null, the database is asked as if
        // there were no entry.
        if (_iconOverrides.Find(one => one.rewardId == rewardId)?.icon is { } own)
            return own;
        return ResourceConfigDatabase.Instance?.GetConfig(rewardId)?.iconSmall is { } path ? Resources.Load<Sprite>(path) : null;
    }

    /// <summary>
    /// A setup that returns null gets the default text. In GetIcon a setup's null is final and
    /// leaves the reward without a picture.
    /// </summary>
    public string GetTextAmount(string rewardId, int amount) =>
        _setup?.GetTextAmount(this, rewardId, amount) ?? DefaultGetTextAmount(rewardId, amount);

    public string DefaultGetTextAmount(string rewardId, int amount)
    {
        // An entry with a null prefix falls back to the common one: 5 reads "x5" by default, and
        // "+5" if the entry says "+".
        string? prefix = _prefixOverrides.Find(one => one.rewardId == rewardId)?.prefix ?? _amountPrefix;
        return prefix + amount.ToString(CultureInfo.InvariantCulture);
    }

    public void SetIcon(Sprite? sprite)
    {
        if (!icon.Exists())
            return;
        icon.Sprite = sprite;
        // Without a sprite the picture is switched off, and the next sprite switches it on again.
        icon.Enabled = sprite != null;
        if (_setNativeSize)
            SetIconNative();
    }

    public void SetIconNative()
    {
        if (!icon.Exists())
            return;
        // Goes first, so that the limit below is worked out from the sprite's own size and not
        // from one already shrunk.
        icon.UseOwnSize();
        if (!_useMaxIconSize || _maxIconSize.X <= 0 || _maxIconSize.Y <= 0)
            return;
        var room = _maxIconSize / icon.Rect.Size;
        // The smaller ratio keeps the proportions, and the 1 keeps small icons from growing. A 200
        // by 50 sprite in a 100 by 100 box has ratios 0.5 and 2, so it becomes 100 by 25.
        icon.Rect.Size *= MathF.Min(1, MathF.Min(room.X, room.Y));
    }

    public void SetTextAmount(string text)
    {
        if (!textAmount.Exists())
            return;
        textAmount.Text = text;
        // Only the reading matters, since it has the text laid out now; the result is not needed.
        if (_forceRebuildAmountTextMesh)
            _ = textAmount.Layout;
    }

    public void SetTextAmountActive(bool active) => TextAmountGo?.Active = active;

    public void SetIconVisible(bool visible) => icon.IfAlive()?.Node.Active = visible;

    /// <summary>Redraws nothing.</summary>
    public void SetId(string id) => Id = id;

    /// <inheritdoc cref="SetId"/>
    public void SetAmount(int amount) => Amount = amount;

    /// <summary>Only shows the numbers: <see cref="Amount"/> stays.</summary>
    public TweenHandle PlayAmountCountUp(int from, int to, float duration, MotionEase ease) =>
        MotionExtensions.Count(this, from, to, duration, ease, value => SetTextAmount(GetTextAmount(Id ?? "", value)));

    public virtual void PlayFX() => Node.GetUnder<ParticleEffect>(inactiveToo: true)?.Play();

    public virtual void HideAmountText(bool withAnimation)
    {
        if (TextAmountGo is not { } text)
            return;
        // The animated way leaves the node active at scale 0, which is why OnDespawned restores
        // both the scale and the active flag.
        if (withAnimation)
            hiding = text.ScaleTo(0, HideSeconds);
        else
            text.Active = false;
    }

    /// <summary>Undoes <see cref="HideAmountText"/>.</summary>
    public virtual void OnDespawned()
    {
        // Before the scale is restored, or a running shrink would take it down again.
        hiding.Cancel();
        if (TextAmountGo is not { } text)
            return;
        text.Active = true;
        text.OwnScale = Vector3.One;
    }

    public T? GetConfig<T>() => SetupConfig is T config ? config : default;
}
