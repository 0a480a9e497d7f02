/*
 * Names what a tap led to, for TapResult to carry.
 */
namespace Velmora.MiniGames.SafeLock;

public enum TapKind { None, Start, Hit, Win, Miss, Late }
