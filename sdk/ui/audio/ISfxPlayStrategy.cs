/*
 * Lets a caller trigger sounds without knowing how they are picked.
 */
namespace Tarvik.UI;

public interface ISfxPlayStrategy
{
    void Refresh();

    void PlaySfx(float volumeScale);
}
