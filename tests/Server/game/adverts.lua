-- Keeps every advert unit loaded, and asks less often the longer one stays empty.

local basePrice = 4
local longestWait = 60

local function load(record, rewarded)
    local wait = record.numRetry > 0 and math.min(2 ^ record.numRetry, longestWait) or 0
    local network = context[record.mediation]
    local ask = rewarded and network.LoadRewarded or network.LoadInterstitial
    ask(record.adUnitId, basePrice * record.multiplier, wait, record.linkedAdUnitId)
end

local function loadAll(mediation)
    for _, record in pairs(context.listInterstitialAd) do
        if record.mediation == mediation and record.status == "Idle" then load(record, false) end
    end
    for _, record in pairs(context.listRewardedAd) do
        if record.mediation == mediation and record.status == "Idle" then load(record, true) end
    end
end

local function keyOf(unit, linked)
    return linked and unit .. "@" .. linked or unit
end

function OnInitMaxSuccess() loadAll("Max") end
function OnInitAdmobSuccess() loadAll("Admob") end

function OnNetworkBack()
    loadAll("Max")
    loadAll("Admob")
end

function OnInterstitialLoadFail(unit, linked) load(context.listInterstitialAd[keyOf(unit, linked)], false) end
function OnInterstitialShowSuccess(unit, linked) load(context.listInterstitialAd[keyOf(unit, linked)], false) end
function OnRewardedLoadFail(unit, linked) load(context.listRewardedAd[keyOf(unit, linked)], true) end
function OnRewardedShowSuccess(unit, linked) load(context.listRewardedAd[keyOf(unit, linked)], true) end

function IsShowInterstitial(params) return params.sinceLastInterSec >= 30 end
