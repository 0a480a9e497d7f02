namespace Tarvik.UI;

/// <summary>
/// Shows the rewards that a player is given, waits for the claim, lets every reward leave in its own way, and closes. Set
/// <see cref="OnClosed"/>, call <see cref="SetUp{T}(IReadOnlyList{T}, Action{UIRewardItem, T}, Node?, IReadOnlyList{Node}?)"/>, then
/// <see cref="Claim"/>.
/// </summary>
public partial class UIClaimRewards : CanvasPart
{
    public UIRewardItemPool? _rewardPool;
    public Graphic? _background;
    public CanvasRect? _claimButton;
    public bool _autoClaimAfterOpen;

    /// <summary>Otherwise the popup of its name is closed.</summary>
    public bool _closeByDeactivate;

    public bool _applyPassingSpawnOrigins = true;
    public Vector2 _spawnOriginOffset = new(0, 125);
    public bool _autoClampBoundary;
    public UIClaimRewardsOpenBehaviour? _openBehaviour;
    public UIClaimRewardsCloseBehaviour? _closeBehaviour;
    public UIClaimReward_ClaimBehaviour? _claimBehaviour;
    public UIClaimRewardBehaviour? _generalBehaviour;

    bool _isBusy, _isClaimBusy;

    /// <summary>Counts openings and closings: what an earlier one still had under way changes nothing any more.</summary>
    int round;

    public Graphic? Background => _background;
    public CanvasRect? ClaimButton => _claimButton;
    public UIRewardItemPool? RewardPool => _rewardPool;
    public UIClaimRewardsOpenBehaviour? OpenBehaviour => Owned(_openBehaviour);
    public UIClaimRewardsCloseBehaviour? CloseBehaviour => Owned(_closeBehaviour);
    public UIClaimReward_ClaimBehaviour? ClaimBehaviour => Owned(_claimBehaviour);
    public UIClaimRewardBehaviour? GeneralBehaviour => Owned(_generalBehaviour);

    /// <summary>The row's place when it was last set up.</summary>
    public Vector2 RewardsOriginalAnchoredPos { get; set; }

    /// <summary>Once, when the panel has closed; then it is forgotten.</summary>
    public Action? OnClosed { get; set; }

    /// <summary>Until the panel has closed.</summary>
    public Action<UIClaimRewardEventType>? OnMilestone { get; set; }

    /// <summary>Takes the panel off the screen in place of the panel itself.</summary>
    public Action? OnDismissOverride { get; set; }

    /// <summary>Takes the first row of reward items that it finds.</summary>
    public void Reset() => _rewardPool = Node.GetUnder<UIRewardItemPool>(inactiveToo: true);

    public void SetClaimBehaviour(UIClaimReward_ClaimBehaviour behaviour) => _claimBehaviour = behaviour;
    public void SetGeneralBehaviour(UIClaimRewardBehaviour behaviour) => _generalBehaviour = behaviour;

    /// <summary>Opens with an item for each reward, whatever the panel was doing.</summary>
    /// <param name="target">Where the row goes.</param>
    /// <param name="spawnOrigins">Where the rewards come from; the first items stand there.</param>
    public void SetUp<T>(
        IReadOnlyList<T> configs, Action<UIRewardItem, T> setup, Node? target, IReadOnlyList<Node>? spawnOrigins = null)
    {
        round++;
        (_isBusy, _isClaimBusy) = (true, false);
        ResetSpawnMilestones();
        EmitMilestone(UIClaimRewardEventType.OpenStart);
        RestoreLayoutGroup();

        _rewardPool!.Clear();
        _rewardPool.SetUp(configs, setup);
        _rewardPool.ActiveItems.ForEach(static item => item.PlayFX());
        ApplyTargetParentPosition(target);
        if (_applyPassingSpawnOrigins)
            ApplySpawnOrigins(spawnOrigins);

        ClaimBehaviour?.CancelAnimations();
        if (OpenBehaviour is { } opening)
            opening.PlayAnimation(InThisRound(FinishOpen));
        else
            FinishOpen();
    }

    public void Claim()
    {
        if (_isBusy || _isClaimBusy)
            return;
        _isClaimBusy = true;
        EmitMilestone(UIClaimRewardEventType.ClaimStart);
        if (ClaimBehaviour is { } claiming)
            claiming.PlayClaimAnimation(InThisRound(FinishClaim));
        else
            FinishClaim();
    }

    public void Close()
    {
        if (_isBusy)
            return;
        _isBusy = true;
        EmitMilestone(UIClaimRewardEventType.CloseStart);
        if (CloseBehaviour is { } closing)
            closing.Close(InThisRound(DefaultClose));
        else
            DefaultClose();
    }

    public virtual void Dismiss()
    {
        if (OnDismissOverride != null)
            OnDismissOverride();
        else if (_closeByDeactivate)
            Node.Active = false;
        else
            UIWrapper.ClosePopup(Node);
    }

    public void EmitMilestone(UIClaimRewardEventType type)
    {
        GeneralBehaviour?.OnMilestone(type);
        OnMilestone?.Invoke(type);
    }

    public void EmitMilestone(UIClaimRewardEventType type, UIRewardItem item, CanvasRect? flyTarget)
    {
        GeneralBehaviour?.OnMilestone(new UIClaimRewardFlyMilestoneContext { Type = type, Item = item, FlyTarget = flyTarget });
        EmitMilestone(type);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _isClaimBusy = false;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        RestoreLayoutGroup();
        _rewardPool.IfAlive()?.Clear();
    }

    T? Owned<T>(T? part) where T : ClaimPanelPart
    {
        part?.SetOwner(this);
        return part;
    }

    /// <summary>The step, unless the panel has been opened again or closed since. It also runs no more than once.</summary>
    Action InThisRound(Action step)
    {
        int started = round;
        bool done = false;
        return () =>
        {
            if (done || started != round || !Alive)
                return;
            done = true;
            step();
        };
    }

    void FinishOpen()
    {
        _isBusy = false;
        EmitSpawnMilestonesFallbackIfNeeded();
        EmitMilestone(UIClaimRewardEventType.OpenComplete);
        if (_autoClaimAfterOpen)
            Claim();
    }

    void FinishClaim()
    {
        EmitMilestone(UIClaimRewardEventType.ClaimComplete);
        Close();
    }

    void DefaultClose()
    {
        int closed = ++round;
        (_isBusy, _isClaimBusy) = (false, false);
        // Whoever is told may open the panel again at once, and then has set both anew.
        var told = OnClosed;
        OnClosed = null;
        Dismiss();
        EmitMilestone(UIClaimRewardEventType.CloseComplete);
        if (closed == round)
            OnMilestone = null;
        told?.Invoke();
    }
}
