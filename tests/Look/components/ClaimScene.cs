/*
 * Builds a small reward panel out of the SDK's components and films it opening and being claimed.
 * Play first sets out the two places the rewards fly to, then has Panel wire up the card, the
 * pooled reward items and the claim animation. Reward ids tie it together: the same "gold" and
 * "hint_booster" name the rewards and their targets, and "gold" also picks the token animation.
 */
using Tarvik.UI;

namespace Look;

/// <summary>Rewards pop up, burst into tokens, and fly to the places that count them.</summary>
sealed class ClaimScene : ComponentExhibit
{
    protected override int StripColumns => 5;

    protected override void Play()
    {
        // The painters are registered before anything is built, so that pictures loaded by path
        // can be found.
        foreach (var (path, paint) in Painters.All)
            Resources.AddPainter(path, paint);
        var cash = Card("cash", Stage, CashDisplay.Piece, 80, 40, CashDisplay.Width, CashDisplay.Height);
        Words(cash, "$340", 22, CashDisplay.Digits, CashDisplay.Width / 2, CashDisplay.Height / 2, 100, 40);
        var bench = Card("bench", Stage, Paper.Tab, 240, 40, 60, 44);
        Sign(bench, "hint", 30, 22, 36);
        // Each id here must match a reward's id, as that is how a flying reward is matched with
        // its place.
        Stage.Node.Add(new UIFlyTargetProvider
        {
            _targets = [new() { id = "gold", target = cash }, new() { id = "hint_booster", target = bench }],
            _arriveBehaviour = new UIFlyTargetProviderArrivePop { _popScale = 1.15f },
        });

        var panel = Panel();
        (string, int)[] rewards = [("gold", 25), ("hint_booster", 2)];
        panel.SetUp(rewards, SetUp, null);
        // The numbers are gaps: pictures fall 5, 15 and 45 frames after the set-up, and the next
        // seven between 8 and 120 frames after the claim.
        Film(5, 10, 30);
        panel.Claim();
        Film(8, 14, 20, 10, 12, 16, 40);
    }

    static void SetUp(UIRewardItem item, (string Id, int Amount) reward) => item.SetUp(reward.Id, reward.Amount);

    UIClaimRewards Panel()
    {
        var panel = Card("panel", Stage, Paper.Card, Width / 2, 230, 240, 170);
        Words(panel, "Well repaired!", 24, Paper.TitleInk, 120, 34, 220, 40);
        var row = Box("row", panel, 120, 104, 200, 80);
        row.Node.Add(new HorizontalLayoutGroup { ChildAlignment = TextAnchor.MiddleCentre, Spacing = 16 });

        // This card is the template the pool copies, one per reward. Two of them with the gap take
        // 76 + 16 + 76 = 168 of the row's 200.
        var item = Card("item", row, Paper.Note, 0, 0, 76, 80);
        var icon = Sign(item, "shop", 38, 32, 44);
        var amount = Words(item, "", 18, Paper.BodyInk, 38, 64, 70, 24);
        // The item is handed its own icon and label here, and SetUp later fills them with the
        // reward's id and amount.
        item.Node.Add(new UIRewardItem
        {
            icon = icon,
            textAmount = amount,
        });
        row.Node.Add(new PoolHandler { _prefab = item.Node });

        var token = Box("token", Stage, 0, 0, 26, 26);
        token.Node.Add(new Picture { Sprite = Signs.Picture("cash", 26, 26) });
        var plus = Box("plus", Stage, 0, 0, 80, 40);
        Words(plus, "", 26, UiKit.Hex("#5F921F"), 40, 20, 80, 40);
        // Token and plus are templates for the animation. Left active they would show in the
        // stage's upper left corner.
        token.Node.Active = plus.Node.Active = false;
        return panel.Node.Add(new UIClaimRewards
        {
            _rewardPool = row.Node.Add<UIRewardItemPool>(),
            _closeByDeactivate = true,
            _openBehaviour = new UIClaimRewardsOpenScaleAppear(),
            _claimBehaviour = new UIClaimReward_ClaimAnimation
            {
                _defaultSetting = new FlyFullItemAnimationSetting
                {
                    _useCurveFly = true,
                    _randomCurveDirection = false,
                    _curveStrength = 2,
                    _priority = 1,
                },
                _overrideSettings =
                [
                    new TokenFlyAnimationSetting
                    {
                        // Gold bursts into tokens with a rising count; "hint_booster" isn't
                        // listed, so it falls to the default setting and flies as a whole item.
                        _rewardIds = ["gold"],
                        _tokenPrefab = token,
                        _quantityFloat = new() { _prefab = plus, _startOffset = default },
                    },
                ],
            },
        });
    }
}
