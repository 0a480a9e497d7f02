/*
 * Holds the attribution data of a player as typed records, one for each service.
 * GameData4Appsflyer fills itself from a JSON object in Take, whose local functions write straight
 * into the fields by reference. GameData4Adjust has fields only.
 */
using System.Globalization;
using Newtonsoft.Json.Linq;

namespace Tarvik.Services;

/// <summary>By which advert the player came.</summary>
[ZGameDataType("appsflyer_data")]
public sealed class GameData4Appsflyer : ZGameData<GameData4Appsflyer>
{
    /// <summary>
    /// Take doesn't fill this one; it must be set separately.
    /// </summary>
    public string? appsflyerID;
    public string? adGroupID;
    public string? origCost;
    public string? afCostCurrency;
    public bool isFirstLaunch;
    public string? campaignID;
    public string? campaignName;
    public string? afCid;
    public string? mediaSource;
    public string? advertisingID;
    public string? afStatus;
    public double costCentsUsd;
    public double afCostValue;
    public string? afCostModel;
    public string? afAD;
    public bool isRetargeting;
    public string? adgroup;
    public string? installTime;

    /// <summary>Takes over what the data has. A number or a yes-or-no that can't be read leaves its field as it is.</summary>
    public void Take(JObject data)
    {
        // The keys don't always match the field names: "campaign" goes to campaignName, and
        // "adgroup_id" and "adgroup" are two separate values. A key that is absent keeps the
        // earlier value, so repeated calls add up.
        Text("adgroup_id", ref adGroupID);
        Text("orig_cost", ref origCost);
        Text("af_cost_currency", ref afCostCurrency);
        Flag("is_first_launch", ref isFirstLaunch);
        Text("campaign_id", ref campaignID);
        Text("campaign", ref campaignName);
        Text("af_c_id", ref afCid);
        Text("media_source", ref mediaSource);
        Text("advertising_id", ref advertisingID);
        Text("af_status", ref afStatus);
        Number("cost_cents_USD", ref costCentsUsd);
        Number("af_cost_value", ref afCostValue);
        Text("af_cost_model", ref afCostModel);
        Text("af_ad", ref afAD);
        Flag("is_retargeting", ref isRetargeting);
        Text("adgroup", ref adgroup);
        Text("install_time", ref installTime);

        void Text(string key, ref string? field) => field = data.TryGetString(key, out string? text) ? text : field;

        // Accepts "true" and "false" in either case. A text such as "1" can't be parsed and leaves
        // the field alone.
        void Flag(string key, ref bool field) =>
            field = data.TryGetString(key, out string? text) && bool.TryParse(text, out bool flag) ? flag : field;

        // The invariant culture makes "0.25" a quarter on a device whose language writes a decimal
        // comma, too.
        void Number(string key, ref double field) => field =
            data.TryGetString(key, out string? text) && double.TryParse(text, CultureInfo.InvariantCulture, out double number) ? number : field;
    }
}

/// <summary>The same by another service, which nothing starts.</summary>
[ZGameDataType("adjust_data")]
public sealed class GameData4Adjust : ZGameData<GameData4Adjust>
{
    public string? adjustID;
    public string? trackerToken;
    public string? network;
    public string? campaign;
    public string? adGroup;
    public string? creative;
    public string? costType;
    /// <summary>
    /// Kept as text, unlike the costs of the other record that Take parses into doubles.
    /// </summary>
    public string? costAmount;
    public string? costCurrency;
}
