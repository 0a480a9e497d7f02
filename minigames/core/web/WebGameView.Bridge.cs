/*
 * Answers what the page sends: Handle parses a message, then changes the view's state, acts for
 * the page or replies with JSON through Send. The page begins with "ready" and gets Init, whose
 * session its later messages must carry. Buy and WatchAd both lead to _paid, without which
 * "bought" is ignored; a paid skip stops either from starting again, and a running ad stops both.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.MiniGames;

// What the page and the game say to one another.
public sealed partial class WebGameView
{
    void Handle(string action, string? data)
    {
        JObject m;
        try
        {
            m = JObject.Parse(string.IsNullOrEmpty(data) ? "{}" : data);
        }
        catch (JsonException)
        {
            Fall("a message that is not json: " + action);
            return;
        }
        // Until "ready" the page can't know the session, so it isn't asked for. Afterwards a
        // message with another session, or none, is dropped without a word.
        if (_ready && Text(m, "session") != _session)
            return;
        switch (action)
        {
            case "ready" when !_ready:
                _ready = true;
                // Must come before Init, which sends the skip offer only when this is set.
                _skips = Number(m, "skips") > 0;
                Send(Init());
                break;
            case "started" when !_started:
                _started = true;
                StartedAfter = _waited;
                break;
            case "done" when Text(m, "result") == "fixed":
                Finish(MiniGameResult.Fixed, instant: false);
                break;
            // The page's word isn't enough: unless _paid is set, this matches no case and the game
            // goes on.
            case "done" when Text(m, "result") == "bought" && _paid:
                Finish(MiniGameResult.Bought, instant: false);
                break;
            case "buy":
                Buy();
                break;
            case "ad" when !_adWait:
                WatchAd();
                break;
            case "buzz" when m["pattern"] is JArray pattern:
                MiniHaptics.VibratePattern([.. pattern.Where(IsNumber).Select(time => (int)time)]);
                break;
            case "buzz":
                MiniHaptics.Vibrate(Number(m, "ms"));
                break;
            case "sfx":
                MiniAudio.Play(Text(m, "name") ?? "");
                break;
            case "error":
                Fall("the page: " + Text(m, "reason"));
                break;
        }
    }

    static string? Text(JObject m, string name) => (m[name] as JValue)?.Value as string;

    static int Number(JObject m, string name) => IsNumber(m[name]) ? (int)m[name]! : 0;

    /// <summary>
    /// The parser holds whole numbers as long, so the range check keeps the casts to int from
    /// overflowing. 40 passes; 40.0, "40" and 3000000000 don't, and Number then gives 0.
    /// </summary>
    static bool IsNumber(JToken? value) => value is JValue { Value: long and >= int.MinValue and <= int.MaxValue };

    JObject Init() => new()
    {
        ["type"] = "init",
        ["bridge"] = WebPack.Bridge,
        ["session"] = _session,
        ["job"] = _r.Job,
        ["tier"] = _tier,
        ["lang"] = L.Id,
        ["title"] = L.T("Mini/Fix_Title", "Fix {[p0]}", _r.Title),
        ["price"] = _price,
        ["cash"] = MiniGames.Cash,
        ["skip"] = _skips ? SkipJson() : null,
        ["safe"] = new JObject
        {
            ["top"] = (Screen.Height - Screen.SafeArea.Max.Y) / Screen.Height,
            ["bottom"] = Screen.SafeArea.Min.Y / Screen.Height,
        },
        ["puzzle"] = _puzzle,
        ["board"] = _r.Board,
        ["teach"] = _r.Job == TeachingJob,
        ["meeting"] = _r.Meeting,
        ["ruleLesson"] = _r.RuleLesson ?? "",
        ["device"] = MiniGames.DeviceKey ?? "",
    };

    /// <summary>The offer as it is now, which the page then knows.</summary>
    JObject SkipJson()
    {
        _offerSent = MiniGames.SkipNow;
        return new() { ["cash"] = _offerSent.Cash, ["ad"] = _offerSent.Ad, ["adFree"] = _offerSent.AdFree };
    }

    void Buy()
    {
        // A page that announced no skips isn't held to the offer, only to the price. Spend comes
        // last, so a refused purchase costs nothing.
        bool mayBuy = !_paid && !_adWait && (!_skips || MiniGames.SkipNow.Cash);
        bool ok = mayBuy && MiniGames.Spend(_price);
        // Only ever adds: a second "buy" is answered with ok false, yet the first payment still
        // counts.
        _paid |= ok;
        Send(new JObject { ["type"] = "bought", ["ok"] = ok, ["cash"] = MiniGames.Cash });
    }

    void WatchAd()
    {
        if (!_skips || _paid)
        {
            AdAnswer(ok: false, noAd: false);
            return;
        }
        // The offer is read afresh, not taken from what the page was last told. Without a function
        // to show ads the skip is granted at once; without one to ask about readiness, an ad
        // counts as ready.
        var offer = MiniGames.SkipNow;
        if (!offer.Ad)
            AdAnswer(ok: false, noAd: true);
        else if (offer.AdFree || MiniGames.ShowRewardedAd == null)
            AdAnswer(ok: true, noAd: false);
        else if (MiniGames.RewardedAdReady?.Invoke() == false)
            AdAnswer(ok: false, noAd: true);
        else
        {
            _adWait = true;
            MiniGames.ShowRewardedAd(watched =>
            {
                _adWait = false;
                // The game may have ended while the ad ran; then there is no page left to answer.
                if (!_finished)
                    AdAnswer(watched, !watched && MiniGames.NoAdToShow?.Invoke() == true);
            });
        }
    }

    void AdAnswer(bool ok, bool noAd)
    {
        _paid |= ok;
        Send(new JObject { ["type"] = "adDone", ["ok"] = ok, ["noAd"] = noAd });
    }
}
