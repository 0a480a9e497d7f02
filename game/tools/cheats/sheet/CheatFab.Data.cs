/*
 * Two danger chips that act only on a second tap within `ArmedSeconds`. Each keeps the time of its
 * arming tap, and negative infinity means not armed. Opening the sheet disarms both through
 * `onShow`, which also gives the chips their words, as they are made with empty text. The first
 * ends in `FreshStart`, the second in `StartOver`.
 */
namespace Velmora.Tools;

// The two buttons that start the player over. Each needs a second tap within three seconds.
public sealed partial class CheatFab
{
    const double ArmedSeconds = 3;

    Block wipeChip = null!, clearChip = null!;
    /// <summary>
    /// With negative infinity the time since arming is infinite, so the comparison fails without a
    /// separate flag.
    /// </summary>
    double resetArmedAt = double.NegativeInfinity, clearArmedAt = double.NegativeInfinity;

    static string ResetText(bool armed) => armed
        ? Lang.Tr("Bấm lần nữa để xóa hết", "Press again to wipe it all")
        : Lang.Tr("Xóa dữ liệu, chơi lại từ đầu", "Wipe the data, start over");

    static string ClearText(bool armed) => armed
        ? Lang.Tr("Chạm lần nữa để xoá hết", "Tap again to clear it all")
        : Lang.Tr("Xoá dữ liệu, chơi lại từ đầu", "Clear data, start over");

    bool ClearArmed => Clock.Real - clearArmedAt <= ArmedSeconds;

    /// <summary>Keeps the player's choices.</summary>
    Block WipeSection()
    {
        // The chip must exist before the sheet is first shown, since the callback writes to it.
        wipeChip = DangerChip(ArmOrReset);
        onShow.Add(() => (resetArmedAt, wipeChip.Text) = (double.NegativeInfinity, ResetText(false)));
        return Section(Lang.Tr("Dữ liệu", "Data"), CheatUiKit.Row(8, wipeChip));
    }

    /// <summary>Resets the choices too.</summary>
    Block ClearSection()
    {
        clearChip = DangerChip(ClearTap);
        onShow.Add(() => (clearArmedAt, clearChip.Text) = (double.NegativeInfinity, ClearText(false)));
        return Section(Lang.Tr("Dữ liệu", "Data"), CheatUiKit.Row(8, clearChip), Note(Lang.Tr(
            "Xoá tiến độ, tiền, đồ đã mua, album, bài dạy. Giữ tài khoản và level đã tải.",
            "Clears progress, cash, purchases, album, lessons. Keeps the account and the downloaded levels.")));
    }

    static Block DangerChip(Action tap) => Chip("", tap, CheatUiKit.Tinted(CheatUiKit.Danger), CheatUiKit.Danger);

    void ArmOrReset()
    {
        // `armed` is worked out before the time is overwritten. Tapped at 100, the chip asks for a
        // second tap; one at 102.5 wipes, while one at 104 only arms it anew.
        bool armed = Clock.Real - resetArmedAt <= ArmedSeconds;
        (resetArmedAt, wipeChip.Text) = (armed ? double.NegativeInfinity : Clock.Real, ResetText(!armed));
        if (armed)
            ResetAll();
    }

    void ResetAll()
    {
        if (Flow is not { } flow)
            return;
        // During a replay the wipe is refused with a message, and the sheet stays open to show it.
        // The chip is already disarmed by then.
        if (flow.Replaying)
        {
            ShowToast(GameFlow.FreshStartRefused);
            return;
        }
        Hide();
        flow.FreshStart();
    }

    void ClearTap()
    {
        // The same two-tap rule as in `ArmOrReset`; the chip is disarmed before the data goes.
        bool armed = ClearArmed;
        (clearArmedAt, clearChip.Text) = (armed ? double.NegativeInfinity : Clock.Real, ClearText(!armed));
        if (!armed)
            return;
        Hide();
        Flow?.StartOver();
    }

    /// <summary>This one also says by itself that its time is over.</summary>
    void DisarmClear()
    {
        // The test for more than 0 leaves out negative infinity, so the words are put back once
        // when the time runs out and not in every call.
        if (open && !ClearArmed && clearArmedAt > 0)
            (clearArmedAt, clearChip.Text) = (double.NegativeInfinity, ClearText(false));
    }
}
