/*
 * Takes a reward panel through opening, claiming and closing, on nodes built in code. Panel builds
 * the canvas, row, item template and pool; SetUp hooks the milestone and close callbacks to the
 * fields steps and closed, shows the panel and fills it. The tests then advance time with Rig and
 * compare the recorded steps, the close count and the state of the nodes. Timed waits are chosen
 * to land within or after particular animations, so changing a duration in the panel can move what
 * a test observes.
 */
using Tarvik.UI;
using Step = Tarvik.UI.UIClaimRewardEventType;

namespace SdkTests;

public class ClaimTests
{
    /// <summary>
    /// The test framework makes a new instance for each test case, so this list and the counter
    /// below start fresh.
    /// </summary>
    readonly List<Step> steps = [];
    int closed;

    static CanvasRect Make(string name, Node parent) => CanvasRect.Create(name, parent);

    /// <summary>A panel with a row, whose template has an icon, an amount and an effect.</summary>
    static UIClaimRewards Panel(Action<UIClaimRewards>? set = null)
    {
        var root = Make("panel", Canvas.Create("canvas").Node).Node;
        var row = Make("row", root).Node;
        row.Add(new HorizontalLayoutGroup { ChildAlignment = TextAnchor.MiddleCentre });
        var template = Make("item", row).Node;
        var icon = Make("icon", template).Node.Add<Picture>();
        var amount = Make("amount", template).Node.Add<Label>();
        Make("fx", template).Node.Add<ParticleEffect>();
        template.Add(new UIRewardItem { icon = icon, textAmount = amount });
        row.Add(new PoolHandler { _prefab = template });
        var panel = new UIClaimRewards { _rewardPool = row.Add<UIRewardItemPool>(), _closeByDeactivate = true };
        // Behaviours are set before the panel joins its node, so they are in place when the
        // component comes alive.
        set?.Invoke(panel);
        return root.Add(panel);
    }

    void SetUp(UIClaimRewards panel, params (string Id, int Amount)[] rewards)
    {
        panel.OnClosed = () => closed++;
        panel.OnMilestone = steps.Add;
        // A finished close deactivates the node, so it has to be switched on again before the
        // panel is reused.
        panel.Node.Active = true;
        panel.SetUp(rewards, static (item, reward) => item.SetUp(reward.Id, reward.Amount), null);
    }

    [Fact]
    public void ARowShowsItsRewardsWithSomethingBetween() => Rig.Run(() =>
    {
        var panel = Panel();
        var row = panel.RewardPool!;
        var plus = Make("plus", row.Node).Node;
        // The plain pool handler is replaced at once by one that also knows a separator, so only
        // the new one can be found on the row.
        row.Node.Get<PoolHandler>()!.DestroyNow();
        row.Node.Add(new PoolHandler
        {
            _prefab = row.Node.Find("item"),
            _alternativePrefabs = [new PrefabEntry { key = "separator", prefab = plus }],
        });
        row._useSeparator = true;
        // The reward with amount 0 gets no item, leaving two items with one separator between
        // them.
        SetUp(panel, ("gold", 5), ("gem", 0), ("hint", 1500));
        Assert.Equal(["x5", "x1500"], row.ActiveItems.Select(item => item.textAmount!.Text));
        Assert.Equal(["item", "plus", "item"], row.Node.Children.Where(child => child.Active).Select(child => child.Name));
        // No open behaviour is set, so every opening step is reported inside SetUp, before any
        // frame has run.
        Assert.Equal(
            [Step.OpenStart, Step.EachItemSpawn, Step.FirstItemSpawn, Step.EachItemSpawn, Step.AllItemsSpawn, Step.OpenComplete], steps);

        var item = row.ActiveItems[0];
        // The gem override has no prefix of its own, so gem falls back to "x".
        item._prefixOverrides = [new() { rewardId = "gold", prefix = "+" }, new() { rewardId = "gem" }];
        Assert.Equal(("+20", "x1"), (item.GetTextAmount("gold", 20), item.GetTextAmount("gem", 1)));
        item.PlayAmountCountUp(0, 11, 0.1f, MotionEase.Linear);
        Rig.Seconds(0.15);
        Assert.Equal("+11", item.textAmount!.Text);
        item.HideAmountText(withAnimation: true);
        Rig.Seconds(0.2);
        Assert.Equal(Vector2.Zero, item.textAmount.Rect.Scale);
        row.Clear();
        Assert.Equal(Vector2.One, item.textAmount.Rect.Scale);
        // Despawning in the middle of the hide must stop it; otherwise the running animation would
        // shrink the text after its scale was restored.
        item.HideAmountText(withAnimation: true);
        item.OnDespawned();
        Rig.Seconds(0.2);
        Assert.Equal(Vector2.One, item.textAmount.Rect.Scale);
    });

