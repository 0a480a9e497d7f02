using Tarvik.Services;

namespace Velmora.Player;

/// <summary>The stored record of the player's hints, which the server mirrors.</summary>
[ZGameDataType(TypeName)]
public sealed class BoosterData : ZGameData<BoosterData>
{
    public const string TypeName = "booster_data";

    public HintBooster Hint = new();

    /// <summary>The highest total of gift hints reached.</summary>
    public int hintGifts;

    protected override bool StaysWithoutServers => true;
}
