/*
 * Answers the messages that log a peer in and those that bring the server's copy of its save up to
 * date. Login ties an Account to the peer, and the sequence numbers decide whose save is newer.
 * Both update messages go through Keep, which changes that account and then writes it to its file;
 * they do nothing while the peer has no account.
 */
using Newtonsoft.Json.Linq;

namespace Server;

// Logging in, and the copy of what the game holds.
public sealed partial class GameHost
{
    const int Ok = 0, Refused = 1;
    const int Equal = 0, SendUp = 1, TakeDown = 2, NewAccount = 3;

    void AnswerAccount()
    {
        answers["cs_login"] = (peer, message) =>
        {
            Login(peer, message);
            SendValues(peer);
            SendAdverts(peer);
        };
        answers["cs_update_data"] = (peer, message) => Keep(peer, account =>
        {
            var data = message["clientData"]!;
            account.Sequence = (int)data["sequence"]!;
            // The platform ids that the account already had outlast this, whatever the message
            // says of them.
            account.TakeInfo((JObject)data["accountInfo"]!);
            account.Records = (JObject)data["gameDatas"]!;
        });
        answers["cs_update_game_data"] = (peer, message) => Keep(peer, account =>
        {
            account.Sequence = (int)message["sequence"]!;
            // Replaces the one record of this type; the others stay.
            account.Records[(string)message["game_data"]!["__type"]!] = message["game_data"];
        });
    }

    void Login(Peer peer, JObject message)
    {
        var account = Accounts.Of((int)message["code"]!);
        if (account == null)
        {
            account = peer.Account = Accounts.New();
            peer.Send("sc_login", new() { ["login_status"] = Ok, ["update_status"] = NewAccount });
            peer.Send("sc_new_account", new() { ["code"] = account.Code, ["token"] = account.Token, ["countryCode"] = Country });
            return;
        }
        if ((string?)message["token"] != account.Token)
        {
            peer.Send("sc_login", new() { ["login_status"] = Refused, ["error_message"] = "The token is wrong." });
            return;
        }

        peer.Account = account;
        // The game's number against the server's: 7 against 5 gives SendUp, 5 against 7 gives
        // TakeDown, and only then does the save follow.
        int update = ((int)message["sequence"]!).CompareTo(account.Sequence) switch { 0 => Equal, > 0 => SendUp, _ => TakeDown };
        peer.Send("sc_login", new() { ["login_status"] = Ok, ["update_status"] = update });
        if (update == TakeDown)
            peer.Send("sc_update_data", new() { ["clientData"] = account.ClientData });
        // The device names a Google id that this account does not hold, as happens once the id was
        // moved to another account.
        if ((string?)message["googleId"] is { Length: > 0 } id && id != account.PlatformId(Google))
            TellOfAnotherDevice(peer, Google, id);
    }

    void Keep(Peer peer, Action<Account> change)
    {
        if (peer.Account is not { } account)
            return;
        change(account);
        Accounts.Keep(account);
    }
}
