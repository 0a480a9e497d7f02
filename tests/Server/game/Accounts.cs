/*
 * Holds the players in memory by code, and writes each to a JSON file named after its code. The
 * files are read once, when the object is built; after that, lookups use memory alone. Callers get
 * the live Account, so a change to it reaches the disk only through Keep.
 */
using System.Security.Cryptography;
using Newtonsoft.Json;

namespace Server;

/// <summary>All players, one file each.</summary>
public sealed class Accounts(string folder)
{
    const int FirstCode = 1001;

    readonly Dictionary<int, Account> byCode = Directory.CreateDirectory(folder).GetFiles("*.json")
        .Select(file => JsonConvert.DeserializeObject<Account>(File.ReadAllText(file.FullName))!).ToDictionary(account => account.Code);

    public Account[] All
    {
        get
        {
            lock (byCode)
                return [.. byCode.Values];
        }
    }

    public Account New()
    {
        lock (byCode)
        {
            // One above the highest code there is: 1001 when there is none, 1008 after 1001 and
            // 1007.
            var account = new Account
            {
                Code = byCode.Keys.DefaultIfEmpty(FirstCode - 1).Max() + 1,
                Token = Convert.ToHexString(RandomNumberGenerator.GetBytes(16)),
            };
            byCode[account.Code] = account;
            Keep(account);
            return account;
        }
    }

    public Account? Of(int code)
    {
        lock (byCode)
            return byCode.GetValueOrDefault(code);
    }

    /// <summary>
    /// An unlinked account gives "" as its platform id, so an empty id must match none.
    /// </summary>
    public Account? Of(int platform, string id) => All.FirstOrDefault(account => id != "" && account.PlatformId(platform) == id);

    public void Keep(Account account)
    {
        account.LastPlayed = DateTimeOffset.UtcNow.ToUnixTimeSeconds();
        lock (byCode)
            File.WriteAllText(Path.Join(folder, account.Code + ".json"), JsonConvert.SerializeObject(account, Formatting.Indented));
    }
}