    [Fact]
    public void AClaimGoesThroughItsStepsOnce() => Rig.Run(() =>
    {
        UIClaimRewards panel = Panel(panel =>
        {
            panel._openBehaviour = new UIClaimRewardsOpenScaleAppear();
            panel._claimBehaviour = new UIClaimReward_ClaimAnimation { _defaultSetting = new FloatAnimationSetting() };
        });
        SetUp(panel, ("gold", 1), ("gem", 2), ("hint", 3));
        // A claim during the opening is ignored: the steps checked below contain no ClaimStart.
        panel.Claim();
        Rig.Seconds(0.8);
        Assert.Equal([Step.OpenStart, Step.EachItemSpawn, Step.FirstItemSpawn, Step.EachItemSpawn, Step.EachItemSpawn, Step.AllItemsSpawn,
            Step.OpenComplete], steps);
        Near.Equal(new Vector2(-100, 0), panel.RewardPool!.ActiveItems[0].Rect.GetAnchoredPositionRelativeToCanvas()
            - panel.RewardPool.ActiveItems[1].Rect.GetAnchoredPositionRelativeToCanvas());

        // The second call must not start another claim, so each closing step appears once and
        // closed ends at 1.
        panel.Claim();
        panel.Claim();
        Rig.Seconds(1.7);
        // The close has not finished after 1.7 seconds but has after 2.1.
        Assert.Equal((0, true), (closed, panel.Node.Active));
        Rig.Seconds(0.4);
        Assert.Equal((1, false), (closed, panel.Node.Active));
        // The first seven entries are the opening: three item spawns and four single steps.
        Assert.Equal([Step.ClaimStart, Step.ClaimComplete, Step.CloseStart, Step.CloseComplete], steps.Skip(7));

        SetUp(panel, ("gold", 1));
        // The reused item must be fully opaque again, whatever the earlier claim did to its alpha.
        Assert.Equal(1, panel.RewardPool.ActiveItems[0].Node.Get<CanvasGroup>()!.Alpha);
    });

    [Theory]
    [InlineData("opening")]
    [InlineData("claiming")]
    [InlineData("closing")]
    [InlineData("closed while claiming")]
    [InlineData("hidden while claiming")]
    public void TheNextSetUpRecoversThePanel(string interrupted) => Rig.Run(() =>
    {
        var background = Canvas.Create("back").Node.Add<Picture>();
        UIClaimRewards panel = Panel(panel =>
        {
            panel._openBehaviour = new UIClaimRewardsOpenScaleAppear();
            panel._claimBehaviour = new UIClaimReward_ClaimAnimation { _defaultSetting = new FloatAnimationSetting() };
            panel._closeBehaviour = new UIClaimRewardsFadeClose { _background = background };
        });
        SetUp(panel, ("gold", 1));
        // Only "opening" skips this wait, so its next SetUp lands while the items are still
        // appearing.
        if (interrupted != "opening")
            Rig.Seconds(1);
        // The case names act as switches. "closed while claiming" matches both this test and the
        // next, so it claims and then closes at once; "closing" matches only the next.
        if (interrupted.Contains("claiming"))
            panel.Claim();
        if (interrupted.StartsWith("clos"))
            panel.Close();
        if (interrupted.StartsWith("hidden"))
            panel.Node.Active = false;
        // Five frames leave the interrupted animation under way; the closed case gets thirty.
        Rig.Frames(interrupted.StartsWith("closed") ? 30 : 5);

        // The interrupted run may or may not have closed already, so the count is taken here and
        // later closes are measured against it.
        int before = closed;
        SetUp(panel, ("gold", 1), ("gem", 1));
        // Long enough for a leftover of the old run to show itself as an extra close, a hidden
        // panel or a wrong number of items.
        Rig.Seconds(1.2);
        Assert.Equal((before, true, 2), (closed, panel.Node.Active, panel.RewardPool!.ActiveItems.Count));
        panel.Claim();
        Rig.Seconds(3);
        Assert.Equal((before + 1, false), (closed, panel.Node.Active));
    });

