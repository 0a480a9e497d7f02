/*
 * Picks the background music; PlayBackground passes the member's name on as text.
 */
namespace Tarvik.UI;

public enum MusicKey
{
    None = 0,
    music = 1,
}
