namespace Velmora.Flow;

/// <summary>The player's number in a corner of the screen. It isn't shown yet.</summary>
public sealed class AccountTag
{
    public void Tick(float dt) { }
}
