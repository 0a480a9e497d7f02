namespace Tarvik.Ads;

/// <summary>What an advert record of the script is doing. Scripts read the names.</summary>
public enum LuaAdStatus { Idle, Waiting, Loading, Ready }