    [Fact]
    public void ACopiedPanelKeepsToItself() => Rig.Run(() =>
    {
        UIClaimRewards panel = Panel(panel =>
        {
            panel._openBehaviour = new UIClaimRewardsOpenScaleAppear();
            panel._claimBehaviour = new UIClaimReward_ClaimAnimation { _defaultSetting = new FloatAnimationSetting() };
        });
        var copy = Templates.Clone(panel.Node, panel.Node.Parent).Get<UIClaimRewards>()!;
        SetUp(panel, ("gold", 1));
        SetUp(copy, ("gold", 2), ("gem", 3));
        Rig.Seconds(1);
        Assert.Equal((1, 2), (panel.RewardPool!.ActiveItems.Count, copy.RewardPool!.ActiveItems.Count));
        // References inside the copy must point at its own nodes, not at those of the panel it was
        // copied from.
        Assert.All(copy.RewardPool.ActiveItems, item => Assert.True(item.Node.IsUnder(copy.Node) && item.icon!.Node.IsUnder(item.Node)));
        panel.Claim();
        copy.Claim();
        // Cancelling stops only the copy. If the two shared one behaviour object, the first panel
        // would stop as well and closed would stay 0.
        copy.ClaimBehaviour!.CancelAnimations();
        Rig.Seconds(2);
        Assert.Equal((1, false, true), (closed, panel.Node.Active, copy.Node.Active));
    });

    [Fact]
    public void TokensFlyToTheNearestTargetAndItPops() => Rig.Run(() =>
    {
        // Gold is handled by this setting; the other rewards use the default, which flies the
        // whole item.
        var token = new TokenFlyAnimationSetting { _rewardIds = ["gold"], _priority = 1 };
        UIClaimRewards panel = Panel(panel =>
            panel._claimBehaviour = new UIClaimReward_ClaimAnimation
            {
                _overrideSettings = [token],
                _defaultSetting = new FlyFullItemAnimationSetting { _useCurveFly = true, _useSpawnAnimation = true },
            });
        // The prefabs need the panel's parent, which exists only once Panel has run, so the token
        // setting is completed afterwards.
        var root = panel.Node.Parent!;
        (token._tokenPrefab, token._quantityFloat) = (Make("token", root), new QuantityFloatEffect { _prefab = Make("plus", root) });
        CanvasRect far = Make("far", Canvas.Create("hud").Node), near = Make("near", root);
        near.Position = new Vector2(100, 300);
        foreach (var target in (CanvasRect[])[far, near])
        {
            // The first entry has no target and must be passed over. "GOLD" must also match the
            // reward "gold", so ids are compared without regard to case.
            target.Node.Parent!.Add(new UIFlyTargetProvider
            {
                _targets = [new() { id = "GOLD" }, new() { id = "GOLD", target = target }, new() { id = "gem", target = target }],
                _arriveBehaviour = new UIFlyTargetProviderArrivePop(),
            });
        }

        // Two separate gold rewards show that tokens are handled per item, and "nowhere" has no
        // target in either provider.
        SetUp(panel, ("gold", 7), ("gold", 3), ("gem", 1), ("nowhere", 1));
        steps.Clear();
        panel.Claim();
        Rig.Seconds(0.9);
        var gem = panel.RewardPool!.ActiveItems[2];
        // The far provider was added first, so being nearest decides, not the order.
        Assert.Equal(near, AnimationSettingHelper.ResolveFlyTarget(gem));
        Near.Equal(near.Node.WorldPlace, gem.Node.WorldPlace, 0.01f);
        float largest = 1;
        for (int frame = 0; frame < 150 && closed == 0; frame++)
        {
            // The target's scale is sampled every frame because the pop is brief and would be
            // missed by looking only at the end.
            Rig.Frames();
            largest = MathF.Max(largest, near.Scale.X);
        }
        // Many tokens land close together, yet the scale stays below 1.06: pops must not build on
        // one another.
        Assert.InRange(largest, 1.03f, 1.06f);
        Assert.Equal((1, Vector2.One), (closed, far.Scale));
        // The two gold items give 20 arrivals together although their amounts are 7 and 3; the
        // spawn and first-flight steps come once per gold item.
        Assert.Equal((20, 2, 2), (Count(Step.EachTokenReachTarget), Count(Step.FirstTokenStartFly), Count(Step.TokenSpawn)));
        // Only the gem arrives as a whole item. "nowhere" reaches nothing and still does not keep
        // the panel from closing.
        Assert.Equal(1, Count(Step.EachItemReachTarget));
        // The templates lie under the same parent with the same names, so they must be inactive as
        // well as the copies.
        Assert.All(root.Children.Where(child => child.Name is "token" or "plus"), copy => Assert.False(copy.Active));

        int Count(Step step) => steps.Count(one => one == step);
    });
}
