/*
 * Links a platform's player id to the peer's account, and settles the case where another account
 * has it already. The first request either links the id, or changes nothing and is answered with
 * both accounts side by side. The game's choice comes in a message of its own, for which the id's
 * holder is looked up again, as nothing is remembered between the two. Changed links are written
 * to the account's file at once.
 */
using Newtonsoft.Json.Linq;

namespace Server;

// Linking an account to a platform's player id, so that it is found again from another device.
public sealed partial class GameHost
{
    const int Linked = 0, Taken = 1;
    const int ThisDevice = 0;
    const int Google = 1;

    void AnswerSaveProgress()
    {
        answers["cs_save_progress_update_platform_id"] = (peer, message) =>
        {
            var (platform, id) = ((int)message["platform_type"]!, (string)message["platform_id"]!);
            if (peer.Account is not { } current)
                return;
            if (Accounts.Of(platform, id) is { } other && other != current)
            {
                peer.Send("sc_save_progress_update_platform_id_rsp", Conflict(platform, id, other, current), message);
                return;
            }
            Link(current, platform, id);
            peer.Send("sc_save_progress_update_platform_id_rsp", new() { ["status"] = Linked, ["updated_account"] = current.FullInfo }, message);
        };
        answers["cs_save_progress_select_account"] = (peer, message) =>
        {
            var (platform, id) = ((int)message["platform_type"]!, (string)message["platform_id"]!);
            if (peer.Account is not { } current || Accounts.Of(platform, id) is not { } other)
                return;
            if ((int)message["choice"]! == ThisDevice)
            {
                // Clearing comes first: should both be the same account, the id is still linked at
                // the end.
                Link(other, platform, "");
                Link(current, platform, id);
                foreach (var elsewhere in Peers.Where(each => each.Account == other))
                    TellOfAnotherDevice(elsewhere, platform, id);
                // The answer carries the account to go on with: this one here, otherwise the id's
                // holder, whose code and token are in FullInfo.
                other = current;
            }
            peer.Send("sc_save_progress_account_updated", new() { ["account"] = other.FullInfo }, message);
        };
        // An empty id means unlinked, and Accounts.Of finds no account by it.
        answers["cs_save_progress_logout_platform"] = (peer, message) => Keep(peer, account => account.SetPlatformId((int)message["platform_type"]!, ""));
    }

    void Link(Account account, int platform, string id)
    {
        account.SetPlatformId(platform, id);
        // This renews LastPlayed too, even on the account that loses the id.
        Accounts.Keep(account);
    }

    /// <summary>The player's id has gone over to an account there.</summary>
    static void TellOfAnotherDevice(Peer peer, int platform, string id) =>
        peer.Send("sc_save_progress_another_device_login", new() { ["platform_type"] = platform, ["platform_id"] = id });

    /// <summary>
    /// The levels are Job, one above the number in the save: a stored 4 is sent as 5, and a missing
    /// one as 0.
    /// </summary>
    static JObject Conflict(int platform, string id, Account other, Account current) => new()
    {
        ["status"] = Taken,
        ["updated_account"] = other.FullInfo,
        ["conflict_platform_type"] = platform,
        ["conflict_platform_id"] = id,
        ["conflict_code"] = other.Code,
        ["conflict_level"] = other.Job,
        ["conflict_coin"] = other.Cash,
        ["conflict_last_played"] = other.LastPlayed.ToString(),
        ["current_code"] = current.Code,
        ["current_level"] = current.Job,
        ["current_coin"] = current.Cash,
        ["current_last_played"] = current.LastPlayed.ToString(),
    };
}
