using Tarvik.Services;

namespace Velmora.Player;

/// <summary>The account's record of who may cheat. Only the server writes it.</summary>
[ZGameDataType("cheat_user")]
public sealed class CheatUserData : ZGameData<CheatUserData>
{
    public bool cheat;

    public override void OnUpdateFromServer() => CheatAccess.Refresh();
}
