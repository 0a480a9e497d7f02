using Testing;
using Velmora.MiniGames;

namespace Look;

/// <summary>The tape puzzle half played: on a phone, in Vietnamese, on the hardest tier, won, and on a tablet.</summary>
sealed class TapeScene : TapeExhibit
{
    protected override void Show()
    {
        Open(2);
        Lay(0, 3);
        Shoot();

        Open(60, "vi");
        Lay(0, 2);
        Carry(3, beside: new Vector2(34, 0)).Lift();
        Rig.Seconds(0.8);
        Shoot("vi");

        Open(120);
        Lay(0, 1, 2, 8);
        var finger = Carry(5, beside: new Vector2(-8, -12));
        Shoot("hard");
        finger.Lift();
        Rig.Seconds(0.5);
        Lay(3, 4, 6, 7);
        Rig.Seconds(0.4);
        Shoot("won");

        Screen.Resize((int)(633 * Scale), Screen.Height);
        Open(14);
        Lay(0, 4);
        Shoot("tablet");
    }
}
